/** Which questions of the library come together, and which have limits of their own. All are named by their slugs. */

const slugs = (text: string) => text.split(/\s+/)

/** What "Add as group" on a category adds, in this order. A category that isn't named here adds all it has. */
export const FEATURED_CATEGORY_FIELDS: Record<string, string[]> = {
  'body-measurements': slugs('weight bodyfat'),
  circumferences: slugs('waist chest hips arms thighs calves'),
  'workout-training':
    slugs(`training-focus execution-quality motivation-to-train pump-quality training-deviations training-progress
    weekly-total-cardio`),
  'nutrition-digestion': slugs('plan-adherence nutrition-adherence hunger-level cravings-level digestion-quality'),
  'lifestyle-recovery': slugs('water sleep sleep-quality steps recovery soreness'),
  'bio-feedback': slugs('energy fatigue mood stress motivation focus'),
  'outlook-reflection': slugs('progress-feeling week-highlights goals-next-week'),
  'contact-info': slugs('full-name email phone date-of-birth gender location'),
  'health-history': slugs(
    `medical-conditions condition-details past-injuries current-medications allergies chronic-pain`,
  ),
  'body-baseline': slugs('starting-height weight bodyfat waist chest hips'),
  'training-profile':
    slugs(`training-years training-frequency exercise-confidence training-intensity preferred-days session-duration
    gym-access equipment-access`),
  'nutrition-profile': slugs(
    `current-diet meals-per-day cooking-ability typical-day-eating food-intolerances digestive-issues`,
  ),
  'lifestyle-profile': slugs('occupation activity-level sleep-hours stress-level alcohol-frequency'),
  'goals-expectations': slugs('primary-goal goal-timeline motivation obstacles commitment-level coaching-style'),
}

/**
 * One part of a category, found through the category's slug in the record below. Parts need not
 * cover the category: 'weight' and 'bodyfat' are featured for 'body-measurements' but stand in
 * none of its parts, so code that shows parts must still deal with the questions left over. Many
 * categories, such as 'bio-feedback', have no entry at all, and looking them up gives undefined
 * although the record's type promises an array. Within one category no slug stands in two parts,
 * which keeps a question from being listed twice.
 */
export interface CategorySubGroup {
  /**
   * The heading, and the nearest thing to an id that a part has. It is unique just within its
   * category: 'Circumferences' occurs under both 'body-measurements' and 'body-baseline', so state
   * kept for each part, such as whether it is open, needs the category's slug as well.
   */
  name: string
  /**
   * The name of an icon rather than a component, which keeps this module plain data without an
   * import of the interface. Being typed as string, a misspelt name compiles, so whatever turns it
   * into a picture decides what an unknown one looks like.
   */
  icon: string
  /**
   * In the order in which they are written, and not checked against the library by the compiler.
   * The helper splits at any run of whitespace, so a long list may go on over several lines, but a
   * blank right after the opening quote or before the closing one would add an empty slug. Being
   * listed here says nothing of limits: in 'Cardio', 'weekly-total-cardio' is also in
   * FIXED_LIMIT_SLUGS while 'cardio-summary' is not. A renamed slug has to be changed in each of
   * the three tables that names it.
   */
  slugs: string[]
}

/** The parts into which the palette divides a category. */
export const CATEGORY_SUB_GROUPS: Record<string, CategorySubGroup[]> = {
  'body-measurements': [
    { name: 'Circumferences', icon: 'Ruler', slugs: slugs('waist chest hips shoulders arms thighs calves') },
  ],
  'nutrition-digestion': [
    { name: 'Calories & Macros', icon: 'Flame', slugs: slugs('calories protein-intake carbs fats fiber') },
  ],
  'workout-training': [
    { name: 'Cardio', icon: 'HeartPulse', slugs: slugs('weekly-total-cardio cardio-summary cardio-adherence') },
  ],
  'lifestyle-recovery': [
    { name: 'Activity', icon: 'Footprints', slugs: slugs('steps stretching') },
    { name: 'Hydration', icon: 'Droplets', slugs: slugs('water urine-color salt-usage salt-need') },
    {
      name: 'Sleep',
      icon: 'Moon',
      slugs: slugs(`sleep sleep-schedule sleep-quality wake-up-refreshed screen-time waketime bedtime`),
    },
    { name: 'Recovery', icon: 'Heart', slugs: slugs('recovery soreness') },
  ],
  'body-baseline': [
    { name: 'Circumferences', icon: 'Ruler', slugs: slugs('waist chest hips shoulders arms thighs calves') },
  ],
  'training-profile': [
    {
      name: 'Experience & Current Routine',
      icon: 'Trophy',
      slugs:
        slugs(`training-years training-frequency training-style exercise-confidence training-intensity current-program
    previous-programs`),
    },
    {
      name: 'Preferences & Logistics',
      icon: 'Target',
      slugs: slugs(`preferred-days session-duration training-time cardio-preference gym-access equipment-access`),
    },
  ],
  'nutrition-profile': [
    {
      name: 'Current Habits',
      icon: 'Apple',
      slugs: slugs(`current-diet meals-per-day cooking-ability calorie-tracking typical-day-eating eating-out
    weekend-consistency emotional-eating supplement-use`),
    },
    { name: 'Diet History', icon: 'History', slugs: slugs('past-diets what-worked weight-history') },
    {
      name: 'Digestion & Food Preferences',
      icon: 'Activity',
      slugs: slugs(`food-intolerances digestive-issues foods-to-avoid favorite-foods`),
    },
  ],
}

/** Questions whose lowest and highest value, or length, the coach doesn't set. */
export const FIXED_LIMIT_SLUGS: ReadonlySet<string> = new Set(
  slugs(`weight bodyfat muscle-mass water-percentage visceral-fat waist chest hips arms thighs calves shoulders
    calories protein-intake carbs fats fiber avg-workout-duration weekly-cardio cardio-duration steps water
    weekly-total-cardio sleep stretching screen-time starting-weight current-height body-fat-estimate
    goal-weight weekly-hours-available training-days-available intake-neck intake-chest intake-shoulders
    intake-waist intake-hips intake-arms intake-thighs intake-calves full-name location email phone allergies
    biggest-challenge biggest-win coach-notes coaching-expectations current-medications exit-reason
    experience-highlights favorite-foods foods-to-avoid ideal-physique missing-features motivation next-goal
    next-week-focus nps-reason obstacles parq-details past-injuries previous-attempts previous-programs
    referral-names results-description supplement-use surgeries testimonial-text weekly-challenge
    weekly-highlight what-improved why-now goals-next-week week-highlights additional-notes
    training-deviations-details training-notes concerning-exercises unrecovered-muscle-groups
    nutrition-deviations off-plan-meals-details digestion-gut-issues doctor-physiotherapist-visit
    doctor-visit-details last-medical-exam smoking supplement-intake realistic-training-time
    training-time-of-day does-cardio-details exercise-discomfort sets-reps-knowledge nutrition-habits-rating
    tracks-calories calorie-details diet-tracking-frequency diet-hunger diet-cravings food-restrictions-external
    food-preparation bowel-frequency favorite-foods-list foods-never-eat daily-water-intake weekly-alcohol
    daily-steps consistent-sleep-schedule sleep-difficulty daily-caffeine-intake last-caffeine-time
    energy-levels-rating mental-clarity-rating daily-social-media-time daily-screen-time`),
)
