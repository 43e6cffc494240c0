/*
 * Lists the tab's views and below them the metrics by category, and reports a press on either to
 * its parent. The parent owns which view or metric is active; only the search text and the
 * unfolded groups live here. Metrics are filtered first and grouped afterwards, so the groups are
 * built from the metrics left over. A search doesn't unfold anything: its matches stay inside
 * their groups until these are opened.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { SearchField } from '@/components/ui/SearchField'
import type { ProgressView } from '@/hooks/metrics/useMetricsTab'
import { cn } from '@/lib/base/classes'
import { matchesSearch } from '@/lib/base/search'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { groupMetricsByCategory } from '@/lib/metrics/descriptors'
import { isListedMetric } from '@/lib/metrics/listedMetrics'
import { PROGRESS_VIEWS } from './progressViews'

export interface MetricSidebarProps {
  /** Nothing while they load. */
  orgMetrics: OrgMetric[] | undefined
  /** Nothing while it isn't known; then none is said to be empty. */
  metricsWithData: ReadonlySet<string> | undefined
  activeMetricKey: string
  activeView: ProgressView | null
  onSelectMetric: (key: string) => void
  onSelectView: (view: ProgressView) => void
}

/**
 * Shared by the view, group and metric buttons, so all three keep the same height and touch size.
 */
const ROW_CLASS =
  'flex min-h-8 w-full items-center gap-2 rounded-control px-2 py-1 text-left text-dense transition-colors hover:bg-accent/60 touch:min-h-11 [&_svg]:size-4 [&_svg]:shrink-0'
const ACTIVE_CLASS = 'bg-primary/8 font-medium text-foreground hover:bg-primary/10'

/** The tab's views and the client's metrics, the latter in groups to unfold. */
export function MetricSidebar(props: MetricSidebarProps) {
  const { orgMetrics, metricsWithData, activeMetricKey, activeView, onSelectMetric, onSelectView } = props
  const [search, setSearch] = useState('')
  // Keys of the unfolded groups; empty at first, so every group starts folded. A key stays here
  // while a search hides its group, which is then still open when it returns.
  const [openGroups, setOpenGroups] = useState<ReadonlySet<string>>(new Set())
  // With a search, every metric is looked through by name and key, also those isListedMetric
  // leaves out of the normal list. Blanks alone count as no search.
  const listed = (orgMetrics ?? []).filter((metric) =>
    search.trim() ? matchesSearch(search, metric.name, metric.key) : isListedMetric(metric),
  )

  // Works on a copy: React compares state by identity and would skip the render if the same set
  // came back changed.
  function toggleGroup(key: string) {
    const next = new Set(openGroups)
    // delete says whether the key was there, so an open group is closed and a closed one is added.
    if (!next.delete(key)) next.add(key)
    setOpenGroups(next)
  }

  return (
    <nav aria-label="Progress" className="flex min-h-0 flex-1 flex-col gap-2 p-3">
      {/* On a phone the list is a sheet, with its close button on this line. */}
      <h2 className="px-2 font-semibold text-heading phone:py-3">Progress</h2>
      <SearchField value={search} onChange={setSearch} placeholder="Search metrics..." />
      <div className="-mr-2 min-h-0 flex-1 overflow-y-auto overscroll-contain pr-2">
        {PROGRESS_VIEWS.map(({ view, label, icon }) => (
          <button
            key={view}
            type="button"
            aria-current={view === activeView || undefined}
            className={cn(ROW_CLASS, view === activeView && ACTIVE_CLASS)}
            onClick={() => onSelectView(view)}
          >
            {icon}
            {label}
          </button>
        ))}
        <div className="mt-2 border-border border-t pt-2">
          {groupMetricsByCategory(listed).map((group) => {
            const isOpen = openGroups.has(group.key)
            return (
              <div key={group.key}>
                <button
                  type="button"
                  aria-expanded={isOpen}
                  className={cn(ROW_CLASS, 'font-medium')}
                  onClick={() => toggleGroup(group.key)}
                >
                  <ChevronRight className={cn('text-muted-foreground transition-transform', isOpen && 'rotate-90')} />
                  {group.label}
                </button>
                {isOpen &&
                  group.metrics.map((metric) => {
                    // Only changes the looks and the tooltip. The button still works without data,
                    // so a first entry can be added to such a metric.
                    const hasData = metricsWithData?.has(metric.key) ?? true
                    const isActive = metric.key === activeMetricKey
                    return (
                      <button
                        key={metric.key}
                        type="button"
                        aria-current={isActive || undefined}
                        title={hasData ? undefined : 'Nothing to chart yet'}
                        className={cn(ROW_CLASS, 'pl-8', !hasData && 'text-muted-foreground', isActive && ACTIVE_CLASS)}
                        onClick={() => onSelectMetric(metric.key)}
                      >
                        <span className="wrap-anywhere min-w-0 flex-1">
                          {metric.name}
                          {metric.is_bilateral && ' (L/R)'}
                        </span>
                        {!hasData && (
                          <span aria-hidden="true" className="text-muted-foreground">
                            —
                          </span>
                        )}
                      </button>
                    )
                  })}
              </div>
            )
          })}
        </div>
      </div>
    </nav>
  )
}
