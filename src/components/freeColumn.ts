/** The distance from the right at which a column of this width crosses no small control of the list's latest rows. */
export function freeColumn(list: HTMLElement, width: number) {
  const edges = list.getBoundingClientRect()
  const controls = [...list.children]
    .slice(-10)
    .flatMap(row => [...row.querySelectorAll('button, a, input, [role=checkbox]')])
    .map(control => control.getBoundingClientRect())
    // Wide controls can still be tapped beside the column.
    .filter(control => control.width && control.width < edges.width / 3)
  const isFree = (right: number) =>
    controls.every(control => control.left >= edges.right - right || control.right <= edges.right - right - width)
  for (let right = 0; right + width <= edges.width; right += 8) if (isFree(right)) return right
  return 0
}
