import { resolve } from 'node:path'
import type { Plugin, Rolldown } from 'vite'
import { tooHeavy, type File } from './weight.ts'

/** The first tab and the hybrid page in it. They load while the tab shell is drawn. */
const frontPages = ['src/pages/publish/Index.vue', 'src/hybrid/html/pages/news_list/news_list_template.vue'].map(file =>
  resolve(file),
)

/** The tab bar as it first shows, and the head of the first tab. */
const pictures = [
  ...['service', 'quistel', 'publish_selected', 'life', 'my'].map(name => `static/tabar/ic_${name}.png`),
  ...['index/ic_mrvn', 'icons/search', 'icons/bell'].map(name => `static/${name}.png`),
]

/** Chromium compiles such a file whole on another thread while it arrives, not function by function on the page's own. */
const compileAhead = '//# allFunctionsCalledOnLoad\n'

/**
 * A chunk's name changes with its content, and so do the names of all chunks that import it. So what all pages need is one chunk, and
 * the lists of all pages, with the first pages themselves, are another, which no page may import.
 */
const ground: Rolldown.CodeSplittingGroup = {
  name: 'start',
  tags: ['$initial'],
  test: id => !/\/src\/(main|routes|views|pages)\b|\/tests\/|\.html$/.test(id),
}

/** A chunk for the other modules that the first tab needs, if they match `files`. */
const frontGroup = (name: string, files: RegExp): Rolldown.CodeSplittingGroup => ({
  debugName: name,
  name: (id, graph) => (files.test(id) && neededAtFront(graph).has(id) ? name : null),
})

/** Modules that many pages share are one chunk. This shortens the lists of all pages, which name each page's chunks. */
const common: Rolldown.CodeSplittingGroup = { name: 'common', minShareCount: 22 }

let atFront: Set<string> | undefined
function neededAtFront(graph: Rolldown.ChunkingContext) {
  if (atFront) return atFront
  const atStart = neededBy([resolve('src/main.ts')], graph)
  return (atFront = new Set([...neededBy(frontPages, graph)].filter(id => !atStart.has(id))))
}

function neededBy(sources: string[], graph: Rolldown.ChunkingContext) {
  const all = new Set(sources)
  for (const id of all) graph.getModuleInfo(id)?.importedIds.forEach(one => all.add(one))
  return all
}

/**
 * Makes the start quick: few and small files, all requested at once. The styles are inlined in the document, where they cost no
 * request.
 */
export function quickStart(): Plugin {
  return {
    name: 'quick-start',
    apply: 'build',
    config: () => ({
      build: {
        rolldownOptions: {
          output: {
            // The lists of all pages name each file: short names keep them light.
            chunkFileNames: 'assets/[name]-[hash:7].js',
            assetFileNames: 'assets/[name]-[hash:5][extname]',
            codeSplitting: {
              groups: [
                ground,
                frontGroup('parts', /\/src\/(components|api|platform|shared)\//),
                frontGroup('areas', /\/src\/areas\//),
                common,
              ],
            },
          },
        },
      },
    }),
    generateBundle: {
      order: 'post',
      handler(_, bundle) {
        const chunks = Object.values(bundle).filter(file => file.type === 'chunk')
        const lists = chunks.find(chunk => chunk.moduleIds.includes(resolve('src/routes.ts')))!
        const caught = chunks.find(chunk => !chunk.isEntry && chunk.imports.includes(lists.fileName))
        if (caught) this.error(`${caught.name} imports the lists of all pages: each change of a page would rename it too.`)

        const files = filesWith(resolve('index.html'), bundle)
        const fault = tooHeavy(files)
        if (fault) this.error(fault)
        for (const file of new Set([...files, ...frontPages.flatMap(page => filesWith(page, bundle))]))
          if (file.type === 'chunk') file.code = compileAhead + file.code
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const named = [...html.matchAll(/(?:src|href)="\/(assets\/[^"]*)"/g)].map(([, name]) => name)
        const front = frontPages.flatMap(page => filesWith(page, bundle)).map(({ fileName }) => fileName)
        const files = [...new Set([...named, ...pictures, ...front])]
        const isStyle = (name: string) => name.endsWith('.css')
        const hints = files.filter(name => !isStyle(name) && !named.includes(name)).map(hint)
        const styles = files.filter(isStyle).map(name => written(name, bundle))
        return html
          .replace(/<link rel="stylesheet"[^>]*>\s*/g, '')
          .replace('</head>', () => `${[...hints, ...styles].join('')}</head>`)
      },
    },
  }
}

/** An inlined style sheet. The disabled link keeps the app's loader from requesting it. */
const written = (name: string, bundle: Rolldown.OutputBundle) =>
  `<style>${(bundle[name] as Rolldown.OutputAsset).source}</style><link disabled rel="stylesheet" href="/${name}">`

/** The file of a page or document, and all that it imports. */
function filesWith(source: string, bundle: Rolldown.OutputBundle) {
  const files = new Set<File>()
  const add = (name: string) => {
    const file = bundle[name]
    if (files.has(file)) return
    files.add(file)
    if (file.type === 'chunk') [...file.imports, ...(file.viteMetadata?.importedCss ?? [])].forEach(add)
  }
  for (const file of Object.values(bundle)) if (file.type === 'chunk' && file.facadeModuleId === source) add(file.fileName)
  return [...files]
}

function hint(name: string) {
  const kind = name.endsWith('.js') ? 'rel="modulepreload"' : 'rel="preload" as="image"'
  // Icons are CSS masks, which browsers request with CORS, as they do scripts.
  const way = /\.js$|\/icons\//.test(name) ? 'crossorigin' : ''
  return `<link ${kind} ${way} href="/${name}" fetchpriority="low">`
}
