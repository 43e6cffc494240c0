/*
 * Edits the list of rules by which a challenge gives points. The parent owns the array, and each
 * edit hands it a new one instead of changing the old. Automatic rules are drawn from a fixed
 * catalogue and are on exactly when the array holds an automatic rule with the same key, while
 * manual rules exist only in the array. Rows report partial changes, which are merged into the
 * rule by its key; streak tiers have no key and are addressed by position. Only which row is
 * unfolded is kept here as state.
 */
import { ChevronDown, ChevronUp, Flame, Plus, X } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Input } from '@/components/ui/Input'
import { NumberField } from '@/components/ui/NumberField'
import { Separator } from '@/components/ui/Separator'
import { Switch } from '@/components/ui/Switch'
import { cn } from '@/lib/base/classes'
import { formatNumber } from '@/lib/base/formats'
import type { GroupPointsRule } from '@/lib/groups/records'
import { AUTO_POINT_RULES, type AutoPointRule, switchedOn, WHAT_COUNTS } from '@/lib/groups/rules'

interface WholeNumberProps {
  label: string
  value: number
  /** What an emptied field, and 0, become. */
  fallback: number
  onChange: (value: number) => void
  className?: string
}

/**
 * Keeps 0 out of the stored rules. With a fallback of 2, typing 0 hands 2 to the parent.
 */
function WholeNumber({ label, value, fallback, onChange, className }: WholeNumberProps) {
  return (
    <NumberField
      aria-label={label}
      value={value}
      className={cn('w-16', className)}
      onChange={(typed) => onChange(typed || fallback)}
    />
  )
}

interface PointsRulesEditorProps {
  rules: GroupPointsRule[]
  /**
   * Gets the complete new list, with automatic and manual rules together, and must pass it back as
   * `rules` for an edit to show.
   */
  onChange: (rules: GroupPointsRule[]) => void
}

/** What a challenge gives points for: by itself, from what clients log, and by the coach's hand. */
export function PointsRulesEditor({ rules: given, onChange }: PointsRulesEditorProps) {
  // Guards against a value that is no array in spite of its type, on which find, filter and map
  // below would throw.
  const rules = Array.isArray(given) ? given : []
  // Holds a single key, so opening one rule's details folds up those of another.
  const [expanded, setExpanded] = useState<string | null>(null)

  // Matches by key alone and does not look at the type, so keys have to be unique across automatic
  // and manual rules. The order of the list is kept and the other rule objects are passed on as
  // they are. The merge is shallow: a changed streak_bonus must be the whole list of tiers.
  const update = (key: string, changes: Partial<GroupPointsRule>) =>
    onChange(rules.map((rule) => (rule.key === key ? { ...rule, ...changes } : rule)))
  const remove = (key: string) => onChange(rules.filter((rule) => rule.key !== key))

  function addManual() {
    // Two presses within one millisecond are two rules.
    let stamp = Date.now()
    // Counts upwards until the key is free. If manual_1000 and manual_1001 exist and the clock
    // says 1000, the new rule becomes manual_1002. A shared key would make update and remove hit
    // both rules, and React would see the same key twice.
    while (rules.some(({ key }) => key === `manual_${stamp}`)) stamp += 1
    // Starts without a label, so that the placeholder shows, and with 1 point, the same number an
    // emptied points field falls back to.
    onChange([...rules, { key: `manual_${stamp}`, label: '', points: 1, type: 'manual' }])
  }

  return (
    <div className="flex flex-col gap-4">
      <section className="flex flex-col gap-2">
        <RulesHead title="Auto-Tracked Rules" text="Points awarded automatically when clients log their data." />
        {AUTO_POINT_RULES.map((entry) => (
          <AutoRuleRow
            key={entry.key}
            entry={entry}
            rule={rules.find((rule) => rule.type === 'auto' && rule.key === entry.key)}
            isExpanded={expanded === entry.key}
            onExpand={(open) => setExpanded(open ? entry.key : null)}
            onSwitch={(on) => {
              // A rule is switched on by appending it, built afresh from the catalogue entry.
              // Points, target and streak tiers set earlier are therefore not restored after
              // switching off and on again. The early return keeps the removal below for switching
              // off.
              if (on) return onChange([...rules, switchedOn(entry)])
              remove(entry.key)
              // Forgets the unfolded row if it was this one; otherwise its details would spring
              // open as soon as the rule is switched on again. Another rule's open details are
              // left alone.
              setExpanded((key) => (key === entry.key ? null : key))
            }}
            onChange={(changes) => update(entry.key, changes)}
          />
        ))}
      </section>
      <Separator />
      <section className="flex flex-col gap-2">
        <RulesHead title="Manual Rules" text="Points awarded manually by coaches." />
        {rules
          .filter((rule) => rule.type === 'manual')
          .map((rule) => (
            <div key={rule.key} data-item className="flex items-center gap-2">
              <Input
                aria-label="Rule label"
                placeholder="Rule label (e.g. Completed workout)"
                value={rule.label}
                onChange={(event) => update(rule.key, { label: event.target.value })}
                className="flex-1"
              />
              <WholeNumber
                label="Points"
                value={rule.points}
                fallback={1}
                onChange={(points) => update(rule.key, { points })}
              />
              <span className="text-muted-foreground text-xs">pts</span>
              <RemoveButton label={`Remove ${rule.label || 'rule'}`} onClick={() => remove(rule.key)} />
            </div>
          ))}
        <Button variant="outline" size="sm" className="self-start" onClick={addManual}>
          <Plus />
          Add Manual Rule
        </Button>
      </section>
    </div>
  )
}

