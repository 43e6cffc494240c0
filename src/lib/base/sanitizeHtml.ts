import type { Config } from 'dompurify'

/** What the rich-text editor and the readers of documents make. Everything else goes, but for its text. */
const ALLOWED: Config = {
  ALLOWED_TAGS:
    'p br hr h1 h2 h3 h4 h5 h6 ul ol li strong b em i u s del strike sub sup mark span a blockquote pre code img figure figcaption div table caption thead tbody tfoot tr th td'.split(
      ' ',
    ),
  // No classes: those of the application could lay a foreign link over the whole page.
  ALLOWED_ATTR: 'href src alt title width height colspan rowspan start style'.split(' '),
  ALLOW_DATA_ATTR: false,
  ALLOW_ARIA_ATTR: false,
  ALLOWED_URI_REGEXP: /^(?:https?:|mailto:|tel:|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
}
const ALLOWED_STYLES = ['color', 'background-color', 'text-align']

type Sanitize = (html: string) => string

let sanitize: Sanitize | undefined

/** The sanitiser if it has been loaded, for showing text without a moment of emptiness. */
export const loadedSanitizer = () => sanitize

/** Loads with the first text that needs it. */
export async function loadSanitizer(): Promise<Sanitize> {
  if (sanitize) return sanitize
  const { default: createPurifier } = await import('dompurify')
  // biome-ignore lint/style/noRestrictedGlobals: it needs the browser's HTML parser, and only views call it
  const purifier = createPurifier(window)
  purifier.addHook('afterSanitizeAttributes', (element) => {
    if (element instanceof HTMLElement && element.hasAttribute('style')) keepTextStyles(element)
    if (element instanceof HTMLAnchorElement) {
      element.target = '_blank'
      element.rel = 'noopener noreferrer'
    }
  })
  sanitize = (html) => purifier.sanitize(html, ALLOWED) as string
  return sanitize
}

/** Colours and alignment stay; what could move or cover something goes. */
function keepTextStyles(element: HTMLElement) {
  const styles = ALLOWED_STYLES.map((name) => [name, element.style.getPropertyValue(name)] as const)
  element.removeAttribute('style')
  for (const [name, value] of styles) if (value) element.style.setProperty(name, value)
}

/** HTML from a record or a document, safe to show. */
export const sanitizeHtml = async (html: string) => (await loadSanitizer())(html)
