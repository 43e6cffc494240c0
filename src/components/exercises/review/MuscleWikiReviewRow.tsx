/*
 * Lays out the review of one exercise: its decisions, suggested entries, a catalogue search, a
 * form for links, the linked videos and the entry being judged. Three hooks supply the data and
 * mutations, and this component mainly wires them to the children. Viewing or pulling starts in
 * the suggestions or the search and goes through `useReviewRow`; the `entry` that hook returns
 * opens the panel, whose verdict goes back through `decide`. The edit dialog stands apart and
 * appears once its exercise is there.
 */
import { Pencil } from 'lucide-react'
import { memo, Suspense, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { preloadable } from '@/components/ui/preloadable'
import { useExerciseToEdit, useReviewRow, useYouTubeLinks } from '@/hooks/exercises/useReviewRow'
import { cn } from '@/lib/base/classes'
import { reviewChanged } from '@/lib/exercises/review/cache'
import type { CatalogueReviewRow } from '@/lib/exercises/review/records'
import { CatalogueEntryPanel } from './CatalogueEntryPanel'
import { CatalogueSearch } from './CatalogueSearch'
import { DecisionChips } from './DecisionChips'
import { Suggestions } from './Suggestions'
import { YouTubeCard } from './YouTubeCard'
import { YouTubeForm } from './YouTubeForm'

/**
 * Imported dynamically, so the editor's code stays out of the page's first load.
 */
const CreateExerciseModal = preloadable(async () => (await import('../CreateExerciseModal')).default)

/** One exercise of the platform beside everything that could show how it is done. */
export const MuscleWikiReviewRow = memo(function MuscleWikiReviewRow({ row }: { row: CatalogueReviewRow }) {
  // `row` is the memo's sole prop, so a parent render with the same row object skips this
  // component. An updated row therefore has to arrive as a new object; one changed in place would
  // not be drawn.
  const { selectedId, entry, view, pull, decide, undo } = useReviewRow(row)
  const links = useYouTubeLinks(row.id)
  // Pressing Edit starts `load`, and the dialog is mounted only while `editing.exercise` is set.
  // The review row itself isn't passed to the dialog, which gets the exercise that this hook
  // provides.
  const editing = useExerciseToEdit(row.id)
  // One id for the whole row rather than a flag in each card, so opening a second video closes the
  // first embedded player.
  const [openVideoId, setOpenVideoId] = useState<string>()
  // One bundle for both the suggestions and the search, so a running pull disables the download
  // buttons in both places at once.
  const entryActions = { onView: view, onPull: pull.mutate, isPulling: pull.isPending }

  // The approved border follows `row.state`, not the entry on view. The last column box hides
  // itself when it has neither videos nor a panel, which avoids an empty gap, and Suspense has no
  // fallback, so nothing shows in the dialog's place while its code loads.
  return (
    <Card
      role="group"
      aria-label={row.name}
      className={cn('flex flex-col gap-4 p-4', row.state === 'approved' && 'border-success')}
    >
      <div className="flex flex-col gap-2">
        <div className="flex items-start gap-3">
          <div className="min-w-0 flex-1">
            <h3 className="font-semibold text-roomy leading-5">{row.name}</h3>
            <p className="text-dense text-muted-foreground">
              {row.muscle ?? '—'} · {row.equipment.join(', ') || 'bodyweight'}
            </p>
          </div>
          <Button
            variant="outline"
            size="sm"
            title="Διόρθωση της άσκησης στη βιβλιοθήκη"
            busy={editing.load.isPending}
            onClick={() => editing.load.mutate()}
          >
            <Pencil />
            Edit
          </Button>
        </div>
        <DecisionChips row={row} onUndo={undo.mutate} onRemoveLink={links.remove.mutate} />
      </div>

      <div className="grid grid-cols-[minmax(0,1fr)] gap-x-6 gap-y-4 lg:grid-cols-[minmax(0,1fr)_20rem] lg:grid-rows-[auto_1fr]">
        <Suggestions row={row} selectedId={selectedId} {...entryActions} />
        <div className="flex flex-col gap-4 lg:col-start-2 lg:row-span-2 lg:row-start-1">
          <CatalogueSearch {...entryActions} />
          <YouTubeForm save={links.save} />
        </div>
        <div className="flex flex-col gap-4 empty:hidden">
          {row.youtube.length > 0 && (
            <div className="grid gap-3 md:grid-cols-2">
              {row.youtube.map((video) => (
                <YouTubeCard
                  key={video.id}
                  exerciseId={row.id}
                  video={video}
                  isOpen={video.id === openVideoId}
                  onOpen={setOpenVideoId}
                  onRemove={links.remove.mutate}
                  isRemoving={links.remove.isPending}
                />
              ))}
            </div>
          )}
          {entry && (
            <CatalogueEntryPanel
              row={row}
              entry={entry}
              isDeciding={decide.isPending}
              onDecide={(status) => decide.mutate({ entryId: entry.id, status })}
            />
          )}
        </div>
      </div>

      {editing.exercise && (
        <Suspense>
          <CreateExerciseModal
            {...editing.dialogProps}
            editExercise={editing.exercise}
            platformEdit
            onSuccess={reviewChanged}
          />
        </Suspense>
      )}
    </Card>
  )
})
