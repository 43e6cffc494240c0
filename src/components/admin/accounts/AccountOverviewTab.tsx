/*
 * Shows an account's settings, outside connections, members and usage side by side. Only the
 * settings can be edited: they are copied from the account into form values, compared with the
 * last saved copy, and converted back to record fields when sent. The other blocks are plain
 * readings of the same account record, with fallbacks for what is absent.
 */
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { Button } from '@/components/ui/Button'
import { Card, CardTitle } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { useUpdateAccount } from '@/hooks/admin/useAccountChanges'
import { toast } from '@/hooks/toast'
import { formatAgo, titleCase } from '@/lib/admin/format'
import type { AdminAccountView } from '@/lib/admin/records'
import { formatMoney, formatNumber } from '@/lib/base/formats'
import { webLink } from '@/lib/base/links'
import { changesSince } from '@/lib/base/objects'
import { isSameValue } from '@/lib/base/sameValue'

interface OfAccount {
  account: AdminAccountView
}

export const AccountOverviewTab = ({ account }: OfAccount) => (
  <div className="grid items-start gap-4 lg:grid-cols-3">
    <Card className="flex min-w-0 flex-col gap-4 p-4">
      <CardTitle>Account settings</CardTitle>
      <SettingsForm account={account} />
      <Connections account={account} />
    </Card>
    <People account={account} />
    <Usage account={account} />
  </div>
)

/**
 * Turns nullable fields into strings, because a controlled input needs '' and not null. Keep it in
 * step with fieldsOf, which reverses this.
 */
const valuesOf = ({ org }: AdminAccountView) => ({
  name: org.name,
  country: org.country ?? '',
  billing_email: org.billing_email ?? '',
  is_internal: org.is_internal,
})

/**
 * Turns form values back into record fields, so a cleared input is stored as null and not as ''.
 * Only the billing email is trimmed: '  ' becomes null, while the name goes out as typed.
 */
const fieldsOf = ({ country, billing_email, ...others }: ReturnType<typeof valuesOf>) => ({
  ...others,
  country: country || null,
  billing_email: billing_email.trim() || null,
})

function SettingsForm({ account }: OfAccount) {
  // Read from the account on the first render only. When the account is fetched again, neither
  // this copy nor the user's edits are overwritten.
  const [saved, setSaved] = useState(() => valuesOf(account))
  const [values, setValues] = useState(saved)
  const update = useUpdateAccount(account.org.id)
  // Merges into the latest state through the updater form, so two changes in the same tick do not
  // undo each other.
  const change = (changes: Partial<typeof values>) => setValues((last) => ({ ...last, ...changes }))

  function save() {
    const handleSaved = () => {
      // These are the values from the moment of submitting. If the user types on while the request
      // runs, the newer text still differs from the saved copy, and the guard stays on.
      setSaved(values)
      toast.success('Saved')
    }
    // Both sides go through fieldsOf first, so an edit that disappears in the conversion makes no
    // difference: blanks added around an unchanged billing email give the same field on both
    // sides. A failed request leaves the saved copy untouched, so the edits still count as
    // unsaved.
    update.mutate(changesSince(fieldsOf(saved), fieldsOf(values)), { onSuccess: handleSaved })
  }

  return (
    <form
      className="flex flex-col gap-3"
      noValidate
      onSubmit={(event) => {
        // Stops the browser from submitting the form itself, which would reload the page.
        event.preventDefault()
        // Enter in an input submits the form too, so a second request is blocked here as well as
        // by the busy button.
        if (!update.isPending) save()
      }}
    >
      <UnsavedChangesGuard when={!isSameValue(values, saved)} />
      <Field label="Name">
        {(field) => <Input {...field} value={values.name} onChange={(event) => change({ name: event.target.value })} />}
      </Field>
      <Field label="Country">
        {(field) => (
          <Input
            {...field}
            maxLength={2}
            value={values.country}
            onChange={(event) => change({ country: event.target.value.toUpperCase() })}
          />
        )}
      </Field>
      <Field label="Billing email" note="For your records: nothing is sent there.">
        {(field) => (
          <Input
            {...field}
            type="email"
            value={values.billing_email}
            onChange={(event) => change({ billing_email: event.target.value })}
          />
        )}
      </Field>
      <Label className="flex items-center gap-2">
        <Checkbox
          checked={values.is_internal}
          onCheckedChange={(checked) => change({ is_internal: checked === true })}
        />
        Internal / test account (excluded from money figures)
      </Label>
      <Button type="submit" size="sm" className="self-start" busy={update.isPending}>
        Save
      </Button>
    </form>
  )
}

const CUSTOMER_PAGE = 'https://dashboard.stripe.com/customers/'

/**
 * Shows a dash or a short phrase for each connection the account lacks, so the rows stay the same
 * for all accounts.
 */
