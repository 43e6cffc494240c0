/*
 * Builds the AI settings page from the AI_SETTINGS_CARDS table instead of writing out each input
 * by hand. A field's value is looked up in the form's values by group and then by key, and
 * SettingInput draws the input that fits its kind. An edit travels back as a full copy of the
 * settings with one key replaced, while SavedFormHead receives the whole form object to offer
 * saving. The contentFocus card also shows the pillar weights, which can be read here but not
 * edited.
 */
import { Badge } from '@/components/ui/Badge'
import { Card, CardContent, CardDescription, CardHeader, CardTitle } from '@/components/ui/Card'
import { Field, type FieldControl } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { ChoiceSelect } from '@/components/ui/Select'
import { Textarea } from '@/components/ui/Textarea'
import { useStoredForm } from '@/hooks/business/useStoredForm'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { LANGUAGES, type MarketingPillar } from '@/lib/business/marketing'
import { getAiSettings, getPillars, saveMarketingAiSettings } from '@/lib/business/marketingDataStore'
import { asOptions } from '@/lib/business/records'
import { ListInput } from '../ListInput'
import { SavedFormHead } from '../SavedFormHead'
import { AI_SETTINGS_CARDS, type SettingsCard } from './aiSettingsFields'

/** How generated marketing texts should sound. */
export function MarketingAiSettingsForm() {
  // The weights in the settings are keyed by pillar id alone, so the names and colors for the
  // badges have to come from the pillars themselves.
  const pillars = useStoredRecords(getPillars)
  const form = useStoredForm(getAiSettings, saveMarketingAiSettings, 'Settings saved')
  const { values: settings, setValues } = form

  // Both spreads in onChange matter because setValues is given the whole settings object. Typing
  // "Warm" as the tone passes on all groups as they were, except brandVoice, which is a copy with
  // tone set to "Warm" and its other keys kept.
  return (
    <>
      <SavedFormHead
        title="AI Settings"
        description="How generated content should sound. The preview of the assistant doesn't follow it yet."
        saveLabel="Save Settings"
        form={form}
      />
      <div className="grid items-start gap-4 lg:grid-cols-2 phone:gap-3">
        {AI_SETTINGS_CARDS.map(({ group, title, description, fields }) => (
          <Card key={group}>
            <CardHeader>
              <CardTitle>{title}</CardTitle>
              <CardDescription>{description}</CardDescription>
            </CardHeader>
            <CardContent className="flex flex-col gap-4">
              {fields.map((field) => (
                <Field key={field.key} label={field.label}>
                  {(control) => (
                    <SettingInput
                      control={control}
                      field={field}
                      value={(settings[group] as Record<string, unknown>)[field.key]}
                      onChange={(value) =>
                        setValues({ ...settings, [group]: { ...settings[group], [field.key]: value } })
                      }
                    />
                  )}
                </Field>
              ))}
              {group === 'contentFocus' && (
                <PillarWeights pillars={pillars} weights={settings.contentFocus.pillarWeighting} />
              )}
            </CardContent>
          </Card>
        ))}
      </div>
    </>
  )
}

interface SettingInputProps {
  control: FieldControl
  field: SettingsCard['fields'][number]
  /**
   * Unknown because the lookup by group and key loses the type; the field's kind decides how it is
   * read.
   */
  value: unknown
  onChange: (value: string | string[]) => void
}

/**
 * The casts in here trust the table: a "list" field must hold an array of strings and each other
 * kind a string. The compiler can't check this, so a wrong kind in AI_SETTINGS_CARDS shows up only
 * when the form runs.
 */
function SettingInput({ control, field: { kind, placeholder }, value, onChange }: SettingInputProps) {
  // Lists leave first, since the cast to a string below holds only for the remaining kinds.
  if (kind === 'list') {
    return <ListInput {...control} placeholder={placeholder} value={value as string[]} onChange={onChange} />
  }
  const text = value as string
  if (kind === 'language') {
    return <ChoiceSelect {...control} value={text} options={asOptions<string>(LANGUAGES)} onChange={onChange} />
  }
  const input = { ...control, placeholder, value: text }
  // "text" has no test of its own and ends up in the one-line input. A new kind without a branch
  // above would land there too.
  return kind === 'lines' ? (
    <Textarea {...input} rows={2} className="min-h-0" onChange={(event) => onChange(event.target.value)} />
  ) : (
    <Input {...input} onChange={(event) => onChange(event.target.value)} />
  )
}

interface PillarWeightsProps {
  pillars: MarketingPillar[]
  weights: Record<string, number>
}

/**
 * Goes through the pillars, not the weights. With pillars a and b and the weights { a: 40 }, the
 * badges read 40% and 0%, and a weight whose pillar is not in the list isn't shown.
 */
const PillarWeights = ({ pillars, weights }: PillarWeightsProps) => (
  <div>
    <p className="mb-1.5 font-medium text-sm">Pillar Weighting</p>
    <div className="flex flex-wrap gap-1.5">
      {pillars.map(({ id, name, color }) => (
        <Badge
          key={id}
          variant="outline"
          className="wrap-anywhere h-auto min-h-5.5 max-w-full shrink whitespace-normal text-foreground"
          style={{ borderColor: color }}
        >
          {name}: {weights[id] ?? 0}%
        </Badge>
      ))}
    </div>
  </div>
)
