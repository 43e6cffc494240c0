/** Long enough for the browser to take over the download. */
const OBJECT_URL_LIFE_MS = 10_000

/** Without this mark at the beginning some spreadsheets take the file for an older encoding and garble Greek names. */
const UTF8_MARK = '\uFEFF'

/** Hands a file made in the browser, or fetched by it, to the coach as a download. */
export function saveFile(content: Blob, name: string) {
  const url = URL.createObjectURL(content)
  const link = document.createElement('a')
  link.href = url
  link.download = name
  document.body.append(link)
  link.click()
  link.remove()
  setTimeout(() => URL.revokeObjectURL(url), OBJECT_URL_LIFE_MS)
}

/** A table made with `csvTable`. */
export function saveCsv(csv: string, name: string) {
  saveFile(new Blob([UTF8_MARK, csv], { type: 'text/csv' }), name)
}
