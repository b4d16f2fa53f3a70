import type { LoadPage } from '@/composables/paging'

export type Review = 'approved' | 'rejected' | 'waiting'

/** What a resident has put somewhere and can take back: sign-ups, posts, favourites. */
export interface OwnThings<R> {
  load: LoadPage<R>
  /** Of the first page and of the others. */
  pageSize: [first: number, next: number]
  show(row: R): {
    title?: string
    /** Its picture, and the mark of its kind upon that. */
    path?: string
    mark?: string
    time?: string
    review?: Review
  }
  open(row: R): unknown
  /** Shown once over the first rows; the store remembers it by that name. */
  guide?: { name: string; text: string }
  /** Taking one back: what the button, the question and the answer say. */
  removal: { button: string; title: string; question: string; waiting: string; done?: string; send(row: R): Promise<unknown> }
}
