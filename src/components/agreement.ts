/** As they are, bold, or as a link. */
type Words = string | { bold: string } | { link: string; open(): unknown }

export interface Section {
  heading?: string
  /** One of several pieces is a list of these; `points` stand below the paragraph before them. */
  paragraphs: (Words | Words[] | { points: string[] })[]
}
