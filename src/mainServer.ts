/** The settings that the small script in the document (`src/prefetch.ts`) needs too. */

const port = globalThis.location?.port
/** Addresses of the sandbox contain PORT instead of the port at which the app runs. */
export const withPort = (text = '') => text.replaceAll(':PORT', port ? `:${port}` : '')

/** Ends in "/". */
export const baseUrl = withPort(import.meta.env.VITE_MAIN_SERVER)
/** Part of every signature. Never shown or logged. */
export const signatureText = import.meta.env.VITE_SIGNATURE_TEXT
