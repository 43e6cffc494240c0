/*
 * Shows the tax profile stored with an account, read-only, and links to the compliance page where
 * it is edited. An account without a profile gets a short sentence; otherwise the profile is
 * turned into label and value pairs and drawn as a definition list.
 */
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { Card, CardTitle } from '@/components/ui/Card'
import { formatDate } from '@/lib/admin/format'
import type { AdminAccountView } from '@/lib/admin/records'
import type { StoredTaxProfile } from '@/lib/admin/tax/records'
import { StatusDot } from '../kit/StatusDot'

export const AccountTaxTab = ({ account: { org, tax_profile } }: { account: AdminAccountView }) => (
  <Card className="min-w-0 p-4">
    <div className="flex items-center justify-between gap-3">
      <CardTitle>US tax profile</CardTitle>
      <Link to={`/admin/compliance?org=${encodeURIComponent(org.id)}`} className="text-primary text-xs">
        Edit in IRS compliance
      </Link>
    </div>
    {tax_profile ? (
      <Profile profile={tax_profile} />
    ) : (
      <p className="mt-2 text-muted-foreground text-sm">No W-9 / W-8 on file for this account.</p>
    )}
  </Card>
)

function Profile({ profile }: { profile: StoredTaxProfile }) {
  const { form_type, form_received_at, tin_type, tin_last4, is_us_person } = profile
  // Empty when no date is known, so the form type can stand alone.
  const received = form_received_at ? ` (${formatDate(form_received_at)})` : ''
  // Null for 'US person' means unanswered and shows a dash, distinct from a plain no. The TIN
  // shows its last four digits only: type 'ein' with 6789 gives 'EIN ···6789', and without a type
  // the trim removes the leading blank. The form line is upper-cased as a whole, date included.
  const facts: [string, ReactNode][] = [
    ['Legal name', profile.legal_name || '-'],
    ['Entity', profile.entity_type || '-'],
    ['US person', is_us_person === null ? '-' : is_us_person ? 'yes' : 'no'],
    ['Form', form_type ? `${form_type}${received}`.toUpperCase() : '-'],
    ['TIN', tin_last4 ? `${tin_type?.toUpperCase() ?? ''} ···${tin_last4}`.trim() : '-'],
    ['TIN match', <StatusDot key="match" status={profile.tin_match_status || 'unverified'} />],
    ['Backup withholding', profile.backup_withholding ? 'yes' : 'no'],
    ['Form expires', formatDate(profile.form_expires_at)],
  ]
  return (
    <dl className="mt-3 grid gap-x-8 gap-y-2 text-sm md:grid-cols-2">
      {facts.map(([label, value]) => (
        <div key={label} className="flex justify-between gap-3">
          <dt className="text-muted-foreground">{label}</dt>
          <dd className="wrap-anywhere text-right">{value}</dd>
        </div>
      ))}
    </dl>
  )
}
