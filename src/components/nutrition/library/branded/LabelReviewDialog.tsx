/*
 * Puts two readings of one product's nutrition values side by side and lets the user save one of
 * them or neither. The dialog is open as long as `check` carries a review, and both cards are
 * filled from that review. A choice goes up through `onPick`, and the caller reports the saving
 * back through `picking`. Until that is null again, the choices and all ways of closing are
 * blocked.
 */
import { Check, ExternalLink } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '@/components/ui/Dialog'
import { useLastGiven } from '@/hooks/useLastGiven'
import { cn } from '@/lib/base/classes'
import { siteOf, webLink } from '@/lib/base/links'
import { toTenth } from '@/lib/base/numbers'
import { type BrandedVerification, isCompleteLabel, type LabelBasis, type LabelValues } from '@/lib/foods/branded'

interface LabelReviewDialogProps {
  /**
   * It is the review in it that opens the dialog: a check without one leaves it closed, just as
   * null does.
   */
  check: BrandedVerification | null
  /** The choice that is being saved. */
  picking: 'ai' | 'off' | null
  /**
   * 'ai' stands for the left card, the label check, and 'off' for Open Food Facts.
   */
  onPick: (choice: 'ai' | 'off') => void
  onClose: () => void
}

/** Two sets of values for one product, of which the coach saves one or none. */
export function LabelReviewDialog({ check, picking, onPick, onClose }: LabelReviewDialogProps) {
  // The last review is kept when `check` becomes null, so the cards still have their contents
  // while the dialog closes. Whether it is open is read from `check` itself.
  const review = useLastGiven(check?.review)
  const isSaving = picking !== null
  // What both cards have in common. While 'ai' is being saved, its button alone is busy but both
  // are disabled, so a second choice can't be made. The basis falls back to 100g as long as there
  // has been no review.
  const shared = (choice: 'ai' | 'off') => ({
    basis: review?.basis ?? ('per_100g' as const),
    busy: picking === choice,
    disabled: isSaving,
    onPick: () => onPick(choice),
  })
  // Closing by other means than the buttons arrives here as `open` being false, and is ignored
  // during a save. The close icon is hidden and "Don't add" disabled for the same reason.
  return (
    <Dialog open={Boolean(check?.review)} onOpenChange={(open) => !open && !isSaving && onClose()}>
      <DialogContent hideClose={isSaving} className="max-w-2xl">
        <DialogHeader>
          <DialogTitle className="wrap-anywhere">{review?.name || 'Branded product'}</DialogTitle>
          <DialogDescription>
            The values could not be confirmed automatically. Compare them with the pack and choose which to save.
          </DialogDescription>
        </DialogHeader>
        <div className="grid gap-3 sm:grid-cols-2">
          <LabelValuesCard
            title="Label check"
            subtitle="Read from the nutrition panel"
            values={review?.ai}
            missing={review?.aiError || 'The label check did not return values.'}
            {...shared('ai')}
          />
          <LabelValuesCard
            title="Open Food Facts"
            subtitle="Typed in by volunteers"
            values={review?.off}
            missing="Open Food Facts has no values for this product."
            {...shared('off')}
          />
        </div>
        <DialogFooter>
          <Button variant="outline" disabled={isSaving} onClick={onClose}>
            Don't add
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}

interface LabelValuesCardProps {
  title: string
  subtitle: string
  /**
   * Null and undefined are treated alike: the card then shows `missing` in place of the figures.
   */
  values: LabelValues | null | undefined
  /** Why there are no values. */
  missing: string
  basis: LabelBasis
  busy: boolean
  disabled: boolean
  onPick: () => void
}

function LabelValuesCard({ title, subtitle, values, missing, basis, busy, disabled, onPick }: LabelValuesCardProps) {
  // Without values the card has no button at all, so an empty reading can't be picked.
  if (!values) {
    return (
      <section className="rounded-card border border-border border-dashed p-3">
        <h3 className="font-semibold text-sm">{title}</h3>
        <p className="mt-1 text-muted-foreground text-sm">{missing}</p>
      </section>
    )
  }
  // Issues colour the card and tone down its button, but don't forbid the choice. What disables
  // the button is an incomplete label, or a save in progress.
  const { per100, units, issues, notes, sources } = values
  const passes = issues.length === 0
  return (
    <section
      className={cn(
        'flex flex-col gap-2 rounded-card border border-border p-3 text-sm',
        !passes && 'border-destructive',
      )}
    >
      <div>
        <h3 className="font-semibold">{title}</h3>
        <p className="text-muted-foreground text-xs">{subtitle}</p>
      </div>
      <p className="tabular-nums">
        <strong>{per100.calories === null ? '?' : Math.round(per100.calories)} kcal</strong> /{' '}
        {basis === 'per_100ml' ? '100ml' : '100g'}
      </p>
      <p className="tabular-nums">
        {figure(per100.protein)}g P · {figure(per100.carbs)}g C · {figure(per100.fats)}g F · {figure(per100.fiber)}g
        fiber
      </p>
      {units.length > 0 && <p className="text-muted-foreground text-xs">{units.map(servingText).join(', ')}</p>}
      {passes ? (
        <p className="flex items-center gap-1.5 text-success text-xs">
          <Check className="size-3.5" aria-hidden />
          Passes the checks
        </p>
      ) : (
        <ul className="list-disc pl-4 text-destructive text-xs">
          {issues.map((issue) => (
            <li key={issue}>{issue}</li>
          ))}
        </ul>
      )}
      {notes && <p className="wrap-anywhere text-muted-foreground text-xs">{notes}</p>}
      <SourceLinks urls={sources.map((source) => source.url)} />
      <Button
        variant={passes ? 'default' : 'outline'}
        size="sm"
        busy={busy}
        disabled={disabled || !isCompleteLabel(per100)}
        onClick={onPick}
        className="mt-auto"
      >
        Use these values
      </Button>
    </section>
  )
}

/** One decimal below 10, where it matters. */
const figure = (value: number | null) =>
  value === null ? '?' : Math.abs(value) < 10 ? toTenth(value) : Math.round(value)

/**
 * A label that starts with a digit would read oddly after the "1", so it is replaced: "30 g" at 30
 * grams becomes "1 serving = 30g", while "bar" at 45 grams becomes "1 bar = 45g".
 */
const servingText = ({ unitLabel, gramsPerUnit }: LabelValues['units'][number]) =>
  `1 ${/^\d/.test(unitLabel) ? 'serving' : unitLabel} = ${figure(gramsPerUnit)}g`

/**
 * The address serves as the key, so the sources of one reading have to differ.
 */
const SourceLinks = ({ urls }: { urls: string[] }) => (
  <p className="flex flex-wrap gap-x-3 gap-y-1 text-xs">
    {urls.map((url) => {
      // An address that `webLink` gives nothing for is still named by its site, but as plain text
      // that can't be followed.
      const href = webLink(url)
      const host = siteOf(url)
      if (!href) return <span key={url}>{host}</span>
      return (
        <a
          key={url}
          href={href}
          target="_blank"
          rel="noopener noreferrer"
          className="finger-margin relative inline-flex items-center gap-1 text-muted-foreground underline"
        >
          {host}
          <ExternalLink className="size-3" aria-hidden />
        </a>
      )
    })}
  </p>
)
