/*
 * Lays out one group's page and decides who sees which control. GroupDetail loads the members,
 * leaderboard and resources, works out from the acting member whether the viewer is a coach, and
 * passes that on to the header, feed, member list and dialogs. Each dialog has its own useDialog
 * state, opened from menus or child callbacks and rendered at the end of the page. Stories and the
 * post composer sit in small components of their own with their own mutations, so their state
 * stays out of GroupDetail.
 */
import { Ellipsis, FolderOpen, Info, Settings, Trophy, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Chip } from '@/components/ui/Chip'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { type ItemAction, ItemActionsSheet } from '@/components/ui/ItemActions'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { PhoneTabs } from '@/components/ui/phone/PhoneTabs'
import { Tabs, TabsList, TabsTrigger } from '@/components/ui/Tabs'
import { useCreateGroupPost } from '@/hooks/groups/useGroupFeed'
import { useCreateGroupStory, useGroupResources, useGroupStories } from '@/hooks/groups/useGroupFiles'
import {
  useActingMember,
  useAwardPoints,
  useGroupLeaderboard,
  useGroupMembers,
  useMarkGroupSeen,
} from '@/hooks/groups/useGroupMembers'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { pluralize } from '@/lib/base/text'
import type { Group } from '@/lib/groups/records'
import { AddMembersDialog } from './AddMembersDialog'
import { AwardPointsDialog } from './AwardPointsDialog'
import { GroupFeed } from './feed/GroupFeed'
import { PostComposer } from './feed/PostComposer'
import { GroupAboutSheet, GroupSideCards } from './GroupAbout'
import { GroupHeader } from './GroupHeader'
import { GroupMembers } from './GroupMembers'
import { GroupSettingsDialog } from './GroupSettingsDialog'
import { LeaderboardDialog } from './LeaderboardDialog'
import { ResourcesDialog } from './ResourcesDialog'
import { AddStoryDialog } from './stories/AddStoryDialog'
import { StoriesStrip } from './stories/StoriesStrip'
import { StoryViewer } from './stories/StoryViewer'

/**
 * The tab components report their value as plain text, which is cast to this type. The value
 * strings in PhoneTabs and TabsTrigger must therefore match these two exactly, since the compiler
 * won't notice a difference.
 */
type Tab = 'discussion' | 'members'

interface GroupDetailProps {
  group: Group
  /**
   * Handed on to the settings dialog; this component does nothing of its own when the group is
   * gone.
   */
  onDeleted: () => void
}

