import { choose } from '@/platform/dialogs'

/** The only one, or the one that the user picks of several; `undefined` if none was picked. */
export async function oneOf<T>(things: T[] = [], nameOf: (thing: T) => string, title: string): Promise<T | undefined> {
  if (things.length < 2) return things[0]
  const chosen = await choose(things.map(nameOf), { title })
  return chosen === undefined ? undefined : things[chosen]
}
