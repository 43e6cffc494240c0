import { z } from 'zod'
import { memberOf, reachable } from '../../access'
import { route } from '../../app'
import { invalid } from '../../errors'
import { resource } from '../../resource'
import { overrideFields } from './fields'
import { foodOverrides, foods } from './records'

const newOverride = overrideFields.extend({ org_id: z.string(), platform_food_id: z.string() })

/** One for each organisation and food: a second request changes the first one's. */
route('POST', '/food-overrides', 'can_edit_nutrition', (call) => {
  const sent = newOverride.parse(call.body)
  memberOf(call, sent.org_id)
  const food = reachable(call, foods, sent.platform_food_id, undefined, true)
  if (!food.is_platform) throw invalid('platform_food_id', 'Only platform foods can be customized.')
  const id = `${sent.org_id}:${food.id}`
  const { nutrients_per_gram_json, micronutrients_json, serving_units_json, tags_json } = food
  // What isn't changed is there too: the next one to change it is compared with what they saw.
  const shown = { nutrients_per_gram_json, micronutrients_json, serving_units_json, tags_json }
  return call.store.put(foodOverrides, { ...(call.store.get(foodOverrides, id) ?? shown), ...sent, id })
})

resource({
  path: '/food-overrides',
  of: foodOverrides,
  fields: overrideFields,
  only: ['update', 'remove'],
  write: 'can_edit_nutrition',
  undoable: true,
})
