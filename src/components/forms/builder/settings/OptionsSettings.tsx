/*
 * Renders the editor for a question's answer options: their texts, order, exclusivity and, for
 * scored questions, the number stored for each. The list is not copied into state: each row builds
 * a new options array from the field and passes it to one of the settings' functions, depending on
 * what changed. Texts, additions and removals go through reword, moves and exclusivity through
 * change, and scores through changeWithMetric. Locked questions get a plain list instead.
 */
import { ArrowDown, ArrowUp, CircleSlash, Plus, X } from 'lucide-react'
import { useRef } from 'react'
import { flushSync } from 'react-dom'
import { Button } from '@/components/ui/Button'
import { NumberField } from '@/components/ui/NumberField'
import { Textarea } from '@/components/ui/Textarea'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { cn } from '@/lib/base/classes'
import { withNewOption } from '@/lib/forms/builder/questionSettings'
import type { FormFieldOption } from '@/lib/forms/structure'
import { BlockButton } from '../canvas/BlockControls'
import { SettingHint, SettingsBlock } from './SettingsParts'

/** The choices of a question, and the numbers that its answers are stored as. */
export function OptionsSettings({ settings }: { settings: QuestionSettings }) {
  const { field, kind, isLocked, isScored } = settings
  const options = field.options ?? []
  // Lets add() find the text input of the row it has just created.
  const list = useRef<HTMLUListElement>(null)

  // Locked questions stop here, after the hook above, so the number of hooks stays the same if the
  // lock changes between renders.
  if (isLocked) {
    return (
      <SettingsBlock title="Options" count={options.length}>
        <ul className="space-y-1 text-dense">
          {options.map((option) => (
            <li key={option.value}>{option.label}</li>
          ))}
        </ul>
        <SettingHint lock>A strict Yes/No. The answers of this screening question cannot be edited.</SettingHint>
      </SettingsBlock>
    )
  }

  // The top of the metric's scale, passed on when an option is added. It counts only if the
  // question has a metric, and a missing maximum or one of 0 ends up as undefined.
  const highest = (settings.hasMetric && settings.metric?.max_value) || undefined
  /** The new option is named next. */
  function add() {
    // flushSync puts the new row into the page before the next line looks for it. With a normal,
    // batched update 'li:last-child' would still be the previous last option, and that one would
    // get the focus. The list to extend is asked for with latestOptions() at the time of the
    // click, not taken from this render.
    flushSync(() => settings.reword({ options: withNewOption(settings.latestOptions(), isScored, highest) }))
    const input = list.current?.querySelector<HTMLTextAreaElement>('li:last-child textarea')
    input?.focus()
    input?.select()
  }

  return (
    <SettingsBlock title="Options" count={options.length}>
      {options.length === 0 && <SettingHint>No options yet. Clients will see an empty list.</SettingHint>}
      <ul ref={list} className="space-y-1.5">
        {options.map((option, index) => (
          <OptionRow
            key={index}
            settings={settings}
            option={option}
            index={index}
            isLast={index === options.length - 1}
            onEnter={add}
          />
        ))}
      </ul>
      {kind !== 'yes_no' && (
        <Button variant="outline" size="sm" onClick={add}>
          <Plus /> Add option
        </Button>
      )}
      {isScored && <ScoreNotes settings={settings} />}
    </SettingsBlock>
  )
}

/**
 * Rows are keyed by their position, not by their option. After a move or a removal the same row
 * shows another option, so a row should hold no state that belongs to one option.
 */
interface OptionRowProps {
  settings: QuestionSettings
  option: FormFieldOption
  /**
   * Counted from 0 and used directly to replace or remove the option. Only the labels people see
   * add 1.
   */
  index: number
  /**
   * Disables moving down, which keeps swap() from reading past the end of the list.
   */
  isLast: boolean
  /**
   * Adds an option at the end of the list, whichever row Enter was pressed in.
   */
  onEnter: () => void
}

