/** Definition of a metric that the platform knows by a fixed key. */
export interface SystemMetric {
  /**
   * Has to be unique over all categories, because the lists are flattened into one and the key is
   * what identifies a metric there.
   */
  key: string
  name: string
  category: SystemMetricCategory
  /** Empty for none; "time" for clock times, which are stored as minutes from midnight. */
  unit: string
  /**
   * A select entry carries no options in this type; where answers are mentioned, they stand in the
   * description as plain text.
   */
  input_type: 'number' | 'scale' | 'boolean' | 'select' | 'text' | 'time'
  /** Measured left and right. */
  is_bilateral: boolean
  description: string
  /**
   * Null where no precision is set, as for ratings and for yes-or-no, choice and text metrics.
   * Zero is different and means whole numbers.
   */
  decimal_places: number | null
  /**
   * Null means that no lower limit is defined, which is not the same as a limit of 0, the one that
   * clock times have.
   */
  min_value: number | null
  max_value: number | null
  /** A lower value is the better one. */
  is_inverted?: boolean
}

/**
 * Adding a name here makes METRICS_BY_CATEGORY fail to compile until it has a list for that name,
 * even an empty one.
 */
export type SystemMetricCategory =
  | 'body_composition'
  | 'body_measurements'
  | 'body_vitals'
  | 'sleep'
  | 'activity'
  | 'nutrition'
  | 'wellness'
  | 'menstrual_cycle'

/**
 * The category is left out because a metric gets it from the list it stands in, so the two cannot
 * disagree.
 */
type Definition = Omit<SystemMetric, 'category'>
type Extra = Partial<Definition>

/**
 * Starts from a plain number without unit or limits and lets extra replace any of it, since extra
 * is spread last. A field that is present in extra but undefined would still overwrite its
 * default, so fields without a value should be left out.
 */
const define = (key: string, name: string, description: string, extra: Extra): Definition => ({
  key,
  name,
  unit: '',
  input_type: 'number',
  is_bilateral: false,
  description,
  decimal_places: null,
  min_value: null,
  max_value: null,
  ...extra,
})

/**
 * Leaves both limits null unless extra sets them, as Height does with 100 to 250 and Cycle Day
 * with a minimum of 1. The sides of a bilateral measure are not separate entries; Arms is one
 * metric with is_bilateral set.
 */
const measured = (key: string, name: string, unit: string, decimals: number, description: string, extra?: Extra) =>
  define(key, name, description, { unit, decimal_places: decimals, ...extra })

/**
 * The unit text and the upper limit both state the 10, so a rating with another top would have to
 * replace the two together. Where a high score is the worse one, as for stress, soreness, hunger
 * and anxiety, the entry must pass is_inverted, because the default reads higher as better.
 */
const rated = (key: string, name: string, description: string, extra?: Extra) =>
  define(key, name, description, { input_type: 'scale', unit: '/10', min_value: 1, max_value: 10, ...extra })

/**
 * Minutes from midnight, so 22:30 is 22 * 60 + 30 = 1350 and the upper limit 1440 is 24 * 60, the
 * end of the day. A bedtime after midnight is a small number, 00:30 being 30, so the plain
 * difference between wake time and bedtime goes negative when the night crosses midnight.
 */
const clock = (key: string, name: string, description: string) =>
  define(key, name, description, {
    input_type: 'time',
    unit: 'time',
    decimal_places: 0,
    min_value: 0,
    max_value: 1440,
  })

/**
 * For answers that are not measured: the unit stays empty, and precision and limits stay null. The
 * input type has no default here, so that each entry has to state how it is answered.
 */
const asked = (key: string, name: string, input_type: SystemMetric['input_type'], description: string) =>
  define(key, name, description, { input_type })

/**
 * The order written here is the order of SYSTEM_METRICS: Object.entries keeps the insertion order
 * of such text keys, and flatMap joins the lists one after another, so Height comes first and
 * Cycle Phase last. Each metric is copied there with its list's key as category. The key needs a
 * cast because Object.entries types keys as plain strings, which holds as long as this Record has
 * no other keys.
 */
