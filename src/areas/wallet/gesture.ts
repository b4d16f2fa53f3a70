/**
 * The nine points of the gesture lock. Their places and numbers are part of every pattern that residents have set. Lengths are
 * in radii of a point.
 */
export const WIDTH = 11
export const points = [1, 2, 3, 4, 5, 6, 7, 8, 9].map(number => ({
  number,
  x: 2 + 3.5 * ((number - 1) % 3),
  y: 2 + 3.5 * Math.floor((number - 1) / 3),
}))

/** The point that a finger touches there, unless the chain has it already. */
export const touched = (x: number, y: number, chain: number[]) =>
  points.find(point => !chain.includes(point.number) && Math.abs(x - point.x) < 1 && Math.abs(y - point.y) < 1)?.number

export const formatPass = (chain: number[]) => chain.join('')
