/*
 * Shows the clients as a sortable table with a checkbox, quick actions and a menu for each. The
 * header reports sorting and select-all to the parent, which owns both states and passes them back
 * as props; the rows report through `tools`. An empty list gets a plain body with skeletons or the
 * `empty` node, any other a virtual one that calls `renderRow` for its rows. Where the table is
 * too narrow for the fact columns, each row repeats the facts in a line under the name.
 */
import { MessageSquare, UserRound } from 'lucide-react'
import { memo, type ReactNode } from 'react'
import { Link } from 'react-router'
import { TagChips } from '@/components/tags/TagChip'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { SortableTableHead } from '@/components/ui/lists/SortableTableHead'
import { VirtualTableBody, type VirtualTableRowProps } from '@/components/ui/lists/VirtualTableBody'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { Hint } from '@/components/ui/Tooltip'
import type { RowTools } from '@/hooks/home/clients/useClientActions'
import type { SortDirection } from '@/hooks/useTableSort'
import { clientPath } from '@/lib/client/links'
import { momentOfActivity, relativeDays } from '@/lib/home/clients/health'
import type { ClientSortKey, ListedClient } from '@/lib/home/clients/list'
import { ClientActions } from './ClientActions'
import { ClientAvatar, ClientLink, OpenInTabButton } from './ClientLink'
import { ClientRowSkeleton, QUICK_ACTIONS_CLASS } from './ClientsSkeleton'
import type { ClientItemProps } from './clientItem'
import { ExplainedHealth, HealthDot } from './HealthMark'

interface ClientsTableProps {
  items: ListedClient[]
  /**
   * Can hold ids that are not in `items`, for instance of clients that a filter hides. Its size
   * therefore says nothing by itself about how many listed rows are ticked.
   */
  selectedIds: ReadonlySet<string>
  /**
   * Clients open as a tab: their row has a dot on the avatar and no button to open a tab.
   */
  openIds: ReadonlySet<string>
  tools: RowTools
  sortKey: string
  sortDir: SortDirection
  /**
   * Receives just the column that was clicked. Working out the new direction and ordering `items`
   * are up to the parent, since the rows are drawn in the order they come in.
   */
  onSort: (column: ClientSortKey) => void
  onSelectAll: () => void
  /**
   * Looked at just when `items` is empty, so rows that are already there stay visible during a
   * reload.
   */
  loading: boolean
  /** Stands in for the rows when there are none. */
  empty: ReactNode
}

/** `ClientRowSkeleton` has a cell for each of them too. */
const COLUMNS = 7
/** More would make a narrow row four lines high. */
const ROW_TAGS = 3

/** On smaller screens the names need the room: titles wrap, and arrows that say nothing yet go. */
const FACT_CLASS =
  'max-md:hidden max-xl:whitespace-normal max-xl:leading-3.5 *:text-left max-xl:[&[aria-sort=none]_svg]:hidden'

export function ClientsTable(props: ClientsTableProps) {
  const { items, selectedIds, openIds, tools, sortKey, sortDir, onSort, onSelectAll, loading, empty } = props
  // True when the selection is exactly the listed clients. The first test is needed because
  // `every` is true for an empty list. The size test catches selected clients outside the list:
  // with 5 listed and 7 selected the box is 'indeterminate', even if all 5 are ticked. Equal sizes
  // are not enough either, as 5 selected may be 4 listed ones and a hidden one, which `every`
  // finds out.
  const areAllSelected =
    items.length > 0 && selectedIds.size === items.length && items.every(({ client }) => selectedIds.has(client.id))
  // Spread into each of the four sortable titles, so that they all show the same sort. Their
  // `columnKey` values must be valid `ClientSortKey` names, as that is what `onSort` receives.
  const sort = { sortKey, sortDir, onSort }

  // The row count for screen readers is the whole list plus the title row, because a virtual body
  // need not have every row in the page. The column widths are set on the titles, and
  // `table-fixed` makes the browser keep to them whatever the cells contain; the name column has
  // no width and takes what is left.
  return (
    // Clipped, not hidden: the titles stay in view while the page scrolls.
    <Card className="@container overflow-clip">
      <Table className="table-fixed" wrapperClassName="overflow-visible" aria-rowcount={items.length + 1}>
        <TableHeader className="-top-2">
          <TableRow>
            <TableHead className="w-11 pl-3.5">
              <Checkbox
                aria-label="Select all clients"
                disabled={items.length === 0}
                checked={areAllSelected || (selectedIds.size > 0 && 'indeterminate')}
                onCheckedChange={onSelectAll}
              />
            </TableHead>
            <SortableTableHead columnKey="name" {...sort}>
              Client
            </SortableTableHead>
            <TableHead className={`w-21 touch:w-23 ${QUICK_ACTIONS_CLASS}`}>
              <span className="sr-only">Quick actions</span>
            </TableHead>
            <SortableTableHead columnKey="health" className={`w-28 xl:w-[15%] ${FACT_CLASS}`} {...sort}>
              Health
            </SortableTableHead>
            <SortableTableHead columnKey="check_in_day" className={`w-25 xl:w-[14%] ${FACT_CLASS}`} {...sort}>
              Check-in Day
            </SortableTableHead>
            <SortableTableHead columnKey="last_contact" className={`w-22 xl:w-[14%] ${FACT_CLASS}`} {...sort}>
              <span title="The client's last workout, check-in, message or log">Last Activity</span>
            </SortableTableHead>
            <TableHead className="w-14">
              <span className="sr-only">Actions</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        {items.length === 0 ? (
          <TableBody>
            {loading ? (
              [1, 2, 3].map((row) => <ClientRowSkeleton key={row} />)
            ) : (
              <TableRow className="hover:bg-transparent">
                <TableCell colSpan={COLUMNS}>{empty}</TableCell>
              </TableRow>
            )}
          </TableBody>
        ) : (
          <VirtualTableBody
            items={items}
            rowHeight={49}
            getKey={(item) => item.client.id}
            renderRow={(item, rowProps) => (
              <ClientRow
                key={item.client.id}
                item={item}
                isSelected={selectedIds.has(item.client.id)}
                isOpen={openIds.has(item.client.id)}
                tools={tools}
                rowRef={rowProps.ref}
                index={rowProps['data-index']}
              />
            )}
          />
        )}
      </Table>
    </Card>
  )
}

