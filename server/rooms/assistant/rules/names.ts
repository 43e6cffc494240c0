import { normalizeSearchText } from '@/lib/base/search'
import { inLatinLetters } from '@/lib/base/text'

/** A name may be written in either alphabet, and a Greek one bends at its end: "Νίκου" and "Niko" mean Νίκος. */
function wordsOf(text: string) {
  return (normalizeSearchText(text).match(/\p{L}+/gu) ?? []).map((word) => {
    const latin = inLatinLetters(word)
    // Those of men and women bend otherwise, and "Μάριου" is not Μαρία's.
    const unbent = latin.replace(/(?:os|ou|on|e)$/, 'o').replace(/(?<=[ai])s$/, '')
    return { word, latin, unbent, isGreek: /[α-ω]/.test(word) }
  })
}
type Word = ReturnType<typeof wordsOf>[number]

const isSameName = (said: Word, name: Word) =>
  said.latin === name.latin || ((said.isGreek || name.isGreek) && said.word.length > 2 && said.unbent === name.unbent)

interface Named {
  full_name: string
}

function partsOfName(words: Word[], { full_name }: Named): Word[] {
  const names = wordsOf(full_name)
  return words.filter((word) => names.some((name) => isSameName(word, name)))
}

/** Those who are called so, where nothing but a name is said. */
export function clientsCalled<Client extends Named>(clients: Client[], name: string): Client[] {
  const words = wordsOf(name)
  return clients.filter((client) => words.length > 0 && partsOfName(words, client).length === words.length)
}

/**
 * Those whom a sentence may name: "Anna Lind" is Anna Lind alone, and "Anna" every Anna. "How long" names Mr Long, too, so
 * it can't tell who is meant.
 */
export function clientsNamed<Client extends Named>(clients: Client[], sentence: string): Client[] {
  const said = wordsOf(sentence).filter(({ word }) => word.length > 1)
  const found = clients
    .map((client) => ({ client, words: partsOfName(said, client) }))
    .filter(({ words }) => words.length > 0)
  const isPartOf = (words: Word[], fuller: Word[]) =>
    fuller.length > words.length && words.every((word) => fuller.includes(word))
  return found.filter(({ words }) => !found.some((one) => isPartOf(words, one.words))).map(({ client }) => client)
}

/** Whether a client's whole name stands in a text. "Tomorrow" is no Tom. */
export const isWrittenIn =
  (text: string) =>
  ({ full_name }: Named): boolean => {
    const around = text.split(full_name)
    return around.slice(1).some((after, at) => !/\p{L}$/u.test(around[at]!) && !/^\p{L}/u.test(after))
  }
