/*
 * Shows how far the client has come, as numbered circles with names and a bar below them. Both are
 * worked out from `step` alone on each render, so the parent that holds the step is the only one
 * to change it.
 */
import { Check } from 'lucide-react'
import { useI18n } from '@/hooks/core/useI18n'
import { cn } from '@/lib/base/classes'
import { ONBOARDING_STEP_COUNT } from '@/lib/core/onboarding/draft'

/**
 * The order is that of the steps, since a label's index is compared with `step`. The circles come
 * from this list but the bar divides by ONBOARDING_STEP_COUNT, so the two have to agree in length.
 */
const LABELS = ['onboard.stepProfile', 'onboard.stepPreferences', 'onboard.stepActivity']

/** `step` counts from 0. */
export function OnboardingStepper({ step }: { step: number }) {
  const { t } = useI18n()
  // At step 1 the first circle has a check mark, the second a filled 2 and the third a muted 3.
  // With a count of 3 the bar is (1 + 1) / 3, about 67% wide; on the last step it is already full.
  return (
    <div className="mb-6">
      <ol className="flex justify-between gap-2 phone:gap-0">
        {LABELS.map((label, at) => (
          <li
            key={label}
            aria-current={at === step ? 'step' : undefined}
            className={cn(
              // On a phone the Greek names have room only below their numbers.
              'flex min-w-0 items-center gap-2 text-dense phone:flex-1 phone:flex-col phone:gap-1 phone:text-caption',
              at === step ? 'font-medium' : 'text-muted-foreground',
            )}
          >
            <span
              className={cn(
                'grid size-6 shrink-0 place-items-center rounded-full font-semibold text-xs tabular-nums',
                at < step && 'bg-primary/10 text-primary',
                at === step && 'bg-primary text-primary-foreground',
                at > step && 'bg-muted text-muted-foreground',
              )}
            >
              {at < step ? <Check className="size-3.5" aria-hidden /> : at + 1}
            </span>
            <span className="truncate">{t(label)}</span>
          </li>
        ))}
      </ol>
      <div className="mt-4 h-1 overflow-hidden rounded-full bg-muted">
        <div
          className="h-full rounded-full bg-primary transition-[width] duration-500"
          style={{ width: `${((step + 1) / ONBOARDING_STEP_COUNT) * 100}%` }}
        />
      </div>
    </div>
  )
}
