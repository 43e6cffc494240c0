import type { FormField, FormStructure } from '@/lib/forms/structure'

/**
 * A form written as a sketch: "a b [c d] | e" is a section with a, b and a group of c and d, and a second section.
 * "//" begins a new step. Ids are the letters; sections are s1, s2… and groups g1, g2…
 */
export function sketchedForm(sketch: string, questions: Record<string, Partial<FormField>> = {}): FormStructure {
  const structure: FormStructure = { fields: [], groups: [], sections: [], steps: [] }
  const addField = (id: string) => {
    structure.fields.push({ id, type: 'text', label: id, order: structure.fields.length, ...questions[id] })
    return id
  }
  const stepTexts = sketch.split('//')
  for (const stepText of stepTexts) {
    const sectionIds = stepText.split('|').map((text) => {
      const itemIds = (text.match(/\[[^[\]]*\]|\S+/g) ?? []).map((item) => {
        if (!item.startsWith('[')) return addField(item)
        const fieldIds = (item.match(/\w+/g) ?? []).map(addField)
        const id = `g${structure.groups.length + 1}`
        structure.groups.push({ id, type: 'group', categorySlug: id, categoryName: id, fieldIds })
        return id
      })
      const id = `s${structure.sections.length + 1}`
      structure.sections.push({ id, type: 'section', title: id, itemIds })
      return id
    })
    if (stepTexts.length > 1) {
      const number = structure.steps.length + 1
      structure.steps.push({ id: `step${number}`, title: `Step ${number}`, sectionIds })
    }
  }
  return structure
}

/** The sketch of a structure, new ids as they are. */
export function sketchOf({ groups, sections, steps }: FormStructure): string {
  const itemText = (id: string) => {
    const group = groups.find((one) => one.id === id)
    return group ? `[${group.fieldIds.join(' ')}]` : id
  }
  const sectionText = (id: string) => (sections.find((one) => one.id === id)?.itemIds ?? []).map(itemText).join(' ')
  const stepText = (ids: string[]) => ids.map(sectionText).join(' | ')
  return steps.length
    ? steps.map((step) => stepText(step.sectionIds)).join(' // ')
    : stepText(sections.map((section) => section.id))
}
