/*
 * Draws a list of people in one of two layouts, a table or compact rows on a phone, both
 * virtualized for long lists. The caller keeps its own item type and supplies `rowOf`, which turns
 * an item into the texts, badge and actions that either layout needs. Opening works on the item
 * itself, not on the derived row. `Person` draws picture and name in both layouts and can be used
 * outside the list.
 */
import { User } from 'lucide-react'
import type { ReactNode } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Avatar } from '@/components/ui/Avatar'
import { Card } from '@/components/ui/Card'
import { type ItemAction, ItemActionsMenu } from '@/components/ui/ItemActions'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { VirtualTableBody } from '@/components/ui/lists/VirtualTableBody'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { usePhoneLayout } from '@/hooks/layout'
import { initialsOf } from '@/lib/base/names'

/**
 * What a caller derives from its item. Both layouts read from it, so a field used by only one of
 * them still has to suit the other's absence of it.
 */
export interface PersonRow {
  id: string
  name: string
  /** Nothing for somebody who is no client. */
  client?: { full_name: string; avatar_url?: string | null } | null
  /** Below the name; phones show `phoneDetail` there. */
  detail?: ReactNode
  /**
   * Phones have no date column, so a date they should show belongs in here.
   */
  phoneDetail: ReactNode
  /**
   * Read by the table only.
   */
  date: ReactNode
  status: ReactNode
  /**
   * The table puts these in a menu, phones in a sheet; both get the same list.
   */
  actions: ItemAction[]
  /** Below the name in the sheet of actions. */
  actionsFor?: string
}

interface PeopleListProps<Item> {
  label: string
  items: readonly Item[]
  /**
   * Runs while a row is being drawn, and again when it is redrawn, so it should be cheap and
   * change nothing.
   */
  rowOf: (item: Item) => PersonRow
  personTitle: string
  dateTitle: string
  /** A click anywhere in the row. */
  onOpen?: (item: Item) => void
}

/** Who has to do with a form, and how it stands with them: a table, or rows on a phone. */
export function PeopleList<Item extends { id: string }>({ label, items, rowOf, ...more }: PeopleListProps<Item>) {
  const { personTitle, dateTitle, onOpen } = more
  // `onOpen` is wrapped only if it was given. `PhoneRow` takes its absence as the sign to draw a
  // plain block in place of a button.
  if (usePhoneLayout()) {
    return (
      <Card className="overflow-hidden">
        <VirtualList
          items={items}
          rowHeight={60}
          label={label}
          getKey={(item) => item.id}
          renderItem={(item) => <PhoneRow row={rowOf(item)} onOpen={onOpen && (() => onOpen(item))} />}
        />
      </Card>
    )
  }
  // With the fixed layout the three set widths hold and the name takes the rest. Automatic widths
  // would follow the rows present at the moment and shift while scrolling.
  return (
    <Card className="overflow-hidden">
      <Table className="table-fixed">
        <TableHeader>
          <TableRow>
            <TableHead>{personTitle}</TableHead>
            <TableHead className="w-40">{dateTitle}</TableHead>
            <TableHead className="w-32">Status</TableHead>
            <TableHead className="w-14">
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        <VirtualTableBody
          items={items}
          rowHeight={57}
          getKey={(item) => item.id}
          renderRow={(item, { ref, ...rowProps }) => {
            // `ref` and `rowProps` come from the virtual body and have to land on the row element.
            // The props for opening are spread after them, so their `className` and `onClick` win
            // if both are set.
            const row = rowOf(item)
            // The last cell stops its clicks, or using the menu would open the item as well. React
            // passes events up the component tree, so this also holds for menu parts drawn
            // elsewhere in the page.
            return (
              <TableRow
                ref={ref}
                {...rowProps}
                {...(onOpen && { className: 'cursor-pointer', onClick: () => onOpen(item) })}
              >
                <TableCell>
                  <Person row={row} detail={row.detail} isLink={onOpen !== undefined} />
                </TableCell>
                <TableCell>{row.date}</TableCell>
                <TableCell>{row.status}</TableCell>
                <TableCell className="text-right" onClick={(event) => event.stopPropagation()}>
                  <ActionsMenu itemName={row.name} actions={row.actions} />
                </TableCell>
              </TableRow>
            )
          }}
        />
      </Table>
    </Card>
  )
}

/**
 * The actions sit beside the button and not inside it: a button may not contain another, and a tap
 * on the menu never reaches `onOpen`.
 */
function PhoneRow({ row, onOpen }: { row: PersonRow; onOpen?: () => void }) {
  // `isLink` is left out because the name would become a button within the row's button.
  const content = (
    <>
      <Person row={row} detail={row.phoneDetail} />
      {row.status}
    </>
  )
  const className = 'flex min-h-14 min-w-0 flex-1 items-center gap-3 px-3 py-2 text-left'
  return (
    <div className="flex items-center pr-1">
      {onOpen ? (
        <button type="button" onClick={onOpen} className={`${className} active:bg-accent`}>
          {content}
        </button>
      ) : (
        <div className={className}>{content}</div>
      )}
      <ItemActionsMenu itemName={row.name} subtitle={row.actionsFor} actions={row.actions} />
    </div>
  )
}

interface PersonProps {
  /**
   * Only name and picture are needed, so a caller without a full row can pass just these two.
   */
  row: Pick<PersonRow, 'name' | 'client'>
  detail?: ReactNode
  /**
   * Set this only where an element around it handles the click, since the button inside has no
   * handler of its own.
   */
  isLink?: boolean
}

/** Somebody with their picture, or a sign in its place. */
export const Person = ({ row: { name, client }, detail, isLink = false }: PersonProps) => (
  <span className="flex min-w-0 flex-1 items-center gap-3">
    {client ? (
      <Avatar name={client.full_name} initials={initialsOf(client.full_name)} src={client.avatar_url} aria-hidden />
    ) : (
      <span className="flex size-8 shrink-0 items-center justify-center rounded-full bg-muted text-muted-foreground">
        <User className="size-4" aria-hidden />
      </span>
    )}
    <span className="wrap-anywhere min-w-0">
      {isLink ? (
        // The click reaches the row, which opens; the button brings the keyboard.
        <button type="button" className="rounded-sm text-left font-medium">
          {name}
        </button>
      ) : (
        <span className="block font-medium">{name}</span>
      )}
      {detail && <span className="block text-muted-foreground text-xs">{detail}</span>}
    </span>
  </span>
)