const RulesHead = ({ title, text }: { title: string; text: string }) => (
  <div>
    <h4 className="font-semibold text-sm">{title}</h4>
    <p className="text-muted-foreground text-xs">{text}</p>
  </div>
)

/**
 * The button shows only an icon, so the label is the only name a screen reader has for it.
 */
const RemoveButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button variant="ghost" size="icon-sm" aria-label={label} className="text-muted-foreground" onClick={onClick}>
    <X />
  </Button>
)

interface AutoRuleRowProps {
  entry: AutoPointRule
  /** Nothing while the rule is off. */
  rule: GroupPointsRule | undefined
  /**
   * Has an effect only while the rule is on, as the details need a rule to edit.
   */
  isExpanded: boolean
  onExpand: (open: boolean) => void
  onSwitch: (on: boolean) => void
  /**
   * Takes only the changed fields; the parent component merges them into the rule with this
   * entry's key.
   */
  onChange: (changes: Partial<GroupPointsRule>) => void
}

/**
 * The presence of `rule` stands for being on: it sets the switch, the highlight and whether points
 * and details can be edited. Name, icon and explanation come from the catalogue entry, so a row
 * looks complete even while it is off.
 */
function AutoRuleRow({ entry, rule, isExpanded, onExpand, onSwitch, onChange }: AutoRuleRowProps) {
  // The rule's own target goes before the catalogue's default: a default of 8 shows until the rule
  // stores 10, say. The field appears only for entries that have a default target, and an emptied
  // or zero target is stored as 1.
  const target = rule?.target_value ?? entry.target_value
  return (
    <div className={cn('rounded-card border border-border', rule && 'border-primary/30 bg-primary/4')}>
      <div className="flex min-h-11 flex-wrap items-center gap-x-2 gap-y-1 px-3 py-1.5">
        <span aria-hidden>{entry.icon}</span>
        <span className="min-w-32 flex-1 py-1.5 text-sm">{entry.label}</span>
        <div className="ml-auto flex items-center gap-2">
          {rule && (
            <>
              <WholeNumber
                label={`Points for ${entry.label}`}
                value={rule.points}
                fallback={1}
                onChange={(points) => onChange({ points })}
              />
              <span className="text-muted-foreground text-xs">pts</span>
              <Button
                variant="ghost"
                size="icon-sm"
                aria-label={`Details of ${entry.label}`}
                aria-expanded={isExpanded}
                onClick={() => onExpand(!isExpanded)}
              >
                {isExpanded ? <ChevronUp /> : <ChevronDown />}
              </Button>
            </>
          )}
          <Switch aria-label={entry.label} checked={rule !== undefined} onCheckedChange={onSwitch} />
        </div>
      </div>
      {rule && isExpanded && (
        <div className="flex flex-col gap-3 border-border border-t px-3 py-3">
          {WHAT_COUNTS[entry.key] && <p className="text-muted-foreground text-xs">{WHAT_COUNTS[entry.key]}</p>}
          {entry.target_value !== undefined && (
            <div className="flex items-center gap-2 text-sm">
              <span>Target</span>
              <NumberField
                aria-label="Target"
                decimals
                className="w-24"
                value={target}
                onChange={(value) => onChange({ target_value: value || 1 })}
              />
              <span className="text-muted-foreground text-xs">{rule.target_unit ?? entry.target_unit}</span>
            </div>
          )}
          <StreakBonusEditor
            streakBonuses={rule.streak_bonus ?? []}
            basePoints={rule.points}
            onChange={(streak_bonus) => onChange({ streak_bonus })}
          />
        </div>
      )}
    </div>
  )
}

