/*
 * Renders the demonstration views for building a program, browsing exercises and reading
 * progression rules. Their rows come from fixed data, which is only mapped to markup and never
 * changed here. The little state there is, the picks in the assignment form and the exercise
 * search text, lives inside the component that shows it and is gone once that component unmounts.
 */
import { GripVertical, ImageIcon, Plus, Trash2, UserPlus } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { SearchField } from '@/components/ui/SearchField'
import { ChoiceSelect } from '@/components/ui/Select'
import {
  DEMO_CLIENTS,
  DEMO_DAYS,
  DEMO_EXERCISES,
  DEMO_TIME_ZONES,
  DEMO_WORKOUT_ROWS,
  PROGRESSION_RULES,
  SAFETY_CONSTRAINTS,
} from '@/data/program/demonstration'

/**
 * Yields W1 to W7. The labels double as React keys, so they have to stay distinct.
 */
const WEEKS = Array.from({ length: 7 }, (_, at) => `W${at + 1}`)
/**
 * Uses each name as both value and label, so the state of a select holds the displayed name
 * itself, and the names in a list must be unique.
 */
const optionsOf = (names: readonly string[]) => names.map((name) => ({ value: name, label: name }))

/**
 * From the lg breakpoint on, the form takes a fixed 18rem column beside the calendar and the
 * workout; below it everything stacks. minmax(0,1fr) allows the wide column to become narrower
 * than its content, which a bare 1fr would refuse. Days and workout rows are keyed by day and
 * exercise name, so neither may occur twice in its list. The delete button is hidden by opacity
 * rather than removed, which keeps its space in the row and lets the keyboard reach it, whereupon
 * it becomes visible.
 */
export const DemoBuilder = () => (
  <div className="grid items-start gap-4 lg:grid-cols-[minmax(0,1fr)_18rem]">
    <div className="flex min-w-0 flex-col gap-4">
      <Card className="p-4">
        <h2 className="mb-3 font-semibold text-heading">Program Calendar</h2>
        <div className="mb-3 flex flex-wrap gap-1.5">
          {WEEKS.map((week, at) => (
            <Button key={week} size="sm" variant={at === 0 ? 'default' : 'outline'}>
              {week}
            </Button>
          ))}
        </div>
        <ul className="grid grid-cols-[repeat(auto-fill,minmax(5.5rem,1fr))] gap-2">
          {DEMO_DAYS.map(([day, label]) => (
            <li key={day} className="min-h-20 rounded-control border border-border p-2 text-xs">
              <p className="text-muted-foreground">{day}</p>
              {label && <p className="mt-1.5 rounded-[6px] bg-primary/8 px-1.5 py-1 font-medium">{label}</p>}
            </li>
          ))}
        </ul>
      </Card>
      <Card className="p-4">
        <div className="mb-2 flex flex-wrap items-center justify-between gap-2">
          <h2 className="font-semibold text-heading">Push Day A</h2>
          <Button variant="outline" size="sm">
            <Plus />
            Add Exercise
          </Button>
        </div>
        <ul className="divide-y divide-border">
          {DEMO_WORKOUT_ROWS.map((row) => (
            <li key={row.exercise} className="group flex min-h-11 items-center gap-2 py-1.5 text-dense">
              <GripVertical className="size-4 shrink-0 text-muted-foreground" aria-hidden />
              <span className="flex min-w-0 flex-1 flex-wrap items-center gap-x-4 gap-y-0.5">
                <span className="min-w-40 flex-1 font-medium">{row.exercise}</span>
                <span className="text-muted-foreground">{row.sets} sets</span>
                <span className="text-muted-foreground">{row.reps} reps</span>
                <span className="text-muted-foreground">RIR {row.rir}</span>
                <span className="text-muted-foreground">{row.rest}</span>
              </span>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label={`Delete ${row.exercise}`}
                className="opacity-0 focus-visible:opacity-100 group-hover:opacity-100 touch:opacity-100"
              >
                <Trash2 />
              </Button>
            </li>
          ))}
        </ul>
      </Card>
    </div>
    <DemoAssignment />
  </div>
)

