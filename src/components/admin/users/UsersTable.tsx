/*
 * Lists users with their workspaces, roles, AI cost and activity, and offers two actions per row:
 * resetting the password and granting or revoking platform ownership. The password button only
 * hands the user to the parent, while the owner button changes the account from here. What each
 * button allows depends on the signed-in operator, so that column is built inside the component
 * and the rest stay constant.
 */
import { ShieldCheck } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Button } from '@/components/ui/Button'
import { EmailText } from '@/components/ui/EmailText'
import { useToggleOwner } from '@/hooks/admin/useUserChanges'
import { useAuth } from '@/hooks/core/useAuth'
import { toast } from '@/hooks/toast'
import { formatAgo, formatDate } from '@/lib/admin/format'
import type { AdminUserRow } from '@/lib/admin/records'
import { formatUsd } from '@/lib/base/formats'
import { AdminTable, type AdminTableColumn } from '../kit/AdminTable'

/**
 * The picked props go to `AdminTable` untouched, so loading and paging stay with the parent.
 */
interface UsersTableProps extends Pick<ComponentProps<typeof AdminTable<AdminUserRow>>, 'rows' | 'loading' | 'page'> {
  onResetPassword: (user: AdminUserRow) => void
}

const COLUMNS: AdminTableColumn<AdminUserRow>[] = [
  {
    key: 'user',
    header: 'User',
    cell: ({ name, email, is_super_admin }) => (
      <div className="wrap-anywhere min-w-40">
        <p className="flex items-center gap-1.5 font-medium">
          {name}
          {is_super_admin && <ShieldCheck className="size-4 shrink-0 text-primary" aria-label="Platform owner" />}
        </p>
        <p className="text-muted-foreground text-xs">
          <EmailText email={email} />
        </p>
      </div>
    ),
  },
  {
    key: 'memberships',
    header: 'Workspaces',
    mobileFull: true,
    // Zero or an empty value is falsy and reads "none".
    cell: ({ memberships }) => memberships || <span className="text-muted-foreground">none</span>,
  },
  {
    key: 'roles',
    header: 'Roles',
    cell: ({ roles }) => <span className="text-muted-foreground">{roles || '-'}</span>,
  },
  { key: 'ai', header: 'AI cost (month)', align: 'right', cell: ({ ai_cost_mtd }) => formatUsd(ai_cost_mtd) },
  {
    key: 'activity',
    header: 'Last activity',
    cell: (row) => (
      <span className="text-muted-foreground xl:whitespace-nowrap">{formatAgo(row.last_activity_at)}</span>
    ),
  },
  {
    key: 'joined',
    header: 'Joined',
    cell: (row) => <span className="text-muted-foreground xl:whitespace-nowrap">{formatDate(row.created_at)}</span>,
  },
]

export function UsersTable({ onResetPassword, ...table }: UsersTableProps) {
  const { user: operator } = useAuth()
  // Shared by all rows, so the busy state below also compares the user's id; otherwise every owner
  // button would show as busy at once.
  const toggleOwner = useToggleOwner()

  function handleToggle(user: AdminUserRow) {
    // `is_super_admin` is the state before the change, so the wording is the opposite of it: a
    // user who is an owner now "is no longer" one once the request succeeds. The toast waits for
    // that success.
    const now = user.is_super_admin ? 'is no longer' : 'is now'
    toggleOwner.mutate(user, { onSuccess: () => toast.success(`${user.name} ${now} a platform owner`) })
  }

  const actions: AdminTableColumn<AdminUserRow> = {
    key: 'actions',
    header: '',
    align: 'right',
    cell: (user) => {
      // Operators cannot change their own ownership, so they cannot lock themselves out by a click
      // here. They can reset their own password, but not that of another owner, whose ownership
      // would have to be revoked first.
      const isSelf = user.id === operator?.id
      return (
        <div className="flex justify-end gap-2 md:max-xl:flex-col">
          <Button
            variant="outline"
            size="sm"
            disabled={user.is_super_admin && !isSelf}
            onClick={() => onResetPassword(user)}
          >
            Password
          </Button>
          <Button
            variant="outline"
            size="sm"
            disabled={isSelf}
            busy={toggleOwner.isPending && toggleOwner.variables.id === user.id}
            onClick={() => handleToggle(user)}
          >
            {user.is_super_admin ? 'Revoke owner' : 'Make owner'}
          </Button>
        </div>
      )
    },
  }
  return <AdminTable {...table} columns={[...COLUMNS, actions]} rowKey={({ id }) => id} />
}
