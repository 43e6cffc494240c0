import { type NewFormField, TEXT_BLOCK_LABEL } from '@/lib/forms/questionKinds'

export interface PaletteEntry {
  label: string
  icon: string
  create: () => NewFormField
}

/** What stands between the questions. */
export const CONTENT_BLOCKS: readonly PaletteEntry[] = [
  {
    label: 'Heading',
    icon: 'Heading1',
    create: () => ({ type: 'heading', label: 'Heading', headingLevel: 1 }),
  },
  {
    label: 'Subheading',
    icon: 'Heading2',
    create: () => ({ type: 'heading', label: 'Subheading', headingLevel: 2 }),
  },
  { label: 'Text block', icon: 'FileText', create: () => ({ type: 'paragraph', label: TEXT_BLOCK_LABEL }) },
]

/** A question that the coach wrote into a search field. */
export const ownQuestion = (text: string): NewFormField => ({ type: 'text', label: text.trim() })
