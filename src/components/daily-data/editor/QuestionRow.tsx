/*
 * Draws one question with its badges, its buttons and, when opened, its settings panel. It keeps
 * no state: the item and the callbacks that were passed decide which controls appear, and each
 * control only calls back. A missing `onRemove` or `onDeleteFromLibrary` therefore means the
 * action is not offered. `onUpdate` and `onRename` are not used by the row's own buttons but go
 * through to the panel.
 */
import { Settings2, Trash2, X } from 'lucide-react'
import type { Ref } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Switch } from '@/components/ui/Switch'
import { cn } from '@/lib/base/classes'
import type { DailyLogItem } from '@/lib/daily-data/dailyLog'
import {
  ADHERENCE_FOLLOWUP_QUESTION,
  ADHERENCE_METRIC_KEY,
  catalogEntryOf,
  fieldTypeLabel,
} from '@/lib/daily-data/metricCatalog'
import { questionSettingsOf } from '@/lib/daily-data/questionSettings'
import { DailyLogQuestionSettings, type DailyLogQuestionSettingsProps } from './DailyLogQuestionSettings'

/**
 * The two callbacks take their types from the settings panel they are passed to, so the signatures
 * cannot drift apart.
 */
interface QuestionRowProps extends Pick<DailyLogQuestionSettingsProps, 'onUpdate' | 'onRename'> {
  item: DailyLogItem
  /** Where the question comes from. */
  note?: string | null
  /** Sleep duration is worked out from the two times. */
  sleepAutoNote: boolean
  highlighted: boolean
  settingsOpen: boolean
  /** A habit that can be switched on and off: it is in the library. */
  switchable: boolean
  onToggleSettings: () => void
  onToggle: () => void
  onRemove?: () => void
  onDeleteFromLibrary?: () => void
  ref?: Ref<HTMLDivElement>
}

export function QuestionRow(props: QuestionRowProps) {
  const { item, note, sleepAutoNote, highlighted, settingsOpen, switchable, ref } = props
  const { onToggleSettings, onToggle, onUpdate, onRemove, onRename, onDeleteFromLibrary } = props
  const { key, label, enabled, legacy, habit, category } = item

  // A question that is off has settings only if it can be renamed. Null hides both the button and
  // the panel, even while `settingsOpen` is still true.
  const settings = enabled || onRename ? questionSettingsOf(item) : null
  // Legacy questions are not looked up, so one whose key also exists in the catalogue gets no
  // automatic badge or sentence. `isAutomatic` in the preview cards follows the same rule.
  const autoSource = legacy ? undefined : catalogEntryOf(key)?.metric.autoSource
  // Missing parts are dropped before joining, so one part alone has no separator. If both are
  // missing the result is empty, and the paragraph is left out.
  const description = [item.description, autoSource?.sentence].filter(Boolean).join(' · ')
  // A system question can be removed only if it is legacy; others can whenever the parent passes
  // `onRemove`.
  const isRemovable = onRemove && (!item.is_system || legacy)
  // Legacy questions have no switch, and a habit has one only if it is `switchable`. Every other
  // question has one.
  const hasSwitch = !legacy && (category !== 'habits' || switchable)
  // Needs both the open flag and something to set. As a const built from consts, it also tells
  // TypeScript below that `settings` is not null.
  const isShowingSettings = settingsOpen && settings

  // An open row spans all columns of the grid it stands in, which gives the panel room. The
  // adherence note appears only while that question is enabled and asked as Yes / No, since it
  // describes what follows a "No".
  return (
    <div
      ref={ref}
      data-item
      data-question={key}
      className={cn(
        'flex min-w-0 flex-col gap-1.5 rounded-card border border-border px-3 py-2.5 transition-colors duration-300',
        highlighted && 'border-primary bg-primary/6',
        isShowingSettings && 'col-span-full',
      )}
    >
      <div className="flex items-center gap-1">
        <span
          title={label}
          className={cn('wrap-anywhere min-w-0 flex-1 font-medium text-dense', !enabled && 'text-muted-foreground')}
        >
          {habit?.emoji && `${habit.emoji} `}
          {label}
        </span>
        {settings && (
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Settings of ${label}`}
            aria-pressed={settingsOpen}
            onClick={onToggleSettings}
            className={cn('text-muted-foreground', settingsOpen && 'bg-accent text-foreground')}
          >
            <Settings2 />
          </Button>
        )}
        {onDeleteFromLibrary && (
          <Button
            variant="ghost"
            size="icon-sm"
            title="Delete from your library"
            aria-label="Delete from your library"
            onClick={onDeleteFromLibrary}
            className="text-muted-foreground"
          >
            <Trash2 />
          </Button>
        )}
        {isRemovable && (
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label={`Remove ${label}`}
            onClick={onRemove}
            className="text-muted-foreground"
          >
            <X />
          </Button>
        )}
        {hasSwitch && <Switch aria-label={label} checked={enabled} onCheckedChange={onToggle} className="ml-1" />}
      </div>

      <div
        className={cn('flex flex-col items-start gap-1 text-caption text-muted-foreground', !enabled && 'opacity-75')}
      >
        {description && (
          <p title={description} className="line-clamp-2 touch:line-clamp-none">
            {description}
          </p>
        )}
        {note && <p className="text-primary">{note}</p>}
        {sleepAutoNote && <p className="text-warning">Calculated from Bedtime + Wake Time, not asked</p>}
        {key === ADHERENCE_METRIC_KEY && enabled && item.input_type === 'boolean' && (
          <p>
            Client app: a “No” answer asks “{ADHERENCE_FOLLOWUP_QUESTION}”. The reply shows as an info icon next to “No”
            in Daily Data
          </p>
        )}
        <span className="flex flex-wrap gap-1">
          {autoSource && <Badge variant="success">Auto · {autoSource.tag}</Badge>}
          <Badge>{typeLabelOf(item)}</Badge>
        </span>
      </div>

      {isShowingSettings && (
        <DailyLogQuestionSettings item={item} settings={settings} onUpdate={onUpdate} onRename={onRename} />
      )}
    </div>
  )
}

/**
 * The maximum is passed for every type, and `fieldTypeLabel` decides what to make of it. Habits
 * get a prefix, so a label "Number" would read "Habit · Number".
 */
function typeLabelOf({ category, input_type, unit, config }: DailyLogItem): string {
  const label = fieldTypeLabel(input_type, { unit, scaleMax: config.max })
  return category === 'habits' ? `Habit · ${label}` : label
}
