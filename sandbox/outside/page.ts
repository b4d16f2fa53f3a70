/** HTML pages of companies. The server replaces PORT in them by the app's port. */

export const escaped = (text: string) => text.replace(/[&<>"]/g, character => `&#${character.charCodeAt(0)};`)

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
 * A page that the app shows in an iframe, with a button for each choice. Tapping one sends that choice's object to the app as a
 * message. If the choice has an address as `first`, that is requested before.
 */
export function choicePage<A extends object>(title: string, text: string, choices: Record<string, A & { first?: string }>) {
  const buttons = Object.entries(choices).map(
    ([label, { first = '', ...answer }]) =>
      `<button data-first="${escaped(first)}" data-answer="${escaped(JSON.stringify(answer))}">${label}</button>`,
  )
  const script = `for (const button of document.querySelectorAll('button')) button.onclick = async () => {
    if (button.dataset.first) await fetch(button.dataset.first)
    ;(opener ?? parent).postMessage(JSON.parse(button.dataset.answer), 'http://localhost:PORT')
  }`
  return page(title, `<p>${text}</p>${buttons.join('')}<script>${script}</script>`)
}

/**
 * A payment company's page for one bill. The buttons request the address `pay`, with a delay in ms. `links` open other apps.
 */
export function payingPage(title: string, bill: string | false | undefined, pay: string, links: Record<string, string> = {}) {
  if (!bill) return page(title, '<p role="alert">没有这张账单</p>')
  const payButton = (wait: number, message: string) =>
    `onclick="fetch('${escaped(pay)}&wait=${wait}').then(() => (this.parentNode.textContent = '${message}，请返回 Morvane'))"`
  return page(
    title,
    `<p>${escaped(bill)}</p>
    <div><button ${payButton(0, '缴费成功')}>立即付款</button><button ${payButton(5000, '银行处理中')}>稍后到账</button></div>
    ${Object.entries(links)
      .map(([text, address]) => `<a href="${escaped(address)}">${text}</a>`)
      .join('')}<script src="/bridge.js"></script>`,
  )
}
