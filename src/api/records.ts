/** Servers send ids and amounts as numbers or as texts; both are shown and sent back as they came. */
export type Id = number | string
export type Yuan = number | string

/** The envelope of most answers. Which field tells success depends on the endpoint. */
export interface ApiResponse<T = unknown> {
  success?: boolean
  error_code?: number | string
  error_msg?: string
  msg?: string
  /** Some offices of the city send `code` and `message` in place of `error_code` and `error_msg`. */
  code?: number | string
  message?: string
  data?: T
}

/** What the server publishes about versions and streams; not wrapped in an envelope. */
export interface VersionInfo {
  /** Newest version for Android, and its address. `iversion` and `iurl` are those for iPhones. */
  aversion: string
  aurl: string
  iversion: string
  iurl: string
  content: string
  /** Server time in seconds. */
  time: number
  /** 1: pages turn gray, because the city mourns. */
  app_gray: number | string
  /** Address of the city radio stream. */
  fm: string
  live_stream: string
  detail?: string
}

/** The advert of the splash. */
export interface WelcomeInfo {
  image: string
  url: string
  /** 0: page of the main server, 2: mini program, others: outside page. */
  is_other: number | string
}

/** How an outside page is shown. */
export interface WebviewParam {
  title?: string
  link: string
  /** Text of a disclaimer, shown until it was confirmed once. */
  life?: string
  /** Store key for that confirmation. */
  isStorage?: string
  showBackText?: boolean
  showClose?: boolean
  showShare?: boolean
  shareImg?: string
}

/** One item of a menu that the server configures. */
export interface MenuEntry {
  id: Id
  name: string
  description?: string
  img: string
  /** A route, a page of the hybrid layer, a web address, or the id of a mini program. */
  newPath: string
  /** Tried when `newPath` cannot be opened. */
  path?: string
  /** "1": needs a signed-in user. */
  token?: number | string
  /** 0: page of the main server, 2: mini program, others: outside page. */
  is_other?: number | string
  /** Key under which the phone stores that the disclaimer was shown. */
  key?: string
  /** Permission codes, joined by ",". */
  permission?: string
  /** Names the service to pages that treat it in a special way. */
  pathId?: string
  /** 1: needs a certified user. */
  certificate?: number | string
  /** Text of the disclaimer. */
  prompt?: string
}

export interface MenuGroup {
  id: Id
  name: string
  application: MenuEntry[]
  /** For the hybrid layer's home page. An even number limits the entries there; 3 makes the last one large. */
  show_number?: number | string
}
