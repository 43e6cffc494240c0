/*
 * Lets a coach decide what the columns of an imported file become. There are two independent
 * forms: one picks a column for each field of a food or an exercise, the other picks a target for
 * each column of a diary. Both are controlled: they hold no mapping of their own but build a new
 * map or array on each change and pass it up through `onChange`. In the diary form a change
 * travels from the select, input or switch to its row, and from there to `update`, which puts it
 * at the right index.
 */
import { useId, useMemo } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Field } from '@/components/ui/Field'
import { FIELD_CLASS, Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Switch } from '@/components/ui/Switch'
import { cn } from '@/lib/base/classes'
import { groupBy } from '@/lib/base/objects'
import { pluralize } from '@/lib/base/text'
import { type DailyLogColumnMapping, mapToMetric, metricChoices } from '@/lib/import/dailyLogColumns'

interface FieldColumnsProps<Field extends string> {
  headers: string[]
  /**
   * Field name to column header; null means that no column feeds the field. The keys also decide
   * which fields are shown and in what order.
   */
  map: Record<Field, string | null>
  onChange: (map: Record<Field, string | null>) => void
}

/**
 * Turns 'serving_size' into "Serving size": only the first letter of the whole key is raised.
 */
const labelOf = (key: string) => {
  const words = key.replaceAll('_', ' ')
  return words.charAt(0).toUpperCase() + words.slice(1)
}

/** Which column feeds which field of a food or an exercise. */
export function FieldColumns<Name extends string>({ headers, map, onChange }: FieldColumnsProps<Name>) {
  // A select holds strings, so the empty string stands for null here: null is shown as '' and ''
  // is stored as null again.
  const options = [{ value: '', label: 'Skip' }, ...headers.map((header) => ({ value: header, label: header }))]
  return (
    <div className="grid gap-4 sm:grid-cols-2">
      {(Object.keys(map) as Name[]).map((name) => (
        <Field key={name} label={labelOf(name)}>
          {(field) => (
            <NativeSelect
              {...field}
              value={map[name] ?? ''}
              options={options}
              onChange={(header) => onChange({ ...map, [name]: header || null })}
            />
          )}
        </Field>
      ))}
    </div>
  )
}

/**
 * Option values for the two choices that are not metrics. They share one select with the metric
 * keys, so no metric key may equal either of them.
 */
const SKIP = '__skip__'
const CUSTOM = '__custom__'

interface DailyLogColumnsProps {
  mappings: DailyLogColumnMapping[]
  onChange: (mappings: DailyLogColumnMapping[]) => void
}

/**
 * Used by the heading and by each row so that their five columns line up. It takes effect from the
 * md width up; below that the heading is hidden and a row uses its own grid of two columns.
 */
const COLUMNS = 'md:grid md:grid-cols-[minmax(0,1.2fr)_minmax(0,1.4fr)_5.5rem_5rem_3.5rem] md:items-center md:gap-3'

/** What each column of a diary becomes: a metric, a habit, a question of the coach's own, or nothing. */
export function DailyLogColumns({ mappings, onChange }: DailyLogColumnsProps) {
  // Skipped columns count as neither. Of 6 columns with 1 skipped and 2 habits, 5 are asked and
  // the line below reads "3 fields, 2 habits".
  const asked = mappings.filter(({ skip }) => !skip)
  const habits = asked.filter(({ isHabit }) => isHabit)
  // Replaces by position and leaves the other entries as they are, so the order of the columns is
  // kept.
  const update = (at: number, next: DailyLogColumnMapping) =>
    onChange(mappings.map((mapping, index) => (index === at ? next : mapping)))
  return (
    <div className="flex flex-col gap-3">
      <p className="text-muted-foreground text-sm">
        Map each column to a metric. Toggle "Habit" for yes/no items. Use "Skip" to exclude columns.
      </p>
      <div className="rounded-card border border-border">
        <div
          aria-hidden
          className={cn(COLUMNS, 'hidden border-border border-b px-3 py-2 font-medium text-muted-foreground text-xs')}
        >
          <span>Column</span>
          <span>Maps To</span>
          <span>Type</span>
          <span>Unit</span>
          <span>Habit</span>
        </div>
        <ul>
          {mappings.map((mapping, at) => (
            <MappingRow key={mapping.header} mapping={mapping} onChange={(next) => update(at, next)} />
          ))}
        </ul>
      </div>
      <p className="text-muted-foreground text-xs">
        {pluralize(asked.length - habits.length, 'field')}, {pluralize(habits.length, 'habit')} detected
      </p>
    </div>
  )
}

