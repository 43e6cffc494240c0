/*
 * Lists a client's submitted forms and opens the answers of the one that is picked. Each
 * submission is first turned into an item with its formatted date and open handler, so the desk
 * and phone rows differ only in markup. A single dialog serves all rows, with the picked
 * submission as its subject, and its code is imported on demand.
 */
import { format } from 'date-fns'
import { ChevronRight, ClipboardList } from 'lucide-react'
import { Suspense, startTransition } from 'react'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { MobileList, MobileListRow } from '@/components/ui/phone/MobileList'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { ToneIcon } from '@/components/ui/ToneIcon'
import { useClientFormSubmissions } from '@/hooks/client/useClientCheckIns'
import { useClientClock } from '@/hooks/goals/useClientToday'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import { answeredCount } from '@/lib/client/answeredCount'
import type { FormSubmission } from '@/lib/forms/records'

const SubmissionAnswersDialog = preloadable(
  async () => (await import('@/components/forms/SubmissionAnswersDialog')).SubmissionAnswersDialog,
)

/**
 * Keyed by the raw category with its underscore. A category missing here gets the 'neutral' badge
 * where it is looked up.
 */
const CATEGORY_TONES: Record<string, BadgeVariant> = {
  intake: 'info',
  assessment: 'success',
  feedback: 'warning',
  post_workout: 'warning',
  lead_capture: 'primary',
}

/** The forms that a client has sent, other than check-ins. */
export function FormSubmissionsList({ clientId }: { clientId: string }) {
  const isPhone = usePhoneLayout()
  const submissions = useClientFormSubmissions(clientId)
  const answers = useDialog<FormSubmission>()
  const clock = useClientClock(clientId)

  // The early returns come after all hooks, since React needs the same hooks in the same order on
  // every render. A new hook belongs above this line.
  if (submissions.isLoading) return <Spinner label="Loading" className="mx-auto my-4 text-muted-foreground" />
  if (submissions.isLoadingError) {
    return <LoadFailed inline what="The forms" error={submissions.error} onRetry={submissions.refetch} />
  }
  // The date is formatted from what the client's clock makes of the timestamp, not from the raw
  // value.
  const items = (submissions.data ?? []).map((submission) => ({
    submission,
    sentOn: format(clock(submission.submitted_at), 'MMM d, yyyy'),
    // A transition lets the list stay on screen while the dialog's code loads for the first time.
    onOpen: () => startTransition(() => answers.show(submission)),
  }))
  if (items.length === 0) {
    return (
      <div className="flex flex-col items-center gap-1 py-4 text-muted-foreground text-sm">
        <ClipboardList className="size-5" aria-hidden="true" />
        No form submissions yet
      </div>
    )
  }
  // The dialog is rendered only after a first opening, so merely viewing the list doesn't mount
  // it.
  return (
    <>
      {isPhone ? (
        <MobileList>
          {items.map((item) => (
            <PhoneRow key={item.submission.id} {...item} />
          ))}
        </MobileList>
      ) : (
        <ul>
          {items.map((item) => (
            <DeskRow key={item.submission.id} {...item} />
          ))}
        </ul>
      )}
      <Suspense>
        {answers.wasOpened && <SubmissionAnswersDialog {...answers.props} submission={answers.subject} />}
      </Suspense>
    </>
  )
}

interface RowProps {
  submission: FormSubmission
  sentOn: string
  onOpen: () => void
}

/**
 * The || also catches an empty name, which ?? would let through as a blank label.
 */
const formName = ({ form }: FormSubmission) => form?.name || 'Unknown Form'
/**
 * Replaces the first underscore only, which is enough for 'post_workout' to read "post workout".
 * Without a form or category the result is undefined.
 */
const categoryText = ({ form }: FormSubmission) => form?.category?.replace('_', ' ')

/**
 * A null count means that there is nothing to say, and null renders as nothing. A count of 0 is
 * still turned into text.
 */
function answersText(submission: FormSubmission) {
  const count = answeredCount(submission)
  return count === null ? null : pluralize(count, 'answer')
}

/**
 * The badge shows the readable category but takes its colour from the raw one, because the tones
 * are keyed with underscores. Without a category there is no badge.
 */
function DeskRow({ submission, sentOn, onOpen }: RowProps) {
  const category = categoryText(submission)
  return (
    <li>
      <button
        type="button"
        onClick={onOpen}
        className="flex min-h-10 w-full items-center gap-2 rounded-control px-2 text-left text-dense hover:bg-accent/40 touch:min-h-11"
      >
        <span className="wrap-anywhere min-w-0 font-medium">{formName(submission)}</span>
        {category && <Badge variant={CATEGORY_TONES[submission.form?.category ?? ''] ?? 'neutral'}>{category}</Badge>}
        <span className="ml-auto shrink-0 text-muted-foreground text-xs">{answersText(submission)}</span>
        <span className="shrink-0 text-muted-foreground text-xs">{sentOn}</span>
        <ChevronRight className="size-4 shrink-0 text-muted-foreground" aria-hidden="true" />
      </button>
    </li>
  )
}

/**
 * Puts the details that the desk spreads over columns into one line. Missing parts are filtered
 * out before joining, so a form with no category and no answer count shows just "Mar 5, 2024",
 * without stray dots.
 */
const PhoneRow = ({ submission, sentOn, onOpen }: RowProps) => (
  <MobileListRow
    icon={
      <ToneIcon tone="checkin" shape="circle">
        <ClipboardList />
      </ToneIcon>
    }
    label={formName(submission)}
    sublabel={[categoryText(submission), sentOn, answersText(submission)].filter(Boolean).join(' · ')}
    onClick={onOpen}
  />
)
