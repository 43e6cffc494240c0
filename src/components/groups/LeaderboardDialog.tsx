/*
 * Shows the ranking of a group's challenge in a dialog. The rows arrive with their rank and total
 * from the query, and are drawn in the order given without being sorted or numbered here. Loading,
 * missing rows and an empty ranking each have their own display above the list. The note for
 * coaches who see only their own clients is a separate export and decides by itself whether to
 * appear.
 */
import { Award, Trophy } from 'lucide-react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { useOrg } from '@/hooks/core/useOrg'
import { useGroupLeaderboard } from '@/hooks/groups/useGroupMembers'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'

/**
 * Indexed by rank minus one, so rank 1 takes the first entry and rank 3 the last. Rank 4 reads
 * past the end, gets undefined and falls back to the muted style. The rank is used and not the
 * position in the list, so rows that share a rank also share a colour.
 */
const PLACE_CLASSES = [
  'bg-warning text-background',
  'bg-muted-foreground/70 text-white',
  'bg-warning/55 text-foreground',
]

/** Whoever is first among a coach's own clients may be third in the group. */
export function RankedClientsNote() {
  const { permissions } = useOrg()
  // Without the restriction the ranks shown need no explanation, so nothing is rendered.
  if (!permissions.restrict_to_assigned_clients) return null
  return <p className="text-muted-foreground text-xs">Only clients assigned to you are ranked here.</p>
}

interface LeaderboardDialogProps extends DialogProps {
  groupId: string
  /** Only for the group's coach. */
  onAward?: () => void
}

/**
 * Passing onAward is what makes the award button appear; the caller decides who is given it.
 */
export function LeaderboardDialog({ groupId, onAward, ...dialog }: LeaderboardDialogProps) {
  // The failure notice depends on missing rows and not on the error, so rows that are already
  // there stay visible even when an error is reported beside them.
  const { data: rows, error, isPending, isFetching, refetch } = useGroupLeaderboard(groupId)
  return (
    <Dialog {...dialog}>
      <DialogContent hideClose aria-describedby={undefined} className={cn(BARRED_DIALOG_CLASS, 'max-w-md')}>
        <DialogBar icon={<Trophy />} title="Challenge Leaderboard" />
        <div className="flex min-h-0 flex-1 flex-col gap-3 overflow-y-auto p-5 phone:p-4">
          {onAward && (
            <Button className="shrink-0" onClick={onAward}>
              <Award />
              Award Points
            </Button>
          )}
          {isPending && <Skeleton className="h-32 w-full" />}
          {!isPending && !rows && (
            <LoadFailed what="The leaderboard" error={error} onRetry={refetch} busy={isFetching} />
          )}
          {rows?.length === 0 && (
            <p className="py-8 text-center text-muted-foreground text-sm">No points awarded yet</p>
          )}
          <RankedClientsNote />
          <ol className="flex flex-col gap-1">
            {rows?.map((row) => (
              <li key={row.member_id} className="flex min-h-12 items-center gap-3 rounded-control px-2 py-1">
                <span
                  className={cn(
                    'flex size-7 shrink-0 items-center justify-center rounded-full font-semibold text-xs tabular-nums',
                    PLACE_CLASSES[row.rank - 1] ?? 'bg-muted text-muted-foreground',
                  )}
                >
                  {row.rank}
                </span>
                <Avatar initials={row.avatar_initials} name={row.display_name} />
                <span className="wrap-anywhere min-w-0 flex-1 font-medium text-sm">{row.display_name}</span>
                <span className="text-right leading-4">
                  <span className="block font-semibold text-sm tabular-nums">{row.total_points.toLocaleString()}</span>
                  <span className="text-caption text-muted-foreground">points</span>
                </span>
              </li>
            ))}
          </ol>
        </div>
      </DialogContent>
    </Dialog>
  )
}
