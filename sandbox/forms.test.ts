/*
 * Checks readSent with a real multipart body, which the global Request encodes from a FormData.
 */
import { Readable } from 'node:stream'
import type { IncomingMessage } from 'node:http'
import { expect, test } from 'vitest'
import { readSent } from './forms'

test('the files of an upload are separate from its fields, and files with the same field name keep their order', async () => {
  const form = new FormData()
  form.append('type', 'card')
  for (const name of ['tea.jpg', 'rice.jpg']) form.append('image[]', new File([name], name))
  const request = new Request('http://city.localhost', { method: 'POST', body: form })
  const body = Readable.from([Buffer.from(await request.arrayBuffer())])
  // readSent just iterates the body and looks at its headers, so a stream with headers is enough.
  // The content type must come from the same request, because it names the boundary between the
  // parts.
  const sent = Object.assign(body, { headers: Object.fromEntries(request.headers) }) as unknown as IncomingMessage

  const { fields, files } = await readSent(sent, new URL('http://city.localhost/?uid=1'))
  expect(fields).toEqual({ uid: '1', type: 'card' })
  expect(await Promise.all(files['image[]'].map(file => file.text()))).toEqual(['tea.jpg', 'rice.jpg'])
})
