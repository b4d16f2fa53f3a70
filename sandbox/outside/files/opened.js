/** Shows the page's address. It contains what the app tells this site about its user. */
addEventListener('DOMContentLoaded', () => {
  const address = document.createElement('footer')
  address.textContent = location.href
  document.body.append(address)
})
