/*
 * Shows the settings below a question's row and turns each choice into a partial change for
 * `onUpdate`. Which rows appear depends on `settings`, where a missing entry leaves its row out,
 * and on whether `onRename` was given. The segmented choices read their current value from `item`,
 * so a new choice shows as taken once the parent passes the changed item back. The name works
 * differently: NameBox holds the typed text itself and hands it over only when editing ends.
 */
import { type KeyboardEvent, type ReactNode, useState } from 'react'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { usePendingText } from '@/hooks/editing/pendingText'
import { type DailyLogItem, PERCENTAGE } from '@/lib/daily-data/dailyLog'
import type { DailyLogItemChanges } from '@/lib/daily-data/dailyLogEditing'
import { CUSTOM_METRIC_CATEGORIES, ownCategoryOf, type QuestionSettings } from '@/lib/daily-data/questionSettings'
import { QuestionOptions } from './QuestionOptions'

export interface DailyLogQuestionSettingsProps {
  item: DailyLogItem
  settings: QuestionSettings
  /** `isTyping` while a field that makes the change is still being typed in. */
  onUpdate: (changes: DailyLogItemChanges, isTyping?: boolean) => void
  /** Only for the coach's own library metrics. */
  onRename?: (name: string) => void
}

/** Most metrics of a coach's own have none. */
const CATEGORY_CHOICES = CUSTOM_METRIC_CATEGORIES.toSorted(
  (a, b) => Number(b.value === 'custom') - Number(a.value === 'custom'),
)

/** What goes to the library is written there at once, also when the daily log is not saved. */
const IN_EVERY_LOG = 'Changes it in every daily log and template'

/**
 * Choosing Yes / No also has to undo what a percentage had set. The three limits are named here
 * with the value undefined on purpose: in a spread over an older config, such keys overwrite the
 * old numbers, while absent keys would leave them in place.
 */
const YES_NO: DailyLogItemChanges = {
  input_type: 'boolean',
  unit: null,
  config: { min: undefined, max: undefined, decimal_places: undefined },
}

/** What can be chosen about one question, below its row. */
export function DailyLogQuestionSettings({ item, settings, onUpdate, onRename }: DailyLogQuestionSettingsProps) {
  // Each of these five switches its own row on or off, independent of the others. The two unit
  // fallbacks differ: beside the target an empty `item.unit` also gives way to `target.unit`,
  // while the unit choice falls back only on null or undefined. With no unit set and a choice of
  // kg or lb, kg shows as chosen, but nothing is written until the coach picks one.
  const { categoryChoice, askAs, editableOptions, target, unitChoice } = settings
  return (
    <div className="flex flex-col gap-3 border-border border-t pt-3">
      {onRename && (
        <SettingRow title="Name" hint={IN_EVERY_LOG}>
          <NameBox label={item.label} onRename={onRename} />
        </SettingRow>
      )}
      {categoryChoice && (
        <SettingRow
          title="Category"
          hint={`The group in Daily Data. No category = My metrics${onRename ? `. ${IN_EVERY_LOG}` : ''}`}
        >
          <SegmentedChoice
            aria-label="Category"
            value={ownCategoryOf(item.category)}
            options={CATEGORY_CHOICES}
            onChange={(category) => onUpdate({ category })}
          />
        </SettingRow>
      )}
      {askAs && (
        <SettingRow title="Ask as" hint="Yes/No charts as a streak · % charts as a line">
          <SegmentedChoice
            aria-label="Ask as"
            value={item.input_type === 'number' ? 'percentage' : 'yesno'}
            options={[
              { value: 'yesno', label: 'Yes / No' },
              { value: 'percentage', label: 'Percentage' },
            ]}
            onChange={(way) => onUpdate(way === 'yesno' ? YES_NO : { input_type: 'number', ...PERCENTAGE })}
          />
        </SettingRow>
      )}
      {editableOptions && (
        <SettingRow
          title="Options"
          hint={`${onRename ? 'For this daily log, and at once in your library' : 'For this daily log'}. Past answers keep their words`}
        >
          <QuestionOptions
            options={item.config.options ?? []}
            onChange={(options, isTyping) => onUpdate({ config: { options } }, isTyping)}
          />
        </SettingRow>
      )}
      {target && (
        <SettingRow title={target.label}>
          <span className="flex items-center gap-2 text-dense text-muted-foreground">
            <NumberField
              aria-label={target.label}
              className="w-28"
              placeholder="—"
              min={0}
              decimals
              value={item.goal_value}
              onChange={(goal_value) => onUpdate({ goal_value })}
            />
            {item.unit || target.unit}
          </span>
        </SettingRow>
      )}
      {unitChoice && (
        <SettingRow title="Unit">
          <SegmentedChoice
            aria-label="Unit"
            value={item.unit ?? unitChoice[0] ?? ''}
            options={unitChoice.map((unit) => ({ value: unit, label: unit }))}
            onChange={(unit) => onUpdate({ unit })}
          />
        </SettingRow>
      )}
    </div>
  )
}

/**
 * The title has a fixed width and the content a minimum basis, so in a narrow space the content
 * wraps below its title instead of being squeezed.
 */
const SettingRow = ({ title, hint, children }: { title: string; hint?: string; children: ReactNode }) => (
  <div className="flex flex-wrap items-start gap-x-3 gap-y-1">
    <span className="w-22 shrink-0 pt-2.5 font-medium text-caption text-muted-foreground">{title}</span>
    <div className="min-w-0 grow basis-60">
      <div className="flex">{children}</div>
      {hint && <p className="mt-1 text-caption text-muted-foreground">{hint}</p>}
    </div>
  </div>
)

/** Enter and leaving the box rename; Escape, or nothing in it, brings the name back. */
function NameBox({ label, onRename }: { label: string; onRename: (name: string) => void }) {
  // The label is read only when the box mounts, so a new label from outside does not replace the
  // text shown. It does count in `commit`, and it is what Escape brings back.
  const [name, setName] = useState(label)

  // Passes on a name only if something is left after trimming and it differs from the label. With
  // the label "Sleep", " Sleep quality " renames to "Sleep quality", while " Sleep " or blanks
  // alone just put "Sleep" back.
  function commit() {
    const renamed = name.trim()
    if (renamed && renamed !== label) onRename(renamed)
    else setName(label)
  }
  // An unchanged name is handed over as empty text, so the hook sees something pending only while
  // the box differs from the label by more than outer spaces.
  const handleBlur = usePendingText({ text: name.trim() === label ? '' : name, take: commit })

  function handleKeyDown(event: KeyboardEvent<HTMLInputElement>) {
    if (event.key === 'Enter') {
      // Without this, Enter in a text field would submit a form that stands around it. The focus
      // stays in the box after the rename.
      event.preventDefault()
      commit()
    }
    // Puts back the text without calling `onRename`. The box then equals the label, so leaving it
    // afterwards has nothing to rename.
    if (event.key === 'Escape') setName(label)
  }

  // The escape mark is set only while the text differs from the label, which is when Escape has
  // something to bring back here. A box with nothing but blanks goes past the pending-text hook on
  // blur and is simply reset.
  return (
    <Input
      aria-label="Name of this question"
      maxLength={255}
      data-takes-escape={name !== label}
      value={name}
      onChange={(event) => setName(event.target.value)}
      onKeyDown={handleKeyDown}
      onBlur={(event) => (name.trim() ? handleBlur(event) : setName(label))}
    />
  )
}