function OptionRow({ settings, option, index, isLast, onEnter }: OptionRowProps) {
  const { field, kind, isAnswered, isScored, hasFixedScores, edits } = settings
  const options = field.options ?? []
  const isYesNo = kind === 'yes_no'
  // Returns a new list with this option changed and leaves the old list and option as they were.
  const replaced = (changes: Partial<FormFieldOption>) => {
    const next = { ...option, ...changes }
    // A score that was taken away loses its key instead of staying as undefined. The test is for
    // undefined alone, so a score of 0 is kept.
    if (next.score === undefined) delete next.score
    // Exclusive is stored only when it is true, so an option that was switched on and off again
    // has no such key.
    if (!next.exclusive) delete next.exclusive
    return options.with(index, next)
  }
  // The input shows the buffered text, and the label reaches the options through reword. On blur
  // an unanswered question also has its option settled by the shared edits.
  const [text, type] = useBufferedInput(option.label, (label) => settings.reword({ options: replaced({ label }) }))
  // Trades places with a neighbour. For A, B, C with index 1 and other 0, the first step gives A,
  // A, C and the second B, A, C. This works because option still holds B from this render. The
  // disabled buttons at both ends keep other within the list, which the non-null assertion relies
  // on.
  const swap = (other: number) => settings.change({ options: options.with(index, options[other]!).with(other, option) })
  // The buttons are made invisible, not removed, so the text does not change its width when they
  // appear. Focus inside the row or a touch screen shows them too. An exclusive option leaves
  // these classes out for its own button, so its mark stays in sight.
  const shownOnHover =
    'size-6 invisible group-focus-within/option:visible group-hover/option:visible touch:visible touch:size-10'

  return (
    <li className="group/option flex items-start gap-1">
      <Textarea
        rows={1}
        value={text}
        disabled={isYesNo}
        placeholder={`Option ${index + 1}`}
        aria-label={`Option ${index + 1}`}
        // Grows with a long text, which one line would cut.
        grows
        className="w-0 min-w-24 flex-1"
        onChange={(event) => type(event.target.value)}
        onBlur={() => !isAnswered && edits.settleOption(field.id, index)}
        onKeyDown={(event) => {
          // Enter that confirms a word in an input method must not add an option. Any other Enter
          // has its default prevented below, so no line break gets into the label.
          if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
          event.preventDefault()
          onEnter()
        }}
      />
      {isScored && (
        <NumberField
          decimals
          value={option.score}
          disabled={hasFixedScores}
          aria-label={`Score of option ${index + 1}`}
          title={hasFixedScores ? 'Scores are fixed' : 'Score stored for this answer'}
          placeholder="–"
          aria-invalid={isOutside(option.score, settings) || undefined}
          className="w-14 shrink-0 px-2 text-center"
          onChange={(score) => settings.changeWithMetric({ options: replaced({ score: score ?? undefined }) })}
        />
      )}
      {!isYesNo && (
        <span className="mt-1.5 flex shrink-0 touch:mt-0.5">
          {kind === 'multiple_choice' && (
            <BlockButton
              label={option.exclusive ? 'Allow alongside other options' : 'Make exclusive'}
              title={
                option.exclusive
                  ? 'Exclusive: picking this clears the other options'
                  : 'Make exclusive (like "None of the above")'
              }
              aria-pressed={Boolean(option.exclusive)}
              className={cn(option.exclusive ? 'size-6 text-primary touch:size-10' : shownOnHover)}
              onClick={() => settings.change({ options: replaced({ exclusive: option.exclusive ? undefined : true }) })}
            >
              <CircleSlash />
            </BlockButton>
          )}
          <BlockButton
            label="Move option up"
            disabled={index === 0}
            className={shownOnHover}
            onClick={() => swap(index - 1)}
          >
            <ArrowUp />
          </BlockButton>
          <BlockButton
            label="Move option down"
            disabled={isLast}
            className={shownOnHover}
            onClick={() => swap(index + 1)}
          >
            <ArrowDown />
          </BlockButton>
          <BlockButton
            label="Remove option"
            className={shownOnHover}
            onClick={() => settings.reword({ options: options.toSpliced(index, 1) })}
          >
            <X />
          </BlockButton>
        </span>
      )}
    </li>
  )
}

/** Whether the metric has no place for a score. */
function isOutside(score: number | undefined, { hasMetric, metric }: QuestionSettings): boolean {
  // Without a metric or a score there is nothing to compare, so the score field is not marked.
  if (!hasMetric || !metric || score === undefined) return false
  const { min_value: min, max_value: max } = metric
  // A missing bound leaves that side open, while 0 is a real bound because the test is against
  // null. With a scale of 1 to 5, 0 and 6 are outside, 1 and 5 inside.
  return (min != null && score < Number(min)) || (max != null && score > Number(max))
}

function ScoreNotes({ settings }: { settings: QuestionSettings }) {
  // The hint is chosen in a fixed order: yes/no first, then scores fixed by the metric's
  // definition, then scores fixed for the other reason, answers, and last scores that can be
  // edited. Only a single choice question of the third case gets the button that renews its
  // scores.
  const { field, kind, metric, isDefinitionMetric, hasFixedScores } = settings
  // One alert covers the whole list. The same test marks the single score fields, so the two
  // cannot disagree.
  const isAnyOutside = (field.options ?? []).some((option) => isOutside(option.score, settings))
  return (
    <>
      {isAnyOutside && (
        <p role="alert" className="text-destructive text-xs">
          A score is outside the metric's scale ({metric?.min_value} to {metric?.max_value}).
        </p>
      )}
      <SettingHint lock={hasFixedScores}>
        {kind === 'yes_no'
          ? 'Yes is stored as 1 and No as 0.'
          : isDefinitionMetric && hasFixedScores
            ? 'Each answer is stored as its score. The scores belong to the metric and stay fixed.'
            : hasFixedScores
              ? 'Each answer is stored as its score. This question already has answers, so new scores make a new question with a new metric.'
              : "Each answer is stored as its score, so it shows on the client's chart. An option without a score is kept as text."}
      </SettingHint>
      {kind === 'single_choice' && hasFixedScores && !isDefinitionMetric && (
        <Button
          variant="outline"
          size="sm"
          className="h-auto min-h-8 whitespace-normal text-left"
          onClick={settings.renewScores}
        >
          Change scores (new column, new metric)
        </Button>
      )}
    </>
  )
}
