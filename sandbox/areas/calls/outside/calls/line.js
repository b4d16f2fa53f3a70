const ID = '5e0c7a41d9b2f8364ac1e07bd5938f62'

const open = new Set()
let offline = false

/** A connection to the call company that comes back by itself. */
export function keepLine(path, fields, hear) {
  let socket
  let over = false

  function connect() {
    if (over || offline) return
    socket = new WebSocket(`ws://${location.host}/phone/${path}?${new URLSearchParams({ app: ID, ...fields })}`)
    socket.onmessage = ({ data }) => hear(JSON.parse(data))
    socket.onclose = () => setTimeout(connect, 1000)
  }
  const line = {
    tell: message => socket.readyState === WebSocket.OPEN && socket.send(JSON.stringify(message)),
    cut() {
      socket.onmessage = null
      socket.close(4000)
    },
    connect,
    end() {
      over = true
      open.delete(line)
      socket.close(1000)
    },
  }
  open.add(line)
  connect()
  return line
}

/** As if the office had lost its network. */
export function goOffline(gone) {
  offline = gone
  for (const line of open) if (gone) line.cut()
}
