/* global app */
/** Renders the forum's pages. Texts are escaped; only entities of emoji are decoded. */

const root = document.querySelector('[data-forum]')
/**
 * Selects what `show` draws: 'all', 'posts', 'films', 'commented', 'topics' or 'one'. The page's
 * markup sets it in `data-forum`.
 */
const kind = root.dataset.forum
/**
 * Replaced when the `given` event arrives. Its `session` goes into each request and its `extras`
 * name the post or type, so drawing waits for that event.
 */
let given = {}

/**
 * The `u` flag makes the range match whole code points rather than surrogate halves: 😀 becomes
 * `&#128512;`.
 */
const encodeEmoji = text => text.replace(/[\u{10000}-\u{10ffff}]/gu, emoji => `&#${emoji.codePointAt(0)};`)
/**
 * Codes up to 0xffff (65535) stay as text, even with five digits: `&#12345;` is left alone, while
 * `&#128512;` becomes 😀. This mirrors the range that `encodeEmoji` replaces.
 */
const decodeEmoji = text => text.replace(/&#(\d{5,7});/g, (entity, code) => (code > 0xffff ? String.fromCodePoint(code) : entity))

/**
 * Falsy children are dropped, so callers can write `condition && make(…)`. `props` are set as DOM
 * properties, not attributes, which is why `role` and `aria-pressed` are set separately.
 */
const make = (tag, props = {}, ...children) => {
  const element = Object.assign(document.createElement(tag), props)
  element.append(...children.filter(Boolean))
  return element
}
const button = (text, onclick, more) => make('button', { type: 'button', textContent: text, onclick, ...more })

/**
 * Failure is told by missing `data`, not by the HTTP status. An empty list is truthy and so counts
 * as success. The thrown message is what the `given` handler shows in place of the page.
 */
async function request(path, fields = {}) {
  const body = new URLSearchParams({ ...given.session, ...fields })
  const answer = await fetch(`/platform/forum/${path}`, { method: 'POST', body })
  const { data, error_msg } = await answer.json()
  if (!data) throw new Error(error_msg)
  return data
}

const addressOf = page => `${location.origin}/platform/static/h5/page/forum/${page}.html`
const openPost = ({ id }) => app.open(addressOf('hot_detail'), { name: 'hot_detail.html', extras: { postId: id } })

/** Lists of posts on the pages below this one. They reload when a post has changed. */
const lists = ['hot.html', 'forum/forum.html', 'hot_list.html', 'small_video_list.html', 'comment_list.html']
/**
 * Called after a comment or a change of favourites, since the lists show the number of comments
 * and the mark for collected posts.
 */
const announce = () => lists.forEach(list => app.fire(list, 'pageRefresh'))

/** The recording that was tapped last. The app's own player plays it, so that it continues on other pages. */
let currentSound
let playing = false
/**
 * Returns a listener. The state follows the app's events rather than the tap, so the labels change
 * once the app reports that playing has started or stopped.
 */
const notePlaying = state => () => {
  playing = state
  document.querySelectorAll('[data-sound]').forEach(drawSound)
}
addEventListener('app:playAudio', notePlaying(true))
addEventListener('app:stopAudio', notePlaying(false))

function drawSound(player) {
  // Compares the source, not the element, because a reload of the list replaces the buttons while
  // the sound may continue.
  const isCurrent = playing && player.dataset.sound === currentSound
  player.textContent = isCurrent ? '❚❚　正在播放' : '▶　听一听'
  player.setAttribute('aria-pressed', isCurrent)
}

/**
 * Pages other than 'all' use the browser's own audio controls, and `drawSound` doesn't concern
 * them.
 */
function soundOf(src) {
  if (kind !== 'all') return make('audio', { src, controls: true, preload: 'metadata' })
  const player = button('', () => {
    // Must run before `currentSound` is updated, as both comparisons need the previous recording.
    // With A playing, a tap on A sends 'stop' and `isNew` false; a tap on B sends 'play' and
    // `isNew` true.
    app.post({ action: 'audio', operation: playing && currentSound === src ? 'stop' : 'play', src, isNew: currentSound !== src })
    currentSound = src
  })
  player.dataset.sound = src
  drawSound(player)
  return player
}

/**
 * The default for `poster` matters: assigning undefined to that property would set the text
 * "undefined" as an address.
 */
const filmOf = ({ film: src, picture: poster = '' }) =>
  make('video', { src, poster, controls: true, playsInline: true, preload: 'none', onplay: () => app.post({ action: 'video' }) })
addEventListener('app:stopVideo', () => document.querySelectorAll('video').forEach(video => video.pause()))

/**
 * A picture beside a film serves as its poster, so it is drawn as an image only when there is no
 * film.
 */
const draw = post =>
  make(
    'article',
    {},
    make('h2', { textContent: post.name }),
    make('small', {
      textContent: [post.time, post.topic && `#${post.topic}`, post.inReview && '审核中'].filter(Boolean).join('　'),
    }),
    make('p', { textContent: decodeEmoji(post.content) }),
    post.film ? filmOf(post) : post.picture && make('img', { src: post.picture, alt: '' }),
    post.sound && soundOf(post.sound),
  )

/**
 * `querySelector('p')` finds the post's text, the first paragraph that `draw` makes.
 */
function drawInList(post) {
  const article = draw(post)
  const more = make('a', { textContent: `评论 ${post.comments.length}`, onclick: () => openPost(post), tabIndex: 0 })
  more.setAttribute('role', 'link')
  article.append(make('footer', {}, more, post.collected && make('span', { textContent: '已收藏' })))
  article.querySelector('p').onclick = () => openPost(post)
  return article
}

/**
 * The old rows stay visible until the answer is there. Reusing the `section` keeps the buttons
 * above it in place when the list reloads.
 */
async function showList(fields) {
  const posts = await request(kind === 'commented' ? 'posts/commented' : 'posts/list', fields)
  const rows = posts.map(drawInList)
  const list = root.querySelector('section') ?? root.appendChild(make('section'))
  list.replaceChildren(
    ...(rows.length ? rows : [make('p', { textContent: kind === 'commented' ? '还没有人评论您的帖子。' : '这里还没有内容' })]),
  )
}

/** Posts of all topics, or of a chosen one. A post that is written while a topic is chosen belongs to it. */
async function showAll() {
  const topics = await request('topics/list')
  let topic
  /** `publishType` matters only for videos: 1 for one from the album, 2 from the camera. */
  const start = (route, publishType) => () =>
    app.open(`/pages/publish/${route}`, { extras: topic ? { publishType, type: topic.id, isTopic: 'true' } : { publishType } })
  const choices = make('nav', {})
  // The leading undefined stands for all topics and starts out pressed.
  for (const one of [undefined, ...topics]) {
    const choice = button(one ? `#${one.name}` : '全部', () => {
      topic = one
      for (const other of choices.children) other.setAttribute('aria-pressed', other === choice)
      refresh()
    })
    choice.setAttribute('aria-pressed', !one)
    choices.append(choice)
  }
  // The app's menu for a new post sends the index of the choice.
  const openers = [start('AudioNew', 1), start('VideoNew', 1)]
  // 0 opens the recorder and 1 the album; any other index does nothing.
  addEventListener('app:publish', ({ detail }) => openers[detail.type]?.())
  const refresh = () => showList(topic ? { topic: topic.id } : {})
  const newPost = make('nav', { className: 'new-post' })
  newPost.append(
    button('发语音', start('AudioNew', 1)),
    button('拍视频', start('VideoNew', 2)),
    button('传视频', start('VideoNew', 1)),
  )
  // Comes before the first `refresh`, which appends the list's `section` below these two bars.
  root.replaceChildren(newPost, choices)
  await refresh()
  return refresh
}

async function showOne() {
  const id = given.extras.postId ?? given.extras.videoId
  const field = make('input', { placeholder: '说说你的看法', maxLength: 200, ariaLabel: '评论' })
  // While the comment field contains text, the back key clears it first.
  field.oninput = () => app.holdBack(!!field.value)
  // Setting `value` from code fires no `input` event, so the hold on the back key must be released
  // explicitly.
  addEventListener('back', () => {
    field.value = ''
    app.holdBack(false)
  })
  // The endpoints for comments and favourites answer with the changed post, which is redrawn
  // without a second request. `fields` is a function so that it reads the input at the moment of
  // sending.
  const send = (path, fields) => async () => {
    show(await request(`post/${path}`, { id, ...fields?.() }))
    announce()
  }
  const sendComment = send('comment', () => ({ content: encodeEmoji(field.value) }))
  const form = make('form', {}, field, make('button', { textContent: '发送' }))
  form.onsubmit = event => {
    event.preventDefault()
    if (!field.value.trim()) return
    // Reads the field synchronously, before its first await, so clearing the field on the next
    // line doesn't empty the comment.
    sendComment()
    field.value = ''
    app.holdBack(false)
  }

  function show(post) {
    const comments = post.comments.map(({ name, content, time }) =>
      make(
        'li',
        {},
        make(
          'div',
          {},
          make('h2', { textContent: name }),
          make('p', { textContent: decodeEmoji(content) }),
          make('small', { textContent: time }),
        ),
      ),
    )
    const collect = button(post.collected ? '已收藏' : '收藏', send('collect'))
    collect.setAttribute('aria-pressed', post.collected)
    // The same `form` element is put back at each redraw, so a half-written comment survives a tap
    // on the collect button.
    root.replaceChildren(draw(post), collect, make('ul', {}, ...comments), form)
  }
  show(await request('post/detail', { id }))
}

/** The app's pages for new posts, by what they tell as `from` when they open the list of topics. */
const composers = { audio: 'audio_new.html', video: 'small_video_new.html' }

/** Sends the chosen topic to the page that has opened this one. */
async function showTopics() {
  const topics = await request('topics/list')
  const choices = topics.map(({ id: tagId, name: tagName }) =>
    button(`#${tagName}`, () => {
      // The event must go out before this page closes. `from` selects the page that receives it.
      app.fire(composers[given.extras.from], 'selectedTopic', { tagId, tagName })
      app.close()
    }),
  )
  root.replaceChildren(make('nav', { className: 'topics' }, ...choices))
}

/**
 * Returns a reload function for lists only. The pages for one post and for topics return undefined
 * and so don't react to `pageRefresh`.
 */
async function show() {
  if (kind === 'one') return showOne()
  if (kind === 'topics') return showTopics()
  if (kind === 'all') return showAll()
  // `??` keeps the 0 of 'posts', which is sent as '0' and asks for posts without film. For
  // 'commented' the field is sent empty, which means no filter.
  const refresh = () => showList({ type: given.extras.type ?? '', films: { posts: 0, films: 1 }[kind] ?? '' })
  await refresh()
  return refresh
}

addEventListener('given', async ({ detail }) => {
  given = detail
  try {
    const refresh = await show()
    // Registered only after the first drawing has succeeded.
    if (refresh) addEventListener('app:pageRefresh', refresh)
  } catch ({ message }) {
    root.replaceChildren(make('p', { textContent: message }))
  }
})
