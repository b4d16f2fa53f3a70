/*
 * Buffers the whole body, lets Response parse it if its type is a form, and sorts the entries by
 * value type and name.
 */
import type { IncomingMessage } from 'node:http'
import type { Sent } from './city/frame'

/** Reads the fields and files of a request, from its query and body. */
export async function readSent(request: IncomingMessage, url: URL): Promise<Sent> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part)
  const type = request.headers['content-type'] ?? ''
  const form = type.includes('form')
    ? await new Response(Buffer.concat(parts), { headers: { 'Content-Type': type } }).formData()
    : []
  const sent: Sent = { text: String(Buffer.concat(parts)), fields: {}, lists: {}, files: {} }
  // The query comes first, so a form field replaces a query parameter of the same name.
  // `a[]=1&a[]=2` becomes `lists.a = ['1', '2']`, while files keep the `[]` in their key.
  for (const [name, value] of [...url.searchParams, ...form])
    if (typeof value !== 'string') (sent.files[name] ??= []).push(value)
    else if (name.endsWith('[]')) (sent.lists[name.slice(0, -2)] ??= []).push(value)
    else sent.fields[name] = value
  return sent
}
