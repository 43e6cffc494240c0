import { ChevronDown, Ellipsis, GripVertical, TextCursorInput } from 'lucide-react'
import { type MouseEvent, type PointerEvent, useState } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { DropdownMenuItem, DropdownMenuSeparator } from '@/components/ui/DropdownMenu'
import { Switch } from '@/components/ui/Switch'
import { useLaptopLayout } from '@/hooks/layout'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { sectionStats } from '@/lib/workout/counts'
import type { WorkoutSection } from '@/lib/workout/records'
import { timedSwitch } from '@/lib/workout/sectionEdits'
import { timedSectionSummary } from '@/lib/workout/timedSummary'
import { MenuButton } from '../rows/FloatingButton'
import { ROW_BUTTON_CLASS, RowButton } from '../rows/RowButtons'
import { GRIP_CLASS } from '../rows/RowGrip'

interface SectionHeaderProps {
  section: WorkoutSection
  showTimed: boolean
  isCardioWorkout: boolean
  onUpdate: (patch: Partial<WorkoutSection>) => void
  onFocus: () => void
  onDuplicate: () => void
  onSaveAsTemplate?: () => void
  onDelete: () => void
  dragControls?: (event: PointerEvent) => void
  onNameEntered?: () => void
  onMove?: (step: -1 | 1) => void
  canMoveUp?: boolean
  canMoveDown?: boolean
}

/** The text fields of the header have no frame until they are used. */
const PLAIN_INPUT_CLASS =
  'h-8 min-w-0 rounded-[6px] border border-transparent bg-transparent px-1.5 outline-none transition-colors duration-150 placeholder:text-muted-foreground hover:border-border focus:border-ring focus:bg-card phone:h-11'

export function SectionHeader({
  section,
  showTimed,
  isCardioWorkout,
  onUpdate,
  onFocus,
  dragControls,
  onNameEntered,
  ...menu
}: SectionHeaderProps) {
  const isCollapsed = Boolean(section.isCollapsedUI)

  function handleClick(event: MouseEvent) {
    if (!(event.target as Element).closest('button, input, label')) onFocus()
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the buttons below bring the section into focus as well
    // biome-ignore lint/a11y/useKeyWithClickEvents: the same
    <div
      onClick={handleClick}
      className={cn(
        '@container/header flex min-h-11 flex-wrap items-center gap-x-2 gap-y-1 py-1.5 pr-2 pl-1.5',
        !isCollapsed && 'border-border border-b',
      )}
    >
      {dragControls && (
        <span onPointerDown={dragControls} title="Drag to reorder sections" className={GRIP_CLASS}>
          <GripVertical aria-hidden />
        </span>
      )}
      <input
        aria-label="Section name"
        placeholder="Section name"
        autoComplete="off"
        value={section.name}
        onChange={(event) => onUpdate({ name: event.target.value })}
        onKeyDown={(event) => event.key === 'Enter' && !event.nativeEvent.isComposing && onNameEntered?.()}
        className={cn(
          PLAIN_INPUT_CLASS,
          'field-sizing-content min-w-32 max-w-72 font-semibold text-[14px] @max-lg/header:flex-1',
        )}
      />
      {isCollapsed ? (
        <span className="min-w-0 flex-1 truncate text-[13px] text-muted-foreground">
          {sectionCollapsedSummary(section)}
        </span>
      ) : (
        <InstructionsInput section={section} onUpdate={onUpdate} />
      )}
      {!isCollapsed && !isCardioWorkout && (
        <label
          htmlFor={`${section.id}-volume`}
          title="On: this section's exercises count toward Program Volume as usual. Off: they are skipped (e.g. warm-up sets too light to count)."
          className="flex shrink-0 items-center gap-1.5 text-muted-foreground text-xs @max-lg/header:order-last @max-lg/header:px-1.5"
        >
          Count on Volume
          <Switch
            id={`${section.id}-volume`}
            checked={section.countOnVolume !== false}
            onCheckedChange={(countOnVolume) => onUpdate({ countOnVolume })}
            className="scale-80 data-[state=checked]:bg-muted-foreground"
          />
        </label>
      )}
      {!isCollapsed && showTimed && <TimedCheckbox section={section} onUpdate={onUpdate} />}
      <SectionMenu {...menu} />
      <RowButton
        icon={ChevronDown}
        title={isCollapsed ? 'Expand section' : 'Collapse section'}
        aria-expanded={!isCollapsed}
        onClick={() => onUpdate({ isCollapsedUI: !isCollapsed })}
        className={cn('[&_svg]:transition-transform', isCollapsed && '[&_svg]:-rotate-90')}
      />
    </div>
  )
}

