/** Stored keys as choices: "iris_portal" reads "iris portal". */
export const keyOptions = <Key extends string>(keys: readonly Key[]) =>
  keys.map((value) => ({ value, label: value.replace('_', ' ') }))

export const TIN_TYPE_LABELS = { ein: 'EIN', ssn: 'SSN', itin: 'ITIN', foreign_tin: 'Foreign TIN', none: 'None' }

/**
 * The keys are the stored form types, so renaming one would break the match with saved profiles.
 */
export const PAYEE_FORM_LABELS = {
  w9: 'W-9 (US person)',
  w8ben: 'W-8BEN (foreign individual)',
  w8bene: 'W-8BEN-E (foreign entity)',
}

/**
 * Choices appear in the order the labels are written. `Object.entries` widens the keys to plain
 * strings, hence the cast back to `Key`.
 */
export const labelOptions = <Key extends string>(labels: Record<Key, string>) =>
  Object.entries(labels).map(([value, label]) => ({ value: value as Key, label: label as string }))
