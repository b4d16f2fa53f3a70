/** Plays the scenes in an endless loop, like live television. */
const scenes = ['lake-dawn', 'forest-day', 'lanterns-night']
const screen = document.querySelector('video')
let scene = 0

const playNext = () => (screen.src = `/platform/upload/news/${scenes[scene++ % scenes.length]}.webm`)
screen.onended = playNext
// The page shows before the video has loaded.
addEventListener('load', playNext)
