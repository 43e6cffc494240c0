/*
 * Puts ten thousand generated people through a virtual table, a virtual list and a virtual grid,
 * so that scrolling and searching can be tried at size. The typed text is debounced and then
 * filters the people once, and all three views take that same result. The row selection is kept by
 * id beside it and belongs to the table alone. The plain scroll area takes the first 60 people
 * whatever the search says.
 */
import { Ellipsis } from 'lucide-react'
import { useMemo, useState } from 'react'
import { Avatar } from '@/components/ui/Avatar'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { VirtualGrid } from '@/components/ui/lists/VirtualGrid'
import { VirtualList } from '@/components/ui/lists/VirtualList'
import { VirtualTableBody } from '@/components/ui/lists/VirtualTableBody'
import { Pagination } from '@/components/ui/Pagination'
import { Progress } from '@/components/ui/Progress'
import { ScrollArea } from '@/components/ui/ScrollArea'
import { SearchField } from '@/components/ui/SearchField'
import { Table, TableCell, TableHead, TableHeader, TableRow } from '@/components/ui/Table'
import { useDebounced } from '@/hooks/useDebounced'
import { initialsOf } from '@/lib/base/names'
import { matchesSearch } from '@/lib/base/search'
import { KitPanel } from './KitPanels'

const FIRST = ['Anna', 'Tomás', 'Eleni', 'Jonas', 'Priya', 'Sam', 'Nikos', 'Clara', 'Ivo', 'Hanna']
const LAST = ['Keller', 'Rivas', 'Markou', 'Weber', 'Nair', 'Whitlock', 'Vardas', 'Dumont', 'Petrov', 'Lind']
/**
 * The first name changes with every row and the last name with every tenth, so a pair returns
 * after 100 rows; the running number keeps names unique. Row 25 takes FIRST[5] and LAST[2] and
 * ends in 26. The share runs from 0 to 100 without looking random twice: rows 1, 2 and 3 get 37,
 * 74 and 10, and no value repeats within the first 101 rows.
 */
const PEOPLE = Array.from({ length: 10_000 }, (_, at) => ({
  id: at,
  name: `${FIRST[at % 10]} ${LAST[Math.floor(at / 10) % 10]} ${at + 1}`,
  share: (at * 37) % 101,
}))
/**
 * Derived from the generated array, so a field added there is known here without a second
 * declaration.
 */
type Person = (typeof PEOPLE)[number]

/**
 * The id stays with a person when the search shortens the list, whereas a position would pass to
 * somebody else. Standing outside the component, the function also keeps its identity between
 * renders.
 */
const keyOf = (person: Person) => person.id

/**
 * Ids divisible by 7 (0, 7, 14 and so on) get a second line, so the list has to deal with content
 * of unequal height although it is given a single rowHeight. The class min-h-12 is a floor, not a
 * fixed height, which lets those rows grow.
 */
const renderPerson = (person: Person) => (
  <div className="flex min-h-12 items-center gap-3 border-b px-4 py-2">
    <Avatar initials={initialsOf(person.name)} name={person.name} />
    <button type="button" className="flex-1 text-left font-medium">
      {person.name}
      {person.id % 7 === 0 && <span className="block text-muted-foreground text-xs">A row with a second line</span>}
    </button>
    <Badge variant="success">On track</Badge>
  </div>
)

/**
 * The class h-24 comes to 96 pixels at the usual root font size and matches the rowHeight of 96
 * given to the grid. Change the two together.
 */
const renderTile = (person: Person) => (
  <Card className="flex h-24 flex-col justify-between p-3">
    <span className="truncate font-medium">{person.name}</span>
    <Progress value={person.share} tone="success" aria-label="Consistency" />
  </Card>
)

