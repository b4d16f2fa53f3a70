// The app says which answer the reader has asked for.
addEventListener('given', ({ detail: { extras } }) => {
  const asked = document.querySelectorAll('details')[extras.index]
  if (!asked) return
  asked.open = true
  asked.scrollIntoView()
})
