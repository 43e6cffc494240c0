import { sumOf } from '@/lib/base/numbers'
import { normalizeSearchText } from '@/lib/base/search'

const wordsOf = (text: string): string[] => normalizeSearchText(text).match(/\p{L}+/gu) ?? []

/** Greek letters as passports write them, so that "Ελένη" is found whichever way the file has it. */
const LATIN: Record<string, string> = {
  α: 'a',
  β: 'v',
  γ: 'g',
  δ: 'd',
  ε: 'e',
  ζ: 'z',
  η: 'i',
  θ: 'th',
  ι: 'i',
  κ: 'k',
  λ: 'l',
  μ: 'm',
  ν: 'n',
  ξ: 'x',
  ο: 'o',
  π: 'p',
  ρ: 'r',
  σ: 's',
  τ: 't',
  υ: 'y',
  φ: 'f',
  χ: 'ch',
  ψ: 'ps',
  ω: 'o',
}
const inLatin = (word: string) => word.replaceAll('ου', 'ou').replace(/[α-ω]/g, (letter) => LATIN[letter] ?? letter)

/**
 * "Δήμητρας" means Δήμητρα, and "Νίκου" or "Niko" Νίκος: Greek names bend at their end. Those of men and women bend
 * otherwise, and "Μάριου" is not Μαρία's.
 */
const unbent = (name: string) =>
  inLatin(name)
    .replace(/(?:os|ou|on|e)$/, 'o')
    .replace(/(?<=[ai])s$/, '')

function likeness(said: string, name: string): number {
  if (inLatin(said) === inLatin(name)) return 10
  const isBent = /[α-ω]/.test(said + name) && said.length > 2 && unbent(said) === unbent(name)
  return isBent ? 9 : 0
}

/** Words of every other question, which are somebody's name, too. */
const EVERYDAY = new Set(
  `an and any are at back best can day days did do does eat fast for from good had has he her high him his how in is
  it last little long low may me more much my new no not of old on or pain she short so still strong the they this
  to too was we week weeks well what when who will with you young march april june august summer`.split(/\s+/),
)

/** Whether words are the name of a client. "For May" may be a month, and "for long" no Mr Long. */
export const isNameOf = (said: string, client: { full_name: string }): boolean =>
  /^\p{L}[\p{L}' -]*$/u.test(said) && !EVERYDAY.has(said) && withoutName(said, client) === ''

/** Without the words that are the client's name, and the "s" of "Anna's". */
export const withoutName = (sentence: string, { full_name }: { full_name: string }): string => {
  const names = wordsOf(full_name)
  return wordsOf(sentence)
    .filter((word) => word !== 's' && !names.some((name) => likeness(word, name) > 0))
    .join(' ')
}

/**
 * Those whom a sentence names: "Anna Lind" is Anna Lind alone, and "Anna" every Anna. "Will she sleep long?" names
 * neither Will nor Mr Long: such a word counts where the whole name is said, or nothing else.
 */
export function clientsNamed<Client extends { full_name: string }>(clients: Client[], sentence: string): Client[] {
  const said = wordsOf(sentence).filter((word) => word.length > 1)
  const isSaid = (name: string) => ` ${said.join(' ')} `.includes(` ${name} `)
  const scored = clients.map((client) => {
    const names = wordsOf(client.full_name)
    const isWhole = (names.length > 1 && isSaid(names.join(' '))) || said.every((word) => names.includes(word))
    const counted = isWhole ? said : said.filter((word) => !EVERYDAY.has(word))
    const score = sumOf(names.map((name) => Math.max(0, ...counted.map((word) => likeness(word, name)))))
    return { client, score, words: counted.filter((word) => names.some((name) => likeness(word, name) > 0)) }
  })
  const found: Client[] = []
  // Who is named by words that are part of a fuller name is not meant.
  const taken = new Set<string>()
  for (let left = scored; left.length > 0; ) {
    left = left.filter(({ words }) => words.some((word) => !taken.has(word)))
    const best = Math.max(0, ...left.map(({ score }) => score))
    for (const { client, words } of left.filter(({ score }) => score === best)) {
      found.push(client)
      for (const word of words) taken.add(word)
    }
  }
  return found
}

/** Whether a client's whole name stands in a text. "Tomorrow" is no Tom. */
export const isWrittenIn =
  (text: string) =>
  ({ full_name }: { full_name: string }): boolean => {
    const around = text.split(full_name)
    return around.slice(1).some((after, at) => !/\p{L}$/u.test(around[at]!) && !/^\p{L}/u.test(after))
  }
