/*
 * Lays out the defaults of the workout builder: sample rows per modality, switches for optional
 * features, and the intensifier settings while their switch is on. Values are read from `settings`
 * and go back field by field through `updateField`, so the only state held here is whether the
 * further categories are open. `editing` is handed on whole to the blocks below, which write
 * through the same function.
 */
import { ChevronRight } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import type { OrgSettingsEditing } from '@/hooks/settings/useOrgSettingsEditor'
import { newId } from '@/lib/base/ids'
import { lookUp } from '@/lib/base/objects'
import { builtInIntensifierInstructions, newCustomIntensifier } from '@/lib/settings/intensifiers'
import { CARDIO_MODALITY, DEFAULT_MODALITY, MODALITY_KEYS } from '@/lib/workout/modalityRecipes'
import { SwitchRow } from '../SettingRow'
import { CustomIntensifierEntry, IntensifierList } from './IntensifierList'
import { ModalityDefaultsBlock } from './ModalityDefaultsBlock'

const MAIN_MODALITIES = [DEFAULT_MODALITY, CARDIO_MODALITY]
/**
 * What is left after the main two, in the order of `MODALITY_KEYS`, so that no modality gets a
 * block both above and below the button.
 */
const OTHER_MODALITIES = MODALITY_KEYS.filter((modality) => !MAIN_MODALITIES.includes(modality))

/**
 * `as const` keeps the keys as literal types. Widened to `string`, they could no longer index
 * `settings` or pass as a field name of `updateField`.
 */
const FEATURES = [
  { key: 'workoutShowTimedSections', label: 'Timed Workouts' },
  { key: 'workoutShowTempo', label: 'Tempo' },
  { key: 'workoutShowIntensifiers', label: 'Intensifiers' },
] as const

export const GREY_TEXT = 'text-muted-foreground text-xs leading-4.5'

/** How new exercise rows start, and what the workout builder offers. */
export function WorkoutBuilderDefaults(editing: OrgSettingsEditing) {
  const { settings, updateField } = editing
  const [showsOthers, setShowsOthers] = useState(false)
  // A plain function that returns an element, not a component: being made anew on each render does
  // not remount the blocks. The index that `map` passes as well is ignored.
  const block = (modality: string) => <ModalityDefaultsBlock key={modality} modality={modality} {...editing} />
  return (
    <>
      <p className={GREY_TEXT}>
        Each exercise row starts with the fields of its Modality. Edit a row below: it is what a new exercise of that
        kind looks like. Every exercise in a cardio session uses the Cardio row.
      </p>
      {MAIN_MODALITIES.map(block)}
      <Button
        variant="ghost"
        size="sm"
        aria-expanded={showsOthers}
        className="self-start"
        onClick={() => setShowsOthers(!showsOthers)}
      >
        <ChevronRight className={`transition-transform ${showsOthers ? 'rotate-90' : ''}`} />
        More categories
      </Button>
      {showsOthers && OTHER_MODALITIES.map(block)}
      <p className={GREY_TEXT}>
        Pick what each column measures from its dropdown and type the values a new row should start with. Leaving a
        value empty is a real choice: that field simply loads blank. Use{' '}
        <span className="font-medium text-foreground">+</span> to add a column back and{' '}
        <span className="font-medium text-foreground">×</span> to remove one. Changes apply to new exercise rows only;
        workouts you already built keep the fields they have.
      </p>
      <section aria-label="Feature Visibility" className="flex flex-col gap-2">
        <h4 className="font-semibold text-heading">Feature Visibility</h4>
        <p className={GREY_TEXT}>
          Hide advanced features to simplify the builder UI. Existing workout data is never deleted.
        </p>
        <div className="grid gap-x-8 gap-y-1 md:grid-cols-2">
          {FEATURES.map(({ key, label }) => (
            <SwitchRow key={key} label={label} checked={settings[key]} onChange={(shown) => updateField(key, shown)} />
          ))}
        </div>
      </section>
      {settings.workoutShowIntensifiers && <IntensifierConfiguration {...editing} />}
    </>
  )
}

/**
 * Edits three linked settings: the custom entries, the values that are enabled, and the
 * instruction texts keyed by value. Built-in and custom intensifiers share the last two, so a
 * custom one has to be kept in step across all three.
 */
function IntensifierConfiguration({ settings, updateField }: OrgSettingsEditing) {
  const custom = settings.workoutCustomIntensifiers
  const enabled = settings.workoutEnabledIntensifiers
  const texts = settings.workoutDefaultIntensifierInstructions

  // Returns false, with nothing written, when `newCustomIntensifier` makes no entry of the name. A
  // new entry is enabled at once, by its `value` and not by the name typed.
  function add(name: string): boolean {
    const added = newCustomIntensifier(name, custom, newId())
    if (!added) return false
    updateField('workoutCustomIntensifiers', [...custom, added])
    updateField('workoutEnabledIntensifiers', [...enabled, added.value])
    return true
  }
  function remove(value: string) {
    // Copies all texts but the removed one and leaves `texts` itself untouched: from { a: 'x', b:
    // 'y' }, removing 'a' gives { b: 'y' }.
    const { [value]: _, ...otherTexts } = texts
    updateField(
      'workoutCustomIntensifiers',
      custom.filter((one) => one.value !== value),
    )
    // The value has to leave this list too, or it would go on enabling an intensifier that the
    // custom list no longer holds.
    updateField(
      'workoutEnabledIntensifiers',
      enabled.filter((one) => one !== value),
    )
    updateField('workoutDefaultIntensifierInstructions', otherTexts)
  }

  return (
    <section aria-label="Intensifier Configuration" className="flex flex-col gap-2">
      <h4 className="font-semibold text-heading">Intensifier Configuration</h4>
      <p className={GREY_TEXT}>Select which intensifiers are available and customize their default instructions.</p>
      <IntensifierList
        custom={custom}
        enabled={enabled}
        textOf={(value) => {
          // A stored text wins even when it is empty, as `??` passes over only null and undefined.
          // A cleared field thus stays empty and shows the built-in instructions as its
          // placeholder instead of filling up with them again.
          const builtIn = lookUp(builtInIntensifierInstructions, value)
          return {
            text: lookUp(texts, value) ?? builtIn ?? '',
            placeholder: builtIn ?? 'Enter default instructions for this intensifier...',
          }
        }}
        onEnabledChange={(values) => updateField('workoutEnabledIntensifiers', values)}
        onTextChange={(value, text) =>
          updateField('workoutDefaultIntensifierInstructions', { ...texts, [value]: text })
        }
        onRemove={remove}
      />
      <CustomIntensifierEntry isEager onAdd={add} />
    </section>
  )
}
