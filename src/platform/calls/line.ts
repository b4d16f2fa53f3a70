import { onNetwork, networkState } from '../network'
import { settings } from '../settings'

/** `replaced`: the user has connected elsewhere; `banned`: the company refuses the app. Both are final. */
export type LineState = 'connecting' | 'connected' | 'lost' | 'replaced' | 'banned'

/** By the code with which the company closes the connection. */
const finalStates: Record<number, LineState> = { 4001: 'replaced', 4003: 'banned' }

/** The codes with which the app closes the connection: for good, or only until it connects again. */
const LEAVING = 1000
const RECONNECTING = 4000

/** Connects to the call company, which the sandbox stands in for. Reconnects by itself until `end` is called. */
export function openLine<Message>(
  path: string,
  fields: Record<string, string>,
  onMessage: (message: Message) => void,
  onState: (state: LineState) => void,
) {
  const query = new URLSearchParams({ app: settings.callAppId, ...fields })
  const address = `${settings.sandbox!.replace(/^http/, 'ws')}${path}?${query}`
  let socket: WebSocket | undefined
  let current: LineState | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  let ended = false

  function setState(next: LineState) {
    if (next === current) return
    current = next
    onState(next)
  }

  function closeSocket(code: number) {
    clearTimeout(timer)
    if (socket) socket.onmessage = socket.onclose = null
    socket?.close(code)
    socket = undefined
  }

  function disconnect() {
    closeSocket(RECONNECTING)
    if (current === 'connected') setState('lost')
  }

  async function connect() {
    disconnect()
    timer = setTimeout(connect, 6000)
    if ((await networkState()).type === 'none' || ended || socket) return
    socket = new WebSocket(address)
    socket.onmessage = ({ data }) => {
      clearTimeout(timer)
      // The first message says that the company has accepted the connection.
      setState('connected')
      onMessage(JSON.parse(data))
    }
    socket.onclose = ({ code }) => {
      disconnect()
      if (!finalStates[code]) return void (timer = setTimeout(connect, 1000))
      end()
      setState(finalStates[code])
    }
  }

  function end() {
    ended = true
    current = undefined
    closeSocket(LEAVING)
    stopWatching()
  }

  const stopWatching = onNetwork(({ type }) => {
    if (type === 'none') disconnect()
    else if (!socket) connect()
  })
  setState('connecting')
  connect()

  return {
    /** Returns false if there is no connection. */
    send(message: object) {
      const isOpen = current === 'connected'
      if (isOpen) socket!.send(JSON.stringify(message))
      return isOpen
    },
    connectAnew: connect,
    end,
  }
}
