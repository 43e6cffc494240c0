/*
 * Shows the actions for one section in a bottom sheet and turns taps into callbacks; the workout
 * itself is changed by the parent. The outer component draws from the last place it was given,
 * while the live prop decides whether the sheet is open. The body then wraps its rows and its
 * rename field so that the sheet closes before the callback runs, whereas the two switches call
 * back directly. Which rows appear depends on the section being timed, on cardio, on the timed
 * setting and on single-section editing.
 */
import {
  ArrowDown,
  ArrowUp,
  Bookmark,
  ChartNoAxesColumn,
  Copy,
  Link2,
  type LucideIcon,
  Pause,
  ScrollText,
  SlidersHorizontal,
  Timer,
  Trash2,
} from 'lucide-react'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRenameRow } from '@/components/ui/phone/SheetRenameRow'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Switch } from '@/components/ui/Switch'
import { useLastGiven } from '@/hooks/useLastGiven'
import { mobileSectionSubtitle } from '@/lib/workout/phoneTexts'
import { countsTowardVolume } from '@/lib/workout/volume'
import type { SectionPlace } from './phoneEditor'

interface MobileSectionActionsSheetProps {
  /** Null while the sheet is closed. */
  place: SectionPlace | null
  /**
   * Hides the volume switch when true, and goes into the subtitle text.
   */
  cardio: boolean
  /**
   * True hides the rename field and the last block of rows: move, duplicate, save as template and
   * delete.
   */
  singleSection: boolean
  /**
   * Gates the timed switch and the settings row. "Add group" and "Add rest row" look at
   * section.isTimed alone, so a section that is already timed keeps them when this is false.
   */
  showTimedSections: boolean
  canMoveUp: boolean
  canMoveDown: boolean
  onClose: () => void
  onRename: (name: string) => void
  onInstructions: () => void
  onAddSuperset: () => void
  onAddRest: () => void
  onTimedChange: (isTimed: boolean) => void
  onTimedSettings: () => void
  onCountOnVolumeChange: (counts: boolean) => void
  /**
   * -1 moves the section up, 1 moves it down.
   */
  onMove: (step: -1 | 1) => void
  onDuplicate: () => void
  onSaveAsTemplate: () => void
  onDelete: () => void
}

/** What can be done with a section. The switches leave the sheet open; everything else closes it first. */
export function MobileSectionActionsSheet(props: MobileSectionActionsSheetProps) {
  // The place turns null on closing. Drawing from the kept value lets the sheet stay mounted, with
  // its title and rows, while `open` is already false; reading props.place here would remove it at
  // once.
  const shown = useLastGiven(props.place)
  // Until a first place has been given there is no section to draw.
  if (!shown) return null
  return (
    <BottomSheet
      open={props.place !== null}
      onOpenChange={props.onClose}
      data-testid="section-actions-sheet"
      title={shown.section.name || 'Section'}
      subtitle={mobileSectionSubtitle(shown.section, props.cardio)}
    >
      <SheetBody {...props} place={shown} />
    </BottomSheet>
  )
}

/**
 * `place={shown}` comes after the spread props and replaces the nullable place, so the section can
 * be read here without a check. The callbacks other than onClose are gathered in `on`.
 */
function SheetBody({
  place: { section },
  cardio,
  singleSection,
  showTimedSections,
  canMoveUp,
  canMoveDown,
  onClose,
  ...on
}: MobileSectionActionsSheetProps & { place: SectionPlace }) {
  // Makes a click handler that closes first and acts second. The order matters where the action
  // opens another sheet, as Instructions and Timed settings do: a close that ran afterwards would
  // undo that opening. The rename field calls the wrapped function at once, because the name
  // arrives as an argument.
  const closing = (act: () => void) => () => {
    onClose()
    act()
  }
  // The volume switch shows what countsTowardVolume returns and not the raw countOnVolume, which
  // can also be unset.
  return (
    <>
      {!singleSection && (
        <SheetRenameRow
          value={section.name}
          placeholder="Section name"
          testId="section-rename-input"
          onRename={(name) => closing(() => on.onRename(name))()}
        />
      )}
      <SheetRow
        icon={<ScrollText />}
        label="Instructions"
        sublabel={section.instructionsText || 'e.g. 2 rounds, warm-up sets'}
        onClick={closing(on.onInstructions)}
      />

      <SheetSectionLabel>Structure</SheetSectionLabel>
      <SheetRow
        icon={<Link2 />}
        label={section.isTimed ? 'Add group' : 'Add superset'}
        sublabel="Then add exercises into it"
        onClick={closing(on.onAddSuperset)}
      />
      {section.isTimed && (
        <SheetRow
          icon={<Pause />}
          label="Add rest row"
          sublabel="A rest between the units"
          onClick={closing(on.onAddRest)}
        />
      )}
      {showTimedSections && (
        <SwitchRow
          icon={Timer}
          label="Timed section"
          note="Tabata, EMOM, AMRAP, For Time, General"
          checked={section.isTimed}
          onChange={on.onTimedChange}
        />
      )}
      {showTimedSections && section.isTimed && (
        <SheetRow
          icon={<SlidersHorizontal />}
          label="Timed settings"
          sublabel="Protocol, rounds, cap, interval"
          onClick={closing(on.onTimedSettings)}
        />
      )}
      {!cardio && (
        <SwitchRow
          icon={ChartNoAxesColumn}
          label="Count on volume"
          note="Off for warm-ups too light to count"
          checked={countsTowardVolume(section)}
          onChange={on.onCountOnVolumeChange}
        />
      )}

      {!singleSection && (
        <>
          <SheetSectionLabel>Section</SheetSectionLabel>
          <SheetRow icon={<ArrowUp />} label="Move up" disabled={!canMoveUp} onClick={closing(() => on.onMove(-1))} />
          <SheetRow
            icon={<ArrowDown />}
            label="Move down"
            disabled={!canMoveDown}
            onClick={closing(() => on.onMove(1))}
          />
          <SheetRow icon={<Copy />} label="Duplicate" onClick={closing(on.onDuplicate)} />
          <SheetRow
            icon={<Bookmark />}
            label="Save as template"
            sublabel="Into your section templates"
            onClick={closing(on.onSaveAsTemplate)}
          />
          <SheetRow icon={<Trash2 />} label="Delete section" destructive onClick={closing(on.onDelete)} />
        </>
      )}
    </>
  )
}

/** Looks like the rows around it, and all of it can be tapped. */
function SwitchRow({
  icon: Icon,
  label,
  note,
  checked,
  onChange,
}: {
  /**
   * A component and not an element as SheetRow takes, because the size and aria-hidden are set
   * here.
   */
  icon: LucideIcon
  label: string
  note: string
  checked: boolean
  /**
   * Receives the new state, not a request to flip the old one.
   */
  onChange: (checked: boolean) => void
}) {
  // A label element passes clicks on its text and icon to the control inside it, so the row needs
  // no click handler of its own; adding one could toggle twice. The aria-label keeps the note out
  // of the switch's name.
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch inside is the control
    <label className="flex min-h-14 cursor-pointer items-center gap-3 rounded-card px-2 py-2 active:bg-accent">
      <span className="flex size-9 shrink-0 items-center justify-center rounded-full bg-muted">
        <Icon className="size-4.5" aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        <span className="block text-roomy leading-5">{label}</span>
        <span className="block text-muted-foreground text-xs leading-4.5">{note}</span>
      </span>
      <Switch aria-label={label} checked={checked} onCheckedChange={onChange} />
    </label>
  )
}
