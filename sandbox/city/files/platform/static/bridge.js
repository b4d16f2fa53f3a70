/**
 * Exchanges messages with the app that shows this page in an iframe. The app's messages become events of the page's window:
 * `given` {name, extras, session} once at the start, `app:` + name for the app's own events, and `back` when the user presses the
 * back key, if the page has called `holdBack(true)`. After another sign-in the same `session` has the new values.
 */
window.app = (() => {
  const origin = `http://localhost:${location.port}`
  const send = message => parent !== window && parent.postMessage(message, origin)
  const dispatch = (name, detail) => dispatchEvent(new CustomEvent(name, { detail }))
  /** The app itself follows links to addresses that match this. */
  let keeps
  let session
  /** When the last sound started. */
  let since = 0

  addEventListener('message', ({ source, origin: from, data }) => {
    if (source !== parent || from !== origin || !data) return
    if (data.back) dispatch('back')
    // Whatever started to play before the time `silence` has to pause.
    else if (data.silence > since) document.querySelectorAll('audio, video').forEach(player => player.pause())
    else if (data.event) dispatch(`app:${data.event}`, data.detail)
    else if (data.extras) {
      session = data.session
      keeps = data.keeps && new RegExp(data.keeps)
      // A phone's web view would inject this script itself.
      if (data.script) document.head.append(Object.assign(document.createElement('script'), { textContent: data.script }))
      dispatch('given', data)
    } else if (data.session) Object.assign(session, data.session)
  })

  // Tells the app which links the user follows.
  addEventListener('click', event => {
    const link = event.target.closest?.('a[href]')
    if (!link || event.defaultPrevented) return
    send({ do: 'visited', address: link.href })
    // The app opens these links itself, or another app with them, and this page stays.
    if (keeps?.test(link.href) || /^(morvane|weixin|alipays):$/.test(link.protocol)) event.preventDefault()
    // In a browser window of its own, the page opens the app by such a link.
    if (link.protocol === 'morvane:' && parent === window) location.assign(`${origin}/?link=${encodeURIComponent(link.href)}`)
  })

  // Tells the app about sounds, because it pauses them when another one starts or the page is hidden.
  const reportSound = ({ target, type }) => {
    if (target.paused) return
    if (type === 'play') since = Date.now()
    send({ do: 'sound', starts: type === 'play', since })
  }
  for (const event of ['play', 'timeupdate']) addEventListener(event, reportSound, true)

  addEventListener('DOMContentLoaded', () => send({ do: 'hello' }))

  return {
    back: () => send({ do: 'back' }),
    close: () => send({ do: 'close' }),
    open: (address, { name, extras } = {}) => send({ do: 'open', address, name, extras }),
    fire: (view, event, detail) => send({ do: 'fire', view, event, detail }),
    post: message => send({ do: 'post', message }),
    holdBack: back => send({ do: 'hold', back }),
  }
})()
