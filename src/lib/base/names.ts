/** The first letters of the first two words, in capitals; the fallback without a name. */
export function initialsOf(name: string | null | undefined, fallback = ''): string {
  const words = (name ?? '').split(/\s+/).filter(Boolean)
  const letters = words.slice(0, 2).map((word) => String.fromCodePoint(word.codePointAt(0)!))
  return letters.join('').toUpperCase() || fallback
}

/** A stable whole number of at least 0 for a text, to choose a colour by. */
export function hashString(text: string): number {
  let hash = 0
  for (let at = 0; at < text.length; at += 1) hash = (Math.imul(hash, 31) + text.charCodeAt(at)) | 0
  return Math.abs(hash)
}

/** The word that people are addressed by: "Anna" of "Anna Berg". */
export const firstNameOf = (name: string) => name.trim().split(/\s+/)[0] ?? ''
