/*
 * Builds one page that contains all topics, each rendered into a `<template>` named after its id.
 * In the browser, a script reads `id` from the address and puts the content of the matching
 * template in its own place, or a short notice if there is none. Content inside a template is
 * inert, so the pictures of the other topics are not loaded.
 */
import { outside } from '../../addresses'
import type { Area } from '../../city/areas'

interface Topic {
  images: string
  content: string
  detail: string
  /** Heading and rows of the news. */
  news: string
  model2: Item[]
  /** Heading and rows of the companies. */
  extra: string
  model3: Item[]
}
type Item = { title: string; front_cover: string }

const store = outside('store/index.html')
const picture = (path: string) => `<img src="/platform/${path}" alt="">`

/**
 * Without items the heading is dropped too. Callers can therefore pass headings for every topic,
 * as `featureOf` does.
 */
const section = (heading: string, items: Item[]) =>
  items.length
    ? `<h2>${heading}</h2>${items.map(({ title, front_cover }) => `<a href="${store}" target="_blank">${picture(front_cover)}${title}</a>`).join('')}`
    : ''

/**
 * The paths in `images` and `front_cover` are relative to `/platform/`, which `picture` puts in
 * front.
 */
const draw = ({ images, content, detail, news, model2, extra, model3 }: Topic) =>
  `${picture(images)}<h2>${content}</h2><p>${detail}</p>${section(news, model2)}${section(extra, model3)}`

/** The web page behind a shared link to a topic, with a link to install the app. */
export const topicPages = (topics: Record<number, Topic>): Area['pages'] => ({
  'static/h5/page/index/tourist_share.html': {
    title: '特色专题',
    text: `<style>
  main img { width: 100%; border-radius: 8px }
  main a { display: flex; gap: 12px; align-items: center; margin: 12px 0; color: inherit; text-decoration: none }
  main a img { width: 112px }
  main h2 { margin: 16px 0 8px; font-size: 17px; font-weight: 600 }
  main > p { margin: 0 }
  #app { display: flex; gap: 10px; align-items: center; margin: 0 0 16px }
  #app img { width: 44px }
  #app a { margin: 0 0 0 auto; color: #c9190e }
  #app button { width: 44px; height: 44px; font: inherit; background: none; border: 0 }
</style>
<div id="app"><img src="/platform/static/h5/img/logo.png" alt=""><span><b>Morvane</b><br>一部手机，读懂一座城</span>
  <a href="${store}" target="_blank">立即下载</a><button aria-label="关闭" onclick="this.parentElement.remove()">✕</button></div>
${Object.entries(topics)
  .map(([id, topic]) => `<template id="topic-${id}">${draw(topic)}</template>`)
  .join('')}
<script>
  const chosen = document.getElementById('topic-' + new URLSearchParams(location.search).get('id'))
  document.currentScript.replaceWith(chosen ? chosen.content : '专题已下线')
</script>`,
  },
})
