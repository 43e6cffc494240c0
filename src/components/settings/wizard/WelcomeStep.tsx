/*
 * Asks for the coaching type and the unit system, each as a set of cards with one chosen value.
 * Nothing is held here: the chosen values come in through data, and a click sends just the changed
 * key up to the wizard, which merges it into the welcome section.
 */
import { Dumbbell, HeartHandshake, Layers, Utensils } from 'lucide-react'
import type { CoachingType, SetupWizardData } from '@/lib/settings/wizard/records'
import { type CardChoice, ChoiceCards } from './ChoiceCards'
import type { StepProps } from './SetupSteps'
import { WizardStepFrame } from './WizardStepFrame'

/**
 * The type argument limits each value to a CoachingType, so a misspelt one fails to compile.
 */
const COACHING_TYPES: CardChoice<CoachingType>[] = [
  {
    value: 'training',
    label: 'Training Only',
    description: 'Workout programming & progression tracking',
    icon: <Dumbbell />,
  },
  {
    value: 'nutrition',
    label: 'Nutrition Only',
    description: 'Meal plans, macros & dietary guidance',
    icon: <Utensils />,
  },
  {
    value: 'training_nutrition',
    label: 'Training + Nutrition',
    description: 'Combined workout & nutrition coaching',
    icon: <Layers />,
  },
  {
    value: 'full',
    label: 'Full Coaching',
    description: 'Training, nutrition, lifestyle & accountability',
    icon: <HeartHandshake />,
  },
]

/**
 * The value type is taken from the welcome section itself, so the cards and the stored answer
 * can't drift apart.
 */
const UNIT_SYSTEMS: CardChoice<SetupWizardData['welcome']['unitSystem']>[] = [
  { value: 'metric', label: 'Metric', description: 'kg, cm' },
  { value: 'imperial', label: 'Imperial', description: 'lbs, in' },
]

/**
 * Each onChange passes a single key; the other answer is kept by the wizard's merge.
 */
export const WelcomeStep = ({ data, onChange }: StepProps<'welcome'>) => (
  <WizardStepFrame
    title="Welcome! Let's set up your coaching platform"
    subtitle="Tell us about your coaching style. Whatever you choose, every part of the workspace stays open."
  >
    <ChoiceCards
      title="What type of coaching do you offer?"
      value={data.coachingType}
      options={COACHING_TYPES}
      onChange={(coachingType) => onChange({ coachingType })}
    />
    <ChoiceCards
      title="Unit System"
      value={data.unitSystem}
      options={UNIT_SYSTEMS}
      onChange={(unitSystem) => onChange({ unitSystem })}
    />
  </WizardStepFrame>
)
