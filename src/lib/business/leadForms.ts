import { capitalize } from '@/lib/base/text'
import type { LeadFormFields } from './records'

/** Where a lead form's public page is, below the base URL of the site that serves it. */
export const leadFormLink = (formId: string, publicFormBaseUrl: string) =>
  `${publicFormBaseUrl}/forms/${encodeURIComponent(formId)}`

/** What a coach pastes into their website. */
export const leadFormEmbedCode = (link: string) =>
  `<iframe src="${link}" width="100%" height="720" frameborder="0"></iframe>`

export const LEAD_FORM_FIELDS = (['phone', 'goal', 'experience', 'availability', 'source'] as const).map((key) => ({
  key,
  label: capitalize(key),
}))

/** "Phone, Goal" */
export const askedFieldsText = (fields: LeadFormFields) =>
  LEAD_FORM_FIELDS.filter(({ key }) => fields[key])
    .map(({ label }) => label)
    .join(', ') || 'None'
