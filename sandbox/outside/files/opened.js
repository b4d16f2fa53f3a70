/** Shows the address that opened the page, and with it what the app has told of its user. */
addEventListener('DOMContentLoaded', () => {
  const address = document.createElement('footer')
  address.textContent = location.href
  document.body.append(address)
})
