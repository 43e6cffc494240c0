import { useMutation, useQuery } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { fetchClient, updateClient } from '@/lib/client/api'
import { clientChanged, clientQuery } from '@/lib/client/cache'
import type { Client } from '@/lib/client/records'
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

const isSameTarget = (a: CardioTarget, b: CardioTarget) =>
  a.minutes_per_week === b.minutes_per_week &&
  a.minutes_max_per_week === b.minutes_max_per_week &&
  a.sessions_per_week === b.sessions_per_week

interface CardioChange {
  target: CardioTarget
  /** Left out, the note stays. */
  note?: string
}

/** A client's weekly cardio: the numbers on the client's record, and a note. */
export function useCardioTarget(clientId: string, orgId: string) {
  const client = useQuery(clientQuery(clientId))
  const goals = useQuery(clientGoalsQuery(clientId))
  const target = targetOf(client.data)

  const save = useMutation({
    mutationFn: async ({ target, note }: CardioChange) => {
      if (!isSameTarget(target, targetOf(await fetchClient(clientId)))) {
        await updateClient(clientId, {
          cardio_target_minutes_per_week: target.minutes_per_week,
          cardio_target_minutes_max_per_week: target.minutes_max_per_week,
          cardio_target_sessions_per_week: target.sessions_per_week,
        })
      }
      if (note !== undefined) await saveNote(clientId, orgId, note)
    },
    meta: { title: 'Error', failed: 'Failed to save the cardio target' },
    onSuccess: () => void toast.success('Cardio target saved'),
    // After a failure too: the numbers may be stored and the note not.
    onSettled: () => Promise.all([clientChanged(clientId), targetsChanged(clientId), clientGoalsChanged(clientId)]),
  })

  return {
    target,
    summary: cardioTargetSummary(target),
    note: goals.data?.find(isCardioNote)?.unit ?? '',
    isLoaded: client.data !== undefined && !client.isPlaceholderData && goals.data !== undefined,
    save,
  }
}

/**
 * The new note is there before the old one goes, so that a failure in between loses nothing. The next try may find both, or
 * get the new one with another text.
 */
async function saveNote(clientId: string, orgId: string, note: string) {
  const notes = (await fetchClientGoals(clientId)).filter(isCardioNote)
  const stored = notes.find(({ unit }) => unit === note)
  const kept = stored ?? (note.trim() ? await createClientGoal(cardioNoteGoal(clientId, orgId, note)) : undefined)
  for (const { id } of notes) if (id !== kept?.id) await deleteClientGoal(id)
}
