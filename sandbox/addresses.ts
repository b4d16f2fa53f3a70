/** Replaces PORT, as answers and pages of the sandbox write it, by the port of the app. */
export const withPort = (text: string, port: number) => text.replaceAll(':PORT', `:${port}`)

/** An address on the city's main server. */
export const main = (path: string) => `http://city.localhost:PORT/platform/${path}`
/** An address on the outside companies' server. */
export const outside = (path: string) => `http://outside.localhost:PORT/${path}`
