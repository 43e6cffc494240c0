/*
 * Shows a period's expenses: tiles with totals, a log, and exports. Two sources feed it: the log
 * lists the expenses of the demo data, while the tiles and the CSV count those of the books, which
 * may be samples and are then marked as such. Both are cut to the same period. One dialog serves
 * adding and editing, opened from the buttons with no subject or from a row with its expense. The
 * log has a card layout for phones and a table for wider screens, built on shared helpers.
 */
import { Download, Ellipsis, Files, FileText, Pencil, Plus, Repeat, Trash2 } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Chip } from '@/components/ui/Chip'
import { ItemActionsSheet } from '@/components/ui/ItemActions'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { Hint } from '@/components/ui/Tooltip'
import { downloadInvoice } from '@/hooks/business/expenseFiles'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useBooks } from '@/hooks/business/useBooks'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { saveCsv } from '@/hooks/saveFile'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import { expensesCsv, expensesFileName } from '@/lib/business/expenses'
import {
  formatAmount,
  formatTotal,
  inPeriod,
  largest,
  newestFirst,
  type Period,
  sumOf,
  sumsBy,
} from '@/lib/business/figures'
import type { DemoExpense } from '@/lib/business/records'
import { isSampleExpense } from '@/lib/business/samples'
import { FigureBox } from '../FigureBox'
import { PINNED_CLASS, RecordTable } from '../RecordTable'
import { SampleFigures, SampleMark } from '../Samples'
import { ExpenseDialog } from './ExpenseDialog'

export function ExpensesTab({ period }: { period: Period }) {
  const isPhone = usePhoneLayout()
  // What the log shows and what the invoice export counts. The totals don't come from this list,
  // so the two can differ.
  const expenses = newestFirst(inPeriod(useDemoData().expenses, period))
  const books = useBooks()
  // The lines of the CSV. They come from the same books as the tiles, so the file adds up to the
  // total on the screen.
  const counted = newestFirst(inPeriod(books.expenses, period))
  // An undefined subject means a new expense; the rows pass the one to edit.
  const editor = useDialog<DemoExpense | undefined>()
  const more = useDialog()

  function exportCsv() {
    // Samples get a mark in the note, so the file still tells them from real expenses once it has
    // left the app: "Team lunch" becomes "Sample: Team lunch". The spread makes copies, which
    // leaves the records themselves unchanged.
    const lines = books.areSamples ? counted.map((one) => ({ ...one, note: `Sample: ${one.note}` })) : counted
    saveCsv(expensesCsv(lines), expensesFileName(period))
    toast.success('CSV exported successfully')
  }

  // Looks at the listed expenses of this period alone, so an invoice from another period doesn't
  // count. Either outcome is just a message; the invoices themselves are downloaded one at a time
  // from their rows.
  function exportInvoices() {
    const count = expenses.filter(({ invoiceFile }) => invoiceFile).length
    if (count === 0) toast.error('No invoices to export')
    else toast.info('Nothing was exported (demo). Download each invoice from its row.')
  }

  return (
    <>
      <SampleFigures when={books.areSamples} />
      <ExpenseTiles expenses={inPeriod(books.expenses, period)} />
      {isPhone ? (
        <>
          <div className="flex items-center justify-between">
            <h2 className="font-semibold text-heading">Expenses Log</h2>
            <Chip
              variant="icon"
              icon={<Ellipsis />}
              aria-label="More actions"
              data-testid="mobile-expenses-more"
              onClick={() => more.show()}
            />
          </div>
          <Button onClick={() => editor.show(undefined)}>
            <Plus />
            Add Expense
          </Button>
          <ItemActionsSheet
            {...more.props}
            title="Expenses"
            data-testid="mobile-expenses-more-sheet"
            actions={[
              { label: 'Export CSV', icon: <Download />, onClick: exportCsv },
              { label: 'Export invoices', icon: <Files />, onClick: exportInvoices },
            ]}
          />
        </>
      ) : (
        <div className="flex flex-wrap items-center gap-2">
          <h2 className="mr-auto font-semibold text-heading">Expenses Log</h2>
          <Button variant="outline" size="sm" onClick={exportCsv}>
            <Download />
            Export CSV
          </Button>
          <Button variant="outline" size="sm" onClick={exportInvoices}>
            <Files />
            Export Invoices
          </Button>
          <Button size="sm" onClick={() => editor.show(undefined)}>
            <Plus />
            Add Expense
          </Button>
        </div>
      )}
      <ExpenseList expenses={expenses} onEdit={editor.show} />
      <ExpenseDialog {...editor.props} expense={editor.subject} />
    </>
  )
}

/** The total, and the three categories that cost most. */
const ExpenseTiles = ({ expenses }: { expenses: DemoExpense[] }) => (
  <div className="grid grid-cols-2 gap-3 md:grid-cols-4 phone:gap-2">
    <FigureBox label="Total Expenses" className="text-destructive">
      {formatTotal(sumOf(expenses))}
    </FigureBox>
    {largest(
      sumsBy(expenses, ({ category }) => category),
      3,
    ).map(({ name, sum }) => (
      <FigureBox key={name} label={name}>
        {formatTotal(sum)}
      </FigureBox>
    ))}
  </div>
)

/**
 * Shared by both layouts so that they say the same when the period has no expenses.
 */
const EMPTY = 'No expenses for this period'

