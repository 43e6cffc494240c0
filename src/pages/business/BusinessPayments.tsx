/*
 * Shows the payments page with four tabs and two dialogs, one for creating a product and one for
 * recording an offline payment. The page owns the open state of both dialogs, so header buttons,
 * phone controls and the Single Payments tab all reach the same two instances. The starting tab is
 * read from the URL once; from then on the tab lives in component state.
 */
import { ArrowLeftRight, Banknote, Ellipsis, HandCoins, Package, Plus, Repeat } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { PageSections } from '@/components/business/PageSections'
import { CreateProductDialog } from '@/components/business/payments/CreateProductDialog'
import { ProductsTab } from '@/components/business/payments/ProductsTab'
import { RecordOfflinePaymentDialog } from '@/components/business/payments/RecordOfflinePaymentDialog'
import { SinglePaymentsTab } from '@/components/business/payments/SinglePaymentsTab'
import { SubscriptionsTab } from '@/components/business/payments/SubscriptionsTab'
import { TransactionsTable } from '@/components/business/payments/TransactionsTable'
import { BusinessNote } from '@/components/business/StoredHereNote'
import { Button } from '@/components/ui/Button'
import { Chip } from '@/components/ui/Chip'
import { ItemActionsSheet } from '@/components/ui/ItemActions'
import { PageHeader } from '@/components/ui/PageHeader'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'

/** The money that the coach's own clients pay. */
export default function BusinessPayments() {
  const isPhone = usePhoneLayout()
  // Each useDialog call holds a separate open state: show opens it, and props is spread on the
  // dialog or sheet that it drives.
  const createProduct = useDialog()
  const recordPayment = useDialog()
  const more = useDialog()

  // Built inside the component, since the Single Payments panel needs a callback that opens this
  // page's recordPayment dialog. It must also stand before the tab state, whose initialiser
  // searches it.
  const PAYMENT_TABS = [
    { value: 'products', label: 'Products/Packages', icon: <Package />, panel: <ProductsTab /> },
    { value: 'subscriptions', label: 'Subscriptions', icon: <Repeat />, panel: <SubscriptionsTab /> },
    {
      value: 'single',
      label: 'Single Payments',
      icon: <Banknote />,
      panel: <SinglePaymentsTab onRecord={() => recordPayment.show()} />,
    },
    { value: 'transactions', label: 'Transactions', icon: <ArrowLeftRight />, panel: <TransactionsTable /> },
  ]
  // Only where a link leads: changing tabs leaves the URL alone.
  const [params] = useSearchParams()
  // React runs this initialiser on the first render alone, so later changes to the query string do
  // not move an open page to another tab.
  const [tab, setTab] = useState(() => {
    const wanted = params.get('tab')
    // A value is accepted when it matches a listed tab. With ?tab=transactions the page opens on
    // Transactions; with ?tab=nothing, or no parameter at all, where wanted is null, it falls back
    // to products. The non-null assertion holds because null never equals a tab value.
    return PAYMENT_TABS.some(({ value }) => value === wanted) ? wanted! : 'products'
  })

  // Desktop shows both actions as header buttons. On a phone the floating button creates a
  // product, and recording a payment moves into the sheet opened by the More actions chip. The two
  // dialogs stand outside the phone branch, so either layout can open them.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader
        title="Payments"
        subtitle="Manage products, subscriptions, and billing"
        actions={
          !isPhone && (
            <>
              <Button variant="outline" onClick={() => recordPayment.show()}>
                <HandCoins />
                Record Offline Payment
              </Button>
              <Button onClick={() => createProduct.show()}>
                <Plus />
                Create Product/Package
              </Button>
            </>
          )
        }
      />
      <BusinessNote />
      <PageSections
        title="Payments"
        sections={PAYMENT_TABS}
        value={tab}
        onChange={setTab}
        trailing={
          <Chip
            variant="icon"
            icon={<Ellipsis />}
            aria-label="More actions"
            data-testid="mobile-page-more"
            onClick={() => more.show()}
          />
        }
      />
      {isPhone && (
        <>
          <ItemActionsSheet
            {...more.props}
            title="Payments"
            data-testid="mobile-page-more-sheet"
            actions={[{ label: 'Record offline payment', icon: <HandCoins />, onClick: () => recordPayment.show() }]}
          />
          <FloatingActionButton
            label="Create product or package"
            testId="mobile-page-fab"
            onClick={() => createProduct.show()}
          />
        </>
      )}
      <CreateProductDialog {...createProduct.props} />
      <RecordOfflinePaymentDialog {...recordPayment.props} />
    </div>
  )
}
