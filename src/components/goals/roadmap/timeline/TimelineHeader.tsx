/*
 * Draws the bar above the roadmap timeline: a title, the range buttons, the weight switch and the
 * colour key. It keeps no state of its own. The range, the custom months and the weight switch
 * come in as props, and a press or an edit goes back through a callback, so a change shows only
 * once the parent passes the new value down. The month fields appear while the range is 'Custom',
 * and hideControls leaves just the title and the key.
 */
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { cn } from '@/lib/base/classes'
import { ROADMAP_RANGES } from '@/lib/goals/roadmap/ranges'
import { FATIGUE_KINDS } from '@/lib/program/fatigue'
import type { RoadmapTimelineProps } from '../RoadmapTimeline'

type TimelineHeaderProps = Pick<
  RoadmapTimelineProps,
  'range' | 'onRange' | 'custom' | 'onCustom' | 'customError' | 'hideControls'
> & { showWeight: boolean; onShowWeight: (showWeight: boolean) => void }

export function TimelineHeader(props: TimelineHeaderProps) {
  const { range, onRange, custom, onCustom, customError, hideControls, showWeight, onShowWeight } = props
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2">
      <h3 className="font-semibold text-heading">Timeline</h3>
      {!hideControls && (
        <>
          <fieldset aria-label="Range" className="flex rounded-control bg-muted p-0.5">
            {ROADMAP_RANGES.map((key) => (
              <button
                key={key}
                type="button"
                aria-pressed={key === range}
                onClick={() => onRange(key)}
                className={cn(
                  'min-h-7 rounded-[6px] px-2 text-xs transition-colors touch:min-h-11 touch:px-3',
                  key === range ? 'bg-card font-medium shadow-hairline' : 'text-muted-foreground hover:text-foreground',
                )}
              >
                {key}
              </button>
            ))}
          </fieldset>
          {range === 'Custom' && <MonthFields custom={custom} onCustom={onCustom} error={customError} />}
          <Button variant="ghost" size="sm" aria-pressed={showWeight} onClick={() => onShowWeight(!showWeight)}>
            {showWeight ? '●' : '○'} Weight
          </Button>
        </>
      )}
      <Legend />
    </div>
  )
}

interface MonthFieldsProps extends Pick<TimelineHeaderProps, 'custom' | 'onCustom'> {
  /**
   * The text is followed by "Showing the last valid range.", so it has to read as a sentence of
   * its own. With null no alert is drawn.
   */
  error: string | null
}

/**
 * Each edit hands up the whole pair, with the other month copied from custom, so the parent can
 * check both together. The value is the raw text of the input: "2025-03", or an empty string once
 * it is cleared. Browsers without a month picker fall back to a text field, so half-typed months
 * can arrive as well.
 */
export function MonthFields({ custom, onCustom, error }: MonthFieldsProps) {
  return (
    <span className="flex flex-wrap items-center gap-2 text-xs">
      <Input
        type="month"
        aria-label="From month"
        placeholder="yyyy-MM"
        className="h-8 w-auto text-dense"
        value={custom.from}
        onChange={(event) => onCustom({ ...custom, from: event.target.value })}
      />
      <span className="flex items-center gap-2">
        to
        <Input
          type="month"
          aria-label="To month"
          placeholder="yyyy-MM"
          className="h-8 w-auto text-dense"
          value={custom.to}
          onChange={(event) => onCustom({ ...custom, to: event.target.value })}
        />
      </span>
      {error && (
        <span role="alert" className="text-destructive">
          {error} Showing the last valid range.
        </span>
      )}
    </span>
  )
}

/**
 * The fatigue entries come from the same FATIGUE_KINDS table that colours the bars of FatigueLane,
 * so key and bars agree. The label serves as the React key and must differ between kinds.
 */
const Legend = () => (
  <ul className="ml-auto flex flex-wrap items-center gap-x-3 gap-y-1 text-caption text-muted-foreground phone:ml-0">
    <li className="flex items-center gap-1.5">
      <span aria-hidden className="size-2.5 rounded-[3px] bg-primary/25" />
      Calories eaten (weekly avg)
    </li>
    <li className="flex items-center gap-1.5">
      <span aria-hidden className="h-0.5 w-3.5 bg-foreground/60" />
      Calorie target
    </li>
    {Object.values(FATIGUE_KINDS).map(({ label, badge }) => (
      <li key={label} className="flex items-center gap-1.5">
        <span aria-hidden className={cn('size-2.5 rounded-[3px] border', badge)} />
        {label}
      </li>
    ))}
  </ul>
)
