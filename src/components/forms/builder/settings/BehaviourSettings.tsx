/*
 * The part of a question's settings that covers whether it must be answered, whether its answers
 * feed the client's progress, and where in the form it sits. Nothing is stored here: the controls
 * read the question through the settings object and write back through its methods or its edits.
 * The choice of place is built from the form's structure, and the progress part depends on the
 * form's category and the kind of question.
 */
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { NativeSelect } from '@/components/ui/NativeSelect'
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { moveDestinations } from '@/lib/forms/builder/questionSettings'
import { METRIC_QUESTION_KINDS } from '@/lib/forms/questionKinds'
import type { FormCategory } from '@/lib/forms/records'
import { type FormItemPosition, type FormStructure, locateFormItem } from '@/lib/forms/structure'
import { countsForWeek } from '@/lib/forms/weekQuestions'
import { SettingHint, SettingSwitchRow, SettingsBlock } from './SettingsParts'

/**
 * The structure serves the choice of place; the category decides whether the progress part appears
 * and how it is worded.
 */
interface BehaviourSettingsProps {
  settings: QuestionSettings
  structure: FormStructure
  formCategory: FormCategory
}

/**
 * A lead form gets no progress part. A question whose required was never set shows the switch as
 * off.
 */
export function BehaviourSettings({ settings, structure, formCategory }: BehaviourSettingsProps) {
  return (
    <SettingsBlock title="Behaviour">
      <SettingSwitchRow
        label="Required"
        description="Client cannot submit without answering"
        checked={Boolean(settings.field.required)}
        onChange={(required) => settings.change({ required })}
      />
      {formCategory !== 'lead' && <ProgressLink settings={settings} formCategory={formCategory} />}
      <MoveTo settings={settings} structure={structure} />
    </SettingsBlock>
  )
}

/**
 * Turns a place into a string that a select can hold. A place in group g1 gives "g1", even if it
 * also names a section; any other place gives its section's id, or an empty key when it has none.
 */
const containerKey = (place: FormItemPosition | undefined) =>
  place?.kind === 'group' ? place.groupId : (place?.sectionId ?? '')

/**
 * Moves the question to another section or group. With fewer than two destinations there is no
 * choice to offer, so nothing renders.
 */
function MoveTo({ settings, structure }: Pick<BehaviourSettingsProps, 'settings' | 'structure'>) {
  const destinations = moveDestinations(structure)
  if (destinations.length < 2) return null
  // Empty when the question is not found or its place has no section. The select then gets the
  // extra "Choose where" entry, so it does not appear to stand on a destination the question is
  // not in.
  const current = containerKey(locateFormItem(structure, settings.field.id))
  // Built with the same containerKey as the current value, since the select finds its entry by
  // comparing the two.
  const options = destinations.map(({ label, place }) => ({ label, value: containerKey(place) }))
  return (
    <Field label="Move to">
      {(control) => (
        <NativeSelect
          {...control}
          value={current}
          options={current ? options : [{ label: 'Choose where', value: '' }, ...options]}
          onChange={(key) => {
            // The select hands back just the key, so the full place is looked up again. A key
            // without a destination moves nothing.
            const chosen = destinations.find(({ place }) => containerKey(place) === key)
            if (chosen) settings.edits.moveItem(settings.field.id, chosen.place)
          }}
        />
      )}
    </Field>
  )
}

/** What "Show in client progress" does, by the kind of form. */
const PROGRESS_SWITCH_TEXTS: Partial<Record<FormCategory, string>> = {
  check_in:
    "Each answer becomes a point on the client's chart and a row in the table under Metrics. You can also set a goal on it.",
  intake: "The answer becomes the client's starting value under Metrics, and later check-ins continue the same line.",
  feedback: 'Compare this answer across every feedback form the client sends.',
  other: "Each answer becomes a point on the client's chart and a row in the table under Metrics.",
}

/**
 * Takes the place of the category's own text once the question is linked and countsForWeek holds
 * for it in this category.
 */
const FOR_THE_WEEK =
  'The answer counts for the whole week, in Roadmap and Progress. Under Metrics it is no value of a single day.'

/** Whether the answers become values of one of the client's metrics, and of which. */
function ProgressLink({ settings, formCategory }: Omit<BehaviourSettingsProps, 'structure'>) {
  // A question without a kind, or of a kind outside METRIC_QUESTION_KINDS, leaves early with a
  // hint and no switch. A time question that is already linked gets its own wording, since its
  // answer is kept with a metric after all.
  const { kind, isLinked, isPending, metric, definition, suggestion } = settings
  if (!kind || !METRIC_QUESTION_KINDS.includes(kind)) {
    return (
      <SettingHint>
        {kind === 'time' && isLinked
          ? 'This answer is kept with its metric as it is today, and stays in the submission.'
          : "The answer stays in the submission. Only numbers, scales, single choices and Yes / No can go to the client's progress."}
      </SettingHint>
    )
  }
  // A metric with the unit "kg" gives " (kg)", leading space included, so the hint can append it
  // directly to the name. Without a unit nothing is added.
  const unit = metric?.unit ? ` (${metric.unit})` : ''
  // The switch links or unlinks the question. A suggestion adds a choice between the metric
  // already in the library and a new one. While the link is pending the hint names the metric
  // still to be made on saving; after that it takes the metric's name, else the definition's
  // default label, else "its metric". A category without a text of its own borrows the one for
  // check-ins.
  return (
    <div className="space-y-2 rounded-control border border-border p-3">
      <SettingSwitchRow
        label="Show in client progress"
        description={
          isLinked && countsForWeek(settings.field, formCategory)
            ? FOR_THE_WEEK
            : (PROGRESS_SWITCH_TEXTS[formCategory] ?? PROGRESS_SWITCH_TEXTS.check_in)
        }
        checked={isLinked}
        onChange={(isOn) => (isOn ? settings.link() : settings.unlink())}
      />
      {suggestion && (
        <div role="status" className="space-y-2 rounded-control bg-info/11 p-3 text-dense">
          <p className="wrap-anywhere">
            Already in your library: {suggestion.name}. Use it, so this and the Daily Log share one column?
          </p>
          <div className="flex flex-wrap gap-2">
            <Button variant="outline" size="sm" onClick={() => settings.linkTo(suggestion)}>
              Use it
            </Button>
            <Button variant="outline" size="sm" onClick={settings.linkToNewMetric}>
              Create a new metric
            </Button>
          </div>
        </div>
      )}
      {isLinked && (
        <SettingHint>
          {isPending
            ? `A new metric "${settings.newName}" is made when you save.`
            : `Writes to ${metric?.name ?? definition?.defaultLabel ?? 'its metric'}${unit}.`}
        </SettingHint>
      )}
      {settings.tellsOfPastAnswers && (
        <SettingHint>Past answers that are numbers go to the client's progress too, with their dates.</SettingHint>
      )}
    </div>
  )
}
