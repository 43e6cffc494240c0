/** The words of formatted text on one line. The markup is read in a document of its own, where nothing in it can load or run. */
export function htmlToPlainText(html: string): string {
  // Words of neighbouring paragraphs would run together.
  const spaced = html.replace(/<\/(p|h[1-6]|li|div)>|<br\s*\/?>/gi, ' $&')
  const { body } = new DOMParser().parseFromString(spaced, 'text/html')
  return (body.textContent ?? '').replace(/\s+/g, ' ').trim()
}
