declare module '@/platform/events' {
  interface AppEvents {
    /** A planned visit may have another day. */
    planMoved: undefined
  }
}

/** What the care workers' home may ask of a tab; each offers what it needs, by `defineExpose`. */
export interface CareTab {
  /** Loads anew what the tab shows. A pull-down ends with the promise. */
  refreshPage?(): Promise<unknown> | void
  /** The visits that run: they may have changed on other pages. */
  getOngoingList?(): void
}
