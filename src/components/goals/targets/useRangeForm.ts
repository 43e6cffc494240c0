/*
 * Holds Min and Max of a vital while they are typed, checks them and saves them in the vital's own
 * unit. Values are divided by the scale when the form starts and multiplied by it on saving, so
 * steps of 9,500 show as 9.5 and go back as 9,500.
 */
import { type SyntheticEvent, useState } from 'react'
import { roundTo } from '@/lib/base/numbers'
import { isSameValue } from '@/lib/base/sameValue'
import type { Vital } from '@/lib/goals/coreVitals'

export type SaveRange = (vital: Vital, min: number, max: number) => Promise<unknown>

/**
 * The highest number accepted for steps: 100 passes, while 8000, typed as plain steps, is refused
 * with a hint.
 */
const MOST_THOUSANDS = 100

/** Steps are typed in thousands. */
const scaleOf = (vital: Vital) => (vital.key === 'sys-steps' ? 1000 : 1)

/**
 * Null stays null, because dividing it would give 0 and make an unset end look like a real one.
 */
const shown = (value: number | null, scale: number) => (value === null ? null : value / scale)

/** The two ends of a vital's range while they are typed. Mount it anew for each opening. */
export function useRangeForm(vital: Vital, onSave: SaveRange, onSaved: () => void) {
  const scale = scaleOf(vital)
  const [initial] = useState({ min: shown(vital.targetMin, scale), max: shown(vital.targetMax, scale) })
  const [range, setRange] = useState(initial)
  const [error, setError] = useState<string | null>(null)
  const [isSaving, setIsSaving] = useState(false)

  function change(changes: Partial<typeof range>) {
    setRange({ ...range, ...changes })
    // An edit clears the message at once; the check runs again at the next save.
    setError(null)
  }

  async function save(event?: SyntheticEvent) {
    event?.preventDefault()
    event?.stopPropagation()
    if (isSaving) return
    const { min, max } = range
    // Applies only where the scale is above 1, so other vitals have no upper limit here.
    const isTooMany = (value: number | null) => scale > 1 && value !== null && value > MOST_THOUSANDS
    // Comes before the comparison, which needs two numbers. Equal ends pass the last check, so 8
    // to 8 is a valid range.
    if (min === null || max === null) return setError('Enter both Min and Max.')
    if (isTooMany(min) || isTooMany(max)) return setError('In thousand steps: 8 stands for 8,000.')
    if (min > max) return setError('Min must not be more than Max.')
    // Goes back to false only after a failure. After a success onSaved has to close the form, as
    // both callers do.
    setIsSaving(true)
    try {
      await onSave(vital, roundTo(min * scale, 2), roundTo(max * scale, 2))
      onSaved()
    } catch {
      // The failure has been reported; what was typed stays for another try.
      setIsSaving(false)
    }
  }

  // Compares by value, so typing a number and then restoring the old one counts as no change.
  const isUnsaved = !isSameValue(range, initial)
  return { range, change, error, save, isSaving, isUnsaved }
}

export type RangeForm = ReturnType<typeof useRangeForm>
