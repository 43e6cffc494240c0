/*
 * Renders number fields for the optional nutrients, one fold for each section of
 * `NUTRIENT_SECTIONS`, all inside an outer fold. The values are read from the form through
 * `shownAmount`. An edit goes through `typeAmount`, which makes the next form for `onChange`, so
 * no amount is kept here.
 */
import { ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import { Field } from '@/components/ui/Field'
import { NumberField } from '@/components/ui/NumberField'
import { NUTRIENT_SECTIONS } from '@/data/foods/editorFields'
import { type FoodForm, shownAmount, typeAmount } from '@/lib/foods/editor/foodForm'
import { exceptForName } from './exceptForName'

interface NutrientFieldsProps {
  form: FoodForm
  /**
   * Gets the whole next form, not the changed amount alone.
   */
  onChange: (form: FoodForm) => void
}

/** The detailed nutrients of a food: everything that is optional, folded at first. */
export const NutrientFields = exceptForName(function NutrientFields({ form, onChange }: NutrientFieldsProps) {
  // The amounts are meant per basis: the hint says 100g for the basis with the id '100g', and for
  // another one its own grams, such as 30g.
  const { id, grams } = form.basis
  // One amount above 0 is enough. An unknown amount counts like a 0 here, so neither brings up the
  // badge. The outer fold is filled as soon as one of its sections is.
  const isFilled = (section: (typeof NUTRIENT_SECTIONS)[number]) =>
    section.fields.some(({ key }) => (form.amounts[key] ?? 0) > 0)
  return (
    <Fold title="Detailed Nutrition (Optional)" isFilled={NUTRIENT_SECTIONS.some(isFilled)} className="font-semibold">
      <p className="mb-2 text-muted-foreground text-xs">
        Add detailed micronutrient information for this food (per {id === '100g' ? '100g' : `${grams}g`}).
      </p>
      {NUTRIENT_SECTIONS.map((section) => (
        <Fold key={section.title} title={section.title} isFilled={isFilled(section)} className="font-medium">
          <div className="grid grid-cols-2 gap-3 pb-3 sm:grid-cols-3 md:grid-cols-5">
            {section.fields.map(({ key, label, step, decimals }) => (
              <Field key={key} label={label}>
                {(control) => (
                  <NumberField
                    {...control}
                    value={shownAmount(form, key, decimals)}
                    min={0}
                    step={step}
                    decimals
                    // Empty is unknown, and not the same as a measured 0.
                    placeholder="–"
                    onChange={(amount) => onChange(typeAmount(form, key, amount))}
                  />
                )}
              </Field>
            ))}
          </div>
        </Fold>
      ))}
    </Fold>
  )
})

/**
 * Serves for the outer fold and for the sections in it. It passes no open state to `Collapsible`,
 * so each fold opens without regard to the others. The arrow turns by the `data-state` of the
 * trigger, which is its `group`.
 */
function Fold({
  title,
  isFilled,
  className,
  children,
}: {
  title: string
  /**
   * Shows a badge beside the title, so that a section tells that it holds amounts while it is
   * still folded.
   */
  isFilled: boolean
  className: string
  children: ReactNode
}) {
  return (
    <Collapsible>
      <CollapsibleTrigger
        className={`group flex min-h-9 w-full items-center gap-2 text-left text-dense touch:min-h-11 ${className}`}
      >
        <ChevronRight className="size-4 text-muted-foreground transition-transform group-data-[state=open]:rotate-90" />
        {title}
        {isFilled && <Badge variant="success">Filled</Badge>}
      </CollapsibleTrigger>
      <CollapsibleContent>
        <div className="pl-6 phone:pl-2">{children}</div>
      </CollapsibleContent>
    </Collapsible>
  )
}
