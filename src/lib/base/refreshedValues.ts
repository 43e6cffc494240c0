import { changedFields } from './objects'

/** What a form shows after its record was changed elsewhere: the fresh values, except where something was typed since. */
export const refreshedValues = <T extends object>(values: T, before: T, fresh: T): T => ({
  ...fresh,
  ...changedFields(before, values),
})
