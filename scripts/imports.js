import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, relative, sep } from 'node:path'

const src = join(import.meta.dirname, '../src')

/** The file that is imported; `undefined` for a package. */
function fileOf(source, importer) {
  if (typeof source !== 'string' || !/^(@\/|\.)/.test(source)) return
  // The part after a "?" only tells the build how to import the file.
  const name = source.split('?')[0]
  const path = name.startsWith('@/') ? join(src, name.slice(2)) : join(dirname(importer), name)
  return ['', '.ts', '.vue'].map(ending => path + ending).find(file => existsSync(file) && /\.\w+$/.test(file)) ?? path
}

const kinds = ['ImportDeclaration', 'ExportNamedDeclaration', 'ExportAllDeclaration', 'ImportExpression', 'TSImportType']

/** Creates a rule that reports each import for which `faultOf` returns a message. */
function checkImports(context, faultOf) {
  const check = node => {
    const file = fileOf(node.source?.value, context.filename)
    const message = file && faultOf(file, node)
    if (message) context.report({ node: node.source, message })
  }
  return Object.fromEntries(kinds.map(kind => [kind, check]))
}

/** Whether a file in a folder `parts` belongs to that page. */
const isPartOf = (part, page) => part.includes('/parts/') && page.startsWith(part.slice(0, part.indexOf('parts/')))

/**
 * Forbids imports of higher layers, of other pages, and of areas that the options don't allow. The files in `shells` list pages
 * that are shown as tabs, so they may import them.
 */
const direction = {
  meta: { schema: false },
  create(context) {
    const { layers, areas, shells } = context.options[0]
    const inSrc = file => relative(src, file).replaceAll(sep, '/')
    const layerOf = file => layers.findIndex(layer => layer.some(path => file === path || file.startsWith(`${path}/`)))
    const isPage = file => /^(pages|hybrid)\//.test(file)
    const from = inSrc(context.filename)

    return checkImports(context, file => {
      const to = inSrc(file)
      if (to.startsWith('..')) return 'The app contains only files from src.'
      if (layerOf(to) < layerOf(from))
        return `${layers[layerOf(from)].join(', ')} must not import ${to}. Pass it as a parameter, or move what both need to a lower layer.`
      const [importer, imported] = [from, to].map(path => path.match(/^areas\/([^/]+)/)?.[1])
      if (importer && imported && importer !== imported && !(areas[importer] ?? areas.others).includes(imported))
        return `The area ${importer} must not import the area ${imported}. Move what both need to components or api.`
      if (isPage(from) && isPage(to) && !isPartOf(to, from) && !shells.includes(from))
        return 'Pages open each other by their addresses. Move what both need to areas.'
    })
  },
}

const importsByFile = new Map()

function importsIn(text, file) {
  const found = text.matchAll(/^(?:import|export) (?!type )(?:[^'"]* from )?'([^']+)'/gm)
  return [...found].map(([, source]) => fileOf(source, file)).filter(Boolean)
}

function importsOf(file) {
  if (!importsByFile.has(file)) importsByFile.set(file, importsIn(readFileSync(file, 'utf8'), file))
  return importsByFile.get(file)
}

/** Forbids circular imports. */
const circles = {
  create(context) {
    const { filename, sourceCode } = context
    importsByFile.set(filename, importsIn(sourceCode.text, filename))
    const seen = new Set()
    const leadsBack = file => file === filename || (!seen.has(file) && !!seen.add(file) && importsOf(file).some(leadsBack))
    return checkImports(context, (file, node) => {
      if (node.type.endsWith('Declaration') && !/type/.test(node.importKind + node.exportKind) && leadsBack(file))
        return 'This is a circular import. Move what both files need to a third one.'
    })
  },
}

export default { rules: { direction, circles } }
