/*
 * Holds the props shared by the fields of the activity kinds, and the titled section those fields
 * are laid out in. The dialog fills the props, and the switch over kinds passes them on without
 * the kind.
 */
import type { ReactNode } from 'react'
import type { IsoDay } from '@/lib/base/dates'
import type { ClientStatus } from '@/lib/client/records'
import type { CalendarPhase } from '@/lib/client-training/records'
import type { OrgMetric } from '@/lib/daily-data/orgMetrics'
import type { ActivityDraft } from './activityDraft'
import type { AddActivityKind } from './calendarItems'

export interface ActivityFieldsProps {
  clientId: string
  orgId: string
  kind: AddActivityKind
  draft: ActivityDraft
  /**
   * Takes just the fields that changed; a nested value such as the message has to be passed whole.
   */
  onChange: (changes: Partial<ActivityDraft>) => void
  day: IsoDay
  /** Whether the item comes again on other days. */
  repeats: boolean
  /**
   * Undefined while the client is not loaded, which is different from null, a client without a
   * time zone.
   */
  timeZone: string | null | undefined
  clientStatus: ClientStatus | undefined
  /** Whose workouts are offered. */
  phase: CalendarPhase | undefined
  workoutLabel: string
  /** Those of the body, once they are known. */
  metrics: OrgMetric[] | undefined
}

/**
 * The kind is settled by the time these are used, so a kind's fields cannot branch on it again.
 */
export type ActivityKindProps = Omit<ActivityFieldsProps, 'kind'>

export const ActivitySection = ({ title, text, children }: { title: string; text?: string; children: ReactNode }) => (
  <section className="flex flex-col gap-3">
    <div>
      <h3 className="font-semibold text-heading">{title}</h3>
      {text && <p className="mt-0.5 text-muted-foreground text-xs">{text}</p>}
    </div>
    {children}
  </section>
)
