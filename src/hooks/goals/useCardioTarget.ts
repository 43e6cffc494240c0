import { useMutation, useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { toast } from '@/hooks/toast'
import { isSameValue } from '@/lib/base/sameValue'
import { updateClient } from '@/lib/client/api'
import { clientChanged, clientQuery } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'
import { Refusal } from '@/lib/core/failures'
import { createClientGoal, deleteClientGoal, fetchClientGoals } from '@/lib/goals/api'
import { clientGoalsChanged, clientGoalsQuery } from '@/lib/goals/cache'
import { cardioNoteGoal, isCardioNote } from '@/lib/goals/clientGoals'
import { cardioTargetSummary } from '@/lib/goals/targetTexts'
import { targetsChanged } from '@/lib/training-log/cache'
import type { CardioTarget } from '@/lib/training-log/statistics'

const targetOf = (client: Client | undefined): CardioTarget => ({
  minutes_per_week: client?.cardio_target_minutes_per_week ?? null,
  minutes_max_per_week: client?.cardio_target_minutes_max_per_week ?? null,
  sessions_per_week: client?.cardio_target_sessions_per_week ?? null,
})

const fieldsOf = (target: CardioTarget) => ({
  cardio_target_minutes_per_week: target.minutes_per_week,
  cardio_target_minutes_max_per_week: target.minutes_max_per_week,
  cardio_target_sessions_per_week: target.sessions_per_week,
})

interface CardioSeen {
  target: CardioTarget
  /** One, or after a failure half way also the one that it replaces. */
  notes: string[]
}

interface CardioChange {
  target: CardioTarget
  /** Left out, the note stays. */
  note?: string
  /** What the coach began with, when that isn't what is shown by now. What they left alone stays as somebody else made it. */
  seen?: CardioSeen
}

/** A client's weekly cardio: the numbers on the client's record, and a note. */
export function useCardioTarget(clientId: string, orgId: string) {
  const client = useQuery(clientQuery(clientId))
  const goals = useQuery(clientGoalsQuery(clientId))
  const notes = (goals.data ?? []).filter(isCardioNote).map(({ unit }) => unit ?? '')
  const shown = { target: targetOf(client.data), notes }
  /** The notes that may be stored by an earlier try. */
  const [tried] = useState(() => new Set<string>())

  const save = useMutation({
    mutationFn: async ({ target, note, seen = shown }: CardioChange) => {
      if (!isSameValue(target, seen.target)) {
        // All of them: half of one range and half of another would be none.
        await updateClient(clientId, { ...fieldsOf(target), was: fieldsOf(seen.target) })
      }
      if (note === undefined || (tried.size === 0 && isSameValue(seen.notes, note ? [note] : []))) return
      await saveNote(clientId, orgId, note, [...seen.notes, ...tried.add(note)])
      tried.clear()
    },
    meta: { title: 'Error', failed: 'Failed to save the cardio target' },
    onSuccess: () => void toast.success('Cardio target saved'),
    // After a failure too: the numbers may be stored and the note not.
    onSettled: () => Promise.all([clientChanged(clientId), targetsChanged(clientId), clientGoalsChanged(clientId)]),
  })

  return {
    ...shown,
    note: notes[0] ?? '',
    summary: cardioTargetSummary(shown.target),
    isLoaded: client.data !== undefined && !client.isPlaceholderData && goals.data !== undefined,
    save,
  }
}

/**
 * The new note is there before the old one goes, so that a failure in between loses nothing. The next try may find both, or
 * get the new one with another text. `known` are the texts that it may replace.
 */
async function saveNote(clientId: string, orgId: string, note: string, known: string[]) {
  const notes = (await fetchClientGoals(clientId)).filter(isCardioNote)
  if (notes.some(({ unit }) => !known.includes(unit ?? ''))) {
    throw new Refusal('Somebody else has changed the note since you opened it.')
  }
  const stored = notes.find(({ unit }) => unit === note)
  const kept = stored ?? (note.trim() ? await createClientGoal(cardioNoteGoal(clientId, orgId, note)) : undefined)
  for (const { id } of notes) if (id !== kept?.id) await deleteClientGoal(id)
}
