/*
 * Draws the head of a section: its name, its instructions or summary, its switches, a menu and the
 * button that folds it. It holds no section data itself; it shows what the props say and sends
 * each change to the workout actions as a patch with just the changed field. Folding swaps the
 * instructions for the summary, which sectionCollapsedSummary makes from the section. Clicks on
 * the bare header and Enter in the name bring the section into focus. The layout follows the width
 * of the header, not of the window, through container queries.
 */
import { ChevronDown, Ellipsis, GripVertical, TextCursorInput } from 'lucide-react'
import { type KeyboardEvent, type MouseEvent, memo, type PointerEvent, useState } from 'react'
import { Checkbox } from '@/components/ui/Checkbox'
import { DropdownMenuItem, DropdownMenuSeparator } from '@/components/ui/DropdownMenu'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { useLaptopLayout } from '@/hooks/layout'
import type { WorkoutActions } from '@/hooks/workout/useWorkoutActions'
import { cn } from '@/lib/base/classes'
import { pluralize } from '@/lib/base/text'
import { sectionStats } from '@/lib/workout/counts'
import type { WorkoutSection } from '@/lib/workout/records'
import { timedSectionSummary } from '@/lib/workout/timed/timedSummary'
import { MenuButton } from '../rows/FloatingButton'
import { ROW_BUTTON_CLASS, RowButton } from '../rows/RowButtons'
import { GRIP_CLASS } from '../rows/RowGrip'

interface SectionHeaderProps {
  /**
   * Also the start of the ids that tie the labels to their switches, so it must be unique on the
   * page.
   */
  sectionId: string
  name: string
  instructions: string
  /**
   * Folding is part of the section's data, written as isCollapsedUI, so a click shows only once
   * the new value comes back as a prop.
   */
  isCollapsed: boolean
  /** Stands in place of the instructions while the section is folded. */
  summary: string
  isTimed: boolean
  /**
   * Not shown at all in a cardio workout.
   */
  countsOnVolume: boolean
  /**
   * Whether the checkbox is offered; isTimed is whether it is ticked.
   */
  showTimed: boolean
  isCardioWorkout: boolean
  actions: WorkoutActions
  onFocusSection: (sectionId: string) => void
  /**
   * Without it the menu has no entry for templates.
   */
  onSaveAsTemplate?: (sectionId: string) => void
  /**
   * Without it there is no grip.
   */
  dragControls?: (event: PointerEvent) => void
  onNameEntered?: () => void
  /** Undefined where sections can't be moved. */
  canMoveUp?: boolean
  /**
   * Read only where canMoveUp is given; left undefined there, it disables "Move down".
   */
  canMoveDown?: boolean
}

/** The text fields of the header have no frame until they are used. */
const PLAIN_INPUT_CLASS =
  'h-8 min-w-0 text-ellipsis rounded-[6px] border border-transparent bg-transparent px-1.5 outline-none transition-colors duration-150 placeholder:text-muted-foreground hover:border-border focus:border-field-focus focus:bg-card touch:h-11'

/**
 * Shared by the volume switch and the timed checkbox. In a narrow header the order classes send
 * both behind the other items, so that they wrap below the name.
 */
const SWITCH_CLASS =
  'flex shrink-0 items-center gap-1.5 text-muted-foreground text-xs @max-lg/header:order-last @max-lg/header:px-1.5 touch:@max-2xl/header:order-last'
/** Where a folded section has no room for both, it keeps its summary. */
const HIDES_CLASS = '@max-3xl/header:hidden touch:@max-4xl/header:hidden'

/** Gets no records, so that typing in the rows below leaves it alone. */
export const SectionHeader = memo(function SectionHeader(props: SectionHeaderProps) {
  const { sectionId, name, isCollapsed, actions, dragControls, onNameEntered } = props
  // Takes only the fields that change, so a keystroke in the name sends nothing but the name.
  const update = (patch: Partial<WorkoutSection>) => actions.updateSection(sectionId, patch)

  function handleClick(event: MouseEvent) {
    // Controls do their own work, and a click may land on an icon within a button, so the
    // ancestors are searched too. Labels count because they pass the click on to their switch.
    if (!(event.target as Element).closest('button, input, textarea, label')) props.onFocusSection(sectionId)
  }

  /** The exercises that are chosen next belong to this section. */
  function handleNameKey(event: KeyboardEvent) {
    // The Enter that confirms a composed character, as in Japanese input, does not end the name.
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
    props.onFocusSection(sectionId)
    onNameEntered?.()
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
        value={name}
        onChange={(event) => update({ name: event.target.value })}
        onKeyDown={handleNameKey}
        className={cn(
          PLAIN_INPUT_CLASS,
          // Its text begins where the rows' checkboxes do.
          '-ml-2 field-sizing-content min-w-32 max-w-72 font-semibold text-sm @max-lg/header:flex-1',
          // Alone in its line with the buttons at the end; what is set stands below.
          !isCollapsed &&
            'touch:@lg/header:@max-2xl/header:max-w-none touch:@lg/header:@max-2xl/header:grow touch:@lg/header:@max-2xl/header:basis-[calc(100%-10rem)]',
        )}
      />
      {isCollapsed ? (
        <span className="min-w-0 flex-1 truncate text-dense text-muted-foreground">{props.summary}</span>
      ) : (
        <InstructionsField value={props.instructions} onChange={(instructionsText) => update({ instructionsText })} />
      )}
      {!props.isCardioWorkout && (
        <label
          htmlFor={`${sectionId}-volume`}
          title="On: this section's exercises count toward Program Volume as usual. Off: they are skipped (e.g. warm-up sets too light to count)."
          className={cn(SWITCH_CLASS, isCollapsed && HIDES_CLASS)}
        >
          Count on Volume
          <Switch
            id={`${sectionId}-volume`}
            checked={props.countsOnVolume}
            onCheckedChange={(countOnVolume) => update({ countOnVolume })}
            className="scale-80 touch:scale-100 data-[state=checked]:bg-muted-foreground"
          />
        </label>
      )}
      {props.showTimed && <TimedCheckbox {...props} className={cn(isCollapsed && HIDES_CLASS)} />}
      <SectionMenu {...props} />
      <RowButton
        icon={ChevronDown}
        title={isCollapsed ? 'Expand section' : 'Collapse section'}
        aria-expanded={!isCollapsed}
        onClick={() => update({ isCollapsedUI: !isCollapsed })}
        className={cn('[&_svg]:transition-transform', isCollapsed && '[&_svg]:-rotate-90')}
      />
    </div>
  )
})

