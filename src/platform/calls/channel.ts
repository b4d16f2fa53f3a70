import { getCurrentScope, onScopeDispose } from 'vue'
import { openDevices, stop, type Encoding } from './camera'
import type { Fault } from './capture'
import { openLine, type LineState } from './line'

export interface Call {
  channel: string
  user: string
  video: boolean
  picture: Encoding
}

/** What happens in a channel. The numbers are those of the call company. */
export type Change =
  /** This side has entered the channel, for the first time or after a lost connection. */
  | { what: 'entered' }
  /** The two sides are connected. */
  | { what: 'joined' }
  /** The peer has hung up (`reason` 0) or lost the connection (any other). */
  | { what: 'left'; reason: number }
  /** The peer's picture (`video`) or this side's connection has changed. */
  | { what: 'video' | 'connection'; state: number; reason: number }
  | Fault

export interface Channel {
  showMe(view: HTMLVideoElement): void
  showPeer(view: HTMLVideoElement): void
  /** Returns whether the front camera is used now. */
  turnCamera(): boolean
  /** The call goes on with sound alone. */
  endVideo(): void
  /** Ends the call, and closes camera and microphone even while they are still opening. */
  leave(): void
}

/** A message that the call company sends within a channel. */
interface ChannelMessage {
  /** The peer has left, for the reason with this number. */
  left?: number
  offer?: RTCSessionDescriptionInit
  candidate?: RTCIceCandidateInit
  /** The peer's camera was switched on or off. */
  video?: boolean
}

/**
 * The call company's numbers for states of the connection to it. `banned`: the company refuses the app. `replaced`: the user has
 * connected elsewhere.
 */
const connectionCodes: Partial<Record<LineState, [state: number, reason: number]>> = {
  connected: [3, 1],
  lost: [4, 2],
  banned: [5, 6],
  replaced: [5, 10],
}

/** The call company's numbers for each change of the peer's picture. */
const pictureCodes = {
  switchedOn: [2, 6],
  switchedOff: [0, 5],
  frozen: [3, 1],
  recovered: [2, 2],
} satisfies Record<string, [state: number, reason: number]>

/** Enters a channel for a call, and leaves it when the calling component unmounts. */
export function join({ channel, user, video, picture }: Call, onChange: (change: Change) => void): Channel {
  const peerStream = new MediaStream()
  let peerConnection: RTCPeerConnection | undefined
  let ended = false

  const report = (change: Change) => void (ended || onChange(change))
  const reportPicture = (change: keyof typeof pictureCodes) => {
    const [state, reason] = pictureCodes[change]
    if (video) report({ what: 'video', state, reason })
  }
  const isWanted = (kind: string) => kind === 'audio' || video

  const camera = openDevices(video, picture, sendTrack, report)
  const line = openLine<ChannelMessage>('channel', { channel, user }, receiveMessage, state => {
    peerConnection?.close()
    const [code, reason] = connectionCodes[state] ?? []
    if (code && reason) report({ what: 'connection', state: code, reason })
    if (state === 'connected') report({ what: 'entered' })
  })

  function receiveMessage({ left, offer, candidate, video: shows }: ChannelMessage) {
    if (left !== undefined) {
      // A peer that comes back sends a new offer, so this connection isn't repaired.
      peerConnection?.close()
      report({ what: 'left', reason: left })
    }
    // This fails if a newer offer or the end of the call has closed the connection meanwhile.
    if (offer) answer(offer).catch(() => {})
    if (candidate) peerConnection?.addIceCandidate(candidate).catch(() => {})
    if (shows !== undefined) reportPicture(shows ? 'switchedOn' : 'switchedOff')
  }

  /** The caller sends a WebRTC offer each time that both sides have entered the channel. */
  async function answer(offer: RTCSessionDescriptionInit) {
    peerConnection?.close()
    const connection = (peerConnection = new RTCPeerConnection())
    connection.onicecandidate = ({ candidate }) => candidate && line.send({ candidate })
    connection.ontrack = ({ track }) => isWanted(track.kind) && receiveTrack(track)
    connection.onconnectionstatechange = watchState(connection)
    await connection.setRemoteDescription(offer)
    for (const transceiver of connection.getTransceivers())
      if (isWanted(transceiver.receiver.track.kind)) transceiver.direction = 'sendrecv'
    camera.stream.getTracks().forEach(sendTrack)
    await connection.setLocalDescription()
    if (connection === peerConnection) line.send({ answer: connection.localDescription })
  }

  function watchState(connection: RTCPeerConnection) {
    let wasConnected = false
    return () => {
      const { connectionState: state } = connection
      if (state === 'connected' && wasConnected) reportPicture('recovered')
      else if (state === 'connected') report({ what: 'joined' })
      else if (state === 'disconnected') reportPicture('frozen')
      else if (state === 'failed') line.connectAnew()
      wasConnected ||= state === 'connected'
    }
  }

  function receiveTrack(track: MediaStreamTrack) {
    stop(peerStream, track.kind)
    peerStream.addTrack(track)
  }

  function sendTrack(track: MediaStreamTrack) {
    for (const { sender, receiver } of peerConnection?.getTransceivers() ?? [])
      if (receiver.track.kind === track.kind) sender.replaceTrack(track).then(() => limitBitrate(sender, picture.bitrate))
  }

  function leave() {
    ended = true
    camera.end('audio', 'video')
    line.end()
    peerConnection?.close()
  }
  if (getCurrentScope()) onScopeDispose(leave)

  return {
    showMe(view) {
      view.muted = true
      show(camera.stream, view)
    },
    showPeer: view => show(peerStream, view),
    turnCamera: camera.turn,
    endVideo() {
      video = false
      camera.end('video')
      stop(peerStream, 'video')
    },
    leave,
  }
}

function show(stream: MediaStream, view: HTMLVideoElement) {
  view.srcObject = stream
  view.play().catch(() => {})
}

function limitBitrate(sender: RTCRtpSender, bitrate: number) {
  if (sender.track?.kind !== 'video' || !bitrate) return
  const parameters = sender.getParameters()
  for (const encoding of parameters.encodings) encoding.maxBitrate = bitrate * 1000
  sender.setParameters(parameters).catch(() => {})
}
