/*
 * A small pill button that names the layout in force for a client, with its wording kept in
 * layoutName so that other code can show the same words. Text, tooltip and colours all derive from
 * the controller's layout on each render.
 */
import type { DailyDataController } from '@/hooks/daily-data/useDailyDataController'
import { clientFirstName } from '@/hooks/daily-data/useDailyDataLayout'
import { cn } from '@/lib/base/classes'

interface DailyDataLayoutBadgeProps {
  ctrl: DailyDataController
  onClick?: () => void
  className?: string
}

/** "Custom for Anna" or "My default": whose columns are shown. */
export function layoutName({ layout, model }: DailyDataController) {
  // A failure is tested first, because isCustom says nothing reliable about a layout that was not
  // loaded. The tooltip below follows the same order.
  if (layout.failure) return 'Columns not loaded'
  return layout.isCustom ? `Custom for ${clientFirstName(model.clientName)}` : 'My default'
}

export function DailyDataLayoutBadge({ ctrl, onClick, className }: DailyDataLayoutBadgeProps) {
  const { isCustom, failure } = ctrl.layout
  const title = isCustom ? 'This client has a custom column layout' : 'This client follows your default column layout'
  return (
    <button
      type="button"
      data-testid="dd-layout-badge"
      title={failure ? 'The column layout could not be loaded' : title}
      onClick={onClick}
      className={cn(
        'finger-margin relative h-5.5 min-w-0 shrink truncate rounded-full px-2 font-medium text-caption',
        isCustom
          ? 'bg-primary/8 text-primary-strong hover:bg-primary/14 dark:text-foreground'
          : 'bg-muted text-muted-foreground hover:bg-accent',
        className,
      )}
    >
      {layoutName(ctrl)}
    </button>
  )
}
