/*
 * Shows the recorded payments, read only, as cards on a phone and as a table elsewhere. Both
 * layouts take the same list from the store and share the badge functions for status and method.
 * Neither offers an action on a payment.
 */
import { Badge } from '@/components/ui/Badge'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { formatDay } from '@/lib/business/dates'
import { formatAmount } from '@/lib/business/figures'
import type { DemoTransaction } from '@/lib/business/records'
import { isSamplePayment } from '@/lib/business/samples'
import { PAYMENT_STATUS_TONES } from '@/lib/business/tones'
import { RecordTable } from '../RecordTable'
import { SampleMark } from '../Samples'

/** Every payment, the last recorded first. */
export function TransactionsTable() {
  const isPhone = usePhoneLayout()
  // Nothing is sorted here: both layouts show the payments in the order the store hands them over,
  // so that order must already be right.
  const { transactions } = useDemoData()
  // A status that has no tone gets the 'default' badge instead of an undefined variant.
  const statusOf = ({ status }: DemoTransaction) => (
    <Badge variant={PAYMENT_STATUS_TONES[status] ?? 'default'}>{status}</Badge>
  )
  const methodOf = ({ method }: DemoTransaction) => <Badge variant="outline">{method}</Badge>

  // The hooks are all called above this early return. One added below it would run in just one of
  // the layouts and break React's rule of a constant hook order when the layout switches.
  if (isPhone) {
    return (
      <VirtualCardList
        items={transactions}
        rowHeight={150}
        getKey={({ id }) => id}
        empty="No transactions yet."
        testId="mobile-transactions-cards"
        renderCard={(transaction, place) => (
          <CardRow
            key={transaction.id}
            place={place}
            title={<SampleMark when={isSamplePayment(transaction)}>{transaction.clientName}</SampleMark>}
            subtitle={formatDay(transaction.date)}
            trailing={statusOf(transaction)}
            fields={[
              { label: 'Amount', value: formatAmount(transaction.amount) },
              { label: 'Method', value: methodOf(transaction) },
              { label: 'Type', value: transaction.type },
            ]}
          />
        )}
      />
    )
  }
  return (
    <RecordTable
      items={transactions}
      className="min-w-160"
      columns={[
        { title: 'Date', className: 'w-32', cell: ({ date }) => formatDay(date) },
        {
          title: 'Client',
          // Sample payments are marked here as on the phone cards, so both layouts must use the
          // same test.
          cell: (payment) => (
            <SampleMark when={isSamplePayment(payment)}>
              <span className="wrap-anywhere font-medium">{payment.clientName}</span>
            </SampleMark>
          ),
        },
        {
          title: 'Amount',
          className: 'w-28',
          // Tabular figures give each digit the same width, so the amounts line up from row to
          // row.
          cell: ({ amount }) => <span className="tabular-nums">{formatAmount(amount)}</span>,
        },
        { title: 'Method', className: 'w-36', cell: methodOf },
        { title: 'Type', className: 'w-32', cell: ({ type }) => type },
        { title: 'Status', className: 'w-28', cell: statusOf },
      ]}
    />
  )
}
