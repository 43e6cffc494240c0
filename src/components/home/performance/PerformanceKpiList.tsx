/*
 * Turns key figures into rows of a two-column list, and picks icon, colour and badge for each from
 * its key and status.
 */
import { CalendarCheck, ClipboardCheck, Clock, Hourglass, type LucideIcon, MessageSquare, Timer } from 'lucide-react'
import type { PerformanceKpi } from '@/lib/home/performanceKpis'
import type { WidgetTone } from '../kit/IconChip'
import { ListFrame } from '../kit/ListFrame'
import { MetricRow } from '../kit/MetricRow'
import { ReviewStatusPill } from '../kit/ReviewStatusPill'

/**
 * Looked up by the figure's key; one that is absent here gets the clock.
 */
const ICONS: Record<string, LucideIcon> = {
  review: ClipboardCheck,
  reply: MessageSquare,
  waiting: Hourglass,
  work: Timer,
  ontime: CalendarCheck,
}

/**
 * Other statuses fall back to the "info" tone.
 */
const TONES: Record<string, WidgetTone> = { behind: 'danger', watch: 'warning' }

interface PerformanceKpiListProps {
  list: PerformanceKpi[]
  /**
   * The same handler goes to every row, without saying which one was clicked.
   */
  onClick?: () => void
  /** Adds where each figure comes from. */
  withNote?: boolean
}

/**
 * The pill is left out for "info" and "good", so only figures that need a look carry one.
 */
export const PerformanceKpiList = ({ list, onClick, withNote = false }: PerformanceKpiListProps) => (
  <ListFrame columns={2}>
    {list.map(({ key, label, value, sub, status, note }) => (
      <MetricRow
        key={key}
        icon={ICONS[key] ?? Clock}
        tone={TONES[status] ?? 'info'}
        label={label}
        badge={status !== 'info' && status !== 'good' && <ReviewStatusPill status={status} />}
        sub={withNote && note ? <span className="whitespace-normal">{`${sub} · ${note}`}</span> : sub}
        value={value}
        onClick={onClick}
      />
    ))}
  </ListFrame>
)
