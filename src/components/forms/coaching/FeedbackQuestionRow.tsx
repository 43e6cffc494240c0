/*
 * Draws one question as a sortable row, with its label and answer type fixed for a preset or open
 * to editing for the coach's own. The question itself is not copied into state: an edit spreads
 * the current one into a new object, hands it to onUpdate, and shows once the parent passes it
 * back. The raw text of the options field is the exception and lives here while it is being typed.
 * Switching on or off and deleting carry no data, so the parent has to bind those handlers to the
 * right question.
 */
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { DragHandle } from '@/components/ui/lists/DragHandle'
import { useSortableRow } from '@/components/ui/lists/useSortableRow'
import { ChoiceSelect } from '@/components/ui/Select'
import { Switch } from '@/components/ui/Switch'
import { cn } from '@/lib/base/classes'
import { lookUp } from '@/lib/base/objects'
import { type FeedbackQuestion, feedbackMetricShortName } from '@/lib/training-log/feedback'
import { FEEDBACK_TYPE_LABELS, withFeedbackType } from '@/lib/training-log/feedbackEditing'

/**
 * The scale is offered as 1-5 because the two anchor fields below are fixed to those ends. A
 * preset's badge reads its range from the config instead.
 */
const TYPES = [
  { value: 'number', label: 'Number' },
  { value: 'scale', label: 'Scale 1-5' },
  { value: 'yes_no', label: 'Yes/No' },
  { value: 'select', label: 'Choice' },
  { value: 'text', label: 'Short text' },
]

interface FeedbackQuestionRowProps {
  question: FeedbackQuestion
  /** False while as many are on as may be. */
  canEnable: boolean
  /**
   * The switch's new state is not part of this signature, so the handler has to work out the
   * change from the question it was bound to.
   */
  onToggle: () => void
  /**
   * Gets the whole question, not a patch. The key stays the same through the edits made in this
   * row, so the receiver can find the entry to replace by it.
   */
  onUpdate: (question: FeedbackQuestion) => void
  onDelete: () => void
}

/** One question that clients answer after a workout. Only the coach's own can be rewritten. */
export function FeedbackQuestionRow({ question, canEnable, onToggle, onUpdate, onDelete }: FeedbackQuestionRowProps) {
  // A question without a short name gets an empty string, which keeps the input at the bottom
  // controlled from its first render.
  const { key, label, type, config, enabled, is_preset, short_name = '' } = question
  // The sortable id is the question's key. It has to equal the entry that the editor lists in its
  // SortableContext, or a drag could not be matched to this row.
  const { row, handle, isDragging } = useSortableRow(key)
  // A question that was just added has an empty label. The fallback still gives its handle, switch
  // and delete button a spoken name, such as "Delete the new question".
  const name = label || 'the new question'
  // Merges into the current config, so that writing min_label leaves max_label and the options as
  // they are. Passing the changes alone would drop the rest, since onUpdate takes a complete
  // question.
  const setConfig = (changes: FeedbackQuestion['config']) =>
    onUpdate({ ...question, config: { ...config, ...changes } })

  return (
    <li
      {...row}
      data-item
      className={cn(
        'flex gap-2 rounded-panel border p-3',
        // The fields of an own question need the whole width of a phone.
        !is_preset && 'max-sm:flex-wrap',
        enabled ? 'bg-card' : 'bg-muted/60',
        isDragging && 'relative z-10 opacity-50',
      )}
    >
      <DragHandle {...handle} aria-label={`Move ${name}`} className="w-6" />
      <span className="flex h-9 items-center touch:h-11">
        <Switch
          aria-label={`Ask ${name}`}
          checked={enabled}
          disabled={!enabled && !canEnable}
          onCheckedChange={onToggle}
        />
      </span>
      <div className={cn('flex min-w-0 flex-1 flex-col gap-2', !is_preset && 'max-sm:basis-full')}>
        {is_preset ? (
          <div className="flex min-h-9 flex-wrap items-center gap-x-3 gap-y-1">
            <div className="min-w-40 flex-1">
              <p className="font-medium">{label}</p>
              <p className="text-muted-foreground text-xs">{presetDetail(question)}</p>
            </div>
            <Badge>
              {lookUp(FEEDBACK_TYPE_LABELS, type) ?? type}
              {type === 'scale' && ` ${config.min ?? 1}-${config.max ?? 5}`}
            </Badge>
          </div>
        ) : (
          <div className="flex flex-wrap gap-2">
            <Input
              aria-label="Question label"
              placeholder="Question label"
              value={label}
              maxLength={300}
              onChange={(event) => onUpdate({ ...question, label: event.target.value })}
              className="min-w-48 flex-1"
            />
            <ChoiceSelect
              aria-label="Kind of answer"
              value={type}
              options={TYPES}
              onChange={(next) => onUpdate(withFeedbackType(question, next))}
              className="w-32"
            />
            <Button variant="ghost" size="icon" aria-label={`Delete ${name}`} onClick={onDelete}>
              <Trash2 />
            </Button>
          </div>
        )}
        {!is_preset && type === 'scale' && (
          <div className="grid gap-2 sm:grid-cols-2">
            <AnchorField
              end="1 ="
              placeholder="e.g. Very easy"
              value={config.min_label}
              onChange={(min_label) => setConfig({ min_label })}
            />
            <AnchorField
              end="5 ="
              placeholder="e.g. Maximal"
              value={config.max_label}
              onChange={(max_label) => setConfig({ max_label })}
            />
          </div>
        )}
        {!is_preset && type === 'select' && (
          <OptionsField options={config.options ?? []} onChange={(options) => setConfig({ options })} />
        )}
        {/* biome-ignore lint/a11y/noLabelWithoutControl: the field inside */}
        <label className="flex items-center gap-2 whitespace-nowrap text-muted-foreground text-xs">
          Short name
          <Input
            data-testid={`short-name-${key}`}
            title="Shown in the Training widget and as the Daily Data column title"
            placeholder={feedbackMetricShortName({ key, label })}
            value={short_name}
            maxLength={60}
            onChange={(event) => onUpdate({ ...question, short_name: event.target.value })}
            className="h-8 max-w-44 text-dense"
          />
        </label>
      </div>
    </li>
  )
}

