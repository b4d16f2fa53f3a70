/**
 * Speaks with the app that shows this page. The page hears it as events of its window:
 * `given` {name, extras, session} once, `app:` + name for the app's own events, and `back` while it holds the back key.
 */
window.app = (() => {
  const origin = `http://localhost:${location.port}`
  const tell = message => parent !== window && parent.postMessage(message, origin)
  const raise = (name, detail) => dispatchEvent(new CustomEvent(name, { detail }))
  let keeps
  /** When the last sound started. */
  let since = 0

  addEventListener('message', ({ source, origin: from, data }) => {
    if (source !== parent || from !== origin || !data) return
    if (data.back) raise('back')
    else if (data.silence > since) document.querySelectorAll('audio, video').forEach(player => player.pause())
    else if (data.event) raise(`app:${data.event}`, data.detail)
    else if (data.extras) {
      keeps = data.keeps && new RegExp(data.keeps)
      // What a phone's web view injects into a page.
      if (data.script) document.head.append(Object.assign(document.createElement('script'), { textContent: data.script }))
      raise('given', data)
    }
  })

  // The app learns where a link leads, and takes some addresses into its own hands.
  addEventListener('click', event => {
    const link = event.target.closest?.('a[href]')
    if (!link || event.defaultPrevented) return
    tell({ do: 'visited', address: link.href })
    // Those of other apps start them, and the page stays.
    if (keeps?.test(link.href) || /^(morvane|weixin|alipays):$/.test(link.protocol)) event.preventDefault()
    // In a browser window of its own such a link starts the app.
    if (link.protocol === 'morvane:' && parent === window) location.assign(`${origin}/?link=${encodeURIComponent(link.href)}`)
  })

  // The app lets one sound be heard at a time, and none from what doesn't show.
  const follow = ({ target, type }) => {
    if (target.paused) return
    if (type === 'play') since = Date.now()
    tell({ do: 'sound', starts: type === 'play', since })
  }
  for (const event of ['play', 'timeupdate']) addEventListener(event, follow, true)

  addEventListener('DOMContentLoaded', () => tell({ do: 'hello' }))

  return {
    back: () => tell({ do: 'back' }),
    close: () => tell({ do: 'close' }),
    open: (address, { name, extras } = {}) => tell({ do: 'open', address, name, extras }),
    fire: (view, event, detail) => tell({ do: 'fire', view, event, detail }),
    post: message => tell({ do: 'post', message }),
    holdBack: back => tell({ do: 'hold', back }),
  }
})()
