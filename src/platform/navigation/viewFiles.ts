import type { Component } from 'vue'
import { settings } from '../settings'

const known = new Map<string, Component>()

/** The component of a page that has been loaded before. */
export const knownPage = (address: string) => known.get(address)

/** `undefined` if the file can't be loaded, for example without a network. */
export async function loadPage(address: string) {
  const file = await settings.views[address]().catch(() => undefined)
  if (file) known.set(address, file.default)
  return file?.default
}
