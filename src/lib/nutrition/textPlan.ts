import { newId } from '@/lib/base/ids'
import type { StructuredItem } from './editorPlan'

/*
 * Reads a written plan: "## Day 1" opens a day, "### Breakfast" a meal of it, and what follows is the meal's content.
 */

const DAY_HEADING = /^##(?!#).+$/gm
const MEAL_HEADING = /^###.+$/gm

const newItem = (dayIndex: number, mealSlot: string, contentText: string, needsReview: boolean): StructuredItem => ({
  id: newId(),
  nutritionPlanStructuredId: '',
  dayIndex,
  mealSlot,
  contentText: contentText.trim(),
  needsReview,
})

/** What stands below each heading, up to the next. */
function sectionsOf(text: string, heading: RegExp): { title: string; content: string }[] {
  const headings = [...text.matchAll(heading)]
  return headings.map((found, index) => ({
    title: found[0].replace(/^#+\s*/, '').trim(),
    content: text.slice(found.index + found[0].length, headings[index + 1]?.index),
  }))
}

/** The meals of the text. A day without meals is one item, for the coach to review. */
export function parseTextPlan(text: string): StructuredItem[] {
  const days = sectionsOf(text, DAY_HEADING).map(({ content }) => content)
  return (days.length ? days : [text]).flatMap((content, dayIndex) => {
    const meals = parseMealSections(content, dayIndex)
    return meals.length ? meals : [newItem(dayIndex, 'General', content, true)]
  })
}

export const parseMealSections = (text: string, dayIndex: number): StructuredItem[] =>
  sectionsOf(text, MEAL_HEADING).map(({ title, content }, index) =>
    newItem(dayIndex, title || `Meal ${index + 1}`, content, false),
  )
