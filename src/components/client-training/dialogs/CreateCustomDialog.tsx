/*
 * Creates an empty program for a client by wrapping the shared run mode dialog with its own texts
 * and defaults. The confirmed start and settings go to the mutation, and the new plan's id goes on
 * to the caller.
 */
import { resetOnClose } from '@/components/ui/resetOnClose'
import { useCreateCustomPlan } from '@/hooks/client-training/useCreateCustomPlan'
import type { DialogProps } from '@/hooks/useDialog'
import type { IsoDay } from '@/lib/base/dates'
import { DEFAULT_RUN_SETTINGS } from '@/lib/program/run'
import { RunModeDialog } from './RunModeDialog'

interface CreateCustomDialogProps extends DialogProps {
  clientId: string
  orgId: string
  /** The client's. */
  today: IsoDay
  /**
   * Not used here; it reaches the inner dialog with the rest of the props.
   */
  startNote: (startDate: IsoDay) => string | null
  /** `days` are the weekdays picked, for when its calendar is filled. */
  onCreated: (planId: string, days?: number[]) => void
}

/** An empty program for the client. */
export const CreateCustomDialog = resetOnClose(function CreateCustomDialog({
  clientId,
  orgId,
  today,
  onCreated,
  ...dialog
}: CreateCustomDialogProps) {
  const create = useCreateCustomPlan(clientId, orgId)
  return (
    <RunModeDialog
      {...dialog}
      title="Create custom program"
      description="An empty program with one 4-week phase. Pick when it starts and how the client runs it."
      confirmLabel="Create"
      defaultStart={today}
      source={DEFAULT_RUN_SETTINGS}
      onConfirm={async (startDate, settings) => {
        // The caller hears of the plan only once it exists, as a rejection skips the callback. The
        // days go along for filling the calendar later.
        onCreated(await create.mutateAsync({ startDate, settings }), settings.days)
      }}
    />
  )
})
