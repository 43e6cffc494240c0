/** What a coach can switch on as questions of a client's daily log, in the order shown. */
export interface MetricCatalogCategory {
  /**
   * These groups are coarser than SystemMetricCategory: weight is under body here and under
   * body_composition there, so the two sets of keys cannot be exchanged.
   */
  key: 'body' | 'health_markers' | 'sleep' | 'nutrition' | 'activity' | 'wellness'
  label: string
  metrics: CatalogMetric[]
}

export interface CatalogMetric {
  /**
   * Apart from sys-blood-pressure, each key in the catalogue also names an entry of
   * SYSTEM_METRICS. Changing one on this side alone would break that match.
   */
  key: string
  label: string
  description?: string
  input_type: DailyLogInputType
  unit?: string
  decimal_places?: number
  /**
   * Bounds for a typed number. Scales do not use them and take their range from defaultScaleMax;
   * in this catalogue Sleep Duration sets both, 0 to 24 hours.
   */
  min?: number
  max?: number
  /** Top of a scale; its bottom is 1. */
  defaultScaleMax?: number
  /** The words at the two ends of a scale. */
  anchors?: ScaleAnchors
  options?: CatalogOption[]
  femaleOnly?: boolean
  settings?: CatalogSettings
  /** Where the value comes from without asking. */
  autoSource?: { tag: string; sentence: string }
}

/**
 * The type blood_pressure takes two readings in one field. SYSTEM_METRICS has no such type and
 * lists systolic and diastolic as separate metrics.
 */
export type DailyLogInputType = 'number' | 'scale' | 'select' | 'boolean' | 'time' | 'text' | 'blood_pressure'

export interface ScaleAnchors {
  min: string
  max: string
}

export interface CatalogOption {
  value: string
  label: string
  /** The number by which the answer is charted and averaged. */
  numeric_value: number
}

/** What a coach may change about a question. */
export interface CatalogSettings {
  /** The first one is the default. */
  unitChoice?: string[]
  /** As yes or no, or as a percentage. */
  askAs?: boolean
  /**
   * Set for Bowel Movement, where the coach may reword the answers.
   */
  editableOptions?: boolean
  target?: { label: string; unit: string }
}

/**
 * Partial, so that a helper's last argument names just the fields that differ from what the helper
 * fills in.
 */
type Extra = Partial<CatalogMetric>

/**
 * The extras are spread last, so they add fields and would also replace a field set above them.
 * Weight becomes a number in kg with one decimal place, plus its description, unit choice and
 * source.
 */
const amount = (key: string, label: string, unit: string, decimal_places: number, extra?: Extra): CatalogMetric => ({
  key,
  label,
  input_type: 'number',
  unit,
  decimal_places,
  ...extra,
})

/**
 * Runs from 1 to 10 unless extra sets another top. The first anchor belongs to 1 and the second to
 * 10, and a high answer is not always a good one: 10 means full of energy for Energy Level but
 * very stressed for Stress Level.
 */
const scale = (key: string, label: string, min: string, max: string, extra?: Extra): CatalogMetric => ({
  key,
  label,
  input_type: 'scale',
  defaultScaleMax: 10,
  anchors: { min, max },
  ...extra,
})

/**
 * Each option is written as value, label, number. The number is given by hand and need not follow
 * the position: None today stands last under Bowel Movement but counts as 0. The label is unpacked
 * as text so that it does not hide the label of the question itself.
 */
const choice = (key: string, label: string, options: [string, string, number][], extra?: Extra): CatalogMetric => ({
  key,
  label,
  input_type: 'select',
  options: options.map(([value, text, numeric_value]) => ({ value, label: text, numeric_value })),
  ...extra,
})

/**
 * The source constants hold wording alone, a short tag and a full sentence. They fetch nothing, so
 * a change in how a value is really obtained has to be carried over to the text by hand.
 */
const SMART_SCALE = {
  tag: 'smart scale (client app)',
  sentence: 'From a connected smart scale once the client app supports it. Otherwise asked.',
}
/**
 * Names two ways to a value before asking: the watch, or the span between the Bedtime and Wake
 * Time questions of the same category, which both have to be on.
 */
const SLEEP_TIMES = {
  tag: 'watch or bedtime + wake',
  sentence:
    'From a connected watch once the client app supports it. Without a watch, calculated when Bedtime and Wake Time are both on. Otherwise asked.',
}
/**
 * Shared by calories, protein, carbs and fat, so a new wording reaches all four at once.
 */
const FOOD_LOG = {
  tag: 'food log',
  sentence:
    'From the food log on days the client logs food in the app, later also from a connected nutrition app (client app). Otherwise asked.',
}
const STEP_COUNTER = {
  tag: 'watch or phone (client app)',
  sentence: 'From a connected watch or phone once the client app supports it. Otherwise asked.',
}
const LOGGED_CARDIO = {
  tag: 'logged cardio',
  sentence: 'From the cardio sessions the client logs that day. Otherwise asked.',
}
const WORKOUT_FEEDBACK = {
  tag: 'post-workout feedback',
  sentence:
    'From the post-workout questions when the client logs the workout in the app with feedback. Otherwise asked.',
}

const CYCLE_DESCRIPTION =
  'Female clients only · mark each period day; feeds the cycle calendar (start/end, phase, next-period prediction)'
