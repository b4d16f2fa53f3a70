import { keepLine } from './line.js'

/**
 * Picture and sound of a call. The office sends a WebRTC offer whenever the worker joins. `report` gets a text about each change,
 * and when the worker has left, the reason: 0 for a hang-up, 1 for a lost network.
 */
export async function enterChannel({ channel, user, video, views, report }) {
  const stream = await navigator.mediaDevices
    .getUserMedia({ audio: true, video })
    .catch(() => (report('没有摄像头或麦克风'), new MediaStream()))
  const kinds = video ? ['audio', 'video'] : ['audio']
  views.me.srcObject = stream
  let connection

  const hear = ({ peers, joined, left, answer, candidate }) => {
    if (peers?.length || joined) offer()
    // The worker may have left while the office was offline.
    if (left !== undefined || (connection && peers?.length === 0)) report('护理员已离开', left ?? 1)
    if (answer) connection.setRemoteDescription(answer)
    if (candidate) connection.addIceCandidate(candidate)
  }
  const line = keepLine('channel', { channel, user }, hear, () => connection?.close())

  async function offer() {
    connection?.close()
    const newConnection = (connection = new RTCPeerConnection())
    const workerStream = (views.worker.srcObject = new MediaStream())
    for (const kind of kinds) newConnection.addTransceiver(stream.getTracks().find(track => track.kind === kind) ?? kind)
    newConnection.ontrack = ({ track }) => workerStream.addTrack(track)
    newConnection.onicecandidate = ({ candidate }) => candidate && line.tell({ candidate })
    newConnection.onconnectionstatechange = () => newConnection.connectionState === 'connected' && report('通话中')
    await newConnection.setLocalDescription()
    if (newConnection === connection) line.tell({ offer: newConnection.localDescription })
  }

  return {
    endVideo() {
      stream.getVideoTracks().forEach(track => track.stop())
      line.tell({ video: false })
    },
    leave() {
      line.end()
      connection?.close()
      stream.getTracks().forEach(track => track.stop())
      views.me.srcObject = views.worker.srcObject = null
    },
  }
}
