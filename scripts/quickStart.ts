import type { Plugin, Rolldown } from 'vite'

/** The road that every resident takes at each start. */
const road = ['/pages/index/index.vue', '/pages/index/IndexMenu.vue', '/pages/publish/Index.vue']

/** The tab bar as it first shows. */
const pictures = ['service', 'quistel', 'publish_selected', 'life', 'my'].map(name => `static/tabar/ic_${name}.png`)

/** Chromium compiles such a file whole on another thread while it arrives, not function by function on the page's own. */
const compileAhead = '//# allFunctionsCalledOnLoad\n'

const onRoad = (id: string | null) => road.some(page => id?.endsWith(page))

/** On a phone each file that is asked for only once another has come costs a round trip: so the road is one file. */
export function quickStart(): Plugin {
  const start: Rolldown.CodeSplittingGroup = {
    debugName: 'start',
    name: (id, graph) =>
      onRoad(id) || graph.getModuleInfo(id)?.importers.some(by => by.endsWith('/src/main.ts')) ? 'start' : null,
  }
  return {
    name: 'quick-start',
    apply: 'build',
    config: () => ({ build: { rolldownOptions: { output: { codeSplitting: { groups: [start] } } } } }),
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        for (const file of Object.values(bundle))
          if (file.type === 'chunk' && file.name === 'start') file.code = compileAhead + file.code
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const files = new Set<string>()
        const add = (name: string) => {
          const file = bundle[name]
          if (file?.type !== 'chunk' || files.has(name)) return
          files.add(name)
          file.viteMetadata?.importedCss.forEach(style => files.add(style))
          file.imports.forEach(add)
        }
        for (const file of Object.values(bundle)) if (file.type === 'chunk' && onRoad(file.facadeModuleId)) add(file.fileName)
        return [...files, ...pictures].filter(name => !html.includes(name)).map(hint)
      },
    },
  }
}

const hint = (name: string) => ({
  tag: 'link',
  attrs: { ...kindOf(name), href: `/${name}`, fetchpriority: 'low' },
  injectTo: 'head' as const,
})

function kindOf(name: string) {
  if (name.endsWith('.js')) return { rel: 'modulepreload', crossorigin: true }
  return name.endsWith('.css') ? { rel: 'preload', as: 'style', crossorigin: true } : { rel: 'preload', as: 'image' }
}
