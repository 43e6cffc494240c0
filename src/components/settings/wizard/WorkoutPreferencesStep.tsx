/*
 * Collects the workout answers of the wizard: metrics, the starting exercise row, features,
 * intensifiers, volume counting and feedback questions. All of it is controlled by data, and each
 * control reports just the keys it changes. Nested objects and lists are rebuilt in full before
 * they are sent, because the wizard merges only the top level of the section. The exercise row
 * speaks in recipes, so its value and its changes pass through a pair of converters. The
 * intensifier part is mounted only while its switch is on, but its answers live in data and
 * outlast it.
 */
import { useCallback } from 'react'
import { Card } from '@/components/ui/Card'
import { useLatest } from '@/hooks/useLatest'
import { cn } from '@/lib/base/classes'
import { newId } from '@/lib/base/ids'
import { lookUp } from '@/lib/base/objects'
import { newCustomIntensifier } from '@/lib/settings/intensifiers'
import { recipeOfSetup, setupOfRecipe } from '@/lib/settings/wizard/answers'
import type { FeedbackField } from '@/lib/settings/wizard/records'
import { SECONDARY_SET_METRICS } from '@/lib/workout/metrics'
import { DEFAULT_MODALITY, type ModalityRecipe } from '@/lib/workout/modalityRecipes'
import { SettingChoice } from '../SettingChoice'
import { SwitchRow } from '../SettingRow'
import { COUNTING_MODES, COUNTING_NOTE, FRACTIONAL_VALUES } from '../settingChoices'
import { CustomIntensifierEntry, IntensifierList } from '../workflow/IntensifierList'
import { WorkoutDefaultsRow } from '../workflow/WorkoutDefaultsRow'
import type { StepProps } from './SetupSteps'
import { SwitchCard } from './SwitchCard'
import { WizardStepFrame } from './WizardStepFrame'

/**
 * Keyed by intensifier value. These texts stand in while the coach has stored none of their own;
 * they are merely displayed, and a text enters the answers once it is edited.
 */
const wizardIntensifierInstructions: Record<string, string> = {
  'drop-set': 'Perform the set to failure, immediately reduce the weight by 20-30%, and continue for additional reps.',
  'rest-pause': 'Perform reps to failure, rest 10-15 seconds while staying in position, then perform more reps.',
  'myo-reps': 'Perform an activation set of 12-20 reps near failure. Rest 3-5 deep breaths, then perform 3-5 reps.',
  pauses: 'Pause at the specified position for the given duration during each rep.',
  cluster: 'Perform the specified reps, rack the weight and rest 10-20 seconds, then perform more reps.',
  partials: 'After reaching failure on full range reps, continue with partial range of motion reps.',
  'mechanical-drop': 'Perform reps to failure, then immediately switch to an easier variation without rest.',
}

/**
 * The order here is the order of the switches. Each field is also the key written into
 * feedbackFields, and its FeedbackField type keeps the two in step.
 */
const FEEDBACK_FIELDS: { field: FeedbackField; label: string; hint: string }[] = [
  { field: 'sessionRating', label: 'Session Rating', hint: 'Overall rating (1-5 scale)' },
  { field: 'sessionDifficulty', label: 'Perceived Difficulty', hint: 'How hard the session felt' },
  { field: 'pumpRating', label: 'Pump / Stimulus Rating', hint: 'Quality of muscle stimulus' },
  { field: 'painDiscomfort', label: 'Pain / Discomfort', hint: 'Report any issues during training' },
  { field: 'coachNotes', label: 'Open Notes to Coach', hint: 'Free-text feedback field' },
]

/**
 * Switching a card off hides its children but leaves their answers in data. Turn volume tracking
 * off and on again, and the counting mode is still the one chosen before.
 */
