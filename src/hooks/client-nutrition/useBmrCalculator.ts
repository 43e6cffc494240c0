/*
 * Merges what is on file for a client with what has been typed into the form, works out an energy
 * need from the result and saves it on request. State holds just the typed fields, the settings
 * and the last saved notes; inputs, figures and need are derived anew on each render, so they
 * follow a query that loads late. The returned functions change that state, and the next render
 * carries the change through to the need.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useLatestMetricEntries } from '@/hooks/metrics/useLatestMetricEntries'
import { queryGroup } from '@/hooks/queryGroup'
import { useClientUnitSystem } from '@/hooks/training-log/useClientUnitSystem'
import { clientLocalDate } from '@/lib/base/clientDates'
import { clientQuery } from '@/lib/client/cache'
import { ageOn } from '@/lib/client/profile'
import {
  BMR_FORMULAS,
  type BmrFormulaKey,
  computeFormulaBmr,
  DEFAULT_BMR_FORMULA,
  MIN_BMR_AGE,
  missingFormulaInputs,
} from '@/lib/client-nutrition/bmr'
import { bmrFiguresOf, bmrInputsOf, calculationToSave, energyNeedOf } from '@/lib/client-nutrition/bmrForm'
import {
  type ActivityLevelKey,
  activityLevelByKey,
  type BmrInputs,
  DEFAULT_ACTIVITY_LEVEL,
  EMPTY_BMR_INPUTS,
} from '@/lib/client-nutrition/energy'
import { latestValueIn } from '@/lib/goals/overviewGoals'
import { useSaveBmrCalculation } from './useBmrCalculations'

/** The energy calculator of one client. What is on file fills the fields that the coach leaves alone. */
export function useBmrCalculator(clientId: string, orgId: string) {
  const client = useQuery(clientQuery(clientId))
  const latest = useLatestMetricEntries(clientId, ['sys-weight', 'sys-bodyfat'])
  const onFile = queryGroup({ client, latest })
  const system = useClientUnitSystem(clientId, orgId)
  const [typed, setTyped] = useState<Partial<BmrInputs>>({})
  // The `pal` starts from the default level, so that level and factor agree before anything is
  // chosen.
  const [settings, setSettings] = useState({
    formulaKey: DEFAULT_BMR_FORMULA as BmrFormulaKey,
    level: DEFAULT_ACTIVITY_LEVEL as ActivityLevelKey,
    pal: activityLevelByKey(DEFAULT_ACTIVITY_LEVEL).start,
    /** Of the TDEE; a deficit is negative. */
    percent: 0,
    notes: '',
  })
  // The notes as last saved, compared with the field to find unsaved ones. It begins empty, so a
  // first note counts as unsaved until a save succeeds.
  const [savedNotes, setSavedNotes] = useState('')

  const profile = client.data
  const weighed = latest.data?.['sys-weight']
  const measured = latest.data?.['sys-bodyfat']
  const known = bmrInputsOf(
    {
      gender: profile?.gender,
      age: profile?.date_of_birth ? ageOn(profile.date_of_birth, clientLocalDate(profile.timezone)) : null,
      heightCm: profile?.height_cm,
      weightKg: weighed ? latestValueIn('kg', [weighed]) : null,
      bodyFat: measured?.value ?? null,
    },
    system,
  )
  // Later spreads win, field by field: with 80 on file and 82 typed, the input is 82. The presence
  // of a key in `typed` decides, so a field that was cleared stays empty instead of falling back
  // to the value on file.
  const inputs: BmrInputs = { ...EMPTY_BMR_INPUTS, ...known, ...typed }
  const figures = bmrFiguresOf(inputs, system)

  const formula = BMR_FORMULAS.find(({ key }) => key === settings.formulaKey)!
  // An unknown age doesn't count as a minor's: the flag needs a figure below the limit.
  const isMinor = figures.age !== null && figures.age < MIN_BMR_AGE
  const need = energyNeedOf(computeFormulaBmr(formula, figures), settings.pal, settings.percent)

  const { mutateAsync, isPending } = useSaveBmrCalculation()
  async function save() {
    // Without a need there is nothing to store, and the call ends without a message.
    if (!need) return
    // These are the notes of the render that started the save. Text typed while it runs therefore
    // differs from `savedNotes` afterwards and still counts as unsaved.
    const { notes } = settings
    const calculation = calculationToSave(need, { clientId, orgId, formula, figures, system, ...settings })
    // A failure is reported by itself, and everything stays as it is.
    await mutateAsync(calculation).then(
      () => setSavedNotes(notes),
      () => null,
    )
  }

  return {
    ...settings,
    change: (changes: Partial<typeof settings>) => setSettings((last) => ({ ...last, ...changes })),
    // A new level also resets `pal` to that level's start, discarding a factor that was set by
    // hand. Changing `level` through `change` would leave the old factor in place.
    chooseLevel: (level: ActivityLevelKey) =>
      setSettings((last) => ({ ...last, level, pal: activityLevelByKey(level).start })),
    system,
    inputs,
    figures,
    type: (changes: Partial<BmrInputs>) => setTyped((last) => ({ ...last, ...changes })),
    // A field typed back to what is on file is no longer edited, and neither is an emptied field
    // for which nothing was known.
    isEdited: (field: keyof BmrInputs) => typed[field] !== undefined && typed[field] !== (known[field] ?? ''),
    isKnown: (field: keyof BmrInputs) => known[field] !== undefined,
    /** What is on file is not known, and must not read as missing. */
    hasFailed: onFile.hasFailed('client') || onFile.hasFailed('latest'),
    isRetrying: onFile.isRetrying,
    retry: onFile.retry,
    weighedOn: weighed?.recorded_date,
    measuredOn: measured?.recorded_date,
    formula,
    missing: missingFormulaInputs(formula, figures),
    isMinor,
    need,
    save,
    isSaving: isPending,
    hasUnsavedNotes: settings.notes.trim() !== '' && settings.notes !== savedNotes,
  }
}

export type BmrCalculatorState = ReturnType<typeof useBmrCalculator>
