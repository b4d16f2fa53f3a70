/**
 * Draws simple portraits for readers, choosing background, clothes, haircut and hair colour by a
 * number computed from the name. The choice also depends on the length and order of these arrays,
 * so adding a colour changes existing faces.
 */
const hair = ['#2f2624', '#5b4136', '#8a8d93', '#3c3f58']
const backgrounds = ['#cfe6dc', '#f6dfc8', '#d5dff2', '#f3d3d3', '#e4dcf0']
const clothes = ['#3f8f78', '#d9733f', '#4a6fb5', '#b9505a', '#7a62a8', '#4b5563']
/** Short, parted, long, in a knot. */
const haircuts = [
  'M64 96c-8-64 80-64 72 0-10-20-24-26-36-26s-26 6-36 26z',
  'M64 98c-10-70 84-66 72 2-6-22-20-30-30-34-12 16-28 22-42 32z',
  'M60 150c-14-110 94-110 80 0h-16V92c-14-4-34-10-40-22-4 12-8 18-10 24v56z',
  'M64 96c-8-50 14-56 24-56-8-22 32-22 24 0 12 0 32 8 24 56-10-20-24-24-36-24s-26 4-36 24z',
]

/** Draws a reader's portrait. The same name always gets the same portrait. */
function drawReader(name: string) {
  // 'ab' gives 97 * 7 + 98 = 777. That picks background 777 % 5 = 2, clothes 259 % 6 = 1, haircut
  // 155 % 4 = 3 and hair 70 % 4 = 2, counted from zero. Different divisors keep the parts from
  // changing in step.
  const number = [...name].reduce((sum, character) => sum * 7 + character.charCodeAt(0), 0)
  const pick = <T>(choices: T[], divisor: number) => choices[Math.floor(number / divisor) % choices.length]
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 200 200">
<rect width="200" height="200" fill="${pick(backgrounds, 1)}"/>
<path d="M30 200c0-38 30-52 70-52s70 14 70 52z" fill="${pick(clothes, 3)}"/>
<path d="M86 120h28v34c0 12-28 12-28 0z" fill="#f0c6a6"/><ellipse cx="100" cy="98" rx="33" ry="37" fill="#f6cfb4"/>
<path d="${pick(haircuts, 5)}" fill="${pick(hair, 11)}"/>
<g fill="#3a2c28"><circle cx="88" cy="102" r="3"/><circle cx="112" cy="102" r="3"/></g>
<path d="M90 116q10 8 20 0" fill="none" stroke="#b4594a" stroke-width="3" stroke-linecap="round"/>
</svg>`
}

/**
 * Comments store this path and `portraits` registers the drawing under it, so both must use this
 * function.
 */
export const portraitOf = (name: string) => `upload/readers/${encodeURIComponent(name)}.svg`

/** The pictures of these people, by their paths at the main server. */
export const portraits = (names: Iterable<string>) =>
  Object.fromEntries([...new Set(names)].map(name => [`platform/${portraitOf(name)}`, () => drawReader(name)]))
