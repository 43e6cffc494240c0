/*
 * Lists the suggested entries of a row in the order they arrive, each with its score and a button
 * to view or fetch it. A suggestion that was rejected stays in the list, struck through, and the
 * one on view gets a highlight. The component holds no state: `row` and `selectedId` decide the
 * look, and the actions pass straight on to `EntryButton`.
 */
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { cn } from '@/lib/base/classes'
import { type CatalogueReviewRow, type CatalogueSuggestion, isRejected } from '@/lib/exercises/review/records'
import { type EntryActions, EntryButton } from './EntryButton'

/**
 * The Record type demands a tone for each confidence level, so adding a level without one fails
 * the type check.
 */
const TONES: Record<NonNullable<CatalogueSuggestion['confidence']>, BadgeVariant> = {
  exact: 'success',
  probable: 'info',
  weak: 'warning',
  none: 'neutral',
}

/** The names of the outside catalogue that are close to the exercise's. */
export function Suggestions({
  row,
  selectedId,
  ...actions
}: EntryActions & { row: CatalogueReviewRow; selectedId?: string }) {
  return (
    <div className="flex flex-col gap-2">
      <h4 className="font-medium text-muted-foreground text-xs">Προτάσεις MuscleWiki</h4>
      {row.suggestions.length === 0 && (
        <p className="text-muted-foreground text-dense">Καμία κοντινή ονομασία, δοκίμασε την αναζήτηση δεξιά.</p>
      )}
      <ul className="flex flex-wrap gap-2">
        {row.suggestions.map((suggestion) => {
          // The score is compared with undefined, so a score of 0 still gets its badge, where a
          // plain truth test would drop it. The badge also needs a confidence, as that picks its
          // colour.
          const { id, name, score, confidence } = suggestion
          // With no entry selected `selectedId` is undefined and matches none. False becomes
          // undefined below, which leaves the `aria-current` attribute out.
          const isSelected = id === selectedId
          return (
            <li
              key={id}
              aria-current={isSelected || undefined}
              className={cn(
                'flex min-h-8 max-w-full items-center gap-1.5 rounded-control border border-border py-0.5 pr-1.5 pl-2.5 text-dense touch:min-h-11',
                isSelected && 'border-primary/50 bg-primary/5',
              )}
            >
              <span
                className={cn(
                  'min-w-0 truncate phone:whitespace-normal',
                  isRejected(row, id) && 'line-through opacity-50',
                )}
              >
                {name}
              </span>
              {score !== undefined && confidence && <Badge variant={TONES[confidence]}>{score}</Badge>}
              <EntryButton entry={suggestion} {...actions} />
            </li>
          )
        })}
      </ul>
    </div>
  )
}
