import { type ComponentProps, type ReactNode, useMemo, useState } from 'react'
import { WidgetCard } from '@/components/ui/board/WidgetCard'
import type { Tone } from '@/components/ui/tones'
import { useWeekGlance } from '@/hooks/progress/useWeekGlance'
import { daysBetween, type IsoDay, shiftIsoDate } from '@/lib/base/dates'
import { widgetCardHeight } from '@/lib/progress/board'
import { type GlanceSettings, normalizeGlanceSettings } from '@/lib/progress/glance/settings'
import { GlanceCard } from './GlanceCard'
import { GlanceSettingsPopover } from './GlanceSettingsPopover'
import { GlanceTable } from './GlanceTable'

export interface WeekGlanceWidgetProps {
  /** The widget's entry in the board's layout; its settings may be of any stored shape. */
  widget: { id: string; settings: unknown }
  clientId: string
  orgId: string
  icon: ReactNode
  tone: Tone
  colSpan: 1 | 2 | 3
  size: 'S' | 'M' | 'L'
  className?: string
  dragHandleProps?: ComponentProps<'button'>
  /** The board is being arranged: its own controls take the place of the settings. */
  editing?: boolean
  editControls?: ReactNode
  /** Gets the whole settings; the board stores them. */
  onSettingsChange: (settings: GlanceSettings) => void
}

/** A client's week as a card of the progress board, and as a table in its large view. */
export function WeekGlanceWidget(props: WeekGlanceWidgetProps) {
  const { widget, clientId, orgId, size, editing, editControls, onSettingsChange, ...card } = props
  const settings = useMemo(() => normalizeGlanceSettings(widget.settings), [widget.settings])
  /** Null for the client's current week. */
  const [week, setWeek] = useState<IsoDay | null>(null)
  const { data, isLoading, isPlaceholderData, isFetching, refetch } = useWeekGlance(clientId, settings, week)

  function handleWeek(next: IsoDay) {
    // The week that is shown may be older than the last step: quick steps add up.
    const isBehind = isPlaceholderData && week !== null && data !== undefined
    setWeek(isBehind ? shiftIsoDate(week, daysBetween(data.week.start, next)) : next)
  }

  const view = {
    data,
    isLoading,
    onRetry: refetch,
    isRetrying: isFetching,
    settings,
    onWeek: handleWeek,
    onSettings: onSettingsChange,
    clientId,
    orgId,
  }
  return (
    <WidgetCard
      {...card}
      title="Your week at a glance"
      cardHeight={widgetCardHeight('glance', size)}
      // Controls for fingers, and long texts in a narrow column, need more.
      growsWithBody
      headerActions={
        editing ? editControls : <GlanceSettingsPopover settings={settings} data={data} onChange={onSettingsChange} />
      }
      maximizedContent={<GlanceTable {...view} />}
      maximizedClassName="h-auto max-h-[92dvh] w-[calc(100vw-16px)] max-w-[760px] phone:h-auto phone:max-h-[92dvh] phone:w-[calc(100vw-16px)] phone:rounded-card phone:border phone:pt-0"
    >
      <GlanceCard {...view} size={size} />
    </WidgetCard>
  )
}
