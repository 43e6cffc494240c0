/*
 * Edits the content of items that say something and ask nothing. A paragraph keeps its formatted
 * text in helperText; a heading keeps its text in label and its size in headingLevel. Each edit is
 * passed to change as a partial field with just the key that was touched.
 */
import { RichTextEditor } from '@/components/ui/richText/RichTextEditor'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { fieldHelperText } from '@/lib/forms/questionKinds'
import { SettingsBlock, SettingText } from './SettingsParts'

/**
 * The choice works with strings and the field with numbers, so the component translates both ways.
 * A heading without a level shows as '1'.
 */
const LEVELS = [
  { value: '1', label: 'Heading' },
  { value: '2', label: 'Subheading' },
] as const

/** What a heading or a text block says. */
export function TextBlockSettings({ settings: { field, change } }: { settings: QuestionSettings }) {
  // Whatever is not a paragraph is edited as a heading below.
  if (field.type === 'paragraph') {
    return (
      <SettingsBlock title="Content">
        <RichTextEditor
          compact
          placeholder="Write text for your client..."
          value={fieldHelperText(field)}
          onChange={(helperText) => change({ helperText })}
        />
      </SettingsBlock>
    )
  }
  return (
    <SettingsBlock title="Content">
      <SettingText
        label="Text"
        placeholder="Heading text"
        value={field.label}
        onChange={(label) => change({ label })}
      />
      <SegmentedChoice
        aria-label="Size"
        value={field.headingLevel === 2 ? '2' : '1'}
        options={LEVELS}
        onChange={(level) => change({ headingLevel: level === '2' ? 2 : 1 })}
      />
    </SettingsBlock>
  )
}
