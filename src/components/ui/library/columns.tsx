/*
 * Builds the date column, the tag column and the tag filter that libraries can share. The tag
 * parts take a tagsOf function, so they work for items of any shape, and column and filter read
 * the same tags if given the same function.
 */
import { TagBadges } from '../tags/TagBadges'
import type { FilterOption } from './filterSections'
import type { LibraryColumn, LibraryFilter, LibraryItem } from './settings'

interface ItemTag {
  id: string
  name: string
  color?: string | null
}

/* What most libraries have: when an item was made, and its tags. */

export const createdColumn: LibraryColumn<LibraryItem> = {
  key: 'created',
  title: 'Created',
  className: 'w-28',
  // Moments in the server's one form stand in the order of time.
  compare: (a, b) => compareTexts(a.created_at ?? '', b.created_at ?? ''),
  cell: ({ created_at }) => (created_at ? new Date(created_at).toLocaleDateString() : '-'),
}

const compareTexts = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0)

export const tagsColumn = <Item,>(tagsOf: (item: Item) => readonly ItemTag[]): LibraryColumn<Item> => ({
  key: 'tags',
  title: 'Tags',
  className: 'w-36 xl:w-56',
  cell: (item) => <TagBadges tags={tagsOf(item)} />,
})

/**
 * The id is the value, so two tags with the same name stay apart. Without a colour, swatchClass is
 * left out altogether.
 */
export const tagOption = ({ id, name, color }: ItemTag): FilterOption => ({
  value: id,
  label: name,
  ...(color && { swatchClass: color }),
})

export const tagsFilter = <Item,>(
  tagsOf: (item: Item) => readonly ItemTag[],
  emptyText: string,
): LibraryFilter<Item> => ({
  id: 'tags',
  label: 'Filter by Tags',
  emptyText,
  valuesOf: (item) => tagsOf(item).map(tagOption),
})
