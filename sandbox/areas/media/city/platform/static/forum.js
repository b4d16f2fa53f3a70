/* global app */
/** The forum leaves its sounds to the app, which tells what became of them. */
let heard
/**
 * Changes just when the app reports a start or stop, not when a button is clicked, so the buttons
 * show what is really heard.
 */
let playing = false

for (const post of document.querySelectorAll('[data-sound]')) {
  const button = document.createElement('button')
  button.onclick = () => {
    // A click stops the sound if this very post is playing. On another post it starts that one
    // instead.
    const operation = playing && heard === post ? 'stop' : 'play'
    const src = new URL(`/platform/static/sounds/${post.dataset.sound}.mp3`, location.href).href
    app.post({ action: 'audio', operation, src, isNew: heard !== post })
    // Set after the message, because `isNew` compares with the post heard before.
    heard = post
  }
  post.append(button)
}

function draw() {
  for (const button of document.querySelectorAll('[data-sound] button')) {
    const sounds = playing && button.parentElement === heard
    button.textContent = sounds ? '❚❚　正在播放' : '▶　听一听'
    button.setAttribute('aria-pressed', sounds)
  }
}
draw()

const follow = state => () => {
  playing = state
  draw()
}
addEventListener('app:playAudio', follow(true))
addEventListener('app:stopAudio', follow(false))

for (const video of document.querySelectorAll('video')) video.onplay = () => app.post({ action: 'video' })
addEventListener('app:stopVideo', () => document.querySelectorAll('video').forEach(video => video.pause()))
