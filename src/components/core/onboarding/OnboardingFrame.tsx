/*
 * Draws the still parts of the onboarding page: a narrow column, a card, the brand heading and a
 * closing message. They keep no state; what they show follows from their props and, in the
 * message, from translated texts. The message brings its own card, the same one that the wizard
 * puts around its stepper and form.
 */
import { Check, Link2Off } from 'lucide-react'
import type { ReactNode } from 'react'
import { useI18n } from '@/hooks/core/useI18n'
import { cn } from '@/lib/base/classes'
import type { OnboardingInfo } from '@/lib/core/onboarding/draft'

/** The whole window, with what the client sees in one narrow column. Above a form it stays in place from step to step. */
export function OnboardingFrame({ children }: { children: ReactNode }) {
  // The styles themselves ask whether a form is inside, so no prop has to say it. Without one the
  // column is centred; with one it starts a tenth of the window down, but never less than 2rem. In
  // a window 800px high that is 80px.
  return (
    <main className="flex min-h-dvh flex-col items-center justify-center px-4 pt-[max(2rem,var(--safe-top))] has-[form]:justify-start has-[form]:pt-[max(2rem,var(--safe-top),10dvh)] pb-[max(2rem,var(--safe-bottom))]">
      <div className="w-full max-w-[480px]">{children}</div>
    </main>
  )
}

export const OnboardingCard = ({ children }: { children: ReactNode }) => (
  <div className="rounded-panel border border-border bg-card p-6 shadow-hairline phone:p-5">{children}</div>
)

/** Whose client this is. */
export function OnboardingBrandHeader({ brand }: { brand: OnboardingInfo['brand'] }) {
  // Without a logo the first letter stands in, so "acme" gives "A". The letter is hidden from
  // screen readers because the heading below says the whole name.
  return (
    <header className="mb-6 flex flex-col items-center gap-3 text-center">
      {brand.logo_url ? (
        <img src={brand.logo_url} alt={brand.name} className="h-14 max-w-56 object-contain" />
      ) : (
        <span
          aria-hidden
          className="grid size-12 place-items-center rounded-panel bg-primary font-semibold text-primary-foreground text-xl"
        >
          {brand.name.charAt(0).toUpperCase()}
        </span>
      )}
      <h1 className="font-semibold text-title">{brand.name}</h1>
    </header>
  )
}

/** What stands in place of the form when there is nothing to fill in, or no longer. */
export function OnboardingMessage({ state }: { state: 'invalid' | 'expired' | 'completed' | 'thankYou' }) {
  // The state is part of the text keys: 'expired' reads onboard.expiredTitle and
  // onboard.expiredBody. A new state needs both texts.
  const { t } = useI18n()
  const isGood = state === 'completed' || state === 'thankYou'
  const Icon = isGood ? Check : Link2Off
  return (
    <OnboardingCard>
      <div role="status" className="flex flex-col items-center py-4 text-center">
        <span
          className={cn(
            'mb-4 grid size-14 place-items-center rounded-full',
            isGood ? 'bg-primary/10 text-primary' : 'bg-muted text-muted-foreground',
          )}
        >
          <Icon className="size-6" aria-hidden />
        </span>
        <h2 className="font-semibold text-lg">{t(`onboard.${state}Title`)}</h2>
        <p className="mt-1 max-w-80 text-balance text-muted-foreground">{t(`onboard.${state}Body`)}</p>
      </div>
    </OnboardingCard>
  )
}
