/** How far from the right a column of that width runs through the latest rows of a list without a control of theirs in it. */
export function freeColumn(list: HTMLElement, width: number) {
  const edges = list.getBoundingClientRect()
  const controls = [...list.children]
    .slice(-10)
    .flatMap(row => [...row.querySelectorAll('button, a, input, [role=checkbox]')])
    .map(control => control.getBoundingClientRect())
    // Whole rows can be tapped beside the column as well.
    .filter(control => control.width && control.width < edges.width / 3)
  const isFree = (right: number) =>
    controls.every(control => control.left >= edges.right - right || control.right <= edges.right - right - width)
  for (let right = 0; right + width <= edges.width; right += 8) if (isFree(right)) return right
  return 0
}
