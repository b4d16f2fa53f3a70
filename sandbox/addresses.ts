/** In all that the sandbox answers, PORT becomes the port under which the app runs. */
export const withPort = (text: string, port: number) => text.replaceAll(':PORT', `:${port}`)

export const main = (path: string) => `http://city.localhost:PORT/platform/${path}`
export const outside = (path: string) => `http://outside.localhost:PORT/${path}`
