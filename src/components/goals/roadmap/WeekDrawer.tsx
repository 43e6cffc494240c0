/*
 * Lays out what is known about one week of a client in a side sheet, in titled sections. Figures
 * and changes are derived here from the week that is passed in, while the note, the check-ins and
 * the photos are separate components that load their own data for the same client and week. That
 * way a slow or failed request in one of these sections leaves the rest readable.
 */
import type { ReactNode } from 'react'
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle } from '@/components/ui/Sheet'
import { useClientToday } from '@/hooks/goals/useClientToday'
import { formatDayMonthYear } from '@/lib/base/dayTexts'
import { weekChanges, weekFigures } from '@/lib/goals/roadmap/weekFacts'
import type { WeekStats } from '@/lib/training-log/statistics'
import { Nothing } from './Nothing'
import { WeekCheckIns } from './WeekCheckIns'
import { WeekNoteField } from './WeekNoteField'
import { WeekPhotos } from './WeekPhotos'

interface WeekDrawerProps {
  clientId: string
  orgId: string
  week: WeekStats
  title: string
  /**
   * Passed on to weekChanges, which can't tell from the single week alone whether a block starts
   * in it.
   */
  firstWeekOfBlock: boolean
  /** It is open as long as it is mounted. */
  onClose: () => void
}

/** All about one week of a client, and the coach's note on it. */
export function WeekDrawer({ clientId, orgId, week, title, firstWeekOfBlock, onClose }: WeekDrawerProps) {
  const today = useClientToday(clientId)
  // The texts serve as React keys in the list below, so no two changes of a week may read the
  // same. An empty list is replaced by a sentence.
  const changes = weekChanges(week, firstWeekOfBlock)
  // The sheet is passed as open at all times, so it goes away when the owner stops rendering this
  // component in onClose.
  return (
    <Sheet open onOpenChange={onClose}>
      <SheetContent className="w-full gap-5 sm:max-w-md">
        <SheetHeader>
          <SheetTitle>Week of {formatDayMonthYear(week.week_start)}</SheetTitle>
          <SheetDescription className="wrap-anywhere">{title}</SheetDescription>
        </SheetHeader>
        <DrawerSection title="This week">
          <dl className="grid grid-cols-[auto_minmax(0,1fr)] gap-x-4 gap-y-1 text-dense">
            {weekFigures(week, today).map(({ label, value }) => (
              <div key={label} className="contents">
                <dt className="text-muted-foreground">{label}</dt>
                <dd className="text-right tabular-nums">{value}</dd>
              </div>
            ))}
          </dl>
        </DrawerSection>
        <DrawerSection title="What changed">
          {changes.length === 0 && <Nothing>No new target, block or diet strategy.</Nothing>}
          <ul className="list-disc pl-4 text-dense">
            {changes.map((change) => (
              <li key={change} className="wrap-anywhere">
                {change}
              </li>
            ))}
          </ul>
        </DrawerSection>
        <DrawerSection title="Coach note for this week">
          <WeekNoteField clientId={clientId} orgId={orgId} week={week} />
        </DrawerSection>
        <DrawerSection title="Check-in · answers as given">
          <WeekCheckIns clientId={clientId} week={week} />
        </DrawerSection>
        <DrawerSection title="Progress photos">
          <WeekPhotos clientId={clientId} week={week} />
        </DrawerSection>
      </SheetContent>
    </Sheet>
  )
}

/**
 * Gives the sections a common heading and spacing; what is loaded or missing is left to the
 * children.
 */
function DrawerSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <section className="flex flex-col gap-1.5">
      <h3 className="font-semibold text-heading">{title}</h3>
      {children}
    </section>
  )
}
