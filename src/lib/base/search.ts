/** Lower case, without Greek and Latin accents, and with one form of sigma: what two texts are compared in. */
export const normalizeSearchText = (text: string) =>
  text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('ς', 'σ')

/** 1 when every word of the search occurs in the value or its keywords, else 0: the form that command lists expect. */
export function paletteMatch(value: string, search: string, keywords: string[] = []): 0 | 1 {
  const haystack = normalizeSearchText(`${value} ${keywords.join(' ')}`)
  const words = normalizeSearchText(search.trim()).split(/\s+/).filter(Boolean)
  return words.every((word) => haystack.includes(word)) ? 1 : 0
}

export const paletteMatches = (text: string, query: string) => paletteMatch(text, query) === 1
