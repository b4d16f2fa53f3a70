import { getCurrentScope, onScopeDispose } from 'vue'
import { openCamera, stop, type Encoding } from './camera'
import type { Fault } from './capture'
import { openLine, type LineState } from './line'

export interface Call {
  channel: string
  user: string
  video: boolean
  picture: Encoding
}

export type Change =
  /** This side has entered the channel, for the first time or after a lost connection. */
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
  /** Returns whether the front camera is used now. */
  turnCamera(): boolean
  /** The call goes on with sound alone. */
  endVideo(): void
  /** Ends camera and microphone too, even those that are just opening. */
  leave(): void
}

/** A message that the call company sends within a channel. */
interface ChannelNews {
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

/** Enters a channel for a call, and leaves it when the calling component unmounts. */
export function join({ channel, user, video, picture }: Call, onChange: (change: Change) => void): Channel {
  const peer = new MediaStream()
  let link: RTCPeerConnection | undefined
  let over = false

  const changed = (change: Change) => void (over || onChange(change))
  const peerShows = (state: number, reason: number) => video && changed({ what: 'video', state, reason })
  const isWanted = (kind: string) => kind === 'audio' || video

  const camera = openCamera(video, picture, sendOut, changed)
  const line = openLine<ChannelNews>('channel', { channel, user }, hear, state => {
    link?.close()
    const [now, reason] = meanings[state] ?? []
    if (now && reason) changed({ what: 'connection', state: now, reason })
    if (state === 'connected') changed({ what: 'entered' })
  })

  function hear({ left, offer, candidate, video: shows }: ChannelNews) {
    if (left !== undefined) {
      // A peer that comes back sends a new offer, so this connection isn't repaired.
      link?.close()
      changed({ what: 'left', reason: left })
    }
    // This fails if a newer offer or the end of the call has closed the connection meanwhile.
    if (offer) answer(offer).catch(() => {})
    if (candidate) link?.addIceCandidate(candidate).catch(() => {})
    if (shows !== undefined) peerShows(shows ? 2 : 0, shows ? 6 : 5)
  }

  /** The office makes a WebRTC offer each time that both sides are in the channel. */
  async function answer(offer: RTCSessionDescriptionInit) {
    link?.close()
    const made = (link = new RTCPeerConnection())
    made.onicecandidate = ({ candidate }) => candidate && line.send({ candidate })
    made.ontrack = ({ track }) => isWanted(track.kind) && receive(track)
    made.onconnectionstatechange = follow(made)
    await made.setRemoteDescription(offer)
    for (const way of made.getTransceivers()) if (isWanted(way.receiver.track.kind)) way.direction = 'sendrecv'
    camera.stream.getTracks().forEach(sendOut)
    await made.setLocalDescription()
    if (made === link) line.send({ answer: made.localDescription })
  }

  function follow(made: RTCPeerConnection) {
    let met = false
    return () => {
      const { connectionState: state } = made
      if (state === 'connected' && met) peerShows(2, 2)
      else if (state === 'connected') changed({ what: 'joined' })
      else if (state === 'disconnected') peerShows(3, 1)
      else if (state === 'failed') line.connectAnew()
      met ||= state === 'connected'
    }
  }

  function receive(track: MediaStreamTrack) {
    stop(peer, track.kind)
    peer.addTrack(track)
  }

  function sendOut(track: MediaStreamTrack) {
    for (const { sender, receiver } of link?.getTransceivers() ?? [])
      if (receiver.track.kind === track.kind) sender.replaceTrack(track).then(() => limit(sender, picture.bitrate))
  }

  function leave() {
    over = true
    camera.end('audio', 'video')
    line.end()
    link?.close()
  }
  if (getCurrentScope()) onScopeDispose(leave)

  return {
    showMe(view) {
      view.muted = true
      show(camera.stream, view)
    },
    showPeer: view => show(peer, view),
    turnCamera: camera.turn,
    endVideo() {
      video = false
      camera.end('video')
      stop(peer, 'video')
    },
    leave,
  }
}

function show(stream: MediaStream, view: HTMLVideoElement) {
  view.srcObject = stream
  view.play().catch(() => {})
}

function limit(sender: RTCRtpSender, bitrate: number) {
  if (sender.track?.kind !== 'video' || !bitrate) return
  const parameters = sender.getParameters()
  for (const encoding of parameters.encodings) encoding.maxBitrate = bitrate * 1000
  sender.setParameters(parameters).catch(() => {})
}
