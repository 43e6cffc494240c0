/*
 * Shows three referral figures above the offers, the codes and the log. The page reads all three
 * record lists from the marketing store and passes them down, so the figures and the sections
 * below are drawn from the same data in one render.
 */
import { FigureBox } from '@/components/business/FigureBox'
import { ReferralCodes } from '@/components/business/referrals/ReferralCodes'
import { ReferralLogCard } from '@/components/business/referrals/ReferralLogCard'
import { ReferralOffers } from '@/components/business/referrals/ReferralOffers'
import { StoredHereNote } from '@/components/business/StoredHereNote'
import { PageHeader } from '@/components/ui/PageHeader'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { getReferralCodes, getReferralLogs, getReferralOffers } from '@/lib/business/marketingDataStore'

/** What clients get for bringing somebody, and who brought whom. */
export default function ReferralProgram() {
  // Read here and not in the sections because the lists are needed together: codes are shown with
  // the offers, and the log with the codes.
  const offers = useStoredRecords(getReferralOffers)
  const codes = useStoredRecords(getReferralCodes)
  const logs = useStoredRecords(getReferralLogs)
  // The figures are counted anew on each render. Total Referrals counts log entries of any status:
  // five entries of which two are rewarded give 5 and 2. Empty lists give 0.
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader title="Referral Program" subtitle="Manage referral offers and track rewards" />
      <StoredHereNote>{''}</StoredHereNote>
      <div className="grid grid-cols-3 gap-3 phone:gap-2">
        <FigureBox label="Active Offers">{offers.filter(({ isActive }) => isActive).length}</FigureBox>
        <FigureBox label="Total Referrals">{logs.length}</FigureBox>
        <FigureBox label="Rewarded">{logs.filter(({ status }) => status === 'rewarded').length}</FigureBox>
      </div>
      <ReferralOffers offers={offers} />
      <ReferralCodes codes={codes} offers={offers} />
      <ReferralLogCard logs={logs} codes={codes} />
    </div>
  )
}
