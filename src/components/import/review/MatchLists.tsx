/*
 * Shows how the exercise and food names of an imported plan were matched, with badges for the
 * totals and short lists for the entries that deserve attention. Exercises can be corrected: a
 * pick in a row is written into the import answers by chooseExercise and handed to the parent.
 * Foods are only displayed. Both use FirstOf, so a long list starts with its first entries and a
 * button for the others.
 */
import { ArrowRight } from 'lucide-react'
import { Badge } from '@/components/ui/Badge'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { chooseExercise } from '@/lib/import/jobs/answers'
import type { ExerciseMatch, FoodMatch, ImportAnswers } from '@/lib/import/jobs/records'
import { FirstOf } from './ImportDecisions'

/**
 * Stands for "no choice made" inside the select, whose values are strings. It is turned back into
 * null before the choice is reported.
 */
const EXERCISE_KEEP = '__keep__'

interface ExerciseMatchListProps {
  exercises: ExerciseMatch[]
  answers: ImportAnswers
  onChange: (answers: ImportAnswers) => void
}

/** Which exercises of the library a program's names stand for. */
export function ExerciseMatchList({ exercises, answers, onChange }: ExerciseMatchListProps) {
  // A match is exact only if the names also agree in full: an exercise that was matched but has
  // one entry in lost still counts as worth a look. Absent lists count as empty.
  const isExact = ({ matched, added = [], lost = [] }: ExerciseMatch) => matched && added.length + lost.length === 0
  // Of 20 exercises with 3 doubtful ones, the badges read 17 matched exactly and 3 worth a look,
  // and only those 3 get a row.
  const doubtful = exercises.filter((exercise) => !isExact(exercise))
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap gap-2">
        <Badge variant="success">{exercises.length - doubtful.length} matched exactly</Badge>
        {doubtful.length > 0 && <Badge variant="warning">{doubtful.length} worth a look</Badge>}
      </div>
      <FirstOf
        items={doubtful}
        render={(exercise) => (
          <ExerciseRow
            key={exercise.name}
            exercise={exercise}
            chosen={answers.exercises?.[exercise.name]}
            onChoose={(id) => onChange(chooseExercise(answers, exercise.name, id))}
          />
        )}
      />
    </div>
  )
}

/**
 * One shared element for both lists. The label lets a screen reader read the arrow as a word
 * between the two names.
 */
const BECOMES = <ArrowRight aria-label="becomes" className="inline size-3.5 text-muted-foreground" />

interface ExerciseRowProps {
  exercise: ExerciseMatch
  /**
   * Undefined as long as the answers hold no entry under this exercise name; the select then
   * stands on the keep option.
   */
  chosen: string | undefined
  /**
   * Null means going back to the proposal, which is either the matched exercise or a new one.
   */
  onChoose: (id: string | null) => void
}

/**
 * Without alternatives there is no select, and the proposal stands as it is. The text before the
 * select describes that proposal and does not change with the choice; the choice shows in the
 * select alone.
 */
function ExerciseRow({ exercise, chosen, onChoose }: ExerciseRowProps) {
  const { name, matched, matched_name, added = [], lost = [], alternatives = [] } = exercise
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-1 text-sm">
      <p className="wrap-anywhere min-w-48 flex-1">
        {name} {BECOMES} {matched ? matched_name : 'will be created as a new exercise'}
        <span className="text-warning">
          {added.length > 0 && ` · adds ${added.join(', ')}`}
          {lost.length > 0 && ` · drops ${lost.join(', ')}`}
        </span>
      </p>
      {alternatives.length > 0 && (
        <NativeSelect
          aria-label={`Exercise for ${name}`}
          className="w-56"
          value={chosen ?? EXERCISE_KEEP}
          onChange={(id) => onChoose(id === EXERCISE_KEEP ? null : id)}
          options={[
            { value: EXERCISE_KEEP, label: matched ? `Keep ${matched_name}` : 'Create it as written' },
            ...alternatives.map(({ id, name }) => ({ value: id, label: name })),
          ]}
        />
      )}
    </div>
  )
}

/** Which foods of a plan the database knows, and under which other names. */
export function FoodMatchList({ foods }: { foods: FoodMatch[] }) {
  // A food without a status is not counted as kept, so it falls into the matched total of the
  // first badge.
  const kept = foods.filter(({ status }) => status && status !== 'matched')
  // A part of kept, so it is subtracted there to count nobody twice: 10 foods with 3 kept, 1 of
  // them empty, give 7 matched, 2 with own macros and 1 with 0 kcal.
  const empty = kept.filter(({ is_empty }) => is_empty).length
  // Chosen by matched_name alone, whatever the status. Foods matched under their own name are left
  // out, since there is nothing to compare.
  const renamed = foods.filter(({ matched_name }) => matched_name)
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap gap-2">
        <Badge variant="success">{foods.length - kept.length} matched to the food database</Badge>
        {kept.length > empty && <Badge variant="warning">{kept.length - empty} kept with your own macros</Badge>}
        {empty > 0 && <Badge variant="warning">{empty} kept with 0 kcal</Badge>}
      </div>
      <FirstOf
        items={kept}
        render={({ name, quantity, unit, reason }) => (
          <p key={`${name} ${reason}`} className="wrap-anywhere text-sm">
            {name}
            {quantity ? ` ${quantity}${unit === 'piece' ? ' × piece' : ` ${unit}`}` : ''}
            {reason && <span className="text-muted-foreground"> · {reason}</span>}
          </p>
        )}
      />
      <FirstOf
        items={renamed}
        render={({ name, matched_name }) => (
          <p key={name} className="wrap-anywhere text-sm">
            {name} {BECOMES} {matched_name}
          </p>
        )}
      />
    </div>
  )
}
