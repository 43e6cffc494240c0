/*
 * Lists who a form is assigned to and, with the right permission, offers to assign it to more
 * clients or to remove an assignment. Loaded records pass through rowOf into PeopleList. A row's
 * remove action merely puts its assignment into the dialog state, and the deletion goes out once
 * the dialog is confirmed. Row and dialog take their warning from the same function, so they name
 * the same consequence.
 */
import { format } from 'date-fns'
import { Check, CircleAlert, Clock, Trash2, UserPlus, Users } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { useOrg } from '@/hooks/core/useOrg'
import { useDeleteFormAssignment, useFormAssignments } from '@/hooks/forms/useFormAssignments'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { fromIsoDate } from '@/lib/base/dates'
import { lookUp } from '@/lib/base/objects'
import type { FormAssignment } from '@/lib/forms/records'
import { ListOnItsWay } from './ListOnItsWay'
import { PeopleList, type PersonRow } from './PeopleList'

/**
 * Keyed by the status an assignment carries. The const assertion keeps the variants as literal
 * types, which a plain object would widen to string.
 */
const ASSIGNMENT_STATUS_BADGES = {
  pending: { label: 'Pending', variant: 'secondary', Icon: Clock },
  submitted: { label: 'Submitted', variant: 'outline', Icon: Check },
  overdue: { label: 'Overdue', variant: 'destructive', Icon: CircleAlert },
} as const

/**
 * The category is tested first, so one_off matters for check-ins alone. An assignment without its
 * form gets the first sentence too, because undefined is not "check_in".
 */
function whatEnds({ form, one_off }: FormAssignment): string {
  if (form?.category !== 'check_in') return 'The client will no longer see this form in their pending tasks.'
  if (one_off) return 'Only this single check-in is called off.'
  return "The client's repeated check-ins end, but not single ones."
}

/** The clients who owe a form. */
export function FormAssignmentsTab({ formId, onAssign }: { formId: string; onAssign: () => void }) {
  const query = useFormAssignments(formId)
  const isPhone = usePhoneLayout()
  // One permission governs both directions: without it the assign button is missing and the rows
  // have no actions.
  const canAssign = useOrg().permissions.can_respond_check_ins
  // Holds the assignment that is being asked about. The dialog is rendered without one as well,
  // which is why its title and description have fallbacks for a missing subject.
  const removing = useDialog<FormAssignment>()
  const remove = useDeleteFormAssignment()

  // An empty array is truthy and passes, so a form without assignments reaches the empty state
  // below instead of this placeholder.
  if (!query.data) return <ListOnItsWay what="Assignments" query={query} />

  function rowOf(assignment: FormAssignment): PersonRow {
    const { id, client, due_date } = assignment
    // Keeps the first ten characters, the YYYY-MM-DD part, so a time behind the date never reaches
    // the parser. A missing date stays falsy and leads to "No due date" in both places that use
    // it.
    const day = due_date && format(fromIsoDate(due_date.slice(0, 10)), 'MMM d, yyyy')
    const dueLine = day ? `Due ${day}` : 'No due date'
    const removal = {
      label: 'Remove',
      sublabel: whatEnds(assignment),
      icon: <Trash2 />,
      destructive: true,
      onClick: () => removing.show(assignment),
    }
    return {
      id,
      client,
      name: client?.full_name || 'Unknown client',
      detail: client?.email,
      phoneDetail: dueLine,
      date: day || 'No due date',
      status: <StatusBadge status={assignment.status} />,
      actions: canAssign ? [removal] : [],
      actionsFor: dueLine,
    }
  }

  // Shared by the button on top and the empty state, so their wording and effect stay the same. On
  // a phone the empty state goes without it, which leaves the button on top as the one way to
  // assign.
  const assign = { label: 'Assign to Clients', onClick: onAssign }
  return (
    <div className="flex flex-col gap-3">
      {canAssign && (
        <Button onClick={assign.onClick} className="self-end phone:w-full">
          <UserPlus />
          {assign.label}
        </Button>
      )}
      {query.data.length === 0 ? (
        <Card>
          <EmptyState
            icon={<Users />}
            title="No assignments yet"
            description="Assign this form to specific clients to track who needs to complete it."
            action={canAssign && !isPhone ? assign : undefined}
          />
        </Card>
      ) : (
        <PeopleList label="Assignments" personTitle="Client" dateTitle="Due Date" items={query.data} rowOf={rowOf} />
      )}
      <ConfirmDialog
        {...removing.props}
        title={`Remove Assignment of ${removing.subject?.client?.full_name ?? 'this client'}`}
        description={`Are you sure you want to remove this assignment? ${removing.subject ? whatEnds(removing.subject) : ''} Answers stay.`}
        confirmLabel="Remove"
        destructive
        onConfirm={() => remove.mutate(removing.subject!.id)}
      />
    </div>
  )
}

/**
 * A status without an entry in the table gives no badge, so an unfamiliar value leaves its place
 * empty instead of breaking the row.
 */
function StatusBadge({ status }: Pick<FormAssignment, 'status'>) {
  const badge = lookUp(ASSIGNMENT_STATUS_BADGES, status)
  if (!badge) return null
  return (
    <Badge variant={badge.variant}>
      <badge.Icon aria-hidden />
      {badge.label}
    </Badge>
  )
}
