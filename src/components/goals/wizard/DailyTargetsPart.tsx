/*
 * Lets a coach tick a client's daily vitals and give each a low-to-high range. What a row shows
 * comes from three layers: an edit made here, else the client's own target, else the
 * organization's default. Saving checks the ticked rows, converts them from the typed unit to the
 * stored one, and merges them into the client's overrides. The wizard moves on after that has
 * succeeded; on failure the edits stay.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Checkbox } from '@/components/ui/Checkbox'
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { Label } from '@/components/ui/Label'
import { LoadFailed } from '@/components/ui/LoadFailed'
import { NumberField } from '@/components/ui/NumberField'
import { Skeleton } from '@/components/ui/Skeleton'
import { VITAL_DEFINITIONS, type VitalDefinition, type VitalKey } from '@/data/goals/vitals'
import { useClientCoreVitals } from '@/hooks/goals/useClientCoreVitals'
import { toast } from '@/hooks/toast'
import { roundTo } from '@/lib/base/numbers'
import { PartMoves, SkipButton, type WizardPartProps } from './parts'

/**
 * One row as the fields show it, with bounds in the typed unit: 7500 stored steps are 7.5 here.
 * Null is an empty field.
 */
interface TypedVital {
  isOn: boolean
  min: number | null
  max: number | null
}

/** Steps are typed in thousands, up to a hundred. */
const scaleOf = (key: VitalKey) => (key === 'sys-steps' ? 1000 : 1)
/**
 * Compared with the typed bound, before scaling: 100 passes and is stored as 100000 steps, 100.5
 * is refused.
 */
const MOST_THOUSANDS = 100

const unitOf = ({ key, unit }: VitalDefinition) => (key === 'sys-steps' ? 'k steps' : unit)

export function DailyTargetsPart({ clientId, orgId, onContinue, onSkip }: WizardPartProps) {
  const core = useClientCoreVitals(clientId, orgId)
  const { enabledKeys, targets, orgDefaults, updateClientOverrides } = core
  // Keyed by vital and filled on the first change to a row, so an empty object means nothing is
  // unsaved.
  const [edited, setEdited] = useState<Partial<Record<VitalKey, TypedVital>>>({})

  function typedOf({ key }: VitalDefinition): TypedVital {
    // The fallback is for the whole range: a client target with one bound missing doesn't borrow
    // that bound from the organization.
    const range = targets[key] ?? orgDefaults.targets?.[key]
    // The loose comparison catches both null and undefined, and leaves a bound of 0 as 0 instead
    // of an empty field.
    const shown = (bound: number | null | undefined) => (bound == null ? null : bound / scaleOf(key))
    // An empty list of enabled keys is read as no choice made yet, so each row starts ticked.
    const isOn = enabledKeys.length === 0 || enabledKeys.includes(key)
    return edited[key] ?? { isOn, min: shown(range?.min), max: shown(range?.max) }
  }

  async function handleSave() {
    const ticked = VITAL_DEFINITIONS.map((vital) => ({ ...vital, ...typedOf(vital) })).filter(({ isOn }) => isOn)
    // Finds the first bad row, in the order shown, for the message to name. Equal bounds pass.
    // Unticked rows were filtered out before, so a half-filled range there doesn't hold up the
    // save.
    const wrong = ticked.find(({ key, min, max }) => {
      const isTooMany = key === 'sys-steps' && (max ?? 0) > MOST_THOUSANDS
      return min === null || max === null || min > max || isTooMany
    })
    if (wrong) return toast.error(`${wrong.label}: enter a low-to-high range.`)
    const ranges = ticked.map(({ key, min, max }) => {
      // The cast holds because the check above has returned on a null bound. Rounding to two
      // decimals drops floating-point residue left by the multiplication.
      const stored = (bound: number | null) => roundTo((bound as number) * scaleOf(key), 2)
      return [key, { min: stored(min), max: stored(max) }]
    })
    // The overrides are built from the current ones, so stored ranges of unticked vitals survive
    // the spread, while the list of enabled keys is replaced as a whole.
    try {
      await updateClientOverrides.mutateAsync((current) => ({
        enabled: ticked.map(({ key }) => key),
        targets: { ...current.targets, ...Object.fromEntries(ranges) },
      }))
    } catch {
      // It has been reported, and the part stays open with what was typed.
      return
    }
    toast.success('Daily targets saved')
    onContinue()
  }

  if (core.isLoading) return <Skeleton className="h-32" />
  if (core.isFailed) return <LoadFailed inline what="The daily targets" onRetry={core.reload} />
  return (
    <>
      <UnsavedChangesGuard when={Object.keys(edited).length > 0} isSaving={updateClientOverrides.isPending} />
      <div inert={updateClientOverrides.isPending} className="flex flex-col gap-2">
        {VITAL_DEFINITIONS.map((vital) => {
          const typed = typedOf(vital)
          // Copies the whole row as shown, not just the changed field. From then on the row no
          // longer follows the stored targets.
          const change = (changes: Partial<TypedVital>) =>
            setEdited({ ...edited, [vital.key]: { ...typed, ...changes } })
          const hours = vital.key === 'sys-sleep'
          // Shared by both fields of a row. An unticked vital has them disabled but keeps its
          // numbers, so ticking it again brings them back.
          const field = { min: 0, step: vital.step, hours, disabled: !typed.isOn, className: 'h-9 w-20' }
          return (
            <div key={vital.key} className="flex flex-wrap items-center gap-2 text-dense">
              <Label className="w-20 touch:min-h-11">
                <Checkbox checked={typed.isOn} onCheckedChange={(checked) => change({ isOn: checked === true })} />
                {vital.label}
              </Label>
              <NumberField
                {...field}
                aria-label={`${vital.label} from`}
                value={typed.min}
                onChange={(min) => change({ min })}
              />
              <span className="text-muted-foreground">–</span>
              <NumberField
                {...field}
                aria-label={`${vital.label} to`}
                value={typed.max}
                onChange={(max) => change({ max })}
              />
              <span className="text-muted-foreground text-xs">{unitOf(vital)}</span>
            </div>
          )
        })}
      </div>
      <PartMoves>
        <Button busy={updateClientOverrides.isPending} onClick={handleSave}>
          Save & continue
        </Button>
        <SkipButton onSkip={onSkip} />
      </PartMoves>
    </>
  )
}
