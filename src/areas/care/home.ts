declare module '@/platform/events' {
  interface AppEvents {
    /** A planned visit may have been moved to another day. */
    planMoved: undefined
  }
}

/** What a tab of the care workers' home exposes to it. */
export interface CareTab {
  /** Reloads the tab. The indicator of a pull-down shows until the promise settles. */
  refreshPage?(): Promise<unknown> | void
  /** Reloads the running visits, which other pages may have changed. */
  getOngoingList?(): void
}
