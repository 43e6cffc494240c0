/*
 * Lists the referral offers with their rewards and status, and lets one add, edit or delete them.
 * One dialog serves adding and editing: the editor carries the offer to edit as its subject, or
 * undefined for a new one. Phones get cards with a menu, wider screens a plain list with two
 * buttons per row, and both call the same handlers. Deletions go straight to the store from here,
 * while the dialog does its own saving.
 */
import { Pencil, Trash2 } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { ItemActionsMenu } from '@/components/ui/ItemActions'
import { CardList, CardRow } from '@/components/ui/phone/CardList'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import type { ReferralOffer } from '@/lib/business/marketing'
import { deleteReferralOffer } from '@/lib/business/marketingDataStore'
import { ReferralCard } from './ReferralCard'
import { ReferralOfferDialog } from './ReferralOfferDialog'

/**
 * One line for both layouts. With "$25 credit" and "10% off" it reads "Referrer: $25 credit •
 * Referee: 10% off".
 */
const rewardsOf = ({ referrerReward, refereeReward }: ReferralOffer) =>
  `Referrer: ${referrerReward} • Referee: ${refereeReward}`

/**
 * Puts the state in words as well as in colour, so that it doesn't depend on telling the colours
 * apart.
 */
const OfferStatus = ({ offer: { isActive } }: { offer: ReferralOffer }) => (
  <Badge variant={isActive ? 'success' : 'neutral'}>{isActive ? 'Active' : 'Inactive'}</Badge>
)

export function ReferralOffers({ offers }: { offers: ReferralOffer[] }) {
  const isPhone = usePhoneLayout()
  // The subject may be undefined, and that is a meaningful value: it makes the dialog add an offer
  // instead of editing one.
  const editor = useDialog<ReferralOffer | undefined>()
  // Removes the offer by its id alone. Nothing here touches the codes made from it; they go on
  // holding the offer's id, and their list shows a dash when it finds no offer for it.
  const remove = (offer: ReferralOffer) => void storeAndTell(() => deleteReferralOffer(offer.id), 'Offer deleted')

  return (
    <>
      <ReferralCard
        title="Referral Offers"
        description="Define what referrers and referees receive"
        add={{
          label: 'New Offer',
          phoneLabel: 'New offer',
          testId: 'mobile-new-offer',
          // Passes undefined explicitly so that an offer edited earlier isn't taken as the subject
          // of a new one.
          onClick: () => editor.show(undefined),
        }}
        isEmpty={offers.length === 0}
        empty="No offers yet. Create one to get started."
      >
        {isPhone ? (
          <CardList testId="mobile-offers-cards">
            {offers.map((offer) => (
              <CardRow
                key={offer.id}
                title={offer.name}
                subtitle={rewardsOf(offer)}
                trailing={
                  <>
                    <OfferStatus offer={offer} />
                    <ItemActionsMenu
                      itemName={offer.name}
                      actions={[
                        { label: 'Edit', icon: <Pencil />, onClick: () => editor.show(offer) },
                        { label: 'Delete', icon: <Trash2 />, destructive: true, onClick: () => remove(offer) },
                      ]}
                    />
                  </>
                }
              />
            ))}
          </CardList>
        ) : (
          <ul className="flex flex-col gap-2">
            {offers.map((offer) => (
              <li key={offer.id} className="flex items-center gap-3 rounded-card border border-border px-3 py-2.5">
                <OfferStatus offer={offer} />
                <div className="min-w-0 flex-1">
                  <p className="wrap-anywhere font-medium text-dense">{offer.name}</p>
                  <p className="wrap-anywhere text-muted-foreground text-xs">{rewardsOf(offer)}</p>
                </div>
                <Button
                  variant="ghost"
                  size="icon-sm"
                  aria-label={`Edit ${offer.name}`}
                  className="text-muted-foreground"
                  onClick={() => editor.show(offer)}
                >
                  <Pencil />
                </Button>
                <Button
                  variant="ghost"
                  size="icon-sm"
                  aria-label={`Delete ${offer.name}`}
                  className="text-destructive"
                  onClick={() => remove(offer)}
                >
                  <Trash2 />
                </Button>
              </li>
            ))}
          </ul>
        )}
      </ReferralCard>
      <ReferralOfferDialog {...editor.props} offer={editor.subject} />
    </>
  )
}
