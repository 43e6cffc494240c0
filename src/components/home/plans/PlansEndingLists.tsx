/*
 * Puts together the view of plans that need renewal: a switch between training and nutrition, a
 * table of those ending, a table of those ended, and a note on nutrition plans without an end
 * date. It holds no state; the chosen kind and whether the endless plans are listed belong to the
 * parent and change through callbacks. Renew and Open both lead to the same callback, with the
 * client and the kind.
 */
import { TriangleAlert } from 'lucide-react'
import { Avatar } from '@/components/ui/Avatar'
import { Button } from '@/components/ui/Button'
import { initialsOf } from '@/lib/base/names'
import { type PlanKind, type PlansRenewal, rowsOfKind } from '@/lib/home/plansRenewal'
import { SectionLabel } from '../kit/SectionLabel'
import { SegmentedControl } from '../kit/SegmentedControl'
import { TextAction } from '../kit/WidgetFooter'
import { PlanEndingTable } from './PlanEndingTable'

/**
 * The const assertion keeps the values as literals, not plain strings, so that they can match the
 * kinds the switch reports back.
 */
const KIND_OPTIONS = [
  { value: 'training', label: 'Training' },
  { value: 'nutrition', label: 'Nutrition' },
] as const

interface PlansEndingListsProps {
  data: PlansRenewal
  kind: PlanKind
  onKind: (kind: PlanKind) => void
  /** Whether the plans without an end date are listed. */
  showsEndless: boolean
  /**
   * Gets the wanted state, not a signal to flip it.
   */
  onShowsEndless: (shows: boolean) => void
  /** Goes to where such a plan of the client is renewed. */
  onOpen: (clientId: string, kind: PlanKind) => void
}

/** The plans that end, and those that have ended without another one. */
export function PlansEndingLists(props: PlansEndingListsProps) {
  const { data, kind, onKind, showsEndless, onShowsEndless, onOpen } = props
  // Shared by both tables, so they can't differ in kind or in where Renew leads. The handler asks
  // for no more of a row than its client id, because the whole client is opened for that kind, not
  // one particular plan.
  const tableProps = { kind, onRenew: (row: { client_id: string }) => onOpen(row.client_id, kind) }
  // Null for training, which hides the whole note. For nutrition, a count of 3 and a total of 20
  // reads "3 of 20 nutrition plans have no end date". With a count of 0 the sentence stays, but
  // the button and the list are left out, even if the parent still has the list switched on.
  const endless = kind === 'nutrition' ? data.nutrition_without_end : null

  return (
    <div className="flex flex-col items-stretch gap-4">
      <div>
        <SegmentedControl label="Training or nutrition" value={kind} options={KIND_OPTIONS} onChange={onKind} />
      </div>
      <section className="flex flex-col gap-2">
        <SectionLabel>Ending in the next 14 days</SectionLabel>
        <PlanEndingTable rows={rowsOfKind(data.expiring, kind)} state="ending" {...tableProps} />
      </section>
      <section className="flex flex-col gap-2">
        <SectionLabel>Ended, nothing after them</SectionLabel>
        <PlanEndingTable rows={rowsOfKind(data.expired, kind)} state="ended" {...tableProps} />
      </section>
      {endless && (
        <div className="rounded-card bg-muted/60 px-3 py-2.5 text-dense">
          <p className="flex items-start gap-2">
            <TriangleAlert className="mt-0.5 size-4 shrink-0 text-warning" />
            <span>
              {endless.count} of {endless.total} nutrition plans have no end date, so they never show here.{' '}
              {endless.count > 0 && (
                <TextAction aria-expanded={showsEndless} onClick={() => onShowsEndless(!showsEndless)}>
                  {showsEndless ? 'Hide them' : 'See them'}
                </TextAction>
              )}
            </span>
          </p>
          {showsEndless && endless.count > 0 && (
            <ul className="mt-2 flex flex-col phone:gap-1.5">
              {endless.clients.map((plan) => (
                <li key={plan.plan_id} className="flex min-h-10 items-center gap-2.5">
                  <Avatar
                    size="sm"
                    src={plan.avatar_url}
                    name={plan.client_name}
                    initials={initialsOf(plan.client_name, '?')}
                  />
                  <span className="flex min-w-0 flex-1 gap-x-2.5 phone:flex-col">
                    <span className="shrink-0 font-medium">{plan.client_name}</span>
                    <span className="truncate text-muted-foreground">{plan.name}</span>
                  </span>
                  <Button variant="outline" size="sm" onClick={() => onOpen(plan.client_id, 'nutrition')}>
                    Open
                  </Button>
                </li>
              ))}
            </ul>
          )}
        </div>
      )}
    </div>
  )
}
