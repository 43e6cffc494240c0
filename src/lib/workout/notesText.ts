import { toEditorHtml } from '@/lib/base/html'

const SEPARATOR = ' · '

/** A workout's notes in one line, its paragraphs and list items apart by dots. For the browser only. */
export function notesToPlainText(notes: string | null | undefined): string {
  const html = toEditorHtml(notes).replace(/<\/(p|li|h[1-6]|div|blockquote)\s*>/gi, `$&${SEPARATOR}`)
  if (!html) return ''
  // An inert document: pictures in it neither load nor run anything.
  const text = new DOMParser().parseFromString(html, 'text/html').body.textContent ?? ''
  return text
    .replace(/\s+/g, ' ')
    .replace(/ ?·(?: ?·)* ?/g, SEPARATOR)
    .replace(/^ ?· ?| ?· ?$/g, '')
    .trim()
}
