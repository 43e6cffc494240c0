/*
 * Sums up the wizard's answers before the end, one card for each section. A static table names the
 * section and the fields to show, and the component looks each field up in the wizard's data and
 * turns it into text. Nothing can be edited here, and the step reports nothing back.
 */
import { CircleCheck } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Card } from '@/components/ui/Card'
import { formatReviewValue } from '@/lib/settings/wizard/answers'
import type { SetupWizardData } from '@/lib/settings/wizard/records'
import { WizardStepFrame } from './WizardStepFrame'

/**
 * Only a selection of the answers is listed: reminders, quiet hours and the single visibility
 * switches, for instance, have no row. `section` is checked against the wizard's record, but the
 * field names are plain strings, so a misspelled or renamed field still compiles and is looked up
 * as undefined. Titles serve as React keys, and so do field names within a card, so neither may
 * repeat there.
 */
const CARDS: { title: string; section: keyof SetupWizardData; rows: [field: string, label: string][] }[] = [
  {
    title: 'Coaching Style',
    section: 'welcome',
    rows: [
      ['coachingType', 'Coaching Style'],
      ['unitSystem', 'Units'],
    ],
  },
  {
    title: 'Workout Preferences',
    section: 'workout',
    rows: [
      ['availableMetrics', 'Workout Metrics'],
      ['primaryMetric', 'Primary Metric'],
      ['secondaryMetric', 'Secondary Metric'],
      ['showIntensifiers', 'Intensifiers'],
      ['volumeTracking', 'Volume Tracking'],
      ['volumeMode', 'Volume Mode'],
      ['postWorkoutFeedback', 'Post-Workout Feedback'],
    ],
  },
  { title: 'General Metrics', section: 'metrics', rows: [['selectedCategories', 'Metric Categories']] },
  {
    title: 'Check-ins & Communication',
    section: 'checkIns',
    rows: [
      ['frequency', 'Check-in Frequency'],
      ['weekDisplay', 'Week Display'],
      ['dailyDataSetup', 'Daily Data'],
      ['checkInFormSetup', 'Check-in Form'],
    ],
  },
  {
    title: 'Client Experience',
    section: 'clientExp',
    rows: [
      ['clientCanProgram', 'Client Self-Program'],
      ['calendarWeeks', 'Calendar Look-ahead'],
    ],
  },
]

export const ReviewStep = ({ wizardData }: { wizardData: SetupWizardData }) => (
  <WizardStepFrame title="Review Your Setup" subtitle="Here's a summary of your preferences.">
    {CARDS.map(({ title, section, rows }) => {
      // Widened to a plain record because the rows index it with strings, which the section's own
      // type would not accept.
      const answers: Record<string, unknown> = wizardData[section]
      return (
        <Card key={title} className="p-4">
          <h2 className="flex items-center gap-2 pb-1 font-semibold text-heading">
            <CircleCheck className="size-4 text-success" />
            {title}
          </h2>
          <dl>
            {rows.map(([field, label]) => {
              // The formatter gets the field name along with the value, so it can word an answer
              // by its field. The row labelled "Calendar Look-ahead", for example, reads
              // `calendarWeeks` from `clientExp` and passes both on. Empty text gives a dash in
              // place of a badge, so the row stays visible for an answer with nothing to show.
              const text = formatReviewValue(field, answers[field])
              return (
                <div key={field} className="flex min-h-9 items-center justify-between gap-4">
                  <dt className="text-dense text-muted-foreground">{label}</dt>
                  <dd className="min-w-0">
                    {text ? (
                      <Badge className="h-auto min-h-5.5 shrink whitespace-normal py-0.5 text-right capitalize">
                        {text}
                      </Badge>
                    ) : (
                      <span className="text-dense text-muted-foreground">–</span>
                    )}
                  </dd>
                </div>
              )
            })}
          </dl>
        </Card>
      )
    })}
    <p className="text-center text-muted-foreground text-sm">
      🎯 You can always change these: here, in <strong className="text-foreground">Settings</strong> or under{' '}
      <strong className="text-foreground">Forms</strong>
    </p>
  </WizardStepFrame>
)