function Connections({ account: { org, stripe, branding } }: OfAccount) {
  const { customer_id, dashboard_customer_url, connect, client_payments } = stripe
  // Prefers the address in the record if webLink accepts it, and otherwise builds one from the
  // customer id. With no id, the cell below shows a dash even if an address was present.
  const customerPage =
    webLink(dashboard_customer_url) ?? (customer_id && CUSTOMER_PAGE + encodeURIComponent(customer_id))
  // Stays empty when there is no custom domain, which the row below turns into a dash. A domain
  // without a status reads as 'unknown'.
  const domain = org.custom_domain && `${org.custom_domain} (${org.custom_domain_status || 'unknown'})`
  return (
    <dl className="flex flex-col gap-1.5 border-border border-t pt-3 text-xs">
      <Fact label="Subdomain">{org.subdomain || '-'}</Fact>
      <Fact label="Custom domain">{domain || '-'}</Fact>
      <Fact label="Stripe customer">
        {customer_id && customerPage ? (
          <a href={customerPage} target="_blank" rel="noreferrer" className="underline">
            {customer_id}
          </a>
        ) : (
          '-'
        )}
      </Fact>
      <Fact label="Stripe Connect">
        {connect ? `${connect.stripe_account_id} (${connect.onboarding_status})` : 'not connected'}
      </Fact>
      <Fact label="Client payments via Connect">
        {formatNumber(client_payments?.n)} · {paidText(client_payments)}
      </Fact>
      <Fact label="Brand">{branding.brand_name || '-'}</Fact>
    </dl>
  )
}

/**
 * Writes the payments received as one sum per currency, joined by ' + ', since amounts in
 * different currencies cannot be added up.
 */
function paidText(payments: AdminAccountView['stripe']['client_payments']) {
  // The defaults cover both a missing payments object and missing fields in it, so an account
  // without payments ends up as a zero amount.
  const { succeeded_minor = 0, others = [] } = payments ?? {}
  // The euro part is dropped only when it is zero and another currency has something to show. With
  // 0 and no others it stays, so the text is never empty.
  const euros = succeeded_minor > 0 || others.length === 0 ? [formatMoney(succeeded_minor / 100)] : []
  // Amounts arrive in hundredths. 12500 in euros plus 3000 in USD gives 125 euros and 30 dollars,
  // in that order.
  return [...euros, ...others.map(({ currency, minor }) => formatMoney(minor / 100, currency))].join(' + ')
}

const Fact = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="flex justify-between gap-3">
    <dt className="text-muted-foreground">{label}</dt>
    <dd className="wrap-anywhere text-right">{children}</dd>
  </div>
)

const Mark = ({ children, className }: { children: string; className: string }) => (
  <span className={`ml-1.5 text-micro uppercase tracking-wider ${className}`}>{children}</span>
)

/**
 * Someone can carry both marks: ownership is found by comparing ids with the organisation, while
 * the platform mark comes from the member's own flag.
 */
const People = ({ account: { org, members } }: OfAccount) => (
  <Card className="min-w-0 p-4">
    <CardTitle>People</CardTitle>
    <ul className="mt-2 divide-y divide-border">
      {members.map(({ id, name, email, role, is_super_admin, last_activity_at }) => (
        <li key={id} className="flex items-start justify-between gap-3 py-2 text-dense">
          <div className="wrap-anywhere min-w-0">
            <p className="font-medium">
              {name}
              {id === org.owner_id && <Mark className="text-primary dark:text-foreground">owner</Mark>}
              {is_super_admin && <Mark className="text-muted-foreground">platform</Mark>}
            </p>
            <p className="text-muted-foreground text-xs">
              {email} · {role}
            </p>
          </div>
          <span className="shrink-0 text-muted-foreground text-xs">
            {last_activity_at ? formatAgo(last_activity_at) : 'never active'}
          </span>
        </li>
      ))}
    </ul>
  </Card>
)

function Usage({ account: { org, usage, impersonations } }: OfAccount) {
  // The usage record also holds values that are not numbers, such as the clients broken down by
  // status, and those are skipped. From { clients: 12, clients_by_status: { active: 12 } } only
  // clients remains. A count of 0 is kept, and a new numeric field shows up by itself under a
  // title made from its key.
  const counts = Object.entries(usage).filter((entry): entry is [string, number] => typeof entry[1] === 'number')
  return (
    <Card className="flex min-w-0 flex-col gap-3 p-4">
      <CardTitle>Usage</CardTitle>
      <dl className="grid grid-cols-2 gap-x-6 gap-y-1.5 text-dense">
        {counts.map(([name, count]) => (
          <div key={name} className="flex justify-between gap-2">
            <dt className="text-muted-foreground">{titleCase(name)}</dt>
            <dd className="tabular-nums">{formatNumber(count)}</dd>
          </div>
        ))}
      </dl>
      <Link to={`/admin/ai-usage?org_id=${encodeURIComponent(org.id)}`} className="self-start text-primary text-xs">
        Full AI log for this account
      </Link>
      {impersonations.length > 0 && (
        <div className="border-border border-t pt-3">
          <h3 className="font-medium text-xs">Recent logins as members</h3>
          <ul className="mt-1 text-muted-foreground text-xs">
            {impersonations.map(({ id, admin_name, target_name, started_at, reason }) => (
              <li key={id} className="wrap-anywhere py-0.5">
                {admin_name} as {target_name}, {formatAgo(started_at)}
                {reason && `: ${reason}`}
              </li>
            ))}
          </ul>
        </div>
      )}
    </Card>
  )
}
