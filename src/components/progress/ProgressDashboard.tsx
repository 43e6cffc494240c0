import { Dumbbell, TrendingUp } from 'lucide-react'
import type { ReactNode } from 'react'
import { DailyDataWidget } from '@/components/daily-data/DailyDataWidget'
import { MetricsWidget } from '@/components/metrics/MetricsWidget'
import { TrainingCenter } from '@/components/training-log/TrainingCenter'
import { TrainingViewTabs, TrainingWidget } from '@/components/training-log/TrainingWidget'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { WidgetCard } from '@/components/ui/WidgetCard'
import { useMetricChartView } from '@/hooks/metrics/useMetricChartView'
import { useDialog } from '@/hooks/useDialog'
import type { Client } from '@/lib/client/records'

export interface ProgressDashboardProps {
  clientId: string
  orgId: string
  gender?: Client['gender']
  /** The host's own buttons. */
  toolbar?: ReactNode
}

export function ProgressDashboard({ clientId, orgId, toolbar }: ProgressDashboardProps) {
  return (
    <div className="grid gap-3">
      {toolbar && <div className="flex justify-end gap-2">{toolbar}</div>}
      <DailyDataWidget clientId={clientId} orgId={orgId} />
      <MetricsCard clientId={clientId} orgId={orgId} />
      <TrainingCard clientId={clientId} orgId={orgId} />
    </div>
  )
}

/** The card and its large view show the same metric and period. */
function MetricsCard({ clientId, orgId }: ProgressDashboardProps) {
  const view = useMetricChartView()
  const widget = { clientId, orgId, view }
  return (
    <WidgetCard
      title="Metrics"
      icon={<TrendingUp />}
      tone="weight"
      expandedHeight="auto"
      maximizedContent={<MetricsWidget {...widget} maximized />}
    >
      <MetricsWidget {...widget} />
    </WidgetCard>
  )
}

function TrainingCard({ clientId, orgId }: ProgressDashboardProps) {
  const center = useDialog()
  return (
    <>
      <WidgetCard
        title="Training"
        icon={<Dumbbell />}
        tone="training"
        expandedHeight="auto"
        noMaximize
        titleActions={<TrainingViewTabs clientId={clientId} />}
        headerActions={
          <Button variant="outline" size="sm" onClick={() => center.show()}>
            Open Training Center
          </Button>
        }
      >
        <TrainingWidget clientId={clientId} onOpenCenter={center.show} />
      </WidgetCard>
      <Dialog {...center.props}>
        <DialogContent
          hideClose
          aria-describedby={undefined}
          className={`${BARRED_DIALOG_CLASS} h-[92dvh] w-[94vw] max-w-[1280px] phone:h-[var(--dlg-vh,100dvh)] phone:max-h-none phone:w-screen phone:rounded-none phone:border-0 phone:pt-(--safe-top)`}
        >
          <DialogBar icon={<Dumbbell />} title="Training Center" />
          <div className="min-h-0 flex-1 p-4">
            <TrainingCenter clientId={clientId} orgId={orgId} />
          </div>
        </DialogContent>
      </Dialog>
    </>
  )
}
