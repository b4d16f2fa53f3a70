import type { Component } from 'vue'
import { settings } from '../settings'

const known = new Map<string, Component>()

/** A page of the package that has been loaded before stands at once. */
export const knownPage = (address: string) => known.get(address)

/** Nothing where its file cannot be had, for want of a network. */
export async function loadPage(address: string) {
  const file = await settings.views[address]().catch(() => undefined)
  if (file) known.set(address, file.default)
  return file?.default
}
