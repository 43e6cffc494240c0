/*
 * Shows a search box above everything that a form can take up: question kinds, media, text blocks
 * and library categories. The typed text serves two ends: trimmed, it becomes the coach's own
 * question on Enter or a tap, and debounced, it narrows the entries below. Those entries are
 * memoized and get a slug map that keeps its identity, so typing and edits elsewhere in the form
 * need not filter the lists again. Additions leave through `onAdd`.
 */
import { type KeyboardEvent, memo, type ReactNode, useMemo, useState } from 'react'
import { SearchField } from '@/components/ui/SearchField'
import { useDebounced } from '@/hooks/useDebounced'
import type { NewGroupInfo } from '@/lib/forms/builder/itemEdits'
import { matchesPaletteSearch } from '@/lib/forms/builder/smartQuestions'
import { formCategoryLabel } from '@/lib/forms/categories'
import type { SmartFieldCategory } from '@/lib/forms/library/smartFields'
import { FIELD_KINDS, MEDIA_FIELD_KINDS, type NewFormField } from '@/lib/forms/questionKinds'
import type { FormCategory } from '@/lib/forms/records'
import type { FormField } from '@/lib/forms/structure'
import { useBuilderContext } from '../builderContext'
import { CONTENT_BLOCKS, ownQuestion, type PaletteEntry } from './contentBlocks'
import { PaletteCategory } from './PaletteCategory'
import { PaletteKindTile } from './PaletteKindTile'

export const PALETTE_SEARCH_LABEL = 'Search questions or type your own'

export interface QuestionPaletteProps {
  formCategory: FormCategory
  categories: SmartFieldCategory[]
  fields: FormField[]
  onAdd: (items: NewFormField[], group?: NewGroupInfo) => void
  /** Shows a question that is already in the form. */
  onReveal: (fieldId: string) => void
}

/** Everything that can be added to a form, to click or to drag where it goes. */
export function QuestionPalette({ formCategory, categories, fields, onAdd, onReveal }: QuestionPaletteProps) {
  const { metricNames } = useBuilderContext()
  const [search, setSearch] = useState('')
  const inForm = useSlugsInForm(fields)
  const ownText = search.trim()

  // Takes the trimmed text at once, without waiting for the debounced query, and empties the box
  // so that a second Enter adds nothing.
  function addOwn() {
    if (!ownText) return
    onAdd([ownQuestion(ownText)])
    setSearch('')
  }

  function handleKeyDown(event: KeyboardEvent) {
    // An Enter that only confirms an input method's composition, as in Japanese typing, must not
    // add a half-written question.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    event.preventDefault()
    addOwn()
  }

  return (
    <div className="flex flex-col gap-5 p-3 pb-8">
      <div>
        <SearchField
          value={search}
          onChange={setSearch}
          onKeyDown={handleKeyDown}
          placeholder={PALETTE_SEARCH_LABEL}
          enterKeyHint="done"
          className="[&_input]:pr-2 [&_input]:text-dense phone:[&_input]:text-base"
        />
        {ownText && (
          <button
            type="button"
            onClick={addOwn}
            className="wrap-anywhere mt-1.5 text-left text-primary text-xs underline-offset-2 hover:underline touch:min-h-11 dark:text-foreground"
          >
            Press Enter to add “{ownText}” as your own question
          </button>
        )}
      </div>
      <PaletteEntries
        query={useDebounced(ownText)}
        libraryHint={formCategoryLabel(formCategory)}
        categories={categories}
        inForm={inForm}
        metricNames={metricNames}
        onAdd={onAdd}
        onReveal={onReveal}
      />
    </div>
  )
}