export function KitLists() {
  const [search, setSearch] = useState('')
  // Drives the pagination control alone; the lists below are not cut into pages.
  const [page, setPage] = useState(5)
  // The field shows search at once, while the filter waits for this delayed copy, so fast typing
  // does not go through ten thousand names at each key.
  const wanted = useDebounced(search)
  // Recomputed only when the delayed text changes. Ticking a row or turning a page therefore hands
  // the virtual views the very same array.
  const people = useMemo(() => PEOPLE.filter((person) => matchesSearch(wanted, person.name)), [wanted])
  // Holds ids, not positions, so a ticked person stays ticked while a search hides the row. The
  // second person starts out selected.
  const [selected, setSelected] = useState<readonly number[]>([1])
  // Adds the id or takes it out, always as a new array: from 1, toggling 4 gives 1 and 4, and
  // toggling 1 then leaves 4.
  const toggle = (id: number) =>
    setSelected((ids) => (ids.includes(id) ? ids.filter((known) => known !== id) : [...ids, id]))
  // The fixed table layout takes column widths from the header, so they hold still while rows come
  // and go. Each row must spread rowProps, through which the virtual body reaches it. A share of
  // exactly 50 still counts as slipping; 51 is on track.
  return (
    <>
      <SearchField value={search} onChange={setSearch} placeholder="Search 10,000 clients..." />
      <Pagination page={page} pageCount={12} onPageChange={setPage} />
      <Card className="overflow-hidden">
        <Table wrapperClassName="max-h-96" className="table-fixed">
          <TableHeader>
            <TableRow>
              <TableHead className="w-11">
                <Checkbox aria-label="Select all" />
              </TableHead>
              <TableHead>Client</TableHead>
              <TableHead className="w-32">Health</TableHead>
              <TableHead className="w-44 phone:hidden">Consistency</TableHead>
              <TableHead className="w-14" />
            </TableRow>
          </TableHeader>
          <VirtualTableBody
            items={people}
            rowHeight={49}
            getKey={keyOf}
            renderRow={(person, rowProps) => (
              <TableRow {...rowProps} data-state={selected.includes(person.id) ? 'selected' : undefined}>
                <TableCell>
                  <Checkbox
                    aria-label={`Select ${person.name}`}
                    checked={selected.includes(person.id)}
                    onCheckedChange={() => toggle(person.id)}
                  />
                </TableCell>
                <TableCell>
                  <div className="flex items-center gap-2.5">
                    <Avatar initials={initialsOf(person.name)} name={person.name} />
                    <div className="min-w-0">
                      <div className="truncate font-medium">{person.name}</div>
                      <div className="truncate text-muted-foreground text-xs">Fat loss · week 6</div>
                    </div>
                  </div>
                </TableCell>
                <TableCell>
                  <Badge variant={person.share > 50 ? 'success' : 'warning'}>
                    {person.share > 50 ? 'On track' : 'Slipping'}
                  </Badge>
                </TableCell>
                <TableCell className="phone:hidden">
                  <div className="flex items-center gap-2 text-muted-foreground">
                    <Progress value={person.share} tone="success" className="w-16" aria-label="Consistency" />
                    {person.share}%
                  </div>
                </TableCell>
                <TableCell>
                  <Button variant="ghost" size="icon-sm" aria-label={`Actions for ${person.name}`}>
                    <Ellipsis />
                  </Button>
                </TableCell>
              </TableRow>
            )}
          />
        </Table>
      </Card>
      <div className="grid gap-3 md:grid-cols-2">
        <Card className="h-96 overflow-y-auto" data-testid="kit-own-list">
          <VirtualList items={people} rowHeight={49} getKey={keyOf} renderItem={renderPerson} label="Clients" />
        </Card>
        <ScrollArea className="h-96 rounded-panel border bg-card">
          {PEOPLE.slice(0, 60).map((person) => (
            <p key={person.id} className="px-4 py-1">
              {person.name}
            </p>
          ))}
        </ScrollArea>
      </div>
      <VirtualGrid
        items={people}
        minColumnWidth={200}
        rowHeight={96}
        getKey={keyOf}
        renderItem={renderTile}
        label="Clients as cards"
      />
      <KitPanel />
    </>
  )
}
