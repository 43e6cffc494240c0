/*
 * Fills the practice's library with templates, then writes an active text plan for every third
 * person who is not a lead. A client's plan takes its calories and macros from that client's last
 * nutrition goal, so the goals have to be stored before this runs. Library texts and client plans
 * share the names in NAMES and the HTML from menu.
 */
import { shiftIsoDate, toIsoDate } from '@/lib/base/dates'
import type { NutritionTarget } from '@/lib/training-log/statistics'
import { clientNutritionPlans } from '../../rooms/client-nutrition'
import { targetVersions } from '../../rooms/goals/targets'
import { nutritionPlans } from '../../rooms/nutrition'
import type { Aim } from '../people'
import type { Practice } from '../practice'
import { planAttachments, seedPlanTemplates } from './planTemplates'

/**
 * The Record type demands a name for each aim, so a new Aim does not compile until it has one
 * here.
 */
const NAMES: Record<Aim, string> = {
  fat_loss: 'Lean week',
  contest_prep: 'Prep menu',
  gaining: 'Growing week',
  maintenance: 'Balanced plate',
  health: 'Everyday plate',
  reverse_diet: 'Step by step',
}

const TEMPLATES = [
  { name: NAMES.fat_loss, calories: 1800, protein: 140, carbs: 175, fats: 60, fiber: 30 },
  { name: NAMES.maintenance, calories: 2300, protein: 130, carbs: 275, fats: 75, fiber: 30 },
  { name: NAMES.gaining, calories: 2900, protein: 160, carbs: 375, fats: 85, fiber: 35 },
]

/** Templates to give to new clients, and a written plan for every third client, so long as the weeks it is made for. */
export function seedNutritionPlans(practice: Practice) {
  const { store, orgId, people, today } = practice
  seedPlanTemplates(practice)
  // Only the first template gets attachments, so planAttachments runs once and its files are saved
  // once.
  TEMPLATES.forEach((template, index) => {
    store.insert(nutritionPlans, {
      ...template,
      org_id: orgId,
      plan_type: 'text',
      status: 'ready',
      description: null,
      image_url: null,
      content_json: {
        days: [],
        notes: menu('Your days', template.protein),
        attachments: index === 0 ? planAttachments(practice) : [],
      },
      detected_allergens_json: [],
      tags_json: [],
      created_at: today.toISOString(),
      updated_at: today.toISOString(),
    })
  })

  const day = toIsoDate(today)
  people.forEach((person, index) => {
    // The index counts leads too. A lead at index 3 uses up that turn, and the next candidate is
    // index 6.
    if (index % 3 !== 0 || person.story === 'lead') return
    // A chosen client without a nutrition goal stops the seeding at the assertion below.
    const goal = store.list(targetVersions, { client_id: person.clientId }).findLast((one) => one.kind === 'nutrition')
    const { calories, protein, carbs, fats, fiber = null } = goal!.values as NutritionTarget
    // Some ended a while ago, some end soon, some have no end.
    const end_date = index % 4 === 3 ? null : shiftIsoDate(day, ((index * 5) % 32) - 8)
    // A plan starts 41 days before its end, or before today if it has no end, but not before the
    // client did: ISO days sort as text, so the second is the later. Index 6 gives 30 % 32 - 8 =
    // 22, an end in 22 days and a start 19 days ago at the earliest. Index 3 has no end.
    const start_date = [shiftIsoDate(end_date ?? day, -41), person.startDay].sort()[1]!
    store.insert(clientNutritionPlans, {
      client_id: person.clientId,
      org_id: orgId,
      name: `${NAMES[person.aim]} · ${calories} kcal`,
      plan_type: 'text',
      mode: 'copy',
      source_nutrition_plan_id: null,
      content_json: { textContent: menu(`Your days, ${person.firstName}`, protein) },
      description: null,
      calories,
      protein,
      carbs,
      fats,
      fiber,
      start_date,
      end_date,
      status: 'active',
      is_main: true,
      created_at: `${start_date}T08:00:00.000Z`,
    })
  })
}

/**
 * A goal may carry no protein figure; the text then asks for 120 g.
 */
const menu = (title: string, protein: number | null) => `
<h2>${title}</h2>
<p>Three meals and a snack. Reach ${protein ?? 120} g of protein, then fill up with what you like.</p>
<ul>
<li><strong>Breakfast:</strong> oats with skyr and berries, or two eggs on wholemeal toast</li>
<li><strong>Lunch:</strong> a palm of meat, fish or lentils, a fist of rice or potatoes, half a plate of vegetables</li>
<li><strong>Snack:</strong> Greek yoghurt or a shake, and a piece of fruit</li>
<li><strong>Dinner:</strong> as lunch, with a little less on the side on rest days</li>
</ul>
<p>Eating out? Choose the protein first and share the dessert.</p>`
