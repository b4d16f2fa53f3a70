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

export interface Section {
  heading?: string
  paragraphs: (string | { bold: string })[]
}
