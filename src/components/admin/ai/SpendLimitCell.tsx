/*
 * Shows an account's monthly spend limit as a button that turns into a small text field when
 * pressed. One piece of state drives both views: null shows the button, and a string, even an
 * empty one, is the draft being edited. Saving parses the draft, sends it, and returns to the
 * button once the save succeeds.
 */
import { Check, Pencil, X } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { useSpendLimit } from '@/hooks/admin/useAiKeys'
import { toast } from '@/hooks/toast'
import { type AiProviderKey, readSpendLimit } from '@/lib/admin/ai/keys'
import { formatUsd } from '@/lib/base/formats'

const LIMIT_HINT =
  'Change the monthly limit. It counts our estimate, or what OpenAI reported last if that is more. Empty or 0 is no limit.'

/** What an account may spend on AI in a month, changed in place. */
export function SpendLimitCell({ org }: { org: AiProviderKey }) {
  // Without a project the button is disabled, so the editor can't be opened.
  const { spend_limit_usd, project_id } = org.key
  // The server takes 0 for no limit.
  const limit = spend_limit_usd || null
  /** Nothing while it is only shown. */
  const [typed, setTyped] = useState<string | null>(null)
  const save = useSpendLimit(org)

  // Undefined from readSpendLimit marks text it refuses and raises the toast, leaving the draft
  // open to correct. It must be compared with undefined rather than tested for falsiness, because
  // no limit is a valid answer too.
  function handleSave() {
    const usd = readSpendLimit(typed ?? '')
    if (usd === undefined) {
      toast.error('Enter an amount up to 100000 USD. Empty or 0 is no limit')
    } else if (!save.isPending) {
      // The draft is cleared only on success, so a failed save keeps what was typed and can be
      // tried again.
      save.mutate(usd, { onSuccess: () => setTyped(null) })
    }
  }

  // Enter during a running save does nothing, because handleSave checks for that itself. Escape
  // needs its own check, or the field would close before the outcome is known.
  function handleKey(event: KeyboardEvent) {
    if (event.key === 'Enter') handleSave()
    if (event.key === 'Escape' && !save.isPending) setTyped(null)
  }

  // Compares with null because an empty draft must keep the editor open; that is how an account
  // without a limit starts.
  if (typed === null) {
    return (
      <button
        type="button"
        data-testid={`admin-key-limit-${org.org_id}`}
        title={project_id ? LIMIT_HINT : 'No OpenAI project yet'}
        disabled={!project_id}
        className="finger-margin relative inline-flex items-center gap-1 text-left hover:text-foreground 2xl:whitespace-nowrap disabled:text-muted-foreground"
        onClick={() => setTyped(limit === null ? '' : String(limit))}
      >
        {limit === null ? 'No limit' : `${formatUsd(limit, 2)} /\u00a0mo`}
        {project_id && <Pencil className="size-3" aria-hidden />}
      </button>
    )
  }
  // While a save runs the field is read-only and Cancel is disabled, so the draft on screen stays
  // the one that was sent.
  return (
    <span className="flex w-24 flex-wrap items-center gap-1 2xl:w-auto 2xl:flex-nowrap">
      <Input
        autoFocus
        inputMode="decimal"
        placeholder="No limit"
        aria-label={`Monthly spend limit of ${org.name} in US dollars`}
        className="h-8 w-24"
        readOnly={save.isPending}
        value={typed}
        onChange={(event) => setTyped(event.target.value)}
        onKeyDown={handleKey}
      />
      <Button variant="ghost" size="icon-sm" title="Save" aria-label="Save" busy={save.isPending} onClick={handleSave}>
        <Check />
      </Button>
      <Button
        variant="ghost"
        size="icon-sm"
        title="Cancel"
        aria-label="Cancel"
        disabled={save.isPending}
        onClick={() => setTyped(null)}
      >
        <X />
      </Button>
    </span>
  )
}
