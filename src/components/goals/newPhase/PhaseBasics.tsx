/*
 * Edits the basic facts of a new phase: its type, start date, planned weeks and, on request, a
 * name and a goal text. Every input is controlled by the phase object and reports its edit through
 * phase.change, one field at a time. The only state held here is whether the optional fields are
 * unfolded.
 */
import { useState } from 'react'
import { PhaseDot } from '@/components/goals/PhaseDot'
import { Button } from '@/components/ui/Button'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import type { NewPhase } from '@/hooks/goals/useNewPhase'
import { phaseTypeColor } from '@/lib/goals/phaseColors'
import { PHASE_TYPES } from '@/lib/goals/phases'

/** What kind of phase it is, from when and for how long. */
export function PhaseBasics({ phase }: { phase: NewPhase }) {
  // The start shown comes from the phase itself and not from values, though edits to it go through
  // change like the others. Whether a name is required is also decided by the phase, not here.
  const { values, change, start, needsName } = phase
  // Goes one way: "+ More" sets it to true and then disappears, and nothing folds the fields again
  // while the component stays mounted. The typed name and goal do not depend on it, as they live
  // in phase.values.
  const [showsMore, setShowsMore] = useState(false)
  // Weeks may stay empty; a number is expected between 1 and 520. The alert about a missing name
  // stands outside the unfolded block, so it also shows while the name input is still hidden.
  return (
    <div className="flex flex-col gap-3">
      <div className="grid grid-cols-[minmax(0,1fr)_minmax(0,1fr)_7rem] gap-3 phone:grid-cols-2">
        <Field label="Phase" className="phone:col-span-2">
          {(field) => (
            <Select value={values.type} onValueChange={(type) => change({ type })}>
              <SelectTrigger {...field}>
                <SelectValue />
              </SelectTrigger>
              <SelectContent>
                {PHASE_TYPES.map(({ value, label }) => (
                  <SelectItem key={value} value={value}>
                    <span className="flex items-center gap-2">
                      <PhaseDot color={phaseTypeColor(value)} />
                      {label}
                    </span>
                  </SelectItem>
                ))}
              </SelectContent>
            </Select>
          )}
        </Field>
        <Field label="Start">
          {(field) => (
            <Input {...field} type="date" value={start} onChange={(event) => change({ start: event.target.value })} />
          )}
        </Field>
        <Field label="Weeks">
          {(field) => (
            <NumberField
              {...field}
              min={1}
              max={520}
              title="Planned weeks (needed for Plan for later)"
              placeholder="optional"
              value={values.weeks}
              onChange={(weeks) => change({ weeks })}
            />
          )}
        </Field>
      </div>
      {!showsMore && (
        <p className="text-muted-foreground text-xs">
          <Button variant="link" size="sm" className="-ml-2.5" onClick={() => setShowsMore(true)}>
            + More
          </Button>
          · name, goal
        </p>
      )}
      {showsMore && (
        <div className="grid grid-cols-2 gap-3 phone:grid-cols-1">
          <Input
            aria-label="Phase name"
            maxLength={200}
            value={values.name}
            placeholder="Name, e.g. Winter cut"
            onChange={(event) => change({ name: event.target.value })}
          />
          <Textarea
            grows
            rows={1}
            aria-label="Phase goal"
            maxLength={2000}
            value={values.goal}
            placeholder="Goal, e.g. From 86.5 to about 80.5 kg"
            onChange={(event) => change({ goal: event.target.value })}
          />
        </div>
      )}
      {needsName && (
        <p role="alert" className="text-destructive text-xs">
          A custom phase needs a name.
        </p>
      )}
    </div>
  )
}
