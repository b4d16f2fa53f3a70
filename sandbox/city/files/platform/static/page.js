/* global app */
const make = (tag, text, ...inside) => {
  const element = document.createElement(tag)
  element.append(text, ...inside)
  return element
}

// What leads to a page of the app.
for (const button of document.querySelectorAll('[data-opens]'))
  button.onclick = () => app.open(button.dataset.opens, { extras: JSON.parse(button.dataset.extras) })

addEventListener('given', ({ detail: { extras, session } }) => {
  const { leads } = document.body.dataset
  if (leads) {
    app.open(leads, { extras })
    return app.close()
  }
  const back = document.getElementById('back')
  // A tab of the older shell has none.
  back.hidden = extras.isPreload === 1
  back.onclick = app.back
  // Within a page of the app it stands below the app's own title.
  if (extras.type === 'publish') document.querySelector('header').remove()
  const facts = Object.entries(extras).filter(([name]) => name !== '_t')
  document.getElementById('given').textContent = facts.map(([name, value]) => `${name}: ${value}`).join(' · ')
  if (document.body.dataset.rows) showRows({ ...session, ...extras })
})

async function showRows(fields) {
  const answer = await fetch(`/platform/${document.body.dataset.rows}`, { method: 'POST', body: new URLSearchParams(fields) })
  const { data, error_msg } = await answer.json()
  const rows = data?.map(({ picture, title, text = '', time = '', amount = '', state = '' }) => {
    const facts = make('div', '', make('h2', title), make('p', text), make('p', time))
    const row = make('li', '', facts, make('div', amount, make('p', state)))
    if (picture) row.prepend(Object.assign(document.createElement('img'), { src: picture, alt: '' }))
    return row
  })
  document
    .querySelector('main')
    .replaceChildren(rows?.length ? make('ul', '', ...rows) : make('p', error_msg || '这里还没有内容'))
}
