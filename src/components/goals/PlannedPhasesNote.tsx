/*
 * Warns which planned phases depend on the given ids, with one line for each phase: client, label
 * and first day. While the query has no data, be it loading, failed or empty, nothing is drawn, so
 * the surrounding question appears without a placeholder.
 */
import { useQuery } from '@tanstack/react-query'
import { AlertBox } from '@/components/ui/AlertBox'
import { useOrgId } from '@/hooks/core/useOrgId'
import { formatMonthDay } from '@/lib/base/dayTexts'
import { plannedPhasesQuery } from '@/lib/goals/cache'

/** For the question before programs or plans are deleted: the phases that were to bring them. */
export function PlannedPhasesNote({ ids }: { ids: string[] }) {
  const { data: phases = [] } = useQuery(plannedPhasesQuery(useOrgId(), ids))
  if (phases.length === 0) return null
  return (
    <AlertBox tone="destructive" title="Planned phases will begin without it">
      <ul className="max-h-40 overflow-y-auto">
        {phases.map(({ id, client_name, label, start_date }) => (
          <li key={id} className="wrap-anywhere">
            {client_name ?? 'A client of a colleague'}: {label}, {formatMonthDay(start_date)}
          </li>
        ))}
      </ul>
    </AlertBox>
  )
}
