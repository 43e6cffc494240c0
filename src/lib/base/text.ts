/** "1 week", "3 weeks", "0 exercises" */
export function pluralize(count: number, word: string, plural = `${word}s`): string {
  return `${count} ${count === 1 ? word : plural}`
}

/** What a selection says of those that a filter hides: "15 selected, 3 of them not shown". */
export const hiddenText = (selected: number, hidden: number) =>
  selected === 1 ? 'not shown' : `${hidden} of them not shown`

export const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)

/** "Pull-ups (wide)" as part of a key: "pull-ups-wide". */
export const slugOf = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')

/** Whether a key of Latin letters and digits tells a text from others. Of "½ cup" and "¼ cup" it would say "cup". */
export const isToldInLatin = (text: string) =>
  /[a-z0-9]/i.test(text) && /^[\p{Script=Latin}\p{M}\d\s.,;:!?'’"“”()&/_–-]+$/u.test(text)

/** "1 cup" gives "1-cup". Letters of other alphabets stay, and signs like "½": as dashes, "1 φέτα" and "1 πίτα" would be the same. */
export const dashedKey = (name: string) =>
  name.toLowerCase().replace(/[^a-z0-9]/gu, (sign) => (/[^\p{Script=Latin}\p{P}\p{Z}\0-\x7f]/u.test(sign) ? sign : '-'))

/** The letters from α to ω in Latin ones. */
const GREEK_IN_LATIN = 'a v g d e z i th i k l m n x o p r s s t y f ch ps o'.split(' ')

/** Greek names as they stand in addresses: "Ελένη Παππά" gives "eleni pappa". Other accents go, other letters stay. */
export const inLatinLetters = (text: string) =>
  text
    .normalize('NFD')
    .toLowerCase()
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[α-ω]/g, (letter) => GREEK_IN_LATIN[letter.charCodeAt(0) - 'α'.charCodeAt(0)] ?? '')
    .replaceAll('oy', 'ou')