/**
 * Each Field hands props to its child function, which spreads them onto the control first, so that
 * the value and onChange written after them win. As a function declaration it is hoisted and can
 * be used by the builder above.
 */
function DemoAssignment() {
  const [client, setClient] = useState('')
  // Starts on the first zone of the same list that fills the options, so the select has a matching
  // option from the outset. The list must not be empty: the assertion hides an undefined from the
  // type checker only.
  const [timeZone, setTimeZone] = useState(DEMO_TIME_ZONES[0]!)
  return (
    <Card className="flex flex-col gap-4 p-4">
      <h2 className="font-semibold text-heading">Assign Program</h2>
      <Field label="Select Clients">
        {(field) => (
          <ChoiceSelect
            {...field}
            placeholder="Choose clients..."
            value={client}
            options={optionsOf(DEMO_CLIENTS)}
            onChange={setClient}
          />
        )}
      </Field>
      <Field label="Start Date">{(field) => <Input {...field} type="date" />}</Field>
      <Field label="Timezone">
        {(field) => (
          <ChoiceSelect {...field} value={timeZone} options={optionsOf(DEMO_TIME_ZONES)} onChange={setTimeZone} />
        )}
      </Field>
      <Button>
        <UserPlus />
        Assign to Selected
      </Button>
    </Card>
  )
}

/**
 * Keeps its search text itself, unlike the program library, whose parent holds it. Cards are keyed
 * by id, so two exercises may share a name. The overflow-hidden on the card clips the grey picture
 * area to the card's outline.
 */
export function DemoExercises() {
  const [search, setSearch] = useState('')
  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap gap-2">
        <SearchField placeholder="Search exercises..." value={search} onChange={setSearch} className="grow basis-56" />
        <Button>
          <Plus />
          Create Exercise
        </Button>
      </div>
      <ul className="grid grid-cols-[repeat(auto-fill,minmax(13rem,1fr))] gap-3">
        {DEMO_EXERCISES.map(({ id, name, muscle, equipment }) => (
          <li key={id}>
            <Card className="overflow-hidden">
              <div className="flex h-28 items-center justify-center bg-muted text-muted-foreground">
                <ImageIcon className="size-6" aria-hidden />
              </div>
              <div className="p-3">
                <h2 className="font-medium text-sm">{name}</h2>
                <p className="text-muted-foreground text-xs">
                  {muscle} • {equipment}
                </p>
              </div>
            </Card>
          </li>
        ))}
      </ul>
    </div>
  )
}

/**
 * Both lists are read-only and keyed by their visible text, so rule names and constraint labels
 * must be unique. A rule's badge follows its isActive flag. A constraint gets a badge only if its
 * value is exactly 'Enabled'; other values, a number with its unit for instance, are printed in
 * bold.
 */
export const DemoProgression = () => (
  <div className="grid items-start gap-4 lg:grid-cols-2">
    <Card className="p-4">
      <h2 className="mb-1 font-semibold text-heading">Progression Rules</h2>
      <ul className="divide-y divide-border">
        {PROGRESSION_RULES.map(({ name, description, isActive }) => (
          <li key={name} className="flex items-center gap-3 py-3">
            <div className="min-w-0 flex-1">
              <p className="font-medium text-sm">{name}</p>
              <p className="text-muted-foreground text-sm">{description}</p>
            </div>
            <Badge variant={isActive ? 'success' : 'neutral'}>{isActive ? 'Active' : 'Inactive'}</Badge>
          </li>
        ))}
      </ul>
    </Card>
    <Card className="p-4">
      <h2 className="mb-1 font-semibold text-heading">Safety Constraints</h2>
      <ul className="divide-y divide-border">
        {SAFETY_CONSTRAINTS.map(({ label, value }) => (
          <li key={label} className="flex items-center justify-between gap-3 py-3 text-sm">
            {label}
            {value === 'Enabled' ? <Badge variant="success">{value}</Badge> : <strong>{value}</strong>}
          </li>
        ))}
      </ul>
    </Card>
  </div>
)
