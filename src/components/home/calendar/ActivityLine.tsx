/*
 * Draws the avatar, client, type and status of one activity as siblings in a fragment. The row
 * around them, with its flex layout and any link, has to come from the caller.
 */
import { Avatar } from '@/components/ui/Avatar'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { initialsOf } from '@/lib/base/names'
import type { OrgActivity } from '@/lib/client-training/activities/records'
import { activityTypeStyle } from './activityStyles'

/**
 * A status without an entry gets a neutral badge. The text comes from the status itself with its
 * first letter raised: "skipped" shows as "Skipped" in the danger color.
 */
const STATUS_BADGES: Record<string, BadgeVariant> = { completed: 'success', skipped: 'danger' }

/** Who is to do what, and whether it is done. */
export function ActivityLine({ activity, size }: { activity: OrgActivity; size?: 'md' | 'lg' }) {
  // Without a client name the line reads "Client" and "?" is handed over for the initials. Without
  // a status there is no badge.
  const { client_name, client_avatar_url, activity_type, status } = activity
  const { label, Icon } = activityTypeStyle(activity_type)
  return (
    <>
      <Avatar
        initials={initialsOf(client_name, '?')}
        name={client_name}
        src={client_avatar_url}
        className={size === 'lg' ? 'size-9' : undefined}
      />
      <span className="min-w-0 flex-1 text-left">
        <span className="wrap-anywhere block font-medium text-dense phone:text-roomy">{client_name || 'Client'}</span>
        <span className="flex items-center gap-1 text-muted-foreground text-xs">
          <Icon className="size-3.5 shrink-0" aria-hidden />
          {label}
        </span>
      </span>
      {status && (
        <Badge variant={STATUS_BADGES[status] ?? 'neutral'}>{status.charAt(0).toUpperCase() + status.slice(1)}</Badge>
      )}
    </>
  )
}
