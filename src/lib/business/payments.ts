import { matchesSearch } from '@/lib/base/search'
import type { DemoProduct, DemoTransaction } from './records'

/** One-off payments by the client's name and, with a product, those that seem to be for it: payments name none. */
export const filterPayments = (payments: readonly DemoTransaction[], search: string, product?: DemoProduct) =>
  payments.filter(
    ({ clientName, note, amount }) =>
      matchesSearch(search, clientName) && (!product || amount === product.price || matchesPhrase(note, product.name)),
  )

const matchesPhrase = (text: string, phrase: string) => text.toLowerCase().includes(phrase.toLowerCase())
