/*
 * Offers the ways to start a nutrition plan as cards in a dialog and reports the chosen one by its
 * key. The host supplies the list of ways and does the actual work; the dialog holds no state.
 * While the host names a busy way, the cards are locked and that one shows a spinner.
 */
import { ArrowRight, type LucideIcon, Sparkles, UtensilsCrossed } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { Dialog, DialogBar, DialogContent } from '@/components/ui/Dialog'
import { BARRED_DIALOG_CLASS } from '@/components/ui/dialogStyle'
import { Spinner } from '@/components/ui/Spinner'
import type { DialogProps } from '@/hooks/useDialog'
import { cn } from '@/lib/base/classes'

/**
 * The key type is the host's own set of names, so onChoose gives back exactly one of those and not
 * just some string.
 */
export interface PlanWay<Key> {
  /**
   * Has to be unique within the list: it identifies the card to React, forms its test id and is
   * compared with the busy way.
   */
  key: Key
  label: string
  description: string
  action: string
  icon: LucideIcon
  badge?: string
}

/**
 * Wording and icon without a key, so that a host can spread it into a way and add the key it uses
 * itself.
 */
export const DETAILED_PLAN = {
  label: 'Detailed Plan',
  description: 'Build days, meals, and ingredients with full macro tracking and alternatives.',
  action: 'Create Plan',
  icon: UtensilsCrossed,
}

/**
 * Lacks a key for the same reason as the plan above.
 */
export const BUILT_PLAN = {
  label: 'Smart Builder',
  description: 'Configure targets and let the system build your plan using matched recipes.',
  action: 'Start Building',
  icon: Sparkles,
}

interface PlanWaysDialogProps<Key> extends DialogProps {
  /**
   * Stands in the dialog's bar. Each way has a description too, which hides this one inside the
   * loop below.
   */
  description: string
  ways: readonly PlanWay<Key>[]
  /** The one that is being started. */
  busy?: Key
  /**
   * Cannot fire while a way is busy, since the buttons are disabled then; this keeps a second
   * click from starting another plan.
   */
  onChoose: (way: Key) => void
  /** The pointer has come near: what the way needs can be fetched. */
  onNear?: (way: Key) => void
}

/** The ways to a new nutrition plan, side by side. */
export function PlanWaysDialog<Key extends string>({
  description,
  ways,
  busy,
  onChoose,
  onNear,
  ...dialog
}: PlanWaysDialogProps<Key>) {
  // Busy is compared with undefined and not just tested for truth, because a key may be any
  // string, even an empty one. The open state and its handler go to the dialog unchanged.
  return (
    <Dialog {...dialog}>
      <DialogContent hideClose className={cn(BARRED_DIALOG_CLASS, 'max-w-210')}>
        <DialogBar title="Create Nutrition Plan" description={description} />
        <div className="grid gap-3 overflow-y-auto p-5 sm:grid-cols-3 phone:p-4">
          {ways.map(({ key, label, description, action, icon: Icon, badge }) => (
            <button
              key={key}
              type="button"
              data-testid={`plan-type-${key}`}
              disabled={busy !== undefined}
              onClick={() => onChoose(key)}
              onPointerEnter={() => onNear?.(key)}
              className="group relative flex flex-col gap-2 rounded-card border border-border p-4 text-left transition-colors hover:border-foreground/25 hover:bg-accent/40 disabled:opacity-60"
            >
              {badge && (
                <Badge variant="info" className="absolute top-3 right-3">
                  {badge}
                </Badge>
              )}
              <span className="flex size-10 items-center justify-center rounded-control bg-tone-nutrition-bg text-tone-nutrition">
                {key === busy ? <Spinner /> : <Icon className="size-5" aria-hidden />}
              </span>
              <span className="font-semibold text-sm">{label}</span>
              <span className="flex-1 text-dense text-muted-foreground">{description}</span>
              <span className="mt-1 inline-flex items-center gap-1.5 font-medium text-dense">
                {action}
                <ArrowRight className="size-4 transition-transform group-hover:translate-x-0.5" aria-hidden />
              </span>
            </button>
          ))}
        </div>
      </DialogContent>
    </Dialog>
  )
}
