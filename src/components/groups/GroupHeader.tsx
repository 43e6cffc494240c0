/*
 * Draws the top of a group's page: the cover, then the name with its badges, the member count and,
 * if allowed, an invite button. It holds no state and loads nothing; the count and the right to
 * invite are decided by the parent.
 */
import { UserPlus } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { pluralize } from '@/lib/base/text'
import type { Group } from '@/lib/groups/records'
import { isProgramLinked } from './GroupAbout'
import { GroupCover } from './GroupCover'

/**
 * Challenge has no tone and so no type badge; the separate badge for an active challenge speaks
 * for it. The const assertion keeps the tones as literals, which the badge's variant needs.
 */
const TYPE_TONES = { Community: 'success', Program: 'info', Challenge: undefined } as const

interface GroupHeaderProps {
  group: Group
  memberCount: number
  /**
   * Leaving it out removes the button. GroupDetail does so for viewers who aren't coaches and on
   * phones.
   */
  onInvite?: () => void
}

export function GroupHeader({ group, memberCount, onInvite }: GroupHeaderProps) {
  // A Program group with an active challenge gets two badges, Program and Challenge; a Challenge
  // group whose challenge is off gets none.
  const tone = TYPE_TONES[group.type]
  return (
    <header className="overflow-hidden rounded-panel border border-border bg-card">
      <GroupCover group={group} className="h-44 w-full sm:h-52 phone:h-32">
        <span className="absolute inset-0 bg-linear-to-t from-black/45 to-transparent" />
      </GroupCover>
      <div className="flex flex-wrap items-center gap-x-4 gap-y-3 p-4">
        <div className="min-w-0 flex-1">
          <div className="flex flex-wrap items-center gap-2">
            <h1 className="wrap-anywhere font-semibold text-title">{group.name}</h1>
            {tone && <Badge variant={tone}>{group.type}</Badge>}
            {group.challenge_active && <Badge variant="warning">Challenge</Badge>}
          </div>
          <p className="mt-0.5 text-dense text-muted-foreground">
            {pluralize(memberCount, 'member')}
            {isProgramLinked(group) && ' · Program linked'}
          </p>
        </div>
        {onInvite && (
          <Button onClick={onInvite}>
            <UserPlus />
            Invite
          </Button>
        )}
      </div>
    </header>
  )
}
