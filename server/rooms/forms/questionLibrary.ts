/**
 * Ready-made questions for the form builder. One line is one question:
 *   slug | question | kind | metric that the answer feeds
 * Kinds: "number <unit> <min>-<max>", "scale <low end>/<high end>" (1 to 10), "text", "long", "file" (long, with an
 * attachment), "yes/no", "one: A; B", "many: A; B" ("*" marks a choice that clears the others, "= 3" gives its score), or
 * a plain field type. Of a scale the high end is the better one, unless ", low is better" or ", neither is better" follows
 * or its metric has it otherwise. Conditions and other settings stand in `questionRules.ts`.
 */
interface CategoryText {
  /**
   * A heading for people, and no key. A category is found by its key in `QUESTION_LIBRARY`, which
   * can't be derived from this text: 'Contact Details' stands under `contact-info`, 'Biofeedback'
   * under `bio-feedback`. Rewording the name therefore leaves the key as it is, and a new category
   * needs both. Nothing checks that two names differ, while a key written twice in the object
   * literal is a type error.
   */
  name: string
  /**
   * Sums up the questions in one short phrase and is written by hand, so nothing keeps the two in
   * step. If `lifestyle-recovery` gained a question on alcohol, its phrase 'Sleep, steps, water
   * and how well you recover' would still leave that out until somebody reworded it. Look at it
   * whenever a question brings in a new topic or the last one on a topic goes.
   */
  description: string
  /**
   * An icon's name as plain text, not a component, so this server module imports no icon set. As
   * the type is `string`, a misspelt name compiles and comes to light only where the name is
   * looked up. Names repeat: `Dumbbell` stands at `workout-training` and `training-profile`,
   * `Apple` at `nutrition-digestion` and `nutrition-profile`, so an icon can't tell categories
   * apart.
   */
  icon: string
  /** The form categories that offer it. */
  formTypes: string[]
  /**
   * `scales.ts` cuts this text at newlines, drops empty lines and splits the rest at ' | ', with
   * one space on each side. Lines stand without indentation because leading spaces would become
   * part of the slug, and a question can't contain ' | ' itself, since its rest would be read as
   * the kind. To the compiler it is one string, so a misspelt kind passes. `cravings-level` ends
   * in ', low is better' and gets 'down'; with more words after that it would get 'up'. On a line
   * with a metric, such as `hunger-level`, this wording isn't looked at.
   */
  questions: string
}

/**
 * Six categories share this one array, so a value added here reaches all six, and changing the
 * array through one of them at run time would show in the others. The value is the form category
 * that `schedule.ts` looks for when it picks a client's current check-in. The type is a plain
 * `string[]`, so another spelling, such as 'check-in', would compile and no longer equal that
 * category.
 */
const CHECK_IN = ['check_in']
/**
 * Used by `contact-info` and `goals-expectations`, which are offered to lead forms as well as to
 * intake forms. The six other intake categories, from health history to lifestyle, write
 * `['intake']` themselves, so questions on illness, medication or eating habits aren't listed for
 * a lead. Using this constant there would open them to lead forms, and a third value added here
 * would not reach them.
 */
const INTAKE = ['intake', 'lead']

/**
 * `body-measurements` and `body-baseline` both end with these lines, so a tape measure has the
 * same slug, range and metric at intake and in later check-ins: `waist` is 30 to 250 cm and feeds
 * `sys-waist` in both. The text begins with a newline and is itself inserted on a new line, which
 * leaves an empty line that `scales.ts` filters out. It has no newline at its end, so a question
 * written straight after the insertion would run on into the one for calves. It must stand above
 * `QUESTION_LIBRARY`, which reads it while the module loads.
 */
const CIRCUMFERENCES = `
waist | Waist | number cm 30-250 | sys-waist
chest | Chest | number cm 40-250 | sys-chest
hips | Hips | number cm 40-250 | sys-hips
shoulders | Shoulders | number cm 40-250 | sys-shoulders
arms | Arms | number cm 10-100 | sys-arms
thighs | Thighs | number cm 20-150 | sys-thighs
calves | Calves | number cm 10-100 | sys-calves`

