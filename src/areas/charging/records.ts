declare module '@/platform/events' {
  interface AppEvents {
    /** The tabs of the charging section load anew. */
    refreshHome: undefined
    refreshOrder: undefined
    refreshMy: undefined
    /** Unread messages of the charging section. */
    setCount: number | string | undefined
  }
}

export {}
