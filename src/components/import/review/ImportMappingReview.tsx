/*
 * Lays out the whole review of an analysed import: the summary, the open decisions, the clients
 * named in the file, one card per sheet, the cells that will be left out, and the buttons to
 * analyse again or to confirm. The edits and the preview come from useImportReview, and every
 * change made in a child goes back into that hook. What the user picked for clients is stored
 * apart from the resolutions that are displayed, which are derived from the picks and the current
 * preview. Confirming hands the parent the mapping that the hook assembles at that moment.
 */
import { useQuery } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import { type RefObject, useCallback, useMemo } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { Spinner } from '@/components/ui/Spinner'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useImportReview } from '@/hooks/import/useImportReview'
import { useRetryImportAnalysis } from '@/hooks/import/useImports'
import { clientsQuery } from '@/lib/client/cache'
import { contactsOfNamesakes } from '@/lib/client/labels'
import { initialResolutions, type LeftReview } from '@/lib/import/jobs/mapping'
import type {
  FoundClient,
  ImportClientResolution,
  ImportJob,
  ImportMapping,
  ImportPreview,
} from '@/lib/import/jobs/records'
import { ClientResolutionRow } from './ClientResolutionRow'
import { ImportDecisions } from './ImportDecisions'
import { SheetReviewCard } from './SheetReviewCard'

interface ImportMappingReviewProps {
  /**
   * Narrows the job to one whose mapping is present, so the caller has to check for it before
   * rendering this.
   */
  job: ImportJob & { mapping: ImportMapping }
  /**
   * A ref that the caller owns and shares with useImportReview. Writing to it causes no render,
   * and what it holds can outlast this component.
   */
  left: RefObject<LeftReview | null>
  onConfirm: (mapping: ImportMapping) => void
  isConfirming: boolean
}

