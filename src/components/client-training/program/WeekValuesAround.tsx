/*
 * Loads the progressions of the selected workout and offers them to the editor inside through a
 * context. The value answers two things: for which weeks or cycles a row has values of its own,
 * and how to open the grid that shows them. Until the data has arrived the context holds null, and
 * the children render all the same.
 */
import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useMemo } from 'react'
import { type WeekValues, WeekValuesContext } from '@/components/workout/rows/weekValues'
import type { ClientProgram } from '@/hooks/client-training/useClientProgram'
import { useLatest } from '@/hooks/useLatest'
import { progressionsQuery } from '@/lib/program/cache'
import { columnsWithOwnValues } from '@/lib/program/progressions/sessionOverrides'
import { formatIndexRanges } from '@/lib/program/progressions/texts'
import { overridesFromColumns } from '@/lib/program/progressions/values'

/** The workout's editor inside marks the exercises whose coming weeks a change doesn't reach. */
export function WeekValuesAround({ program, children }: { program: ClientProgram; children: ReactNode }) {
  const { plan, selected, week, openProgressions } = program
  const { data } = useQuery(progressionsQuery({ kind: 'client_plan', id: plan.id }, selected?.id ?? ''))
  // Kept behind a ref so that the memo below doesn't depend on selected or openProgressions: the
  // marks stay the same object, yet a click opens the workout selected at that moment.
  const view = useLatest(() => selected && void openProgressions(selected))
  const marks = useMemo((): WeekValues | null => {
    if (!data) return null
    const isByCycle = data.basis === 'cycle'
    // Weeks that are over are dropped, as a change now concerns the coming ones. In week 3 the
    // columns 3 and up remain, and without a known week the count starts at 1. Cycles aren't
    // compared with the week, so all of them stay.
    const values = overridesFromColumns(data.columns.filter(({ index }) => isByCycle || index >= (week ?? 1)))
    return {
      // The letter tells the coach which unit the ranges count, C for cycles and W for weeks.
      weeksOf: (row) => formatIndexRanges(columnsWithOwnValues(row, values), isByCycle ? 'C' : 'W'),
      onView: () => view.current(),
    }
  }, [data, week, view])
  return <WeekValuesContext value={marks}>{children}</WeekValuesContext>
}
