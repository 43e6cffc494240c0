/*
 * Chooses which dialog opens for a scheduled check-in. A completed activity with a submission id
 * leads to the submitted answers; otherwise, or when that submission can't be loaded, the form is
 * fetched and shown as a preview. The form query therefore waits for the outcome of the submission
 * query. What remains ends in a small frame with a notice or a retry.
 */
import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { LoadingDialog } from '@/components/ui/LoadingDialog'
import { PreviewFrameDialog } from '@/components/ui/PreviewFrameDialog'
import { formatLongDate } from '@/lib/base/dayLabel'
import type { ScheduledActivity } from '@/lib/client-training/activities/records'
import { isNotFound } from '@/lib/core/apiError'
import { formQuery, submissionQuery } from '@/lib/forms/cache'
import { normalizeFormStructure } from '@/lib/forms/structure'
import { FormPreview } from './FormPreview'
import { SubmissionAnswersDialog } from './SubmissionAnswersDialog'

interface Props {
  activity: ScheduledActivity
  onClose: () => void
}

/** A check-in of the calendar: its answers once it was sent, until then its questions. */
export function CheckInActivityPreview({ activity, onClose }: Props) {
  const config = (activity.config_json ?? {}) as { form_id?: string; form_name?: string; submission_id?: string }
  const submissionId = activity.status === 'completed' ? config.submission_id : undefined
  const submission = useQuery({ ...submissionQuery(submissionId ?? ''), retry: false })
  // isLoadingError means that the first load failed. A failed refetch keeps the earlier data, so
  // it does not bring in the form.
  const needsForm = !submissionId || submission.isLoadingError
  const form = useQuery({
    ...formQuery(config.form_id ?? ''),
    enabled: needsForm && Boolean(config.form_id),
    retry: false,
  })
  const dialog = { open: true, onOpenChange: onClose }

  if (submissionId && submission.data) return <SubmissionAnswersDialog {...dialog} submission={submission.data} />
  if (submission.isLoading || form.isLoading) return <LoadingDialog title="Check-in" onClose={onClose} />
  // No orgId is passed on, so this preview has no client to choose.
  if (form.data) {
    const { name, description, fields_json } = form.data
    return (
      <FormPreview {...dialog} formName={name} formDescription={description} {...normalizeFormStructure(fields_json)} />
    )
  }
  // Reached without form data. Only an error other than not-found offers a retry, because asking
  // again would not bring back a deleted form.
  return (
    <PreviewFrameDialog
      title={config.form_name || 'Form'}
      subtitle={formatLongDate(activity.scheduled_date)}
      icon={<FileText />}
      onClose={onClose}
    >
      {form.isError && !isNotFound(form.error) ? (
        <LoadFailed inline what="The form" onRetry={form.refetch} busy={form.isFetching} />
      ) : (
        'This form no longer exists, so there is nothing to preview.'
      )}
    </PreviewFrameDialog>
  )
}
