/*
 * Carries the energy calculator's data between what is on file, the texts of the form and the
 * saved record. bmrInputsOf fills the form, bmrFiguresOf reads it back in metric units for the
 * formulas, energyNeedOf turns a formula's result into daily totals, and calculationToSave puts
 * figures and totals together. The unit system passed to the first two must be the same, as the
 * texts don't say which unit they are in.
 */
import { toTenth } from '@/lib/base/numbers'
import { cmToFeetInches, feetInchesToCm, kgToLb, lbToKg, type UnitSystem } from '@/lib/base/units'
import { type BmrFigures, type BmrFormula, isPlausibleBodyFat, type NewBmrCalculation } from './bmr'
import { type ActivityLevelKey, applyPercentAdjustment, type BmrInputs, parseNumberOrNull, tdeeFromBmr } from './energy'

/** What is on file about a client. */
export interface KnownFigures {
  gender?: string | null
  age: number | null
  heightCm?: number | null
  weightKg: number | null
  bodyFat: number | null
}

/** The texts with which the calculator opens; only those of values that are on file. */
export function bmrInputsOf(known: KnownFigures, system: UnitSystem): Partial<BmrInputs> {
  const { gender, age, heightCm, weightKg, bodyFat } = known
  const inputs: Partial<BmrInputs> = {}
  if (gender === 'male' || gender === 'female') inputs.sex = gender
  if (age !== null) inputs.age = String(age)
  // A height of 0 is treated like none. In the imperial system only feet and inches are filled,
  // and the metric field stays out.
  if (heightCm && system === 'imperial') {
    const { feet, inches } = cmToFeetInches(heightCm)
    inputs.heightFeet = String(feet)
    inputs.heightInches = String(inches)
  } else if (heightCm) inputs.height = String(heightCm)
  if (weightKg !== null) inputs.weight = String(toTenth(system === 'imperial' ? kgToLb(weightKg) : weightKg))
  if (bodyFat !== null) inputs.bodyFat = String(toTenth(bodyFat))
  return inputs
}

/** The form's texts in the metric units of the formulas. */
export function bmrFiguresOf(inputs: BmrInputs, system: UnitSystem): BmrFigures {
  const [weight, feet, inches] = [inputs.weight, inputs.heightFeet, inputs.heightInches].map(parseNumberOrNull)
  const isImperial = system === 'imperial'
  // One filled field is enough and the other counts as 0. With both empty the height is null, not
  // 0 cm.
  const hasImperialHeight = feet != null || inches != null
  return {
    sex: inputs.sex || null,
    age: parseNumberOrNull(inputs.age),
    weight: weight != null && isImperial ? lbToKg(weight) : (weight ?? null),
    height: !isImperial
      ? parseNumberOrNull(inputs.height)
      : hasImperialHeight
        ? feetInchesToCm(feet ?? 0, inches ?? 0)
        : null,
    bodyFat: parseNumberOrNull(inputs.bodyFat),
  }
}

/**
 * The two totals are whole kilocalories, while bmr is passed on unrounded until it is saved.
 */
export interface EnergyNeed {
  bmr: number
  tdee: number
  /** After the deficit or surplus. */
  target: number
}

export function energyNeedOf(bmr: number | null, pal: number, percent: number): EnergyNeed | null {
  if (bmr === null || bmr <= 0) return null
  const tdee = tdeeFromBmr(bmr, pal)
  // The target starts from the rounded total, so it agrees with the tdee returned beside it: 2759
  // at -20% gives 2207.
  return { bmr, tdee, target: applyPercentAdjustment(tdee, percent) }
}

interface CalculationSettings {
  clientId: string
  orgId: string
  formula: BmrFormula
  figures: BmrFigures
  system: UnitSystem
  level: ActivityLevelKey
  pal: number
  percent: number
  notes: string
}

/** The record that keeps a calculation. */
export function calculationToSave(need: EnergyNeed, settings: CalculationSettings): NewBmrCalculation {
  const { formula, figures, system, level, pal, percent, notes } = settings
  const { sex, weight, height, age, bodyFat } = figures
  // The same plausibility check as for the formulas, so an entry of 0 or 70 and above yields no
  // lean mass.
  const hasLeanMass = weight !== null && isPlausibleBodyFat(bodyFat)
  // The sign of percent decides the goal's name, and its size follows without the sign: -20
  // becomes deficit_20, 15 becomes surplus_15. The figures stay metric whatever unit_system says;
  // that only records how they were typed.
  return {
    org_id: settings.orgId,
    client_id: settings.clientId,
    formula: formula.key,
    inputs_json: {
      weight,
      height,
      age,
      gender: sex,
      body_fat: bodyFat,
      lean_mass: hasLeanMass ? weight * (1 - (bodyFat as number) / 100) : null,
      unit_system: system,
    },
    bmr: Math.round(need.bmr),
    activity_level: level,
    activity_multiplier: pal,
    tdee: need.tdee,
    goal_type: percent === 0 ? 'maintain' : `${percent < 0 ? 'deficit' : 'surplus'}_${Math.abs(percent)}`,
    goal_adjustment: Math.round((need.tdee * percent) / 100),
    adjusted_tdee: need.target,
    notes: notes || null,
  }
}
