// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { Table, TableCell, TableRow } from '../Table'
import { VirtualGrid } from './VirtualGrid'
import { VirtualList } from './VirtualList'
import { VirtualTableBody, type VirtualTableRowProps } from './VirtualTableBody'

/**
 * Made once outside `Page`, so that items and functions stay the same between renders; rows that
 * compare their props then find nothing changed.
 */
const list = { items: ['Anna', 'Ben', 'Cleo'], rowHeight: 40, getKey: (name: string) => name }
const item = vi.fn((name: string) => <p>{name}</p>)
const row = vi.fn((name: string, place: VirtualTableRowProps) => (
  <TableRow {...place}>
    <TableCell>{name}</TableCell>
  </TableRow>
))

const Page = ({ search }: { search: string }) => (
  <>
    <h1>{search}</h1>
    <VirtualList {...list} renderItem={item} />
    <VirtualGrid {...list} minColumnWidth={100} renderItem={item} />
    <Table>
      <VirtualTableBody {...list} renderRow={row} />
    </Table>
  </>
)

test('a letter typed beside a long list renders none of its items anew', () => {
  const { getByRole, rerender } = render(<Page search="" />)
  const rendered = () => [item.mock.calls.length, row.mock.calls.length]
  // The list and the grid share `item`, three names each, hence 6; the table calls `row` for its
  // 3. Three rows are few enough that all are rendered, whatever is in view.
  expect(rendered()).toEqual([6, 3])
  rerender(<Page search="a" />)
  expect(getByRole('heading').textContent).toBe('a')
  expect(rendered()).toEqual([6, 3])
})
