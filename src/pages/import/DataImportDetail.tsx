/*
 * Shows one import by the id in the URL and picks the view that fits its status: progress,
 * failure, cancellation, review or result. The page component loads the job and owns a ref for the
 * review that was left; the inner view holds the mutations and is keyed by status, so it starts
 * afresh whenever the status changes. The ref sits above that key, and so outlives a review that
 * is unmounted while the server reads the file again.
 */
import { Ban } from 'lucide-react'
import { type RefObject, useRef } from 'react'
import { Link, useParams } from 'react-router'
import { ImportResultCard } from '@/components/import/ImportResultCard'
import { ImportStatusBadge } from '@/components/import/ImportStatusBadge'
import { ImportStepper } from '@/components/import/ImportStepper'
import { ImportMappingReview } from '@/components/import/review/ImportMappingReview'
import { AlertBox } from '@/components/ui/AlertBox'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageHeader } from '@/components/ui/PageHeader'
import { Spinner } from '@/components/ui/Spinner'
import { useOrgOfRecord } from '@/hooks/core/useOrgSwitch'
import {
  useCancelImport,
  useConfirmImport,
  useImport,
  useRetryImportAnalysis,
  useUndoImport,
} from '@/hooks/import/useImports'
import type { LeftReview } from '@/lib/import/jobs/mapping'
import { type ImportJob, isImportRunning } from '@/lib/import/jobs/records'

/** One import, from the upload to what it wrote. */
export default function DataImportDetail() {
  // The route parameter may be undefined by its type; the default keeps id a string for useImport.
  const { id = '' } = useParams()
  const { data: job, isPending, error, refetch, isFetching } = useImport(id)
  // Must stay in this component: ImportView is remounted at every change of status, and a ref
  // created there would be lost between two reviews of the same import.
  const left = useRef<LeftReview>(null)
  // Hooks have to run in the same order on every render, so this stands before the early returns
  // and receives undefined until the job has arrived.
  useOrgOfRecord(job?.org_id)
  if (isPending) return <Spinner className="mx-auto mt-24 size-7" />
  // Tests the job and not the error, so a failed refetch leaves a job that is already loaded on
  // screen.
  if (!job) return <LoadFailed what="This import" error={error} onRetry={refetch} busy={isFetching} />
  return (
    <div className="flex flex-col gap-4">
      <PageHeader
        title={<span className="wrap-anywhere">{job.original_filename}</span>}
        actions={
          <Button variant="outline" asChild>
            <Link to="/data-import">All imports</Link>
          </Button>
        }
      />
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <ImportStatusBadge status={job.status} />
        <ImportStepper status={job.status} />
      </div>
      <ImportView key={job.status} job={job} left={left} />
    </div>
  )
}

/**
 * The branches are tried in order, and the result comes last as the case for whatever the earlier
 * ones did not take. Since a new status mounts a new instance, the pending state of a mutation
 * begun under the old status does not carry over to the buttons of the next view.
 */
function ImportView({ job, left }: { job: ImportJob; left: RefObject<LeftReview | null> }) {
  const confirm = useConfirmImport(job.id)
  const cancel = useCancelImport(job.id)
  const undo = useUndoImport(job.id)
  const retry = useRetryImportAnalysis(job.id)
  const { status, mapping, result, stage_detail, error } = job

  // Covers the reading and the writing stage alike. Cancel is offered only before 'importing', as
  // from then on data is being written.
  if (isImportRunning(job)) {
    return (
      <Card role="status" className="flex flex-col items-center gap-3 px-4 py-14 text-center">
        <Spinner className="size-8" />
        <p className="font-medium">
          {status === 'importing' ? 'Writing your data...' : 'The AI is reading your spreadsheet...'}
        </p>
        <p className="max-w-md text-balance text-muted-foreground text-sm">
          {stage_detail || 'This usually takes one or two minutes. You can leave this page, the import keeps running.'}
        </p>
        {status !== 'importing' && (
          <Button variant="ghost" busy={cancel.isPending} onClick={() => cancel.mutate()}>
            Cancel
          </Button>
        )}
      </Card>
    )
  }
  if (status === 'failed') {
    return (
      <AlertBox tone="destructive" title="The import failed">
        <p>{error || 'Something went wrong.'}</p>
        <Button variant="outline" size="sm" className="mt-2" busy={retry.isPending} onClick={() => retry.mutate()}>
          Retry the analysis
        </Button>
      </AlertBox>
    )
  }
  // Retry is the same mutation as after a failure, so both ways lead back to the analysis of this
  // same job.
  if (status === 'cancelled') {
    return (
      <Card className="flex flex-col items-center gap-3 px-4 py-10 text-center">
        <Ban className="size-7 text-muted-foreground" aria-hidden />
        <p className="text-sm">This import was cancelled. Nothing was written.</p>
        <Button variant="outline" busy={retry.isPending} onClick={() => retry.mutate()}>
          Run the analysis again
        </Button>
      </Card>
    )
  }
  // The mapping can be null by its type, and the review needs one. Putting the checked value back
  // into the job gives the compiler a job whose mapping is not null; without a mapping the code
  // goes on to the result below.
  if (status === 'ready_for_review' && mapping) {
    return (
      <ImportMappingReview
        job={{ ...job, mapping }}
        left={left}
        onConfirm={(edited) => confirm.mutate(edited)}
        isConfirming={confirm.isPending}
      />
    )
  }
  // A job that matched no branch and has no result yet, such as one ready for review without a
  // mapping, renders nothing below the stepper.
  if (!result) return null
  // An undone import keeps its result card, marked as undone. mutateAsync hands the card a
  // promise, so it can wait for the undo and learn of a failure, which mutate would not allow.
  return <ImportResultCard result={result} isUndone={status === 'undone'} onUndo={() => undo.mutateAsync()} />
}
