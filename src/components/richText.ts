import purify from 'dompurify'
import { absolute, parsed } from '@/shared/addresses'

/** Sanitises a server's HTML by a list of allowed elements and attributes, so that it can't run scripts. */

const TAGS =
  'a abbr article audio b blockquote br caption center code col colgroup dd del details div dl dt em figcaption figure font ' +
  'footer h1 h2 h3 h4 h5 h6 header hr i img ins li main mark ol p pre q rp rt ruby s section small source span strike strong ' +
  'sub summary sup table tbody td tfoot th thead tr u ul video'
const ATTRIBUTES =
  'align alt bgcolor border cellpadding cellspacing color colspan height href poster rowspan size src start style title type ' +
  'valign width'

export interface MarkupOptions {
  /** Base of relative addresses. */
  base: string
  /** Allows embedded pages of other sites. */
  frames?: boolean
}

export function readMarkup(html: string, { base, frames }: MarkupOptions): DocumentFragment {
  // Nothing loads or runs in this document.
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  body.querySelectorAll('video').forEach(showHidden)
  body.querySelectorAll('svg').forEach(drawAsPicture)
  const content = purify.sanitize(body, {
    ALLOWED_TAGS: [...TAGS.split(' '), ...(frames ? ['iframe'] : [])],
    ALLOWED_ATTR: ATTRIBUTES.split(' '),
    ALLOWED_URI_REGEXP: /^(?:(?:https?|tel):|[^a-z#]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
    RETURN_DOM_FRAGMENT: true,
  })!
  content.querySelectorAll('img:not([alt])').forEach(picture => picture.setAttribute('alt', ''))
  for (const name of ['src', 'poster', 'href'])
    for (const element of content.querySelectorAll(`[${name}]`))
      element.setAttribute(name, completeAddress(element.getAttribute(name)!.trim(), base))
  content.querySelectorAll<HTMLElement>('[style]').forEach(dropImportance)
  content.querySelectorAll('img').forEach(loadLazily)
  for (const player of content.querySelectorAll<HTMLMediaElement>('video, audio')) {
    player.controls = true
    player.preload = 'metadata'
    player.setAttribute('playsinline', '')
  }
  content.querySelectorAll('iframe').forEach(confine)
  content.querySelectorAll<HTMLElement>('th, td').forEach(keepReadable)
  return content
}

/** The plain text of a server's HTML. */
export function textIn(html: string) {
  // Nothing loads or runs in this document.
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const part of body.querySelectorAll('style, script, title, template, noscript, iframe')) part.remove()
  return body.textContent.trim()
}

function completeAddress(address: string, base: string) {
  if (address.startsWith('//')) return `https:${address}`
  return /^(data|tel):/i.test(address) ? address : absolute(address, base)
}

/** The app's styles can't override inline styles marked `!important`, so pictures would keep sizes that don't fit. */
function dropImportance({ style }: HTMLElement) {
  style.cssText = style.cssText.replaceAll(' !important', '')
}

/** The size attributes reserve the space until the picture has loaded. */
function loadLazily(picture: HTMLImageElement) {
  const { width, height } = picture.style
  if (width.endsWith('px') && height.endsWith('px')) [picture.width, picture.height] = [parseFloat(width), parseFloat(height)]
  picture.loading = 'lazy'
  picture.decoding = 'async'
}

/** Articles hide a video behind a picture that plays it; here it shows at once, with that picture as its poster. */
function showHidden(video: HTMLVideoElement) {
  const cover = video.nextElementSibling
  const parts = [...(cover?.children ?? [])]
  const button = parts.findIndex(part => part.tagName !== 'IMG' && part.getAttribute('onclick') === 'cdbcVideoPlay(this)')
  const poster = parts.slice(0, Math.max(0, button)).find(part => part.tagName === 'IMG')
  if (video.style.display !== 'none' || !poster) return
  video.poster = poster.getAttribute('src') ?? ''
  video.style.display = ''
  cover!.remove()
}

/** An `svg` element can contain scripts. As a picture it can't run them. */
function drawAsPicture(drawing: SVGElement) {
  const picture = drawing.ownerDocument.createElement('img')
  picture.src = `data:image/svg+xml,${encodeURIComponent(new XMLSerializer().serializeToString(drawing))}`
  drawing.replaceWith(picture)
}

/** Sets a minimum width. Otherwise Chinese text would shrink to one character per line. */
function keepReadable(cell: HTMLElement) {
  cell.style.setProperty('--least', `${Math.min(5, cell.textContent.trim().length)}em`)
}

function confine(frame: HTMLIFrameElement) {
  const origin = parsed(frame.src)?.origin
  if (!origin || origin === location.origin) return frame.remove()
  frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-presentation')
  frame.allowFullscreen = true
}
