/*
 * Loads the section templates and section tags of the organisation, joins them into views sorted
 * by name, and lists those that pass a text search and a tag filter. The search text and the
 * chosen tag ids live in the list component; the filter popover merely reports a new selection. A
 * view leaves by a click through onAdd or by a drag as JSON, in the same shape both ways.
 */
import { useQuery } from '@tanstack/react-query'
import { GripVertical, LayoutList, ListFilter, Plus } from 'lucide-react'
import { type DragEvent, useMemo, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { SearchField } from '@/components/ui/SearchField'
import { TickRow } from '@/components/ui/TickRow'
import { onTagColor } from '@/components/ui/tags/TagDot'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useTags } from '@/hooks/tags/useTags'
import { useDebounced } from '@/hooks/useDebounced'
import { matchesSearch } from '@/lib/base/search'
import { pluralize } from '@/lib/base/text'
import type { Tag } from '@/lib/tags/records'
import { sectionTemplatesQuery } from '@/lib/workout/cache'
import { TEMPLATE_DRAG_TYPE } from '@/lib/workout/dragPayloads'
import type { SectionTemplate } from '@/lib/workout/records'
import { markWhileDragged } from '../rows/dragging'
import { LIBRARY_ROW_CLASS, QUIET_ACTION_CLASS } from './rowStyle'

/** A template as lists and drags carry it. */
export interface SectionTemplateView extends Omit<SectionTemplate, 'org_id' | 'created_at' | 'tag_ids' | 'revision'> {
  /**
   * Whole tags in place of the ids in tag_ids, so that a row can draw them without another lookup.
   */
  tags: Tag[]
}

/**
 * Joins templates with their tags and fills in missing groups, timing and tags, so that readers of
 * a view get an empty list or null instead of undefined.
 */
function viewsOf(templates: SectionTemplate[], tags: Tag[]): SectionTemplateView[] {
  // Built once, so that each tag id below costs one lookup instead of a search through all tags.
  const byId = new Map(tags.map((tag) => [tag.id, tag]))
  // An id without a known tag is dropped: ids a and x with just a known give one tag. Until the
  // tags have loaded, every view therefore has none. The sort works on the new array that map
  // returns, so the cached query result keeps its order. A template without a name sorts as empty
  // text.
  return templates
    .map(({ id, name, instructions_text, groups_json, timed_json, tag_ids }) => ({
      id,
      name,
      instructions_text,
      groups_json: groups_json ?? [],
      timed_json: timed_json ?? null,
      tags: (tag_ids ?? []).flatMap((tagId) => byId.get(tagId) ?? []),
    }))
    .sort((a, b) => (a.name ?? '').localeCompare(b.name ?? ''))
}

/** The saved sections beside a workout: added by a click, or dragged to where they belong. */
export function SectionTemplateList({ onAdd }: { onAdd?: (template: SectionTemplateView) => void }) {
  const orgId = useOrgId()
  // isLoadingError covers a failed first load. When a later refetch fails, the templates already
  // loaded stay on screen.
  const { data: templates = [], isLoading, isLoadingError, refetch } = useQuery(sectionTemplatesQuery(orgId))
  const { data: tags = [] } = useTags('section')
  const [search, setSearch] = useState('')
  // An empty selection means no tag filter, not "templates without tags".
  const [tagIds, setTagIds] = useState<string[]>([])

  const views = useMemo(() => viewsOf(templates, tags), [templates, tags])
  // The Map keeps one entry per tag id, in the order in which the sorted templates first use them.
  // Taken from all views rather than the found ones, so that typing or ticking doesn't shrink the
  // choice. A tag that no template uses isn't offered.
  const offeredTags = useMemo(
    () => [...new Map(views.flatMap((view) => view.tags).map((tag) => [tag.id, tag])).values()],
    [views],
  )
  // The field shows each keystroke at once, while the list is filtered by this later value.
  const text = useDebounced(search)
  // Text and tags must both match, but one of the ticked tags is enough: with A and B ticked, a
  // template that has just B stays.
  const found = views.filter(
    (view) =>
      matchesSearch(text, view.name) && (tagIds.length === 0 || view.tags.some((tag) => tagIds.includes(tag.id))),
  )

  // The "not found" line waits until loading is over and hasn't failed, because the list is empty
  // in those states too.
  return (
    <>
      <div className="flex gap-1.5 px-3 pb-2">
        <SearchField
          value={search}
          onChange={setSearch}
          placeholder="Search sections..."
          className="flex-1 [&_input]:text-dense"
        />
        {offeredTags.length > 0 && <TagFilter tags={offeredTags} tagIds={tagIds} onChange={setTagIds} />}
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto overscroll-contain bg-card px-2 pb-3">
        {isLoading && <p className="py-8 text-center text-muted-foreground text-sm">Loading...</p>}
        {isLoadingError && <LoadFailed what="Section templates" onRetry={refetch} />}
        {!isLoading && !isLoadingError && found.length === 0 && (
          <p className="py-8 text-center text-muted-foreground text-sm">No section templates found</p>
        )}
        {found.map((template) => (
          <TemplateRow key={template.id} template={template} onAdd={onAdd} />
        ))}
      </div>
    </>
  )
}