function sectionCollapsedSummary(section: WorkoutSection): string {
  if (section.isTimed) return timedSectionSummary(section).summary
  const { exerciseCount, setCount } = sectionStats(section)
  return exerciseCount > 0 ? `${pluralize(exerciseCount, 'exercise')} · ${pluralize(setCount, 'set')}` : 'Empty section'
}

function InstructionsInput({ section, onUpdate }: Pick<SectionHeaderProps, 'section' | 'onUpdate'>) {
  const isLaptop = useLaptopLayout()
  const [isOpen, setIsOpen] = useState(false)
  // In a narrow header on a laptop an empty field gives its room to the others.
  const mayHide = isLaptop && !isOpen && !section.instructionsText
  return (
    <>
      {mayHide && (
        <RowButton
          icon={TextCursorInput}
          title="Add instructions"
          onClick={() => setIsOpen(true)}
          className="hidden @max-lg/header:flex"
        />
      )}
      <input
        // The button above was pressed to type here.
        ref={isOpen && !section.instructionsText ? (field) => field?.focus() : undefined}
        aria-label="Section instructions"
        placeholder="Instructions (e.g., 2 rounds, warm-up sets)"
        autoComplete="off"
        value={section.instructionsText}
        onChange={(event) => onUpdate({ instructionsText: event.target.value })}
        onBlur={() => setIsOpen(false)}
        className={cn(
          PLAIN_INPUT_CLASS,
          'flex-1 text-[13px] @max-lg/header:order-last @max-lg/header:basis-full',
          mayHide && '@max-lg/header:hidden',
        )}
      />
    </>
  )
}

export function TimedCheckbox({ section, onUpdate }: Pick<SectionHeaderProps, 'section' | 'onUpdate'>) {
  return (
    <label
      htmlFor={`${section.id}-timed`}
      className="flex shrink-0 items-center gap-1.5 text-muted-foreground text-xs @max-lg/header:order-last @max-lg/header:px-1.5"
    >
      <Checkbox
        id={`${section.id}-timed`}
        checked={section.isTimed}
        onCheckedChange={(checked) => onUpdate(timedSwitch(section, checked === true))}
      />
      Timed
    </label>
  )
}

function SectionMenu({
  onMove,
  canMoveUp,
  canMoveDown,
  onDuplicate,
  onSaveAsTemplate,
  onDelete,
}: Pick<SectionHeaderProps, 'onMove' | 'canMoveUp' | 'canMoveDown' | 'onDuplicate' | 'onSaveAsTemplate' | 'onDelete'>) {
  return (
    <MenuButton
      aria-label="Section menu"
      align="end"
      className={ROW_BUTTON_CLASS}
      menu={() => (
        <>
          {onMove && (
            <>
              <DropdownMenuItem disabled={!canMoveUp} onSelect={() => onMove(-1)}>
                Move up
              </DropdownMenuItem>
              <DropdownMenuItem disabled={!canMoveDown} onSelect={() => onMove(1)}>
                Move down
              </DropdownMenuItem>
              <DropdownMenuSeparator />
            </>
          )}
          <DropdownMenuItem onSelect={onDuplicate}>Duplicate</DropdownMenuItem>
          {onSaveAsTemplate && <DropdownMenuItem onSelect={onSaveAsTemplate}>Save as Template</DropdownMenuItem>}
          <DropdownMenuItem variant="destructive" onSelect={onDelete}>
            Delete
          </DropdownMenuItem>
        </>
      )}
    >
      <Ellipsis aria-hidden />
    </MenuButton>
  )
}
