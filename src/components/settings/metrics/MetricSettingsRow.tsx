/*
 * Shows one metric as a list item and, while isEditing is set, its editor below. The row keeps no
 * state of its own: the list decides which row is open, and clicks go back to it through the
 * callbacks. The type and chart texts are worked out once and then laid out in two ways, as one
 * line with an actions menu on a phone and as separate labels with icon buttons elsewhere.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { usePhoneFrame } from '@/hooks/layout'
import type { ChangeSince } from '@/lib/base/objects'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import { canPickChartKind, chartKindOptions, pickedChartKind } from '@/lib/metrics/chart/metricChartModel'
import { type MetricEdit, metricInputTypeLabel } from '@/lib/settings/metrics'
import { MetricEditor } from './MetricEditor'
import { MetricIcon } from './MetricIcon'

interface MetricSettingsRowProps {
  metric: OrgMetric
  /**
   * Set by the list, which can thus keep a single editor open among its rows.
   */
  isEditing: boolean
  /** False for those who may only look. */
  canEdit: boolean
  onEdit: () => void
  onCancel: () => void
  /**
   * Handed on to the editor, which waits for the promise: it must settle, or the fields stay
   * locked.
   */
  onSave: (edit: ChangeSince<MetricEdit>) => Promise<unknown>
  onDelete: () => void
}

export function MetricSettingsRow(props: MetricSettingsRowProps) {
  const { metric, isEditing, canEdit, onEdit, onCancel, onSave, onDelete } = props
  const isPhone = usePhoneFrame()
  const type = metricInputTypeLabel(metric.input_type)
  // This is false for a metric whose chart can't be picked. React renders false as nothing, and
  // the phone line filters it out.
  const chart =
    canPickChartKind(metric) &&
    `Chart: ${chartKindOptions.find(({ value }) => value === pickedChartKind(metric))?.label}`
  // Empty parts are dropped before joining, so no separator is left dangling. A type "Number", no
  // chart and the description "Before breakfast" give "Number · Before breakfast".
  const phoneDetails = [type, chart, metric.description].filter(Boolean).join(' · ')
  // System metrics can be edited but get no Delete. The icon buttons for wider screens test
  // is_system again, so a change to this rule has to be made in both places.
  const actions = [
    { label: 'Edit', icon: <Pencil />, opensField: true, onClick: onEdit },
    ...(metric.is_system ? [] : [{ label: 'Delete', icon: <Trash2 />, destructive: true, onClick: onDelete }]),
  ]

  return (
    <li className="border-border border-b last:border-b-0">
      <div className="flex min-h-13 items-center gap-3 py-2 pr-2 pl-4">
        <MetricIcon category={metric.category} className="size-4 shrink-0 text-muted-foreground" />
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <span className="wrap-anywhere font-medium text-sm">{metric.name}</span>
            {metric.unit && <Badge variant="outline">{metric.unit}</Badge>}
            {metric.is_bilateral && <Badge>L/R</Badge>}
            {metric.is_system && <Badge>System</Badge>}
          </div>
          {isPhone ? (
            <p className="wrap-anywhere text-muted-foreground text-xs">{phoneDetails}</p>
          ) : (
            metric.description && <p className="wrap-anywhere text-muted-foreground text-xs">{metric.description}</p>
          )}
        </div>
        {isPhone ? (
          canEdit && <ItemActionsMenu itemName={metric.name} actions={actions} />
        ) : (
          <>
            {chart && <span className="shrink-0 text-muted-foreground text-xs">{chart}</span>}
            <Badge variant="outline">{type}</Badge>
            {canEdit && (
              <Button variant="ghost" size="icon-sm" aria-label={`Edit ${metric.name}`} onClick={onEdit}>
                <Pencil />
              </Button>
            )}
            {canEdit && !metric.is_system && (
              <Button variant="ghost" size="icon-sm" aria-label={`Delete ${metric.name}`} onClick={onDelete}>
                <Trash2 />
              </Button>
            )}
          </>
        )}
      </div>
      {isEditing && <MetricEditor metric={metric} onCancel={onCancel} onSave={onSave} />}
    </li>
  )
}
