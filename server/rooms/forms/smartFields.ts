/*
 * Parses the plain-text question library into category and field definition records once, as the
 * module loads, and serves them through two GET routes. Each library line is split on ' | ' into
 * slug, label, kind and an optional metric, and the kind goes through a small parser that yields
 * the field type, unit and config. A second set with converted units and limits is derived from
 * the first, and the organisation's unit system picks one of the two on each call.
 */
import { slugOf } from '@/lib/base/text'
import { convertUnit, displayUnitFor } from '@/lib/daily-data/units'
import type { SmartFieldConfig } from '@/lib/forms/library/smartFields'
import { defaultOrganisation } from '../../access'
import { route } from '../../app'
import { settingsOf } from '../settings/orgSettings'
import { QUESTION_LIBRARY } from './questionLibrary'
import { QUESTION_RULES } from './questionRules'
import { LIBRARY_DIRECTIONS } from './scales'

const optionsOf = (list: string): SmartFieldConfig['options'] =>
  list.split('; ').map((choice) => {
    // A leading star makes the choice exclusive and a trailing ' = 3' gives its score, so '*None =
    // 0' yields the label 'None', exclusive, with score 0. The score is tested while it is still
    // text: '0' is truthy, so a score of zero is kept.
    const [, exclusive, label, score] = /^(\*?)(.+?)(?: = (\d+))?$/.exec(choice)!
    return {
      label: label!,
      value: slugOf(label!),
      ...(exclusive && { exclusive: true as const }),
      ...(score && { score: Number(score) }),
    }
  })

/** Turns the kind of a question as the library writes it into what a form field needs. */
function fieldOf(kind: string): { field_type: string; unit?: string; config_json: SmartFieldConfig } {
  // 'number kg 30-250' gives the word 'number' and the rest 'kg 30-250'; a colon after the word is
  // dropped. A kind of one word leaves the rest undefined, which the branches that read it can't
  // take.
  const [, word, rest] = /^(\S+?):?(?: (.*))?$/.exec(kind)!
  if (word === 'number') {
    const [, unit, min, max] = /^(.+) (\d+)-(\d+)$/.exec(rest!)!
    return { field_type: 'number', unit, config_json: { min: Number(min), max: Number(max) } }
  }
  if (word === 'scale') {
    // The remark on the better end is cut off first, or it would end up in the upper anchor:
    // 'Calm/Tense, low is better' gives 'Calm' and 'Tense'.
    const [min, max] = rest!.replace(/, (low|neither) is better$/, '').split('/') as [string, string]
    return { field_type: 'scale', config_json: { min: 1, max: 10, anchors: { min, max } } }
  }
  if (word === 'yes/no') {
    const options = [
      { label: 'Yes', value: 'yes', score: 1 },
      { label: 'No', value: 'no', score: 0 },
    ]
    return { field_type: 'radio', config_json: { options } }
  }
  if (word === 'one') return { field_type: 'radio', config_json: { options: optionsOf(rest!) } }
  if (word === 'many') return { field_type: 'checkbox', config_json: { options: optionsOf(rest!) } }
  if (word === 'long') return { field_type: 'textarea', config_json: {} }
  if (word === 'file') return { field_type: 'textarea', config_json: { allowAttachment: true } }
  return { field_type: word!, config_json: {} }
}

const categories = Object.entries(QUESTION_LIBRARY).map(([slug, category], order_index) => ({
  id: slug,
  slug,
  name_key: `smartFields.${slug}.name`,
  default_name: category.name,
  description_key: `smartFields.${slug}.description`,
  default_description: category.description,
  icon: category.icon,
  form_types: category.formTypes,
  is_expandable: true,
  order_index,
  is_system: true,
}))

const definitions = Object.entries(QUESTION_LIBRARY).flatMap(([categorySlug, { questions }]) =>
  questions
    .split('\n')
    .filter(Boolean)
    .map((line, order_index) => {
      const [slug, label, kind, metric] = line.split(' | ') as [string, string, string, string?]
      // The config is taken out of the field so that the rules for this slug can be merged over
      // it; where both set a key, the rule wins.
      const { config_json, ...field } = fieldOf(kind)
      return {
        id: `${categorySlug}:${slug}`,
        slug,
        category_id: categorySlug,
        label_key: `smartFields.${slug}`,
        default_label: label,
        ...field,
        config_json: { ...config_json, ...QUESTION_RULES[slug] },
        metric_id: metric ?? null,
        direction: LIBRARY_DIRECTIONS.get(slug) ?? 'neutral',
        is_bilateral: ['arms', 'thighs', 'calves'].includes(slug),
        is_default: false,
        order_index,
      }
    }),
)

route('GET', '/smart-field-categories', () => categories)
/** For a practice that counts in pounds and inches: asked for kilograms, its clients would answer 185. */
const imperialDefinitions = definitions.map((definition) => {
  const { unit: from, config_json } = definition
  const unit = from && displayUnitFor(from, 'imperial')
  if (!unit || unit === from) return definition
  // Limits are rounded outwards, so that no value allowed in the first unit is refused in the
  // other: 30 to 250 kg is about 66.1 to 551.2 lb and becomes 66 to 552.
  const min = Math.floor(convertUnit(config_json.min!, from, unit))
  const max = Math.ceil(convertUnit(config_json.max!, from, unit))
  return { ...definition, unit, config_json: { ...config_json, min, max } }
})

route('GET', '/smart-field-definitions', (call) =>
  settingsOf(call.store, defaultOrganisation(call)).unitSystem === 'imperial' ? imperialDefinitions : definitions,
)
