import type { ComponentProps } from 'react'
import { NumberField } from '@/components/ui/NumberField'
import { useCarbDisplayBasis } from '@/hooks/foods/useCarbDisplayBasis'
import { carbsForDisplayOrNull, netCarbsFromTotal } from '@/lib/foods/carbDisplay'

interface CarbsInputProps extends Omit<ComponentProps<typeof NumberField>, 'value' | 'onChange'> {
  /** The stored amount, without fibre. */
  available: number | null | undefined
  fiber: number | null | undefined
  /** Takes the amount to store; nothing for an emptied field. */
  onCommit: (available: number | undefined) => void
}

/** Carbohydrate as the organisation shows and types it. */
export function CarbsInput({ available, fiber, onCommit, ...field }: CarbsInputProps) {
  const basis = useCarbDisplayBasis()
  return (
    <NumberField
      decimals
      value={carbsForDisplayOrNull(available, fiber, basis)}
      onChange={(typed) => onCommit(typed === null ? undefined : netCarbsFromTotal(typed, fiber, basis))}
      {...field}
    />
  )
}
