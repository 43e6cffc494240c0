/*
 * Renders the page where an organization uploads spreadsheets for import and finds its earlier
 * ones. One permission decides both ends of the page: with it come the upload card and the
 * history, without it a notice, while the card for programs from text stands in either case. The
 * history reads its jobs from one query and hands each to a row, with a callback that runs the
 * shared delete mutation. A click on a row opens the job's detail page, and its texts come from
 * helpers that serve both the phone and the wide layout.
 */
import { FileSpreadsheet, ShieldAlert, Trash2 } from 'lucide-react'
import { useNavigate } from 'react-router'
import { ImportStatusBadge } from '@/components/import/ImportStatusBadge'
import { ImportUploadCard } from '@/components/import/ImportUploadCard'
import { ProgramFromTextCard } from '@/components/import/ProgramFromTextCard'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PageHeader } from '@/components/ui/PageHeader'
import { TableRowSkeleton } from '@/components/ui/PageSkeleton'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { useOrg } from '@/hooks/core/useOrg'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useDeleteImport, useImports } from '@/hooks/import/useImports'
import { usePhoneLayout } from '@/hooks/layout'
import { pluralize } from '@/lib/base/text'
import { formatImportFileSize, type ImportJob, isImportRunning } from '@/lib/import/jobs/records'

/** Brings a practice's spreadsheets into the system. */
export default function DataImport() {
  // The history is mounted under the same right, so without it this page does not ask for the list
  // of imports at all.
  const canImport = useOrg().permissions.can_manage_clients
  return (
    <div className="flex flex-col gap-4">
      <PageHeader
        title="Data Import"
        subtitle="Bring client data from any spreadsheet. The AI reads it, proposes the mapping, and you approve before anything is written."
      />
      {canImport ? (
        <ImportUploadCard />
      ) : (
        <Card>
          <EmptyState
            icon={<ShieldAlert />}
            title="Data imports are not open to you"
            description="Importing client data needs the right to manage clients. The owner of your organization can give it to you."
          />
        </Card>
      )}
      <ProgramFromTextCard />
      {canImport && <ImportHistory />}
    </div>
  )
}

/** On a tablet and a phone it stands below the file's name. */
const ONLY_WIDE = 'max-lg:hidden'

/**
 * What shows depends on whether jobs is there, not on error alone: a list once loaded stays on
 * screen when a later fetch fails, and LoadFailed needs jobs to be missing. An empty array counts
 * as loaded and gives the empty state.
 */
function ImportHistory() {
  // Without an organization the skeleton is held back and the empty state shows, even while the
  // query is still pending, so the card does not seem to load for ever.
  const orgId = useOrgId()
  const { data: jobs, isPending, error, isFetching, refetch } = useImports()
  // One mutation serves all rows; each row's callback closes over its own job and passes the whole
  // record, not just the id.
  const remove = useDeleteImport()
  return (
    <Card className="p-4">
      <h2 className="mb-3 font-semibold text-heading">Import history</h2>
      {orgId && isPending && (
        <>
          <TableRowSkeleton />
          <TableRowSkeleton />
        </>
      )}
      {!isPending && !jobs && <LoadFailed what="The imports" error={error} onRetry={refetch} busy={isFetching} />}
      {(!orgId || jobs?.length === 0) && (
        <EmptyState
          icon={<FileSpreadsheet />}
          title="No imports yet"
          description="Upload your first spreadsheet above to get started."
        />
      )}
      {jobs && jobs.length > 0 && (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>File</TableHead>
              <TableHead className="phone:hidden">Status</TableHead>
              <TableHead className="phone:hidden">Summary</TableHead>
              <TableHead className={ONLY_WIDE}>Uploaded</TableHead>
              <TableHead>
                <span className="sr-only">Actions</span>
              </TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {jobs.map((job) => (
              <ImportRow key={job.id} job={job} onDelete={() => remove.mutate(job)} />
            ))}
          </TableBody>
        </Table>
      )}
    </Card>
  )
}

/**
 * Counts come before the status, so a job that has them shows them whatever its status is. Without
 * counts, a failed job gives its error, or 'Failed' when that is empty, and any other status gives
 * an empty string.
 */
function summaryOf({ status, summary_counts: counts, error }: ImportJob): string {
  if (counts) {
    // A count of zero is falsy and drops the second part: 12 entries with clients_created 0 give
    // the entries alone, while clients_created 3 adds a comma and the new clients.
    return `${pluralize(counts.entries, 'entry', 'entries')}${counts.clients_created ? `, ${pluralize(counts.clients_created, 'new client')}` : ''}`
  }
  return status === 'failed' ? error || 'Failed' : ''
}

/**
 * Shows the moment in the reader's own time zone and locale; the empty array asks for the default
 * locale. A string that Date cannot parse does not throw, but reads 'Invalid Date' twice.
 */
function uploadedText(moment: string): string {
  const date = new Date(moment)
  return `${date.toLocaleDateString()} ${date.toLocaleTimeString([], { hour: '2-digit', minute: '2-digit' })}`
}

/**
 * On a phone the status and the summary move into the file cell and their own cells are not
 * rendered. The table's headers hide by the phone:hidden class instead, so that class and
 * usePhoneLayout must switch at the same width, or headers and cells fall out of step.
 */
function ImportRow({ job, onDelete }: { job: ImportJob; onDelete: () => void }) {
  const navigate = useNavigate()
  const isRunning = isImportRunning(job)
  const isPhone = usePhoneLayout()
  // Built once because it stands either under the file name or in a cell of its own, depending on
  // the layout.
  const status = (
    <>
      <ImportStatusBadge status={job.status} />
      {isRunning && job.stage_detail && <p className="mt-1 text-muted-foreground text-xs">{job.stage_detail}</p>}
    </>
  )
  // The button with the file name has no handler of its own: its click bubbles up to this row. It
  // is there so that the keyboard can reach the link to the job, which a bare table row does not
  // allow.
  return (
    <TableRow className="cursor-pointer" onClick={() => void navigate(`/data-import/${job.id}`)}>
      <TableCell>
        <div className="flex items-center gap-2.5">
          <FileSpreadsheet className="size-4.5 shrink-0 text-muted-foreground" aria-hidden />
          <div className="min-w-0">
            <button
              type="button"
              title={job.original_filename}
              className="block max-w-70 truncate text-left font-medium phone:max-w-50"
            >
              {job.original_filename}
            </button>
            <span className="text-muted-foreground text-xs">
              {formatImportFileSize(job.file_size)}
              <span className="lg:hidden"> · {uploadedText(job.created_at)}</span>
            </span>
            {isPhone && (
              <div className="mt-1.5">
                {status}
                <p className="wrap-anywhere mt-1 text-xs">{summaryOf(job)}</p>
              </div>
            )}
          </div>
        </div>
      </TableCell>
      {!isPhone && (
        <>
          <TableCell>{status}</TableCell>
          <TableCell className="wrap-anywhere min-w-32">{summaryOf(job)}</TableCell>
        </>
      )}
      <TableCell className={`whitespace-nowrap ${ONLY_WIDE}`}>{uploadedText(job.created_at)}</TableCell>
      <TableCell>
        {!isRunning && (
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Delete ${job.original_filename}`}
            className="text-muted-foreground"
            onClick={(event) => {
              // Without this the click would bubble to the row and open the page of the job that
              // is being deleted.
              event.stopPropagation()
              onDelete()
            }}
          >
            <Trash2 />
          </Button>
        )}
      </TableCell>
    </TableRow>
  )
}
