/*
 * Runs the page from which the office calls a care worker. `call` holds the single current call,
 * on which the buttons, the signalling line and the media channel act. `ring` creates it and sends
 * an invitation, `follow` moves it on with each stage, `talk` opens the channel once the worker
 * accepts, and `end` leaves the channel and clears it. `show` redraws the page from `call`, so
 * `call` must be changed first.
 */
import { enterChannel } from './channel.js'
import { setOffline, keepLine } from './line.js'

const get = id => document.getElementById(id)
const query = new URLSearchParams(location.search)
const user = query.get('user') ?? '1001'
if (query.has('worker')) get('call').worker.value = query.get('worker')
get('stranger').href = `?user=${Number(user) + 1}`

/** The current call. `state` is that of a `CallStateResult`: 1 ringing, 2 connected. `Mode`: 0 video, 1 audio only. */
let call

function tell(text, peer = '') {
  get('state').textContent = text
  const entry = document.createElement('li')
  entry.textContent = `${new Date().toLocaleTimeString('zh-CN')} ${peer} ${text}`
  get('log').prepend(entry)
}

const line = keepLine('calls', { user }, ({ message, invitation }) => {
  if (message) hear(message.peer, message.text)
  if (invitation) follow(invitation)
})
const send = (peer, message) => line.tell({ message: { peer, text: JSON.stringify(message) } })
const invite = content => line.tell({ invite: { peer: get('call').worker.value, content } })

function show(text) {
  get('call').hidden = !!call
  get('running').hidden = !call
  // Switching to voice is offered only in a connected video call. Without a call the first test is
  // already true, so `call.Mode` isn't read.
  get('voice').hidden = call?.state !== 2 || call.Mode !== 0
  tell(text, call?.peer)
}

function ring(Mode) {
  // The time in `ChanId` names the media channel and also sets the content apart from that of
  // earlier calls, by which `follow` recognises the current one.
  const content = JSON.stringify({ Mode, Conference: false, ChanId: String(Date.now()), UserData: '', SipData: '' })
  call = { peer: get('call').worker.value, Mode, content, state: 1 }
  invite(content)
  show('呼叫中')
}

const outcomes = {
  received: '对方响铃中',
  accepted: '对方已接听',
  refused: '被叫已拒绝呼叫邀请',
  withdrawn: '呼叫邀请已取消',
  failed: '呼叫邀请进程失败',
}

function follow({ id, peer, stage, content, response }) {
  const outcome = /"calling"/i.test(response) ? '被叫正在通话中' : outcomes[stage]
  // Invitations from the form "其他情况", and those of earlier calls, are only logged.
  if (!call || content !== call.content) return tell(outcome, peer)
  call.id = id
  // Runs before `show`, which needs `state` 2 to offer the voice button.
  if (stage === 'accepted') talk()
  if (stage === 'received' || stage === 'accepted') show(outcome)
  else end(outcome)
}

function talk() {
  const thisCall = call
  call.state = 2
  // Kept as a promise, so `end` can still leave a channel whose camera prompt is open when the
  // call ends.
  call.channel = enterChannel({
    channel: JSON.parse(call.content).ChanId,
    user,
    video: call.Mode === 0,
    views: { worker: get('worker'), me: get('me') },
    report(text, reason) {
      if (call !== thisCall) return
      // Any report on this call, such as 通话中 after a reconnect, stops the countdown; reason 1 then
      // starts a new one.
      clearTimeout(thisCall.timeout)
      // The worker has hung up, though the message about that may be lost.
      if (reason === 0) return end('对方已挂断')
      tell(text)
      // The worker's app tries to reconnect for 30 seconds.
      if (reason) thisCall.timeout = setTimeout(() => end('护理员网络中断'), 30_000)
    },
  })
}

function end(text) {
  clearTimeout(call?.timeout)
  call?.channel?.then(channel => channel.leave())
  call = undefined
  show(text)
}

function hear(peer, text) {
  tell(text, peer)
  const peerCall = call?.peer === peer ? call : undefined
  const { Cmd } = JSON.parse(text)
  // A peer outside the current call is told state 0, even while the office talks to someone else.
  if (Cmd === 'CallState') send(peer, { Cmd: 'CallStateResult', state: peerCall?.state ?? 0, Mode: peerCall?.Mode ?? 0 })
  if (Cmd === 'EndCall' && peerCall?.state === 2) end('对方已挂断')
}

get('call').onsubmit = event => {
  event.preventDefault()
  ring(Number(event.submitter.value))
}

get('end').onclick = () => {
  // Before the service has given the invitation an id, only "EndCall" can end it.
  if (call.state === 1 && call.id) line.tell({ invitation: { id: call.id, peer: call.peer, stage: 'withdrawn' } })
  // Sent before `end`, which clears `call` and with it the peer.
  send(call.peer, { Cmd: 'EndCall' })
  end('已挂断')
}

get('voice').onclick = async () => {
  call.Mode = 1
  send(call.peer, { Cmd: 'SwitchAudio' })
  show('已转为语音')
  ;(await call.channel).endVideo()
}

get('message').onsubmit = event => {
  event.preventDefault()
  line.tell({ message: { peer: get('call').worker.value, text: event.target.text.value } })
}

get('invitation').onsubmit = event => {
  event.preventDefault()
  invite(event.target.content.value)
}

get('offline').onchange = event => setOffline(event.target.checked)

show(`工号 ${user}，可以呼叫`)
