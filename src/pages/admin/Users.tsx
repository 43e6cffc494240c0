/*
 * Lists the logins with a search, a filter by role and paging, and lets the operator reset a
 * password. The filters and the page number come from useUrlFilters and form the query. A row of
 * the table hands its user to the dialog's state, which the page reads back to show the dialog for
 * that user.
 */
import { useQuery } from '@tanstack/react-query'
import { AdminLayout } from '@/components/admin/AdminLayout'
import { ChoiceFilter, Filters, SearchFilter } from '@/components/admin/kit/Filters'
import { ListFailed } from '@/components/admin/kit/ListFailed'
import { operatorPage } from '@/components/admin/operatorPage'
import { ResetPasswordDialog } from '@/components/admin/users/ResetPasswordDialog'
import { UsersTable } from '@/components/admin/users/UsersTable'
import { useUrlFilters } from '@/hooks/admin/useUrlFilters'
import { useDialog } from '@/hooks/useDialog'
import { usersQuery } from '@/lib/admin/cache'
import type { AdminUserRow } from '@/lib/admin/records'

/**
 * The values are sent with the query as the role, so they can't be renamed here alone; the labels
 * are free to change.
 */
const userRoleFilters = [
  { value: 'super_admin', label: 'Platform owners' },
  { value: 'owner', label: 'Workspace owners' },
  { value: 'coach', label: 'Coaches' },
  { value: 'client', label: 'Clients with login' },
  { value: 'none', label: 'No workspace' },
]

/** Every login of the platform, whatever workspace it belongs to. */
export default operatorPage(function Users() {
  const { filters, page, change, setPage } = useUrlFilters('q', 'role')
  // Only a failed first load replaces the table with the error. Rows that are already there
  // outlive a failed refetch.
  const query = useQuery(usersQuery({ ...filters, page }))
  // Holds the user the dialog is about. Without a subject the dialog isn't rendered at all, so it
  // can rely on having a user.
  const resetting = useDialog<AdminUserRow>()
  const { data: rows = [], meta } = query.data ?? {}

  return (
    <AdminLayout title="Users" subtitle={meta ? `${meta.total} logins across all workspaces` : 'All logins'}>
      <div>
        <Filters>
          <SearchFilter placeholder="Name or email" value={filters.q} onChange={(q) => change({ q })} />
          <ChoiceFilter
            label="Role"
            all="Everyone"
            options={userRoleFilters}
            value={filters.role}
            onChange={(role) => change({ role })}
          />
        </Filters>
        {query.isLoadingError ? (
          <ListFailed query={query} what="The logins" />
        ) : (
          <UsersTable
            rows={rows}
            loading={query.isPending}
            page={meta && { ...meta, page, onChange: setPage }}
            onResetPassword={resetting.show}
          />
        )}
      </div>
      {resetting.subject && <ResetPasswordDialog {...resetting.props} user={resetting.subject} />}
    </AdminLayout>
  )
})
