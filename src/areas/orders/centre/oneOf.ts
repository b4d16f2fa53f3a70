import { choose } from '@/platform/dialogs'

/** Lets the user pick one of several things. A single one is returned at once; `undefined` if the user picks none. */
export async function chooseOne<T>(things: T[] = [], nameOf: (thing: T) => string, title: string): Promise<T | undefined> {
  if (things.length < 2) return things[0]
  const index = await choose(things.map(nameOf), { title })
  return index === undefined ? undefined : things[index]
}
