import type { LucideIcon } from 'lucide-react'
import type { ComponentType, ReactNode } from 'react'
import type { EditingRight } from '@/hooks/core/useViewOnly'
import type { TagCategory } from '@/lib/tags/records'
import type { FilterOption } from './filterSections'
import type { TemplateCardProps } from './TemplateCard'

export interface LibraryItem {
  id: string
  name: string
  created_at?: string | null
}

/** Everything in which one library of templates differs from another. */
export interface LibrarySettings<Item extends LibraryItem> {
  title: string
  subtitle: string
  words: LibraryWords
  /** Where this browser remembers whether cards or a list are shown. */
  viewKey: string
  newPath: string
  /** What a member must have the right to do to make new ones. */
  right: EditingRight
  editPath: (id: string) => string

  icon: LucideIcon
  iconColorClass?: string
  /** What a card says beside name and icon. */
  card: (item: Item) => Pick<TemplateCardProps, 'description' | 'imageUrl' | 'stats' | 'tags' | 'typeBadge'>
  /** What stands below the name in the list. */
  detail?: (item: Item) => ReactNode
  /** Between the name and the actions. */
  columns: readonly LibraryColumn<Item>[]
  filters: readonly LibraryFilter<Item>[]

  calls: LibraryCalls
  /** The tags that can be put on several items at once; none without it. */
  tagCategory?: TagCategory
  Preview: ComponentType<PreviewProps<Item>>
  /** Gives items to clients; not offered without it. */
  Assign?: ComponentType<AssignProps<Item>>
  /** What else the question before deleting says of these items. */
  DeletionNote?: ComponentType<{ ids: string[] }>
}

export interface LibraryColumn<Item> {
  key: string
  title: string
  cell: (item: Item) => ReactNode
  /** Makes the column sortable. */
  compare?: (a: Item, b: Item) => number
  /** Its width: "w-32". */
  className?: string
}

export interface LibraryFilter<Item> {
  id: string
  label: string
  /** What an item can be found by. The items together make the options. */
  valuesOf: (item: Item) => readonly FilterOption[]
  emptyText: string
  /** Left out while there is nothing to choose from. */
  hidesWhenEmpty?: boolean
}

export interface LibraryCalls {
  duplicate: (id: string) => Promise<unknown>
  remove: (id: string) => Promise<unknown>
  removeMany: (ids: string[]) => Promise<{ deleted: number }>
  tagMany?: (ids: string[], change: { addTagIds?: string[]; removeTagIds?: string[] }) => Promise<unknown>
  /** Has the library read again. */
  changed: () => unknown
}

export interface LibraryWords {
  /** What one item is called: "template". */
  item: string
  /** The same where a message begins with it: "Cardio template". */
  Item: string
  newItem: string
  nameTitle: string
  search: string
  selectAll: string
  deleted?: string
  noneDuplicated?: (count: number) => string
  tagged: (mode: 'add' | 'remove', tagCount: number, itemCount: number) => string
  noMatch: { title: string; description: string }
  empty: { title: string; description: string; action?: string }
}

export interface PreviewProps<Item> {
  item: Item
  open: boolean
  onOpenChange: (open: boolean) => void
  onEdit: () => void
}

export interface AssignProps<Item> {
  /** In the order in which they stand on the page. */
  items: Item[]
  open: boolean
  onOpenChange: (open: boolean) => void
  /** Called when it is done, however it went for each client. */
  onAssigned: () => void
}
