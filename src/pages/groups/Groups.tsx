/*
 * Shows a rail of groups next to the detail of one open group. The filter narrows only what the
 * rail lists; the open group is looked up in the unfiltered query result, with `opened` holding
 * the last record that was shown. Picking a group in the rail goes through `leavePage` first, then
 * changes `selectedId` and scrolls to the top. Placeholders, the failure card and the empty card
 * follow from the query state and from whether there is a group to show.
 */
import { UsersRound } from 'lucide-react'
import { useRef, useState } from 'react'
import { CreateGroupDialog } from '@/components/groups/CreateGroupDialog'
import { GroupDetail } from '@/components/groups/GroupDetail'
import { GroupRail } from '@/components/groups/GroupRail'
import { Card } from '@/components/ui/Card'
import { EmptyState } from '@/components/ui/EmptyState'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { Skeleton } from '@/components/ui/Skeleton'
import { scrollerOf } from '@/components/ui/scrollFrame'
import { leavePage } from '@/hooks/editing/leavePage'
import { useCreateGroup, useGroups } from '@/hooks/groups/useGroups'
import { usePhoneFrame } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { matchesSearch } from '@/lib/base/search'
import { RAIL_GEOMETRY } from '@/lib/core/navigation'
import { GROUP_RAIL_WIDTH, type GroupFilter, NO_GROUP_FILTER } from '@/lib/groups/rail'
import type { Group } from '@/lib/groups/records'

/** The practice's groups, one of them open. */
export default function Groups() {
  const isPhone = usePhoneFrame()
  const { data: groups = [], isPending, isError, error, isFetching, refetch } = useGroups()
  const create = useCreateGroup()
  const creating = useDialog()
  const page = useRef<HTMLDivElement>(null)
  const [selectedId, setSelectedId] = useState<string>()
  const [filter, setFilter] = useState<GroupFilter>(NO_GROUP_FILTER)

  // A group must pass both tests; the type `all` lets every type through.
  const filtered = groups.filter(
    (group) =>
      matchesSearch(filter.search, group.name, group.description) &&
      (filter.type === 'all' || group.type === filter.type),
  )
  // Neither a filter nor somebody who deletes it takes the open group away: a post may be half written.
  const [opened, setOpened] = useState<Group>()
  // The fresh record wins. If group `b` is open and a refetch no longer contains it, `find` yields
  // nothing, but `opened.id` is still `b`, so the kept record stays on screen.
  const selected = groups.find((group) => group.id === selectedId) ?? (opened?.id === selectedId ? opened : undefined)
  const shown = selected ?? filtered[0] ?? groups[0]
  // Setting state during render makes React render again at once. That ends because the next pass
  // finds the same object under the stored id. Storing the id also pins a group that was only the
  // default, so a later filter change does not move the page to another one.
  if (shown !== opened) {
    setOpened(shown)
    setSelectedId(shown?.id)
  }
  // A filter without matches does not count as empty, since `shown` then falls back to the first
  // unfiltered group.
  const isEmpty = !isPending && !isError && !shown

  function openGroup(id: string) {
    setSelectedId(id)
    // The ref is set by now, because this runs only from a selection in the mounted rail.
    scrollerOf(page.current!).scrollTo(0, 0)
  }

  // The key on `GroupDetail` gives each group its own instance, so local state does not carry over
  // from one group to the next.
  return (
    <div
      ref={page}
      // On a desk it begins where the rail does.
      className="flex flex-col gap-4 pt-1 phone:pt-0"
      style={isPhone ? undefined : { paddingLeft: GROUP_RAIL_WIDTH + RAIL_GEOMETRY.railPanelGap }}
    >
      <GroupRail
        groups={filtered}
        total={groups.length}
        isLoading={isPending}
        shownId={shown?.id}
        filter={filter}
        onFilterChange={(changes) => setFilter((last) => ({ ...last, ...changes }))}
        // A comment or post may be half written.
        onSelect={(id) => id !== shown?.id && leavePage(() => openGroup(id))}
        onCreate={() => creating.show()}
      />
      {shown && <GroupDetail key={shown.id} group={shown} onDeleted={() => setSelectedId(undefined)} />}
      {isPending && (
        <>
          <Skeleton className="h-44 w-full rounded-panel" />
          <Skeleton className="h-6 w-56" />
          <Skeleton className="h-64 w-full rounded-card" />
        </>
      )}
      {isError && !shown && (
        <Card>
          <LoadFailed what="Groups" error={error} onRetry={refetch} busy={isFetching} />
        </Card>
      )}
      {isEmpty && (
        <Card>
          <EmptyState
            icon={<UsersRound />}
            title="No groups yet"
            description="Create your first community or program group to bring clients together."
            action={{ label: 'Create Group', onClick: () => creating.show() }}
          />
        </Card>
      )}
      <CreateGroupDialog {...creating.props} onSubmit={create.mutateAsync} />
    </div>
  )
}
