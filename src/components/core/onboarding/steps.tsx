/*
 * Holds the fields of the three onboarding steps. Each step is controlled: it shows the draft it
 * is given and answers an edit with just the fields that changed, so nothing is lost when the
 * wizard swaps one step for another. Field passes its control props to a render function, which
 * spreads them on the input so that label and error belong to it. An asterisk in a label marks
 * what has to be filled in; the phone number has none.
 */
import type { ReactNode } from 'react'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import { useI18n } from '@/hooks/core/useI18n'
import type { ActivityLevel, OnboardingDraft, RangeErrors } from '@/lib/core/onboarding/draft'
import { UnitInput } from './controls'
import { TimeZoneSelect } from './TimeZoneSelect'

/**
 * What the steps have in common. The wizard makes one such object and spreads it into whichever
 * step is on show.
 */
export interface StepProps {
  draft: OnboardingDraft
  /**
   * Takes only the fields that changed. The wizard merges them over the latest draft, so a step
   * must not send back a whole draft of its own, which could undo a newer change.
   */
  onChange: (changes: Partial<OnboardingDraft>) => void
}

const StepHeading = ({ children }: { children: ReactNode }) => (
  <h2 className="font-semibold text-base leading-6">{children}</h2>
)

/**
 * The children stand between the heading and the names. The wizard puts the avatar picker there,
 * which needs the token and a state that is not in the draft, so this step need not know about
 * either.
 */
export function ProfileStep({ draft, onChange, children }: StepProps & { children: ReactNode }) {
  const { t } = useI18n()
  // The autoComplete values are the standard names by which a browser offers the client's own
  // first name, last name and phone number.
  return (
    <>
      <StepHeading>{t('onboard.fillProfile')}</StepHeading>
      {children}
      <div className="grid grid-cols-2 gap-3">
        <Field label={`${t('onboard.firstName')} *`}>
          {(control) => (
            <Input
              {...control}
              autoFocus
              autoComplete="given-name"
              value={draft.firstName}
              onChange={(event) => onChange({ firstName: event.target.value })}
            />
          )}
        </Field>
        <Field label={`${t('onboard.lastName')} *`}>
          {(control) => (
            <Input
              {...control}
              autoComplete="family-name"
              value={draft.lastName}
              onChange={(event) => onChange({ lastName: event.target.value })}
            />
          )}
        </Field>
      </div>
      <Field label={`${t('onboard.timezone')} *`}>
        {(control) => (
          <TimeZoneSelect {...control} value={draft.timezone} onChange={(timezone) => onChange({ timezone })} />
        )}
      </Field>
      <Field label={t('onboard.phone')}>
        {(control) => (
          <Input
            {...control}
            type="tel"
            autoComplete="tel"
            value={draft.phone}
            onChange={(event) => onChange({ phone: event.target.value })}
          />
        )}
      </Field>
    </>
  )
}

/**
 * `errors` holds the messages to show now, already filtered by the wizard, and not all that is
 * wrong with the draft. A field without an entry gets undefined and shows no message.
 */
