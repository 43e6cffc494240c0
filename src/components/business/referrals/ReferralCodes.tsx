/*
 * Lists the referral codes, as cards on a phone and as a table elsewhere, with a way to copy,
 * delete and add them. Both layouts draw on the same helpers for the offer's name, the copy button
 * and the deletion, so they behave alike. The codes and offers arrive as props, and changes go to
 * the marketing data store instead of local state. The dialog for a new code is opened through the
 * editor and gets the active offers alone, though the list itself looks names up among all offers.
 */
import { Copy, Trash2 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { CardList, CardRow } from '@/components/ui/phone/CardList'
import { copyAndTell } from '@/hooks/business/copyAndTell'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { formatDay } from '@/lib/business/dates'
import type { ReferralCode, ReferralOffer } from '@/lib/business/marketing'
import { deleteReferralCode } from '@/lib/business/marketingDataStore'
import { RecordTable } from '../RecordTable'
import { CodeChip, ReferralCard } from './ReferralCard'
import { ReferralCodeDialog } from './ReferralCodeDialog'

export function ReferralCodes({ codes, offers }: { codes: ReferralCode[]; offers: ReferralOffer[] }) {
  const isPhone = usePhoneLayout()
  const editor = useDialog()
  // Decides two things: which offers the dialog lets one choose, and whether adding is possible at
  // all. With two offers that are both inactive, the add button is disabled although offers exist.
  const activeOffers = offers.filter(({ isActive }) => isActive)
  // Searches all offers, not the active ones, so a code keeps showing its offer's name after that
  // offer is switched off. A code whose offer is no longer in the list shows a dash.
  const offerOf = ({ offerId }: ReferralCode) => offers.find(({ id }) => id === offerId)?.name ?? '-'
  // The void drops the returned value on purpose, since the click handlers that call this have no
  // use for it.
  const remove = ({ id }: ReferralCode) => void storeAndTell(() => deleteReferralCode(id), 'Code deleted')
  // Shared by the card and the table cell. The label carries the code itself, so that a screen
  // reader can tell the buttons of different rows apart. The icon size follows the layout.
  const copyButton = ({ code }: ReferralCode) => (
    <Button
      variant="ghost"
      size={isPhone ? 'icon' : 'icon-sm'}
      aria-label={`Copy code ${code}`}
      className="text-muted-foreground"
      onClick={() => copyAndTell(code, 'Copied!')}
    >
      <Copy />
    </Button>
  )

  return (
    <>
      <ReferralCard
        title="Referral Codes"
        description="Unique codes for your clients to share"
        add={{
          label: 'New Code',
          phoneLabel: 'New code',
          testId: 'mobile-new-code',
          disabled: activeOffers.length === 0,
          onClick: () => editor.show(),
        }}
        isEmpty={codes.length === 0}
        empty="No codes yet. Create an offer first, then generate codes."
      >
        {isPhone ? (
          <CardList testId="mobile-codes-cards">
            {codes.map((code) => (
              <CardRow
                key={code.id}
                title={<CodeChip code={code.code} />}
                subtitle={code.clientName}
                trailing={
                  <>
                    {copyButton(code)}
                    <ItemActionsMenu
                      itemName={code.code}
                      actions={[{ label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => remove(code) }]}
                    />
                  </>
                }
                fields={[
                  { label: 'Offer', value: offerOf(code) },
                  { label: 'Uses', value: code.usageCount },
                  { label: 'Created', value: formatDay(code.createdAt) },
                ]}
              />
            ))}
          </CardList>
        ) : (
          <RecordTable
            items={codes}
            className="min-w-160"
            columns={[
              {
                title: 'Code',
                className: 'w-44',
                // The column declares a fixed width because the chip and the copy button share
                // this cell; a change to either has to fit in it.
                cell: (code) => (
                  <span className="flex items-center gap-1">
                    <CodeChip code={code.code} />
                    {copyButton(code)}
                  </span>
                ),
              },
              { title: 'Client', cell: ({ clientName }) => <span className="wrap-anywhere">{clientName}</span> },
              { title: 'Offer', cell: (code) => <span className="wrap-anywhere">{offerOf(code)}</span> },
              { title: 'Uses', className: 'w-20', cell: ({ usageCount }) => usageCount },
              { title: 'Created', className: 'w-30', cell: ({ createdAt }) => formatDay(createdAt) },
              {
                title: 'Actions',
                hidesTitle: true,
                className: 'w-14 text-right',
                cell: (code) => (
                  <Button
                    variant="ghost"
                    size="icon-sm"
                    aria-label={`Delete code ${code.code}`}
                    className="text-destructive"
                    onClick={() => remove(code)}
                  >
                    <Trash2 />
                  </Button>
                ),
              },
            ]}
          />
        )}
      </ReferralCard>
      <ReferralCodeDialog {...editor.props} offers={activeOffers} codes={codes} />
    </>
  )
}
