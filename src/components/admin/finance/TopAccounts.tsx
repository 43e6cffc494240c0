/*
 * Lists the top accounts with their monthly recurring revenue, with rows linking to the account's
 * admin page. The list is shown in the order and length it arrives in, so ranking and cutting it
 * off is up to whoever supplies it.
 */
import { Link } from 'react-router'
import { Card, CardTitle } from '@/components/ui/Card'
import type { FinanceSummary } from '@/lib/admin/records'
import { formatMoney } from '@/lib/base/formats'

/**
 * An empty list gives a short sentence instead of an empty card.
 */
export const TopAccounts = ({ accounts }: { accounts: FinanceSummary['top_accounts'] }) => (
  <Card className="p-4">
    <CardTitle>Top accounts by MRR</CardTitle>
    {accounts.length === 0 ? (
      <p className="mt-2 text-muted-foreground text-sm">No paying accounts.</p>
    ) : (
      <ul className="mt-2 divide-y divide-border">
        {accounts.map(({ id, name, mrr }) => (
          <li key={id}>
            <Link
              to={`/admin/accounts/${id}`}
              className="flex items-center justify-between gap-3 py-2 text-sm hover:text-primary touch:min-h-11"
            >
              <span className="wrap-anywhere min-w-0">{name}</span>
              <span className="tabular-nums">{formatMoney(mrr)}</span>
            </Link>
          </li>
        ))}
      </ul>
    )}
  </Card>
)
