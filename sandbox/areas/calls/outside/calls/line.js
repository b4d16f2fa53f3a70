/** The app's ID at the call service. */
const APP_ID = '5e0c7a41d9b2f8364ac1e07bd5938f62'

/** Close code: another page has signed in under the same name. */
const REPLACED = 4001

const lines = new Set()
let offline = false

/** A connection to the call service, with automatic reconnects. */
export function keepLine(path, fields, onMessage, onClose = () => {}) {
  let socket

  function connect() {
    socket = new WebSocket(`ws://${location.host}/phone/${path}?${new URLSearchParams({ app: APP_ID, ...fields })}`)
    socket.onmessage = ({ data }) => onMessage(JSON.parse(data))
    socket.onclose = ({ code }) => {
      onClose()
      if (code === REPLACED) line.end()
    }
  }
  const retry = setInterval(() => !offline && socket.readyState === WebSocket.CLOSED && connect(), 1000)

  const line = {
    tell: message => socket.readyState === WebSocket.OPEN && socket.send(JSON.stringify(message)),
    /** Closes like a lost network. Only the code 1000 would be a hang-up. */
    cut: () => socket.close(4000),
    end() {
      clearInterval(retry)
      lines.delete(line)
      socket.close(1000)
    },
  }
  lines.add(line)
  connect()
  return line
}

/** Simulates that the office loses its network, or gets it back. */
export function setOffline(isOffline) {
  offline = isOffline
  if (isOffline) for (const line of lines) line.cut()
}