/**
 * Draws the log in one of two layouts. The menu, the recurrence badge and the category are made by
 * helpers that both use, so a change to one of them shows in both. Editing is handed to the
 * parent, which owns the dialog, while deleting is done here.
 */
function ExpenseList({ expenses, onEdit }: { expenses: DemoExpense[]; onEdit: (expense: DemoExpense) => void }) {
  const isPhone = usePhoneLayout()
  const { deleteExpense } = useDemoData()

  // An expense has no name, so its category and amount stand in for one, such as "Travel 42.5".
  // The amount is the raw number here, not the formatted one.
  const menuOf = (expense: DemoExpense) => (
    <ActionsMenu
      itemName={`${expense.category} ${expense.amount}`}
      actions={[
        { label: 'Edit', icon: <Pencil />, onClick: () => onEdit(expense) },
        {
          label: 'Delete',
          icon: <Trash2 />,
          destructive: true,
          // The deletion is passed as a function, so it runs inside storeAndTell and not before
          // it.
          onClick: () => void storeAndTell(() => deleteExpense(expense.id), 'Expense deleted'),
        },
      ]}
    />
  )
  // Gives null for an expense that doesn't recur. The phone card turns that into "No" with ??,
  // while the table leaves the cell empty.
  const recurringOf = ({ isRecurring, recurringFrequency }: DemoExpense) =>
    isRecurring ? (
      <Badge variant="outline">
        <Repeat />
        {recurringFrequency}
      </Badge>
    ) : null
  // Decides the sample mark for each expense by itself and not from the books, since the log lists
  // the demo data's own expenses. The badge may wrap and grow in height because categories can be
  // typed freely and be long.
  const categoryOf = (expense: DemoExpense) => (
    <SampleMark when={isSampleExpense(expense)}>
      <Badge variant="secondary" className="wrap-anywhere h-auto min-h-5.5 max-w-full shrink whitespace-normal py-0.5">
        {expense.category}
      </Badge>
    </SampleMark>
  )

  // The hooks are called above this return, as React needs them in the same order on each render.
  // The card leaves the note field out altogether when there is none, but always states recurrence
  // and invoice.
  if (isPhone) {
    return (
      <VirtualCardList
        items={expenses}
        rowHeight={150}
        getKey={({ id }) => id}
        empty={EMPTY}
        testId="mobile-expenses-cards"
        renderCard={(expense, place) => (
          <CardRow
            key={expense.id}
            place={place}
            title={
              <span className="flex flex-wrap items-center gap-2">
                {categoryOf(expense)}
                <span className="tabular-nums">{formatAmount(expense.amount)}</span>
              </span>
            }
            subtitle={formatDay(expense.date)}
            trailing={menuOf(expense)}
            fields={[
              ...(expense.note
                ? [{ label: 'Note', value: <span className="line-clamp-2">{expense.note}</span>, full: true }]
                : []),
              { label: 'Recurring', value: recurringOf(expense) ?? 'No' },
              {
                label: 'Invoice',
                value: expense.invoiceFile ? (
                  <button
                    type="button"
                    className="flex min-h-11 max-w-full items-center gap-1.5 text-left underline underline-offset-4"
                    onClick={() => downloadInvoice(expense)}
                  >
                    <FileText className="size-4 shrink-0 text-muted-foreground" aria-hidden />
                    <span className="wrap-anywhere">{expense.invoiceFileName || 'Invoice'}</span>
                  </button>
                ) : (
                  'None'
                ),
              },
            ]}
          />
        )}
      />
    )
  }
  // Recurring and Invoice are set to fold under Note, which they name by its title; renaming that
  // column means changing both. The same goes for columnsFit, which has to be looked at again when
  // the widths change.
  return (
    <RecordTable
      items={expenses}
      empty={EMPTY}
      className="min-w-160"
      columnsFit={750}
      columns={[
        { title: 'Date', className: 'w-28', cell: ({ date }) => formatDay(date) },
        { title: 'Category', className: 'w-[18%]', cell: categoryOf },
        {
          title: 'Amount',
          className: 'w-24',
          // Digits of equal width keep the amounts lined up from row to row.
          cell: ({ amount }) => <span className="tabular-nums">{formatAmount(amount)}</span>,
        },
        {
          title: 'Note',
          // The cell cuts the note off after two lines, so the hint carries the full text and
          // keeps its line breaks. Without a note there is no hint either.
          cell: ({ note }) =>
            note ? (
              <Hint text={<span className="whitespace-pre-line">{note}</span>}>
                <span className="wrap-anywhere line-clamp-2">{note}</span>
              </Hint>
            ) : null,
        },
        { title: 'Recurring', className: 'w-28', cell: recurringOf, foldsUnder: 'Note' },
        {
          title: 'Invoice',
          className: 'w-20',
          // An invoice may have a file but no name, so both the hint and the button's label have a
          // fallback. The test is on the file, since a name alone gives nothing to download.
          cell: (expense) =>
            expense.invoiceFile ? (
              <Hint text={expense.invoiceFileName || 'View invoice'}>
                <Button
                  variant="ghost"
                  size="icon-sm"
                  aria-label={`Download ${expense.invoiceFileName || 'invoice'}`}
                  onClick={() => downloadInvoice(expense)}
                >
                  <FileText />
                </Button>
              </Hint>
            ) : null,
          foldsUnder: 'Note',
        },
        { title: 'Actions', hidesTitle: true, className: `w-16 ${PINNED_CLASS}`, cell: menuOf },
      ]}
    />
  )
}
