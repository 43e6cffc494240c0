import { useMutation } from '@tanstack/react-query'
import { useAuth } from '@/hooks/core/useAuth'
import { useOrg } from '@/hooks/core/useOrg'
import { useKeptInput } from '@/hooks/editing/useKeptInput'
import { toast } from '@/hooks/toast'
import { clientsChanged } from '@/lib/client/cache'
import type { ClientDraft } from '@/lib/client/draft'
import type { Client } from '@/lib/client/records'
import { queryClient } from '@/lib/core/cache'
import { failureReason, Refusal } from '@/lib/core/failures'
import { whyUnfinished } from '@/lib/forms/builder/publishBlocker'
import { formsQuery, invalidateFormQueries } from '@/lib/forms/cache'
import { groupsChanged } from '@/lib/groups/cache'
import { orgSettingsQuery } from '@/lib/settings/shell/cache'
import { createClientWithSetup, newProgress, type SetupProgress } from './createClientWithSetup'

interface Creation {
  drafts: ClientDraft[]
  mode: 'single' | 'bulk'
}

const nothingMade = () => ({
  progress: new Map<string, SetupProgress>(),
  /** The drafts whose clients exist with everything that was chosen. */
  addedIds: new Set<string>(),
})

/** One complaint at a time: a newer one takes the place of the one on screen. */
const COMPLAINT = 'add-clients'

/** Returns false, which keeps the dialog open. */
function complain(title: string, description: string) {
  toast.error(title, { id: COMPLAINT, description })
  return false
}

/**
 * Makes the clients of the dialog one after another; the first failure ends the run. What was made is remembered by
 * draft, so that the next try goes on where this one stopped.
 */
export function useCreateClients(orgId: string) {
  const { user } = useAuth()
  const userId = user ? String(user.id) : undefined
  const mayGiveForms = useOrg().permissions.can_respond_check_ins
  // It lasts as long as the drafts do.
  const made = useKeptInput('add-clients-progress', nothingMade)
  const { progress, addedIds } = made.values

  const creation = useMutation({
    mutationFn: async ({ drafts, mode }: Creation) => {
      if (!orgId) throw new Refusal('No organization selected')
      made.change({ progress })
      const clients: Client[] = []
      for (const draft of drafts) {
        const own = progress.get(draft.id) ?? newProgress()
        progress.set(draft.id, own)
        if (!own.isComplete) {
          const wanted = mode === 'single' ? await withDefaults(orgId, draft, mayGiveForms) : draft
          await createClientWithSetup(wanted, { orgId, userId, checkInDayOnClient: mode === 'bulk' }, own).catch(
            (error) => {
              const reason = failureReason(error) ?? error.message
              throw new Refusal(mode === 'bulk' ? `${draft.fullName.trim()}: ${reason}` : reason)
            },
          )
        }
        clients.push(own.client!)
      }
      return clients
    },
    // A second click that beats the disabled button waits, and then finds everything done.
    scope: { id: 'add-clients' },
    meta: { failed: 'Failed to create client' },
    onSuccess: () => {
      toast.dismiss(COMPLAINT)
      // Nobody waits for the lists: the invite is next.
      void Promise.all([clientsChanged(), invalidateFormQueries(), groupsChanged(orgId)])
    },
    onError: () => {
      // Those before the failure exist, and perhaps the failed one too.
      void clientsChanged()
    },
    onSettled: () => {
      const complete = [...progress].filter(([, own]) => own.isComplete)
      made.change({ addedIds: new Set(complete.map(([id]) => id)) })
    },
  })

  return { create: creation.mutateAsync, addedIds, complain, forget: made.reset }
}

/**
 * A single client gets the organisation's usual check-in form, its rhythm and daily log. A form that is out of use or not
 * finished is passed over, and so is any for whoever may not give forms.
 */
async function withDefaults(orgId: string, draft: ClientDraft, mayGiveForms: boolean): Promise<ClientDraft> {
  const settings = await queryClient.ensureQueryData(orgSettingsQuery(orgId))
  const { defaultCheckInFormId, defaultDailyLogTemplateId, checkInFrequency } = settings
  const forms =
    mayGiveForms && defaultCheckInFormId ? await queryClient.ensureQueryData(formsQuery(orgId, 'check_in')) : []
  const usual = forms.find(({ id }) => id === defaultCheckInFormId)
  const hasForm = usual?.status === 'active' && !whyUnfinished(usual)
  return {
    ...draft,
    checkInFormId: hasForm ? defaultCheckInFormId : null,
    checkInFrequency,
    dailyLogTemplateId: defaultDailyLogTemplateId,
  }
}
