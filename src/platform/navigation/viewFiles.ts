import type { Component } from 'vue'
import { settings } from '../settings'

const loaded = new Map<string, Component>()

/** The component of a page that has been loaded before. */
export const loadedPage = (address: string) => loaded.get(address)

/** Loads a page of the hybrid layer. `undefined` if its file can't be loaded, for example without a network. */
export async function loadPage(address: string) {
  const module = await settings.views[address]().catch(() => undefined)
  if (module) loaded.set(address, module.default)
  return module?.default
}
