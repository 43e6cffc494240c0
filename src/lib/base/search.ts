/** Letters that no accent makes, as people type them who haven't got the key. */
const TYPED_AS: Record<string, string> = {
  ...{ ς: 'σ', ł: 'l', ø: 'o', đ: 'd', ð: 'd', ħ: 'h', ı: 'i', ß: 'ss', æ: 'ae', œ: 'oe', þ: 'th' },
  ...{ '’': "'", '‘': "'", ʼ: "'" },
}
const TYPED_OTHERWISE = new RegExp(`[${Object.keys(TYPED_AS).join('')}]`, 'g')

/**
 * What two texts are compared in: lower case, without Greek and Latin accents, with one form of sigma, and letters like
 * ł and ß as they are typed. It may be longer than the text.
 */
export function normalizeSearchText(text: string): string {
  const lower = text.toLowerCase()
  // Most texts are plain English, which takes a third of the time: a search reads thousands with every letter.
  if (!/[^ -~]/.test(lower)) return lower
  return lower
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(TYPED_OTHERWISE, (letter) => TYPED_AS[letter]!)
}

/** The normalized text, and for each of its characters the place of the one in the text itself that it comes from. */
export function normalizedPlaces(text: string): { normalized: string; places: number[] } {
  let normalized = ''
  const places: number[] = []
  let at = 0
  for (const character of text) {
    const part = normalizeSearchText(character)
    for (let count = 0; count < part.length; count += 1) places.push(at)
    normalized += part
    at += character.length
  }
  return { normalized, places }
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
