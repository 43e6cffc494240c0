import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import type { DialogProps } from '@/hooks/useDialog'
import { PlanHistoryList } from '../plans/PlanHistoryList'

/** The earlier versions of the plan that a phone shows. */
export function PlanHistorySheet({ panel, open, onOpenChange }: DialogProps & { panel: PlanPanel }) {
  const { versions } = panel
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      height="full"
      showClose
      title="History"
      subtitle="Restore one of the last versions, or one that you kept"
    >
      <div className="px-2">
        <PlanHistoryList
          snapshots={versions.data}
          isLoading={versions.isPending}
          onRetry={versions.isError && !versions.data ? versions.refetch : undefined}
          onRestore={(snapshot) => {
            onOpenChange(false)
            void panel.restoreVersion(snapshot)
          }}
        />
      </div>
    </BottomSheet>
  )
}
