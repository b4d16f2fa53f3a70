/** The settings that the document's own script needs too. */

const port = globalThis.location?.port
/** In the sandbox the servers stand at the port of the app. */
export const address = (text = '') => text.replaceAll(':PORT', port ? `:${port}` : '')

/** Ends in "/". */
export const baseUrl = address(import.meta.env.VITE_MAIN_SERVER)
/** Part of every signature. Never shown or logged. */
export const signatureText = import.meta.env.VITE_SIGNATURE_TEXT