/** One group: its feed, its members, and everything else in dialogs. Give it the group's id as its key. */
export function GroupDetail({ group, onDeleted }: GroupDetailProps) {
  // Picks between two sets of controls for the same state: tabs with an action sheet on phones,
  // tabs with a dropdown elsewhere.
  const isPhone = usePhoneLayout()
  const membersQuery = useGroupMembers(group.id)
  const members = membersQuery.data ?? []
  // The loaded list wins, then the count that came with the group, then 0. With group_members of
  // [{ count: 12 }] the page shows 12 at first, and 13 once a list of 13 arrives. A loaded but
  // empty list gives 0 and doesn't fall back to the older count, because ?? passes over null and
  // undefined but not 0.
  const memberCount = membersQuery.data?.length ?? Number(group.group_members?.[0]?.count ?? 0)
  // Undefined until the viewer's membership is known. Code below must cope with that: the feed
  // takes an optional id, and the award dialog isn't rendered without it.
  const acting = useActingMember(group.id)
  const { data: leaderboard = [] } = useGroupLeaderboard(group.id)
  const { data: resources = [] } = useGroupResources(group.id)
  const award = useAwardPoints(group.id)
  // Called on every render, even with an undefined id, because a hook must not stand behind a
  // condition.
  useMarkGroupSeen(acting?.id)

  // Both tab bars use this one state, so a change between phone and desktop layout keeps the
  // chosen tab. It and the dialog states below belong to one group; without a new key for another
  // group they would carry over to it.
  const [tab, setTab] = useState<Tab>('discussion')
  // Separate states let one dialog open from another: the leaderboard's award button shows the
  // awarding dialog without first closing the leaderboard here.
  const leaderboardDialog = useDialog()
  const resourcesDialog = useDialog()
  const settings = useDialog()
  const adding = useDialog()
  const awarding = useDialog()
  const about = useDialog()

  // False while the acting member is still unknown, so a coach's controls appear late rather than
  // showing briefly to a client.
  const isCoach = acting?.role === 'coach'
  // Comparing with true turns a null or missing flag into a plain false.
  const hasChallenge = group.challenge_active === true
  // Given to both the side cards and the phone's About sheet, so the two can't drift apart.
  const aboutProps = {
    group,
    members,
    memberCount,
    // Wrapped in an arrow because show can take a subject, as viewer.show(story.id) does below;
    // passed directly, it could receive the caller's argument instead.
    onShowLeaderboard: () => leaderboardDialog.show(),
    onShowMembers: () => setTab('members'),
  }

  // The entries for all viewers, used by the phone sheet and the desktop menu alike. The desktop
  // menu draws label and icon alone, so a sublabel must not carry anything needed there. Labels
  // serve as keys in that menu and have to differ.
  const views: ItemAction[] = [
    {
      label: 'Resources',
      sublabel: resources.length > 0 ? pluralize(resources.length, 'file') : 'Files shared with the group',
      icon: <FolderOpen />,
      onClick: () => resourcesDialog.show(),
    },
  ]
  // Puts Leaderboard ahead of Resources. The array is built anew on each render, so unshift can't
  // pile up entries.
  if (hasChallenge) {
    const onClick = () => leaderboardDialog.show()
    views.unshift({ label: 'Leaderboard', sublabel: 'Challenge points', icon: <Trophy />, onClick })
  }
  // Kept apart from views because it is for coaches: on the desktop it follows a separator, on
  // phones it comes last, after Invite.
  const openSettings: ItemAction = {
    label: 'Settings',
    sublabel: 'Name, cover, challenge',
    icon: <Settings />,
    onClick: () => settings.show(),
  }

  return (
    <div className="flex flex-col gap-4">
      <GroupHeader
        group={group}
        memberCount={memberCount}
        onInvite={isCoach && !isPhone ? () => adding.show() : undefined}
      />
      {isPhone ? (
        <PhoneTabs
          value={tab}
          onChange={(next) => setTab(next as Tab)}
          items={[
            { value: 'discussion', label: 'Discussion' },
            { value: 'members', label: `Members ${memberCount}` },
          ]}
          trailing={
            <PhoneActions
              groupName={group.name}
              actions={[
                {
                  label: 'About',
                  sublabel: 'Description, leaderboard, members',
                  icon: <Info />,
                  // The side cards are hidden below the lg width, so on a phone this sheet is
                  // where the description can be read.
                  onClick: () => about.show(),
                },
                ...views,
                ...(isCoach
                  ? [
                      {
                        label: 'Invite',
                        sublabel: 'Add clients to the group',
                        icon: <UserPlus />,
                        // The header gets no onInvite on phones, so the action is offered here
                        // instead.
                        onClick: () => adding.show(),
                      },
                      openSettings,
                    ]
                  : []),
              ]}
            />
          }
        />
      ) : (
        <div className="flex items-end justify-between gap-3">
          <Tabs value={tab} onValueChange={(next) => setTab(next as Tab)}>
            <TabsList>
              <TabsTrigger value="discussion">Discussion</TabsTrigger>
              <TabsTrigger value="members">Members ({memberCount})</TabsTrigger>
            </TabsList>
          </Tabs>
          <DropdownMenu>
            <DropdownMenuTrigger asChild>
              <Button variant="ghost" size="icon" aria-label="More group views">
                <Ellipsis />
              </Button>
            </DropdownMenuTrigger>
            <DropdownMenuContent align="end">
              {views.map(({ label, icon, onClick }) => (
                <DropdownMenuItem key={label} onSelect={onClick}>
                  {icon}
                  {label}
                </DropdownMenuItem>
              ))}
              {isCoach && (
                <>
                  <DropdownMenuSeparator />
                  <DropdownMenuItem onSelect={openSettings.onClick}>
                    {openSettings.icon}
                    {openSettings.label}
                  </DropdownMenuItem>
                </>
              )}
            </DropdownMenuContent>
          </DropdownMenu>
        </div>
      )}
      {membersQuery.isError && !membersQuery.data && tab === 'discussion' && (
        <LoadFailed inline what="The members" onRetry={membersQuery.refetch} busy={membersQuery.isFetching} />
      )}
      {/* Hidden, not removed: what was typed stays while the coach looks at the members. */}
      <div hidden={tab !== 'discussion'}>
        <div className="grid items-start gap-4 lg:grid-cols-3">
          <div className="flex min-w-0 flex-col gap-4 lg:col-span-2">
            <GroupStories groupId={group.id} />
            <Composer groupId={group.id} />
            <GroupFeed groupId={group.id} actingMemberId={acting?.id} isCoach={isCoach} />
          </div>
          <div className="max-lg:hidden">
            <GroupSideCards {...aboutProps} />
          </div>
        </div>
      </div>
      {tab === 'members' && (
        <GroupMembers
          groupId={group.id}
          isCoach={isCoach}
          leaderboard={hasChallenge ? leaderboard : undefined}
          onAdd={() => adding.show()}
        />
      )}

      <GroupAboutSheet {...about.props} {...aboutProps} />
      <LeaderboardDialog
        {...leaderboardDialog.props}
        groupId={group.id}
        onAward={isCoach ? () => awarding.show() : undefined}
      />
      <ResourcesDialog {...resourcesDialog.props} groupId={group.id} isCoach={isCoach} />
      <GroupSettingsDialog {...settings.props} group={group} onDeleted={onDeleted} />
      <AddMembersDialog
        {...adding.props}
        groupId={group.id}
        groupName={group.name}
        memberClientIds={members.flatMap((member) => member.client_id ?? [])}
      />
      {hasChallenge && acting && (
        <AwardPointsDialog
          {...awarding.props}
          groupId={group.id}
          members={members}
          rules={group.challenge_rules_json ?? []}
          onAward={async (given) => {
            // Awaited so that the toast follows a successful save. A failure skips the toast and
            // rejects the promise given to the dialog.
            await award.mutateAsync(given)
            toast.success('Points awarded!')
          }}
        />
      )}
    </div>
  )
}

