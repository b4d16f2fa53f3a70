/** Fills in the port of the app: answers and pages of the sandbox write it as PORT. */
export const withPort = (text: string, port: number) => text.replaceAll(':PORT', `:${port}`)

export const main = (path: string) => `http://city.localhost:PORT/platform/${path}`
export const outside = (path: string) => `http://outside.localhost:PORT/${path}`
