import type { Component } from 'vue'

type Loader = () => Promise<{ default: Component }>

/** A page of the newer layer with its window's options. */
export interface Route extends WindowOptions {
  load: Loader
}

export interface WindowOptions {
  /** Pulling the page down reloads it. */
  pullDown?: boolean
  /** The page doesn't bounce when the user scrolls past its ends. */
  still?: boolean
  /** The page as a whole doesn't scroll, only parts of it do. */
  fixed?: boolean
  /** The soft keyboard shrinks the page instead of covering it. */
  shrinks?: boolean
  background?: string
  /** For a call: dialogs and waiting indicators of other pages don't show until this page has closed. */
  urgent?: boolean
}

export interface PhoneSettings {
  /** The route of the home page, which contains the tabs. */
  home: string
  /** The pages of the newer layer, by their routes. */
  routes: Record<string, Route>
  /** The pages of the hybrid layer, by their addresses. */
  views: Record<string, Loader>
  /** Whether only the app itself may open that page, no link or web page. */
  isReserved(route: string): Promise<boolean>
  /** The addresses of the city's own servers. */
  servers: string[]
  /** The session data that web pages of these servers get. */
  session(): object
  /** Outside origins that allow the app to show them in a frame. */
  frameableOrigins: string[]
  /** The public key that update packages are checked with. */
  packageKey: string
  /** The app's ID at the company that carries video calls. */
  callAppId: string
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

export function configure(newSettings: PhoneSettings) {
  settings = newSettings
}

/** A deep copy: pages, views and events never share an object. */
export const copy = <T>(data: T): T => (data === undefined ? data : JSON.parse(JSON.stringify(data)))
