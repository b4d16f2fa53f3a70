import type { LoadPage } from '@/composables/paging'

export type Review = 'approved' | 'rejected' | 'waiting'

/** A list of the resident's own entries, which can be removed: sign-ups, posts, favourites. */
export interface OwnThings<R> {
  load: LoadPage<R>
  /** Size of the first page, and of the following ones. */
  pageSize: [first: number, next: number]
  show(row: R): {
    title?: string
    /** The picture, and an icon on top of it for the kind of entry. */
    path?: string
    mark?: string
    time?: string
    review?: Review
  }
  open(row: R): unknown
  /** Properties of the `FirstUseGuide`, if the list has one. */
  guide?: { name: string; text: string }
  /** How an entry is removed: the request, and the texts around it. */
  removal: { button: string; title: string; question: string; waiting: string; done?: string; send(row: R): Promise<unknown> }
}
