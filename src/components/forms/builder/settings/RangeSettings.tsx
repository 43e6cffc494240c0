/*
 * Shows the two ends of a scale or slider and the texts that explain them, and hands each edit
 * back through the settings. A changed end goes to changeMeaning together with whatever
 * metricFollowing derives from it, while an explaining text goes to the plain change. Both paths
 * build their nested object with withEntry, so clearing a field removes its entry and does not
 * store an empty one.
 */
import type { QuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { SCALE_DEFAULTS, SLIDER_DEFAULTS } from '@/lib/forms/questionKinds'
import type { FormField } from '@/lib/forms/structure'
import { SettingHint, SettingNumber, SettingPair, SettingsBlock, SettingText } from './SettingsParts'

/** An object with one entry set, or taken out; nothing when none is left. */
export function withEntry<Entries extends object>(
  entries: Entries | undefined,
  key: keyof Entries,
  value: Entries[keyof Entries] | null | undefined | '',
): Entries | undefined {
  // Spreading undefined gives an empty object, so a first entry needs no special case, and the
  // copy leaves the object passed in unchanged.
  const next = { ...entries } as Entries
  // Zero is a real value and stays: { min: 0, max: 10 } with max set to null becomes { min: 0 }.
  if (value === null || value === undefined || value === '') delete next[key]
  else next[key] = value
  return Object.keys(next).length ? next : undefined
}

/** The two ends of a scale, and what they mean. */
export function RangeSettings({ settings }: { settings: QuestionSettings }) {
  const { field, isAnswered, hasMetric, isDefinitionMetric } = settings
  // These ends only fill the placeholders; an end left empty is not stored.
  const usual = field.type === 'slider' ? SLIDER_DEFAULTS : SCALE_DEFAULTS
  const isFixed = hasMetric || isDefinitionMetric

  function changeEnd(end: 'min' | 'max', value: number | null) {
    const changes: Partial<FormField> = { validation: withEntry(field.validation, end, value) }
    // The following changes are spread last, so they win where both set the same key.
    settings.changeMeaning({ ...changes, ...settings.metricFollowing(changes) })
  }
  const changeAnchor = (end: 'min' | 'max', text: string) =>
    settings.change({ scaleAnchors: withEntry(field.scaleAnchors, end, text) })

  return (
    <SettingsBlock title="Range">
      <SettingPair>
        <SettingNumber
          label="From"
          disabled={isFixed}
          placeholder={String(usual.min)}
          value={field.validation?.min}
          onChange={(value) => changeEnd('min', value)}
        />
        <SettingNumber
          label="To"
          disabled={isFixed}
          placeholder={String(usual.max)}
          value={field.validation?.max}
          onChange={(value) => changeEnd('max', value)}
        />
      </SettingPair>
      {isFixed && <SettingHint lock>The scale comes from the metric: one scale per metric.</SettingHint>}
      {!isFixed && isAnswered && (
        <SettingHint>This question has answers. Another scale makes it a new question in a new column.</SettingHint>
      )}
      <SettingText
        label="Low end means"
        placeholder="e.g. very distracted"
        value={field.scaleAnchors?.min}
        onChange={(text) => changeAnchor('min', text)}
      />
      <SettingText
        label="High end means"
        placeholder="e.g. fully focused"
        value={field.scaleAnchors?.max}
        onChange={(text) => changeAnchor('max', text)}
      />
    </SettingsBlock>
  )
}