/**
 * `QUESTION_RULES` goes by slug alone, across categories, so renaming `nps` or `salt-usage` here
 * leaves rules pointing at nothing. Rewording a choice can do the same: `salt-need` waits for the
 * value 'little', which belongs to the choice 'Little'. Ranges matter too: `nps-reason` shows
 * below 9, so an 8 asks for it and a 9 doesn't. A slug may occur twice: `weight` is the same
 * measure in two categories, while `motivation` is a scale in one and a long text in another. Were
 * it a scale in both, the later category would set its direction in `LIBRARY_DIRECTIONS`.
 */
export const QUESTION_LIBRARY: Record<string, CategoryText> = {
  'body-measurements': {
    name: 'Body Measurements',
    description: 'Weight, body fat and what the tape says',
    icon: 'Scale',
    formTypes: CHECK_IN,
    questions: `
weight | Body weight | number kg 20-400 | sys-weight
bodyfat | Body fat | number % 2-70 | sys-bodyfat
muscle-mass | Muscle mass | number kg 5-150 | sys-muscle-mass
${CIRCUMFERENCES}`,
  },
  'workout-training': {
    name: 'Workout & Training',
    description: 'How the training went',
    icon: 'Dumbbell',
    formTypes: CHECK_IN,
    questions: `
training-focus | How focused were you in your workouts? | scale Distracted/Fully focused
execution-quality | How clean was your technique? | scale Sloppy/Very clean
motivation-to-train | How much did you want to train? | scale Not at all/Very much
pump-quality | How good was the pump? | scale None/Best ever
training-progress | Did you get stronger this week? | one: Yes, on most lifts; On some lifts; About the same; Weaker
training-deviations | Did you change or skip any workout? | yes/no
training-deviations-details | What did you change or skip, and why? | long
training-notes | Anything about your training that I should know? | file
concerning-exercises | Did any exercise feel wrong? | long
weekly-total-cardio | How many minutes of cardio did you do? | number min 0-3000 | sys-cardio-duration
cardio-adherence | How closely did you follow the cardio plan? | scale Not at all/Exactly
cardio-summary | What kind of cardio did you do? | text`,
  },
  'nutrition-digestion': {
    name: 'Nutrition & Digestion',
    description: 'Eating by the plan, hunger and digestion',
    icon: 'Apple',
    formTypes: CHECK_IN,
    questions: `
plan-adherence | How closely did you follow your plan? | scale Not at all/Exactly
nutrition-adherence | On how many days did you eat by the plan? | number days 0-7
hunger-level | How hungry were you? | scale Never hungry/Always hungry | sys-hunger
cravings-level | How strong were your cravings? | scale None/Very strong, low is better
digestion-quality | How was your digestion? | scale Poor/Excellent | sys-digestion
gut-comfort | How did your gut feel? | one: Bad = 2; Fair = 5; Good = 8; Very good = 10 | sys-gut-health
digestion-gut-issues | Did your stomach bother you? What happened? | long
off-plan-meals-details | Which meals were off the plan? | long
calories | Calories a day, on average | number kcal 0-10000 | sys-calories
protein-intake | Protein a day, on average | number g 0-600 | sys-protein
carbs | Carbohydrates a day, on average | number g 0-1500 | sys-carbs
fats | Fat a day, on average | number g 0-600 | sys-fats
fiber | Fibre a day, on average | number g 0-200 | sys-fiber`,
  },
  'lifestyle-recovery': {
    name: 'Lifestyle & Recovery',
    description: 'Sleep, steps, water and how well you recover',
    icon: 'Moon',
    formTypes: CHECK_IN,
    questions: `
steps | Steps a day, on average | number steps 0-100000 | sys-steps
stretching | Minutes of stretching | number min 0-1500
water | Water a day, on average | number L 0-15 | sys-water
urine-color | Which colour was your urine mostly? | one: Clear; Pale yellow; Dark yellow; Amber
salt-usage | How much salt did you use? | one: Little; As usual; More than usual
salt-need | Did you feel dizzy or have cramps after sweating? | yes/no
sleep | Hours of sleep a night, on average | number hours 0-16 | sys-sleep
sleep-quality | How well did you sleep? | scale Very badly/Very well | sys-sleep-quality
sleep-schedule | Did you go to bed at about the same time? | yes/no
wake-up-refreshed | Did you wake up refreshed? | one: Most days; Some days; Hardly ever
bedtime | When did you usually go to bed? | time | sys-sleep-bedtime
waketime | When did you usually get up? | time | sys-sleep-waketime
screen-time | Hours in front of a screen after work | number hours 0-16
recovery | How well did you recover between workouts? | scale Badly/Fully | sys-recovery
soreness | How sore were you? | scale Not at all/Very sore | sys-soreness`,
  },
  'bio-feedback': {
    name: 'Biofeedback',
    description: 'Energy, mood and stress',
    icon: 'Activity',
    formTypes: CHECK_IN,
    questions: `
energy | How was your energy? | scale Exhausted/Full of energy | sys-energy
fatigue | How tired were you? | scale Not at all/Very tired, low is better
mood | How was your mood? | scale Low/Great | sys-mood
stress | How stressed were you? | scale Relaxed/Very stressed | sys-stress
motivation | How motivated are you? | scale Not at all/Very | sys-motivation
focus | How well could you concentrate? | scale Badly/Very well | sys-focus`,
  },
  'outlook-reflection': {
    name: 'Outlook & Reflection',
    description: 'Looking back at the week and ahead to the next',
    icon: 'Compass',
    formTypes: CHECK_IN,
    questions: `
progress-feeling | How do you feel about your progress? | scale Disappointed/Delighted
week-highlights | What went well this week? | long
weekly-challenge | What was hard this week? | long
goals-next-week | What do you want to achieve next week? | long
additional-notes | Is there anything else I should know? | file`,
  },
  'contact-info': {
    name: 'Contact Details',
    description: 'Who you are and how to reach you',
    icon: 'User',
    formTypes: INTAKE,
    questions: `
full-name | Your full name | text
email | Your email address | email
phone | Your phone number | phone
date-of-birth | Your date of birth | date
gender | Your gender | one: Female; Male; Other
location | Where do you live? | text`,
  },
  'health-history': {
    name: 'Health History',
    description: 'Conditions, injuries and medication',
    icon: 'HeartPulse',
    formTypes: ['intake'],
    questions: `
medical-conditions | Do you have any of these? | many: High blood pressure; Heart disease; Diabetes; Asthma; Thyroid disease; *None of these
condition-details | Please tell me more about it | long
past-injuries | Which injuries have you had? | long
surgeries | Which operations have you had? | long
current-medications | Which medication do you take? | long
allergies | What are you allergic to? | long
chronic-pain | Do you have pain that stays or comes back? | yes/no
last-medical-exam | When was your last medical examination? | text
smoking | Do you smoke? | one: No; Sometimes; Every day`,
  },
  'health-screening': {
    name: 'Health Screening',
    description: 'Whether a doctor should be asked before the training begins',
    icon: 'Stethoscope',
    formTypes: ['intake'],
    questions: `
screening-heart | Has a doctor ever found something wrong with your heart? | yes/no
screening-chest | Do you get pain in your chest, at rest or when you exert yourself? | yes/no
screening-dizzy | Have you fainted or lost your balance from dizziness in the past year? | yes/no
screening-joints | Do you have a bone or joint problem that exercise could make worse? | yes/no
screening-medicine | Do you take medication for your blood pressure or your heart? | yes/no
screening-advice | Has a doctor told you to exercise only under supervision? | yes/no
screening-other | Is there any other reason why you should not exercise? | yes/no
parq-details | You answered yes. Please tell me more, and ask your doctor before we begin | long`,
  },
  'body-baseline': {
    name: 'Body Baseline',
    description: 'Where you start from',
    icon: 'Ruler',
    formTypes: ['intake'],
    questions: `
starting-height | Your height | number cm 100-250 | sys-height
weight | Your weight today | number kg 20-400 | sys-weight
bodyfat | Your body fat, if you know it | number % 2-70 | sys-bodyfat
${CIRCUMFERENCES}`,
  },
  'training-profile': {
    name: 'Training Profile',
    description: 'Your experience, time and equipment',
    icon: 'Dumbbell',
    formTypes: ['intake'],
    questions: `
training-years | For how long have you been training? | one: I am starting now; Less than a year; One to three years; More than three years
training-frequency | How often do you train a week? | number times 0-14
training-style | What do you do most? | many: Weights; Running; Cycling; Swimming; Classes; Team sport
exercise-confidence | How sure are you of your technique? | scale Not at all/Very sure
training-intensity | How hard do you usually train? | scale Easy/All out, neither is better
current-program | What does your training look like now? | file
previous-programs | Which programs have you followed before? | long
preferred-days | On which days can you train? | many: Monday; Tuesday; Wednesday; Thursday; Friday; Saturday; Sunday
session-duration | How long can a workout take? | one: 30 minutes; 45 minutes; 60 minutes; 90 minutes
training-time | When do you like to train? | one: Morning; Midday; Afternoon; Evening
cardio-preference | Which cardio do you like? | many: Walking; Running; Cycling; Rowing; Swimming; *None
gym-access | Where will you train? | one: Gym; At home; Both; Outdoors
equipment-access | What equipment do you have? | many: Barbell; Dumbbells; Kettlebells; Cables; Machines; Bands; Pull-up bar; *None`,
  },
  'nutrition-profile': {
    name: 'Nutrition Profile',
    description: 'What and how you eat',
    icon: 'Apple',
    formTypes: ['intake'],
    questions: `
current-diet | How would you describe the way you eat? | one: Everything; Vegetarian; Vegan; Pescatarian; Low carb; Other
meals-per-day | How many meals do you eat a day? | number meals 1-10
cooking-ability | How well do you cook? | scale Not at all/Very well
calorie-tracking | Do you count calories? | one: Yes; I have before; Never
typical-day-eating | What do you eat on a usual day? | long
eating-out | How often do you eat out a week? | number times 0-21
weekend-consistency | Do you eat differently at weekends? | yes/no
emotional-eating | Do you eat when you are stressed or bored? | one: Often; Sometimes; Hardly ever
supplement-use | Which supplements do you take? | long
past-diets | Which diets have you tried? | long
what-worked | What worked for you, and what did not? | long
weight-history | How has your weight changed over the years? | long
food-intolerances | Which foods do you not tolerate? | many: Lactose; Gluten; Nuts; Eggs; Shellfish; Soy; *None
digestive-issues | Do you have trouble with your digestion? | yes/no
foods-to-avoid | What do you never want to eat? | long
favorite-foods | What do you love to eat? | long`,
  },
  'lifestyle-profile': {
    name: 'Lifestyle Profile',
    description: 'Work, sleep and everyday life',
    icon: 'Home',
    formTypes: ['intake'],
    questions: `
occupation | What is your work? | text
activity-level | How active is your day? | one: Mostly sitting; Some walking; On my feet; Hard physical work
daily-steps | About how many steps do you walk a day? | number steps 0-100000
sleep-hours | How many hours do you sleep? | number hours 0-16
stress-level | How stressful is your life now? | scale Calm/Very stressful, low is better
alcohol-frequency | How often do you drink alcohol? | one: Never; Now and then; Every week; Most days
daily-caffeine-intake | How many cups of coffee a day? | number cups 0-20`,
  },
  'goals-expectations': {
    name: 'Goals & Expectations',
    description: 'What you want, by when, and from whom',
    icon: 'Target',
    formTypes: INTAKE,
    questions: `
primary-goal | What is your main goal? | one: Lose fat; Build muscle; Get stronger; Feel healthier; Prepare for an event
goal-weight | Which weight do you want to reach? | number kg 20-400
goal-timeline | By when would you like to be there? | one: In 3 months; In 6 months; In a year; I have time
motivation | Why now? | long
obstacles | What has held you back so far? | long
commitment-level | How ready are you to change something? | scale Not sure/Completely
coaching-style | What do you need from a coach? | many: Clear instructions; Encouragement; Explanations; Strictness
coaching-expectations | What do you expect from our work together? | long`,
  },
  'client-experience': {
    name: 'Client Experience',
    description: 'How the coaching feels and what to improve',
    icon: 'MessageCircle',
    formTypes: ['feedback', 'other'],
    questions: `
nps | How likely are you to recommend me to a friend? | scale Not at all/Certainly
nps-reason | Why this number? | long
experience-highlights | What do you like best about our work? | long
what-improved | What has changed for you since we started? | long
missing-features | What do you miss? | long
next-goal | What is your next goal? | long
testimonial-text | May I quote you? Then write a few sentences. | long
referral-names | Who else could I help? | text`,
  },
}
