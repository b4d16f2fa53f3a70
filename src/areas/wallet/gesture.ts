/** Width and height of the gesture lock's drawing pad. The unit of all lengths is the radius of a point. */
export const WIDTH = 11

/** The nine points of the pad. The patterns that residents have set depend on their positions and numbers. */
export const points = [1, 2, 3, 4, 5, 6, 7, 8, 9].map(number => ({
  number,
  x: 2 + 3.5 * ((number - 1) % 3),
  y: 2 + 3.5 * Math.floor((number - 1) / 3),
}))

/** The number of the point at this position, unless the drawn `chain` has it already. */
export const pointAt = (x: number, y: number, chain: number[]) =>
  points.find(point => !chain.includes(point.number) && Math.abs(x - point.x) < 1 && Math.abs(y - point.y) < 1)?.number

export const formatPass = (chain: number[]) => chain.join('')
