/*
 * Renders the top bar shared by the column panel and the day panel: an eyebrow, a title and the
 * buttons for previous, next and close. It holds no state and decides nothing itself; the caller
 * says which directions are open and what each button does.
 */
import { ChevronLeft, ChevronRight, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'

interface DailyDataPanelHeaderProps {
  eyebrow: string
  title: string
  /**
   * Follows the title in lighter type. The column panel passes the unit here, while the day panel
   * leaves it out; null and empty text also show nothing.
   */
  small?: string | null
  /**
   * False disables the arrow but keeps it in place, so the buttons don't shift when the first or
   * last entry is reached.
   */
  canPrev: boolean
  canNext: boolean
  onPrev: () => void
  onNext: () => void
  onClose: () => void
}

/** What the panel is about, and the way to the column or day beside it. */
export const DailyDataPanelHeader = (props: DailyDataPanelHeaderProps) => (
  <div className="flex shrink-0 items-start gap-2 border-border border-b px-4 py-3">
    <div className="min-w-0 flex-1">
      <p className="text-caption text-muted-foreground uppercase tracking-[0.06em]">{props.eyebrow}</p>
      <h3 className="wrap-anywhere font-semibold text-base leading-5">
        {props.title}
        {props.small && <span className="ml-1.5 font-normal text-dense text-muted-foreground">{props.small}</span>}
      </h3>
    </div>
    <div className="-mr-1.5 flex shrink-0">
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Previous"
        data-testid="dd-panel-prev"
        disabled={!props.canPrev}
        onClick={props.onPrev}
        className="phone:size-11"
      >
        <ChevronLeft />
      </Button>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Next"
        data-testid="dd-panel-next"
        disabled={!props.canNext}
        onClick={props.onNext}
        className="phone:size-11"
      >
        <ChevronRight />
      </Button>
      <Button
        variant="ghost"
        size="icon-sm"
        aria-label="Close panel"
        data-testid="dd-panel-close"
        onClick={props.onClose}
        className="phone:size-11"
      >
        <X />
      </Button>
    </div>
  </div>
)
