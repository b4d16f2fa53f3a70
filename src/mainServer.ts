/** The settings that the small script in the document (`src/prefetch.ts`) needs too. */

const port = globalThis.location?.port
/** Addresses of the sandbox contain PORT instead of the port at which the app runs. */
export const withPort = (text = '') => text.replaceAll(':PORT', port ? `:${port}` : '')

/** The base address of the main server, with "/" at the end. */
export const baseUrl = withPort(import.meta.env.VITE_MAIN_SERVER)
/** A secret part of the text from which the signature of each request is made. Never shown or logged. */
export const signatureText = import.meta.env.VITE_SIGNATURE_TEXT
