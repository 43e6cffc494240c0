/*
 * Shows five counts in four cards, raw and cooked sharing one, with a dash for each figure while
 * they load.
 */
import { memo } from 'react'
import { Card } from '@/components/ui/Card'

interface FoodStatsProps {
  counts: { all: number; platform: number; raw: number; cooked: number; preferred: number }
  isLoading: boolean
}

/** How many foods there are, of which kinds. */
export const FoodStats = memo(function FoodStats({ counts, isLoading }: FoodStatsProps) {
  // The labels also serve as React keys, so they must differ from one another.
  const stats: [string, string | number][] = [
    ['Total Foods', counts.all],
    ['Platform Foods', counts.platform],
    ['Raw / Cooked', `${counts.raw} / ${counts.cooked}`],
    ['Preferred Entries', counts.preferred],
  ]
  // The term precedes its value in the markup, as a description list needs; the reversed column
  // puts the figure on top.
  return (
    <dl className="grid grid-cols-2 gap-3 md:grid-cols-4 phone:gap-2">
      {stats.map(([label, value]) => (
        <Card key={label} className="flex flex-col-reverse px-4 py-3 phone:px-3 phone:py-2">
          <dt className="text-muted-foreground text-xs">{label}</dt>
          <dd className="font-semibold text-lg tabular-nums">{isLoading ? '-' : value}</dd>
        </Card>
      ))}
    </dl>
  )
})
