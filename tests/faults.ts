import type { Page } from '@playwright/test'
import axe from 'axe-core'

/** Records the errors of a page. Each call returns those since the last call, and what is wrong on the screen. */
export function watch(page: Page) {
  const heard: string[] = []
  page.on('pageerror', error => heard.push(String(error)))
  page.on('console', message => isFault(message.type(), message.text()) && heard.push(message.text()))
  page.on('response', answer => answer.status() >= 400 && heard.push(`${answer.status()} ${answer.url().split('?')[0]}`))
  return async () => {
    // The machine may be busy.
    await page.waitForFunction(() => !document.querySelector('.indicator'), undefined, { timeout: 15_000 }).catch(() => {})
    return [...heard.splice(0), ...(await page.evaluate(seen)), ...(await objections(page))]
  }
}

/** Failed requests are recorded by their response, with the address. Vue warns in `npm run dev` only. */
const isFault = (type: string, text: string) =>
  type === 'error' ? !text.startsWith('Failed to load resource') : text.startsWith('[Vue warn]')

/** Runs in the page. */
function seen() {
  const faults = [...document.images]
    .filter(picture => picture.complete && !picture.naturalWidth && picture.checkVisibility())
    .map(picture => `No picture: ${picture.src}`)
  if (document.querySelector('.indicator')) faults.push('The waiting indicator stays')
  for (const layer of document.querySelectorAll('.page > .body, .web-view')) {
    if (layer.scrollWidth <= layer.clientWidth) continue
    const wide = [...layer.querySelectorAll('*')].findLast(part => part.getBoundingClientRect().right > innerWidth + 1)
    faults.push(`Wider than the screen: ${wide?.outerHTML.slice(0, 200)}`)
  }
  return faults
}

/** Ends all animations, because the contrast check needs the final colours. Waiting isn't enough: a toast may come at any moment. */
const STILL =
  '*, ::before, ::after { transition: none !important; animation-duration: 0s !important; animation-delay: 0s !important }'

async function objections(page: Page) {
  if (!(await page.evaluate(() => 'axe' in window))) {
    await page.evaluate(axe.source)
    await page.addStyleTag({ content: STILL })
  }
  const { violations } = await page.evaluate(() => (window as unknown as { axe: typeof axe }).axe.run({ iframes: false }))
  return violations.map(({ id, help, nodes: [{ any, target }, ...more] }) => {
    const others = more.length ? ` and ${more.length} more` : ''
    return `${id}: ${any[0]?.message ?? help} (${target.join(' ')}${others})`
  })
}
