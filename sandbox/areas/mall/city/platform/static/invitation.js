/** Fills a page that friends are invited by, and leads on into the app. */
const given = new URLSearchParams(location.search)
const page = given.get('teamId') ? 'activity_team' : 'activity_index'
const box = document.getElementById('invitation')

const answer = await fetch(`/platform/h5/GroupBooking/invitation?${given}`)
const { data, error_msg } = await answer.json()
const make = (tag, text) => Object.assign(document.createElement(tag), { textContent: text })

if (data) {
  const picture = Object.assign(document.createElement('img'), { src: data.picture, alt: '' })
  const link = Object.assign(make('a', '在Morvane中打开'), {
    href: `morvane://hybrid/html/pages/group_activity/${page}.html?${given}`,
  })
  box.replaceChildren(picture, make('h2', data.title), make('p', data.text), make('p', `¥${data.price}起`), link)
} else box.replaceChildren(make('p', error_msg))
