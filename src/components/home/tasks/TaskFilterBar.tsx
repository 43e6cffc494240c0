/*
 * Shows the task list's filters and sorting in two layouts that are both rendered, with container
 * queries on the `tasks` container deciding which one is visible. Both get the same `controls`, so
 * they cannot disagree. The chosen view belongs to the parent: each change sends up a complete new
 * `TaskView`.
 */
import { SlidersHorizontal } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import {
  isTaskViewFiltered,
  PLAIN_TASK_VIEW,
  TASK_SORT_OPTIONS,
  TASK_STATUS_FILTERS,
  type TaskView,
} from '@/lib/home/tasks/arrange'
import { TaskFilterControls } from './TaskFilterControls'

interface TaskFilterBarProps {
  view: TaskView
  onChange: (view: TaskView) => void
  categories: string[]
}

/** Filters and sorting: side by side where the list is wide enough, else behind a button that says what is chosen. */
export function TaskFilterBar({ view, onChange, categories }: TaskFilterBarProps) {
  // The spread hands over the current status, category and sort. Each handler copies the whole
  // view and replaces one key, so changing the sort keeps the filters.
  const controls = {
    ...view,
    categories,
    onStatus: (status: TaskView['status']) => onChange({ ...view, status }),
    onCategory: (category: string) => onChange({ ...view, category }),
    onSort: (sort: TaskView['sort']) => onChange({ ...view, sort }),
  }
  const isFiltered = isTaskViewFiltered(view)
  // Replaces the view as a whole, so the sort goes back to its plain value along with the filters.
  const clear = () => onChange(PLAIN_TASK_VIEW)
  // The text beside the button in the narrow layout, joined as status, category, sort. The
  // category 'all' is no real category and gets its own wording. A status or sort without a
  // matching option leaves an empty piece between the dots, not the word "undefined", because
  // `join` writes undefined as nothing.
  const summary = [
    TASK_STATUS_FILTERS.find(({ value }) => value === view.status)?.label,
    view.category === 'all' ? 'All categories' : view.category,
    TASK_SORT_OPTIONS.find(({ value }) => value === view.sort)?.label,
  ]
  return (
    <>
      <div className="@min-[24rem]/tasks:flex hidden items-center gap-2">
        <TaskFilterControls {...controls} />
        {isFiltered && (
          <Button variant="ghost" size="sm" onClick={clear}>
            Clear
          </Button>
        )}
      </div>
      <div className="flex @min-[24rem]/tasks:hidden min-w-0 items-center gap-2.5">
        <Popover>
          <PopoverTrigger asChild>
            <Button variant="outline" size="sm">
              <SlidersHorizontal />
              Filter & sort
            </Button>
          </PopoverTrigger>
          <PopoverContent align="start" className="flex w-60 flex-col gap-2 p-3">
            <TaskFilterControls {...controls} vertical />
            {isFiltered && (
              <Button variant="ghost" size="sm" className="w-full" onClick={clear}>
                Clear
              </Button>
            )}
          </PopoverContent>
        </Popover>
        <span className="text-muted-foreground text-xs">{summary.join(' · ')}</span>
      </div>
    </>
  )
}
