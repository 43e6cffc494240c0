/*
 * Lists the accounts' AI keys with this month's figures, an editable spend limit and three key
 * actions. The table runs no action itself: a click hands the account and the action name to
 * onAction, and the parent reports progress back through isBusy and running. The figure columns
 * are constant, while the action column is built during render because it reads those props.
 * Editing the limit is left to SpendLimitCell, which works apart from this flow.
 */
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { type AiKeyAction, type AiProviderKey, keyActionsFor } from '@/lib/admin/ai/keys'
import { tierLabel } from '@/lib/admin/ai/models'
import { cn } from '@/lib/base/classes'
import { formatCompact, formatNumber, formatUsd } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { StatusDot } from '../kit/StatusDot'
import { SpendLimitCell } from './SpendLimitCell'

interface KeysTableProps {
  orgs: AiProviderKey[]
  /**
   * Without it provisioning and rotating are disabled, but revoking stays possible.
   */
  hasAdminKey: boolean
  /**
   * Disables the action buttons of the whole table, not just those of the row being worked on.
   */
  isBusy: boolean
  /** The action under way: "rotate:<account>". */
  running: string | null
  /**
   * Called straight from the click, with no confirmation step in this table.
   */
  onAction: (org: AiProviderKey, action: AiKeyAction) => void
}

/**
 * Translates two key statuses into ones StatusDot is given for its look. Other statuses pass
 * through unchanged, and the label keeps the real status, so a revoked key is drawn as "cancelled"
 * but still reads "revoked".
 */
const KEY_DOTS: Record<string, string> = { platform: 'not_required', revoked: 'cancelled' }
/**
 * Calls format with the value alone, so formatters that accept further arguments, such as
 * formatUsd, run on their defaults. Zero is formatted; only null becomes a dash.
 */
const orDash = (value: number | null, format: (value: number) => string) => (value === null ? '-' : format(value))

const COLUMNS: AdminTableColumn<AiProviderKey>[] = [
  {
    key: 'account',
    header: 'Account',
    className: 'min-w-36',
    // The badges are independent of each other, so an account can be internal, suspended and have
    // AI off at once.
    cell: ({ name, is_internal, suspended, ai_enabled }) => (
      <span className="wrap-anywhere inline-flex flex-wrap items-center gap-1.5 font-medium">
        {name}
        {is_internal && <Badge>internal</Badge>}
        {suspended && <Badge variant="danger">suspended</Badge>}
        {!ai_enabled && <span className="font-normal text-muted-foreground text-xs">AI off</span>}
      </span>
    ),
  },
  {
    key: 'tier',
    header: 'Tier',
    cell: ({ tier, client_tier }) => (
      <span className="2xl:whitespace-nowrap">
        {tierLabel(tier)}
        <span className="text-muted-foreground"> · clients {tierLabel(client_tier)}</span>
      </span>
    ),
  },
  {
    key: 'key',
    header: 'Key',
    mobileFull: true,
    // The last four characters, the project and the last error show up only when present, so a key
    // without them is just its status dot. Hovering over the project id gives the project's name
    // if there is one.
    cell: ({ key }) => (
      <div className="min-w-28 max-w-56 2xl:min-w-36 phone:max-w-full">
        <StatusDot status={KEY_DOTS[key.status] ?? key.status} label={key.status} />
        {key.key_last4 && <span className="ml-2 font-mono text-xs">••••{key.key_last4}</span>}
        {key.project_id && (
          <p className="truncate text-muted-foreground text-xs" title={key.project_name ?? undefined}>
            {key.project_id}
          </p>
        )}
        {key.last_error && <p className="wrap-anywhere text-destructive text-xs">{key.last_error}</p>}
      </div>
    ),
  },
  { key: 'calls', header: 'Calls', align: 'right', cell: ({ month }) => formatNumber(month.calls) },
  { key: 'estimate', header: 'Our estimate', align: 'right', cell: ({ month }) => formatUsd(month.estimated_usd) },
  { key: 'usd', header: 'OpenAI $', align: 'right', cell: ({ month }) => orDash(month.openai_usd, formatUsd) },
  {
    key: 'requests',
    header: 'OpenAI requests',
    align: 'right',
    cell: ({ month }) => orDash(month.openai_requests, formatNumber),
  },
  {
    key: 'tokens',
    header: 'OpenAI tokens in / out',
    align: 'right',
    // Two nulls collapse into a single dash. If just one side is null the pair stays, for example
    // a dash, a slash and the output count, so it remains clear which side is missing.
    cell: ({ month: { openai_input_tokens: input, openai_output_tokens: output } }) =>
      input === null && output === null ? '-' : [input, output].map((one) => orDash(one, formatCompact)).join(' / '),
  },
  { key: 'limit', header: 'Spend limit', cell: (org) => <SpendLimitCell org={org} /> },
]

/**
 * The order here is the order of the buttons. The first item of a pair is also used in the test id
 * and in the running key.
 */
const LABELS: [AiKeyAction, string][] = [
  ['provision', 'Provision'],
  ['rotate', 'Rotate'],
  ['revoke', 'Revoke'],
]

/**
 * The order of the checks matters. Revoke comes first because it needs no admin key; the missing
 * admin key then outranks the remaining hints, since it blocks both other actions. The last line
 * is reached only for provision.
 */
function hintFor(action: AiKeyAction, status: string, hasAdminKey: boolean) {
  if (action === 'revoke') return "Stop this org's key"
  if (!hasAdminKey) return 'Set OPENAI_ADMIN_KEY first'
  if (action === 'rotate') return 'Issue a new key and delete the old one'
  return status === 'active' ? 'This org already has a key' : 'Create the OpenAI project and key'
}

export function KeysTable({ orgs, hasAdminKey, isBusy, running, onAction }: KeysTableProps) {
  // Closes over the props, so it has to be rebuilt on render to keep the buttons in step with
  // isBusy and running.
  const actions: AdminTableColumn<AiProviderKey> = {
    key: 'actions',
    header: '',
    align: 'right',
    cell: (org) => {
      // The key's status decides which actions apply. A button needs that, an idle table and,
      // except for revoke, the admin key. The spinner is narrower than the disabling: with running
      // at "rotate:42", only the Rotate button of account 42 spins.
      const offered = keyActionsFor(org.key.status)
      return (
        <div className="flex min-w-35 flex-wrap justify-end gap-1.5">
          {LABELS.map(([action, label]) => (
            // A disabled button takes no pointer, so the hint hangs on its frame.
            <span key={action} title={hintFor(action, org.key.status, hasAdminKey)}>
              <Button
                variant="outline"
                size="sm"
                data-testid={`admin-key-${action}-${org.org_id}`}
                className={cn(action === 'revoke' && 'text-destructive')}
                disabled={isBusy || !offered[action] || (action !== 'revoke' && !hasAdminKey)}
                busy={running === `${action}:${org.org_id}`}
                onClick={() => onAction(org, action)}
              >
                {label}
              </Button>
            </span>
          ))}
        </div>
      )
    },
  }
  return (
    <AdminTable
      dense
      columns={[...COLUMNS, actions]}
      rows={orgs}
      rowKey={({ org_id }) => org_id}
      empty="No account uses AI yet."
    />
  )
}
