import { onNetwork, state } from '../network'
import { settings } from '../settings'

/** `replaced`: somebody else came under the same name; `banned`: the company doesn't know the app. Both are final. */
export type LineState = 'connecting' | 'connected' | 'lost' | 'replaced' | 'banned'

const last: Record<number, LineState> = { 4001: 'replaced', 4003: 'banned' }

/** A connection to the call company, which the sandbox plays. After a loss it comes back by itself, until it is ended. */
export function openLine<Heard>(
  path: string,
  fields: Record<string, string>,
  hear: (message: Heard) => void,
  changed: (state: LineState) => void,
) {
  const query = new URLSearchParams({ app: settings.callId, ...fields })
  const address = `${settings.sandbox!.replace(/^http/, 'ws')}${path}?${query}`
  let socket: WebSocket | undefined
  let now: LineState | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let over = false

  function become(next: LineState) {
    if (next === now) return
    now = next
    changed(next)
  }

  function drop(code: number) {
    clearTimeout(timer)
    if (socket) socket.onmessage = socket.onclose = null
    socket?.close(code)
    socket = undefined
  }

  function lose() {
    drop(4000)
    if (now === 'connected') become('lost')
  }

  async function connect() {
    lose()
    timer = setTimeout(connect, 6000)
    if ((await state()).type === 'none' || over || socket) return
    socket = new WebSocket(address)
    socket.onmessage = ({ data }) => {
      clearTimeout(timer)
      // The first message says that the company has accepted the connection.
      become('connected')
      hear(JSON.parse(data))
    }
    socket.onclose = ({ code }) => {
      lose()
      if (!last[code]) return void (timer = setTimeout(connect, 1000))
      end()
      become(last[code])
    }
  }

  function end() {
    over = true
    now = undefined
    drop(1000)
    stopWatching()
  }

  const stopWatching = onNetwork(({ type }) => {
    if (type === 'none') lose()
    else if (!socket) connect()
  })
  become('connecting')
  connect()

  return {
    /** False: there is no connection now. */
    send(message: object) {
      const isOpen = now === 'connected'
      if (isOpen) socket!.send(JSON.stringify(message))
      return isOpen
    },
    /** As after a loss. */
    connectAnew: connect,
    end,
  }
}
