/**
 * The oldest browsers that the app supports, from 2022. The build compiles syntax for them, and ESLint forbids what they lack.
 */
export const oldestBrowsers = ['chrome102', 'safari15.5']

/** Methods that these browsers lack, and then functions, facilities, globals and styles. */
const methods = `
  toReversed toSorted toSpliced with getOrInsert isWellFormed toWellFormed toArray
  union intersection difference symmetricDifference isSubsetOf isSupersetOf isDisjointFrom
  requestSubmit showPicker showPopover hidePopover togglePopover checkVisibility startViewTransition
  requestFullscreen exitFullscreen roundRect vibrate setAppBadge showNotification getNotifications`

const functions = `
  AbortSignal.any AbortSignal.timeout Array.fromAsync Map.groupBy Object.groupBy Promise.try Promise.withResolvers
  RegExp.escape Response.json URL.canParse URL.parse`

const facilities = `
  navigator.connection navigator.permissions navigator.userActivation navigator.wakeLock screen.orientation`

const globals = `
  Iterator Temporal Notification CompressionStream DecompressionStream OffscreenCanvas URLPattern
  requestIdleCallback cancelIdleCallback navigation scheduler`

const styles =
  /:has\(|(?<=\d)[dls]v[bhiw]\b|@(?:container|scope)\b|\b(?:color-mix|light-dark)\(|\bsubgrid\b|^\s*(?:rotate|scale|translate):/gm

export const list = names => names.trim().split(/\s+/)
const member = name => `MemberExpression[object.name=${name.replace('.', '][property.name=')}]`
const message = what => `The oldest phones lack ${what} (scripts/oldestBrowsers.js).`
const ofIterator = 'object.callee.property.name=/^(entries|keys|matchAll|values)$/][object.callee.object.name!=Object'

/** The names of what is missing, by ESLint's selectors for its use. After "?." it is allowed, as the code then works without it. */
const missing = {
  ...Object.fromEntries(list(methods).map(name => [`CallExpression[optional=false][callee.property.name=${name}]`, name])),
  ...Object.fromEntries(list(functions).map(name => [member(name), name])),
  ...Object.fromEntries(list(facilities).map(name => [`MemberExpression[optional=false] > ${member(name)}.object`, name])),
  [`MemberExpression[${ofIterator}][property.name=/^(drop|every|filter|find|flatMap|forEach|map|reduce|some|take)$/]`]:
    'the methods of iterators, which arrays have',
  'Literal[raw=/[(][?]<[=!]/]': 'lookbehind',
}

export const missingSyntax = Object.entries(missing).map(([selector, what]) => ({ selector, message: message(what) }))
export const missingGlobals = list(globals).map(name => ({ name, message: message(name) }))

/** The ESLint rule that finds missing styles in components. */
export const knownStyles = {
  create: context => ({
    Program() {
      const { text } = context.sourceCode
      const stylesStart = text.indexOf('\n<style')
      for (const { 0: found, index } of text.matchAll(styles))
        if (stylesStart > 0 && index > stylesStart)
          context.report({ loc: context.sourceCode.getLocFromIndex(index), message: message(found.trim()) })
    },
  }),
}
