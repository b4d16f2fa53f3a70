import { resolve } from 'node:path'
import type { Plugin, Rolldown } from 'vite'
import { tooHeavy, type File } from './weight.ts'

/** The first tab and the page that it hosts arrive while the shell around them is drawn. */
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
 * A file's name changes with its content, and then so does every file that imports it. What all pages need is therefore
 * one file, and the lists of all pages, with the first pages themselves, are another, which no page may import.
 */
const ground: Rolldown.CodeSplittingGroup = {
  name: 'start',
  tags: ['$initial'],
  test: id => !/\/src\/(main|routes|views|pages)\b|\/tests\/|\.html$/.test(id),
}

/** The same for what the front page needs besides: what all pages are made of, and what areas share. */
const frontGroup = (name: string, files: RegExp): Rolldown.CodeSplittingGroup => ({
  debugName: name,
  name: (id, graph) => (files.test(id) && neededAtFront(graph).has(id) ? name : null),
})

/** What many pages are made of comes at once with the first of them. The lists, which name each page's files, are lighter by it. */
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
 * Keeps the road from the address to the first news short: few files, light, and all asked for at once. The styles stand in the
 * document, where they cost no request.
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

/** The link tells the app's loader that the sheet is there. */
const written = (name: string, bundle: Rolldown.OutputBundle) =>
  `<style>${(bundle[name] as Rolldown.OutputAsset).source}</style><link disabled rel="stylesheet" href="/${name}">`

/** The file that holds a page or document, and all that it cannot do without. */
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
  // Icons are masks, and these are asked for as scripts are.
  const way = /\.js$|\/icons\//.test(name) ? 'crossorigin' : ''
  return `<link ${kind} ${way} href="/${name}" fetchpriority="low">`
}