/**
 * Derived from the rule's own field, so the tiers here cannot drift away from the stored shape.
 */
type StreakTier = NonNullable<GroupPointsRule['streak_bonus']>[number]

interface StreakBonusEditorProps {
  streakBonuses: StreakTier[]
  /**
   * Serves only to show what a percentage comes to. With 10 base points and a bonus of 25, the row
   * computes 10 * 25 / 100 and shows 2.5 extra points; the tier itself stores just the percentage.
   */
  basePoints: number
  /**
   * Gets the whole new list of tiers. An added tier takes the days of the last one plus 5 and a
   * bonus of 10 percent: an empty list begins with 5 days, and a last tier of 7 days is followed
   * by one of 12.
   */
  onChange: (tiers: StreakTier[]) => void
}

/** More points for days in a row. */
export function StreakBonusEditor({ streakBonuses, basePoints, onChange }: StreakBonusEditorProps) {
  // Tiers carry no id, so the position names the one to change. The list is not sorted after an
  // edit, which keeps a row in its place while its days are being typed.
  const update = (at: number, changes: Partial<StreakTier>) =>
    onChange(streakBonuses.map((tier, index) => (index === at ? { ...tier, ...changes } : tier)))

  return (
    <div className="flex flex-col gap-2">
      <p className="flex items-center gap-1.5 font-medium text-dense">
        <Flame className="size-4 text-warning" aria-hidden />
        Streak Bonuses
      </p>
      {streakBonuses.map((tier, at) => (
        <div key={at} data-item className="flex flex-wrap items-center gap-2 text-sm">
          <WholeNumber
            label="Days in a row"
            value={tier.days}
            fallback={2}
            onChange={(days) => update(at, { days })}
            className="w-14"
          />
          <span className="text-muted-foreground">days →</span>
          <WholeNumber
            label="Bonus in percent"
            value={tier.bonus_pct}
            fallback={1}
            onChange={(bonus_pct) => update(at, { bonus_pct })}
            className="w-14"
          />
          <span className="text-muted-foreground">%</span>
          <span className="text-success text-xs tabular-nums">
            +{formatNumber((basePoints * tier.bonus_pct) / 100, 1)} pts
          </span>
          <RemoveButton
            label="Remove tier"
            onClick={() => onChange(streakBonuses.filter((_, index) => index !== at))}
          />
        </div>
      ))}
      <Button
        variant="ghost"
        size="sm"
        className="self-start"
        onClick={() => onChange([...streakBonuses, { days: (streakBonuses.at(-1)?.days ?? 0) + 5, bonus_pct: 10 }])}
      >
        <Plus />
        Add Streak Tier
      </Button>
    </div>
  )
}
