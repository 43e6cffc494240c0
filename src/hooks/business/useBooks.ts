import { useMemo } from 'react'
import { booksToCount } from '@/lib/business/samples'
import { useDemoData } from './useDemoData'

/** For figures and files: samples only while there is nothing else. Lists show what `useDemoData` gives. */
export function useBooks() {
  const { transactions, expenses, subscriptions, products } = useDemoData()
  return useMemo(
    () => booksToCount({ transactions, expenses, subscriptions, products }),
    [transactions, expenses, subscriptions, products],
  )
}
