import { getDocument, VerbosityLevel } from 'pdfjs-dist/legacy/build/pdf.mjs'

/**
 * The text of a PDF file, line by line; null when it can't be opened. Runs in a thread of its own, which starts several
 * times as fast where it has no TypeScript to load.
 */
export default async function readPdf({ data, letters }) {
  const opening = getDocument({ data, isEvalSupported: false, verbosity: VerbosityLevel.ERRORS })
  const document = await opening.promise.catch(() => null)
  if (!document) return null
  let text = ''
  for (let number = 1; number <= document.numPages; number++) {
    const page = await document.getPage(number)
    for await (const { items } of page.streamTextContent().values({ preventCancel: true })) {
      text += items.map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : '')).join('')
      // What is too long is refused, so the rest need not be read.
      if (text.length > letters) return text
    }
    text += '\n'
  }
  return text
}
