/*
 * Shows which accounts have an OpenAI key of their own, and lets an operator act on those keys and
 * fetch usage. One query supplies the figures, the notice about a missing admin key and the table.
 * The actions on keys share one mutation, and the usage sync has another; while either runs, the
 * panel counts as busy. Revoking takes a detour through a confirmation dialog, and other actions
 * are sent at once.
 */
import { useQuery } from '@tanstack/react-query'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { useAiKeyAction, useSyncAiUsage } from '@/hooks/admin/useAiKeys'
import { useDialog } from '@/hooks/useDialog'
import type { AiKeyAction, AiKeysState, AiProviderKey } from '@/lib/admin/ai/keys'
import { aiKeysQuery } from '@/lib/admin/cache'
import { formatAgo, formatDateTime } from '@/lib/admin/format'
import { formatNumber, formatUsd } from '@/lib/base/formats'
import { AdminQuery } from '../kit/AdminQuery'
import { StatTile } from '../kit/StatTile'
import { Panel } from './cells'
import { KeysTable } from './KeysTable'

const ADMIN_KEYS_PAGE = 'platform.openai.com/settings/organization/admin-keys'
/**
 * Explains why the sync button is disabled. It is the title of a span around the button, since a
 * disabled button may not react to the pointer itself.
 */
const NEEDS_ADMIN_KEY = 'Set OPENAI_ADMIN_KEY first'
/**
 * Shown before revoking when the admin key is set. The next text takes its place when it isn't,
 * because the key must then also be deleted at OpenAI by hand.
 */
const STOPS = "The key stops working at once and this coach's AI runs on the platform key again."
const STOPS_HERE =
  "This coach's AI runs on the platform key again. Delete the key at OpenAI, too: without OPENAI_ADMIN_KEY this server can't."

/** Whose key each account's calls run on, and what it used this month. */
export function AiKeysPanel() {
  const query = useQuery(aiKeysQuery())
  // One mutation serves all accounts and actions. Its variables tell which account and action are
  // under way, which is how the table learns what is running.
  const change = useAiKeyAction()
  const sync = useSyncAiUsage()
  // Holds the account whose key is about to be revoked while the dialog waits for an answer.
  const revoking = useDialog<AiProviderKey>()
  // Covers key actions and the sync together, so that the sync button is disabled during a key
  // action and the table knows of a running sync.
  const isBusy = change.isPending || sync.isPending

  // Revoking only opens the dialog here; the request is sent when the dialog is confirmed. Any
  // other action goes out directly.
  function handleAction(org: AiProviderKey, action: AiKeyAction) {
    if (action === 'revoke') revoking.show(org)
    else change.mutate({ org, action })
  }

  // The table gets the running action and account as one string, such as 'revoke:' followed by the
  // account's id, or null when no key action is pending. Changing that format means changing the
  // table as well.
  return (
    <AdminQuery query={query} what="The coach keys">
      {(state) => (
        <div className="flex flex-col gap-4">
          <KeyFigures state={state} />
          {!state.admin_key_configured && <MissingAdminKey />}
          <Panel
            title="Keys per account, this month"
            note="Our estimate is from our call log; OpenAI figures come from the usage sync."
            action={
              <span title={state.admin_key_configured ? undefined : NEEDS_ADMIN_KEY}>
                <Button
                  variant="outline"
                  size="sm"
                  data-testid="admin-ai-sync-usage"
                  busy={sync.isPending}
                  disabled={isBusy || !state.admin_key_configured}
                  onClick={() => sync.mutate()}
                >
                  Sync usage
                </Button>
              </span>
            }
          >
            <KeysTable
              orgs={state.orgs}
              hasAdminKey={state.admin_key_configured}
              isBusy={isBusy}
              running={change.isPending ? `${change.variables.action}:${change.variables.org.org_id}` : null}
              onAction={handleAction}
            />
          </Panel>
          <ConfirmDialog
            {...revoking.props}
            destructive
            title={`Revoke the OpenAI key for ${revoking.subject?.name}?`}
            description={`${state.admin_key_configured ? STOPS : STOPS_HERE} The OpenAI project and its usage history stay. Provision issues a new key later.`}
            confirmLabel={<span data-testid="admin-key-revoke-confirm">Revoke key</span>}
            onConfirm={() => {
              // Calls the mutation directly, because handleAction would only open the dialog
              // again. The check is needed as the dialog is rendered even when no account has been
              // chosen.
              if (revoking.subject) change.mutate({ org: revoking.subject, action: 'revoke' })
            }}
          />
        </div>
      )}
    </AdminQuery>
  )
}

/**
 * Sums up the state of the keys in four tiles. It takes the same state as the table below, so the
 * two agree.
 */
function KeyFigures({ state }: { state: AiKeysState }) {
  const { admin_key_configured, default_spend_limit_usd, last_usage_sync, orgs } = state
  // Counts only keys with the status 'active'. With two of those among five accounts the tile
  // reads '2 / 5'.
  const own = orgs.filter(({ key }) => key.status === 'active').length
  // A limit of null means that there is none, while 0 would be shown as an amount. If no sync has
  // run yet, the hint tells how one comes about instead of giving its time.
  return (
    <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
      <StatTile
        label="Admin key"
        value={admin_key_configured ? 'Set' : 'Missing'}
        hint="OPENAI_ADMIN_KEY"
        tone={admin_key_configured ? 'default' : 'warning'}
      />
      <StatTile
        label="Default spend limit"
        value={default_spend_limit_usd === null ? 'None' : formatUsd(default_spend_limit_usd, 2)}
        hint="per new project, per month"
      />
      <StatTile
        label="Last usage sync"
        value={last_usage_sync ? formatAgo(last_usage_sync) : 'Never'}
        hint={last_usage_sync ? formatDateTime(last_usage_sync) : 'nightly, or Sync usage'}
      />
      <StatTile
        label="Own keys"
        value={`${formatNumber(own)} / ${formatNumber(orgs.length)}`}
        hint="orgs with an active key"
      />
    </div>
  )
}

/**
 * Stands above the table only while the admin key is missing. The {' '} on both sides of the link
 * are needed because JSX drops the spaces at line breaks, and the words would run into the
 * address.
 */
const MissingAdminKey = () => (
  <Card data-testid="admin-ai-no-admin-key" className="wrap-anywhere p-4 text-muted-foreground text-sm">
    <p>No OpenAI Admin API key yet: every coach runs on the platform key.</p>
    <p>
      Create an Admin API key at{' '}
      <a href={`https://${ADMIN_KEYS_PAGE}`} target="_blank" rel="noreferrer" className="text-foreground underline">
        {ADMIN_KEYS_PAGE}
      </a>{' '}
      and set it as OPENAI_ADMIN_KEY, then restart the server. Keys are then provisioned every 10 minutes, or with
      Provision below.
    </p>
  </Card>
)
