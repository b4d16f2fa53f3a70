import type { Page } from '@playwright/test'
import axe from 'axe-core'

/** Records the errors of a page. The returned function lists those since its last call, and what is wrong on the screen. */
export function watch(page: Page) {
  const errors: string[] = []
  page.on('pageerror', error => errors.push(String(error)))
  page.on('console', message => isFault(message.type(), message.text()) && errors.push(message.text()))
  page.on('response', response => response.status() >= 400 && errors.push(`${response.status()} ${response.url().split('?')[0]}`))
  return async () => {
    await page.waitForFunction(() => !document.querySelector('.wait-indicator'), undefined, { timeout: 15_000 }).catch(() => {})
    return [...errors.splice(0), ...(await page.evaluate(visibleFaults)), ...(await accessibilityFaults(page))]
  }
}

/**
 * Failed requests are left out, as their responses are recorded with the address. Vue warns only if the app runs from its
 * sources.
 */
const isFault = (type: string, text: string) =>
  type === 'error' ? !text.startsWith('Failed to load resource') : text.startsWith('[Vue warn]')

/** Runs in the page. */
function visibleFaults() {
  const faults = [...document.images]
    .filter(picture => picture.complete && !picture.naturalWidth && picture.checkVisibility())
    .map(picture => `No picture: ${picture.src}`)
  if (document.querySelector('.wait-indicator')) faults.push('The waiting indicator stays')
  for (const layer of document.querySelectorAll('.page > .body, .web-view')) {
    if (layer.scrollWidth <= layer.clientWidth) continue
    const tooWide = [...layer.querySelectorAll('*')].findLast(element => element.getBoundingClientRect().right > innerWidth + 1)
    faults.push(`Wider than the screen: ${tooWide?.outerHTML.slice(0, 200)}`)
  }
  return faults
}

/** These styles end all animations, because the contrast check needs the final colours. A toast may start one at any moment. */
const NO_ANIMATIONS =
  '*, ::before, ::after { transition: none !important; animation-duration: 0s !important; animation-delay: 0s !important }'

async function accessibilityFaults(page: Page) {
  if (!(await page.evaluate(() => 'axe' in window))) {
    await page.evaluate(axe.source)
    await page.addStyleTag({ content: NO_ANIMATIONS })
  }
  const { violations } = await page.evaluate(() => (window as unknown as { axe: typeof axe }).axe.run({ iframes: false }))
  return violations.map(({ id, help, nodes: [{ any, target }, ...more] }) => {
    const others = more.length ? ` and ${more.length} more` : ''
    return `${id}: ${any[0]?.message ?? help} (${target.join(' ')}${others})`
  })
}
