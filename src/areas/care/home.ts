declare module '@/platform/events' {
  interface AppEvents {
    /** A planned visit may have been moved to another day. */
    planMoved: undefined
  }
}

/** What each tab exposes to the care workers' home page, which holds the tabs. */
export interface CareTab {
  /** Reloads the tab. The indicator of a pull-down shows until the promise settles. */
  refreshPage?(): Promise<unknown> | void
  /** Reloads the running visits, which other pages may have changed. */
  getOngoingList?(): void
}
