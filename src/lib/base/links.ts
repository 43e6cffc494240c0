/** None for what is no complete URL. `URL.canParse` would say it too, but Safari 16 lacks it. */
function parseUrl(text: string): URL | null {
  try {
    return new URL(text)
  } catch {
    return null
  }
}

/** "shop.example" for "https://www.shop.example/iron"; what is no complete URL stays as it was typed. */
export const siteOf = (link: string) => parseUrl(link)?.hostname.replace(/^www\./, '') || link

/**
 * The URL behind a link that somebody typed or imported, when it leads to a web page or to a file of this site.
 * Anything else, above all "javascript:", is no link: it would run with the coach's session.
 */
export function webLink(text: string | null | undefined): string | null {
  const link = text?.trim()
  if (!link) return null
  if (/^\/(?![/\\])/.test(link)) return link
  return /^https?:\/\//i.test(link) && parseUrl(link) ? link : null
}

/** The same, where a link may also write an email or call somebody. */
export function contactLink(text: string): string | null {
  const link = text.trim()
  return /^(mailto|tel):./i.test(link) ? link : webLink(link)
}
