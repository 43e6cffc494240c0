import { format } from 'date-fns'
import { Check, CircleAlert, Clock, Trash2, UserPlus, Users } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import { type ItemAction, ItemActionsMenu } from '@/components/ui/ItemActions'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { VirtualList } from '@/components/ui/VirtualList'
import { VirtualTableBody } from '@/components/ui/VirtualTableBody'
import { useOrg } from '@/hooks/core/useOrg'
import { useDeleteFormAssignment, useFormAssignments } from '@/hooks/forms/useFormAssignments'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { fromIsoDate } from '@/lib/base/dates'
import { initialsOf } from '@/lib/base/names'
import { lookUp } from '@/lib/base/objects'
import type { FormAssignment } from '@/lib/forms/records'
import { AssignFormModal } from '../AssignFormModal'
import { LoadingLines } from './LoadingLines'
import { NoAvatar } from './SubmissionDetailsSheet'

const ASSIGNMENT_STATUS_BADGES = {
  pending: { label: 'Pending', variant: 'secondary', Icon: Clock },
  submitted: { label: 'Submitted', variant: 'outline', Icon: Check },
  overdue: { label: 'Overdue', variant: 'destructive', Icon: CircleAlert },
} as const

const dayOf = ({ due_date }: FormAssignment) => due_date && format(fromIsoDate(due_date.slice(0, 10)), 'MMM d, yyyy')
const dueLine = (assignment: FormAssignment) => {
  const day = dayOf(assignment)
  return day ? `Due ${day}` : 'No due date'
}
const nameOf = ({ client }: FormAssignment) => client?.full_name || 'Unknown client'

/** The clients who owe a form. */
export function FormAssignmentsTab({ formId }: { formId: string }) {
  const query = useFormAssignments(formId)
  const isPhone = usePhoneLayout()
  const canAssign = useOrg().permissions.can_respond_check_ins
  const assigning = useDialog()
  const removing = useDialog<FormAssignment>()
  const remove = useDeleteFormAssignment()

  if (query.isPending) return <LoadingLines />
  if (query.isLoadingError) {
    return (
      <Card>
        <LoadFailed what="Assignments" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
      </Card>
    )
  }
  const assignments = query.data
  const actionsFor = (assignment: FormAssignment): ItemAction[] =>
    canAssign
      ? [
          {
            label: 'Remove',
            sublabel: 'The client no longer sees this form in their tasks',
            icon: <Trash2 />,
            destructive: true,
            onClick: () => removing.show(assignment),
          },
        ]
      : []

  return (
    <div className="flex flex-col gap-3">
      {canAssign && (
        <Button onClick={() => assigning.show()} className="self-end phone:w-full">
          <UserPlus />
          Assign to Clients
        </Button>
      )}
      {assignments.length === 0 ? (
        <Card>
          <EmptyState
            icon={<Users />}
            title="No assignments yet"
            description="Assign this form to specific clients to track who needs to complete it."
            action={canAssign && !isPhone ? { label: 'Assign to Clients', onClick: () => assigning.show() } : undefined}
          />
        </Card>
      ) : isPhone ? (
        <Card className="overflow-hidden">
          <VirtualList
            items={assignments}
            rowHeight={60}
            label="Assignments"
            getKey={(assignment) => assignment.id}
            renderItem={(assignment) => (
              <div className="flex min-h-14 items-center gap-2 py-2 pr-1 pl-3">
                <Who assignment={assignment} detail={dueLine(assignment)} />
                <StatusBadge status={assignment.status} />
                <ItemActionsMenu
                  itemName={nameOf(assignment)}
                  subtitle={dueLine(assignment)}
                  actions={actionsFor(assignment)}
                />
              </div>
            )}
          />
        </Card>
      ) : (
        <Card className="overflow-hidden">
          <Table className="table-fixed">
            <TableHeader>
              <TableRow>
                <TableHead>Client</TableHead>
                <TableHead className="w-40">Due Date</TableHead>
                <TableHead className="w-32">Status</TableHead>
                <TableHead className="w-14">
                  <span className="sr-only">Actions</span>
                </TableHead>
              </TableRow>
            </TableHeader>
            <VirtualTableBody
              items={assignments}
              rowHeight={57}
              getKey={(assignment) => assignment.id}
              renderRow={(assignment, { ref, ...rowProps }) => (
                <TableRow ref={ref} {...rowProps}>
                  <TableCell>
                    <Who assignment={assignment} detail={assignment.client?.email} />
                  </TableCell>
                  <TableCell>{dayOf(assignment) || 'No due date'}</TableCell>
                  <TableCell>
                    <StatusBadge status={assignment.status} />
                  </TableCell>
                  <TableCell className="text-right">
                    <ActionsMenu itemName={nameOf(assignment)} actions={actionsFor(assignment)} />
                  </TableCell>
                </TableRow>
              )}
            />
          </Table>
        </Card>
      )}
      <AssignFormModal {...assigning.props} formId={formId} />
      <ConfirmDialog
        {...removing.props}
        title="Remove Assignment"
        description="Are you sure you want to remove this assignment? The client will no longer see this form in their pending tasks."
        confirmLabel="Remove"
        destructive
        onConfirm={() => remove.mutate(removing.subject!.id)}
      />
    </div>
  )
}

function Who({ assignment, detail }: { assignment: FormAssignment; detail?: string | null }) {
  const { client } = assignment
  return (
    <span className="flex min-w-0 flex-1 items-center gap-3">
      {client ? (
        <Avatar name={client.full_name} initials={initialsOf(client.full_name)} src={client.avatar_url} aria-hidden />
      ) : (
        <NoAvatar />
      )}
      <span className="wrap-anywhere min-w-0">
        <span className={client ? 'block font-medium' : 'block text-muted-foreground'}>{nameOf(assignment)}</span>
        {detail && <span className="block text-muted-foreground text-xs">{detail}</span>}
      </span>
    </span>
  )
}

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
