/*
 * Edits the rules that decide when a question is shown, depending on answers to other questions.
 * The rules live in the question's conditions and not in local state: each row reports a complete
 * new rule, and the editor writes the whole list back through one function. The question a row
 * asks about determines which comparisons it offers and which kind of control takes the value.
 */
import { Plus, X } from 'lucide-react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { NumberField } from '@/components/ui/NumberField'
import { useBufferedInput } from '@/hooks/editing/useBufferedInput'
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import type { ConditionRule } from '@/lib/forms/builder/conditions'
import { CONDITION_OPERATORS, conditionOperatorsFor, ruleAbout } from '@/lib/forms/builder/questionSettings'
import { CHOICE_FIELD_TYPES, isLayoutBlock, NUMERIC_FIELD_TYPES } from '@/lib/forms/questionKinds'
import type { ConditionOperator, FieldConditions, FormField } from '@/lib/forms/structure'
import { BlockButton } from '../canvas/BlockControls'
import { SettingSwitchRow } from './SettingsParts'

/**
 * A new row starts from this. Its fieldId matches no question, so the row asks for one first. The
 * same object is reused for each new row, so a change has to build a new rule and not write into
 * this one.
 */
const EMPTY_RULE: ConditionRule = { fieldId: '', operator: 'equals', value: '' }

/** When the question shows, by the answers to others. */
export function ConditionsEditor({ settings, allFields }: { settings: QuestionSettings; allFields: FormField[] }) {
  const { field, change } = settings
  // A question cannot depend on its own answer, and layout blocks are no use as a source. If that
  // leaves no question, the editor renders nothing.
  const others = allFields.filter((one) => one.id !== field.id && !isLayoutBlock(one))
  // A question without conditions reads as no rules joined by "and".
  const { show_if: rules = [], logic = 'and' } = field.conditions ?? {}
  if (!others.length) return null
  // An empty list is stored as undefined, not as conditions without rules. Removing the last rule
  // therefore also turns the switch off. Unless told otherwise, the current logic is kept.
  const store = (show_if: ConditionRule[], nextLogic: FieldConditions['logic'] = logic) =>
    change({ conditions: show_if.length ? { show_if, logic: nextLogic } : undefined })

  // Switching on adds one empty rule; switching off drops all of them and puts the logic back to
  // "and". The ALL / ANY button appears from two rules on, as one rule reads the same either way.
  // Rows are changed with with and toSpliced, which return copies and leave the stored array
  // alone.
  return (
    <div className="space-y-3">
      <SettingSwitchRow
        label="Show only when…"
        description="Only show this question when other answers match"
        checked={rules.length > 0}
        onChange={(isOn) => store(isOn ? [EMPTY_RULE] : [], 'and')}
      />
      {rules.length > 1 && (
        <p className="flex flex-wrap items-center gap-1.5 text-dense">
          Show when
          <Button variant="outline" size="sm" onClick={() => store(rules, logic === 'and' ? 'or' : 'and')}>
            {logic === 'and' ? 'ALL' : 'ANY'}
          </Button>
          conditions match
        </p>
      )}
      {rules.map((rule, index) => (
        <ConditionRow
          key={index}
          rule={rule}
          fields={others}
          onChange={(next) => store(rules.with(index, next))}
          onRemove={() => store(rules.toSpliced(index, 1))}
        />
      ))}
      {rules.length > 0 && (
        <Button variant="ghost" size="sm" onClick={() => store([...rules, EMPTY_RULE])}>
          <Plus /> Add condition
        </Button>
      )}
    </div>
  )
}

interface ConditionRowProps {
  rule: ConditionRule
  /** What a condition can ask about. */
  fields: FormField[]
  /**
   * Receives the full replacement rule, not just the part that changed.
   */
  onChange: (rule: ConditionRule) => void
  onRemove: () => void
}

function ConditionRow({ rule, fields, onChange, onRemove }: ConditionRowProps) {
  // Undefined for a new rule, and for one whose question is not among those offered. The row then
  // shows "Select question..." in place of a name.
  const source = fields.find((field) => field.id === rule.fieldId)
  const allowed = conditionOperatorsFor(source)
  // Keeps the order of CONDITION_OPERATORS. The rule's present operator stays listed even if it
  // does not suit the question, because the select could not show the stored choice without it.
  const operators = CONDITION_OPERATORS.filter(({ value }) => allowed.includes(value) || value === rule.operator)
  // An empty label falls through to the slug, and a missing slug to "Question", so no entry is
  // blank.
  const questions = fields.map((field) => ({
    value: field.id,
    label: field.label || field.smartFieldSlug || 'Question',
  }))
  return (
    <div className="flex items-start gap-1 rounded-control border border-border bg-muted/30 p-2">
      <div className="min-w-0 flex-1 space-y-1.5">
        <NativeSelect
          aria-label="Question"
          value={source ? rule.fieldId : ''}
          options={source ? questions : [{ value: '', label: 'Select question...' }, ...questions]}
          onChange={(fieldId) => {
            // The placeholder matches no field, so picking it changes nothing. For a real
            // question, ruleAbout makes the new rule out of the old one.
            const chosen = fields.find((field) => field.id === fieldId)
            if (chosen) onChange(ruleAbout(rule, chosen))
          }}
        />
        <div className="grid grid-cols-2 gap-1.5">
          <NativeSelect
            aria-label="Comparison"
            value={rule.operator}
            options={operators}
            onChange={(operator) => onChange({ ...rule, operator: operator as ConditionOperator })}
          />
          <ConditionValue source={source} value={rule.value} onChange={(value) => onChange({ ...rule, value })} />
        </div>
      </div>
      <BlockButton label="Remove condition" onClick={onRemove}>
        <X />
      </BlockButton>
    </div>
  )
}

interface ConditionValueProps {
  source: FormField | undefined
  value: unknown
  onChange: (value: string | number) => void
}

/**
 * Picks the control by the source's type: a select for a choice question with options, a number
 * field for a numeric one, and plain text for the rest. Plain text also serves a choice question
 * without options and a row with no question yet.
 */
function ConditionValue({ source, value, onChange }: ConditionValueProps) {
  // Null and undefined become an empty text, while a stored 0 stays "0".
  const stored = value == null ? '' : String(value)
  // Used by the text input alone, but called before the returns below because React needs the same
  // hooks in the same order on each render.
  const [text, type] = useBufferedInput(stored, onChange)
  if (source && CHOICE_FIELD_TYPES.includes(source.type) && source.options?.length) {
    const options = source.options.map((option) => ({ value: option.value, label: option.label || option.value }))
    // A stored answer that is no longer an option is put first in the list. With "red" stored and
    // "blue" and "green" on offer, the select lists red, blue, green and still shows what the rule
    // holds.
    const isKnown = options.some((option) => option.value === stored)
    return (
      <NativeSelect
        aria-label="Answer"
        value={stored}
        options={isKnown ? options : [{ value: stored, label: stored || 'Answer...' }, ...options]}
        onChange={onChange}
      />
    )
  }
  if (source && NUMERIC_FIELD_TYPES.includes(source.type)) {
    // The empty case is handled apart because Number turns an empty text into 0. "7.5" gives 7.5,
    // while "abc" gives NaN, which the field receives as null.
    const number = stored === '' ? null : Number(stored)
    return (
      <NumberField
        aria-label="Value"
        placeholder="Value"
        decimals
        value={Number.isNaN(number) ? null : number}
        onChange={(next) => onChange(next ?? '')}
      />
    )
  }
  return <Input aria-label="Value" placeholder="Value" value={text} onChange={(event) => type(event.target.value)} />
}
