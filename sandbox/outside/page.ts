/** HTML pages of companies. */

export const escaped = (text: string) => text.replace(/[&<>"]/g, sign => `&#${sign.charCodeAt(0)};`)

export const page = (title: string, body: string) => `<!doctype html>
<html lang="zh-CN">
  <head>
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title}</title>
    <link rel="stylesheet" href="/site.css" />
  </head>
  <body><h1>${title}</h1>${body}</body>
</html>`

/**
 * A page with buttons, in a frame of the app. The app receives the chosen object as a message, after a request to its `first`
 * address, if it has one.
 */
export function asking<A extends object>(title: string, text: string, choices: Record<string, A & { first?: string }>) {
  const buttons = Object.entries(choices).map(
    ([label, { first = '', ...answer }]) =>
      `<button data-first="${escaped(first)}" data-answer="${escaped(JSON.stringify(answer))}">${label}</button>`,
  )
  const tell = `for (const button of document.querySelectorAll('button')) button.onclick = async () => {
    if (button.dataset.first) await fetch(button.dataset.first)
    ;(opener ?? parent).postMessage(JSON.parse(button.dataset.answer), 'http://localhost:PORT')
  }`
  return page(title, `<p>${text}</p>${buttons.join('')}<script>${tell}</script>`)
}

/**
 * A payment company's page for one bill. Paying requests `pay`, with a delay in ms. `links` open apps.
 */
export function payingPage(title: string, bill: string | false | undefined, pay: string, links: Record<string, string> = {}) {
  if (!bill) return page(title, '<p role="alert">没有这张账单</p>')
  const pays = (wait: number, told: string) =>
    `onclick="fetch('${escaped(pay)}&wait=${wait}').then(() => (this.parentNode.textContent = '${told}，请返回 Morvane'))"`
  return page(
    title,
    `<p>${escaped(bill)}</p>
    <div><button ${pays(0, '缴费成功')}>立即付款</button><button ${pays(5000, '银行处理中')}>稍后到账</button></div>
    ${Object.entries(links)
      .map(([text, address]) => `<a href="${escaped(address)}">${text}</a>`)
      .join('')}<script src="/bridge.js"></script>`,
  )
}
