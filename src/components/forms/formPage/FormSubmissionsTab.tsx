import { format, isToday } from 'date-fns'
import { CheckCheck, Eye, Inbox, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Avatar } from '@/components/ui/Avatar'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import type { ItemAction } from '@/components/ui/ItemActions'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { VirtualList } from '@/components/ui/VirtualList'
import { VirtualTableBody } from '@/components/ui/VirtualTableBody'
import { useOrg } from '@/hooks/core/useOrg'
import { useDeleteSubmission, useFormSubmissions } from '@/hooks/forms/useFormSubmissions'
import { useMarkSubmissionReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { initialsOf } from '@/lib/base/names'
import type { ListedSubmission } from '@/lib/forms/records'
import { senderName } from '@/lib/forms/submissions'
import { LoadingLines } from './LoadingLines'
import { NoAvatar, ReviewBadge, SubmissionDetailsSheet } from './SubmissionDetailsSheet'

const DAY = 'MMM d, yyyy'
const TIME = 'h:mm a'
const MOMENT = `${DAY} · ${TIME}`

/** All that was submitted for a form, newest first. */
export function FormSubmissionsTab({ formId }: { formId: string }) {
  const query = useFormSubmissions(formId)
  const isPhone = usePhoneLayout()
  const canReview = useOrg().permissions.can_respond_check_ins
  const [openId, setOpenId] = useState<string | null>(null)
  /** The last one opened stays while its sheet slides away. */
  const [lastOpen, setLastOpen] = useState<ListedSubmission>()
  const deleting = useDialog<ListedSubmission>()
  const marking = useMarkSubmissionReviewed()
  const remove = useDeleteSubmission()

  if (query.isPending) return <LoadingLines />
  if (query.isLoadingError) {
    return (
      <Card>
        <LoadFailed what="Submissions" error={query.error} onRetry={query.refetch} busy={query.isFetching} />
      </Card>
    )
  }
  const submissions = query.data
  if (submissions.length === 0) {
    return (
      <Card>
        <EmptyState
          icon={<Inbox />}
          title="No submissions yet"
          description="When someone submits this form, their responses will appear here."
        />
      </Card>
    )
  }

  function view(submission: ListedSubmission) {
    setLastOpen(submission)
    setOpenId(submission.id)
  }
  const actionsFor = (submission: ListedSubmission): ItemAction[] => [
    { label: 'View', icon: <Eye />, tone: 'primary', onClick: () => view(submission) },
    ...(canReview && !submission.reviewed_at
      ? [
          {
            label: isPhone ? 'Mark reviewed' : 'Mark Reviewed',
            icon: <CheckCheck />,
            onClick: () => marking.mutate({ id: submission.id }),
          },
        ]
      : []),
    ...(canReview
      ? [{ label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => deleting.show(submission) }]
      : []),
  ]

  return (
    <>
      {isPhone ? (
        <Card className="overflow-hidden">
          <VirtualList
            items={submissions}
            rowHeight={64}
            label="Submissions"
            getKey={(submission) => submission.id}
            renderItem={(submission) => (
              <PhoneRow submission={submission} onOpen={() => view(submission)} actions={actionsFor(submission)} />
            )}
          />
        </Card>
      ) : (
        <Card className="overflow-hidden">
          <Table className="table-fixed">
            <TableHeader>
              <TableRow>
                <TableHead>Submitted By</TableHead>
                <TableHead className="w-40">Date</TableHead>
                <TableHead className="w-32">Status</TableHead>
                <TableHead className="w-14">
                  <span className="sr-only">Actions</span>
                </TableHead>
              </TableRow>
            </TableHeader>
            <VirtualTableBody
              items={submissions}
              rowHeight={57}
              getKey={(submission) => submission.id}
              renderRow={(submission, { ref, ...rowProps }) => (
                <TableRow ref={ref} {...rowProps} className="cursor-pointer" onClick={() => view(submission)}>
                  <TableCell>
                    <Who submission={submission} />
                  </TableCell>
                  <TableCell>
                    {format(new Date(submission.submitted_at), DAY)}
                    <span className="block text-muted-foreground text-xs">
                      {format(new Date(submission.submitted_at), TIME)}
                    </span>
                  </TableCell>
                  <TableCell>
                    <ReviewBadge submission={submission} />
                  </TableCell>
                  <TableCell className="text-right" onClick={(event) => event.stopPropagation()}>
                    <ActionsMenu itemName={senderName(submission)} actions={actionsFor(submission)} />
                  </TableCell>
                </TableRow>
              )}
            />
          </Table>
        </Card>
      )}

      <SubmissionDetailsSheet
        submission={submissions.find((one) => one.id === openId) ?? lastOpen}
        open={openId !== null}
        onClose={() => setOpenId(null)}
        canReview={canReview}
      />
      <ConfirmDialog
        {...deleting.props}
        title="Delete Submission"
        description="Are you sure you want to delete this submission? This action cannot be undone."
        confirmLabel="Delete"
        destructive
        onConfirm={() => remove.mutate(deleting.subject!.id)}
      />
    </>
  )
}

function Who({ submission }: { submission: ListedSubmission }) {
  const { client, lead_id } = submission
  return (
    <span className="flex min-w-0 items-center gap-3">
      {client ? (
        <Avatar name={client.full_name} initials={initialsOf(client.full_name)} src={client.avatar_url} aria-hidden />
      ) : (
        <NoAvatar />
      )}
      <span className="wrap-anywhere min-w-0">
        {/* The click reaches the row, which opens; the button brings the keyboard. */}
        <button type="button" className="rounded-sm text-left font-medium">
          {senderName(submission)}
        </button>
        {client?.email && <span className="block text-muted-foreground text-xs">{client.email}</span>}
        {!client && lead_id && <span className="block text-muted-foreground text-xs">Lead</span>}
      </span>
    </span>
  )
}

interface PhoneRowProps {
  submission: ListedSubmission
  onOpen: () => void
  actions: ItemAction[]
}

function PhoneRow({ submission, onOpen, actions }: PhoneRowProps) {
  const { client, lead_id, submitted_at } = submission
  const moment = new Date(submitted_at)
  const name = senderName(submission)
  return (
    <div className="flex items-center pr-1">
      <button
        type="button"
        onClick={onOpen}
        className="flex min-h-14 min-w-0 flex-1 items-center gap-3 px-3 py-2 text-left active:bg-accent"
      >
        {client ? (
          <Avatar name={client.full_name} initials={initialsOf(client.full_name)} src={client.avatar_url} aria-hidden />
        ) : (
          <NoAvatar />
        )}
        <span className="wrap-anywhere min-w-0 flex-1">
          <span className="block font-medium">{name}</span>
          <span className="block text-muted-foreground text-xs">
            {format(moment, isToday(moment) ? `MMM d · ${TIME}` : DAY)}
            {!client && lead_id && ' · Lead'}
          </span>
        </span>
        <ReviewBadge submission={submission} />
      </button>
      <ItemActionsMenu itemName={name} subtitle={format(moment, MOMENT)} actions={actions} />
    </div>
  )
}
