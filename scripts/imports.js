import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, relative, sep } from 'node:path'

const src = join(import.meta.dirname, '../src')

/** The file that an import names; nothing for a package. */
function fileOf(source, importer) {
  if (typeof source !== 'string' || !/^(@\/|\.)/.test(source)) return
  // What follows a "?" tells the build how to take the file.
  const name = source.split('?')[0]
  const path = name.startsWith('@/') ? join(src, name.slice(2)) : join(dirname(importer), name)
  return ['', '.ts', '.vue'].map(ending => path + ending).find(file => existsSync(file) && /\.\w+$/.test(file)) ?? path
}

const kinds = ['ImportDeclaration', 'ExportNamedDeclaration', 'ExportAllDeclaration', 'ImportExpression', 'TSImportType']

/** Reports each import for which `fault` returns a message. */
function everyImport(context, fault) {
  const check = node => {
    const file = fileOf(node.source?.value, context.filename)
    const message = file && fault(file, node)
    if (message) context.report({ node: node.source, message })
  }
  return Object.fromEntries(kinds.map(kind => [kind, check]))
}

/** Whether the part belongs to that page. */
const isPartOf = (part, page) => part.includes('/parts/') && page.startsWith(part.slice(0, part.indexOf('parts/')))

/** Forbids imports against the direction that the options give. */
const direction = {
  meta: { schema: false },
  create(context) {
    const { layers, areas, shells } = context.options[0]
    const inSrc = file => relative(src, file).replaceAll(sep, '/')
    const layerOf = file => layers.findIndex(layer => layer.some(place => file === place || file.startsWith(`${place}/`)))
    const isPage = file => /^(pages|hybrid)\//.test(file)
    const from = inSrc(context.filename)

    return everyImport(context, file => {
      const to = inSrc(file)
      if (to.startsWith('..')) return 'The app ships without what lies outside of src.'
      if (layerOf(to) < layerOf(from))
        return `${layers[layerOf(from)].join(', ')} must not know ${to}. Hand it in, or move what both need further down.`
      const [user, used] = [from, to].map(path => path.match(/^areas\/([^/]+)/)?.[1])
      if (user && used && user !== used && !(areas[user] ?? areas.others).includes(used))
        return `The area ${user} must not know the area ${used}. What both need stands in components or api.`
      if (isPage(from) && isPage(to) && !isPartOf(to, from) && !shells.includes(from))
        return 'A page opens another by its address. What both need stands in areas.'
    })
  },
}

const imports = new Map()

function importsIn(text, file) {
  const found = text.matchAll(/^(?:import|export) (?!type )(?:[^'"]* from )?'([^']+)'/gm)
  return [...found].map(([, source]) => fileOf(source, file)).filter(Boolean)
}

function importsOf(file) {
  if (!imports.has(file)) imports.set(file, importsIn(readFileSync(file, 'utf8'), file))
  return imports.get(file)
}

/** Forbids circular imports. Two files that need each other should be one file, or share a third. */
const circles = {
  create(context) {
    const { filename, sourceCode } = context
    imports.set(filename, importsIn(sourceCode.text, filename))
    const seen = new Set()
    const leadsBack = file => file === filename || (!seen.has(file) && !!seen.add(file) && importsOf(file).some(leadsBack))
    return everyImport(context, (file, node) => {
      if (node.type.endsWith('Declaration') && !/type/.test(node.importKind + node.exportKind) && leadsBack(file))
        return 'What this file imports imports it in turn. Move what both need to a file of its own.'
    })
  },
}

export default { rules: { direction, circles } }
