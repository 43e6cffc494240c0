/*
 * Shows one catalogue entry next to the exercise under review and lets it be approved or rejected.
 * Which decision already stands is read from `row`, while names, clips and steps come from
 * `entry`. Pressing a button only reports a status upwards; the buttons change once the parent
 * passes a row that carries the new decision.
 */
import { Check, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  approvedEntryOf,
  type CatalogueDecision,
  type CatalogueReference,
  type CatalogueReviewRow,
  isRejected,
} from '@/lib/exercises/review/records'
import { ReferenceClip } from '../ReferenceClip'

/** The clips and steps of an entry, to judge whether they show this exercise. */
export function CatalogueEntryPanel({
  row,
  entry,
  isDeciding,
  onDecide,
}: {
  row: CatalogueReviewRow
  entry: CatalogueReference
  /**
   * Blocks both buttons while a decision is being stored, so a second one can't be sent from here
   * in the meantime.
   */
  isDeciding: boolean
  /**
   * Gets the status without an entry id; the caller has to pair it with the entry it passed in.
   */
  onDecide: (status: CatalogueDecision['status']) => void
}) {
  const { id, name, muscles, category, videos, steps } = entry
  // The decision that already stands has its button disabled, but the opposite one stays open, so
  // an approved entry can be turned into a rejected one without undoing it first.
  const isApproved = approvedEntryOf(row) === id
  return (
    <section className="flex flex-col gap-3 rounded-card border border-border bg-muted/40 p-3">
      <div className="flex flex-wrap items-center gap-2">
        <p className="min-w-0 flex-1 basis-60 text-dense">
          <span className="font-medium">
            MuscleWiki #{id} · {name}
          </span>
          <span className="text-muted-foreground">
            {muscles.length > 0 && ` · ${muscles.join(', ')}`}
            {category && ` · ${category}`}
          </span>
        </p>
        <Button size="sm" disabled={isDeciding || isApproved} onClick={() => onDecide('approved')}>
          <Check />
          <span className="max-w-80 truncate">
            Έγκριση<span className="max-md:hidden"> για {row.name}</span>
          </span>
        </Button>
        <Button
          size="sm"
          variant="outline"
          disabled={isDeciding || isRejected(row, id)}
          onClick={() => onDecide('rejected')}
        >
          <X />
          Απόρριψη
        </Button>
      </div>
      <div className="grid grid-cols-2 gap-3 md:grid-cols-[repeat(auto-fill,minmax(13rem,1fr))]">
        {videos.map((clip) => (
          <ReferenceClip key={clip.url} clip={clip} />
        ))}
      </div>
      {steps.length > 0 && (
        <ol className="max-w-prose list-decimal space-y-1 pl-5 text-dense marker:text-muted-foreground">
          {steps.map((step) => (
            <li key={step}>{step}</li>
          ))}
        </ol>
      )}
    </section>
  )
}
