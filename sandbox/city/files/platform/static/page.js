/* global app */
const make = (tag, text, ...inside) => {
  const element = document.createElement(tag)
  element.append(text, ...inside)
  return element
}

addEventListener('given', ({ detail: { extras, session } }) => {
  const back = document.getElementById('back')
  back.hidden = false
  back.onclick = app.back
  // Within a page of the app it stands below the app's own title.
  if (extras.type === 'publish') document.querySelector('header').remove()
  const facts = Object.entries(extras).filter(([name]) => name !== '_t')
  document.getElementById('given').textContent = facts.map(([name, value]) => `${name}: ${value}`).join(' · ')
  if (document.body.dataset.orders) showOrders({ ...session, ...extras })
})

async function showOrders(fields) {
  const of = document.body.dataset.orders
  const answer = await fetch(`/platform/static/h5/${of}`, { method: 'POST', body: new URLSearchParams(fields) })
  const { data, error_msg } = await answer.json()
  const rows = data?.map(order => {
    const picture = document.createElement('img')
    picture.src = `/pictures/${order.front_cover}`
    picture.alt = ''
    const facts = make('div', '', make('h2', order.product_name), make('p', order.shop_name), make('p', order.create_time))
    return make('li', picture, facts, make('div', `¥${order.pay_all_money}`, make('p', order.state)))
  })
  document
    .querySelector('main')
    .replaceChildren(rows?.length ? make('ul', '', ...rows) : make('p', error_msg || '这里还没有订单'))
}
