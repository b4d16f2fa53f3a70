/* global app */
const createElement = (tag, text, ...children) => {
  const element = document.createElement(tag)
  element.append(text, ...children)
  return element
}

// Buttons that open a page of the app.
for (const button of document.querySelectorAll('[data-opens]'))
  button.onclick = () => app.open(button.dataset.opens, { extras: JSON.parse(button.dataset.extras) })

addEventListener('given', ({ detail: { extras, session } }) => {
  const { opensPage } = document.body.dataset
  if (opensPage) {
    app.open(opensPage, { extras })
    return app.close()
  }
  const back = document.getElementById('back')
  // A page that the app shows as a tab has no back button.
  back.hidden = extras.isPreload === 1
  back.onclick = app.back
  // The app shows its own title above this page.
  if (extras.type === 'publish') document.querySelector('header').remove()
  // `_t` only keeps browsers from taking this page out of their cache.
  const facts = Object.entries(extras).filter(([name]) => name !== '_t')
  document.getElementById('given').textContent = facts.map(([name, value]) => `${name}: ${value}`).join(' · ')
  if (document.body.dataset.rows) showRows({ ...session, ...extras })
})

async function showRows(fields) {
  const answer = await fetch(`/platform/${document.body.dataset.rows}`, { method: 'POST', body: new URLSearchParams(fields) })
  const { data, error_msg } = await answer.json()
  const rows = data?.map(({ picture, title, text = '', time = '', amount = '', state = '' }) => {
    const facts = createElement('div', '', createElement('h2', title), createElement('p', text), createElement('p', time))
    const row = createElement('li', '', facts, createElement('div', amount, createElement('p', state)))
    if (picture) row.prepend(Object.assign(document.createElement('img'), { src: picture, alt: '' }))
    return row
  })
  document
    .querySelector('main')
    .replaceChildren(rows?.length ? createElement('ul', '', ...rows) : createElement('p', error_msg || '这里还没有内容'))
}
