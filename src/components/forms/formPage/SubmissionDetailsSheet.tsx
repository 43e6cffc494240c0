/*
 * Shows one submission in a side sheet: sender, time, review status, answers and, where recorded,
 * the source of a lead. It starts from the entry the list already has and fetches the full record
 * while open, so the head of the sheet is there at once and only the answers wait. Once the full
 * record has arrived, it replaces the list's entry throughout. The badge is also used by the list,
 * so both show the status alike.
 */
import { format } from 'date-fns'
import { Check } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Sheet, SheetContent, SheetHeader, SheetTitle } from '@/components/ui/Sheet'
import { Skeleton } from '@/components/ui/Skeleton'
import { useFormSubmissionDetail } from '@/hooks/forms/useCheckInReply'
import { useMarkSubmissionReviewed } from '@/hooks/forms/useMarkSubmissionReviewed'
import type { DialogProps } from '@/hooks/useDialog'
import { isMediaQuestion } from '@/lib/forms/answers'
import type { FormSubmission, ListedSubmission } from '@/lib/forms/records'
import { answerAsText, senderName, shownAnswers } from '@/lib/forms/submissions'
import { AnswerValue } from '../AnswerValue'
import { type OpenPhotos, PhotoViewer } from '../PhotoViewer'
import { Person } from './PeopleList'

interface SubmissionDetailsSheetProps extends DialogProps {
  /** As the list has it; the answers are read when it opens. */
  submission: ListedSubmission | null | undefined
  /**
   * Hides the button for marking as reviewed; the status itself is shown regardless.
   */
  canReview: boolean
}

/** Everything that came with one submission. */
export function SubmissionDetailsSheet({ submission, canReview, ...sheet }: SubmissionDetailsSheetProps) {
  // A closed sheet passes null in place of an id, so the answers are tied to the sheet being open.
  const detail = useFormSubmissionDetail(sheet.open ? submission?.id : null)
  const marking = useMarkSubmissionReviewed()
  // `submission` may be missing while nothing has been chosen. The hooks above have to run even
  // then.
  if (!submission) return null
  // The list's entry stands in until the full record is there. From then on the status shown is
  // that of the record, so the button to mark it goes away once the record has its `reviewed_at`.
  const shown = detail.data ?? submission
  const moment = new Date(shown.submitted_at)

  // For the answers, data comes before the error: after a failed refetch those already loaded
  // stay, and the message with a retry appears only if the first load failed.
  return (
    <Sheet {...sheet}>
      <SheetContent aria-describedby={undefined} className="w-full sm:max-w-lg">
        <SheetHeader>
          <SheetTitle>Submission Details</SheetTitle>
        </SheetHeader>
        <div className="flex flex-col gap-5">
          <Part title="Submitted By">
            <Person row={{ name: senderName(shown), client: shown.client }} detail={shown.client?.email} />
          </Part>
          <Part title="Submitted">
            <p>{format(moment, 'PPP')}</p>
            <p className="text-muted-foreground text-xs">{format(moment, 'h:mm a')}</p>
          </Part>
          <Part title="Status">
            <div className="flex flex-wrap items-center gap-2">
              <ReviewBadge submission={shown} />
              {!shown.reviewed_at && canReview && (
                <Button
                  variant="outline"
                  size="sm"
                  busy={marking.isPending}
                  onClick={() => marking.mutate({ id: submission.id })}
                >
                  Mark Reviewed
                </Button>
              )}
            </div>
          </Part>
          <Part title="Responses">
            {detail.data ? (
              <Responses submission={detail.data} />
            ) : detail.isLoadingError ? (
              <LoadFailed inline what="The responses" onRetry={detail.refetch} busy={detail.isFetching} />
            ) : (
              <Skeleton className="h-40" />
            )}
          </Part>
          <TrackingData metadata={shown.metadata_json} />
        </div>
      </SheetContent>
    </Sheet>
  )
}

const Part = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <h3 className="mb-1.5 text-muted-foreground text-xs">{title}</h3>
    {children}
  </section>
)

/**
 * `reviewed_at` alone decides, and asking for just this field lets entries of the list and full
 * records both be passed.
 */
export const ReviewBadge = ({ submission }: { submission: Pick<FormSubmission, 'reviewed_at'> }) =>
  submission.reviewed_at ? (
    <Badge variant="outline">
      <Check aria-hidden />
      Reviewed
    </Badge>
  ) : (
    <Badge variant="secondary">Pending</Badge>
  )

/**
 * Needs the full record, so the sheet mounts it only when that has arrived.
 */
function Responses({ submission }: { submission: FormSubmission }) {
  // Null while no photo is open. Otherwise it holds all photos of one answer and the index of the
  // one tapped, and the viewer changes it through the same setter.
  const [photos, setPhotos] = useState<OpenPhotos | null>(null)
  const answers = shownAnswers(submission)
  if (answers.length === 0) return <p className="text-muted-foreground">No responses recorded</p>
  // Only media questions get their own display. An answer without a known question falls through
  // to plain text, where `whitespace-pre-line` keeps the line breaks that were typed.
  return (
    <>
      <dl className="flex flex-col gap-3">
        {answers.map(({ id, label, answer, question }) => (
          <div key={id}>
            <dt className="wrap-anywhere font-medium text-dense">{label}</dt>
            <dd className="wrap-anywhere mt-0.5 whitespace-pre-line">
              {question && isMediaQuestion(question) ? (
                <AnswerValue
                  question={question}
                  answer={answer}
                  onOpenPhoto={(urls, index) => setPhotos({ urls, index })}
                />
              ) : (
                answerAsText({ answer, question })
              )}
            </dd>
          </div>
        ))}
      </dl>
      <PhotoViewer photos={photos} onChange={setPhotos} />
    </>
  )
}

/**
 * Pairs of label and metadata key, in the order shown. `as const` keeps the keys as literal types,
 * so they can be used to index the metadata.
 */
const TRACKED = [
  ['Source', 'utm_source'],
  ['Medium', 'utm_medium'],
  ['Campaign', 'utm_campaign'],
] as const

/** Where a lead came from. Check-ins have other metadata, which says nothing here. */
function TrackingData({ metadata }: { metadata: FormSubmission['metadata_json'] }) {
  // Drops keys that are missing or empty: a source of "news" without medium and campaign gives the
  // single line "Source: news". Metadata that is null gives no lines.
  const lines = TRACKED.filter(([, key]) => metadata?.[key])
  // Without this the heading would stand over nothing.
  if (lines.length === 0) return null
  return (
    <Part title="Tracking Data">
      {lines.map(([label, key]) => (
        <p key={key} className="wrap-anywhere">
          {label}: {String(metadata?.[key])}
        </p>
      ))}
    </Part>
  )
}
