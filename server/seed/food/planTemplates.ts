/*
 * Builds the library's templates from shared meals, sample plans and a platform template, and
 * makes the files that a written template carries. A structured template passes through seededDay
 * into an editor plan, then through a draft into the input that is stored, the same last steps the
 * sample plans take. The foods named here must already be in the store, because seededDay looks
 * each one up and throws if it is missing.
 */
import { newId } from '@/lib/base/ids'
import { type EditorPlan, newPlan } from '@/lib/nutrition/editorPlan'
import type { PlanAttachment } from '@/lib/nutrition/planContent'
import { type NutritionPlanInput, nutritionPlanBody } from '@/lib/nutrition/plans'
import { demoMacrosPlan, demoPdfPlan } from '@/lib/nutrition/samplePlans'
import { draftOf, statusOfDraft, storedTypeOf, templateContent } from '@/lib/nutrition/templateDraft'
import { PLATFORM_ORG_ID } from '../../accounts'
import { nutritionPlans } from '../../rooms/nutrition'
import { withStoredAllergens } from '../../rooms/nutrition/allergens'
import { makePdf, makePicture } from '../madeFiles'
import type { Practice } from '../practice'
import { type SeededMeal, seededDay } from './planMeals'

/**
 * Three options, so A, B and C are all enabled. The meal is shared by the steady week, the
 * training and rest days and the platform's template, so a change here reaches all of them; each
 * use still builds new blocks and lines.
 */
const OATS: SeededMeal = {
  name: 'Breakfast',
  notes: 'Within an hour of getting up.',
  options: [
    {
      name: 'Oats with skyr',
      notes: 'Soak the oats in the skyr overnight, or cook them with water.',
      foods: [
        ['Rolled oats', 60, null, 'Muesli'],
        ['Skyr, plain', 200, null, 'Greek yoghurt, 2 % fat', 'Cottage cheese'],
        ['Blueberries', 80],
      ],
    },
    {
      name: 'Eggs on toast',
      foods: [
        ['Eggs, boiled', 2, 'medium egg'],
        ['Wholemeal bread', 2, 'slice', 'Rye bread'],
        ['Tomato', 1, 'medium tomato'],
      ],
    },
    {
      name: 'On the way',
      notes: 'From any bakery and supermarket.',
      foods: [
        ['Skyr, plain', 1, 'pot'],
        ['Banana', 1, 'medium banana', 'Apple'],
        ['Almonds', 1, 'handful'],
      ],
    },
  ],
}
/**
 * The first option has no name and goes by its letter, while the second is stored as "Tuna salad"
 * under B.
 */
const CHICKEN_RICE: SeededMeal = {
  name: 'Lunch',
  options: [
    {
      foods: [
        ['Chicken breast, grilled', 160, null, 'Turkey breast, roasted', 'Tofu, firm'],
        ['Basmati rice, cooked', 180, null, 'Potatoes, boiled', 'Quinoa, cooked'],
        ['Broccoli, boiled', 150],
        ['Olive oil', 1, 'tablespoon'],
      ],
    },
    {
      name: 'Tuna salad',
      foods: [
        ['Tuna in water, canned', 1, 'can, drained'],
        ['White beans, boiled', 150],
        ['Mixed salad with olive oil', 1, 'plate'],
        ['Sourdough bread', 1, 'slice'],
      ],
    },
  ],
}
/**
 * One option only, so B and C stay off. The mackerel's grams are computed from the macros of 140 g
 * of salmon.
 */
const SALMON: SeededMeal = {
  name: 'Dinner',
  options: [
    {
      foods: [
        ['Salmon, baked', 140, null, 'Mackerel, baked'],
        ['Potatoes, boiled', 250],
        ['Green beans, boiled', 150],
      ],
    },
  ],
}
/**
 * An amount means units if a unit follows and grams if not: one bowl of stew, but 40 g of feta.
 */
const LENTILS: SeededMeal = {
  name: 'Dinner',
  options: [
    {
      foods: [
        ['Lentil stew', 1, 'bowl'],
        ['Feta', 40],
        ['Country bread (horiatiko)', 1, 'slice'],
      ],
    },
  ],
}
/**
 * The null after 20 keeps the walnuts in grams and lets "Almonds" be read as a swap.
 */
