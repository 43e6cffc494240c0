/*
 * Shows how the AI calls of a period ended and which errors came up most. Both lists are drawn in
 * the order in which the insights hold them, and nothing is loaded here.
 */
import type { AiInsights } from '@/lib/admin/ai/records'
import { formatDateTime } from '@/lib/admin/format'
import { formatNumber } from '@/lib/base/formats'
import { StatusDot } from '../kit/StatusDot'
import { Panel } from './cells'

/**
 * Every outcome except 'success' gets the failed dot, with its own name as the label. The key of
 * an error joins outcome, provider and message, since the same outcome or provider can appear in
 * several entries; two entries alike in all three would clash. An empty error list is replaced by
 * a sentence, while an empty outcome list just leaves its panel blank.
 */
export const AiErrorsTab = ({ insights: { by_outcome, top_errors } }: { insights: AiInsights }) => (
  <div className="grid items-start gap-4 lg:grid-cols-2">
    <Panel title="Outcomes">
      <ul className="divide-y divide-border">
        {by_outcome.map(({ outcome, n }) => (
          <li key={outcome} className="flex items-center justify-between gap-3 py-2 text-dense">
            <StatusDot status={outcome === 'success' ? 'success' : 'failed'} label={outcome} />
            <span className="tabular-nums">{formatNumber(n)}</span>
          </li>
        ))}
      </ul>
    </Panel>
    <Panel title="Most frequent errors">
      {top_errors.length === 0 ? (
        <p className="text-muted-foreground text-sm">No errors in this period.</p>
      ) : (
        <ul className="divide-y divide-border">
          {top_errors.map(({ outcome, provider, n, last_seen, error_message }) => (
            <li key={`${outcome} ${provider} ${error_message}`} className="py-2 text-dense">
              <p className="flex flex-wrap justify-between gap-x-3">
                <strong className="font-semibold">
                  {outcome} · {provider}
                </strong>
                <span className="text-muted-foreground text-xs">
                  {formatNumber(n)} · last {formatDateTime(last_seen)}
                </span>
              </p>
              <p className="wrap-anywhere text-muted-foreground text-xs">{error_message}</p>
            </li>
          ))}
        </ul>
      )}
    </Panel>
  </div>
)
