/*
 * Shows the logged referrals and moves each one forward a step at a time, from pending to
 * converted to rewarded. The card and the table layout share the same helpers for the status
 * badge, the menu and the lookup of the code used. A referral holds just the id of its code, so
 * the code's text and the referrer's name are found among the codes passed in. Menu actions write
 * the whole changed record to the store, and a separate dialog logs new referrals.
 */
import { CircleCheck, Gift, Trash2 } from 'lucide-react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge } from '@/components/ui/Badge'
import { EmailText } from '@/components/ui/EmailText'
import { CardRow, VirtualCardList } from '@/components/ui/phone/CardList'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import type { ReferralCode, ReferralLog } from '@/lib/business/marketing'
import { deleteReferralLog, saveReferralLog } from '@/lib/business/marketingDataStore'
import { RecordTable } from '../RecordTable'
import { LogReferralDialog } from './LogReferralDialog'
import { CodeChip, ReferralCard } from './ReferralCard'

/**
 * Gives each status its badge look. The const assertion keeps the values as literal types, which
 * lets them be used as badge variants. A status added to the type needs an entry here, as statusOf
 * indexes this map directly.
 */
const STATUS_VARIANTS = { pending: 'outline', converted: 'secondary', rewarded: 'default' } as const

/** Each referral on its way from pending to converted to rewarded. */
export function ReferralLogCard({ logs, codes }: { logs: ReferralLog[]; codes: ReferralCode[] }) {
  const isPhone = usePhoneLayout()
  const editor = useDialog()
  // Gives undefined when the code has been deleted since the referral was logged. Callers
  // therefore read it with optional chaining: the chip gets an undefined code and the referrer
  // falls back to a dash.
  const codeOf = ({ codeId }: ReferralLog) => codes.find(({ id }) => id === codeId)

  const statusOf = ({ status }: ReferralLog) => <Badge variant={STATUS_VARIANTS[status]}>{status}</Badge>
  // Builds the menu from the current status, so no step can be skipped or repeated: a pending
  // referral offers conversion, a converted one offers rewarding, and a rewarded one leaves
  // deletion alone. The conditional spreads add an empty array where a step doesn't apply.
  function menuOf(log: ReferralLog) {
    // A function and not a value, so that the stored moment is that of the click and not that of
    // the last render.
    const now = () => new Date().toISOString()
    // Lays the changes over a full copy of the record, so earlier fields survive. Marking a
    // converted referral as rewarded sets status and rewardedAt, and the convertedAt from the step
    // before stays.
    const mark = (changes: Partial<ReferralLog>, done: string) =>
      void storeAndTell(() => saveReferralLog({ ...log, ...changes }), done)
    return (
      <ActionsMenu
        itemName={log.referredName}
        actions={[
          ...(log.status === 'pending'
            ? [
                {
                  label: isPhone ? 'Mark as converted' : 'Mark as Converted',
                  icon: <CircleCheck />,
                  onClick: () => mark({ status: 'converted', convertedAt: now() }, 'Marked as converted'),
                },
              ]
            : []),
          ...(log.status === 'converted'
            ? [
                {
                  label: isPhone ? 'Mark as rewarded' : 'Mark as Rewarded',
                  icon: <Gift />,
                  onClick: () => mark({ status: 'rewarded', rewardedAt: now() }, 'Marked as rewarded'),
                },
              ]
            : []),
          {
            label: 'Delete',
            icon: <Trash2 />,
            destructive: true,
            // Passes no message of its own, unlike the two steps above.
            onClick: () => void storeAndTell(() => deleteReferralLog(log.id)),
          },
        ]}
      />
    )
  }

  return (
    <>
      <ReferralCard
        title="Referral Log"
        description="Track who referred whom"
        add={{
          label: 'Log Referral',
          phoneLabel: 'Log referral',
          testId: 'mobile-log-referral',
          disabled: codes.length === 0,
          // Adding is disabled while there are no codes, because the dialog is given these codes
          // to log a referral against.
          onClick: () => editor.show(),
        }}
        isEmpty={logs.length === 0}
        empty="No referrals logged yet."
      >
        {isPhone ? (
          <VirtualCardList
            items={logs}
            rowHeight={150}
            getKey={({ id }) => id}
            testId="mobile-referral-log-cards"
            renderCard={(log, place) => (
              <CardRow
                key={log.id}
                place={place}
                title={log.referredName}
                subtitle={log.referredEmail}
                trailing={
                  <>
                    {statusOf(log)}
                    {menuOf(log)}
                  </>
                }
                fields={[
                  { label: 'Code used', value: <CodeChip code={codeOf(log)?.code} /> },
                  { label: 'Referrer', value: codeOf(log)?.clientName || '-' },
                  { label: 'Date', value: formatDay(log.createdAt) },
                ]}
              />
            )}
          />
        ) : (
          <RecordTable
            items={logs}
            className="min-w-160"
            columns={[
              {
                title: 'Referred',
                cell: ({ referredName, referredEmail }) => (
                  <>
                    <span className="wrap-anywhere block font-medium">{referredName}</span>
                    <span className="wrap-anywhere block text-muted-foreground text-xs">
                      <EmailText email={referredEmail} />
                    </span>
                  </>
                ),
              },
              { title: 'Code Used', className: 'w-36', cell: (log) => <CodeChip code={codeOf(log)?.code} /> },
              {
                title: 'Referrer',
                // Uses || and not ??, so an empty client name shows the dash as well as a missing
                // code does. The phone card does the same.
                cell: (log) => <span className="wrap-anywhere">{codeOf(log)?.clientName || '-'}</span>,
              },
              { title: 'Status', className: 'w-26', cell: statusOf },
              { title: 'Date', className: 'w-30', cell: ({ createdAt }) => formatDay(createdAt) },
              { title: 'Actions', hidesTitle: true, className: 'w-14 text-right', cell: menuOf },
            ]}
          />
        )}
      </ReferralCard>
      <LogReferralDialog {...editor.props} codes={codes} />
    </>
  )
}