export function WorkoutPreferencesStep({ data, onChange }: StepProps<'workout'>) {
  // The wizard creates a new onChange on every render, so changeRow reads it through this ref at
  // the moment of the call instead of capturing one.
  const latest = useLatest(onChange)
  // Depends on latest alone, so a new onChange doesn't by itself give WorkoutDefaultsRow a new
  // callback. The row reports a partial recipe, which setupOfRecipe turns into wizard answers;
  // recipeOfSetup makes the opposite trip for the row's value.
  const changeRow = useCallback((recipe: Partial<ModalityRecipe>) => latest.current(setupOfRecipe(recipe)), [latest])
  // Sends the full new list, since the merge replaces availableMetrics as a whole. From ['a',
  // 'b'], toggling 'a' gives ['b'], and toggling 'c' gives ['a', 'b', 'c']: a metric switched on
  // again goes to the end.
  const toggleMetric = (type: string) =>
    onChange({
      availableMetrics: data.availableMetrics.includes(type)
        ? data.availableMetrics.filter((one) => one !== type)
        : [...data.availableMetrics, type],
    })

  return (
    <WizardStepFrame
      title="Workout Builder Preferences"
      subtitle="Configure how you build and track workouts for your clients."
    >
      <fieldset className="min-w-0">
        <legend className="pb-2 font-medium text-sm">Which workout metrics do you want available?</legend>
        <div className="flex flex-wrap gap-2">
          {SECONDARY_SET_METRICS.map(({ value, label }) => {
            // Computed from the same list that toggleMetric changes, so the pressed state and the
            // effect of the next click agree.
            const isChosen = data.availableMetrics.includes(value)
            return (
              <button
                key={value}
                type="button"
                aria-pressed={isChosen}
                onClick={() => toggleMetric(value)}
                className={cn(
                  'min-h-8 rounded-full border px-3 font-medium text-dense transition-colors touch:min-h-11',
                  isChosen
                    ? 'border-primary bg-primary text-primary-foreground'
                    : 'border-border bg-card hover:bg-accent/60',
                )}
              >
                {label}
              </button>
            )
          })}
        </div>
        <p className="pt-2 text-muted-foreground text-xs">A note for yourself: the workout editor offers them all.</p>
      </fieldset>
      <section aria-label="Exercise row" className="flex flex-col gap-2">
        <div className="flex flex-wrap items-baseline justify-between gap-x-3">
          <h2 className="font-medium text-sm">What should an exercise row look like?</h2>
          <p className="text-muted-foreground text-xs">Edit this row: it is what a new exercise starts as</p>
        </div>
        <WorkoutDefaultsRow modality={DEFAULT_MODALITY} value={recipeOfSetup(data)} onChange={changeRow} />
        <p className="text-muted-foreground text-xs">
          Leaving a value empty is a real choice: that field loads blank. Use + for a third column, × to drop one.
        </p>
      </section>
      <section aria-label="Features" className="flex flex-col gap-2">
        <h2 className="font-medium text-sm">Do you wish to be able to program…</h2>
        <div className="grid gap-2 sm:grid-cols-2">
          <SwitchCard
            label="Timed Workouts"
            hint="EMOM, AMRAP, circuit timers"
            checked={data.features.timed}
            onChange={(timed) => onChange({ features: { ...data.features, timed } })}
          />
          <SwitchCard
            label="Tempo Prescriptions"
            hint="Eccentric/concentric timing (e.g. 3-1-2-0)"
            checked={data.features.tempo}
            onChange={(tempo) => onChange({ features: { ...data.features, tempo } })}
          />
          <SwitchCard
            label="Intensifiers"
            hint="Drop sets, rest-pause, myo-reps, etc."
            checked={data.showIntensifiers}
            onChange={(showIntensifiers) => onChange({ showIntensifiers })}
          />
        </div>
      </section>
      {data.showIntensifiers && <Intensifiers data={data} onChange={onChange} />}
      <SwitchCard
        label="Volume Tracking"
        hint="Track total volume (sets per body part). Workouts show it also when this is off."
        checked={data.volumeTracking}
        onChange={(volumeTracking) => onChange({ volumeTracking })}
      >
        <SettingChoice
          label="Counting Mode"
          note={COUNTING_NOTE}
          value={data.volumeMode}
          options={COUNTING_MODES}
          onChange={(volumeMode) => onChange({ volumeMode })}
        />
        {data.volumeMode === 'direct_and_fractional' && (
          <SettingChoice
            label="Fractional Set Value"
            value={data.volumeFractionalValue}
            options={FRACTIONAL_VALUES}
            onChange={(volumeFractionalValue) => onChange({ volumeFractionalValue })}
          />
        )}
      </SwitchCard>
      <SwitchCard
        label="Post-Workout Feedback"
        hint="What should clients report after completing a workout?"
        checked={data.postWorkoutFeedback}
        onChange={(postWorkoutFeedback) => onChange({ postWorkoutFeedback })}
      >
        {FEEDBACK_FIELDS.map(({ field, label, hint }) => (
          <SwitchRow
            key={field}
            label={label}
            hint={hint}
            checked={data.feedbackFields[field]}
            onChange={(asked) => onChange({ feedbackFields: { ...data.feedbackFields, [field]: asked } })}
          />
        ))}
      </SwitchCard>
    </WizardStepFrame>
  )
}

/**
 * Adapts the wizard's answers to the shared intensifier list. For each row the coach's stored text
 * comes first, then the preset. The fallback uses ?? and not ||, so a stored text that was cleared
 * isn't swapped back to the preset. Removing a custom entry takes its value out of both the custom
 * and the enabled list in one change, so no enabled value is left pointing to it.
 */
function Intensifiers({ data, onChange }: StepProps<'workout'>) {
  // Three separate answers linked by the intensifier's value: the custom definitions, the values
  // switched on, and the texts by value.
  const { customIntensifiers: custom, enabledIntensifiers: enabled, intensifierInstructions: texts } = data

  // The result tells CustomIntensifierEntry whether to close. It must be known at once, so the
  // call can't be made to wait for a save.
  function add(name: string): boolean {
    // The existing custom entries are passed along with the name and a fresh id, so the helper can
    // judge the name against them.
    const added = newCustomIntensifier(name, custom, newId())
    // A refused name changes no answer, and false keeps the entry open with the text still in it.
    if (!added) return false
    const { value, label } = added
    // Both lists go up in one change, so a new intensifier is already ticked when its row first
    // appears and its text field is open right away.
    onChange({ customIntensifiers: [...custom, { value, label }], enabledIntensifiers: [...enabled, value] })
    return true
  }

  return (
    <Card className="flex flex-col gap-2 p-4">
      <h2 className="font-semibold text-heading">Intensifier Configuration</h2>
      <p className="text-muted-foreground text-xs">
        Select which intensifiers you want to use and customize their instructions.
      </p>
      <IntensifierList
        custom={custom}
        enabled={enabled}
        textOf={(value) => ({
          text: lookUp(texts, value) ?? lookUp(wizardIntensifierInstructions, value) ?? '',
          placeholder: 'Enter default instructions for this intensifier...',
        })}
        onEnabledChange={(enabledIntensifiers) => onChange({ enabledIntensifiers })}
        onTextChange={(value, text) => onChange({ intensifierInstructions: { ...texts, [value]: text } })}
        onRemove={(value) =>
          onChange({
            customIntensifiers: custom.filter((one) => one.value !== value),
            enabledIntensifiers: enabled.filter((one) => one !== value),
          })
        }
      />
      <CustomIntensifierEntry onAdd={add} />
    </Card>
  )
}
