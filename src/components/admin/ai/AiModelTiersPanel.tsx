/*
 * Shows which models serve each tier, lets an operator change them, and reports on the checks that
 * look for better ones. A single state object feeds all the sections: figures, billing alert,
 * tiers, catalog and past checks. Three mutations start a check, change a tier and reset the
 * breaker, and they lock each other's controls through a shared busy flag. A running check is
 * tracked apart from that flag.
 */
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { useResetModelBreaker, useUpdateModelTier } from '@/hooks/admin/useModelChanges'
import { useModelCheck } from '@/hooks/admin/useModelCheck'
import { type AiModelCheck, type AiModelsState, tierLabel } from '@/lib/admin/ai/models'
import { formatAgo, formatDateTime } from '@/lib/admin/format'
import { formatUsd } from '@/lib/base/formats'
import { AdminQuery } from '../kit/AdminQuery'
import { StatTile, StatTiles } from '../kit/StatTile'
import { StatusDot } from '../kit/StatusDot'
import { Panel } from './cells'
import { ModelCatalog } from './ModelCatalog'
import { TiersTable } from './TiersTable'

/** How each check status is drawn. */
const CHECK_DOTS = { running: 'pending', ok: 'success', unchanged: 'not_required', failed: 'failed' }

/**
 * Used both for the latest check in the figures and for each entry in the list. There is no
 * fallback, so a new status needs an entry in CHECK_DOTS, or its dot would get no status.
 */
const CheckDot = ({ status }: Pick<AiModelCheck, 'status'>) => <StatusDot status={CHECK_DOTS[status]} label={status} />

/** Which of the provider's models answer the coaches' calls. */
export function AiModelTiersPanel() {
  // start is pending only during the request that begins a check, whereas isRunning stands for the
  // check itself. Either makes the button busy, but only isRunning changes its label to 'Check
  // running'.
  const { query, start, isRunning } = useModelCheck()
  const update = useUpdateModelTier()
  const reset = useResetModelBreaker()
  // True while any of the three requests is under way, so that one change finishes before the next
  // begins. A running check is left out on purpose of the flag: it doesn't disable the breaker
  // button or mark the tiers table as busy.
  const isBusy = start.isPending || update.isPending || reset.isPending
  // The billing alert appears only while the state carries billing_down, and the reason inside it
  // is optional. The table is told which tier is being saved by reading the pending mutation's
  // variables, and gets null when no change is under way.
  return (
    <AdminQuery query={query} what="The model tiers">
      {(state) => (
        <div className="flex flex-col gap-4">
          <TierFigures state={state} />
          {state.billing_down && (
            <Card
              role="alert"
              data-testid="admin-ai-billing-down"
              className="flex flex-wrap items-center justify-between gap-3 border-warning/50 bg-warning/8 p-4 text-sm"
            >
              <div className="min-w-0">
                <p className="font-medium">OpenAI billing is down: texts are written with AI_MODEL, if that is set</p>
                <p className="text-muted-foreground">
                  Since {formatDateTime(state.billing_down.since)} ({formatAgo(state.billing_down.since)}). The breaker
                  clears on its own after 10 minutes.
                </p>
                {state.billing_down.reason && <p className="wrap-anywhere text-xs">{state.billing_down.reason}</p>}
              </div>
              <Button
                variant="outline"
                data-testid="admin-ai-breaker-reset"
                disabled={isBusy}
                busy={reset.isPending}
                onClick={() => reset.mutate()}
              >
                Try OpenAI again
              </Button>
            </Card>
          )}
          <Panel
            title="Tiers"
            note="Choosing a model pins the tier. Pinned tiers never move with the weekly check."
            action={
              <Button
                variant="outline"
                size="sm"
                data-testid="admin-ai-run-check"
                busy={isRunning || start.isPending}
                disabled={isBusy}
                onClick={() => start.mutate()}
              >
                {isRunning ? 'Check running' : 'Run check now'}
              </Button>
            }
          >
            <TiersTable
              state={state}
              isBusy={isBusy}
              savingTier={update.isPending ? update.variables.tier : null}
              onChange={(tier, change) => update.mutate({ tier, change })}
            />
          </Panel>
          <ModelCatalog catalog={state.catalog} />
          <Panel title="Last checks">
            {state.checks.length === 0 ? (
              <p className="text-muted-foreground text-sm">No checks yet.</p>
            ) : (
              <ul className="divide-y divide-border">
                {state.checks.map((check) => (
                  <CheckEntry key={check.id} check={check} />
                ))}
              </ul>
            )}
          </Panel>
        </div>
      )}
    </AdminQuery>
  )
}

/**
 * Sums up the setup in five tiles. A missing platform key is marked as danger but a missing admin
 * key only as a warning, since the latter is needed just for giving each coach a key.
 */
function TierFigures({ state }: { state: AiModelsState }) {
  // Takes the first entry as the latest, so the list must come with the newest check first. An
  // empty list leaves latest undefined: the tile then says 'Never', without a hint and in the
  // default tone.
  const [latest] = state.checks
  const { platform_key_configured: hasKey, admin_key_configured: hasAdminKey } = state
  return (
    <StatTiles className="xl:grid-cols-5">
      <StatTile
        label="Tiers"
        value={state.enabled ? 'On' : 'Off'}
        hint={`default ${tierLabel(state.default_tier)}`}
        tone={state.enabled ? 'default' : 'warning'}
      />
      <StatTile
        label="Platform key"
        value={hasKey ? 'Set' : 'Missing'}
        hint="OPENAI_API_KEY"
        tone={hasKey ? 'default' : 'danger'}
      />
      <StatTile
        label="Admin key"
        value={hasAdminKey ? 'Set' : 'Missing'}
        hint="OPENAI_ADMIN_KEY, for one key per coach"
        tone={hasAdminKey ? 'default' : 'warning'}
      />
      <StatTile
        label="Output price ceiling"
        value={formatUsd(state.max_output_per_1m, 2)}
        hint="per 1M tokens, weekly check"
      />
      <StatTile
        label="Last check"
        value={latest ? <CheckDot status={latest.status} /> : 'Never'}
        hint={latest && formatAgo(latest.started_at)}
        tone={latest?.status === 'failed' ? 'warning' : 'default'}
      />
    </StatTiles>
  )
}

/**
 * Draws one check with its message and the model changes it came to. A check without a trigger is
 * put down to the schedule, and one without an end shows only its start. Changes that weren't
 * applied are listed too, in a muted colour, so a line can read 'none → some model, not applied'
 * with the reason after it. The tier is the key of a change, so a check may hold only one change
 * per tier.
 */
const CheckEntry = ({ check }: { check: AiModelCheck }) => (
  <li className="py-2 text-dense">
    <p className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <CheckDot status={check.status} />
      <span className="text-muted-foreground text-xs">
        {check.trigger ?? 'schedule'} · {formatDateTime(check.started_at)}
        {check.finished_at && ` to ${formatDateTime(check.finished_at)}`}
      </span>
    </p>
    {check.message && <p className="wrap-anywhere">{check.message}</p>}
    {check.changes.map(({ tier, from, to, effort, applied, reason }) => (
      <p key={tier} className="wrap-anywhere text-xs">
        {tierLabel(tier)}: {from ?? 'none'} → {to ?? 'none'}
        {effort && ` (${effort})`}{' '}
        <span className={applied ? 'text-success' : 'text-muted-foreground'}>
          {applied ? 'applied' : 'not applied'}
        </span>
        {reason && ` ${reason}`}
      </p>
    ))}
  </li>
)
