/*
 * Edits which nutrition and progress data clients see by default, along with the carbohydrate
 * display and the on-target range. The visibility switches are driven by two tables of flags and
 * drawn by one generic component, which hands back a complete visibility object for updateField to
 * store. The on-target range passes through a step that replaces an empty entry and limits the
 * rest before it is stored.
 */
import { Field } from '@/components/ui/Field'
import { NumberField } from '@/components/ui/NumberField'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import {
  DEFAULT_CLIENT_SETTINGS,
  type NutritionVisibility,
  type OrgSettings,
  type ProgressVisibility,
} from '@/lib/settings/orgSettings'
import { SettingChoice } from '../SettingChoice'
import { SwitchRow } from '../SettingRow'
import { GREY_TEXT } from '../workflow/WorkoutBuilderDefaults'

/**
 * The stored value is the short code, kept as a literal type by as const. The explanation of the
 * two bases is in the note beside the choice.
 */
const CARB_DISPLAYS = [
  { value: 'us', label: 'Total carbohydrate (US)' },
  { value: 'eu', label: 'Available carbohydrate (EU)' },
] as const

const DEFAULTS_NOTE =
  'These are the defaults for all clients. You can override per client in their individual settings.'

/**
 * Adding a switch takes one more entry here, provided the flag is a key of NutritionVisibility:
 * the type rejects a misspelt one. The order of the entries is the order on screen.
 */
const NUTRITION_FLAGS: Flag<NutritionVisibility>[] = [
  { flag: 'showCalories', label: 'Show Calories', hint: 'Clients can see calorie values and targets' },
  { flag: 'showMacros', label: 'Show Macros', hint: 'Clients can see macro breakdowns (protein, carbs, fats)' },
  { flag: 'showMealPlan', label: 'Show Meal Plans', hint: 'Clients can see structured meal plans' },
  { flag: 'showFoodLists', label: 'Show Food Lists', hint: 'Clients can see food recommendation lists' },
  { flag: 'showMacroGoals', label: 'Show Macro Goals', hint: 'Clients can see macro/calorie goal targets' },
  { flag: 'showSupplements', label: 'Show Supplements', hint: 'Clients can see supplement plans' },
]

/**
 * Same shape as the nutrition table, but checked against the keys of ProgressVisibility, so a flag
 * can't end up in the wrong table unnoticed.
 */
const PROGRESS_FLAGS: Flag<ProgressVisibility>[] = [
  { flag: 'showProgressPhotos', label: 'Allow Progress Photos', hint: 'Clients can submit and view progress photos' },
  {
    flag: 'showBodyMeasurements',
    label: 'Allow Body Measurements',
    hint: 'Clients can log and view body measurements',
  },
  {
    flag: 'showWeightFatLogging',
    label: 'Allow Weight / Body Fat Logging',
    hint: 'Clients can log and view weight and body fat data',
  },
]

/**
 * The carbohydrate basis and the range are settings of their own, while the six switches share one
 * object, defaultNutritionVisibility, and are saved as a whole.
 */
export const NutritionDefaults = ({ settings, updateField }: OrgSettingsEditing) => (
  <>
    <SettingChoice
      label="Carbohydrate Display"
      note="Total (US) counts fibre inside the carb number, the way American labels print it. Available (EU) leaves fibre out, the way Ciqual, CoFID and EU labels do. Applies to foods, meal and recipe builders, and macro targets. Display only: the stored values never change and switching back and forth is lossless. Numbers a client self-reports in their daily log are shown exactly as they typed them either way."
      value={settings.carbDisplayBasis}
      options={CARB_DISPLAYS}
      onChange={(basis) => updateField('carbDisplayBasis', basis)}
    />
    <ToleranceField
      value={settings.nutritionDeviationThreshold}
      onChange={(percent) => updateField('nutritionDeviationThreshold', percent)}
    />
    <section aria-label="Client Visibility" className="flex flex-col gap-2">
      <h4 className="font-semibold text-heading">Client Visibility</h4>
      <Flags
        flags={NUTRITION_FLAGS}
        value={settings.defaultNutritionVisibility}
        onChange={(flags) => updateField('defaultNutritionVisibility', flags)}
      />
    </section>
  </>
)

/**
 * Needs nothing beyond the switches, since Flags brings its own introductory note.
 */
export const ProgressDefaults = ({ settings, updateField }: OrgSettingsEditing) => (
  <Flags
    flags={PROGRESS_FLAGS}
    value={settings.defaultProgressTrackingVisibility}
    onChange={(flags) => updateField('defaultProgressTrackingVisibility', flags)}
  />
)

type ToleranceProps = {
  /**
   * Taken from OrgSettings so that the field follows the type of the setting.
   */
  value: OrgSettings['nutritionDeviationThreshold']
  /**
   * Receives a plain number, not null, because handleChange has already settled an empty field.
   */
  onChange: (percent: number) => void
}

/** Never without a value: an emptied field, or a 0, is the usual tolerance again. */
function ToleranceField({ value, onChange }: ToleranceProps) {
  // The fallback is applied first and the limits after it, so even the default ends up between 1
  // and 50. An entry of 75 becomes 50 and -3 becomes 1, while null and 0 are falsy and take the
  // default; without that step a 0 would become 1. The same limits are given to the field as aria
  // values, so change them together.
  const handleChange = (percent: number | null) =>
    onChange(Math.min(50, Math.max(1, percent || DEFAULT_CLIENT_SETTINGS.nutritionDeviationThreshold)))
  return (
    <Field
      label="Default on-target range for new nutrition goals (±%)"
      note="Where the slider starts in the nutrition goal dialog. Goals without their own range are judged by this one: a day inside it counts as on target."
    >
      {(control) => (
        <NumberField
          {...control}
          value={value}
          aria-valuemin={1}
          aria-valuemax={50}
          onChange={handleChange}
          className="w-24"
        />
      )}
    </Field>
  )
}

/**
 * Ties a switch's texts to one key of the visibility object it belongs to.
 */
interface Flag<Visibility> {
  flag: keyof Visibility
  label: string
  hint: string
}

interface FlagsProps<Visibility> {
  flags: Flag<Visibility>[]
  value: Visibility
  /**
   * Gets the whole object, not just the flag that changed, so the caller can store it as it is.
   */
  onChange: (value: Visibility) => void
}

/**
 * The type parameter keeps the table and the value in step: nutrition flags can't be combined with
 * a progress object. A change copies the object and replaces one key, so turning off showMacros in
 * { showCalories: true, showMacros: true } gives { showCalories: true, showMacros: false }. A flag
 * that is missing from the value shows as off through Boolean.
 */
const Flags = <Visibility extends NutritionVisibility | ProgressVisibility>(props: FlagsProps<Visibility>) => (
  <>
    <p className={GREY_TEXT}>{DEFAULTS_NOTE}</p>
    {props.flags.map(({ flag, label, hint }) => (
      <SwitchRow
        key={String(flag)}
        label={label}
        hint={hint}
        checked={Boolean(props.value[flag])}
        onChange={(shown) => props.onChange({ ...props.value, [flag]: shown })}
      />
    ))}
  </>
)
