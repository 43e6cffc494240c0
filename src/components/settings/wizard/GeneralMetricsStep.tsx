/*
 * Lets the coach pick metric categories and, within each, the single metrics to track, plus custom
 * ones typed by hand. The answers live in the wizard's data as a list of category ids and two maps
 * keyed by category, one for chosen metric keys and one for custom names. The step handles whole
 * categories and which one is open; the panel inside an open card edits the two maps. Both send
 * patches through the same `onChange`, and only the open card and the half-typed name are local
 * state.
 */
import { ChevronDown, Plus } from 'lucide-react'
import { type FormEvent, useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { Checkbox } from '@/components/ui/Checkbox'
import { Input } from '@/components/ui/Input'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { TickRow } from '@/components/ui/TickRow'
import { SYSTEM_METRICS } from '@/data/daily-data/systemMetrics'
import { useOrgId } from '@/hooks/core/useOrgId'
import { useDailyLogTemplates } from '@/hooks/daily-data/useDailyLog'
import { usePendingText } from '@/hooks/editing/pendingText'
import { cn } from '@/lib/base/classes'
import { METRIC_CATEGORY_LABELS, type MetricCategory } from '@/lib/settings/metrics'
import { MetricIcon } from '../metrics/MetricIcon'
import type { StepProps } from './SetupSteps'
import { WizardStepFrame } from './WizardStepFrame'

/**
 * The order here is the order of the cards. The descriptions are written by hand and not derived
 * from the metric list, so they need a look when system metrics change.
 */
const CATEGORIES: { id: MetricCategory; description: string }[] = [
  { id: 'body_composition', description: 'Weight, body fat %, lean mass, muscle mass' },
  { id: 'body_measurements', description: 'Chest, waist, arms, thighs (bilateral support)' },
  { id: 'body_vitals', description: 'Resting HR, HRV, blood pressure, blood sugar' },
  { id: 'sleep', description: 'Duration, quality, bedtime, wake time' },
  { id: 'activity', description: 'Steps, active calories, NEAT' },
  { id: 'nutrition', description: 'Water intake, fiber, supplements taken' },
  { id: 'wellness', description: 'Stress, energy, mood, digestion, soreness' },
  { id: 'menstrual_cycle', description: 'Cycle tracking for female clients' },
]

/**
 * Keeps the order of the system list and gives an empty array for a category without metrics.
 */
const metricsOf = (category: string) => SYSTEM_METRICS.filter((metric) => metric.category === category)

export function GeneralMetricsStep({ data, onChange }: StepProps<'metrics'>) {
  // A single id, so opening one category closes the one before.
  const [expanded, setExpanded] = useState<string | null>(null)
  const { selectedCategories, selectedMetrics } = data
  const orgId = useOrgId()
  // False while the templates are loading or when there are none. It only adds a sentence to the
  // subtitle and does not change what can be picked.
  const hasDailyLog = Boolean(useDailyLogTemplates(orgId).data?.length)

  function toggleCategory(id: string) {
    if (selectedCategories.includes(id)) {
      // The category's metric picks and custom names are left in the data on purpose of the step
      // below: selecting it again finds them there.
      return onChange({ selectedCategories: selectedCategories.filter((one) => one !== id) })
    }
    // Earlier picks come back, and a category with none starts with all of its system metrics.
    // Example: with two sleep metrics ticked, switching sleep off and on gives the same two; with
    // every one unticked, it gives the full list.
    const chosen = selectedMetrics[id]?.length ? selectedMetrics[id] : metricsOf(id).map(({ key }) => key)
    // Both fields travel in one patch. Two calls in a row would each be built from the same `data`
    // of this render.
    onChange({
      selectedCategories: [...selectedCategories, id],
      selectedMetrics: { ...selectedMetrics, [id]: chosen },
    })
  }

  return (
    <WizardStepFrame
      title="General Metrics"
      subtitle={`Choose which metrics you want to track for your clients. Select categories, then pick individual metrics.${hasDailyLog ? ' Your daily log stays as it is: change it under Forms.' : ''}`}
    >
      <div className="flex flex-col gap-2">
        {CATEGORIES.map(({ id, description }) => {
          const isSelected = selectedCategories.includes(id)
          // Deselecting hides the panel without clearing `expanded`, so a category that was open
          // is open again when it is reselected, unless another was opened meanwhile.
          const isExpanded = isSelected && expanded === id
          const label = METRIC_CATEGORY_LABELS[id]
          // The chevron button stands outside the label, since a click within the label would also
          // flip the check box. The badge counts chosen keys against the category's system
          // metrics, for example 2/4; custom metrics are not part of either number.
          return (
            <Card key={id} className={cn(isSelected && 'border-primary')}>
              <div className="flex items-center gap-2 pr-2">
                {/* biome-ignore lint/a11y/noLabelWithoutControl: the check box inside */}
                <label className="flex min-w-0 flex-1 cursor-pointer items-center gap-3 py-3 pl-4">
                  <Checkbox aria-label={label} checked={isSelected} onCheckedChange={() => toggleCategory(id)} />
                  <MetricIcon category={id} className="size-5 shrink-0 text-muted-foreground" />
                  <span className="min-w-0">
                    <span className="block font-medium text-sm">{label}</span>
                    <span className="block text-muted-foreground text-xs">{description}</span>
                  </span>
                </label>
                {isSelected && (
                  <>
                    <Badge className="tabular-nums">
                      {selectedMetrics[id]?.length ?? 0}/{metricsOf(id).length}
                    </Badge>
                    <Button
                      variant="ghost"
                      size="icon-sm"
                      aria-label={`Metrics of ${label}`}
                      aria-expanded={isExpanded}
                      onClick={() => setExpanded(isExpanded ? null : id)}
                    >
                      <ChevronDown className={cn('transition-transform', isExpanded && 'rotate-180')} />
                    </Button>
                  </>
                )}
              </div>
              {isExpanded && <CategoryMetrics category={id} data={data} onChange={onChange} />}
            </Card>
          )
        })}
      </div>
    </WizardStepFrame>
  )
}

function CategoryMetrics({ category, data, onChange }: StepProps<'metrics'> & { category: string }) {
  const [name, setName] = useState('')
  // A category may have no entry in either map yet, so both lists fall back to empty.
  const chosen = data.selectedMetrics[category] ?? []
  const custom = data.customMetrics[category] ?? []
  // Replaces the names of this category and copies the other categories' lists unchanged.
  const setCustom = (names: string[]) => onChange({ customMetrics: { ...data.customMetrics, [category]: names } })
  // Unticking the last metric leaves an empty list and the category still selected, so its badge
  // then counts 0.
  const toggle = (key: string) =>
    onChange({
      selectedMetrics: {
        ...data.selectedMetrics,
        [category]: chosen.includes(key) ? chosen.filter((one) => one !== key) : [...chosen, key],
      },
    })

  // Blank text and exact repeats are dropped, and the field is cleared either way. " Grip " is
  // stored as "Grip"; "grip" after that counts as a new name, because the comparison is
  // case-sensitive.
  function add() {
    const added = name.trim()
    if (added && !custom.includes(added)) setCustom([...custom, added])
    setName('')
  }
  // The handler returned here runs when the input loses focus, with `add` as the way to take the
  // typed text. As `add` empties the field, a later call finds nothing left to add.
  const takeWhenLeft = usePendingText({ text: name, take: add })
  // Enter and the plus button both arrive here. Without `preventDefault` the browser would submit
  // the form and reload the page.
  function submit(event: FormEvent) {
    event.preventDefault()
    add()
  }

  // The chips use the name itself as key, which relies on `add` refusing repeats. Removing a chip
  // filters by that same name.
  return (
    <div className="flex flex-col gap-3 border-border border-t p-4">
      <div className="grid gap-x-6 gap-y-1 sm:grid-cols-2">
        {metricsOf(category).map((metric) => (
          <TickRow key={metric.key} checked={chosen.includes(metric.key)} onToggle={() => toggle(metric.key)}>
            {metric.name} {metric.unit && <span className="text-muted-foreground">({metric.unit})</span>}{' '}
            {metric.is_bilateral && <Badge>L/R</Badge>}
          </TickRow>
        ))}
      </div>
      {custom.length > 0 && (
        <div className="flex flex-wrap gap-1.5">
          {custom.map((one) => (
            <RemovableChip key={one} label={one} onRemove={() => setCustom(custom.filter((other) => other !== one))} />
          ))}
        </div>
      )}
      <form onSubmit={submit} className="flex gap-2">
        <Input
          aria-label="Add custom metric"
          autoComplete="off"
          maxLength={255}
          placeholder="Add custom metric…"
          value={name}
          onChange={({ target }) => setName(target.value)}
          onBlur={takeWhenLeft}
        />
        <Button type="submit" variant="outline" size="icon" aria-label="Add">
          <Plus />
        </Button>
      </form>
    </div>
  )
}