export function PreferencesStep({
  draft,
  onChange,
  today,
  errors,
}: StepProps & { today: string; errors: RangeErrors }) {
  const { t } = useI18n()
  // Decides which height fields are on show. Centimetres, feet and inches each have their own
  // place in the draft, so a height typed in one system is still there after switching to the
  // other and back.
  const isImperial = draft.unitSystem === 'imperial'
  // Feet and inches share one Field, and with it one label and one height message. The control's
  // id may stand on the page only once, so the feet input keeps it and the inches input clears it;
  // each has its own aria-label to tell them apart. `max` only limits the date picker, as the
  // wizard's form is noValidate; a date that was typed depends on the wizard's range check, which
  // is given the same day.
  return (
    <>
      <StepHeading>{t('onboard.checkPreferences')}</StepHeading>
      <Field label={`${t('onboard.sex')} *`}>
        {(control) => (
          <SegmentedChoice
            {...control}
            aria-label={t('onboard.sex')}
            value={draft.gender}
            options={(['male', 'female', 'other'] as const).map((value) => ({ value, label: t(`onboard.${value}`) }))}
            onChange={(gender) => onChange({ gender })}
          />
        )}
      </Field>
      <Field label={`${t('onboard.units')} *`}>
        {(control) => (
          <SegmentedChoice
            {...control}
            aria-label={t('onboard.units')}
            value={draft.unitSystem}
            options={[
              { value: 'metric', label: 'kg / cm' },
              { value: 'imperial', label: 'lbs / ft-in' },
            ]}
            onChange={(unitSystem) => onChange({ unitSystem })}
          />
        )}
      </Field>
      <Field label={`${t('onboard.birthDate')} *`} error={errors.dateOfBirth && t(errors.dateOfBirth)}>
        {(control) => (
          <Input
            {...control}
            type="date"
            autoComplete="bday"
            max={today}
            value={draft.dateOfBirth}
            onChange={(event) => onChange({ dateOfBirth: event.target.value })}
          />
        )}
      </Field>
      <div className="grid grid-cols-2 gap-3">
        <Field label={`${t('onboard.height')} *`} error={errors.height && t(errors.height)}>
          {(control) =>
            isImperial ? (
              <div className="flex gap-2">
                <UnitInput
                  {...control}
                  unit="ft"
                  aria-label={`${t('onboard.height')} (ft)`}
                  value={draft.heightFeet}
                  onChange={(heightFeet) => onChange({ heightFeet })}
                />
                <UnitInput
                  {...control}
                  id={undefined}
                  unit="in"
                  aria-label={`${t('onboard.height')} (in)`}
                  value={draft.heightInches}
                  onChange={(heightInches) => onChange({ heightInches })}
                />
              </div>
            ) : (
              <UnitInput
                {...control}
                unit="cm"
                value={draft.heightCm}
                onChange={(heightCm) => onChange({ heightCm })}
              />
            )
          }
        </Field>
        <Field label={`${t('onboard.currentWeight')} *`} error={errors.weight && t(errors.weight)}>
          {(control) => (
            <UnitInput
              {...control}
              unit={isImperial ? 'lbs' : 'kg'}
              value={draft.weight}
              onChange={(weight) => onChange({ weight })}
            />
          )}
        </Field>
      </div>
    </>
  )
}

/**
 * `value` is what goes into the draft, `key` is where the texts are found. The description has the
 * same key with Desc at its end: 'onboard.veryActive' goes with 'onboard.veryActiveDesc'. A new
 * level needs both texts, and its place here is its place on the page.
 */
const ACTIVITY_LEVELS: { value: ActivityLevel; key: string }[] = [
  { value: 'sedentary', key: 'onboard.sedentary' },
  { value: 'lightly_active', key: 'onboard.lightlyActive' },
  { value: 'moderately_active', key: 'onboard.moderatelyActive' },
  { value: 'very_active', key: 'onboard.veryActive' },
]

export function ActivityStep({ draft, onChange }: StepProps) {
  const { t } = useI18n()
  // The real radio inputs are hidden from sight only, so arrow keys and screen readers work as
  // usual, and the shared name makes them one group. The label around each makes the whole row
  // clickable. The drawn circle has to come after its input as a sibling, since the peer styles
  // look back at it. If the draft has no level yet, no row is checked.
  return (
    <>
      <StepHeading>{t('onboard.howActive')}</StepHeading>
      <div role="radiogroup" aria-label={t('onboard.howActive')} className="grid gap-2">
        {ACTIVITY_LEVELS.map(({ value, key }) => (
          <label
            key={value}
            className="flex min-h-16 cursor-pointer items-center gap-3 rounded-card border border-border px-4 py-3 transition-colors hover:bg-accent/40 has-checked:border-primary has-checked:bg-primary/5 has-focus-visible:outline-2 has-focus-visible:outline-ring"
          >
            <input
              type="radio"
              name="activity"
              className="peer sr-only"
              checked={draft.activityLevel === value}
              onChange={() => onChange({ activityLevel: value })}
            />
            <span className="size-4.5 shrink-0 rounded-full border-2 border-input transition-[border] peer-checked:border-[5px] peer-checked:border-primary" />
            <span>
              <span className="block font-medium">{t(key)}</span>
              <span className="block text-dense text-muted-foreground leading-5">{t(`${key}Desc`)}</span>
            </span>
          </label>
        ))}
      </div>
    </>
  )
}
