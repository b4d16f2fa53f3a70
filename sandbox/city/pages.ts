/** One of the main server's own pages, which the app shows in its web views or in a browser window. */
export interface Page {
  title: string
  /** HTML, or the text of one paragraph. */
  text?: string
  /** The endpoint that returns the page's rows. The page sends it the session and its own parameters. */
  rows?: string
  /** The page shows no title, because the app always shows one above the page. */
  untitled?: boolean
  /** A page of the app, such as "mall/mall_home", which opens instead when the app shows this one. */
  opensPage?: string
}

/** The footer shows the parameters that the app has given to the page. */
export const drawPage = ({ title, text = '', rows = '', untitled, opensPage = '' }: Page) => `<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1, viewport-fit=cover" />
    <title>${title}</title>
    <link rel="stylesheet" href="/platform/static/page.css" />
    <script src="/platform/static/bridge.js"></script>
    <script src="/platform/static/page.js" defer></script>
  </head>
  <body data-rows="${rows}" data-opens-page="${opensPage}">
    <header${untitled ? ' hidden' : ''}><button id="back" aria-label="返回" hidden></button><h1>${title}</h1></header>
    <main>${text.startsWith('<') ? text : `<p>${text}</p>`}</main>
    <footer id="given"></footer>
  </body>
</html>`