interface MappingRowProps {
  mapping: DailyLogColumnMapping
  onChange: (mapping: DailyLogColumnMapping) => void
}

/**
 * The unit can be edited only for a custom column that is neither skipped nor a habit, and an
 * emptied field is stored as null. Otherwise an empty span holds the place, so that the switch
 * stays in the fifth column. Turning the switch on also makes the input type 'boolean'.
 */
function MappingRow({ mapping, onChange }: MappingRowProps) {
  const { header, skip, inputType, unit, isHabit, metricKey } = mapping
  // Ties the label to its switch; each row needs an id of its own.
  const habitId = useId()
  return (
    <li
      className={cn(
        COLUMNS,
        'grid grid-cols-2 items-center gap-2 border-border border-b px-3 py-2 last:border-b-0',
        skip && 'opacity-60',
      )}
    >
      <span title={header} className="wrap-anywhere text-sm max-md:col-span-2 max-md:font-medium md:truncate">
        {header}
      </span>
      <div className="max-md:col-span-2">
        <MetricMappingSelect mapping={mapping} onChange={onChange} />
      </div>
      <span>
        <Badge>{inputType}</Badge>
      </span>
      {/* A known metric brings its own. */}
      {!skip && !isHabit && metricKey === null ? (
        <Input
          aria-label={`Unit of ${header}`}
          placeholder="—"
          value={unit ?? ''}
          onChange={(event) => onChange({ ...mapping, unit: event.target.value || null })}
        />
      ) : (
        <span />
      )}
      {!skip && (
        <label htmlFor={habitId} className="flex items-center gap-2 text-sm max-md:col-span-2">
          <Switch
            id={habitId}
            aria-label={`${header} is a habit`}
            checked={isHabit}
            onCheckedChange={(on) =>
              onChange({ ...mapping, isHabit: on, inputType: on ? 'boolean' : mapping.inputType })
            }
          />
          <span className="md:hidden">Habit</span>
        </label>
      )}
    </li>
  )
}

function MetricMappingSelect({ mapping, onChange }: MappingRowProps) {
  // Pairs of a category and its metrics, built once per mounted select because the choices do not
  // depend on the mapping.
  const groups = useMemo(() => [...groupBy(metricChoices(), ({ category }) => category)], [])
  // A known habit is no metric of the list.
  const isListed =
    mapping.metricKey !== null && groups.some(([, all]) => all.some(({ key }) => key === mapping.metricKey))

  // Skipping only sets the flag and keeps the rest of the mapping. Custom drops the metric and
  // takes the column's header as the name. For a real metric, `mapToMetric` works out the whole
  // new mapping.
  function choose(value: string) {
    if (value === SKIP) onChange({ ...mapping, skip: true })
    else if (value === CUSTOM) onChange({ ...mapping, skip: false, metricKey: null, metricName: mapping.header })
    else onChange(mapToMetric(mapping, value))
  }

  // Skip wins over any metric the mapping still holds. A key that is not in the list shows as
  // Custom, since a select cannot show a value it has no option for. `isListed` already rules out
  // null, which is why the assertion on the key holds.
  return (
    <select
      aria-label={`${mapping.header} maps to`}
      value={mapping.skip ? SKIP : isListed ? mapping.metricKey! : CUSTOM}
      onChange={(event) => choose(event.target.value)}
      className={cn(FIELD_CLASS, 'h-9 w-full px-2 text-sm touch:h-11 phone:text-base')}
    >
      <option value={SKIP}>Skip</option>
      <option value={CUSTOM}>Custom</option>
      {groups.map(([category, metrics]) => (
        <optgroup key={category} label={category}>
          {metrics.map(({ key, name }) => (
            <option key={key} value={key}>
              {name}
            </option>
          ))}
        </optgroup>
      ))}
    </select>
  )
}
