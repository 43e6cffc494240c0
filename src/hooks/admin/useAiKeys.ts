/*
 * Changes the AI provider keys of organisations, their usage figures and their spend limits. Each
 * hook sends one request, tells the operator the result in a toast and has the list of keys
 * refreshed.
 */
import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import type { AiKeyAction, AiProviderKey } from '@/lib/admin/ai/keys'
import { aiKeyAction, setAiKeySpendLimit, syncAiKeyUsage } from '@/lib/admin/api'
import { aiKeysChanged } from '@/lib/admin/cache'
import { formatUsd } from '@/lib/base/formats'

/**
 * Typed by action, so a new action does not compile until it has a text here.
 */
const DONE: Record<AiKeyAction, string> = {
  provision: 'Key provisioned',
  rotate: 'Key rotated',
  revoke: 'Key revoked',
}

export const useAiKeyAction = () =>
  useMutation({
    // Takes the whole row although only its id is sent, since the toast needs the name.
    mutationFn: ({ org, action }: { org: AiProviderKey; action: AiKeyAction }) => aiKeyAction(org.org_id, action),
    meta: { failed: 'The key could not be changed' },
    onSuccess: ({ message, data }, { org, action }) => {
      // The server's message goes first; an empty one falls back to the text built here.
      const done = message || `${DONE[action]} for ${org.name}`
      if (data?.warning) toast.warning(done, { description: data.warning, duration: 20_000 })
      else toast.success(done)
    },
    // After a failure the row shows the server's state and what went wrong.
    onSettled: aiKeysChanged,
  })

/** The sync takes the server a while. */
const SYNC_MS = 30_000

export const useSyncAiUsage = () =>
  useMutation({
    mutationFn: syncAiKeyUsage,
    meta: { failed: 'The usage sync could not be started' },
    onSuccess: () => {
      toast.info('Usage sync started. OpenAI figures update here in a minute or two.')
      // The reply only confirms the start, so the refresh waits 30 seconds. The timer belongs to
      // no component and fires even after the page is left.
      setTimeout(aiKeysChanged, SYNC_MS)
    },
  })

export const useSpendLimit = ({ org_id, name }: AiProviderKey) =>
  useMutation({
    // Null removes the limit.
    mutationFn: (usd: number | null) => setAiKeySpendLimit(org_id, usd),
    meta: { failed: 'The spend limit could not be saved' },
    onSuccess: ({ message }, usd) => {
      const done = usd ? `Spend limit for ${name}: ${formatUsd(usd, 2)} per month` : `Spend limit removed for ${name}`
      toast.success(message || done)
      return aiKeysChanged()
    },
  })
