/** Television goes on: after the last scene comes the first. */
const scenes = ['lake-dawn', 'forest-day', 'lanterns-night']
const screen = document.querySelector('video')
let scene = 0

const show = () => (screen.src = `/platform/upload/news/${scenes[scene++ % scenes.length]}.webm`)
screen.onended = show
// The page stands before its video is there.
addEventListener('load', show)
