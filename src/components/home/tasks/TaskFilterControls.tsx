import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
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
  const categoryOptions = [
    { value: 'all', label: 'All Categories' },
    ...categories.map((one) => ({ value: one, label: one })),
  ]
  return (
    <>
      <Choice
        name="Status"
        value={status}
        options={TASK_STATUS_FILTERS}
        onChange={onStatus}
        className={cn(!vertical && 'w-24')}
      />
      <Choice
        name="Category"
        value={category}
        options={categoryOptions}
        onChange={onCategory}
        className={cn(!vertical && 'min-w-0 max-w-40 flex-1')}
      />
      <Choice
        name="Sort by"
        value={sort}
        options={TASK_SORT_OPTIONS}
        onChange={onSort}
        className={cn(!vertical && 'w-28')}
      />
    </>
  )
}

interface ChoiceProps<Value extends string> {
  name: string
  value: Value
  options: readonly { value: Value; label: string }[]
  onChange: (value: Value) => void
  className?: string
}

const Choice = <Value extends string>({ name, value, options, onChange, className }: ChoiceProps<Value>) => (
  <Select value={value} onValueChange={(next) => onChange(next as Value)}>
    <SelectTrigger size="sm" aria-label={name} className={className}>
      <SelectValue placeholder={name} />
    </SelectTrigger>
    <SelectContent>
      {options.map((option) => (
        <SelectItem key={option.value} value={option.value}>
          {option.label}
        </SelectItem>
      ))}
    </SelectContent>
  </Select>
)
