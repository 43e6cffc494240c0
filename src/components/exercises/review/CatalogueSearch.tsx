/*
 * Looks up catalogue names for the typed text and offers each hit with the same view or fetch
 * button as the suggestions have. The text is local state and feeds the query directly, while
 * `isCatalogueSearch` decides whether a result box is shown at all.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { Input } from '@/components/ui/Input'
import { catalogueNamesQuery, isCatalogueSearch } from '@/lib/exercises/review/cache'
import { type EntryActions, EntryButton } from './EntryButton'

const PLACEHOLDER = 'Αναζήτηση ονομασίας MuscleWiki…'

/** Finds an entry by its name in the catalogue, where no suggestion fits. */
export function CatalogueSearch(actions: EntryActions) {
  // Kept here rather than in the row, so typing re-renders this search and not the clips beside
  // it.
  const [search, setSearch] = useState('')
  const { data: names, isFetching } = useQuery(catalogueNamesQuery(search))
  // The dots need both no names and a running fetch, so names already at hand stay visible during
  // a refetch. "Τίποτα." needs an empty array: names that are still undefined don't count as no
  // hits.
  return (
    <div className="flex flex-col gap-2">
      <Input
        type="search"
        aria-label={PLACEHOLDER}
        placeholder={PLACEHOLDER}
        value={search}
        onChange={(event) => setSearch(event.target.value)}
        className="h-8 text-dense"
      />
      {isCatalogueSearch(search) && (
        <ul className="max-h-48 overflow-y-auto overscroll-contain rounded-control border border-border px-2.5 py-1 text-dense">
          {!names && isFetching && <li className="py-1 text-muted-foreground">…</li>}
          {names?.length === 0 && <li className="py-1 text-muted-foreground">Τίποτα.</li>}
          {names?.map((entry) => (
            <li key={entry.id} className="flex min-h-8 items-center justify-between gap-2 touch:min-h-11">
              <span className="min-w-0 truncate">{entry.name}</span>
              <EntryButton entry={entry} {...actions} />
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
