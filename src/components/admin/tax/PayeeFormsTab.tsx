/*
 * Lists the payees with their tax form, TIN, withholding and payment account state, and lets an
 * admin open one of them. The search text and the chosen filter are local state that feeds the
 * query; the rows that come back are shown as they are, with no filtering in the browser. Opening
 * a profile is left to the parent, which gets the organisation id through a callback.
 */
import { useQuery } from '@tanstack/react-query'
import { FileText } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { SearchField } from '@/components/ui/SearchField'
import { useDebounced } from '@/hooks/useDebounced'
import { taxProfilesQuery } from '@/lib/admin/cache'
import { formatDate } from '@/lib/admin/format'
import type { PayeeTaxRow } from '@/lib/admin/tax/records'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { ChoiceFilter, Filters, InternalTag } from '../kit/Filters'
import { ListFailed } from '../kit/ListFailed'
import { StatusDot } from '../kit/StatusDot'

/**
 * The values are passed to the query unchanged, so they must match what it understands; the labels
 * can be reworded freely.
 */
const FILTERS = [
  { value: 'missing', label: 'No form on file' },
  { value: 'unverified', label: 'TIN not matched' },
  { value: 'expired', label: 'Form expired' },
  { value: 'withholding', label: 'Backup withholding' },
  { value: 'us', label: 'US persons' },
]

const muted = (text: string) => <span className="text-muted-foreground">{text}</span>

/**
 * These columns depend on nothing but the row, so they live outside the component. The action
 * column needs a prop and is added during rendering.
 */
const COLUMNS: AdminTableColumn<PayeeTaxRow>[] = [
  {
    key: 'account',
    header: 'Account',
    cell: ({ name, is_internal, owner_email }) => (
      <div className="wrap-anywhere min-w-40">
        <p className="font-medium">
          {name}
          {is_internal && <InternalTag />}
        </p>
        <p className="text-muted-foreground text-xs">{owner_email}</p>
      </div>
    ),
  },
  {
    key: 'legal',
    header: 'Legal name / entity',
    mobileFull: true,
    cell: ({ legal_name, entity_type }) => (
      <>
        {legal_name || muted('not collected')}
        {entity_type && ` · ${entity_type}`}
      </>
    ),
  },
  {
    key: 'us',
    header: 'US person',
    // The answer has three states, so null has to be tested before the yes or no choice; otherwise
    // an unanswered question would read as "no". With a country the result is for example "no
    // (GR)" or "- (GR)".
    cell: ({ is_us_person, country }) => {
      const answer = is_us_person === null ? '-' : is_us_person ? 'yes' : 'no'
      return country ? `${answer} (${country})` : answer
    },
  },
  {
    key: 'form',
    header: 'Form',
    mobileFull: true,
    // The dates sit in one bracket that opens with the day of receipt, so an expiry date is shown
    // just where a receipt date exists. The file icon is independent of both.
    cell: (row) =>
      row.form_type ? (
        <>
          {row.form_type.toUpperCase()}{' '}
          {row.form_received_at &&
            muted(
              `(${formatDate(row.form_received_at)}${row.form_expires_at ? `, expires ${formatDate(row.form_expires_at)}` : ''})`,
            )}
          {row.has_file && <FileText className="ml-1 inline size-3.5" aria-label="Signed form stored" />}
        </>
      ) : (
        muted('none')
      ),
  },
  {
    key: 'tin',
    header: 'TIN',
    // Dropping the empty parts before joining avoids a leading space when the type is unknown:
    // "ssn" and "1234" give "SSN ···1234", and without a type it is "···1234". A missing match
    // status is displayed as unverified.
    cell: ({ tin_type, tin_last4, tin_match_status }) => (
      <div className="flex flex-wrap items-center gap-x-2">
        <span className="whitespace-nowrap">
          {tin_last4 ? [tin_type?.toUpperCase(), `···${tin_last4}`].filter(Boolean).join(' ') : '-'}
        </span>
        <StatusDot status={tin_match_status || 'unverified'} />
      </div>
    ),
  },
  {
    key: 'withholding',
    header: 'Withholding',
    cell: ({ backup_withholding }) => (backup_withholding ? <span className="text-warning">backup 24%</span> : '-'),
  },
  {
    key: 'connect',
    header: 'Connect',
    // An account that exists but can't take charges yet counts as onboarding; a dash means that
    // there is no account at all.
    cell: ({ stripe_account_id, charges_enabled }) =>
      stripe_account_id ? (charges_enabled ? 'live' : 'onboarding') : '-',
  },
]

/** What each payee has documented. */
export function PayeeFormsTab({ onOpenProfile }: { onOpenProfile: (orgId: string) => void }) {
  const [search, setSearch] = useState('')
  const [status, setStatus] = useState('')
  // The typed text reaches the query after a pause of 300 ms, so a request isn't made for each
  // keystroke, while a change of filter applies at once. Trimming comes last, so a trailing space
  // leads to the same query as the text without it.
  const query = useQuery(taxProfilesQuery(useDebounced(search, 300).trim(), status))
  const edit: AdminTableColumn<PayeeTaxRow> = {
    key: 'actions',
    header: '',
    align: 'right',
    // The row may exist without a tax profile, so the button works with the organisation id; the
    // profile id just decides between editing and collecting.
    cell: ({ org_id, profile_id }) => (
      <Button variant="outline" size="sm" onClick={() => onOpenProfile(org_id)}>
        {profile_id ? 'Edit' : 'Collect'}
      </Button>
    ),
  }
  // The error view replaces the table when the first load fails. If a later refetch fails, the
  // rows already loaded stay in view.
  return (
    <div className="min-w-0">
      <Filters>
        <SearchField
          className="w-80 max-w-full phone:w-full"
          placeholder="Account, owner email, legal name"
          value={search}
          onChange={setSearch}
        />
        <ChoiceFilter label="Show" all="All accounts" options={FILTERS} value={status} onChange={setStatus} />
      </Filters>
      {query.isLoadingError ? (
        <ListFailed query={query} what="The payees" />
      ) : (
        <AdminTable
          dense
          columns={[...COLUMNS, edit]}
          rows={query.data ?? []}
          rowKey={({ org_id }) => org_id}
          loading={query.isPending}
        />
      )}
    </div>
  )
}
