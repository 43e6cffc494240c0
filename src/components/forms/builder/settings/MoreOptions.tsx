/*
 * Renders a collapsible section with the less common settings of a question and decides from its
 * type, kind and metric link which of them appear. Values come straight from the field, and edits
 * go out at once through the change function of the shared settings. Emptied texts are stored as
 * undefined. The helpers below it add the limits for numbers and texts, and the attachment
 * settings for long texts.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { Field } from '@/components/ui/Field'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { FIXED_LIMIT_SLUGS } from '@/data/forms/library'
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { cn } from '@/lib/base/classes'
import { PLACEHOLDER_TYPES } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { ConditionsEditor } from './ConditionsEditor'
import { withEntry } from './RangeSettings'
import { SettingNumber, SettingPair, SettingSwitchRow, SettingText } from './SettingsParts'

const PERIODS = [
  { value: '', label: 'Automatic' },
  { value: 'day', label: 'The day it is sent' },
  { value: 'week', label: 'The week before the check-in' },
]

/** What most questions never need. */
export function MoreOptions({ settings, allFields }: { settings: QuestionSettings; allFields: FormField[] }) {
  // Only the open state is local. The section starts closed on each mount, and closing it loses no
  // edits, since these are already in the field.
  const [open, setOpen] = useState(false)
  // The change function is taken out of settings and called on its own, so it must not depend on
  // being called as a method. The dropdown switch is nothing but a change of field.type between
  // 'select' and 'radio', while the period select needs isLinked, because a period says which days
  // a metric's value counts for.
  const { field, kind, isLinked, change } = settings
  return (
    <Collapsible open={open} onOpenChange={setOpen}>
      <CollapsibleTrigger className="flex min-h-9 w-full items-center gap-1.5 rounded-control text-left font-medium text-dense touch:min-h-11">
        <ChevronRight aria-hidden className={cn('size-4 transition-transform', open && 'rotate-90')} />
        More options
      </CollapsibleTrigger>
      <CollapsibleContent className="-mx-1 px-1">
        <div className="space-y-4 pt-2 pb-1">
          <SettingText
            label="Helper text"
            placeholder="Additional instructions"
            value={field.helperText}
            onChange={(text) => change({ helperText: text || undefined })}
          />
          {PLACEHOLDER_TYPES.includes(field.type) && (
            <SettingText
              label="Placeholder"
              placeholder="Placeholder"
              value={field.placeholder}
              onChange={(text) => change({ placeholder: text || undefined })}
            />
          )}
          {kind === 'single_choice' && (
            <SettingSwitchRow
              label="Show as a dropdown"
              description="Otherwise the options show as buttons"
              checked={field.type === 'select'}
              onChange={(isDropdown) => change({ type: isDropdown ? 'select' : 'radio' })}
            />
          )}
          <ConditionsEditor settings={settings} allFields={allFields} />
          {isLinked && (
            <Field
              label="Counts for"
              note="Week answers count only for weeks without daily values and are never added to them."
            >
              {(control) => (
                <NativeSelect
                  {...control}
                  value={field.metricPeriod ?? ''}
                  options={PERIODS}
                  onChange={(period) => change({ metricPeriod: (period || undefined) as FormField['metricPeriod'] })}
                />
              )}
            </Field>
          )}
          <Limits settings={settings} />
          {field.type === 'textarea' && <AttachmentSettings settings={settings} />}
        </div>
      </CollapsibleContent>
    </Collapsible>
  )
}

/** How large a number or how long a text may be. Questions of the library can have limits of their own. */
function Limits({ settings: { field, change } }: { settings: QuestionSettings }) {
  // Both text types are limited by their length and numbers by their value. This one flag picks
  // the wording, the stored keys and the input rules below.
  const isText = field.type === 'text' || field.type === 'textarea'
  // Other types have nothing to limit. Library questions whose slug is in FIXED_LIMIT_SLUGS get no
  // inputs either, so their limits cannot be changed from here.
  if ((!isText && field.type !== 'number') || FIXED_LIMIT_SLUGS.has(field.smartFieldSlug ?? '')) return null
  const word = isText ? 'length' : 'value'
  // Builds the props that differ between the two inputs, so that the lower and the upper bound
  // cannot drift apart in how they read and write.
  const limit = (bound: 'min' | 'max') => {
    // For a text 'min' becomes 'minLength', for a number it stays 'min'. The const assertion keeps
    // the literal type, which the lookup in validation needs.
    const key = isText ? (`${bound}Length` as const) : bound
    return {
      value: field.validation?.[key],
      // The current validation goes in along with the one key, and the result replaces the whole
      // object. An emptied input arrives as null, which differs from 0, a bound that can be
      // entered.
      onChange: (value: number | null) => change({ validation: withEntry(field.validation, key, value) }),
      placeholder: `No ${bound}`,
      ...(isText ? { min: 0 } : { decimals: true }),
    }
  }
  return (
    <SettingPair>
      <SettingNumber label={`Min ${word}`} {...limit('min')} />
      <SettingNumber label={`Max ${word}`} {...limit('max')} />
    </SettingPair>
  )
}

/**
 * Switching attachments off stores undefined instead of false. That change does not name
 * attachmentAccept, so the list of file types is hidden, not cleared by it.
 */
function AttachmentSettings({ settings: { field, change } }: { settings: QuestionSettings }) {
  // The file types show only while attachments are allowed, and the switch and this input read the
  // same field, so the input appears with the render that follows the switch.
  return (
    <>
      <SettingSwitchRow
        label="Allow a file attachment"
        description="Clients can attach a file instead of, or alongside, their answer."
        checked={Boolean(field.allowAttachment)}
        onChange={(isAllowed) => change({ allowAttachment: isAllowed || undefined })}
      />
      {field.allowAttachment && (
        <SettingText
          label="Accepted file types"
          placeholder=".pdf,.jpg,.png"
          value={field.attachmentAccept}
          onChange={(text) => change({ attachmentAccept: text || undefined })}
        />
      )}
    </>
  )
}
