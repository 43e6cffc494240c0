/**
 * The URL behind a link that somebody typed or imported, when it leads to a web page or to a file of this site.
 * Anything else, above all "javascript:", is no link: it would run with the coach's session.
 */
export function webLink(text: string | null | undefined): string | null {
  const link = text?.trim()
  if (!link) return null
  if (/^\/(?![/\\])/.test(link)) return link
  return /^https?:\/\//i.test(link) && URL.canParse(link) ? link : null
}

/** The same, where a link may also write an email or call somebody. */
export function contactLink(text: string): string | null {
  const link = text.trim()
  return /^(mailto|tel):./i.test(link) ? link : webLink(link)
}
