/*
 * Builds the script separately once the document is otherwise transformed, then puts its code at
 * the end of the body and its hash in the policy.
 */
import { createHash } from 'node:crypto'
import type { Plugin, ResolvedConfig, Rolldown } from 'vite'
import { buildAlone } from './buildAlone.ts'

/** Inlines `src/prefetch.ts` in the document, with all its imports. The security policy allows only this inline script. */
export function prefetchScript(): Plugin {
  let config: ResolvedConfig
  return {
    name: 'prefetch-script',
    apply: 'build',
    configResolved: resolved => void (config = resolved),
    transformIndexHtml: {
      order: 'post',
      async handler(html, { path }) {
        if (path !== '/index.html') return
        const define = config.define as Record<string, string>
        const built = await buildAlone(config, ['src/prefetch.ts', 'prefetch.js'], define, { write: false })
        const [{ code }] = (built as Rolldown.RolldownOutput).output
        const script = code.trim()
        // Browsers hash the exact text between the tags, so trimming comes first; any later edit
        // would get the script blocked.
        const hash = createHash('sha256').update(script).digest('base64')
        // The code comes from a function because `$&` in a replacement string would be expanded.
        return html
          .replace('script-src &#39;self&#39;', allowed => `${allowed} &#39;sha256-${hash}&#39;`)
          .replace('</body>', () => `<script>${script}</script></body>`)
      },
    },
  }
}
