/*
 * Lays out one client's metrics, as a phone view or as a card with a sidebar beside the content,
 * and adds the dialogs for adding and deleting entries. One call of useMetricsTab holds the state,
 * and its result goes down to the layouts and both dialogs, so a choice in the sidebar, the
 * content and an open dialog refer to the same metric. Deleting looks up the coach's entry by the
 * day the dialog was opened for.
 */
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { LoadingDialog } from '@/components/ui/LoadingDialog'
import { usePhoneLayout } from '@/hooks/layout'
import { useDeleteMetricEntry } from '@/hooks/metrics/useMetricEntries'
import { type MetricsTabState, useMetricsTab } from '@/hooks/metrics/useMetricsTab'
import { toast } from '@/hooks/toast'
import { formatDayLabel } from '@/lib/base/dayLabel'
import { NUTRITION_CONSUMED_KEY } from '@/lib/daily-data/orgMetrics'
import { AddMetricEntryDialog } from './AddMetricEntryDialog'
import { MetricSidebar } from './MetricSidebar'
import { MetricsContent } from './MetricsContent'
import { MobileMetrics } from './phone/MobileMetrics'

export interface MetricsTabProps {
  clientId: string
  orgId: string
}

/** One metric of a client as chart and table, and the views that show where metrics come from. */
export function MetricsTab({ clientId, orgId }: MetricsTabProps) {
  const tab = useMetricsTab(clientId, orgId)
  const isPhone = usePhoneLayout()
  // Built once and handed to whichever layout is shown, so phone and desktop list the same metrics
  // and share one selection.
  const sidebar = (
    <MetricSidebar
      orgMetrics={tab.listedMetrics}
      metricsWithData={tab.metricsWithData}
      activeMetricKey={tab.metricKey}
      activeView={tab.view}
      onSelectMetric={tab.selectMetric}
      onSelectView={tab.openView}
    />
  )
  // The entry dialog's open state lives in the tab, not in the form. Opened before the metrics
  // have arrived, it shows the loading dialog, with a retry on failure, and becomes the form once
  // orgMetrics is there. The form starts on the metric in view, except that NUTRITION_CONSUMED_KEY
  // is replaced by 'sys-calories'.
  return (
    <>
      {isPhone ? (
        <MobileMetrics tab={tab} sidebar={sidebar} />
      ) : (
        <Card className="flex h-[max(500px,calc(100dvh-154px))] overflow-hidden">
          <div className="flex w-56 shrink-0 flex-col border-border border-r">{sidebar}</div>
          <div className="flex min-w-0 flex-1 flex-col">
            <MetricsContent tab={tab} />
          </div>
        </Card>
      )}
      {tab.orgMetrics ? (
        <AddMetricEntryDialog
          {...tab.entryDialog.props}
          clientId={clientId}
          orgId={tab.orgId}
          metrics={tab.orgMetrics}
          defaultMetricKey={tab.metricKey === NUTRITION_CONSUMED_KEY ? 'sys-calories' : tab.metricKey}
          defaultDate={tab.entryDialog.subject?.date}
          unitSystem={tab.unitSystem}
        />
      ) : (
        tab.entryDialog.props.open && (
          <LoadingDialog
            title="Add Entry"
            failed={tab.failure && <LoadFailed what="The metrics" {...tab.failure} onRetry={tab.failure.retry} />}
            onClose={tab.entryDialog.close}
          />
        )
      )}
      <DeleteEntryDialog tab={tab} />
    </>
  )
}

function DeleteEntryDialog({ tab }: { tab: MetricsTabState }) {
  const { clientId, deleteDialog, descriptor, manualEntries } = tab
  const remove = useDeleteMetricEntry()
  const day = deleteDialog.subject

  async function handleDelete() {
    // Looked up on confirming, not on opening: without a day, or if that day has no manual entry
    // any more, nothing is deleted and no toast appears.
    const entry = day && manualEntries.get(day)
    if (!entry) return
    // Awaited so that the success toast comes only after the deletion went through; a rejection
    // skips it and passes on to the dialog.
    await remove.mutateAsync({ id: entry.id, clientId })
    toast.success('Entry deleted', {
      description: `${descriptor?.label ?? entry.metric_key} on ${formatDayLabel(entry.recorded_date)}`,
    })
  }

  return (
    <ConfirmDialog
      {...deleteDialog.props}
      title="Delete the coach's entry?"
      description={`${descriptor?.label ?? 'The value'} on ${day && formatDayLabel(day)}: the coach's entry is removed everywhere. If the client recorded a value that day, that value counts again.`}
      confirmLabel="Delete"
      destructive
      onConfirm={handleDelete}
    />
  )
}