const METRICS_BY_CATEGORY: Record<SystemMetricCategory, Definition[]> = {
  body_composition: [
    measured('sys-height', 'Height', 'cm', 1, 'Standing height', { min_value: 100, max_value: 250 }),
    measured('sys-weight', 'Weight', 'kg', 1, 'Body weight'),
    measured('sys-bodyfat', 'Body Fat', '%', 1, 'Body fat percentage'),
    measured('sys-bmi', 'BMI', 'kg/m²', 1, 'Body Mass Index'),
    measured('sys-lean-mass', 'Lean Body Mass', 'kg', 1, 'Lean body mass'),
    measured('sys-muscle-mass', 'Muscle Mass', 'kg', 1, 'Total muscle mass'),
  ],
  body_measurements: [
    measured('sys-chest', 'Chest', 'cm', 1, 'Chest circumference'),
    measured('sys-waist', 'Waist', 'cm', 1, 'Waist circumference'),
    measured('sys-hips', 'Hips', 'cm', 1, 'Hip circumference'),
    measured('sys-arms', 'Arms', 'cm', 1, 'Arm circumference (bilateral)', { is_bilateral: true }),
    measured('sys-thighs', 'Thighs', 'cm', 1, 'Thigh circumference (bilateral)', { is_bilateral: true }),
    measured('sys-calves', 'Calves', 'cm', 1, 'Calf circumference (bilateral)', { is_bilateral: true }),
    measured('sys-neck', 'Neck', 'cm', 1, 'Neck circumference'),
    measured('sys-shoulders', 'Shoulders', 'cm', 1, 'Shoulder width'),
  ],
  body_vitals: [
    measured('sys-rhr', 'Resting Heart Rate', 'bpm', 0, 'Morning resting heart rate'),
    measured('sys-hrv', 'HRV', 'ms', 0, 'Heart rate variability'),
    measured('sys-blood-sugar', 'Blood Sugar', 'mg/dL', 0, 'Blood glucose level'),
    measured('sys-bp-systolic', 'Blood Pressure (Systolic)', 'mmHg', 0, 'Systolic blood pressure'),
    measured('sys-bp-diastolic', 'Blood Pressure (Diastolic)', 'mmHg', 0, 'Diastolic blood pressure'),
  ],
  sleep: [
    measured('sys-sleep', 'Sleep Duration', 'hours', 1, 'Hours of sleep'),
    clock('sys-sleep-bedtime', 'Bedtime', 'Bedtime (minutes from midnight)'),
    clock('sys-sleep-waketime', 'Wake Time', 'Wake-up time (minutes from midnight)'),
    rated('sys-sleep-quality', 'Sleep Quality', 'Sleep quality rating'),
  ],
  activity: [
    measured('sys-steps', 'Steps', 'steps', 0, 'Daily step count'),
    measured('sys-active-calories', 'Active Calories', 'kcal', 0, 'Calories burned from activity'),
    measured('sys-cardio-duration', 'Cardio Duration', 'min', 0, 'Cardio session time'),
    measured('sys-workout-duration', 'Workout Duration', 'min', 0, 'Total workout time'),
    measured('sys-training-volume', 'Training Volume', 'kg', 0, 'Total training volume'),
    rated('sys-training-rpe', 'Training Intensity (RPE)', 'Average session RPE'),
    measured('sys-distance', 'Distance', 'km', 1, 'Distance covered'),
  ],
  nutrition: [
    measured('sys-calories', 'Calories', 'kcal', 0, 'Daily calorie intake'),
    measured('sys-protein', 'Protein', 'g', 0, 'Daily protein intake'),
    measured('sys-carbs', 'Carbohydrates', 'g', 0, 'Daily carbohydrate intake'),
    measured('sys-fats', 'Fats', 'g', 0, 'Daily fat intake'),
    measured('sys-fiber', 'Fiber', 'g', 0, 'Daily fiber intake'),
    measured('sys-water', 'Water Intake', 'L', 1, 'Daily water consumption'),
    asked(
      'sys-nutrition-adherence',
      'Nutrition Adherence',
      'boolean',
      'Did the client follow the nutrition plan today?',
    ),
    asked('sys-bowel-movement', 'Bowel Movement', 'select', 'Daily bowel movement (normal/constipated/loose/none)'),
  ],
  wellness: [
    asked('sys-daily-note', 'Daily Note', 'text', 'Free-text daily note to the coach'),
    rated('sys-energy', 'Energy Level', 'Daily energy rating'),
    rated('sys-stress', 'Stress Level', 'Daily stress rating', { is_inverted: true }),
    rated('sys-mood', 'Mood', 'Daily mood rating'),
    rated('sys-soreness', 'Muscle Soreness', 'Overall muscle soreness', { is_inverted: true }),
    rated('sys-hunger', 'Hunger Level', 'Average hunger throughout day', { is_inverted: true }),
    rated('sys-motivation', 'Motivation', 'Training motivation'),
    rated('sys-digestion', 'Digestion', 'Digestive comfort rating'),
    rated('sys-anxiety', 'Anxiety', 'Daily anxiety level', { is_inverted: true }),
    rated('sys-focus', 'Focus / Mental Clarity', 'Mental clarity and focus rating'),
    rated('sys-libido', 'Libido', 'Libido level'),
    rated('sys-recovery', 'Recovery Rating', 'Overall recovery rating'),
    rated('sys-gut-health', 'Gut Health', 'Overall gut health rating'),
    rated('sys-satiety', 'Satiety Level', 'Feeling of fullness after meals'),
  ],
  menstrual_cycle: [
    asked('sys-period-start', 'Period', 'boolean', 'Mark each day of menstruation'),
    asked('sys-period-flow', 'Flow Level', 'select', 'Menstrual flow intensity (light/medium/heavy)'),
    asked('sys-period-symptoms', 'Period Symptoms', 'text', 'Symptoms experienced during cycle'),
    measured('sys-cycle-day', 'Cycle Day', 'day', 0, 'Current day in menstrual cycle (computed)', { min_value: 1 }),
    asked('sys-cycle-phase', 'Cycle Phase', 'text', 'Current cycle phase (computed)'),
  ],
}

/** The metrics that every organisation holds from the start, by category. */
export const SYSTEM_METRICS: readonly SystemMetric[] = Object.entries(METRICS_BY_CATEGORY).flatMap(
  ([category, metrics]) => metrics.map((metric) => ({ ...metric, category: category as SystemMetricCategory })),
)