/**
 * Fits questions that need no description of their own. Menstrual Cycle sets femaleOnly itself,
 * because it explains more than this short text does.
 */
const ofWomen = { femaleOnly: true, description: 'Female clients only' }

/**
 * The order of categories and of the metrics inside them is the display order, so moving an entry
 * moves the question. The readonly type stops changes to the outer list at compile time, but not
 * to the metrics arrays inside it.
 */
export const METRIC_CATALOG: readonly MetricCatalogCategory[] = [
  {
    key: 'body',
    label: 'Body',
    metrics: [
      amount('sys-weight', 'Weight', 'kg', 1, {
        description: 'Morning weight, same conditions daily',
        settings: { unitChoice: ['kg', 'lb'] },
        autoSource: SMART_SCALE,
      }),
      choice(
        'sys-period-start',
        'Menstrual Cycle',
        [
          ['period', 'Period day', 1],
          ['no_period', 'No period', 0],
        ],
        { femaleOnly: true, description: CYCLE_DESCRIPTION },
      ),
      choice(
        'sys-period-flow',
        'Flow Level',
        [
          ['none', 'None', 0],
          ['spotting', 'Spotting', 1],
          ['light', 'Light', 2],
          ['medium', 'Medium', 3],
          ['heavy', 'Heavy', 4],
        ],
        ofWomen,
      ),
      { key: 'sys-period-symptoms', label: 'Symptoms', input_type: 'text', ...ofWomen },
    ],
  },
  {
    key: 'health_markers',
    label: 'Health Markers',
    metrics: [
      {
        key: 'sys-blood-pressure',
        label: 'Blood Pressure',
        description: 'Systolic / diastolic in one field, e.g. 120 / 80',
        input_type: 'blood_pressure',
        unit: 'mmHg',
      },
      amount('sys-blood-sugar', 'Blood Sugar', 'mg/dL', 0),
    ],
  },
  {
    key: 'sleep',
    label: 'Sleep',
    metrics: [
      amount('sys-sleep', 'Sleep Duration', 'hours', 1, { min: 0, max: 24, autoSource: SLEEP_TIMES }),
      { key: 'sys-sleep-bedtime', label: 'Bedtime', input_type: 'time' },
      { key: 'sys-sleep-waketime', label: 'Wake Time', input_type: 'time' },
      scale('sys-sleep-quality', 'Sleep Quality', 'Terrible', 'Excellent'),
    ],
  },
  {
    key: 'nutrition',
    label: 'Nutrition',
    metrics: [
      amount('sys-calories', 'Calories', 'kcal', 0, { autoSource: FOOD_LOG }),
      amount('sys-protein', 'Protein', 'g', 0, { autoSource: FOOD_LOG }),
      amount('sys-carbs', 'Carbs', 'g', 0, { autoSource: FOOD_LOG }),
      amount('sys-fats', 'Fat', 'g', 0, { autoSource: FOOD_LOG }),
      {
        key: 'sys-nutrition-adherence',
        label: 'Nutrition Adherence',
        description: 'Did the client follow the nutrition plan today?',
        input_type: 'boolean',
        settings: { askAs: true },
      },
      amount('sys-water', 'Water Intake', 'L', 1),
      scale('sys-hunger', 'Hunger Level', 'Not hungry', 'Starving'),
      scale('sys-digestion', 'Digestion', 'Very poor', 'Excellent'),
      choice(
        'sys-bowel-movement',
        'Bowel Movement',
        [
          ['normal', 'Normal', 1],
          ['constipated', 'Constipated', 2],
          ['loose', 'Loose', 3],
          ['none_today', 'None today', 0],
        ],
        { description: 'Coach can rename the options below', settings: { editableOptions: true } },
      ),
    ],
  },
  {
    key: 'activity',
    label: 'Activity',
    metrics: [
      amount('sys-steps', 'Steps', 'steps', 0, {
        settings: { target: { label: 'Daily target', unit: 'steps' } },
        autoSource: STEP_COUNTER,
      }),
      amount('sys-active-calories', 'Active Calories', 'kcal', 0),
      amount('sys-cardio-duration', 'Cardio Duration', 'min', 0, { autoSource: LOGGED_CARDIO }),
      scale('sys-training-rpe', 'Session RPE', 'Very easy', 'Max effort', {
        description: 'Rate of perceived exertion for today’s session',
        autoSource: WORKOUT_FEEDBACK,
      }),
    ],
  },
  {
    key: 'wellness',
    label: 'Wellness',
    metrics: [
      scale('sys-energy', 'Energy Level', 'Exhausted', 'Full of energy'),
      scale('sys-stress', 'Stress Level', 'Calm', 'Very stressed'),
      scale('sys-mood', 'Mood', 'Very low', 'Great'),
      scale('sys-motivation', 'Motivation', 'None', 'Highly motivated'),
      scale('sys-soreness', 'Muscle Soreness', 'None', 'Extremely sore'),
      scale('sys-focus', 'Focus / Mental Clarity', 'Foggy', 'Laser sharp'),
      scale('sys-libido', 'Libido', 'None', 'Very high'),
      scale('sys-recovery', 'Recovery Rating', 'Not recovered', 'Fully recovered'),
    ],
  },
]
