/*
 * Lists the clients' payment plans, as cards on a phone and as a table elsewhere, and opens the
 * schedule sheet for the one that is picked. Both layouts read the same store data and share the
 * small functions that draw status, billing and scheduled actions, so a change to those shows in
 * both. The dialog state holds just the id of the picked plan. The record itself is looked up
 * again on each render and passed to a single sheet below the list.
 */
import { Badge } from '@/components/ui/Badge'
import { EmailText } from '@/components/ui/EmailText'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { useDemoData } from '@/hooks/business/useDemoData'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import type { DemoClientSubscription } from '@/lib/business/records'
import { isSamplePlan } from '@/lib/business/samples'
import { planNameOf, scheduleLines } from '@/lib/business/subscriptions'
import { SUBSCRIPTION_STATUS_TONES } from '@/lib/business/tones'
import { RecordTable } from '../RecordTable'
import { SampleMark } from '../Samples'
import { SubscriptionScheduleSheet } from './SubscriptionScheduleSheet'

/**
 * Shared by the cards and the table, so both say the same when there are no plans.
 */
const EMPTY = 'No active subscriptions'

/** The payment plans of the coach's clients. */
export function SubscriptionsTab() {
  const isPhone = usePhoneLayout()
  const { subscriptions, products } = useDemoData()
  // The subject is a subscription id, not the record. A copy of the record kept here would go
  // stale once the sheet saves a change.
  const sheet = useDialog<string>()
  // Undefined while no plan has the subject's id, for instance after the plan has gone from the
  // store. The sheet accepts that and leaves out its form.
  const opened = subscriptions.find(({ id }) => id === sheet.subject)

  // A status without an entry in the tones falls back to the 'default' badge, and its text is
  // still shown.
  const statusOf = ({ status }: DemoClientSubscription) => (
    <Badge variant={SUBSCRIPTION_STATUS_TONES[status] ?? 'default'}>{status}</Badge>
  )
  const billingOf = ({ billingType }: DemoClientSubscription) => <Badge variant="outline">{billingType}</Badge>

  return (
    <>
      {isPhone ? (
        <VirtualCardList
          items={subscriptions}
          rowHeight={160}
          getKey={({ id }) => id}
          empty={EMPTY}
          testId="mobile-subscriptions-cards"
          renderCard={(subscription, place) => (
            <CardRow
              key={subscription.id}
              place={place}
              title={
                <SampleMark when={isSamplePlan(subscription)}>
                  <span className="text-primary dark:text-foreground">{subscription.clientName}</span>
                </SampleMark>
              }
              subtitle={subscription.clientEmail}
              trailing={statusOf(subscription)}
              onClick={() => sheet.show(subscription.id)}
              fields={[
                { label: 'Plan', value: planNameOf(subscription, products) },
                { label: 'Billing', value: billingOf(subscription) },
                { label: 'Next billing', value: formatDay(subscription.nextBillingDate) },
                { label: 'Scheduled', value: scheduleOf(subscription) ?? 'None' },
              ]}
            />
          )}
        />
      ) : (
        <RecordTable
          items={subscriptions}
          empty={EMPTY}
          className="min-w-160"
          columnsFit={900}
          columns={[
            {
              title: 'Client',
              // The name is a real button, so the sheet can also be opened from the keyboard. In
              // the table it is what opens the sheet, whereas on a phone the whole card takes the
              // click.
              cell: (subscription) => (
                <>
                  <SampleMark when={isSamplePlan(subscription)}>
                    <button
                      type="button"
                      className="wrap-anywhere rounded-sm text-left font-medium text-primary underline-offset-4 hover:underline dark:text-foreground dark:underline touch:min-h-11"
                      onClick={() => sheet.show(subscription.id)}
                    >
                      {subscription.clientName}
                    </button>
                  </SampleMark>
                  <span className="wrap-anywhere block text-muted-foreground text-xs">
                    <EmailText email={subscription.clientEmail} />
                  </span>
                </>
              ),
            },
            {
              title: 'Plan',
              cell: (subscription) => <span className="wrap-anywhere">{planNameOf(subscription, products)}</span>,
            },
            { title: 'Billing', className: 'w-24', cell: billingOf },
            { title: 'Status', className: 'w-26', cell: statusOf },
            { title: 'Next Billing', className: 'w-29', cell: (one) => formatDay(one.nextBillingDate) },
            {
              title: 'Scheduled Actions',
              className: 'w-41',
              cell: scheduleOf,
              foldsUnder: 'Plan',
            },
          ]}
        />
      )}
      <SubscriptionScheduleSheet
        {...sheet.props}
        subscription={opened}
        planName={opened && planNameOf(opened, products)}
      />
    </>
  )
}

/**
 * Draws each scheduled action on its own line, red for the 'danger' tone and in the warning colour
 * for any other. The text doubles as the key, so two lines of one plan must not read the same.
 */
function scheduleOf(subscription: DemoClientSubscription) {
  const lines = scheduleLines(subscription)
  // Null rather than an empty array: the phone card writes "None" through "??", which would let an
  // empty array pass and leave the field blank.
  if (lines.length === 0) return null
  return lines.map(({ text, tone }) => (
    <span key={text} className={tone === 'danger' ? 'block text-destructive text-xs' : 'block text-warning text-xs'}>
      {text}
    </span>
  ))
}
