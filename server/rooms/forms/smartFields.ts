import { slugOf } from '@/lib/base/text'
import { route } from '../../app'
import { QUESTION_LIBRARY } from './questionLibrary'

interface Config {
  options?: { label: string; value: string; score?: number; exclusive?: true }[]
  min?: number
  max?: number
  anchors?: { min: string; max: string }
  allowAttachment?: true
}

const optionsOf = (list: string): Config['options'] =>
  list.split('; ').map((choice) => {
    const label = choice.replace('*', '')
    return { label, value: slugOf(label), ...(choice.startsWith('*') && { exclusive: true as const }) }
  })

/** Turns the kind of a question as the library writes it into what a form field needs. */
function fieldOf(kind: string): { field_type: string; unit?: string; config_json: Config } {
  const [, word, rest] = /^(\S+?):?(?: (.*))?$/.exec(kind)!
  if (word === 'number') {
    const [, unit, min, max] = /^(.+) (\d+)-(\d+)$/.exec(rest!)!
    return { field_type: 'number', unit, config_json: { min: Number(min), max: Number(max) } }
  }
  if (word === 'scale') {
    const [min, max] = rest!.split('/') as [string, string]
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
      return {
        id: `${categorySlug}:${slug}`,
        slug,
        category_id: categorySlug,
        label_key: `smartFields.${slug}`,
        default_label: label,
        ...fieldOf(kind),
        metric_id: metric ?? null,
        is_bilateral: ['arms', 'thighs', 'calves'].includes(slug),
        is_default: false,
        order_index,
      }
    }),
)

route('GET', '/smart-field-categories', () => categories)
route('GET', '/smart-field-definitions', () => definitions)
