/*
 * Shows the paid transactions of one period: totals by type, a bar chart of the two sources, the
 * top paying clients and a list of the payments themselves. Figures are computed from useBooks
 * during render, while the list takes its records from useDemoData; both go through the same
 * filters for paid and period. The list comes as cards on a phone and as a table elsewhere.
 */
import { Badge } from '@/components/ui/Badge'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { Chart } from '@/components/ui/chart/Chart'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { useBooks } from '@/hooks/business/useBooks'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { formatDay } from '@/lib/business/dates'
import {
  formatAmount,
  formatTotal,
  inPeriod,
  largest,
  newestFirst,
  type Period,
  paid,
  sumOf,
  sumsBy,
} from '@/lib/business/figures'
import type { DemoTransaction } from '@/lib/business/records'
import { isSamplePayment } from '@/lib/business/samples'
import { FigureBox } from '../FigureBox'
import { RecordTable } from '../RecordTable'
import { SampleFigures, SampleMark } from '../Samples'

export function RevenueTab({ period }: { period: Period }) {
  // Feeds only the list at the bottom. Its rows are marked as samples one by one through
  // isSamplePayment, whereas the figures above share the single areSamples flag.
  const listed = inPeriod(paid(useDemoData().transactions), period)
  const { transactions, areSamples } = useBooks()
  const payments = inPeriod(paid(transactions), period)
  // Works on payments that are already paid and within the period, so the sums by type need no
  // further filter.
  const sumOfType = (type: DemoTransaction['type']) => sumOf(payments.filter((payment) => payment.type === type))
  // The order matters: the boxes below read subscriptions from index 0 and one-off payments from
  // index 1. A new source belongs at the end.
  const sources = [
    { name: 'Subscriptions', revenue: sumOfType('Subscription') },
    { name: 'One-off', revenue: sumOfType('One-off') },
  ]
  // Payments are grouped by client name, not by an id: 100 and 50 under the same name become one
  // entry of 150. That also makes the name fit as a React key in the list, which holds five
  // entries at most.
  const topClients = largest(
    sumsBy(payments, ({ clientName }) => clientName),
    5,
  )

  return (
    <>
      <SampleFigures when={areSamples} />
      <div className="grid grid-cols-3 gap-3 phone:grid-cols-2 phone:gap-2 phone:*:first:col-span-2">
        <FigureBox label="Total Revenue">{formatTotal(sumOf(payments))}</FigureBox>
        <FigureBox label="Subscription Revenue">{formatTotal(sources[0]!.revenue)}</FigureBox>
        <FigureBox label="One-off Revenue">{formatTotal(sources[1]!.revenue)}</FigureBox>
      </div>
      <div className="grid gap-4 md:grid-cols-2 phone:gap-3">
        <Card>
          <CardHeader className="flex-row items-center gap-2">
            <CardTitle>Revenue by Source</CardTitle>
            <SampleFigures when={areSamples} />
          </CardHeader>
          <CardContent>
            <Chart
              label="Revenue by source"
              height={250}
              data={sources}
              nameKey="name"
              series={[{ kind: 'bar', key: 'revenue', label: 'Revenue', color: 'primary', props: { maxBarSize: 96 } }]}
              format={formatAmount}
            />
          </CardContent>
        </Card>
        <Card>
          <CardHeader className="flex-row items-center gap-2">
            <CardTitle>Top Paying Clients</CardTitle>
            <SampleFigures when={areSamples} />
          </CardHeader>
          <CardContent>
            {topClients.length === 0 && <p className="text-dense text-muted-foreground">No revenue data</p>}
            <ol className="divide-y divide-border text-dense phone:text-sm">
              {topClients.map(({ name, sum }, at) => (
                <li key={name} className="flex min-h-10 items-center gap-3 py-1.5">
                  <span className="w-6 shrink-0 text-muted-foreground tabular-nums">#{at + 1}</span>
                  <span className="wrap-anywhere min-w-0 flex-1 font-medium">{name}</span>
                  <span className="tabular-nums">{formatTotal(sum)}</span>
                </li>
              ))}
            </ol>
          </CardContent>
        </Card>
      </div>
      <section className="flex flex-col gap-3">
        <h2 className="font-semibold text-heading">All Transactions</h2>
        <PaymentList payments={newestFirst(listed)} />
      </section>
    </>
  )
}

/**
 * Shared by both layouts, so an empty period reads the same on a phone and on a wide screen.
 */
const EMPTY = 'No transactions for this period'

/**
 * Keeps the order it is given; the caller has already sorted the payments newest first. Both
 * layouts show the same five facts about a payment, so a new one has to be added to the card and
 * to the table.
 */
function PaymentList({ payments }: { payments: DemoTransaction[] }) {
  const isPhone = usePhoneLayout()
  // Used by the card field and by the table column alike, which is why it stands above the branch.
  const typeOf = ({ type }: DemoTransaction) => <Badge variant="outline">{type}</Badge>
  if (isPhone) {
    return (
      <VirtualCardList
        items={payments}
        rowHeight={110}
        getKey={({ id }) => id}
        empty={EMPTY}
        testId="mobile-revenue-cards"
        renderCard={(payment, place) => (
          <CardRow
            key={payment.id}
            place={place}
            title={<SampleMark when={isSamplePayment(payment)}>{payment.clientName}</SampleMark>}
            subtitle={formatDay(payment.date)}
            trailing={<span className="font-medium tabular-nums">{formatAmount(payment.amount)}</span>}
            fields={[
              { label: 'Type', value: typeOf(payment) },
              { label: 'Method', value: payment.method },
            ]}
          />
        )}
      />
    )
  }
  return (
    <RecordTable
      items={payments}
      empty={EMPTY}
      className="min-w-150"
      columns={[
        { title: 'Date', className: 'w-32', cell: ({ date }) => formatDay(date) },
        {
          title: 'Client',
          // Takes the whole payment rather than just the name, because isSamplePayment decides on
          // the record.
          cell: (payment) => (
            <SampleMark when={isSamplePayment(payment)}>
              <span className="wrap-anywhere font-medium">{payment.clientName}</span>
            </SampleMark>
          ),
        },
        { title: 'Type', className: 'w-32', cell: typeOf },
        { title: 'Method', className: 'w-36', cell: ({ method }) => method },
        {
          title: 'Amount',
          className: 'w-28 text-right',
          // Digits of equal width together with the right alignment let the amounts line up from
          // row to row.
          cell: ({ amount }) => <span className="tabular-nums">{formatAmount(amount)}</span>,
        },
      ]}
    />
  )
}
