import type { Component } from 'vue'

type Loader = () => Promise<{ default: Component }>

/** A page of the newer layer with its window's options. */
export interface Route extends WindowOptions {
  load: Loader
}

export interface WindowOptions {
  /** The page takes pull-down gestures. */
  pullDown?: boolean
  /** It doesn't bounce when it is scrolled past its ends. */
  still?: boolean
  /** The page as a whole doesn't scroll, its own parts do. */
  fixed?: boolean
  /** The soft keyboard shrinks the page instead of covering it. */
  shrinks?: boolean
  background?: string
  /** Such as a call: dialogs and the waiting indicator of other pages don't show until this page has closed. */
  urgent?: boolean
}

export interface PhoneSettings {
  /** Route of the tab shell. */
  home: string
  /** The pages of the newer layer and those of the hybrid layer, by their addresses. */
  routes: Record<string, Route>
  views: Record<string, Loader>
  /** Whether only the app itself opens that page. */
  isReserved(route: string): Promise<boolean>
  /** The city's own servers, and the session data that their pages get. */
  servers: string[]
  session(): object
  /** Outside origins that allow the app to show them in a frame. */
  framed: string[]
  packageKey: string
  /** The app's ID at the company that carries video calls. */
  callId: string
  /** The account at the push service. Without one, phones don't register for messages. */
  pushAccount?: string
  map: MapSettings
  /** The address at which the sandbox stands in for outside companies and for the phone's other apps. */
  sandbox?: string
}

interface MapSettings {
  /** The map vendor's web service, with "/" at its end, and the app's key for it. */
  service: string
  key: string
  /** URL templates of the vendor's map and traffic tiles, with {x}, {y} and {z}. */
  tiles: string
  traffic: string
  /** The vendor's code of the region in which places are searched. */
  region: string
  /** The middle of the home city. */
  centre: { lng: number; lat: number }
}

export let settings: PhoneSettings

export function configure(given: PhoneSettings) {
  settings = given
}

/** A deep copy: pages, views and events never share an object. */
export const copy = <T>(data: T): T => (data === undefined ? data : JSON.parse(JSON.stringify(data)))
