import type { LoadPage } from '@/composables/paging'

export type Review = 'approved' | 'rejected' | 'waiting'

/** A list of the resident's own entries, which can be removed: sign-ups, posts, favourites. */
export interface OwnEntries<R> {
  load: LoadPage<R>
  /** Sizes of the first page and of the following ones. A shorter page is the last. */
  pageSize: [first: number, next: number]
  summaryOf(row: R): {
    title?: string
    /** Path of the picture. */
    path?: string
    /** Path of an icon for the kind of entry, which lies on the picture. */
    kindIcon?: string
    time?: string
    review?: Review
  }
  open(row: R): unknown
  /** The hint how to remove an entry. `name` is the store key for the app version in which it was last closed. */
  guide?: { name: string; text: string }
  /** How an entry is removed: the request, and the texts around it. */
  removal: { button: string; title: string; question: string; waiting: string; done?: string; send(row: R): Promise<unknown> }
}
