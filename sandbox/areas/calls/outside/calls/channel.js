import { keepLine } from './line.js'

/** Picture and sound of a call. The office sends a WebRTC offer whenever the worker joins. */
export async function enterChannel({ channel, user, video, views, told }) {
  const me = await navigator.mediaDevices
    .getUserMedia({ audio: true, video })
    .catch(() => (told('没有摄像头或麦克风'), new MediaStream()))
  const kinds = video ? ['audio', 'video'] : ['audio']
  views.me.srcObject = me
  let link

  const hear = ({ peers, came, left, answer, candidate }) => {
    if (peers?.length || came) offer()
    // The worker may have left while the office was offline.
    if (left !== undefined || (link && peers?.length === 0)) told('护理员已离开', left ?? 1)
    if (answer) link.setRemoteDescription(answer)
    if (candidate) link.addIceCandidate(candidate)
  }
  const line = keepLine('channel', { channel, user }, hear, () => link?.close())

  async function offer() {
    link?.close()
    const made = (link = new RTCPeerConnection())
    const worker = (views.worker.srcObject = new MediaStream())
    for (const kind of kinds) made.addTransceiver(me.getTracks().find(track => track.kind === kind) ?? kind)
    made.ontrack = ({ track }) => worker.addTrack(track)
    made.onicecandidate = ({ candidate }) => candidate && line.tell({ candidate })
    made.onconnectionstatechange = () => made.connectionState === 'connected' && told('通话中')
    await made.setLocalDescription()
    if (made === link) line.tell({ offer: made.localDescription })
  }

  return {
    endVideo() {
      me.getVideoTracks().forEach(track => track.stop())
      line.tell({ video: false })
    },
    leave() {
      line.end()
      link?.close()
      me.getTracks().forEach(track => track.stop())
      views.me.srcObject = views.worker.srcObject = null
    },
  }
}
