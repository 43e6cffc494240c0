/** An estimate of a client's energy need that was kept. Everything is metric. */
export interface BmrCalculation {
  id: string
  client_id: string
  org_id: string
  formula: string
  inputs_json: {
    weight: number | null
    height: number | null
    age: number | null
    /**
     * Filled from the sex that was calculated with; null where none was chosen.
     */
    gender: string | null
    body_fat: number | null
    /**
     * Kilograms without fat, such as 68 for 80 kg at 15%; null when the weight or a plausible body
     * fat was missing.
     */
    lean_mass: number | null
    unit_system: string | null
  }
  bmr: number
  activity_level: string
  activity_multiplier: number
  tdee: number
  /** "maintain", "deficit_20" */
  goal_type: string
  /**
   * Kilocalories with their sign, not a percentage: 20% off 2759 is kept as -552.
   */
  goal_adjustment: number | null
  adjusted_tdee: number
  notes: string | null
  created_at: string
}

export type NewBmrCalculation = Omit<BmrCalculation, 'id' | 'created_at'> & { id?: string }

/** What the formulas take, in metric units. */
export interface BmrFigures {
  sex: 'male' | 'female' | null
  age: number | null
  /** Kilograms. */
  weight: number | null
  /** Centimetres. */
  height: number | null
  /** Percent of the body weight. */
  bodyFat: number | null
}

export type BmrFormulaKey = 'mifflin_st_jeor' | 'ten_haaf' | 'cunningham' | 'henry_oxford'

export interface BmrFormula {
  key: BmrFormulaKey
  name: string
  who: string
  description: string
  /**
   * The fields that must be filled before compute may run. Their order is the order in which
   * missing ones are reported.
   */
  needs: (keyof BmrFigures)[]
  /** Kilocalories a day, unrounded. */
  compute: (figures: FullFigures) => number
}

/**
 * The figures without their nulls, so that compute can do plain arithmetic. Only the fields listed
 * in needs are sure to be real; the others may hold a fallback.
 */
type FullFigures = { [Key in keyof BmrFigures]: NonNullable<BmrFigures[Key]> }

const BODY: (keyof BmrFigures)[] = ['sex', 'age', 'weight', 'height']

export const BMR_FORMULAS: BmrFormula[] = [
  {
    key: 'mifflin_st_jeor',
    name: 'Mifflin-St Jeor',
    who: 'General population',
    description: 'Best for the general population, including overweight. Tends to underestimate in people who train.',
    needs: BODY,
    // For a man of 30 with 80 kg and 180 cm: 800 + 1125 - 150 + 5 = 1780. The same figures for a
    // woman give 1614.
    compute: ({ sex, age, weight, height }) => 10 * weight + 6.25 * height - 5 * age + (sex === 'male' ? 5 : -161),
  },
  {
    key: 'ten_haaf',
    name: 'Ten Haaf',
    who: 'Trains regularly · ages 18–35',
    description: 'For clients who train regularly. No body fat needed. Tested in adults 18–35.',
    needs: BODY,
    // This equation takes metres, hence the division of the centimetres by 100.
    compute: ({ sex, age, weight, height }) =>
      11.936 * weight + 587.728 * (height / 100) - 8.129 * age + 29.279 + (sex === 'male' ? 191.027 : 0),
  },
  {
    key: 'cunningham',
    name: 'Cunningham',
    who: 'Trained, muscular · needs body fat %',
    description:
      'For trained, muscular clients. Needs a reliable body fat %; the result is only as good as that number.',
    needs: ['weight', 'bodyFat'],
    // Works on lean mass alone: 80 kg at 20% fat leaves 64 kg, and 500 + 22 × 64 = 1908. Sex and
    // age play no part.
    compute: ({ weight, bodyFat }) => 500 + 22 * weight * (1 - bodyFat / 100),
  },
  {
    key: 'henry_oxford',
    name: 'Henry (Oxford)',
    who: 'UK and EU guidelines',
    description: 'The equation used by UK and EU guidelines. Close to Mifflin for the general population.',
    needs: BODY,
    compute: ({ sex, age, weight, height }) => {
      // The upper ends are exclusive: 29 is in the first band, 30 and 59 in the second, 60 in the
      // third.
      const band = age < 30 ? 0 : age < 60 ? 1 : 2
      // HENRY is declared further down, which works because this runs only when called, after the
      // module has loaded. Each sex needs exactly one row for each of the three bands, in this
      // order.
      const [perKg, perMetre, base] = HENRY[sex][band]!
      return perKg * weight + perMetre * (height / 100) + base
    },
  },
]

/** By sex and age (below 30, below 60, older): for each kilogram, for each metre, and what is added. */
const HENRY: Record<'male' | 'female', [number, number, number][]> = {
  male: [
    [14.4, 313, 113],
    [11.4, 541, -137],
    [11.4, 541, -256],
  ],
  female: [
    [10.4, 615, -282],
    [8.18, 502, -11.6],
    [8.52, 421, 10.7],
  ],
}

export const DEFAULT_BMR_FORMULA: BmrFormulaKey = 'mifflin_st_jeor'
/** The formulas were made for adults. */
export const MIN_BMR_AGE = 18

/**
 * Both bounds are excluded, so 0 and 70 count as no figure. It returns a plain boolean and doesn't
 * narrow the type, so callers still have to deal with null themselves.
 */
export const isPlausibleBodyFat = (bodyFat: number | null | undefined): boolean =>
  bodyFat != null && bodyFat > 0 && bodyFat < 70

/** Nobody weighs or measures 0. */
export const missingFormulaInputs = ({ needs }: Pick<BmrFormula, 'needs'>, figures: BmrFigures) =>
  needs.filter((field) => (field === 'bodyFat' ? !isPlausibleBodyFat(figures.bodyFat) : !figures[field]))

/** Null for minors, and while something that the formula needs is missing. */
export function computeFormulaBmr(formula: BmrFormula, figures: BmrFigures): number | null {
  // An unknown age doesn't count as minor; it stops only the formulas that need an age, so
  // Cunningham can go on without one.
  const isMinor = figures.age !== null && figures.age < MIN_BMR_AGE
  if (isMinor || missingFormulaInputs(formula, figures).length > 0) return null
  const { sex, age, weight, height, bodyFat } = figures
  // The fallbacks satisfy the type for fields that this formula doesn't use. Whatever it needs has
  // passed the check above, so no made-up value enters the result as long as needs names every
  // field that compute reads.
  return formula.compute({
    sex: sex ?? 'male',
    age: age ?? 0,
    weight: weight ?? 0,
    height: height ?? 0,
    bodyFat: bodyFat ?? 0,
  })
}

/**
 * Stored calculations hold the formula as free text, so a key that isn't in the list is shown as
 * it is.
 */
export const bmrFormulaName = (key: string) => BMR_FORMULAS.find((formula) => formula.key === key)?.name ?? key

/**
 * Starts at 36; 35 and an unknown age give no warning. It only advises and doesn't block the
 * calculation.
 */
export const tenHaafAgeWarning = (age: number | null | undefined): string | null =>
  age == null || age <= 35
    ? null
    : `Ten Haaf was tested only in ages 18–35. This client is ${age}: use Mifflin-St Jeor, or Cunningham if they train and body fat % is known.`
