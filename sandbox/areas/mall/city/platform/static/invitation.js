/** Fills the web page that invites friends to buy in a group, with a link that opens the app. */
const params = new URLSearchParams(location.search)
const page = params.get('teamId') ? 'activity_team' : 'activity_index'
const box = document.getElementById('invitation')

const answer = await fetch(`/platform/h5/GroupBooking/invitation?${params}`)
const { data, error_msg } = await answer.json()
const element = (tag, text) => Object.assign(document.createElement(tag), { textContent: text })

if (data) {
  const picture = Object.assign(document.createElement('img'), { src: data.picture, alt: '' })
  const link = Object.assign(element('a', '在Morvane中打开'), {
    href: `morvane://hybrid/html/pages/group_activity/${page}.html?${params}`,
  })
  box.replaceChildren(picture, element('h2', data.title), element('p', data.text), element('p', `¥${data.price}起`), link)
} else box.replaceChildren(element('p', error_msg))