/**
 * Adds what the virtual body hands over for each row to the props that a card takes as well.
 */
interface ClientRowProps extends ClientItemProps {
  /**
   * Has to end up on the same table row as `data-index`, since `VirtualTableBody` supplies the two
   * together.
   */
  rowRef: VirtualTableRowProps['ref']
  /**
   * Position in the full list, counted from 0, not the position among the rows now in the page.
   */
  index: number
}

/**
 * Memoized for the same reason as the cards: the booleans come ready from the table, so a new
 * selection redraws just the rows whose tick changed. `index` is a prop too, so sorting redraws
 * the rows that move.
 */
const ClientRow = memo(function ClientRow({ item, isSelected, isOpen, tools, rowRef, index }: ClientRowProps) {
  // `toldApartBy` is an extra line under the name and is left out when it is empty. `health`
  // appears twice, as a dot with its label in the narrow line and explained in its own column, and
  // CSS shows one of them at a time.
  const { client, health, toldApartBy } = item
  // The days can be missing, and 0 is a real value. The narrow line therefore tests `days !=
  // null`: a plain `days &&` would make React print a bare 0. That line also cuts the check-in day
  // to three letters, so Monday becomes "Mon", and leaves out whatever is missing along with its
  // dot.
  const { days_since_activity: days, last_activity_at } = client
  // `aria-rowindex` counts from 1 and the titles are row 1, so the client at index 0 is row 2.
  // With 40 clients the last one has index 39 and row 41, which equals the table's `aria-rowcount`
  // of 40 + 1. The `group` class is what lets the tab button and the quick actions react to the
  // pointer anywhere over the row.
  return (
    <TableRow
      ref={rowRef}
      data-index={index}
      aria-rowindex={index + 2}
      data-state={isSelected ? 'selected' : undefined}
      className="group"
    >
      <TableCell className="pl-3.5">
        <Checkbox
          aria-label={`Select ${client.full_name}`}
          checked={isSelected}
          onCheckedChange={() => tools.onSelect(client.id)}
        />
      </TableCell>
      <TableCell scope="row">
        <div className="relative flex items-center gap-2">
          <ClientLink
            client={client}
            onAction={tools.onAction}
            className="group/link flex min-w-0 items-center gap-3 rounded-control py-0.5 touch:-my-1 touch:min-h-11 max-md:flex-1 md:max-lg:gap-2"
          >
            <ClientAvatar client={client} isOpen={isOpen} />
            <span className="min-w-0">
              <span className="flex flex-wrap items-center gap-1">
                <span className="wrap-anywhere font-medium group-hover/link:underline max-md:text-roomy">
                  {client.full_name}
                </span>
                <TagChips tags={client.tags} most={ROW_TAGS} />
              </span>
              {toldApartBy && <span className="wrap-anywhere block text-muted-foreground text-xs">{toldApartBy}</span>}
              <span className="hidden items-center gap-1.5 truncate text-dense text-muted-foreground max-md:flex">
                <HealthDot level={health.level} />
                <span className="truncate">
                  {health.label}
                  {client.check_in_day && ` · ${client.check_in_day.slice(0, 3)}`}
                  {days != null && ` · ${relativeDays(days)}`}
                </span>
              </span>
            </span>
          </ClientLink>
          {!isOpen && (
            <OpenInTabButton
              client={client}
              onAction={tools.onAction}
              className="ml-auto max-xl:absolute max-xl:right-0 max-xl:bg-card"
            />
          )}
        </div>
      </TableCell>
      <TableCell className={`touch:px-0 ${QUICK_ACTIONS_CLASS}`}>
        <span className="flex gap-0.5 text-muted-foreground opacity-60 transition-opacity focus-within:opacity-100 group-hover:opacity-100">
          <Hint text="View Profile">
            <Button asChild variant="ghost" size="icon-sm" className="text-inherit hover:text-foreground">
              <Link to={clientPath(client.id)} aria-label="View Profile">
                <UserRound />
              </Link>
            </Button>
          </Hint>
          <Hint text="Message">
            <Button
              variant="ghost"
              size="icon-sm"
              aria-label="Message"
              className="text-inherit hover:text-foreground"
              onClick={() => tools.onAction('message', client)}
            >
              <MessageSquare />
            </Button>
          </Hint>
        </span>
      </TableCell>
      <TableCell className="max-md:hidden">
        <ExplainedHealth health={health} />
      </TableCell>
      <TableCell className="text-muted-foreground max-md:hidden">{client.check_in_day || '-'}</TableCell>
      <TableCell className="text-muted-foreground max-md:hidden" title={momentOfActivity(last_activity_at)}>
        {relativeDays(days)}
      </TableCell>
      <TableCell className="pr-2 text-right max-md:pr-1 max-md:pl-0">
        <ClientActions client={client} tools={tools} />
      </TableCell>
    </TableRow>
  )
})
