import type { ReactNode } from 'react'
import { Input } from '@/components/ui/Input'
import { useI18n } from '@/hooks/core/useI18n'
import type { ActivityLevel, OnboardingDraft } from '@/lib/core/onboarding/draft'
import { OnboardingField, OnboardingFieldGroup, SegmentedChoice, UnitInput } from './OnboardingField'
import { TimeZoneSelect } from './TimeZoneSelect'

export interface StepProps {
  draft: OnboardingDraft
  onChange: (changes: Partial<OnboardingDraft>) => void
}

const StepHeading = ({ children }: { children: ReactNode }) => (
  <h2 className="font-semibold text-base leading-6">{children}</h2>
)

export function ProfileStep({ draft, onChange, children }: StepProps & { children: ReactNode }) {
  const { t } = useI18n()
  return (
    <>
      <StepHeading>{t('onboard.fillProfile')}</StepHeading>
      {children}
      <div className="grid grid-cols-2 gap-3">
        <OnboardingField label={t('onboard.firstName')} required>
          <Input
            autoFocus
            autoComplete="given-name"
            value={draft.firstName}
            onChange={(event) => onChange({ firstName: event.target.value })}
          />
        </OnboardingField>
        <OnboardingField label={t('onboard.lastName')} required>
          <Input
            autoComplete="family-name"
            value={draft.lastName}
            onChange={(event) => onChange({ lastName: event.target.value })}
          />
        </OnboardingField>
      </div>
      <OnboardingField label={t('onboard.timezone')} required>
        <TimeZoneSelect value={draft.timezone} onChange={(timezone) => onChange({ timezone })} />
      </OnboardingField>
      <OnboardingField label={t('onboard.phone')}>
        <Input
          type="tel"
          autoComplete="tel"
          value={draft.phone}
          onChange={(event) => onChange({ phone: event.target.value })}
        />
      </OnboardingField>
    </>
  )
}

export function PreferencesStep({ draft, onChange }: StepProps) {
  const { t } = useI18n()
  const isImperial = draft.unitSystem === 'imperial'
  return (
    <>
      <StepHeading>{t('onboard.checkPreferences')}</StepHeading>
      <OnboardingFieldGroup label={t('onboard.sex')} required>
        <SegmentedChoice
          label={t('onboard.sex')}
          value={draft.gender}
          options={(['male', 'female', 'other'] as const).map((value) => ({ value, label: t(`onboard.${value}`) }))}
          onChange={(gender) => onChange({ gender })}
        />
      </OnboardingFieldGroup>
      <OnboardingFieldGroup label={t('onboard.units')} required>
        <SegmentedChoice
          label={t('onboard.units')}
          value={draft.unitSystem}
          options={[
            { value: 'metric', label: 'kg / cm' },
            { value: 'imperial', label: 'lbs / ft-in' },
          ]}
          onChange={(unitSystem) => onChange({ unitSystem })}
        />
      </OnboardingFieldGroup>
      <OnboardingField label={t('onboard.birthDate')} required>
        <Input
          type="date"
          autoComplete="bday"
          max={new Date().toISOString().slice(0, 10)}
          value={draft.dateOfBirth}
          onChange={(event) => onChange({ dateOfBirth: event.target.value })}
        />
      </OnboardingField>
      <div className="grid grid-cols-2 gap-3">
        {isImperial ? (
          <OnboardingFieldGroup label={t('onboard.height')} required>
            <div className="flex gap-2">
              <UnitInput
                unit="ft"
                range={[1, 8]}
                label={`${t('onboard.height')} (ft)`}
                value={draft.heightFeet}
                onChange={(heightFeet) => onChange({ heightFeet })}
              />
              <UnitInput
                unit="in"
                range={[0, 11]}
                label={`${t('onboard.height')} (in)`}
                value={draft.heightInches}
                onChange={(heightInches) => onChange({ heightInches })}
              />
            </div>
          </OnboardingFieldGroup>
        ) : (
          <OnboardingField label={t('onboard.height')} required>
            <UnitInput
              unit="cm"
              range={[50, 280]}
              value={draft.heightCm}
              onChange={(heightCm) => onChange({ heightCm })}
            />
          </OnboardingField>
        )}
        <OnboardingField label={t('onboard.currentWeight')} required>
          <UnitInput
            unit={isImperial ? 'lbs' : 'kg'}
            range={isImperial ? [44, 880] : [20, 400]}
            value={draft.weight}
            onChange={(weight) => onChange({ weight })}
          />
        </OnboardingField>
      </div>
    </>
  )
}

const ACTIVITY_LEVELS: { value: ActivityLevel; key: string }[] = [
  { value: 'sedentary', key: 'onboard.sedentary' },
  { value: 'lightly_active', key: 'onboard.lightlyActive' },
  { value: 'moderately_active', key: 'onboard.moderatelyActive' },
  { value: 'very_active', key: 'onboard.veryActive' },
]

export function ActivityStep({ draft, onChange }: StepProps) {
  const { t } = useI18n()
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
