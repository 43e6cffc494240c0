/*
 * Shows one of a client's training programs and remembers which one that is. What
 * useClientPrograms returns decides what is drawn: a spinner while the plans or the week start are
 * awaited, an error card when there are no plans to show, an empty state for an empty list, or the
 * program view. Both dialogs stay mounted beside these, so the empty state and the program view
 * open the same pair, and what the dialogs report back goes into the same choice as a switch made
 * in the view.
 */
import { Dumbbell, Library, Plus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { ViewOnlyNote } from '@/components/ui/editing/ViewOnlyNote'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Spinner } from '@/components/ui/Spinner'
import { useClientPrograms } from '@/hooks/client-training/useClientPrograms'
import { useDialog } from '@/hooks/useDialog'
import { besideNote } from '@/lib/client-training/planLabels'
import { planToShow } from '@/lib/client-training/plans'
import { AssignProgramDialog } from './dialogs/AssignProgramDialog'
import { CreateCustomDialog } from './dialogs/CreateCustomDialog'
import { ClientProgramView } from './program/ClientProgramView'

export interface ClientTrainingTabProps {
  clientId: string
  orgId: string
}

/** The client's training programs: one of them to edit, and the ways to another. */
export function ClientTrainingTab({ clientId, orgId }: ClientTrainingTabProps) {
  const { query, plans, today, weekStartsOn, isWeekKnown } = useClientPrograms(clientId, orgId)
  // Null until a program is picked, assigned or created, or until the render below settles on an
  // active one. That last step sets state during render, which React allows for a component's own
  // state; the null check ends it, as the next pass already finds an id.
  const [chosenId, choose] = useState<string | null>(null)
  /** By plan, the weekdays picked for an empty program: they are offered when its calendar is filled. */
  const [pickedDays, setPickedDays] = useState<Record<string, number[]>>({})
  const assigning = useDialog()
  const creating = useDialog()

  // An id that is not among the plans, such as a new program's before the list holds it, falls
  // back to planToShow instead of leaving the tab blank.
  const onView = plans && (plans.find(({ id }) => id === chosenId) ?? planToShow(plans))
  // The choice is made among plans, but the view edits the record of the same id from query.data,
  // so it is drawn only when both have it.
  const plan = query.data?.find(({ id }) => id === onView?.id)
  // It stays on view when another one becomes the main program.
  if (onView?.status === 'active' && chosenId === null) choose(onView.id)

  // With plans at hand, a query error brings up no error card in place of the program. The key on
  // the plan's id remounts the view for another program, so local state of the last one does not
  // carry over.
  return (
    <>
      <ViewOnlyNote right="can_edit_training" className="mb-3" />
      {!(plans && isWeekKnown) && !query.isError && (
        <div className="flex justify-center py-24">
          <Spinner label="Loading programs" className="size-6" />
        </div>
      )}
      {!plans && query.isError && (
        <Card>
          <LoadFailed
            what="The training programs"
            error={query.error}
            onRetry={query.refetch}
            busy={query.isFetching}
          />
        </Card>
      )}
      {plans?.length === 0 && (
        <>
          <h2 className="font-semibold text-subtitle">Training Programs</h2>
          <p className="mb-3 text-muted-foreground text-sm">Manage this client's training programs</p>
          <Card>
            <EmptyState
              icon={<Dumbbell />}
              title="No training programs"
              description="Assign a program template or create a custom program for this client."
            >
              <div className="mt-2 flex flex-wrap justify-center gap-2">
                <Button variant="outline" onClick={() => assigning.show()}>
                  <Library />
                  Assign Program
                </Button>
                <Button onClick={() => creating.show()}>
                  <Plus />
                  Create Custom
                </Button>
              </div>
            </EmptyState>
          </Card>
        </>
      )}
      {plans && plan && isWeekKnown && (
        <ClientProgramView
          key={plan.id}
          plan={plan}
          plans={plans}
          today={today}
          weekStartsOn={weekStartsOn}
          onSwitchPlan={choose}
          onAssign={assigning.show}
          onCreateCustom={creating.show}
          daysHint={pickedDays[plan.id]}
        />
      )}
      <AssignProgramDialog
        {...assigning.props}
        clientId={clientId}
        orgId={orgId}
        beside={besideNote(plans ?? [], today, weekStartsOn)}
        onAssigned={choose}
      />
      <CreateCustomDialog
        {...creating.props}
        clientId={clientId}
        orgId={orgId}
        today={today}
        startNote={(day) => besideNote(plans ?? [], day, weekStartsOn)}
        onCreated={(id, days) => {
          // Merged into the last record so that days picked for other programs stay: with { a: [2]
          // }, creating b with days 1 and 3 gives { a: [2], b: [1, 3] }. A program created without
          // days gets no entry, and its daysHint is undefined.
          if (days) setPickedDays((last) => ({ ...last, [id]: days }))
          choose(id)
        }}
      />
    </>
  )
}
