import { useState } from 'react'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import { type AmountTexts, unitIn, withUnit } from '@/lib/workout/amountTexts'

/**
 * A field for a number with its unit, or for words. What is typed stays in the field as typed, while the record holds it
 * with its unit from the first key on.
 */
export function useAmountText(
  value: string,
  onChange: (text: string) => void,
  texts: AmountTexts,
  first = texts.usual,
) {
  const [stored, store] = useBufferedInput(value, onChange)
  const [typed, setTyped] = useState<{ text: string; stored: string } | null>(null)
  const [chosen, setChosen] = useState(first)
  const held = texts.read(stored)
  const storedUnit = unitIn(stored, texts)
  if (storedUnit && storedUnit !== chosen) setChosen(storedUnit)

  // An undo or a copied value replaces the text being typed.
  const typing = typed?.stored === stored ? typed.text : null
  const reading = texts.read(typing ?? stored)
  const isText = reading.kind === 'text'
  const amount = isText ? reading.text : reading.value
  // An undo may bring back a number without a unit: the one chosen since is not its own.
  const isBare = held.kind === 'number' && held.value !== '' && !storedUnit
  const unit = (typing !== null && unitIn(typing, texts)) || storedUnit || (isBare ? texts.usual : chosen)

  return {
    shown: typing ?? amount,
    amount,
    isText,
    unit,
    type: (text: string) => {
      const next = withUnit(text, unit, texts)
      setTyped({ text, stored: next })
      store(next)
    },
    leave: () => {
      if (typing === null) return
      const settled = texts.settle(typing, unit ?? '')
      if (settled !== stored) onChange(settled)
      setTyped(null)
    },
    choose: (next: string) => {
      setChosen(next)
      setTyped(null)
      if (amount && !isText) onChange(`${amount} ${next}`)
    },
  }
}
