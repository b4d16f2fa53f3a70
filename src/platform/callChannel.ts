import { getCurrentScope, onScopeDispose } from 'vue'
import { openLine, type LineState } from './callLine'
import { capture, type Fault, type Kind } from './capture'

export interface Call {
  channel: string
  user: string
  video: boolean
  picture: Encoding
}

export interface Encoding {
  width: number
  height: number
  frameRate: number
  /** In kbit/s. */
  bitrate: number
}

export type Change =
  /** This side is in the channel: for the first time, and again after each loss. */
  | { what: 'entered' }
  /** The two sides see and hear each other. */
  | { what: 'joined' }
  /** `reason` 0: the peer has hung up; otherwise it was lost. */
  | { what: 'left'; reason: number }
  /** The peer's picture; this side's connection. */
  | { what: 'video' | 'connection'; state: number; reason: number }
  | Fault

export interface Channel {
  showMe(view: HTMLVideoElement): void
  showPeer(view: HTMLVideoElement): void
  turnCamera(): void
  /** The call goes on with sound alone. */
  endVideo(): void
  /** Ends camera and microphone, whatever they are about. */
  leave(): void
}

/** What the line of a channel carries to an app. */
export interface ChannelNews {
  left?: number
  offer?: RTCSessionDescriptionInit
  candidate?: RTCIceCandidateInit
  /** The peer's camera goes on or off. */
  video?: boolean
}

const meanings: Partial<Record<LineState, [state: number, reason: number]>> = {
  connected: [3, 1],
  lost: [4, 2],
  banned: [5, 6],
  replaced: [5, 10],
}

/** Picture and sound of one call. A component that joins leaves it at its end. */
export function join({ channel, user, video, picture }: Call, tell: (change: Change) => void): Channel {
  const me = new MediaStream()
  const peer = new MediaStream()
  let link: RTCPeerConnection | undefined
  let front = true
  let over = false

  const changed = (change: Change) => void (over || tell(change))
  const wanted = (kind: string) => !over && (video || kind === 'audio')

  const line = openLine<ChannelNews>('channel', { channel, user }, hear, state => {
    link?.close()
    const [now, reason] = meanings[state] ?? []
    if (now && reason) changed({ what: 'connection', state: now, reason })
    if (state === 'connected') changed({ what: 'entered' })
  })

  function hear({ left, offer, candidate, video: shows }: ChannelNews) {
    if (left !== undefined) changed({ what: 'left', reason: left })
    // One that a newer offer or the end overtakes comes to nothing.
    if (offer) answer(offer).catch(() => {})
    if (candidate) link?.addIceCandidate(candidate).catch(() => {})
    if (shows !== undefined && video) changed({ what: 'video', state: shows ? 2 : 0, reason: shows ? 6 : 5 })
  }

  /** The office calls, so it offers, each time that the two meet in the channel. */
  async function answer(offer: RTCSessionDescriptionInit) {
    link?.close()
    const made = (link = new RTCPeerConnection())
    made.onicecandidate = ({ candidate }) => candidate && line.tell({ candidate })
    made.ontrack = ({ track }) => wanted(track.kind) && put(track, peer)
    made.onconnectionstatechange = () => follow(made)
    await made.setRemoteDescription(offer)
    for (const way of made.getTransceivers()) if (wanted(way.receiver.track.kind)) way.direction = 'sendrecv'
    me.getTracks().forEach(sendOut)
    await made.setLocalDescription()
    if (made === link) line.tell({ answer: made.localDescription })
  }

  const met = new WeakSet<RTCPeerConnection>()

  function follow(from: RTCPeerConnection) {
    const state = from.connectionState
    if (state === 'connected') {
      changed(met.has(from) ? { what: 'video', state: 2, reason: 2 } : { what: 'joined' })
      met.add(from)
    }
    if (state === 'disconnected' && video) changed({ what: 'video', state: 3, reason: 1 })
    if (state === 'failed') line.connectAnew()
  }

  function sendOut(track: MediaStreamTrack) {
    for (const { sender, receiver } of link?.getTransceivers() ?? [])
      if (receiver.track.kind === track.kind) sender.replaceTrack(track).then(() => limit(sender, picture.bitrate))
  }

  const opening = new Set<Kind>()

  async function open(kind: Kind) {
    opening.add(kind)
    const { width, height, frameRate } = picture
    const sight = { width, height, frameRate, facingMode: front ? 'user' : 'environment' }
    try {
      const track = await capture(kind, kind === 'video' ? sight : {})
      if (!wanted(kind)) return track.stop()
      put(track, me)
      sendOut(track)
    } catch (fault) {
      if (wanted(kind)) changed(fault as Fault)
    } finally {
      opening.delete(kind)
    }
  }

  function leave() {
    over = true
    line.end()
    link?.close()
    clear(me)
    clear(peer)
  }

  open('audio')
  if (video) open('video')
  if (getCurrentScope()) onScopeDispose(leave)

  return {
    showMe(view) {
      view.muted = true
      show(me, view)
    },
    showPeer: view => show(peer, view),
    turnCamera() {
      if (!video || opening.has('video')) return
      front = !front
      // A phone opens one camera at a time.
      clear(me, 'video')
      open('video')
    },
    endVideo() {
      video = false
      clear(me, 'video')
      clear(peer, 'video')
    },
    leave,
  }
}

function clear(stream: MediaStream, kind?: string) {
  for (const track of stream.getTracks())
    if (!kind || track.kind === kind) {
      track.stop()
      stream.removeTrack(track)
    }
}

function put(track: MediaStreamTrack, stream: MediaStream) {
  clear(stream, track.kind)
  stream.addTrack(track)
}

function show(stream: MediaStream, view: HTMLVideoElement) {
  view.srcObject = stream
  view.play().catch(() => {})
}

function limit(sender: RTCRtpSender, bitrate: number) {
  const parameters = sender.getParameters()
  if (sender.track?.kind !== 'video' || !bitrate) return
  for (const encoding of parameters.encodings) encoding.maxBitrate = bitrate * 1000
  sender.setParameters(parameters).catch(() => {})
}
