/*
 * Offers a food's serving units in a native select and reports the chosen unit's id.
 */
import { NativeSelect } from '@/components/ui/NativeSelect'
import type { BuilderFood } from '@/lib/nutrition/builderFoods'

interface UnitSelectProps {
  foodName: string
  food: BuilderFood | undefined
  unitId: string
  onChange: (unitId: string) => void
}

/** The serving units of a food. One that the food doesn't have stays chosen until another is. */
export function UnitSelect({ foodName, food, unitId, onChange }: UnitSelectProps) {
  const options = (food?.servingUnits ?? []).map((unit) => ({ value: unit.unitId, label: unit.displayName }))
  // An unlisted unit goes first, labelled with its bare id: "gram" on a food that has only "g"
  // gives "gram", "g". Without a food, the current unit is the sole choice.
  const isListed = options.some(({ value }) => value === unitId)
  return (
    <NativeSelect
      aria-label={`Unit of ${foodName || 'the food'}`}
      value={unitId}
      onChange={onChange}
      options={isListed ? options : [{ value: unitId, label: unitId }, ...options]}
      className="[&>select]:h-8 [&>select]:pr-5 [&>select]:pl-2 [&>select]:text-dense touch:[&>select]:h-11 phone:[&>select]:text-base [&>svg]:right-1 [&>svg]:size-3.5"
    />
  )
}
