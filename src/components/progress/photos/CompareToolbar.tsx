/*
 * Lays out the controls above the compared photos and keeps no state of its own. They act in two
 * ways: lines, hidden face and background go into the settings through onSettings, while day
 * pairs, alignment, zoom, moves and the export dialog are handled by the comparison. What a
 * control shows is read back from those same two sources, so it can't drift from what is drawn.
 */
import { Images, Minus, Plus, ScanLine, Undo2, UserRound, X } from 'lucide-react'
import { type ComponentProps, useId } from 'react'
import { Button } from '@/components/ui/Button'
import { DialogClose } from '@/components/ui/Dialog'
import { Slider } from '@/components/ui/Slider'
import type { CompareSettings, Comparison } from '@/hooks/progress/photos/useCompare'
import { cn } from '@/lib/base/classes'
import { MAX_COMPARE_ZOOM, MIN_COMPARE_ZOOM } from '@/lib/progress/photos/alignment'

interface CompareToolbarProps {
  comparison: Comparison
  settings: CompareSettings
  /**
   * Takes a function of the last settings and not a finished object, so a change builds on what is
   * current when it is applied.
   */
  onSettings: (change: (last: CompareSettings) => CompareSettings) => void
}

export function CompareToolbar({ comparison, settings, onSettings }: CompareToolbarProps) {
  // While bodies are being detected the align button says so whatever canAlign holds, and it stays
  // enabled. Only when detection is over and there is nothing to align by is it disabled. It looks
  // pressed only if isAligned and canAlign both hold, so a wish to align that can't be met doesn't
  // show as on.
  const { quickPairs, canAlign, isAligned, isDetecting, zoom, changeZoom } = comparison
  const { lines, hideFace, background } = settings
  // Merges a few fields into the last settings. The others stay, among them the photo sizes that
  // are noted while images load, and two changes in quick succession don't undo each other.
  const change = (changes: Partial<CompareSettings>) => onSettings((last) => ({ ...last, ...changes }))
  // Ties the visible label to the slider, with an id that stays unique if the toolbar is on the
  // page more than once.
  const sliderId = useId()

  // The zoom buttons multiply: 1.25 and 1 / 1.25 cancel out, so one step in and one out lead from
  // 100% to 125% and back, as long as no limit cuts in. Steps aren't evenly spaced: two steps in
  // give 1.5625, shown as 156%. The background slider ends at 90, so even at its darkest the
  // surroundings show through a little.
  return (
    <div className="flex shrink-0 items-start border-border border-b py-1.5 pr-1.5 pl-3">
      <div className="flex min-w-0 flex-1 flex-wrap items-center gap-x-1.5 gap-y-1 max-sm:gap-x-1">
        <span className="mr-1 font-semibold text-base max-sm:hidden">Compare</span>
        {quickPairs.length > 0 && (
          <div className="scrollbar-none flex flex-wrap gap-1.5 phone:order-last phone:w-full phone:flex-nowrap phone:overflow-x-auto">
            {quickPairs.map(([from, to, label]) => (
              <Button key={label} variant="secondary" size="sm" onClick={() => comparison.pickPair(from, to)}>
                {label}
              </Button>
            ))}
          </div>
        )}
        <CompareToolButton
          isOn={isAligned && canAlign}
          disabled={!canAlign && !isDetecting}
          onClick={comparison.toggleAligned}
          hint={
            canAlign
              ? 'Photos were zoomed and moved so the shoulders line up. The body is never stretched.'
              : 'No body landmarks on one of the photos: shown as uploaded.'
          }
        >
          {isDetecting
            ? 'Detecting body…'
            : canAlign
              ? isAligned
                ? 'Auto-aligned · see original'
                : 'Original · auto-align'
              : 'Original'}
        </CompareToolButton>
        <CompareToolButton
          isOn={lines}
          hint="Shoulder, hip and knee lines where the photo shows them"
          onClick={() => change({ lines: !lines })}
        >
          <ScanLine />
          Lines
        </CompareToolButton>
        <CompareToolButton isOn={hideFace} onClick={() => change({ hideFace: !hideFace })}>
          <UserRound />
          Hide face
        </CompareToolButton>
        <div
          title="Darken everything around the body. The body itself is never touched."
          className="flex items-center gap-2 px-1.5 text-dense max-sm:min-w-46 max-sm:flex-1"
        >
          <label htmlFor={sliderId}>Background</label>
          <Slider
            id={sliderId}
            aria-label="Darken background"
            value={background}
            min={0}
            max={90}
            step={5}
            onChange={(next) => change({ background: next })}
            className="w-20 max-sm:min-w-10 max-sm:flex-1"
          />
          <span className="w-8 tabular-nums">{background}%</span>
        </div>
        <div className="flex items-center">
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label="Zoom out"
            disabled={zoom <= MIN_COMPARE_ZOOM}
            onClick={() => changeZoom(1 / 1.25)}
          >
            <Minus />
          </Button>
          <Button
            variant="ghost"
            size="sm"
            title="Reset zoom"
            onClick={comparison.resetZoom}
            className="min-w-12 px-1 tabular-nums touch:px-1"
          >
            {Math.round(zoom * 100)}%
          </Button>
          <Button
            variant="ghost"
            size="icon-sm"
            aria-label="Zoom in"
            disabled={zoom >= MAX_COMPARE_ZOOM}
            onClick={() => changeZoom(1.25)}
          >
            <Plus />
          </Button>
        </div>
        <CompareToolButton hint="Undo the moves you made on each photo" onClick={comparison.resetMoves}>
          <Undo2 />
          <span className="max-xl:sr-only">Reset moves</span>
        </CompareToolButton>
        <Button size="sm" onClick={() => comparison.setIsExporting(true)}>
          <Images className="max-sm:hidden" />
          Before / After
        </Button>
      </div>
      <DialogClose asChild>
        <Button variant="ghost" size="icon" aria-label="Close">
          <X />
        </Button>
      </DialogClose>
    </div>
  )
}

/**
 * Takes whatever the plain button takes. Those props are spread last, so a caller can replace the
 * variant or size, while its classes are merged with the ones for the pressed look.
 */
interface CompareToolButtonProps extends ComponentProps<typeof Button> {
  /** For one that stays pressed. */
  isOn?: boolean
  /**
   * Without one the wrapper simply has no tooltip.
   */
  hint?: string
}

/** The hint stands around the button, so that it also shows over one that can't be pressed. */
const CompareToolButton = ({ isOn, hint, className, ...props }: CompareToolButtonProps) => (
  <span title={hint} className="inline-flex">
    <Button
      variant="outline"
      size="sm"
      aria-pressed={isOn}
      className={cn(isOn && 'border-primary/50 bg-primary/10 text-primary hover:bg-primary/15', className)}
      {...props}
    />
  </span>
)
