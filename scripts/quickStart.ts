import { resolve } from 'node:path'
import type { Plugin, Rolldown } from 'vite'
import { tooHeavy, type File } from './weight.ts'

/** The first tab and the hybrid page in it. They load while the tab bar is drawn. */
const firstTabPages = ['src/pages/publish/Index.vue', 'src/hybrid/html/pages/news_list/news_list_template.vue'].map(file =>
  resolve(file),
)

/** The pictures of the tab bar at the start, and of the first tab's head. */
const pictures = [
  ...['service', 'quistel', 'publish_selected', 'life', 'my'].map(name => `static/tabar/ic_${name}.png`),
  ...['index/ic_mrvn', 'icons/search', 'icons/bell'].map(name => `static/${name}.png`),
]

/**
 * In a file with this comment, Chromium compiles all functions in a background thread while the file loads. Otherwise it compiles
 * each function in the page's thread when it is first called.
 */
const compileAhead = '//# allFunctionsCalledOnLoad\n'

/**
 * The chunk of the modules that every page needs. When a chunk's content changes, its name changes, and so do all chunks that
 * import it. So the lists of all pages (`src/routes.ts`, `src/views.ts`), which change often, aren't in this chunk but in another
 * one, which no page may import.
 */
const startGroup: Rolldown.CodeSplittingGroup = {
  name: 'start',
  tags: ['$initial'],
  test: id => !/\/src\/(main|routes|views|pages)\b|\/tests\/|\.html$/.test(id),
}

/** A chunk of those modules that the first tab needs, but not the start, and that match `files`. */
const firstTabGroup = (name: string, files: RegExp): Rolldown.CodeSplittingGroup => ({
  debugName: name,
  name: (id, graph) => (files.test(id) && neededByFirstTab(graph).has(id) ? name : null),
})

/** A chunk of the modules that many pages share. This shortens the lists of all pages, which name the chunks of each page. */
const sharedGroup: Rolldown.CodeSplittingGroup = { name: 'common', minShareCount: 22 }

let firstTabModules: Set<string> | undefined
function neededByFirstTab(graph: Rolldown.ChunkingContext) {
  if (firstTabModules) return firstTabModules
  const startModules = neededBy([resolve('src/main.ts')], graph)
  return (firstTabModules = new Set([...neededBy(firstTabPages, graph)].filter(id => !startModules.has(id))))
}

function neededBy(sources: string[], graph: Rolldown.ChunkingContext) {
  const all = new Set(sources)
  for (const id of all) graph.getModuleInfo(id)?.importedIds.forEach(imported => all.add(imported))
  return all
}

/**
 * Makes the app start quickly: it needs few and small files, and requests all of them at once. The styles are inlined in the
 * document, so they need no request.
 */
export function quickStart(): Plugin {
  return {
    name: 'quick-start',
    apply: 'build',
    config: () => ({
      build: {
        rolldownOptions: {
          output: {
            // The lists of all pages contain every file name, so short names keep them small.
            chunkFileNames: 'assets/[name]-[hash:7].js',
            assetFileNames: 'assets/[name]-[hash:5][extname]',
            codeSplitting: {
              groups: [
                startGroup,
                firstTabGroup('parts', /\/src\/(components|api|platform|shared)\//),
                firstTabGroup('areas', /\/src\/areas\//),
                sharedGroup,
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
        const wrongImporter = chunks.find(chunk => !chunk.isEntry && chunk.imports.includes(lists.fileName))
        if (wrongImporter)
          this.error(`${wrongImporter.name} imports the lists of all pages: each change of a page would rename it too.`)

        const files = filesWith(resolve('index.html'), bundle)
        const fault = tooHeavy(files)
        if (fault) this.error(fault)
        for (const file of new Set([...files, ...firstTabPages.flatMap(page => filesWith(page, bundle))]))
          if (file.type === 'chunk') file.code = compileAhead + file.code
      },
    },
    transformIndexHtml: {
      order: 'post',
      handler(html, { bundle = {} }) {
        const named = [...html.matchAll(/(?:src|href)="\/(assets\/[^"]*)"/g)].map(([, name]) => name)
        const firstTabFiles = firstTabPages.flatMap(page => filesWith(page, bundle)).map(({ fileName }) => fileName)
        const files = [...new Set([...named, ...pictures, ...firstTabFiles])]
        const isStyle = (name: string) => name.endsWith('.css')
        const hints = files.filter(name => !isStyle(name) && !named.includes(name)).map(preloadHint)
        const styles = files.filter(isStyle).map(name => inlineStyle(name, bundle))
        return html
          .replace(/<link rel="stylesheet"[^>]*>\s*/g, '')
          .replace('</head>', () => `${[...hints, ...styles].join('')}</head>`)
      },
    },
  }
}

/** An inlined style sheet. The disabled link keeps the app's loader from requesting it. */
const inlineStyle = (name: string, bundle: Rolldown.OutputBundle) =>
  `<style>${(bundle[name] as Rolldown.OutputAsset).source}</style><link disabled rel="stylesheet" href="/${name}">`

/** The file of a page or document, and all files that it imports. */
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

function preloadHint(name: string) {
  const kind = name.endsWith('.js') ? 'rel="modulepreload"' : 'rel="preload" as="image"'
  // Icons are CSS masks, which browsers request with CORS, as they do scripts.
  const cors = /\.js$|\/icons\//.test(name) ? 'crossorigin' : ''
  return `<link ${kind} ${cors} href="/${name}" fetchpriority="low">`
}
