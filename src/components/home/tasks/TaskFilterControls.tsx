/*
 * Draws the status, category and sort selects, in a row or stacked, as a fragment that leaves the
 * layout to the box around it. It holds no state: values come in as props, and each select reports
 * to its own handler.
 */
import { ChoiceSelect } from '@/components/ui/Select'
import { cn } from '@/lib/base/classes'
import { TASK_SORT_OPTIONS, TASK_STATUS_FILTERS, type TaskView } from '@/lib/home/tasks/arrange'

interface TaskFilterControlsProps extends TaskView {
  categories: string[]
  onStatus: (status: TaskView['status']) => void
  onCategory: (category: string) => void
  onSort: (sort: TaskView['sort']) => void
  /** Stacked and as wide as their box. */
  vertical?: boolean
}

export function TaskFilterControls(props: TaskFilterControlsProps) {
  const { status, category, sort, categories, onStatus, onCategory, onSort, vertical = false } = props
  // The categories come from the caller, so the entry for no category filter is added here. Its
  // value 'all' has to stay the same as the one `TaskFilterBar` tests for its summary. Status and
  // sort options are passed on as they are.
  const categoryOptions = [
    { value: 'all', label: 'All Categories' },
    ...categories.map((one) => ({ value: one, label: one })),
  ]
  return (
    <>
      <ChoiceSelect
        size="sm"
        aria-label="Status"
        placeholder="Status"
        value={status}
        options={TASK_STATUS_FILTERS}
        onChange={onStatus}
        className={cn(!vertical && 'w-24')}
      />
      <ChoiceSelect
        size="sm"
        aria-label="Category"
        placeholder="Category"
        value={category}
        options={categoryOptions}
        onChange={onCategory}
        className={cn(!vertical && 'min-w-0 max-w-40 flex-1')}
      />
      <ChoiceSelect
        size="sm"
        aria-label="Sort by"
        placeholder="Sort by"
        value={sort}
        options={TASK_SORT_OPTIONS}
        onChange={onSort}
        className={cn(!vertical && 'w-28')}
      />
    </>
  )
}
