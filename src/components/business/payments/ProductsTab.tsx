/*
 * Lists the products as cards on a phone and as a table elsewhere, with a menu on each to switch
 * it on or off or delete it. The menu and the type and status badges are built by helpers that
 * both layouts share, so these read the same in each. Changes go through storeAndTell to the
 * functions of useDemoData, which also supplies the products.
 */
import { Power, PowerOff, Trash2 } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { CardList, CardRow } from '@/components/ui/phone/CardList'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { formatAmount } from '@/lib/business/figures'
import type { DemoProduct } from '@/lib/business/records'
import { isSampleProduct } from '@/lib/business/samples'
import { PINNED_CLASS, RecordTable } from '../RecordTable'
import { SampleMark } from '../Samples'

/** What the coach sells. */
export function ProductsTab() {
  const isPhone = usePhoneLayout()
  const { products, updateProduct, deleteProduct } = useDemoData()

  // Called directly for a card and passed as a cell renderer to the table, so it must work from
  // the product alone.
  const menuOf = ({ id, name, active }: DemoProduct) => {
    // Stores the opposite of the state that was drawn: a product shown as active is saved with
    // active false.
    const toggle = () => updateProduct(id, { active: !active })
    return (
      <ActionsMenu
        itemName={name}
        actions={[
          {
            label: active ? 'Deactivate' : 'Activate',
            icon: active ? <PowerOff /> : <Power />,
            // The message is worded from the state before the click, so an active product reports
            // "Product deactivated".
            onClick: () => void storeAndTell(toggle, `Product ${active ? 'deactivated' : 'activated'}`),
          },
          {
            label: 'Delete',
            icon: <Trash2 />,
            destructive: true,
            // Runs on the click without a question first, and passes no success text of its own to
            // storeAndTell.
            onClick: () => void storeAndTell(() => deleteProduct(id)),
          },
        ]}
      />
    )
  }
  // Whatever is not a subscription is labelled "One-off".
  const typeOf = ({ type }: DemoProduct) => (
    <Badge variant="outline">{type === 'subscription' ? 'Subscription' : 'One-off'}</Badge>
  )
  const statusOf = ({ active }: DemoProduct) => (
    <Badge variant={active ? 'success' : 'neutral'}>{active ? 'Active' : 'Inactive'}</Badge>
  )

  // The cards carry the same facts as the table columns. A product without a billing interval
  // reads "None" here and a dash in the table.
  if (isPhone) {
    return (
      <CardList empty="No products yet." testId="mobile-products-cards">
        {products.map((product) => (
          <CardRow
            key={product.id}
            title={<SampleMark when={isSampleProduct(product)}>{product.name}</SampleMark>}
            trailing={menuOf(product)}
            fields={[
              { label: 'Type', value: typeOf(product) },
              { label: 'Price', value: formatAmount(product.price) },
              { label: 'Billing', value: <span className="capitalize">{product.billingInterval || 'None'}</span> },
              { label: 'Status', value: statusOf(product) },
            ]}
          />
        ))}
      </CardList>
    )
  }
  // The minimum width keeps the columns readable in a narrow window, and the Actions column
  // carries PINNED_CLASS.
  return (
    <RecordTable
      items={products}
      className="min-w-160"
      columns={[
        {
          title: 'Name',
          cell: (product) => (
            <SampleMark when={isSampleProduct(product)}>
              <span className="wrap-anywhere font-medium">{product.name}</span>
            </SampleMark>
          ),
        },
        { title: 'Type', className: 'w-32', cell: typeOf },
        {
          title: 'Price',
          className: 'w-28',
          // tabular-nums gives the digits equal width, so prices line up from row to row.
          cell: ({ price }) => <span className="tabular-nums">{formatAmount(price)}</span>,
        },
        {
          title: 'Billing',
          className: 'w-28',
          cell: ({ billingInterval }) => <span className="capitalize">{billingInterval || '—'}</span>,
        },
        { title: 'Status', className: 'w-28', cell: statusOf },
        { title: 'Actions', hidesTitle: true, className: `w-16 ${PINNED_CLASS}`, cell: menuOf },
      ]}
    />
  )
}
