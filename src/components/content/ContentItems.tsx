/*
 * Draws one library item as a card or as a list row, with its icon, name, details and actions
 * menu. In both, the name is a real button whose invisible overlay stretches across the whole
 * item, and the menu is lifted above it so that its clicks don't open the item. This works only
 * inside a wrapper that is `relative`, which bounds the overlay, and that carries `group/item`,
 * which the menu's hover style looks for. Both forms pass clicks to the page's actions and keep no
 * state.
 */
import { format, parseISO } from 'date-fns'
import { EyeOff } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { usePhoneLayout } from '@/hooks/layout'
import { folderCountText, isViewOnly, kindAndSize, type LibraryItem, typeLabelOf } from '@/lib/content/items'
import { formatFileSize } from '@/lib/media/files'
import { ContentIcon } from './ContentIcon'
import { type ContentActions, ContentItemMenu } from './ContentItemMenu'

interface ContentItemProps {
  item: LibraryItem
  actions: ContentActions
}

/** Its click area is the whole card or row. */
const OPEN_CLASS =
  'min-w-0 text-left outline-none after:absolute after:inset-0 after:rounded-card focus-visible:after:outline-2 focus-visible:after:outline-ring'
/** Above that area. On the desk it shows under the pointer. */
const MENU_CLASS =
  'relative z-10 text-muted-foreground opacity-0 transition-opacity focus-visible:opacity-100 group-hover/item:opacity-100 data-[state=open]:opacity-100 touch:opacity-100 phone:opacity-100'

/**
 * The title serves the pointer and the hidden text serves screen readers, as the icon itself is
 * left out for them.
 */
const ViewOnlyMark = () => (
  <span title="View only" className="inline-flex shrink-0 text-muted-foreground">
    <EyeOff className="size-3.5" aria-hidden />
    <span className="sr-only">View only</span>
  </span>
)

/**
 * Names are cut after two lines, so the button's title holds the full one. The line below gives a
 * folder its count text and a file its size and a date without the year, such as "Mar 5".
 */
export function ContentItemCard({ item, actions }: ContentItemProps) {
  return (
    <article className="group/item relative flex h-full flex-col gap-1 rounded-card border border-border bg-card p-3 transition-colors hover:border-input hover:bg-accent/40">
      <div className="flex items-start justify-between">
        <ContentIcon item={item} className="mt-1 size-7" />
        <ContentItemMenu item={item} actions={actions} className={`${MENU_CLASS} -mt-1 -mr-1.5`} />
      </div>
      <div className="mt-1 flex items-center gap-1.5">
        <button type="button" title={item.name} onClick={() => actions.open(item)} className={OPEN_CLASS}>
          <span className="wrap-anywhere line-clamp-2 font-medium text-sm">{item.name}</span>
        </button>
        {isViewOnly(item) && <ViewOnlyMark />}
      </div>
      <p className="text-muted-foreground text-xs">
        {item.type === 'folder'
          ? folderCountText(item)
          : `${formatFileSize(item.file_size)} · ${format(parseISO(item.created_at), 'MMM d')}`}
      </p>
      {item.give_to_new_clients && <p className="text-primary text-xs">every new client</p>}
    </article>
  )
}

/** Of the desk's list, for its head and its rows. */
export const CONTENT_COLUMNS = 'grid grid-cols-[minmax(0,1fr)_8.5rem_5.5rem_7rem_2.5rem] items-center gap-3 px-3'

/**
 * The name block and the menu are built once and placed in either layout. On a phone there are no
 * columns, so kind, size, date and the new-client note move into one line under the name.
 */
export function ContentItemRow({ item, actions }: ContentItemProps) {
  const isPhone = usePhoneLayout()
  const date = format(parseISO(item.created_at), 'MMM d, yyyy')
  // Files get a muted icon here in place of the colour of their kind, so folders stand out in the
  // list. In the phone's line, filter(Boolean) drops the note when the flag is off, so no
  // separator is left over: a, b and false give "a · b".
  const name = (
    <div className="flex min-w-0 items-center gap-3">
      <ContentIcon item={item} className={item.type === 'folder' ? '' : 'text-muted-foreground'} />
      <div className="min-w-0">
        <div className="flex items-center gap-1.5">
          <button type="button" onClick={() => actions.open(item)} className={OPEN_CLASS}>
            <span className="wrap-anywhere block font-medium text-sm">{item.name}</span>
          </button>
          {isViewOnly(item) && <ViewOnlyMark />}
          {!isPhone && item.give_to_new_clients && (
            <span className="shrink-0 text-primary text-xs">every new client</span>
          )}
        </div>
        {isPhone && (
          <p className="text-muted-foreground text-xs">
            {[kindAndSize(item), date, item.give_to_new_clients && 'every new client'].filter(Boolean).join(' · ')}
          </p>
        )}
      </div>
    </div>
  )
  // Its class lifts it above the name's click area; without that, a click on the menu button would
  // open the item.
  const menu = <ContentItemMenu item={item} actions={actions} className={MENU_CLASS} />
  // Rows have square corners, so the last class also squares the focus outline that the name's
  // button draws around the row.
  const rowClass =
    'group/item relative min-h-11 border-border border-b transition-colors hover:bg-accent/40 [&_button]:after:rounded-none'
  if (isPhone) {
    return (
      <div className={`${rowClass} flex items-center justify-between gap-2 py-2 pl-3`}>
        {name}
        {menu}
      </div>
    )
  }
  // The children have to match the five columns of CONTENT_COLUMNS in number and order: name,
  // type, size, date, menu. The size cell is therefore drawn for a folder too, though empty;
  // leaving it out would shift the date and the menu one column to the left.
  return (
    <div className={`${rowClass} ${CONTENT_COLUMNS} py-1.5`}>
      {name}
      <span>
        <Badge variant={item.type === 'folder' ? 'outline' : 'neutral'}>{typeLabelOf(item)}</Badge>
      </span>
      <span className="text-dense text-muted-foreground tabular-nums">
        {item.type === 'file' && formatFileSize(item.file_size)}
      </span>
      <span className="text-dense text-muted-foreground">{date}</span>
      {menu}
    </div>
  )
}