/**
 * Holds the sheet's open state itself, so opening it re-renders this small part and not the whole
 * group page.
 */
function PhoneActions({ groupName, actions }: { groupName: string; actions: ItemAction[] }) {
  const sheet = useDialog()
  return (
    <>
      <Chip variant="icon" icon={<Ellipsis />} aria-label="More group actions" onClick={() => sheet.show()} />
      <ItemActionsSheet {...sheet.props} title={groupName} actions={actions} />
    </>
  )
}

/**
 * Stays mounted while the members tab is shown, because its wrapper is hidden and not removed; a
 * draft in the composer depends on that.
 */
function Composer({ groupId }: { groupId: string }) {
  const create = useCreateGroupPost(groupId)
  return (
    <PostComposer
      groupId={groupId}
      onSubmit={async (post) => {
        // A falsy result ends without a toast, and a rejected promise passes through to
        // PostComposer.
        if (await create.mutateAsync(post)) toast.success('Post created!')
      }}
    />
  )
}

/**
 * Joins the strip, the viewer and the add dialog around one list of stories. The load error shows
 * just when there is no list at all, so a failed refetch leaves the loaded stories in place.
 */
function GroupStories({ groupId }: { groupId: string }) {
  const { data: stories, isError, isFetching, refetch } = useGroupStories(groupId)
  const create = useCreateGroupStory(groupId)
  // Lives in memory and starts empty on each mount. onSeen returns the same set for an id already
  // in it, which lets React skip the update, and otherwise a copy, because adding to the old set
  // would leave its identity unchanged and go unnoticed.
  const [seenIds, setSeenIds] = useState<ReadonlySet<string>>(() => new Set())
  const adding = useDialog()
  // The subject is the id of the tapped story, passed to the viewer as startAt; an id rather than
  // a position still fits when the list is refetched in another order.
  const viewer = useDialog<string>()
  return (
    <>
      <StoriesStrip
        stories={stories}
        seenIds={seenIds}
        onAdd={() => adding.show()}
        onView={(story) => viewer.show(story.id)}
      />
      {isError && !stories && <LoadFailed inline what="The stories" onRetry={refetch} busy={isFetching} />}
      <StoryViewer
        {...viewer.props}
        stories={stories ?? []}
        startAt={viewer.subject}
        onSeen={(id) => setSeenIds((seen) => (seen.has(id) ? seen : new Set(seen).add(id)))}
      />
      <AddStoryDialog
        {...adding.props}
        groupId={groupId}
        onSubmit={async (story) => {
          // As with posts, the toast waits for the save, and a failure goes back to the dialog
          // that submitted the story.
          await create.mutateAsync(story)
          toast.success('Story posted!')
        }}
      />
    </>
  )
}
