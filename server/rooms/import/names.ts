import { normalizeSearchText } from '@/lib/base/search'
import { inLatinLetters } from '@/lib/import/jobs/metricKey'

/* How names are written and compared. Who is meant by one is decided in people.ts. */

/** A name as people write it, of "Berg,  Anna", "BERG A (Mrs)" and "2. ✅ Anna Berg". */
export const writtenName = (text: string) =>
  text
    .replace(/\s+/g, ' ')
    .replace(/^(?:\d+[.)] ?)?[^\p{L}\p{N}'’(]*(?=\p{L})/u, '')
    .replace(/^([^()]+?) ?\((mrs|miss|mr)\.?\)$/i, '$2 $1')
    .replace(/^([^,()]+), ?([^,()]+)$/, (all, last, first) =>
      DEGREES.has(plainWord(first)) ? all : `${first} ${last}`,
    )

const plainWord = (text: string) => normalizeSearchText(text).replace(/[^\p{L}]/gu, '')

const MEN = new Set('mr herr κοσ κυριοσ sr'.split(' '))
const WOMEN = new Set('mrs ms miss frau κα κυρια sra srta'.split(' '))
/** Also the second of "Dr. med." and "Prof. Dr." */
const TITLES = new Set([...MEN, ...WOMEN, ...'dr med prof professor δρ'.split(' ')])
/** The commonest ones: their wives may be called after them. */
const MENS_NAMES = new Set(
  `adam alan andrew anthony antonio andreas brian carlos charles christian christopher colin daniel david dieter dimitris
  edward eric ernst felix francisco frank franz gary george georg giorgos giannis graham hans harry heinz henry ian ivan
  jack james javier jonas john jorge jose joseph juan jurgen karl keith kevin klaus kostas luis lukas manuel mark markus
  martin matthew matthias max michael miguel mike neil nick nikos oliver oscar pablo patrick paul pedro peter philip ralph
  richard robert roger simon stefan stephen steven stuart thomas tim tobias tom uwe victor walter werner william wolfgang`.split(
    /\s+/,
  ),
)
const DEGREES = new Set('phd md msc bsc'.split(' '))

/** Letters that are no others with an accent, as keyboards without them write them. */
const LETTERS: Record<string, string> = { ß: 'ss', æ: 'ae', œ: 'oe', ø: 'o', ł: 'l', đ: 'd', ı: 'i' }

/** The words of a name as it is compared: without capitals, accents and titles. */
export function wordsOf(name: string): string[] {
  const plain = normalizeSearchText(name)
    .replace(/[&+/]/g, ' and ')
    .replace(/[ßæœøłđı]/g, (letter) => LETTERS[letter]!)
    .replace(/['’`´]/g, '')
  const words = plain.match(/[\p{L}\p{N}]+/gu) ?? []
  const titles = words.findIndex((word) => !TITLES.has(word))
  const [from, to] = [Math.max(0, titles), Number(DEGREES.has(words.at(-1)!))]
  return words.length > from + to ? words.slice(from, words.length - to) : words
}
export const plainName = (name: string) => wordsOf(name).join(' ')

/** "Anna Berg" and "BERG ANNA" */
export const areSameWords = (words: string[], own: string[]) => words.toSorted().join() === own.toSorted().join()

/** The same for "Παπαδοπούλου Νίκη" and "Niki Papadopoulou", "Jürgen Müller" and "Juergen Mueller". */
export const latinKey = (name: string) =>
  wordsOf(name)
    .map((word) =>
      inLatinLetters(word)
        .replaceAll('oy', 'ou')
        .replace(/(?<=\p{L})([aou])e(?=\p{L})/gu, '$1'),
    )
    .toSorted()
    .join(' ')

/** "Husband" alone is nobody whom a coach could find again. */
export const isRelative = (name: string) => name.replace(RELATIVE, '').trim() === ''

const RELATIVE =
  /(?<!\p{L})(?:mrs|frau|wife|husband|partner|spouse|(?:girl|boy)?friend|guest|baby|twin|jun(?:ior)?|jr|sen(?:ior)?|sr|son|daughter|mother|mom|mum|father|dad|sister|brother|kid|child|ehefrau|ehemann|sohn|tochter|mutter|vater|schwester|bruder|esposa|esposo|marido|mujer|hij[oa]|madre|padre|herman[oa]|σύζυγος|γιος|κόρη|μητέρα|μαμά|πατέρας|μπαμπάς|αδερφ[ήό]ς?|αδελφ[ήό]ς?)(?!\p{L})/iu
const NOTE = /\([^()]*\)|\[[^[\]]*\]|["“„][^"“”„]*["”“]|\s[-–—|]\s.*/g

/** The words of a name, and of "Anna Berg (online)", "Anna Berg – 12 weeks" and 'Anna "Annie" Berg' also without the note. */
export function formsOf(name: string): string[][] {
  const rest = name.replace(NOTE, ' ')
  return rest === name ? [wordsOf(name)] : [wordsOf(name), wordsOf(rest)]
}

/** "Peter Mann (wife)" is somebody else, but Kim Son is called so, and Mrs Pryce (1041) has a number. */
export function relationIn(name: string) {
  const beside = isPersonName(name.replace(NOTE, ' ').trim()) ? (name.match(NOTE) ?? []).join(' ') : name
  return beside.match(RELATIVE)?.[0].toLowerCase() ?? ''
}

/** "Tom & Ann Lee" and "Anna Berg / Tom Berg" */
export const isCouple = (name: string) => wordsOf(name).some((word) => /^(?:and|und|και|et)$/.test(word))

/** "Karin (Peter Mann)" may be his wife. */
export const isBesideName = (name: string) => /^\p{L}+ \(\p{Lu}\p{Ll}+ \p{Lu}\p{Ll}+\)$/u.test(name)

/** "Anna Berg", and not "measurements". */
const PERSON = /^\p{Lu}[\p{L}.'’-]+(\s+\p{Lu}[\p{L}.'’-]*)+$/u
export const isPersonName = (text: string) => PERSON.test(text)

/** Parts of a surname: Marta van der Berg is no Marta Berg. */
const PARTICLES = new Set('van der den ter ten de von zu vom di del della da dos la le el al bin ben'.split(' '))

/** "Anna", "Anna B.", "A. Berg" and "Anna Berg" are short for Anna Maria Berg. */
export function isShortFor(short: string[], full: string[]): boolean {
  const ends = [full[0], full.at(-1)]
  if (short.length >= full.length && !short.some((word) => word.length === 1)) return false
  if (short.length === 1) return short[0]!.length > 1 && ends.includes(short[0])
  const left = [...full]
  for (const word of short.toSorted((a, b) => b.length - a.length)) {
    const isMeant = (own: string) =>
      own === word || (word.length === 1 && own.startsWith(word) && (short.length > 2 || ends.includes(own)))
    const at = left.findIndex(isMeant)
    if (at < 0) return false
    left.splice(at, 1)
  }
  return short.some((word) => word.length > 1) && !left.some((word) => PARTICLES.has(word))
}

/** "Gary L. Pruitt" for Gary Pruitt */
export const hasMiddleName = (words: string[], own: string[]) =>
  words[0] === own[0] && words.at(-1) === own.at(-1) && isShortFor(own, words)

/** Whether a name in a title, or what a coach types, may be somebody's: in any order, shortened or with more words. */
export const mayMean = (words: string[], own: string[]) =>
  areSameWords(words, own) || isShortFor(words, own) || containsName(words, own)

/** Lee Smith is as little Lee Smith-Jones as the other way round. */
export const hasHalfOf = (name: string, words: string[]) =>
  name.split(/\s+/).some((part) => {
    const halves = part.includes('-') && words.length > 1 ? wordsOf(part) : []
    return halves.some((half) => words.includes(half)) && !halves.every((half) => words.includes(half))
  })

/** Whether so few letters must change to make one text of the other. */
function isWithin(most: number, a: string, b: string): boolean {
  if (Math.abs(a.length - b.length) > most) return false
  let row = Array.from({ length: b.length + 1 }, (_, at) => at)
  for (let i = 1; i <= a.length; i++) {
    const next = [i]
    for (let j = 1; j <= b.length; j++)
      next[j] = Math.min(next[j - 1]! + 1, row[j]! + 1, row[j - 1]! + Number(a[i - 1] !== b[j - 1]))
    row = next
  }
  return row[b.length]! <= most
}

/** Two letters are a slip in a long name only. "Tim Lee" and "Kim Lee" are two people. */
export function isSlip(written: string[], own: string[]): boolean {
  const others = [written.filter((word) => !own.includes(word)), own.filter((word) => !written.includes(word))]
  const length = written.join(' ').length
  const [a, b] = others.map((words) => words.join(' ')) as [string, string]
  return others[0]!.length < written.length && length > 8 && isWithin(length > 13 ? 2 : 1, a, b)
}

/** "KMB" and "KB" are the initials of Katherine Mary Brown. */
export const initialsOf = (own: string[]) =>
  own.length > 1 ? [own, [own[0]!, own.at(-1)!]].map((words) => words.map((word) => word[0]).join('')) : []

/** "Anna Berg Cole" may be Anna Berg, or somebody else. */
export const containsName = (words: string[], own: string[]) =>
  own.length > 1 && own.every((word) => words.includes(word))

/** The letters of "K. B." and "KMB"; none of another name. */
export const initialsIn = (name: string) => (/^(\p{Lu}[.\s]*){2,3}$/u.test(name) ? wordsOf(name).join('') : '')

/** What a title says: "Mrs Peter Mann" is no Peter Mann. */
export function genderInTitle(name: string): 'female' | 'male' | null {
  const title = plainWord(name.match(/^\p{L}+(?=[\s.]+\p{L})/u)?.[0] ?? '')
  return WOMEN.has(title) ? 'female' : MEN.has(title) ? 'male' : null
}

export function isMansName(name: string) {
  const [given = ''] = wordsOf(name)
  return MENS_NAMES.has(given) || /[αηο]σ$/.test(given)
}
