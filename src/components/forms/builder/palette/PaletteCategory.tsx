/*
 * Renders one category of the question library as a shelf that questions can be clicked or dragged
 * from. The category is split into named parts and loose questions, and each is compared with what
 * the form already has. Headers offer the questions still missing as one group, while rows add a
 * single question or show the one already there. Clicks go through the callbacks and drags through
 * the palette drag hook, both carrying the same new fields.
 */
import { ChartLine, Check, GripVertical, Plus } from 'lucide-react'
import { memo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { CATEGORY_SUB_GROUPS } from '@/data/forms/library'
import { cn } from '@/lib/base/classes'
import { lookUp } from '@/lib/base/objects'
import type { NewGroupInfo } from '@/lib/forms/builder/itemEdits'
import {
  definitionBadges,
  definitionsOf,
  featuredDefinitions,
  fieldFromSmartDefinition,
} from '@/lib/forms/builder/smartQuestions'
import type { SmartFieldCategory, SmartFieldDefinition } from '@/lib/forms/library/smartFields'
import type { NewFormField } from '@/lib/forms/questionKinds'
import { usePaletteDrag } from '../BuilderDragDrop'

interface PaletteCategoryProps {
  category: SmartFieldCategory
  /** The id of the form's question by the slug of its library question. */
  inForm: ReadonlyMap<string, string>
  /**
   * Only passed through to the rows, where `definitionBadges` uses it to find what a question
   * tracks.
   */
  metricNames: ReadonlyMap<string, string>
  /**
   * Headers pass the group along with the questions; rows leave it out, so a single question
   * arrives without one.
   */
  onAdd: (items: NewFormField[], group?: NewGroupInfo) => void
  onReveal: (fieldId: string) => void
}

/** A shelf of the question library: its loose questions, then its parts. Each can be added whole. */
export const PaletteCategory = memo(function PaletteCategory(props: PaletteCategoryProps) {
  const { category, inForm, onAdd } = props
  const { slug, defaultName, definitions } = category
  // A category without an entry in the table has no parts, so its questions are all loose. Parts
  // whose slugs match no definition are dropped, which avoids a header with nothing under it.
  const parts = (lookUp(CATEGORY_SUB_GROUPS, slug) ?? [])
    .map((part) => ({ ...part, definitions: definitionsOf(part.slugs, definitions) }))
    .filter((part) => part.definitions.length)
  // Compares objects, not slugs, so the parts must hold the same definition objects as the
  // category. Otherwise a question would show up among the loose ones too.
  const inParts = new Set(parts.flatMap((part) => part.definitions))
  // Makes new fields only for what the form lacks. Of three wanted questions with one already in
  // the form, two come back; an empty result disables the header.
  const missing = (wanted: SmartFieldDefinition[]) =>
    wanted
      .filter((definition) => !inForm.has(definition.slug))
      .map((definition) => fieldFromSmartDefinition(definition, slug))
  // The lookup gives undefined for a question the form doesn't have, and that switches its row
  // from showing to adding.
  const rows = (shown: SmartFieldDefinition[]) =>
    shown.map((definition) => (
      <PaletteDefinitionRow
        key={definition.id}
        definition={definition}
        categorySlug={slug}
        fieldId={inForm.get(definition.slug)}
        metricNames={props.metricNames}
        onAdd={onAdd}
        onReveal={props.onReveal}
      />
    ))

  // The top header counts all definitions but offers only the featured ones. With ten definitions,
  // four of them featured and one of those in the form, it shows 10 and adds 3. A part's header
  // offers everything missing from that part.
  return (
    <div className="overflow-hidden rounded-card border border-border bg-card">
      <PaletteGroupHeader
        dragId={`palette-cat-${slug}`}
        title={defaultName}
        count={definitions.length}
        items={missing(featuredDefinitions(category))}
        group={{ categorySlug: slug, name: defaultName, icon: category.icon, description: category.defaultDescription }}
        onAdd={onAdd}
      />
      {rows(definitions.filter((definition) => !inParts.has(definition)))}
      {parts.map((part) => (
        <div key={part.name}>
          <PaletteGroupHeader
            small
            dragId={`palette-sub-${slug}-${part.name}`}
            title={part.name}
            count={part.definitions.length}
            items={missing(part.definitions)}
            group={{ categorySlug: slug, name: part.name, icon: part.icon }}
            onAdd={onAdd}
          />
          {rows(part.definitions)}
        </div>
      ))}
    </div>
  )
})

interface PaletteGroupHeaderProps {
  /**
   * Must be unique among the palette's draggables; the prefixes for categories, parts and single
   * questions keep them apart even where a slug and a name are alike.
   */
  dragId: string
  title: string
  /**
   * Includes questions already in the form, so it can be higher than the number of items added.
   */
  count: number
  /** The group's questions that the form doesn't have yet. */
  items: NewFormField[]
  group: NewGroupInfo
  small?: boolean
  onAdd: (items: NewFormField[], group: NewGroupInfo) => void
}

function PaletteGroupHeader({ dragId, title, count, items, group, small = false, onAdd }: PaletteGroupHeaderProps) {
  // Nothing left to add: the same flag goes to the drag hook, disables the button and removes the
  // grab cursor.
  const isComplete = items.length === 0
  // The drag carries the same items and group as the button, so both ways add the same thing.
  const { dragProps, isDragging } = usePaletteDrag(
    dragId,
    { source: 'palette', drag: 'group', label: title, items, asGroup: group },
    isComplete,
  )
  // Only the title area takes the drag props, so pressing the button doesn't start a drag. The
  // tooltip for a complete group sits on a span around the button, because a disabled button may
  // not show its own.
  return (
    <div
      className={cn(
        'flex items-center gap-1 border-border border-b bg-muted/50 pr-1.5 pl-3',
        small && 'border-t',
        isDragging && 'opacity-40',
      )}
    >
      <div
        {...dragProps}
        title={isComplete ? undefined : 'Drag the whole group where it goes'}
        className={cn(
          'wrap-anywhere min-w-0 flex-1 touch-manipulation select-none py-2',
          small ? 'text-xs' : 'text-dense',
          !isComplete && 'cursor-grab',
        )}
      >
        <span className="font-semibold">{title}</span>{' '}
        <span className="text-muted-foreground text-xs tabular-nums">{count}</span>
      </div>
      <span title={isComplete ? 'Every question of this group is already in the form' : undefined}>
        <Button
          variant="ghost"
          size="sm"
          className="h-7 px-2 text-xs"
          disabled={isComplete}
          aria-label={`Add ${title} as group`}
          onClick={() => onAdd(items, group)}
        >
          Add as group
        </Button>
      </span>
    </div>
  )
}

interface PaletteDefinitionRowProps extends Pick<PaletteCategoryProps, 'metricNames' | 'onReveal'> {
  definition: SmartFieldDefinition
  categorySlug: string
  /** The question made from it, when the form has one. */
  fieldId: string | undefined
  /**
   * Narrower than the shelf's callback: a row has no group to pass.
   */
  onAdd: (items: NewFormField[]) => void
}

/**
 * Gets a plain `fieldId` instead of the whole map, so when a question is added, rows whose other
 * props are unchanged can skip the render.
 */
const PaletteDefinitionRow = memo(function PaletteDefinitionRow({
  definition,
  categorySlug,
  fieldId,
  metricNames,
  onAdd,
  onReveal,
}: PaletteDefinitionRowProps) {
  const { id, defaultLabel } = definition
  // One field in an array, because adding and dragging take lists for groups and single questions
  // alike.
  const items = [fieldFromSmartDefinition(definition, categorySlug)]
  const { dragProps, isDragging } = usePaletteDrag(`palette-def-${id}`, {
    source: 'palette',
    drag: 'question',
    label: defaultLabel,
    items,
  })
  // `tracked` can be empty, and then its badge is left out; `type` is shown as it comes.
  const { tracked, type } = definitionBadges(definition, metricNames)
  // The whole row is one button with two meanings: with a `fieldId` a click shows the existing
  // question, and without one it adds a new one. The tooltip and the icon at the end follow the
  // same test, so they must change together with it.
  return (
    <button
      type="button"
      {...dragProps}
      title={fieldId ? 'Already in the form. Click to show it.' : 'Click to add, or drag it where it goes'}
      onClick={() => (fieldId ? onReveal(fieldId) : onAdd(items))}
      className={cn(
        'group/row flex w-full touch-manipulation items-start gap-1.5 py-2 pr-3 pl-1 text-left transition-colors hover:bg-accent/60 touch:min-h-11',
        isDragging && 'opacity-40',
      )}
    >
      <GripVertical
        aria-hidden
        className="mt-0.5 size-3.5 shrink-0 text-muted-foreground opacity-0 transition-opacity group-hover/row:opacity-60"
      />
      <span className="min-w-0 flex-1">
        <span className="wrap-anywhere block text-dense leading-4.5">{defaultLabel}</span>
        <span className="mt-1 flex flex-wrap items-center gap-x-2 gap-y-1 text-caption text-muted-foreground">
          {tracked && (
            <Badge variant="neutral" className="wrap-anywhere h-auto min-h-5 shrink whitespace-normal">
              <ChartLine aria-hidden />
              Tracked · {tracked}
            </Badge>
          )}
          {type}
        </span>
      </span>
      {fieldId ? (
        <span className="mt-0.5 flex shrink-0 items-center gap-1 text-caption text-success">
          <Check aria-hidden className="size-3.5" /> In form
        </span>
      ) : (
        <Plus aria-hidden className="mt-0.5 size-4 shrink-0 text-muted-foreground" />
      )}
    </button>
  )
})