/** What an import would write, to check and to change before anything is written. */
export function ImportMappingReview({ job, left, onConfirm, isConfirming }: ImportMappingReviewProps) {
  const review = useImportReview(job, left)
  const { edits, preview, isRefreshing } = review
  // Empty until the query delivers, so the rows below can be asked to show a matched client that
  // is not in the list yet.
  const { data: clients = [] } = useQuery(clientsQuery(useOrgId()))
  // Worked out once for the whole client list and shared by all rows, instead of once per row.
  const contacts = useMemo(() => contactsOfNamesakes(clients), [clients])
  const retry = useRetryImportAnalysis(job.id)
  const { summary, ambiguities = [] } = job.mapping
  const found = preview.clients_found ?? []

  function proposeAnew() {
    // Whoever asks for another proposal wants that one.
    left.current = null
    retry.mutate()
  }

  // Taken out of review so that the callback below can depend on this function alone and not on
  // the whole review object.
  const { change } = review
  // Only the picks stored in the edits. The rows read the derived resolutions instead, which also
  // cover names for which nothing was picked.
  const chosen = edits.resolutions
  // Adds one pick to those already made. The spread is needed because change gets the complete
  // resolutions object: without it, picking for a second client would drop the first pick. For the
  // same reason chosen has to be among the dependencies, or an old callback would spread an old
  // set of picks.
  const resolve = useCallback(
    (label: string, resolution: ImportClientResolution) => change({ resolutions: { ...chosen, [label]: resolution } }),
    [change, chosen],
  )
  // Whom a later preview brings is matched as those of the first one were.
  const resolutions = useMemo(
    () => initialResolutions({ ...job.mapping, client_resolutions: chosen }, preview),
    [job.mapping, chosen, preview],
  )
  // Keeps its identity while its inputs stay the same, so a render for another reason, such as the
  // refresh flag, does not hand the virtual list a new renderer. All four inputs have to be
  // listed, or rows would go on showing old labels or resolutions.
  const renderClient = useCallback(
    (one: FoundClient) => (
      <ClientResolutionRow
        found={one}
        resolution={resolutions[one.label]}
        clients={clients}
        contacts={contacts}
        onChange={resolve}
      />
    ),
    [resolutions, clients, contacts, resolve],
  )

  // Sheets are changed by their position in edits.sheets, not by sheet_index, which serves only as
  // the key; the mapped order must therefore stay that of the edits. Import is disabled while the
  // preview refreshes, so that nobody confirms against outdated figures, and when no sheet has the
  // action 'import'. As every() is true for an empty array, a mapping without sheets disables it
  // too. The mapping to send is built on the click and not during render.
  return (
    <div className="flex flex-col gap-4">
      <UnsavedChangesGuard when={review.isDirty} isSaving={isConfirming} />
      {summary && (
        <Card className="flex flex-col gap-3 p-4">
          <h2 className="font-semibold text-heading">What the AI found</h2>
          <p className="wrap-anywhere whitespace-pre-line text-sm">{summary}</p>
          {ambiguities.length > 0 && (
            <div role="note" className="flex gap-2 rounded-control bg-warning/11 px-3 py-2 text-sm">
              <TriangleAlert className="mt-0.5 size-4 shrink-0 text-warning" aria-hidden />
              <div>
                <p className="font-medium">Please double-check</p>
                <ul className="list-disc pl-5">
                  {ambiguities.map(({ question }) => (
                    <li key={question}>{question}</li>
                  ))}
                </ul>
              </div>
            </div>
          )}
        </Card>
      )}
      <ImportDecisions
        questions={preview.questions ?? []}
        answers={edits.answers}
        onChange={(answers) => change({ answers })}
      />
      {found.length > 0 && (
        <Card className="p-4">
          <h2 className="mb-1 font-semibold text-heading">Clients in this file</h2>
          <VirtualList
            items={found}
            rowHeight={53}
            getKey={({ label }) => label}
            renderItem={renderClient}
            label="Clients in this file"
          />
        </Card>
      )}
      {edits.sheets.map((sheet, at) => (
        <SheetReviewCard
          key={sheet.sheet_index}
          sheet={sheet}
          preview={preview}
          catalog={job.manifest?.catalog ?? {}}
          answers={edits.answers}
          onSwitch={(on) => review.setSheetImported(at, on)}
          onChange={(next) => review.changeSheet(at, next)}
          onAnswers={(answers) => change({ answers })}
        />
      ))}
      <IssuesCard preview={preview} />
      <Card className="flex flex-col gap-1 p-4 text-sm">
        <h2 className="mb-1 flex items-center gap-2 font-semibold text-heading">
          When you press Import {isRefreshing && <Spinner className="size-3.5" />}
        </h2>
        {(preview.intent ?? []).map((sentence) => (
          <p key={sentence}>· {sentence}</p>
        ))}
        <p className="text-muted-foreground">
          Nothing that already exists is deleted, and the whole import can be undone in one click.
        </p>
      </Card>
      <div data-pinned className="flex flex-wrap items-center gap-3">
        <Button variant="ghost" busy={retry.isPending} onClick={proposeAnew}>
          Re-run the AI analysis
        </Button>
        <span className="ml-auto text-muted-foreground text-sm">Nothing is written until you confirm.</span>
        <Button
          disabled={isRefreshing || edits.sheets.every(({ action }) => action !== 'import')}
          busy={isConfirming}
          onClick={() => onConfirm(review.mappingToSend())}
        >
          Import
        </Button>
      </div>
    </div>
  )
}

/**
 * Column problems and single-cell problems are capped separately. With 15 of the first and 3 of
 * the second, 12 and 3 are listed and the closing line says that there are more.
 */
const MOST_COLUMNS = 12
const MOST_ROWS = 8

/**
 * Renders nothing when both lists are empty or absent. Column issues come first, each with a count
 * and any samples; an issue without a row number is shown with a question mark in its place.
 */
function IssuesCard({ preview }: { preview: ImportPreview }) {
  const { column_issues: columns = [], issues = [] } = preview
  if (columns.length + issues.length === 0) return null
  return (
    <Card className="flex flex-col gap-1 p-4 text-sm">
      <h2 className="mb-1 font-semibold text-heading">Cells that will not be imported</h2>
      {columns.slice(0, MOST_COLUMNS).map(({ column, problem, count, samples = [] }) => (
        <p key={`${column}${problem}`} className="wrap-anywhere">
          Column {column}: {problem} · {count} {count === 1 ? 'cell' : 'cells'}
          {samples.length > 0 && ` (${samples.join(', ')})`}
        </p>
      ))}
      {issues.slice(0, MOST_ROWS).map(({ row, column, problem }) => (
        <p key={`${row}${column}${problem}`} className="wrap-anywhere">
          Row {row ?? '?'}
          {column && `, column ${column}`}: {problem}
        </p>
      ))}
      {(columns.length > MOST_COLUMNS || issues.length > MOST_ROWS) && (
        <p className="text-muted-foreground">There are more: only the first ones are listed.</p>
      )}
    </Card>
  )
}
