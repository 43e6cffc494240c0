/*
 * Takes the client through the onboarding form and submits the answers. The step and the draft
 * live here in one persisted state; the step components only show the draft and report changes,
 * which are merged into it. Each submit of the form either moves to the next step or, on the last
 * one, sends the draft. A success or a dead link drops the stored answers and hands over to the
 * parent, while other failures leave them for another try.
 */
import { useMutation } from '@tanstack/react-query'
import { ArrowLeft, ArrowRight, Check } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { useI18n } from '@/hooks/core/useI18n'
import { usePersistedState } from '@/hooks/usePersistedState'
import { store } from '@/lib/core/browserStorage'
import { submitOnboarding } from '@/lib/core/onboarding/api'
import {
  isStepComplete,
  newDraft,
  ONBOARDING_STEP_COUNT,
  type OnboardingDraft,
  type OnboardingInfo,
  rangeErrors,
  submissionOf,
} from '@/lib/core/onboarding/draft'
import { onboardingEndOf } from '@/lib/core/onboarding/end'
import { OnboardingAvatarPicker } from './OnboardingAvatarPicker'
import { OnboardingCard } from './OnboardingFrame'
import { OnboardingStepper } from './OnboardingStepper'
import { ActivityStep, PreferencesStep, ProfileStep } from './steps'

interface OnboardingWizardProps {
  /**
   * Also part of the storage key, so answers typed under one link do not turn up under another.
   */
  token: string
  info: OnboardingInfo
  onDone: () => void
  /** The link stopped working while the client was typing. */
  onEnded: (end: 'expired' | 'completed') => void
}

/** Three steps, sent together at the end. */
export function OnboardingWizard({ token, info, onDone, onEnded }: OnboardingWizardProps) {
  const { t } = useI18n()
  // A phone may drop the page while the client looks something up. On a shared one the answers go with the tab.
  const key = `onboarding:${token}`
  // The step and the draft are kept under one key, so they come back together.
  const [{ step, draft }, setAnswers] = usePersistedState(key, { step: 0, draft: newDraft(info) }, 'sessionStorage')
  // Works from the latest state, so a change to the draft made just before is not lost.
  const setStep = (step: number) => setAnswers((last) => ({ ...last, step }))
  /** The draft when a field was last left: a number is not called wrong while its first digits are typed. */
  const [checkedDraft, setCheckedDraft] = useState(draft)
  // Not part of the draft: the picker reports a new picture here, and submissionOf is given the
  // draft alone.
  const [avatarUrl, setAvatarUrl] = useState(info.avatar_url ?? null)
  const submit = useMutation({
    mutationFn: () => submitOnboarding(token, submissionOf(draft)),
    meta: { unreported: 'The page shows it above its buttons' },
    onSuccess: () => {
      store(key, null, 'sessionStorage')
      onDone()
    },
    // An error that is no known end of the link only shows the message above the buttons.
    onError: (error) => {
      const end = onboardingEndOf(error)
      // What was typed outlasts a suspension.
      if (!end || end === 'suspended') return
      store(key, null, 'sessionStorage')
      onEnded(end)
    },
  })
  const isLastStep = step === ONBOARDING_STEP_COUNT - 1
  const canGoOn = isStepComplete(step, draft) && !submit.isPending
  const today = new Date().toISOString().slice(0, 10)
  const errors = Object.entries(rangeErrors(draft, today))
  const checkedErrors = rangeErrors(checkedDraft, today)
  // A message needs the field to be wrong both now and when a field was last left. It goes as soon
  // as the value is mended, and a new mistake waits until the field is left.
  const shownErrors = Object.fromEntries(errors.filter(([field]) => field in checkedErrors))

  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    // Comes before the check below, because Enter submits without leaving the field and the
    // messages would otherwise stay hidden.
    setCheckedDraft(draft)
    // Range errors hold the client back on step 1 only, the step that has those fields and shows
    // their messages.
    if (!canGoOn || (step === 1 && errors.length > 0)) return
    if (isLastStep) submit.mutate()
    else setStep(step + 1)
  }
  const change = (changes: Partial<OnboardingDraft>) =>
    setAnswers((last) => ({ ...last, draft: { ...last.draft, ...changes } }))
  const stepProps = { draft, onChange: change }

  // React's onBlur bubbles, so one handler on the form hears every field being left. The form is
  // inert while it is being sent, so the draft can't change under the request.
  return (
    <OnboardingCard>
      <OnboardingStepper step={step} />
      <form
        inert={submit.isPending}
        noValidate
        onSubmit={handleSubmit}
        onBlur={() => setCheckedDraft(draft)}
        className="grid grid-cols-1 gap-4"
      >
        {step === 0 && (
          <ProfileStep {...stepProps}>
            <OnboardingAvatarPicker
              token={token}
              url={avatarUrl}
              firstName={draft.firstName}
              lastName={draft.lastName}
              onChange={setAvatarUrl}
            />
          </ProfileStep>
        )}
        {step === 1 && <PreferencesStep {...stepProps} today={today} errors={shownErrors} />}
        {step === 2 && <ActivityStep {...stepProps} />}

        {submit.isError && (
          <p role="alert" className="text-dense text-destructive">
            {t('onboard.submitError')}
          </p>
        )}
        <div className="mt-2 flex justify-between">
          {step > 0 && (
            <Button variant="ghost" disabled={submit.isPending} onClick={() => setStep(step - 1)}>
              <ArrowLeft /> {t('onboard.back')}
            </Button>
          )}
          <Button type="submit" className="ml-auto" disabled={!canGoOn} busy={submit.isPending}>
            {isLastStep && <Check />}
            {t(isLastStep ? 'onboard.finish' : 'onboard.continue')}
            {!isLastStep && <ArrowRight />}
          </Button>
        </div>
      </form>
    </OnboardingCard>
  )
}