/**
 * Takes the whole section, while the header itself gets only the finished text. A text prop with
 * the same value does not break the header's memo, which a new section object would.
 */
export function sectionCollapsedSummary(section: WorkoutSection): string {
  // Timed sections have a wording of their own.
  if (section.isTimed) return timedSectionSummary(section).summary
  const { exerciseCount, setCount } = sectionStats(section)
  // With no exercises it reads 'Empty section', whatever setCount says.
  return exerciseCount > 0 ? `${pluralize(exerciseCount, 'exercise')} · ${pluralize(setCount, 'set')}` : 'Empty section'
}

/**
 * A text field that can shrink to a button. Both are governed by mayHide and the same header
 * width, so in a narrow header exactly one of them shows, and in a wide one it is the field.
 */
function InstructionsField({ value, onChange }: { value: string; onChange: (text: string) => void }) {
  const isLaptop = useLaptopLayout()
  // Set only by the button and cleared when the field loses focus. If text was typed by then, the
  // value keeps the field visible; if not, the button returns.
  const [isOpen, setIsOpen] = useState(false)
  // In a narrow header on a laptop an empty field gives its room to the others.
  const mayHide = isLaptop && !isOpen && !value
  // The field is rendered even while hidden, so pressing the button only reveals it. The ref
  // callback is new with every render and focuses the field again until the first character
  // arrives; then it is dropped.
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
      <Textarea
        grows
        rows={1}
        // The button above was pressed to type here.
        ref={isOpen && !value ? (field) => field?.focus() : undefined}
        aria-label="Section instructions"
        placeholder="Instructions (e.g., 2 rounds, warm-up sets)"
        autoComplete="off"
        value={value}
        onChange={(event) => onChange(event.target.value)}
        onBlur={() => setIsOpen(false)}
        className={cn(
          PLAIN_INPUT_CLASS,
          'h-auto min-h-8 w-0 flex-1 py-1.5 text-dense leading-4.5 touch:h-auto touch:py-3 @max-lg/header:order-last @max-lg/header:basis-full',
          'touch:@max-2xl/header:order-last',
          mayHide && '@max-lg/header:hidden',
        )}
      />
    </>
  )
}

/**
 * Needs only the id, the state and the actions, so it also works outside the header.
 */
export function TimedCheckbox({
  sectionId,
  isTimed,
  actions,
  className,
}: Pick<SectionHeaderProps, 'sectionId' | 'isTimed' | 'actions'> & { className?: string }) {
  // Whatever the checkbox reports other than true counts as not timed.
  return (
    <label htmlFor={`${sectionId}-timed`} className={cn(SWITCH_CLASS, className)}>
      <Checkbox
        id={`${sectionId}-timed`}
        checked={isTimed}
        onCheckedChange={(checked) => actions.setTimed(sectionId, checked === true)}
      />
      Timed
    </label>
  )
}

/**
 * The entries depend on what the header was given. Where canMoveUp is undefined the two move
 * entries and their separator are left out; where it is false "Move up" stays visible but
 * disabled. A step of -1 moves the section up, 1 moves it down.
 */
function SectionMenu({ sectionId, actions, canMoveUp, canMoveDown, onSaveAsTemplate }: SectionHeaderProps) {
  return (
    <MenuButton
      aria-label="Section menu"
      align="end"
      className={ROW_BUTTON_CLASS}
      menu={() => (
        <>
          {canMoveUp !== undefined && (
            <>
              <DropdownMenuItem disabled={!canMoveUp} onSelect={() => actions.moveSection(sectionId, -1)}>
                Move up
              </DropdownMenuItem>
              <DropdownMenuItem disabled={!canMoveDown} onSelect={() => actions.moveSection(sectionId, 1)}>
                Move down
              </DropdownMenuItem>
              <DropdownMenuSeparator />
            </>
          )}
          <DropdownMenuItem onSelect={() => actions.duplicateSection(sectionId)}>Duplicate</DropdownMenuItem>
          {onSaveAsTemplate && (
            <DropdownMenuItem onSelect={() => onSaveAsTemplate(sectionId)}>Save as Template</DropdownMenuItem>
          )}
          <DropdownMenuItem variant="destructive" onSelect={() => actions.removeSection(sectionId)}>
            Delete
          </DropdownMenuItem>
        </>
      )}
    >
      <Ellipsis aria-hidden />
    </MenuButton>
  )
}
