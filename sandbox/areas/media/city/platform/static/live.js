/** Plays the scenes in an endless loop, like live television. */
const scenes = ['lake-dawn', 'forest-day', 'lanterns-night']
const screen = document.querySelector('video')
let scene = 0

const show = () => (screen.src = `/platform/upload/news/${scenes[scene++ % scenes.length]}.webm`)
screen.onended = show
// The page shows before the video has loaded.
addEventListener('load', show)