const SNACK: SeededMeal = {
  name: 'Snack',
  options: [
    {
      foods: [
        ['Apple', 1, 'medium apple'],
        ['Walnuts', 20, null, 'Almonds'],
      ],
    },
    {
      name: 'Savoury',
      foods: [
        ['Cottage cheese', 150],
        ['Rye crispbread', 2, 'crispbread'],
      ],
    },
  ],
}
/**
 * "scoop" already fills the unit's place, so the pea protein after it is a swap, and its amount is
 * worked out in grams.
 */
const TRAINING_SNACK: SeededMeal = {
  name: 'After training',
  notes: 'In the hour after the last set.',
  options: [
    {
      foods: [
        ['Whey protein powder', 1, 'scoop', 'Pea protein powder'],
        ['Banana', 1, 'large banana'],
        ['Rice cakes', 3, 'rice cake'],
      ],
    },
  ],
}

/**
 * The position matters as well as the name: the steady week serves lentils at odd positions and
 * salmon at even ones. Monday is 0 and gets salmon, Tuesday is 1 and gets lentils, and Sunday is 6
 * and gets salmon.
 */
const WEEK = ['Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday', 'Sunday']

/**
 * Each day is a name with its meals in the order they are eaten. An empty description is stored as
 * null.
 */
interface Template {
  name: string
  description: string
  tags: string[]
  days: [name: string, meals: SeededMeal[]][]
}

/**
 * All of these go to the practice, in this order. The last has a single day without meals and no
 * description or tags, which gives the library a template that has barely been started.
 */
const TEMPLATES: Template[] = [
  {
    name: 'Steady week, 7 days',
    description: 'Seven days of ordinary food for busy people, with something to choose at breakfast and lunch.',
    tags: ['Everyday', 'Fat loss'],
    days: WEEK.map((day, index) => [day, [OATS, CHICKEN_RICE, SNACK, index % 2 ? LENTILS : SALMON]]),
  },
  {
    name: 'Training and rest days',
    description: 'More carbohydrate on the days with a session.',
    tags: ['Fat loss', 'High protein'],
    days: [
      ['Training day', [OATS, CHICKEN_RICE, TRAINING_SNACK, SALMON]],
      ['Rest day', [OATS, CHICKEN_RICE, SNACK, LENTILS]],
    ],
  },
  {
    name: 'Plant-based start',
    description: 'Two vegan days that reach their protein without powder.',
    tags: ['Vegan'],
    days: [
      [
        'Day 1',
        [
          {
            name: 'Breakfast',
            options: [
              {
                foods: [
                  ['Rolled oats', 70],
                  ['Soya drink, unsweetened', 1, 'glass'],
                  ['Banana', 1, 'medium banana'],
                  ['Peanut butter', 1, 'tablespoon'],
                ],
              },
            ],
          },
          {
            name: 'Lunch',
            options: [
              {
                name: 'Tofu rice bowl',
                notes: 'Fry the tofu in the sesame oil until it is brown, and add the soy sauce at the end.',
                foods: [
                  ['Tofu, firm', 200, null, 'Tempeh'],
                  ['Brown rice, cooked', 200],
                  ['Edamame', 80],
                  ['Sesame oil', 1, 'tablespoon'],
                  ['Soy sauce', 1, 'tablespoon'],
                ],
              },
            ],
          },
          {
            name: 'Dinner',
            options: [
              {
                foods: [
                  ['Lentils, boiled', 250],
                  ['Sweet potato, baked', 200],
                  ['Hummus', 2, 'tablespoon'],
                ],
              },
            ],
          },
        ],
      ],
      [
        'Day 2',
        [
          {
            name: 'Breakfast',
            options: [
              {
                foods: [
                  ['Wholemeal bread', 2, 'slice'],
                  ['Hummus', 3, 'tablespoon'],
                  ['Cucumber', 100],
                ],
              },
            ],
          },
          {
            name: 'Lunch',
            options: [
              {
                foods: [
                  ['Chickpeas, boiled', 200],
                  ['Couscous, cooked', 150],
                  ['Red pepper, raw', 1, 'pepper'],
                  ['Tahini', 1, 'tablespoon'],
                ],
              },
            ],
          },
          {
            name: 'Dinner',
            options: [
              {
                foods: [
                  ['Seitan', 150, null, 'Tofu, firm'],
                  ['Potatoes, boiled', 250],
                  ['Spinach, boiled', 150],
                  ['Olive oil', 1, 'tablespoon'],
                ],
              },
            ],
          },
        ],
      ],
    ],
  },
  { name: 'Summer menu', description: '', tags: [], days: [['Day 1', []]] },
]

