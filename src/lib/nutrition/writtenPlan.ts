import {
  ATTACHMENT_TYPES,
  MAX_ATTACHMENT_BYTES,
  MAX_ATTACHMENT_MB,
  MAX_ATTACHMENTS,
  type NutritionPlanContent,
  type PlanAttachment,
} from './planContent'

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
  attachments.length === 0 && !/<img\b/i.test(textContent) && textContent.replace(/<[^<>]*>|&nbsp;/g, '').trim() === ''

interface CheckedFiles {
  accepted: File[]
  /** To tell the person. */
  refusals: string[]
}

/** Sorts out the files that may not join the plan; the first refusal is enough to tell. */
export function checkAttachments(files: File[], attachedCount: number): CheckedFiles {
  const accepted: File[] = []
  const refusals: string[] = []
  for (const file of files) {
    if (!Object.hasOwn(ATTACHMENT_TYPES, file.type)) {
      refusals.push(`File type not supported: ${file.name}. Use PDF, JPG, PNG, WebP, or DOCX.`)
    } else if (file.size > MAX_ATTACHMENT_BYTES) {
      refusals.push(`File too large: ${file.name}. Maximum size is ${MAX_ATTACHMENT_MB}MB.`)
    } else if (attachedCount + accepted.length >= MAX_ATTACHMENTS) {
      refusals.push(`Maximum ${MAX_ATTACHMENTS} files allowed.`)
    } else accepted.push(file)
  }
  return { accepted, refusals: refusals.slice(0, 1) }
}

/** The same for a client's guidelines and macro goals. What is chosen together while there is room joins whole. */
export function checkClientAttachments(files: File[], attachedCount: number): CheckedFiles {
  const refusalOf = (file: File) => {
    if (!Object.hasOwn(ATTACHMENT_TYPES, file.type)) return `Unsupported: ${file.name}`
    return file.size > MAX_ATTACHMENT_BYTES ? `Too large: ${file.name}` : null
  }
  return {
    accepted: attachedCount < MAX_ATTACHMENTS ? files.filter((file) => refusalOf(file) === null) : [],
    refusals: files.map(refusalOf).filter((refusal) => refusal !== null),
  }
}
