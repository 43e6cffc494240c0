/*
 * Lists the saved snapshots of the panel's plan in a full-height sheet and restores the one that
 * is chosen.
 */
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import type { PlanPanel } from '@/hooks/client-nutrition/usePlanPanel'
import type { DialogProps } from '@/hooks/useDialog'
import { MAX_AUTO_SNAPSHOTS } from '@/lib/client-nutrition/plans'
import { PlanHistoryList } from '../plans/PlanHistoryList'

/** The earlier versions of the plan that a phone shows. */
export function PlanHistorySheet({ panel, open, onOpenChange }: DialogProps & { panel: PlanPanel }) {
  // Retry is offered only when loading failed and nothing is there to show; snapshots loaded
  // before stay listed after a failed refresh.
  const { versions } = panel
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      height="full"
      showClose
      title="History"
      subtitle={`Restore one of the last ${MAX_AUTO_SNAPSHOTS} versions`}
    >
      <div className="px-2">
        <PlanHistoryList
          snapshots={versions.data}
          isLoading={versions.isPending}
          onRetry={versions.isError && !versions.data ? versions.refetch : undefined}
          onRestore={(snapshot) => {
            // Closes first, as the restore is started without being awaited.
            onOpenChange(false)
            void panel.restoreVersion(snapshot)
          }}
        />
      </div>
    </BottomSheet>
  )
}
