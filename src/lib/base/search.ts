/** Lower case, without Greek and Latin accents, and with one form of sigma: what two texts are compared in. */
export function normalizeSearchText(text: string): string {
  const lower = text.toLowerCase()
  // Most texts are plain English, which takes a third of the time: a search reads thousands with every letter.
  if (!/[^ -~]/.test(lower)) return lower
  return lower
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replaceAll('ς', 'σ')
}

/** The search of every list: each word typed occurs in one of the texts, in any order. An empty search finds all. */
export function matchesSearch(search: string, ...texts: (string | null | undefined)[]): boolean {
  const words = normalizeSearchText(search).match(/\S+/g)
  if (!words) return true
  const haystack = normalizeSearchText(texts.join(' '))
  return words.every((word) => haystack.includes(word))
}

/** `matchesSearch` in the form that command lists expect of a filter. */
export const paletteMatch = (value: string, search: string, keywords: string[] = []): 0 | 1 =>
  matchesSearch(search, value, ...keywords) ? 1 : 0
