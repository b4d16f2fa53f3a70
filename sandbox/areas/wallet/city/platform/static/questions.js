// The app tells which question's answer to open.
addEventListener('given', ({ detail: { extras } }) => {
  const question = document.querySelectorAll('details')[extras.index]
  if (!question) return
  question.open = true
  question.scrollIntoView()
})
