/*
 * Holds the cardio target and its note while they are edited, and sends them together. Minutes
 * stay text until they parse into a min and a max, and submit does nothing without a valid result.
 */
import { type SyntheticEvent, useState } from 'react'
import type { useCardioTarget } from '@/hooks/goals/useCardioTarget'
import { formatMinMax, parseMinutesRange } from '@/lib/goals/targetTexts'

export type Cardio = ReturnType<typeof useCardioTarget>

/** The cardio target while it is typed. Mount it anew for each opening. */
export function useCardioForm({ target, note, notes, save }: Cardio, onSaved: () => void) {
  // Fixed at mount and sent along with the save, so that it carries the target and notes the form
  // was opened with, even if newer ones arrive meanwhile.
  const [seen] = useState({ target, notes })
  const [initial] = useState({
    minutes: formatMinMax(target.minutes_per_week, target.minutes_max_per_week),
    sessions: target.sessions_per_week,
    note,
  })
  const [values, setValues] = useState(initial)
  const minutes = parseMinutesRange(values.minutes)
  // Compares the typed text and not the parsed minutes, so another spelling of the same range
  // counts as a change.
  const isDirty =
    values.minutes !== initial.minutes || values.sessions !== initial.sessions || values.note !== initial.note

  async function submit(event: SyntheticEvent) {
    event.preventDefault()
    // React events bubble through portals too, so without this a form around the dialog would
    // receive the submit as well.
    event.stopPropagation()
    if (!minutes || save.isPending) return
    const next = {
      minutes_per_week: minutes.min,
      minutes_max_per_week: minutes.max,
      sessions_per_week: values.sessions,
    }
    // The failure has been reported; what was typed stays for another try.
    await save.mutateAsync({ target: next, note: values.note, seen }).then(onSaved, () => {})
  }

  return {
    values,
    // Merges into the latest values, so that several changes in a row do not overwrite each other.
    change: (changes: Partial<typeof values>) => setValues((last) => ({ ...last, ...changes })),
    isValid: minutes !== null,
    isDirty,
    isSaving: save.isPending,
    submit,
  }
}

export type CardioForm = ReturnType<typeof useCardioForm>