/**
 * Kept apart from TEMPLATES because that list is stored under the practice, and this one belongs
 * to the platform's organisation.
 */
const PLATFORM_TEMPLATE: Template = {
  name: 'Balanced day, to copy',
  description: 'One complete day from the platform. Duplicate it to make it your own.',
  tags: ['Everyday'],
  days: [['Day 1', [OATS, CHICKEN_RICE, SNACK, SALMON]]],
}

/** Templates of every type that the coach finds in the library, and one of the platform's. */
export function seedPlanTemplates({ store, orgId, today }: Practice) {
  // Stores one template for the given organisation. Both dates are the practice's today, so they
  // follow the seeded calendar and not the clock.
  const add = (org: string, input: NutritionPlanInput) => {
    // Description and picture are taken out so that a missing one becomes null instead of
    // undefined.
    const { description = null, image_url = null, ...body } = nutritionPlanBody(org, input)
    const now = today.toISOString()
    const none = { calories: null, protein: null, carbs: null, fats: null, fiber: null }
    // The empty figures come first, so calories and macros that the body carries replace them and
    // the rest stay null.
    const plan = { ...none, ...body, description, image_url, created_at: now, updated_at: now }
    store.insert(nutritionPlans, withStoredAllergens(store, plan, plan, input.content_json))
  }
  // Type, status and content are all read from the same draft, so they cannot disagree. Whatever
  // is passed in more is spread last and wins over them.
  const ofPlan = (plan: Parameters<typeof draftOf>[0], more: Partial<NutritionPlanInput> = {}): NutritionPlanInput => {
    const draft = draftOf(plan)
    return {
      name: plan.title,
      plan_type: storedTypeOf(draft),
      status: statusOfDraft(draft),
      content_json: templateContent(draft),
      ...more,
    }
  }
  const structured = ({ name, description, tags, days }: Template) => {
    // The plan is made before its days, since each day is built with the plan's id.
    const plan = newPlan('STRUCTURED', name)
    const built: EditorPlan = {
      ...plan,
      days: days.map(([day, meals], index) => seededDay(store, plan.id, index, day, meals)),
    }
    // An empty string has to become null too, which is why this uses || and not ??.
    return ofPlan(built, { description: description || null, tags_json: tags })
  }

  // The practice's structured templates are stored first, then the platform's, then the two sample
  // plans.
  for (const template of TEMPLATES) add(orgId, structured(template))
  add(PLATFORM_ORG_ID, structured(PLATFORM_TEMPLATE))
  // The sample brings its own title, which becomes the template's name; only the description is
  // added here.
  add(orgId, ofPlan(demoMacrosPlan(), { description: 'Numbers for each meal, for clients who like to cook.' }))
  add(orgId, ofPlan(demoPdfPlan()))
}

/** What a written template brings along. */
export function planAttachments({ store, files, orgId, ownerId, today }: Practice): PlanAttachment[] {
  // Both files are saved under the same practice, uploader and folder.
  const owner = { org_id: orgId, uploaded_by: ownerId, folder: 'nutrition' }
  // The file is saved before the attachment is described, because url and path come from the
  // stored upload. type is the attachment's kind, such as "pdf", while mime is what the file store
  // is told, such as "application/pdf".
  const attach = (name: string, type: PlanAttachment['type'], mime: string, bytes: Uint8Array): PlanAttachment => {
    const upload = files.save(store, { name, type: mime, bytes }, owner)
    const uploadedAt = today.toISOString()
    // The size is counted from the bytes that were made, so it fits the file whatever its
    // contents.
    return { id: newId(), name, type, url: files.publicUrl(upload), path: upload.id, size: bytes.length, uploadedAt }
  }
  const list = [
    'Oats, rice, potatoes',
    'Skyr, eggs, chicken, salmon',
    'Broccoli, beans, tomatoes, berries',
    'Olive oil, almonds',
  ]
  // Each call makes and saves both files again, so a second template calling this would get copies
  // of its own.
  return [
    attach('Shopping list.pdf', 'pdf', 'application/pdf', makePdf('Shopping list', list)),
    attach('Plate.png', 'image', 'image/png', makePicture(480, 320, [214, 232, 196], [94, 140, 90])),
  ]
}
