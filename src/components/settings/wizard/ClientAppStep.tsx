/*
 * Lets the coach choose what clients see and may do in their app. Two tables of flags produce the
 * visibility switches, and a further switch and a slider cover workout programming and the
 * calendar. The step holds no state: values come from `data` and changes go out as patches.
 */
import { Card } from '@/components/ui/Card'
import { Slider } from '@/components/ui/Slider'
import { pluralize } from '@/lib/base/text'
import { SwitchRow } from '../SettingRow'
import type { StepProps } from './SetupSteps'
import { SwitchCard } from './SwitchCard'
import { WizardStepFrame } from './WizardStepFrame'

/**
 * `as const` keeps each flag a literal type, so indexing `data.nutrition` with it is checked by
 * the compiler. A new switch needs its flag in the wizard's record as well as a row here.
 */
const NUTRITION = [
  { flag: 'showCalories', label: 'Show Calories' },
  { flag: 'showMacros', label: 'Show Macros' },
  { flag: 'showMealPlans', label: 'Show Meal Plans' },
  { flag: 'showFoodLists', label: 'Show Food Lists' },
  { flag: 'showSupplements', label: 'Show Supplements' },
] as const

/**
 * Works like the nutrition table, but its flags index `data.progress`.
 */
const PROGRESS = [
  { flag: 'showPhotos', label: 'Progress Photos' },
  { flag: 'showMeasurements', label: 'Measurements' },
  { flag: 'showWeightBf', label: 'Weight & Body Fat' },
] as const

/**
 * The visibility flags sit one level down, so a patch spreads the current group before setting one
 * flag; without the spread, the patch would hold that flag alone. Example: with calories and
 * macros both true, switching macros off sends a nutrition object where calories is still true and
 * macros is false. The slider keeps the look-ahead between 1 and 8 whole weeks, and the captions
 * below it repeat those limits by hand, so change them together.
 */
export const ClientAppStep = ({ data, onChange }: StepProps<'clientExp'>) => (
  <WizardStepFrame title="Client App Experience" subtitle="Control what your clients see and can do in their app.">
    <Card className="flex flex-col gap-1 p-4">
      <h2 className="font-semibold text-heading">Nutrition Visibility</h2>
      {NUTRITION.map(({ flag, label }) => (
        <SwitchRow
          key={flag}
          label={label}
          checked={data.nutrition[flag]}
          onChange={(shown) => onChange({ nutrition: { ...data.nutrition, [flag]: shown } })}
        />
      ))}
    </Card>
    <Card className="flex flex-col gap-1 p-4">
      <h2 className="font-semibold text-heading">Progress Tracking Visibility</h2>
      {PROGRESS.map(({ flag, label }) => (
        <SwitchRow
          key={flag}
          label={label}
          checked={data.progress[flag]}
          onChange={(shown) => onChange({ progress: { ...data.progress, [flag]: shown } })}
        />
      ))}
    </Card>
    <SwitchCard
      label="Client Can Program Own Workouts"
      hint="Allow clients to create and edit their own training"
      checked={data.clientCanProgram}
      onChange={(clientCanProgram) => onChange({ clientCanProgram })}
    />
    <section aria-label="Calendar Look-ahead" className="flex flex-col gap-1">
      <h2 className="font-medium text-sm">
        Calendar Look-ahead:{' '}
        <span className="text-primary dark:text-foreground">{pluralize(data.calendarWeeks, 'week')}</span>
      </h2>
      <Slider
        aria-label="Calendar Look-ahead in weeks"
        min={1}
        max={8}
        step={1}
        value={data.calendarWeeks}
        onChange={(calendarWeeks) => onChange({ calendarWeeks })}
      />
      <div className="flex justify-between text-muted-foreground text-xs">
        <span>1 week</span>
        <span>8 weeks</span>
      </div>
    </section>
  </WizardStepFrame>
)
