/*
 * Holds the small pieces shared by the AI admin views: two cell renderers for usage measures and a
 * titled card. The renderers take the whole row as their argument, so a column can use them
 * directly as its cell.
 */
import type { ReactNode } from 'react'
import { Card, CardTitle } from '@/components/ui/Card'
import type { AiMeasures } from '@/lib/admin/ai/records'
import { cn } from '@/lib/base/classes'
import { formatNumber, formatPercent } from '@/lib/base/formats'

/**
 * The count decides, not the rate: zero failures give a muted dash, and otherwise the rate follows
 * the count in brackets.
 */
export const FailedCalls = ({ failures, failure_rate }: Pick<AiMeasures, 'failures' | 'failure_rate'>) =>
  failures > 0 ? (
    <span className="text-destructive">
      {formatNumber(failures)} ({formatPercent(failure_rate)})
    </span>
  ) : (
    <span className="text-muted-foreground">-</span>
  )

export const latencyText = ({ avg_latency_ms, p95_latency_ms }: AiMeasures) =>
  `${formatNumber(avg_latency_ms)} / ${formatNumber(p95_latency_ms)} ms`

interface PanelProps {
  title: ReactNode
  note?: ReactNode
  action?: ReactNode
  className?: string
  children: ReactNode
}

/**
 * The action sits opposite the title and wraps below it when space is short. The min-w-0 lets the
 * card shrink inside a grid or flex parent, so wide content doesn't stretch the layout.
 */
export const Panel = ({ title, note, action, className, children }: PanelProps) => (
  <Card className={cn('flex min-w-0 flex-col gap-3 p-4', className)}>
    <div className="flex flex-wrap items-start justify-between gap-3">
      <div>
        <CardTitle>{title}</CardTitle>
        {note && <p className="mt-0.5 text-muted-foreground text-xs">{note}</p>}
      </div>
      {action}
    </div>
    {children}
  </Card>
)
