/*
 * Sums up the AI insights of a period in a row of tiles, without loading anything itself.
 */
import { type AiInsights, costPerCall } from '@/lib/admin/ai/records'
import { formatCompact, formatNumber, formatPercent, formatUsd } from '@/lib/base/formats'
import { pluralize } from '@/lib/base/text'
import { StatTile, StatTiles } from '../kit/StatTile'

/**
 * Compared with a failure rate that is already a percentage, not a fraction. The limit itself
 * doesn't warn: 20 keeps the default tone, 20.1 turns the tile to a warning.
 */
const HIGH_FAILURE_PERCENT = 20

export function AiFigures({ insights: { totals, by_model, by_provider } }: { insights: AiInsights }) {
  // The number of models and providers is the length of their lists in the insights, so one that
  // has no entry there isn't counted.
  return (
    <StatTiles>
      <StatTile label="Provider cost" value={formatUsd(totals.cost_usd)} hint="all models, USD" />
      <StatTile label="Calls" value={formatCompact(totals.calls)} hint={`${formatCompact(totals.tokens)} tokens`} />
      <StatTile
        label="Failure rate"
        value={formatPercent(totals.failure_rate)}
        hint={`${formatNumber(totals.failures)} failed`}
        tone={totals.failure_rate > HIGH_FAILURE_PERCENT ? 'warning' : 'default'}
      />
      <StatTile label="Average latency" value={`${formatNumber(totals.avg_latency_ms)} ms`} />
      <StatTile label="Models in use" value={by_model.length} hint={pluralize(by_provider.length, 'provider')} />
      <StatTile label="Cost per call" value={formatUsd(costPerCall(totals), 4)} />
    </StatTiles>
  )
}
