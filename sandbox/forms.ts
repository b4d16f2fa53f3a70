import type { IncomingMessage } from 'node:http'
import type { Sent } from './city/frame'

/** The fields and files of a request, of its address and its body. */
export async function readSent(request: IncomingMessage, url: URL): Promise<Sent> {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part)
  const type = request.headers['content-type'] ?? ''
  const form = type.includes('form')
    ? await new Response(Buffer.concat(parts), { headers: { 'Content-Type': type } }).formData()
    : []
  const sent: Sent = { fields: {}, files: {} }
  for (const [name, value] of [...url.searchParams, ...form])
    if (typeof value === 'string') sent.fields[name] = value
    else (sent.files[name] ??= []).push(value)
  return sent
}
