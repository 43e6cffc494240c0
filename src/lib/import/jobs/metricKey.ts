const GREEK = 'αβγδεζηθικλμνξοπρσςτυφχψω'
const CYRILLIC = 'абвгдежзиклмнопрстуфхцчшщъыьэюя'
const LATIN = `a v g d e z i th i k l m n x o p r s s t y f ch ps o
  a b v g d e zh z i k l m n o p r s t u f kh ts ch sh shch  y  e yu ya`.split(/ |\n +/)
const TRANSLITERATION = new Map([...GREEK, ...CYRILLIC].map((letter, at) => [letter, LATIN[at]!]))

/** Greek and Cyrillic in Latin letters, as in a passport. Takes lower case without accents. */
export const inLatinLetters = (text: string) =>
  Array.from(text, (letter) => TRANSLITERATION.get(letter) ?? letter).join('')

/** The key of a metric that is made from a column. The system's own begin with "sys-"; these never do. */
export function metricKeyFromHeader(header: string, column: string): string {
  const plain = header
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
  const slug = inLatinLetters(plain)
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '')
    .slice(0, 60)
  const key = slug.length < 3 ? `col-${column.toLowerCase()}-${slug}`.replace(/-$/, '') : slug
  return key.startsWith('sys-') ? `x-${key}` : key
}

/**
 * The key for a column that becomes a metric. Of a heading in an alphabet that has no Latin letters here, only the column's
 * own would be left: in the next file the moods would go on where the weights ended.
 */
export const metricKeyOf = (header: string, column: string) =>
  metricKeyFromHeader(
    header.replace(/[^\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}\P{L}]/gu, (letter) =>
      letter.codePointAt(0)!.toString(36),
    ),
    column,
  )
