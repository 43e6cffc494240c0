/*
 * Draws the full-height phone sheet that sets which columns are shown and how weeks run, and that
 * can reset the layout or make it the default. It holds no state of its own: switches and buttons
 * call the controller's layout and week display, and the sheet is drawn again from what the
 * controller then holds. Each group that has columns becomes a block with one switch for the group
 * and one for each column.
 */
import { Check, RotateCcw } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow, SheetSectionLabel } from '@/components/ui/phone/SheetRow'
import { Switch } from '@/components/ui/Switch'
import { ToneIcon } from '@/components/ui/ToneIcon'
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { clientFirstName } from '@/hooks/daily-data/useDailyDataLayout'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'
import { metricGroupLabels } from '@/lib/daily-data/columns'
import type { ColumnGroup } from '@/lib/daily-data/layout'
import { layoutName } from '../columns/DailyDataLayoutBadge'
import { WEEK_RUNS_NOTE } from '../columns/WeekRuns'
import { columnGroupStyle } from './groupStyle'

/**
 * The mode strings go to weekDisplay.update and are compared with weekDisplay.mode, so they have
 * to match its values exactly; "as const" keeps them literal types instead of plain strings. They
 * also end up in the test ids, as in mobile-dd-week-runs-monday_sunday.
 */
const MODES = [
  { mode: 'checkin_to_checkin', label: 'Check-in to check-in', sublabel: 'Weeks start on the check-in day' },
  { mode: 'monday_sunday', label: 'Monday to Sunday', sublabel: 'Calendar weeks' },
] as const

/** Which columns are shown, on a phone. Their order is changed on a computer. */
export function MobileColumnsSheet({ ctrl, open, onOpenChange }: DialogProps & { ctrl: DailyDataController }) {
  // weekDisplay is handled apart from the layout: its rows act at once on a tap and aren't held
  // back by ready, and its own reset row is there only while the mode is overridden.
  const { layout, weekDisplay, model } = ctrl
  // Both footer buttons need isCustom and ready, so they stay disabled while the client has no
  // custom layout. ready also drives the inert wrapper around the groups, which keeps out clicks
  // and focus; the lower opacity alone would only look disabled. A failure adds a retry line above
  // the list, shown as busy while the refetch runs.
  const { isCustom, ready, failure, groups } = layout
  const first = clientFirstName(model.clientName)
  return (
    <BottomSheet
      open={open}
      onOpenChange={onOpenChange}
      height="full"
      showClose
      title="Columns"
      subtitle={layoutName(ctrl)}
      data-testid="mobile-dd-columns"
      footer={
        <div className="grid grid-cols-2 gap-2">
          <Button
            variant="outline"
            data-testid="mobile-dd-reset-default"
            disabled={!isCustom || !ready}
            onClick={layout.resetToDefault}
          >
            Reset to default
          </Button>
          <Button data-testid="mobile-dd-make-default" disabled={!isCustom || !ready} onClick={layout.makeDefault}>
            Make my default
          </Button>
        </div>
      }
    >
      <p className="px-2 text-dense text-muted-foreground">
        {isCustom
          ? `Changes apply to ${first} only.`
          : `Changing anything here gives ${first} a custom layout. Your default stays as it is.`}{' '}
        Reorder columns on a computer.
      </p>
      <SheetSectionLabel>Week runs</SheetSectionLabel>
      <p className="px-2 text-dense text-muted-foreground">{WEEK_RUNS_NOTE}</p>
      {MODES.map(({ mode, label, sublabel }) => (
        <SheetRow
          key={mode}
          label={label}
          sublabel={sublabel}
          aria-pressed={weekDisplay.mode === mode}
          selected={weekDisplay.mode === mode}
          trailing={weekDisplay.mode === mode && <Check className="size-4.5 text-primary" />}
          data-testid={`mobile-dd-week-runs-${mode}`}
          onClick={() => weekDisplay.update(mode)}
        />
      ))}
      {weekDisplay.isOverridden && (
        <SheetRow
          icon={<RotateCcw />}
          label="Reset to org default"
          data-testid="mobile-dd-week-runs-reset"
          onClick={weekDisplay.reset}
        />
      )}
      {failure && (
        <LoadFailed inline what="The column layout" busy={failure.isFetching} onRetry={() => failure.refetch()} />
      )}
      <div inert={!ready} className={cn(!ready && 'opacity-50')}>
        {groups
          .filter((group) => group.columns.length > 0)
          .map((group) => (
            <GroupRows key={group.key} ctrl={ctrl} group={group} />
          ))}
      </div>
    </BottomSheet>
  )
}

/**
 * The two kinds of switch work differently. The group switch ignores the checked value it is given
 * and leaves the outcome to toggleGroup, while a column switch passes its wanted state to
 * setHidden, inverted because the switch speaks of shown and the call of hidden.
 */
function GroupRows({ ctrl, group }: { ctrl: DailyDataController; group: ColumnGroup }) {
  const { layout, newKeys } = ctrl
  // The lengths of visible and columns give the group switch three looks. With 5 columns, 0
  // visible is off, 5 is on, and 2 is on at half opacity, so a partly shown group can be told from
  // a full one. The parent filters out groups without columns, so "0 of 0" isn't drawn.
  const { key, columns, visible } = group
  const { tone, Icon } = columnGroupStyle(key)
  const label = metricGroupLabels[key]
  return (
    <div data-testid={`mobile-dd-columns-group-${key}`}>
      <div className="flex min-h-12 items-center gap-2 px-2 pt-2">
        <span className="font-semibold text-dense">{label}</span>
        <span className="text-muted-foreground text-xs">
          {visible.length} of {columns.length}
        </span>
        <Switch
          data-testid={`mobile-dd-group-switch-${key}`}
          aria-label={`Show all of ${label}`}
          checked={visible.length > 0}
          onCheckedChange={() => layout.toggleGroup(key)}
          className={cn('ml-auto', visible.length > 0 && visible.length < columns.length && 'opacity-50')}
        />
      </div>
      {columns.map((column) => {
        // This compares objects and not keys, so visible has to hold the same column objects as
        // columns; equal copies would make the switches read as off. A hidden column keeps its
        // row, dimmed, because it is switched on again from here.
        const isShown = visible.includes(column)
        return (
          // biome-ignore lint/a11y/noLabelWithoutControl: the switch inside
          <label
            key={column.key}
            data-testid={`mobile-dd-columns-item-${column.key}`}
            className="flex min-h-14 items-center gap-3 rounded-card px-2 py-1.5 active:bg-accent"
          >
            <ToneIcon tone={tone} size="sm" className={cn(!isShown && 'opacity-40')}>
              <Icon />
            </ToneIcon>
            <span className="min-w-0 flex-1">
              <span className={cn('wrap-anywhere block text-roomy leading-5', !isShown && 'text-muted-foreground')}>
                {column.label}
                {newKeys.has(column.key) && (
                  <Badge variant="info" className="ml-1.5">
                    New
                  </Badge>
                )}
              </span>
              <span className="block text-muted-foreground text-xs">
                {[column.sourceText, column.unit].filter(Boolean).join(' · ')}
              </span>
            </span>
            <Switch
              data-testid={`mobile-dd-switch-${column.key}`}
              aria-label={`Show ${column.label}`}
              checked={isShown}
              onCheckedChange={(checked) => layout.setHidden(column.key, !checked)}
            />
          </label>
        )
      })}
    </div>
  )
}
