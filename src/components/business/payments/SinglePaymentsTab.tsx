/*
 * Shows the one-off payments with their totals, a search and a product filter. The tab keeps the
 * search text and product id, narrows the transactions to one-off ones and passes them through
 * filterPayments. The list is memoized and gets only the filtered rows, so typing redraws the
 * search field at once and the rows after the debounce. The totals read the books themselves and
 * ignore both filters. Sending a receipt and retrying a payment only show a demo message.
 */
import { CreditCard, Eye, ListFilter, Plus, Receipt, RotateCcw } from 'lucide-react'
import { memo, useMemo, useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ChipRow } from '@/components/ui/Chip'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { SearchField } from '@/components/ui/SearchField'
import { ChoiceSelect } from '@/components/ui/Select'
import { useBooks } from '@/hooks/business/useBooks'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useDebounced } from '@/hooks/useDebounced'
import { useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import { formatAmount, formatTotal, paid, sumOf } from '@/lib/business/figures'
import { filterPayments } from '@/lib/business/payments'
import type { DemoProduct, DemoTransaction } from '@/lib/business/records'
import { isSamplePayment } from '@/lib/business/samples'
import { PAYMENT_STATUS_TONES } from '@/lib/business/tones'
import { ChoiceChip } from '../ChoiceChip'
import { Facts } from '../Facts'
import { FigureBox } from '../FigureBox'
import { PINNED_CLASS, RecordTable } from '../RecordTable'
import { SampleFigures, SampleMark } from '../Samples'

/**
 * Stands in the product filter for no choice. It shares the value space with product ids, so no
 * product may have this id.
 */
const ALL = 'all'
const EMPTY = 'No one-off payments found'
/**
 * Makes a new array on each call, which is why the tab memoizes the result before passing it on.
 */
const oneOff = (payments: readonly DemoTransaction[]) => payments.filter(({ type }) => type === 'One-off')
/**
 * A payment without a note, or with an empty one, gets the general text. One from the offline
 * dialog reads "Offline payment".
 */
const serviceOf = ({ note }: DemoTransaction) => note || 'One-off payment'

export function SinglePaymentsTab({ onRecord }: { onRecord: () => void }) {
  const { transactions, products } = useDemoData()
  const [search, setSearch] = useState('')
  const [productId, setProductId] = useState(ALL)
  // Only the search is debounced; a product choice filters at once.
  const followed = useDebounced(search)

  // Kept apart from the filtering below, so a new search doesn't sort out the one-off payments
  // again.
  const payments = useMemo(() => oneOff(transactions), [transactions])
  // undefined for "all" and for an id that no product has any more; filterPayments then gets no
  // product to match.
  const product = products.find(({ id }) => id === productId)
  // Keeps the same array until an input changes. The memoized list relies on that: a new array on
  // each render would redraw its rows with every key.
  const shown = useMemo(() => filterPayments(payments, followed, product), [payments, followed, product])

  return (
    <>
      <PaymentTotals />
      <PaymentFilters
        search={search}
        onSearchChange={setSearch}
        products={products}
        productId={productId}
        onProductChange={setProductId}
        onRecord={onRecord}
      />
      <PaymentList payments={shown} />
    </>
  )
}

/** Rendered by itself, so that a key in the search doesn't wait for its rows. */
const PaymentList = memo(function List({ payments }: { payments: DemoTransaction[] }) {
  const isPhone = usePhoneLayout()
  // The subject is the payment itself, as it was when its menu was used, not an id to look up.
  const details = useDialog<DemoTransaction>()

  // Used by cards and table alike. The retry entry is spread in only for a "Failed" payment, so
  // others have two actions and a failed one has three.
  const menuOf = (payment: DemoTransaction) => (
    <ActionsMenu
      itemName={payment.clientName}
      actions={[
        {
          label: isPhone ? 'Send receipt' : 'Send Receipt',
          icon: <Receipt />,
          onClick: () =>
            toast.success(`Receipt sent to ${payment.clientName} (demo)`, { description: 'Nothing was sent.' }),
        },
        ...(payment.status === 'Failed'
          ? [
              {
                label: isPhone ? 'Retry payment' : 'Retry Payment',
                icon: <RotateCcw />,
                // Leaves the payment as it is: its status stays "Failed" and the retry entry stays
                // in the menu.
                onClick: () =>
                  toast.success(`Retry payment initiated for ${payment.clientName} (demo)`, {
                    description: 'Nothing was charged.',
                  }),
              },
            ]
          : []),
        { label: isPhone ? 'View details' : 'View Details', icon: <Eye />, onClick: () => details.show(payment) },
      ]}
    />
  )

  // The details dialog sits beside the list, not in a row, so one dialog serves all payments and
  // doesn't depend on a row staying drawn. The phone list is virtual and is told a row height of
  // 120.
  return (
    <>
      {isPhone ? (
        <VirtualCardList
          items={payments}
          rowHeight={120}
          getKey={({ id }) => id}
          empty={EMPTY}
          testId="mobile-payments-cards"
          renderCard={(payment, place) => (
            <CardRow
              key={payment.id}
              place={place}
              title={<SampleMark when={isSamplePayment(payment)}>{payment.clientName}</SampleMark>}
              subtitle={`${formatDay(payment.date)} · ${serviceOf(payment)}`}
              trailing={
                <>
                  <PaymentStatusBadge payment={payment} />
                  {menuOf(payment)}
                </>
              }
              fields={[
                { label: 'Amount', value: formatAmount(payment.amount) },
                { label: 'Method', value: <Method payment={payment} /> },
              ]}
            />
          )}
        />
      ) : (
        <RecordTable
          items={payments}
          empty={EMPTY}
          className="min-w-160"
          columnsFit={900}
          columns={[
            { title: 'Date', className: 'w-28', cell: ({ date }) => formatDay(date) },
            {
              title: 'Client',
              cell: (payment) => (
                <SampleMark when={isSamplePayment(payment)}>
                  <span className="wrap-anywhere">{payment.clientName}</span>
                </SampleMark>
              ),
            },
            {
              title: 'Product/Service',
              cell: (payment) => <span className="wrap-anywhere">{serviceOf(payment)}</span>,
            },
            {
              title: 'Amount',
              className: 'w-22',
              cell: ({ amount }) => <span className="tabular-nums">{formatAmount(amount)}</span>,
            },
            {
              title: 'Method',
              className: 'w-28',
              // foldsUnder refers to another column by its title, so renaming "Product/Service"
              // means changing both places.
              cell: (payment) => <Method payment={payment} />,
              foldsUnder: 'Product/Service',
            },
            { title: 'Status', className: 'w-24', cell: (payment) => <PaymentStatusBadge payment={payment} /> },
            { title: 'Actions', hidesTitle: true, className: `w-16 ${PINNED_CLASS}`, cell: menuOf },
          ]}
        />
      )}
      <Dialog {...details.props}>
        <DialogContent aria-describedby={undefined} className="max-w-sm">
          <DialogHeader>
            <DialogTitle>Payment Details</DialogTitle>
          </DialogHeader>
          {details.subject && <PaymentFacts payment={details.subject} />}
        </DialogContent>
      </Dialog>
    </>
  )
})

/**
 * A status without an entry in the tones falls back to neutral instead of leaving the badge
 * without a variant.
 */
const PaymentStatusBadge = ({ payment: { status } }: { payment: DemoTransaction }) => (
  <Badge variant={PAYMENT_STATUS_TONES[status] ?? 'neutral'}>{status}</Badge>
)

/**
 * The card icon is hidden from screen readers, since the method's name follows as text.
 */
const Method = ({ payment: { method } }: { payment: DemoTransaction }) => (
  <span className="inline-flex items-center gap-1.5">
    {method === 'Card' && <CreditCard className="size-3.5 text-muted-foreground" aria-hidden />}
    {method}
  </span>
)

/**
 * The keys are the labels shown. The service text comes from serviceOf, so the dialog agrees with
 * the row it was opened from.
 */
const PaymentFacts = ({ payment }: { payment: DemoTransaction }) => (
  <Facts
    facts={{
      Date: formatDay(payment.date),
      Client: payment.clientName,
      'Product/Service': serviceOf(payment),
      Amount: formatAmount(payment.amount),
      Method: payment.method,
      Status: payment.status,
    }}
  />
)

/** Over all one-off payments, whatever the search. */
function PaymentTotals() {
  // areSamples comes from the same hook as the transactions, so the sample notice speaks of the
  // figures below it.
  const { transactions, areSamples } = useBooks()
  const payments = oneOff(transactions)
  // The revenue sum and the count of successful payments share this list and so can't disagree.
  // Pending is counted from all one-off payments instead.
  const successful = paid(payments)
  return (
    <>
      <SampleFigures when={areSamples} />
      <div className="grid grid-cols-3 gap-3 phone:grid-cols-2 phone:gap-2 phone:*:first:col-span-2">
        <FigureBox label="Total One-off Revenue">{formatTotal(sumOf(successful))}</FigureBox>
        <FigureBox label="Successful Payments" className="text-success">
          {successful.length}
        </FigureBox>
        <FigureBox label="Pending" className="text-warning">
          {payments.filter(({ status }) => status === 'Pending').length}
        </FigureBox>
      </div>
    </>
  )
}

/**
 * The parent owns both filter values; this part only reports changes.
 */
interface PaymentFiltersProps {
  search: string
  onSearchChange: (text: string) => void
  products: DemoProduct[]
  productId: string
  onProductChange: (id: string) => void
  onRecord: () => void
}

function PaymentFilters(props: PaymentFiltersProps) {
  const { search, onSearchChange, products, productId, onProductChange, onRecord } = props
  const isPhone = usePhoneLayout()
  const searchField = { value: search, onChange: onSearchChange, placeholder: 'Search payments...' }
  // Subscriptions are left out, as the list holds one-off payments only. With two one-off products
  // and one subscription there are three options, "All Products" included.
  const options = [
    { value: ALL, label: 'All Products' },
    ...products.filter(({ type }) => type === 'one-off').map(({ id, name }) => ({ value: id, label: name })),
  ]
  if (isPhone) {
    // Falls back to "Product" when the chosen id is not among the options, for example after that
    // product was deleted.
    const chosen = options.find(({ value }) => value === productId)?.label ?? 'Product'
    return (
      <div data-testid="mobile-payments-controls" className="flex flex-col gap-2">
        <MobileSearchField {...searchField} testId="mobile-payments-search" />
        <ChipRow>
          <ChoiceChip
            title="Product"
            options={options}
            value={productId}
            onChange={onProductChange}
            text={productId === ALL ? 'All products' : chosen}
            isActive={productId !== ALL}
            icon={<ListFilter />}
            testId="mobile-payments-product"
          />
        </ChipRow>
      </div>
    )
  }
  // The wide layout adds the button that calls onRecord; the dialog it leads to belongs to the
  // parent.
  return (
    <div className="flex flex-wrap items-center gap-3">
      <SearchField {...searchField} className="max-w-90 flex-1 basis-60" />
      <ChoiceSelect
        aria-label="Product"
        className="w-45"
        value={productId}
        options={options}
        placeholder="All Products"
        onChange={onProductChange}
      />
      <Button className="ml-auto" onClick={onRecord}>
        <Plus />
        Record Payment
      </Button>
    </div>
  )
}
