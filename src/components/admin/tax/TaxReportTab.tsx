/*
 * Lists the accounts of one tax year with their payments, payee form, TIN status, required forms
 * and filings. The rows come ready from the report; here they are only filtered and laid out, and
 * the server decides which forms are required. Most columns depend on the report alone and are
 * built outside the component, while the two with buttons are built inside it because they need
 * its mutation and callback. A filing is opened from a row's own figures, and the CSV export asks
 * the server for the year, whatever the table's filter shows.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { EmailText } from '@/components/ui/EmailText'
import { Label } from '@/components/ui/Label'
import { fileQuery, useServerFile } from '@/hooks/admin/useServerFile'
import { useCreateTaxFiling } from '@/hooks/admin/useTaxChanges'
import type { TaxOverview, TaxReportRow } from '@/lib/admin/tax/records'
import { formatMoney, formatNumber } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'
import { InternalTag } from '../kit/Filters'
import { StatusDot } from '../kit/StatusDot'
import { TaxFilingChip } from './TaxFilingChip'

interface TaxReportTabProps {
  report: TaxOverview['report']
  onOpenProfile: (orgId: string) => void
}

/**
 * The form this tab opens and exports. The same value is the key into the thresholds and is
 * compared with the type of existing filings, so it must match the server's spelling.
 */
const FORM = '1099-K'

const muted = (text: string) => <span className="text-muted-foreground">{text}</span>

/**
 * Amounts in different currencies cannot be added up, so with two or more each is written out: 500
 * in USD and 200 in EUR become two amounts joined by " + ". With one currency, or none, the row's
 * own total is shown.
 */
const grossText = ({ gross, by_currency }: TaxReportRow) =>
  by_currency.length > 1
    ? by_currency.map((one) => formatMoney(one.gross, one.currency)).join(' + ')
    : formatMoney(gross, by_currency[0]?.currency)

/** Above it a form may still be another's to file, or nobody's: Stripe does it for Standard accounts. */
function isBelow({ by_currency, transactions }: TaxReportRow, thresholds: TaxOverview['report']['thresholds']) {
  const limit = thresholds[FORM]
  // Only dollars count towards the limit. An account paid entirely in other currencies has 0 here
  // and is therefore below it.
  const dollars = by_currency.find(({ currency }) => currency === 'USD')?.gross ?? 0
  // Both limits must be exceeded, and reaching one exactly is not enough. With limits of 1,000
  // dollars and 10 transactions, 5,000 dollars in 10 transactions is still below; 11 transactions
  // would be above.
  return dollars <= limit.gross || transactions <= limit.transactions
}

/**
 * A function rather than a constant, because one header carries the year and the "Required" cell
 * needs the thresholds.
 */
const columnsFor = ({ year, thresholds }: TaxOverview['report']): AdminTableColumn<TaxReportRow>[] => [
  {
    key: 'account',
    header: 'Account',
    // The dot belongs to the email's fragment, so a row without an owner's email does not start
    // with a separator.
    cell: (row) => (
      <div className="wrap-anywhere min-w-28 2xl:min-w-40">
        <Link to={`/admin/accounts/${row.org_id}?tab=tax`} className="font-medium text-primary dark:underline">
          {row.name}
        </Link>
        {row.is_internal && <InternalTag />}
        <p className="text-muted-foreground text-xs">
          {row.owner_email && (
            <>
              <EmailText email={row.owner_email} />
              {' · '}
            </>
          )}
          {row.country || 'country unknown'}
        </p>
      </div>
    ),
  },
  {
    key: 'connect',
    header: 'Stripe Connect',
    // Without an account id there is no type to show. A connected account that cannot take charges
    // reads, for example, "standard (charges off)".
    cell: (row) =>
      row.stripe_account_id
        ? `${row.stripe_account_type}${row.charges_enabled ? '' : ' (charges off)'}`
        : muted('none'),
  },
  { key: 'gross', header: `Gross ${year}`, align: 'right', cell: grossText },
  {
    key: 'transactions',
    header: 'Transactions',
    align: 'right',
    cell: ({ transactions }) => formatNumber(transactions),
  },
  {
    key: 'form',
    header: 'Payee form',
    cell: ({ profile }) =>
      profile.form_type ? (
        <>
          {profile.form_type.toUpperCase()}
          {profile.form_expired && <span className="text-destructive"> expired</span>}
        </>
      ) : (
        muted('none')
      ),
  },
  {
    key: 'tin',
    header: 'TIN',
    // A row without a match status is shown as unverified, so the dot never lacks a status.
    cell: ({ profile }) => <StatusDot status={profile.tin_match_status || 'unverified'} />,
  },
  {
    key: 'required',
    header: 'Required',
    // An empty list joins to an empty string, which lets the reason take its place. "not required"
    // is left for accounts that passed both limits and still have no form listed.
    cell: (row) =>
      row.required_forms.join(', ') || muted(isBelow(row, thresholds) ? 'below threshold' : 'not required'),
  },
  {
    key: 'issues',
    header: 'Issues',
    className: 'min-w-24 2xl:min-w-40',
    mobileFull: true,
    cell: ({ issues }) => (issues.length > 0 ? <span className="text-warning">{issues.join('; ')}</span> : muted('-')),
  },
]

