/*
 * Lists what was submitted for one form and lets a submission be opened, marked as reviewed or
 * deleted. One query feeds the rows, while two dialogs each hold the submission they are about,
 * one for the details and one for the question before deleting. An id in the address opens the
 * details as soon as the list has it. Opening the question starts a second query for what would be
 * lost along with the submission; its answer is shown there and sent with the deletion.
 */
import { format, isToday } from 'date-fns'
import { CheckCheck, Eye, Inbox, Trash2 } from 'lucide-react'
import { useEffect } from 'react'
import { useSearchParams } from 'react-router'
import { Card } from '@/components/ui/Card'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { EmptyState } from '@/components/ui/EmptyState'
import type { ItemAction } from '@/components/ui/ItemActions'
import { useOrg } from '@/hooks/core/useOrg'
import { useDeleteSubmission, useFormSubmissions, useGoesAlong } from '@/hooks/forms/useFormSubmissions'
import { useMarkSubmissionReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { GoesAlong, ListedSubmission } from '@/lib/forms/records'
import { senderName } from '@/lib/forms/submissions'
import { ListOnItsWay } from './ListOnItsWay'
import { PeopleList, type PersonRow } from './PeopleList'
import { ReviewBadge, SubmissionDetailsSheet } from './SubmissionDetailsSheet'

const DAY = 'MMM d, yyyy'
const TIME = 'h:mm a'

/** All that was submitted for a form, newest first. */
export function FormSubmissionsTab({ formId }: { formId: string }) {
  const query = useFormSubmissions(formId)
  const isPhone = usePhoneLayout()
  // Without this right a row offers nothing but View, and the details sheet has no button to mark
  // it.
  const canReview = useOrg().permissions.can_respond_check_ins
  const details = useDialog<ListedSubmission>()
  const deleting = useDialog<ListedSubmission>()
  const marking = useMarkSubmissionReviewed()
  const remove = useDeleteSubmission()
  // The id is passed only while the question is open, so the list does not ask this for
  // submissions nobody is about to delete.
  const goesAlong = useGoesAlong(deleting.props.open ? deleting.subject?.id : undefined)

  // A mail or a notice leads to one submission: it opens once.
  const [params, setParams] = useSearchParams()
  // Until the list has arrived nothing is found and the parameter stays in the address. An id that
  // is not in the list opens nothing and stays there too.
  const linked = query.data?.find(({ id }) => id === params.get('submission'))
  // Taken out of the dialog so that the effect depends on this function and not on the whole
  // `details` object.
  const { show } = details
  useEffect(() => {
    if (!linked) return
    // The parameter has to go once the sheet is shown: otherwise a refetch that brings a new
    // object for this submission would run the effect again and reopen a closed sheet. Replacing
    // the history entry keeps Back from returning to the link.
    show(linked)
    setParams(
      (before) => {
        // Other parameters in the address are kept.
        before.delete('submission')
        return before
      },
      { replace: true },
    )
  }, [linked, show, setParams])

  // These returns stay below the hooks, which React needs in the same order on each render. Data
  // is checked before errors, so a list already loaded remains when a later fetch fails.
  if (!query.data) return <ListOnItsWay what="Submissions" query={query} />
  if (query.data.length === 0) {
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

  function actionsFor(submission: ListedSubmission): ItemAction[] {
    const view: ItemAction = { label: 'View', icon: <Eye />, tone: 'primary', onClick: () => details.show(submission) }
    if (!canReview) return [view]
    // Offered only while `reviewed_at` is empty, see the list below.
    const mark = {
      label: isPhone ? 'Mark reviewed' : 'Mark Reviewed',
      icon: <CheckCheck />,
      onClick: () => marking.mutate({ id: submission.id }),
    }
    return [
      view,
      ...(submission.reviewed_at ? [] : [mark]),
      { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => deleting.show(submission) },
    ]
  }

  function rowOf(submission: ListedSubmission): PersonRow {
    const { id, client, lead_id } = submission
    // On a phone a submission of today shows its time, as in "Mar 4 · 9:05 AM", and an older one
    // its year, as in "Mar 4, 2025".
    const moment = new Date(submission.submitted_at)
    // A client wins over a lead: with both set, the row shows the client's email and no "Lead".
    const isLead = !client && Boolean(lead_id)
    return {
      id,
      client,
      name: senderName(submission),
      detail: isLead ? 'Lead' : client?.email,
      phoneDetail: `${format(moment, isToday(moment) ? `MMM d · ${TIME}` : DAY)}${isLead ? ' · Lead' : ''}`,
      date: (
        <>
          {format(moment, DAY)}
          <span className="block text-muted-foreground text-xs">{format(moment, TIME)}</span>
        </>
      ),
      status: <ReviewBadge submission={submission} />,
      actions: actionsFor(submission),
      actionsFor: format(moment, `${DAY} · ${TIME}`),
    }
  }

  // Confirming sends the answer about what goes along as `seen`; it is undefined if that answer
  // has not arrived yet.
  return (
    <>
      <PeopleList
        label="Submissions"
        personTitle="Submitted By"
        dateTitle="Date"
        items={query.data}
        rowOf={rowOf}
        onOpen={details.show}
      />
      <SubmissionDetailsSheet {...details.props} submission={details.subject} canReview={canReview} />
      <ConfirmDialog
        {...deleting.props}
        title={`Delete Submission of ${deleting.subject?.client?.full_name ?? 'this client'}`}
        description="Are you sure you want to delete this submission? This action cannot be undone."
        confirmLabel="Delete"
        destructive
        onConfirm={() => remove.mutateAsync({ ...deleting.subject!, seen: goesAlong.data })}
      >
        <GoingAlong goesAlong={goesAlong.data} />
      </ConfirmDialog>
    </>
  )
}

function GoingAlong({ goesAlong }: { goesAlong: GoesAlong | undefined }) {
  // The defaults cover the time before the answer is there, when nothing is shown.
  const { values = [], replies_by = [] } = goesAlong ?? {}
  // Replies without a writer's name still count, but add no name: one named Olga and one nameless
  // give "the reply by Olga", a single nameless one just "the reply".
  const writers = replies_by.filter(Boolean).join(', ')
  if (values.length + replies_by.length === 0) return null
  return (
    <div className="text-sm">
      <p>This goes along:</p>
      <ul className="mt-1 list-disc pl-5">
        {replies_by.length > 0 && <li>the reply{writers && ` by ${writers}`} that has not been sent</li>}
        {values.length > 0 && <li>the values recorded from it: {values.join(', ')}</li>}
      </ul>
    </div>
  )
}
