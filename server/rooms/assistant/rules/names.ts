import { normalizeSearchText } from '@/lib/base/search'

const wordsOf = (text: string) => normalizeSearchText(text).match(/\p{L}+/gu) ?? []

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

/** "Δήμητρας" means Δήμητρα, and "Νίκου" Nikos: names bend at their end when one speaks Greek. */
function isSameName(said: string, name: string): boolean {
  const [one, other] = [inLatin(said), inLatin(name)]
  if (one === other) return true
  const stem = Math.max(3, Math.min(one.length, other.length) - 2)
  const isBent = /[α-ω]/.test(said) && one.length > 3 && Math.abs(one.length - other.length) <= 2
  return isBent && other.length >= stem && one.slice(0, stem) === other.slice(0, stem)
}

/** Those whose name has most words in common with a sentence. */
export function clientsNamed<Client extends { full_name: string }>(clients: Client[], sentence: string): Client[] {
  const said = wordsOf(sentence).filter((word) => word.length > 1)
  const scored = clients.map((client) => ({
    client,
    score: wordsOf(client.full_name).filter((name) => said.some((word) => isSameName(word, name))).length,
  }))
  const best = Math.max(0, ...scored.map(({ score }) => score))
  return best === 0 ? [] : scored.filter(({ score }) => score === best).map(({ client }) => client)
}
