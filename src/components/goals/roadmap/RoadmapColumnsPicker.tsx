/*
 * Offers the table columns as grouped checkboxes in a popover, with a button that goes back to the
 * standard set. No selection is kept here: a tick or the reset calls the passed RoadmapColumns
 * object, and the boxes follow its columns list.
 */
import { Columns3 } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { Label } from '@/components/ui/Label'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import type { RoadmapColumns } from '@/hooks/goals/useRoadmapSettings'
import { columnsOfGroup, ROADMAP_COLUMN_GROUPS, ROADMAP_STANDARD_COLUMNS } from '@/lib/goals/roadmap/columns'

/** Chooses the columns of the week tables on the desk. Every tick is saved at once. */
export function RoadmapColumnsPicker({ columns }: { columns: RoadmapColumns }) {
  // The popover can't be opened before isReady is true, so no tick or reset starts from settings
  // that are not there yet.
  return (
    <Popover>
      <PopoverTrigger asChild>
        <Button variant="outline" disabled={!columns.isReady}>
          <Columns3 />
          Columns
        </Button>
      </PopoverTrigger>
      <PopoverContent align="end" className="flex w-80 flex-col gap-3">
        <ColumnChoices columns={columns} />
        <Button variant="outline" size="sm" onClick={() => columns.saveColumns(ROADMAP_STANDARD_COLUMNS)}>
          Reset to default
        </Button>
      </PopoverContent>
    </Popover>
  )
}

/**
 * Returns bare fieldsets without a wrapper, so the parent sets the gap between groups.
 * toggleColumn gets just the key, not the new checked state.
 */
export const ColumnChoices = ({ columns: { columns, toggleColumn } }: { columns: RoadmapColumns }) =>
  ROADMAP_COLUMN_GROUPS.map((group) => (
    <fieldset key={group.key}>
      <legend className="font-medium text-caption text-muted-foreground uppercase tracking-[0.06em]">
        {group.label}
      </legend>
      <div className="grid grid-cols-2 gap-x-3">
        {columnsOfGroup(group.key).map(({ key, label }) => (
          <Label key={key} className="min-h-7 font-normal touch:min-h-11">
            <Checkbox checked={columns.includes(key)} onCheckedChange={() => toggleColumn(key)} />
            {label}
          </Label>
        ))}
      </div>
    </fieldset>
  ))
