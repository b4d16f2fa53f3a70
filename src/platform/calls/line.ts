import { onNetwork, state } from '../network'
import { settings } from '../settings'

/** `replaced`: the user has connected elsewhere; `banned`: the company refuses the app. Both are final. */
export type LineState = 'connecting' | 'connected' | 'lost' | 'replaced' | 'banned'

const finalStates: Record<number, LineState> = { 4001: 'replaced', 4003: 'banned' }

/** A connection to the call company, which the sandbox plays. It reconnects by itself until `end` is called. */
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
      if (!finalStates[code]) return void (timer = setTimeout(connect, 1000))
      end()
      become(finalStates[code])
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
    /** Returns false if there is no connection. */
    send(message: object) {
      const isOpen = now === 'connected'
      if (isOpen) socket!.send(JSON.stringify(message))
      return isOpen
    },
    connectAnew: connect,
    end,
  }
}
