/** Plain, bold or linked text. */
type Words = string | { bold: string } | { link: string; open(): unknown }

export interface Section {
  heading?: string
  /** A paragraph is a text, a list of texts with different formats, or a bullet list (`points`). */
  paragraphs: (Words | Words[] | { points: string[] })[]
}
