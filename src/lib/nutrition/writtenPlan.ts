import type { NutritionPlanContent, PlanAttachment } from './planContent'

/** A written plan as it is edited, whoever owns it. */
export interface WrittenPlanContent {
  /** HTML. */
  textContent: string
  attachments: PlanAttachment[]
}

/** The text is stored under one key in templates and under another with clients; copies go both ways unchanged. */
const TEXT_KEYS = { template: ['notes', 'textContent'], client: ['textContent', 'notes'] } as const

export function writtenContentOf(
  content: NutritionPlanContent | null | undefined,
  owner: keyof typeof TEXT_KEYS,
): WrittenPlanContent {
  const [own, other] = TEXT_KEYS[owner]
  return { textContent: content?.[own] || content?.[other] || '', attachments: content?.attachments ?? [] }
}

/** Whether there is nothing to read in it: markup alone is no text. */
export const isEmptyWrittenPlan = ({ textContent, attachments }: WrittenPlanContent) =>
  attachments.length === 0 && !/<img\b/i.test(textContent) && textContent.replace(/<[^>]*>|&nbsp;/g, '').trim() === ''
