import { normalizeSearchText } from '@/lib/base/search'

const wordsOf = (text: string) => normalizeSearchText(text).match(/\p{L}+/gu) ?? []

/** "Δήμητρας" means Δήμητρα, and "Νίκου" Νίκος: Greek names bend at their end. */
function isSameName(said: string, name: string): boolean {
  if (said === name) return true
  const stem = Math.min(said.length, name.length) - 2
  const isGreek = /[α-ω]/.test(name)
  return isGreek && stem >= 3 && Math.abs(said.length - name.length) <= 2 && said.slice(0, stem) === name.slice(0, stem)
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
