/*
 * Lets the operator search and filter the accounts, download them as CSV and open a new one. The
 * filters, the query and the download all come from useAccounts: the controls write through its
 * change function, and the table shows the query that results. The dialog for a new account is
 * kept apart from this, and once an account is created the operator is taken to its own page.
 */
import { Download, Plus } from 'lucide-react'
import { useNavigate } from 'react-router'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { AccountsTable } from '@/components/admin/accounts/AccountsTable'
import { CreateAccountDialog } from '@/components/admin/accounts/CreateAccountDialog'
import { ChoiceFilter, Filters, SearchFilter } from '@/components/admin/kit/Filters'
import { operatorPage } from '@/components/admin/operatorPage'
import { Button } from '@/components/ui/Button'
import { ChoiceSelect } from '@/components/ui/Select'
import { useAccounts } from '@/hooks/admin/useAccounts'
import { useDialog } from '@/hooks/useDialog'
import { formatNumber } from '@/lib/base/formats'

const STATUSES = [
  { value: 'active', label: 'Active' },
  { value: 'suspended', label: 'Suspended' },
]
/**
 * The select hands 'include' on as an empty string, while 'exclude' and 'only' reach the filters
 * unchanged.
 */
const INTERNAL = [
  { value: 'include', label: 'Include internal' },
  { value: 'exclude', label: 'Customers only' },
  { value: 'only', label: 'Internal only' },
]

/** Every coach's account on the platform. */
export default operatorPage(function Accounts() {
  // Whatever the hook returns beyond the four names taken here is spread into AccountsTable, so a
  // field added to its result becomes a prop of the table too.
  const { query, filters, change, download, ...list } = useAccounts()
  const opening = useDialog()
  const navigate = useNavigate()
  // Undefined until a reply is there. The subtitle tests for exactly that, so a total of 0 is
  // still shown as a count.
  const total = query.data?.meta.total

  return (
    <AdminLayout
      title="Accounts"
      subtitle={total === undefined ? 'All organisations on the platform' : `${formatNumber(total)} accounts`}
      actions={
        <>
          <Button variant="outline" busy={download.isPending} onClick={download.start}>
            <Download />
            CSV
          </Button>
          <Button onClick={() => opening.show()}>
            <Plus />
            Open account
          </Button>
        </>
      }
    >
      <div>
        <Filters>
          <SearchFilter placeholder="Name, slug or owner email" value={filters.q} onChange={(q) => change({ q })} />
          <ChoiceFilter
            label="Status"
            all="All statuses"
            options={STATUSES}
            value={filters.status}
            onChange={(status) => change({ status })}
          />
          <ChoiceSelect
            aria-label="Internal accounts"
            className="w-44 phone:w-full"
            options={INTERNAL}
            value={filters.internal}
            onChange={(internal) => change({ internal: internal === 'include' ? '' : internal })}
          />
        </Filters>
        <AccountsTable query={query} {...list} />
      </div>
      <CreateAccountDialog {...opening.props} onCreated={(id) => navigate(`/admin/accounts/${id}`)} />
    </AdminLayout>
  )
})