/** The library questions of the form by slug. It stays the same map while other things of the form change. */
function useSlugsInForm(fields: FormField[]): ReadonlyMap<string, string> {
  // Each library question becomes “slug id”. The split below needs slugs and ids that hold no
  // spaces or line breaks.
  const pairs = fields.flatMap((field) => (field.smartFieldSlug ? `${field.smartFieldSlug} ${field.id}` : []))
  const signature = pairs.join('\n')
  // The string is compared by value, so a new `fields` array with the same pairs keeps the old
  // map. For example, `sleep f1` and `mood f2` map sleep to f1 and mood to f2. When a slug occurs
  // twice, the later field wins.
  return useMemo(() => new Map(signature.split('\n').map((pair) => pair.split(' ') as [string, string])), [signature])
}

interface PaletteEntriesProps extends Pick<QuestionPaletteProps, 'categories' | 'onAdd' | 'onReveal'> {
  query: string
  libraryHint?: string
  inForm: ReadonlyMap<string, string>
  metricNames: ReadonlyMap<string, string>
}

/**
 * The memo helps only while `categories`, both maps and both callbacks keep their identity. A
 * callback made anew on each render of the parent would bring the filtering back on each
 * keystroke.
 */
const PaletteEntries = memo(function PaletteEntries({
  query,
  libraryHint,
  categories,
  inForm,
  metricNames,
  onAdd,
  onReveal,
}: PaletteEntriesProps) {
  // An empty query is part of every label, so all tiles show before a search starts.
  const isNamed = (entry: PaletteEntry) => entry.label.toLowerCase().includes(query.toLowerCase())
  const kinds = FIELD_KINDS.filter(isNamed)
  const media = MEDIA_FIELD_KINDS.filter(isNamed)
  const blocks = CONTENT_BLOCKS.filter(isNamed)
  const library = query ? categories.flatMap((category) => narrowed(category, query, metricNames)) : categories
  const tiles = (entries: readonly PaletteEntry[]) => (
    <div className="grid grid-cols-2 gap-1.5">
      {entries.map((entry) => (
        <PaletteKindTile key={entry.label} entry={entry} onAdd={onAdd} />
      ))}
    </div>
  )

  // The closing message leaves text blocks out of its test, so it can stand below a matching text
  // tile: it speaks of questions only.
  return (
    <>
      {kinds.length > 0 && <PaletteSection title="Your own question">{tiles(kinds)}</PaletteSection>}
      {media.length > 0 && <PaletteSection title="Media">{tiles(media)}</PaletteSection>}
      {blocks.length > 0 && <PaletteSection title="Text on the form">{tiles(blocks)}</PaletteSection>}
      {library.length > 0 && (
        <PaletteSection title="Question library" hint={libraryHint}>
          <div className="flex flex-col gap-3">
            {library.map((category) => (
              <PaletteCategory
                key={category.slug}
                category={category}
                inForm={inForm}
                metricNames={metricNames}
                onAdd={onAdd}
                onReveal={onReveal}
              />
            ))}
          </div>
        </PaletteSection>
      )}
      {query && !kinds.length && !media.length && !library.length && (
        <p className="text-dense text-muted-foreground">
          No question in the library matches. Press Enter to add it as your own.
        </p>
      )}
    </>
  )
})

/** The category with the questions that a search finds; nothing without any. */
function narrowed(category: SmartFieldCategory, query: string, metricNames: ReadonlyMap<string, string>) {
  // Besides its own label, a definition is matched with its category's name and, if it has a
  // metric, with that metric's name.
  const definitions = category.definitions.filter(({ defaultLabel, metricId }) =>
    matchesPaletteSearch(query, defaultLabel, category.defaultName, metricId && metricNames.get(metricId)),
  )
  // A copy carries the fewer definitions, so the category in the caller's list stays whole.
  return definitions.length ? { ...category, definitions } : []
}

const PaletteSection = ({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) => (
  <section>
    <h3 className="mb-2 flex items-baseline gap-2 font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]">
      {title}
      {hint && <span className="font-normal normal-case tracking-normal">{hint}</span>}
    </h3>
    {children}
  </section>
)