/**
 * Sums up a preset's config as the small line under its label. A scale from 1 to 5 with only
 * min_label "Easy" gives "1 = Easy · 5 = —", and one without anchors gives an empty string. For
 * the other types the options are joined, so None and Minor become "None / Minor".
 */
function presetDetail({ type, config }: FeedbackQuestion): string {
  // The fallbacks 1 and 5 are the same as in the row's badge, so both show one range when the
  // config leaves it out.
  const { min = 1, max = 5, min_label, max_label, options = [], followup_location } = config
  if (type !== 'scale') {
    return options.join(' / ') + (followup_location ? ' · Minor/Significant asks location & notifies you' : '')
  }
  // An anchor that was emptied counts like a missing one: || turns both into the dash, where ??
  // would leave a bare "1 = ".
  return min_label || max_label ? `${min} = ${min_label || '—'} · ${max} = ${max_label || '—'}` : ''
}

interface AnchorFieldProps {
  end: string
  placeholder: string
  value?: string
  onChange: (label: string) => void
}

/**
 * The wrapping label makes the text in end, for example "1 =", the accessible name of the input,
 * so no id is needed. A missing value becomes an empty string to keep the input controlled.
 */
const AnchorField = ({ end, placeholder, value = '', onChange }: AnchorFieldProps) => (
  // biome-ignore lint/a11y/noLabelWithoutControl: the field inside
  <label className="flex items-center gap-2 text-dense">
    <span className="shrink-0 tabular-nums">{end}</span>
    <Input
      placeholder={placeholder}
      value={value}
      maxLength={200}
      onChange={(event) => onChange(event.target.value)}
      className="min-w-0 flex-1"
    />
  </label>
)

/** Keeps the text as it is typed: put together from the options, a comma at its end could not be taken back. */
function OptionsField({ options, onChange }: { options: string[]; onChange: (options: string[]) => void }) {
  // Null means that nobody is typing, and the field then shows the options joined by commas. Any
  // string wins over them, even an empty one, so the field can be cleared. Leaving the field sets
  // null again, and the text falls back to the tidy joined form.
  const [typed, setTyped] = useState<string | null>(null)
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the field inside
    <label className="flex items-center gap-2 text-dense">
      Options
      <Input
        placeholder="Comma-separated, e.g. None, Minor, Significant"
        value={typed ?? options.join(', ')}
        onChange={(event) => {
          setTyped(event.target.value)
          // The options go up with every keystroke, so a save needs no blur first. "Rock, Jazz,"
          // becomes "Rock", "Jazz" and an empty third entry: empty entries are not filtered here,
          // because the coach may be about to fill them.
          onChange(event.target.value.split(',').map((option) => option.trimStart()))
        }}
        onBlur={() => setTyped(null)}
        className="min-w-0 flex-1"
      />
    </label>
  )
}