/**
 * Here a click anywhere on the row adds, with or without hover, unlike in the exercise row.
 * Without onAdd a click does nothing, but the row can still be dragged.
 */
function TemplateRow({
  template,
  onAdd,
}: {
  template: SectionTemplateView
  onAdd?: (template: SectionTemplateView) => void
}) {
  // A group without an exercises list counts as 0: groups with 3, none and 2 exercises give "5
  // exercises" and "3 groups".
  const groups = template.groups_json ?? []
  const exerciseCount = groups.reduce((sum, group) => sum + (group.exercises?.length ?? 0), 0)

  function handleDragStart(event: DragEvent<HTMLElement>) {
    // The complete view travels, groups and tags included, so a drop needs no lookup by id.
    event.dataTransfer.setData(TEMPLATE_DRAG_TYPE, JSON.stringify(template))
    event.dataTransfer.effectAllowed = 'copy'
    markWhileDragged(event.currentTarget)
  }

  // Three tags at most get a badge, and the rest become a number: five tags show three badges and
  // "+2".
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button in it takes the keyboard
    // biome-ignore lint/a11y/useKeyWithClickEvents: the button in it takes the keyboard
    <div draggable onDragStart={handleDragStart} onClick={() => onAdd?.(template)} className={LIBRARY_ROW_CLASS}>
      <GripVertical className="-mr-1 size-3.5 shrink-0 text-muted-foreground/50" aria-hidden />
      <span className="flex size-8 shrink-0 items-center justify-center rounded-[6px] bg-muted text-muted-foreground">
        <LayoutList className="size-4" aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="line-clamp-2 font-medium text-dense leading-4.5">{template.name}</span>
        <span className="block text-caption text-muted-foreground leading-4">
          {pluralize(exerciseCount, 'exercise')} · {pluralize(groups.length, 'group')}
        </span>
        {template.tags.length > 0 && (
          <span className="mt-1 flex flex-wrap gap-1">
            {template.tags.slice(0, 3).map((tag) => (
              <TagBadge key={tag.id} tag={tag} />
            ))}
            {template.tags.length > 3 && <Badge className="h-4.5 px-1.5 text-micro">+{template.tags.length - 3}</Badge>}
          </span>
        )}
      </span>
      <button
        type="button"
        aria-label={`Add ${template.name}`}
        onClick={(event) => {
          // The row around the button adds as well, so without this one click would add the
          // template twice.
          event.stopPropagation()
          onAdd?.(template)
        }}
        className={QUIET_ACTION_CLASS}
      >
        <Plus className="size-4" aria-hidden />
      </button>
    </div>
  )
}

/**
 * A tag without a colour gets no fill, which leaves the Badge in its default look.
 */
function TagBadge({ tag }: { tag: Tag }) {
  const fill = tag.color ? onTagColor(tag.color) : undefined
  return (
    <Badge className={`h-4.5 px-1.5 text-micro ${fill?.className ?? ''}`} style={fill?.style}>
      {tag.name}
    </Badge>
  )
}

function TagFilter({
  tags,
  tagIds,
  onChange,
}: {
  tags: Tag[]
  /**
   * The selection belongs to the parent. Each change is reported as a complete new list.
   */
  tagIds: string[]
  onChange: (tagIds: string[]) => void
}) {
  // Makes a new array rather than changing the old one, which React needs to notice the change.
  // With a and b chosen, toggling a gives b alone, and toggling c gives a, b, c.
  const toggle = (id: string) => onChange(tagIds.includes(id) ? tagIds.filter((one) => one !== id) : [...tagIds, id])
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button
          variant="outline"
          size="icon"
          title="Filter by tag"
          aria-label={tagIds.length > 0 ? `Filter by tag (${tagIds.length} active)` : 'Filter by tag'}
          className="relative"
        >
          <ListFilter />
          {tagIds.length > 0 && (
            <Badge variant="default" className="absolute -top-1.5 -right-1.5 h-4.5 px-1.5 text-micro">
              {tagIds.length}
            </Badge>
          )}
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" className="w-60 p-3">
        <h3 className="mb-1 font-semibold text-heading">Filter by Tag</h3>
        {tags.map((tag) => (
          <TickRow key={tag.id} checked={tagIds.includes(tag.id)} onToggle={() => toggle(tag.id)}>
            <TagBadge tag={tag} />
          </TickRow>
        ))}
        {tagIds.length > 0 && (
          <Button variant="ghost" size="sm" className="mt-2 w-full" onClick={() => onChange([])}>
            Clear Filters
          </Button>
        )}
      </PopoverContent>
    </Popover>
  )
}
