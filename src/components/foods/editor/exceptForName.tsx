import { type FC, memo } from 'react'
import { isSameValue } from '@/lib/base/sameValue'
import type { FoodForm } from '@/lib/foods/editor/foodForm'

/** A part of the editor that doesn't show the food's name, and so rests while that is typed. `onChange` must be stable. */
export const exceptForName = <Props extends { form: FoodForm }>(Part: FC<Props>) => memo(Part, isSameExceptForName)

const isSameExceptForName = <Props extends { form: FoodForm }>(before: Props, after: Props) =>
  isSameValue({ ...before, form: { ...before.form, name: after.form.name } }, after)
