/** Who and what the agreements name. Every deployment sets its own. */
export interface Names {
  product: string
  company: string
  city: string
  /** Phone number of the customer service. */
  hotline: string
  /** Licence number of the company's website. */
  licence: string
}

/** As they are, bold, or as a link. */
type Words = string | { bold: string } | { link: string; open(): unknown }

export interface Section {
  heading?: string
  /** One of several pieces is a list of these; `points` stand below the paragraph before them. */
  paragraphs: (Words | Words[] | { points: string[] })[]
}
