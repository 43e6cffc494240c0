/*
 * Chooses what stands in for a client's supplement plans: a loading line, a failure with a retry,
 * an empty state or the editing panel. Data and actions come from one hook, whose result is passed
 * whole to the panel, so both work on the same state. The questions about unsaved edits and the
 * template picker sit beside that choice and outlast a change of view.
 */
import { Library, Pill, Plus } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { useSupplementsPanel } from '@/hooks/client-nutrition/useSupplementsPanel'
import { usePhoneLayout } from '@/hooks/layout'
import { AssignSupplementTemplateDialog } from './supplements/AssignSupplementTemplateDialog'
import { ClientSupplementPlansPanel } from './supplements/ClientSupplementPlansPanel'

export interface ClientSupplementsTabProps {
  clientId: string
}

/** The client's supplement plans: one of them to edit, and the ways to another. */
export function ClientSupplementsTab({ clientId }: ClientSupplementsTabProps) {
  // Comes first because the hook below takes its confirmLeave. The question can only be answered
  // if leaving.dialog is rendered too.
  const leaving = useLeaveConfirm()
  const panel = useSupplementsPanel(clientId, leaving.confirmLeave)
  const { allPlans, isLoading, error, isAssigning, isCreating, guard, picker } = panel
  const isPhone = usePhoneLayout()

  // Called as a plain function. Used as a component, it would be a new type on each render, and
  // React would remount the panel and drop its local state.
  const content = () => {
    // Loading and failure are ruled out before the list is counted, so a list that is empty for
    // either reason is not reported as a client without plans.
    if (isLoading) return <p className="py-24 text-center text-muted-foreground text-sm">Loading supplements...</p>
    if (error)
      return (
        <Card>
          <LoadFailed what="The supplement plans" error={error} onRetry={panel.refetch} />
        </Card>
      )
    if (allPlans.length === 0) {
      return (
        <Card>
          <EmptyState
            icon={<Pill />}
            title="No Supplement Plan"
            description="Assign a template or create a custom plan for this client."
          >
            <div className="mt-2 flex flex-wrap justify-center gap-2">
              <Button variant="outline" busy={isAssigning} onClick={() => picker.show()}>
                <Library />
                Assign Template
              </Button>
              <Button busy={isCreating} onClick={panel.createCustom}>
                <Plus />
                Create Custom
              </Button>
            </div>
          </EmptyState>
        </Card>
      )
    }
    // On a phone the header with its two buttons is left out; the panel still receives the same
    // actions through its panel prop.
    return (
      <>
        {!isPhone && (
          <header className="flex flex-wrap items-center gap-2">
            <h2 className="min-w-0 flex-1 font-semibold text-subtitle phone:basis-full">Supplement Plans</h2>
            <Button size="sm" variant="outline" busy={isAssigning} onClick={panel.openPicker}>
              <Library />
              Assign Template
            </Button>
            <Button size="sm" busy={isCreating} onClick={panel.createCustom}>
              <Plus />
              Create Custom
            </Button>
          </header>
        )}
        <ClientSupplementPlansPanel panel={panel} />
      </>
    )
  }

  // These stay mounted while content() switches, for example from the empty state to the list once
  // a template is assigned from the picker.
  return (
    <div className="flex flex-col gap-3">
      <ViewOnlyNote right="can_edit_supplements" />
      {content()}
      <UnsavedChangesGuard when={guard.isDirty} onSave={guard.save} onDiscard={guard.discard} />
      {leaving.dialog}
      <AssignSupplementTemplateDialog
        {...picker.props}
        clientId={clientId}
        onAssign={panel.assign}
        isAssigning={isAssigning}
      />
    </div>
  )
}
