/*
 * Shows the groups as a strip of cover buttons with a filter at one end and a new-group button at
 * the other. GroupRail picks the frame, a horizontal bar on phones or a fixed vertical panel
 * elsewhere, and both frames share the same buttons. The parent owns the filter, the filtered list
 * and the shown group; the parts here report selections and changes upward. A filter change
 * therefore travels up through onFilterChange and comes back as a new groups list.
 */
import { ListFilter, Plus } from 'lucide-react'
import { useState } from 'react'
import { createPortal } from 'react-dom'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { ChoiceRow } from '@/components/ui/phone/ChoiceSheet'
import { MobileSearchField } from '@/components/ui/phone/MobileSearchField'
import { keepKeyboardOpen } from '@/components/ui/phone/phoneKeyboard'
import { SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { SearchField } from '@/components/ui/SearchField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { Skeleton } from '@/components/ui/Skeleton'
import { Hint } from '@/components/ui/Tooltip'
import { useSidebar } from '@/hooks/core/useSidebar'
import { usePhoneFrame } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { RAIL_GEOMETRY, railWidth } from '@/lib/core/navigation'
import { groupInitial } from '@/lib/groups/covers'
import {
  GROUP_RAIL_WIDTH,
  type GroupFilter,
  type GroupTypeFilter,
  isGroupFilterActive,
  NO_GROUP_FILTER,
} from '@/lib/groups/rail'
import type { Group } from '@/lib/groups/records'
import { GroupCover } from './GroupCover'

/**
 * Used by the desktop's segmented choice and the phone's radio rows, so an entry added here
 * appears in both.
 */
const TYPES: { value: GroupTypeFilter; label: string }[] = [
  { value: 'all', label: 'All' },
  { value: 'Community', label: 'Community' },
  { value: 'Program', label: 'Program' },
]

interface GroupRailProps {
  /** Those that the filter lets through. */
  groups: Group[]
  /**
   * The size of the list before filtering, needed for the line that sets it against groups.length.
   */
  total: number
  /**
   * While true, placeholders stand in for the group buttons; the filter and the new-group button
   * stay usable.
   */
  isLoading: boolean
  /**
   * Undefined marks no button as current.
   */
  shownId: string | undefined
  filter: GroupFilter
  /**
   * Each control sends just the field it changes, such as { search: 'yoga' }, so the receiver must
   * merge it into the present filter. Replacing the filter would lose the chosen type with each
   * letter typed.
   */
  onFilterChange: (changes: Partial<GroupFilter>) => void
  onSelect: (groupId: string) => void
  onCreate: () => void
}

/** The practice's groups: a panel beside the navigation, and on a phone a bar above the group. */
export function GroupRail(props: GroupRailProps) {
  const isPhone = usePhoneFrame()
  // Needed for the desktop panel alone, but read before the phone's early return so that the hooks
  // run in the same order in both layouts.
  const { collapsed, focusFold } = useSidebar()
  if (isPhone) {
    return (
      <nav aria-label="Groups" className="flex items-center gap-2 rounded-panel border border-border bg-card p-2">
        <PhoneFilter {...props} />
        <div className="h-8 w-px shrink-0 bg-border" />
        <div className="scrollbar-none flex min-w-0 flex-1 gap-2 overflow-x-auto p-0.5">
          <GroupButtons {...props} />
        </div>
        <NewGroupButton onClick={props.onCreate} />
      </nav>
    )
  }
  // The panel is fixed to the window, so its place is added up: the margin at the edge, the
  // navigation's current width, then the gap. Either a collapsed sidebar or focusFold counts as
  // narrow. When the sum changes, the left transition slides the panel along with the navigation.
  const left = RAIL_GEOMETRY.edgeMargin + railWidth(collapsed || focusFold) + RAIL_GEOMETRY.railPanelGap
  // Outside the page, whose transition would carry it along.
  return createPortal(
    <nav
      aria-label="Groups"
      className="fixed top-[calc(12px+var(--banner-height,0px))] bottom-3 z-30 flex flex-col items-center gap-2 rounded-panel border border-border bg-card py-3 shadow-hairline transition-[left,opacity,translate] duration-200 ease-out starting:-translate-x-2 starting:opacity-0"
      style={{ left, width: GROUP_RAIL_WIDTH }}
    >
      <DeskFilter {...props} />
      <div className="h-px w-8 shrink-0 bg-border" />
      <div className="scrollbar-none flex min-h-0 flex-col gap-2 overflow-y-auto p-0.5">
        <GroupButtons {...props} />
      </div>
      <NewGroupButton onClick={props.onCreate} />
    </nav>,
    document.body,
  )
}

/**
 * Returns a bare list, so the surrounding frame decides whether it runs across or down. During
 * loading it gives four placeholders of the same size-11 as the real buttons, which keeps the
 * strip from jumping.
 */
function GroupButtons({ groups, isLoading, shownId, onSelect }: GroupRailProps) {
  if (isLoading) return [0, 1, 2, 3].map((at) => <Skeleton key={at} className="size-11 shrink-0 rounded-card" />)
  return groups.map((group) => {
    // Drives the ring, the corner shape and aria-current. There, false is turned into undefined so
    // that the attribute is left out for the other groups.
    const isShown = group.id === shownId
    return (
      <Hint key={group.id} text={group.name} side="right">
        <button
          type="button"
          aria-label={group.name}
          aria-current={isShown || undefined}
          onClick={() => onSelect(group.id)}
          className="shrink-0 rounded-card"
        >
          <GroupCover
            group={group}
            className={cn('flex size-11 items-center justify-center', isShown ? 'rounded-control' : 'rounded-panel')}
          >
            <span
              className={cn(
                'absolute inset-0 rounded-[inherit] bg-black/20',
                isShown && 'ring-3 ring-primary ring-inset',
              )}
            />
            <span className="relative font-bold text-lg text-white">{groupInitial(group.name)}</span>
          </GroupCover>
        </button>
      </Hint>
    )
  })
}

/**
 * Stands outside the scrolling area in both frames, so it stays in reach however many groups there
 * are.
 */
const NewGroupButton = ({ onClick }: { onClick: () => void }) => (
  <Hint text="New group" side="right">
    <button
      type="button"
      aria-label="New group"
      onClick={onClick}
      className="flex size-11 shrink-0 items-center justify-center rounded-card border-2 border-input border-dashed text-muted-foreground transition-colors hover:border-primary hover:text-primary"
    >
      <Plus className="size-5" />
    </button>
  </Hint>
)

/**
 * The relative position is what ActiveDot is placed against; without it the dot would land in the
 * corner of some outer element.
 */
const filterButtonClass = (isActive: boolean) =>
  cn(
    'relative flex size-11 shrink-0 items-center justify-center rounded-card text-muted-foreground transition-colors hover:bg-accent',
    isActive && 'bg-primary/10 text-primary',
  )

/**
 * Must sit inside a positioned parent, which filterButtonClass provides. The ring in the card's
 * colour sets it off from the icon.
 */
const ActiveDot = () => (
  <span aria-hidden className="absolute top-1.5 right-1.5 size-2 rounded-full bg-primary ring-2 ring-card" />
)

/**
 * With 3 groups let through out of 8 it reads "3 of 8 groups", so a short list is seen to be
 * filtered and not complete.
 */
const CountLine = ({ groups, total }: Pick<GroupRailProps, 'groups' | 'total'>) => (
  <p className="text-muted-foreground text-xs">
    {groups.length} of {total} groups
  </p>
)

/**
 * Keeps no draft: each letter and each type choice goes to the parent at once, and the list beside
 * the popover follows while it is open. The remaining props are spread into CountLine, which reads
 * groups and total from them.
 */
function DeskFilter({ filter, onFilterChange, ...counts }: GroupRailProps) {
  const isActive = isGroupFilterActive(filter)
  return (
    <Popover>
      <Hint text="Search & filter" side="right">
        <PopoverTrigger aria-label="Filter groups" className={filterButtonClass(isActive)}>
          <ListFilter className="size-5" />
          {isActive && <ActiveDot />}
        </PopoverTrigger>
      </Hint>
      <PopoverContent side="right" align="start" className="flex w-72 flex-col gap-3 p-3">
        <SearchField
          autoFocus
          placeholder="Search groups..."
          value={filter.search}
          onChange={(search) => onFilterChange({ search })}
        />
        <SegmentedChoice
          aria-label="Type"
          value={filter.type}
          options={TYPES}
          onChange={(type) => onFilterChange({ type })}
        />
        <CountLine {...counts} />
      </PopoverContent>
    </Popover>
  )
}

/**
 * The phone's counterpart to DeskFilter, with the same immediate changes. Done therefore just
 * closes the sheet and has nothing to save. Clear all sends the whole empty filter, resetting
 * search and type together, and is disabled while no filter is active.
 */
function PhoneFilter({ filter, onFilterChange, ...counts }: GroupRailProps) {
  // Controlled here because both the button and Done in the footer have to move it, besides the
  // sheet's own closing.
  const [isOpen, setIsOpen] = useState(false)
  const isActive = isGroupFilterActive(filter)
  return (
    <>
      <button
        type="button"
        aria-label="Filter groups"
        className={filterButtonClass(isActive)}
        onClick={() => {
          // Runs within the tap and before the sheet opens. The search field gets its focus later,
          // when the sheet appears, and phone browsers may not raise the keyboard for a focus that
          // comes outside a touch.
          keepKeyboardOpen()
          setIsOpen(true)
        }}
      >
        <ListFilter className="size-5" />
        {isActive && <ActiveDot />}
      </button>
      <BottomSheet
        open={isOpen}
        onOpenChange={setIsOpen}
        title="Search & filter"
        autoFocusSearch
        footer={
          <div className="grid grid-cols-2 gap-2">
            <Button variant="outline" disabled={!isActive} onClick={() => onFilterChange(NO_GROUP_FILTER)}>
              Clear all
            </Button>
            <Button onClick={() => setIsOpen(false)}>Done</Button>
          </div>
        }
      >
        <MobileSearchField
          className="mx-2"
          placeholder="Search groups..."
          value={filter.search}
          onChange={(search) => onFilterChange({ search })}
        />
        <SheetSectionLabel>Type</SheetSectionLabel>
        <div role="radiogroup" aria-label="Type">
          {TYPES.map((type) => (
            <ChoiceRow
              key={type.value}
              item={type}
              checked={type.value === filter.type}
              onClick={() => onFilterChange({ type: type.value })}
            />
          ))}
        </div>
        <div className="px-2 pt-2">
          <CountLine {...counts} />
        </div>
      </BottomSheet>
    </>
  )
}