/** Which accounts need a form for the year, and what was filed. */
export function TaxReportTab({ report, onOpenProfile }: TaxReportTabProps) {
  const [onlyRelevant, setOnlyRelevant] = useState(true)
  // One mutation serves every row. While it runs all the "Open" buttons are disabled, and the
  // `org_id` it was called with tells which of them shows as busy.
  const create = useCreateTaxFiling()
  const file = useServerFile()
  const { year, thresholds } = report
  // An account without any transactions stays in the list if it has a filing, so the filter cannot
  // hide one that was already opened.
  const rows = report.rows.filter((row) => !onlyRelevant || row.transactions > 0 || row.filings.length > 0)
  const limit = thresholds['1099-K']

  // Gross and transaction count are sent as they stand in the loaded report, so the filing starts
  // from the figures the operator sees.
  const openFiling = ({ org_id, gross, transactions }: TaxReportRow) =>
    create.mutate({ org_id, tax_year: year, form_type: FORM, gross_amount: gross, transactions_count: transactions })

  const filings: AdminTableColumn<TaxReportRow> = {
    key: 'filings',
    header: 'Filings',
    mobileFull: true,
    cell: (row) => {
      // The form is about dollars alone.
      const hasDollars = row.by_currency.some(({ currency }) => currency === 'USD')
      // One 1099-K per account and year: a filing of that type in any status removes the button,
      // while one of another type does not.
      const canOpen = hasDollars && !row.filings.some(({ form_type }) => form_type === FORM)
      // The dash is for rows with nothing to show and nothing to open. An account paid only in
      // euros and without filings ends here.
      if (!canOpen && row.filings.length === 0) return muted('-')
      return (
        <div className="flex flex-wrap gap-1.5">
          {row.filings.map((filing) => (
            <TaxFilingChip key={filing.id} filing={filing} />
          ))}
          {canOpen && (
            <Button
              variant="outline"
              size="sm"
              disabled={create.isPending}
              busy={create.isPending && create.variables.org_id === row.org_id}
              onClick={() => openFiling(row)}
            >
              Open 1099-K
            </Button>
          )}
        </div>
      )
    },
  }
  const actions: AdminTableColumn<TaxReportRow> = {
    key: 'actions',
    header: '',
    align: 'right',
    cell: (row) => (
      <Button variant="outline" size="sm" onClick={() => onOpenProfile(row.org_id)}>
        Profile
      </Button>
    ),
  }

  return (
    <div className="flex flex-col gap-4">
      <Card className="flex flex-wrap items-center gap-x-6 gap-y-3 p-4 text-dense">
        <div className="min-w-0 flex-1 basis-96">
          <p>
            Thresholds for {year}: 1099-K above {formatMoney(limit.gross, 'USD', 0)} and {limit.transactions}{' '}
            transactions; 1099-NEC / MISC from {formatMoney(thresholds['1099-NEC'], 'USD', 0)}.
          </p>
          <p className="text-muted-foreground">
            Gross comes from client payments through Stripe Connect (what a platform reports on 1099-K). SaaS fees paid
            to us are our income, not reportable here.
          </p>
        </div>
        <Label className="flex items-center gap-2">
          <Checkbox checked={onlyRelevant} onCheckedChange={(checked) => setOnlyRelevant(checked === true)} />
          Only accounts with payments or filings
        </Label>
        <Button
          variant="outline"
          size="sm"
          busy={file.isPending}
          onClick={() =>
            file.mutate({
              url: `/admin/tax/export?${fileQuery({ year, form_type: FORM })}`,
              name: `kalvoro-1099-K-${year}.csv`,
            })
          }
        >
          <Download />
          Export 1099-K CSV
        </Button>
      </Card>
      <AdminTable
        dense
        columns={[...columnsFor(report), filings, actions]}
        rows={rows}
        rowKey={({ org_id }) => org_id}
        empty="No Stripe Connect payments recorded for this year."
      />
    </div>
  )
}
