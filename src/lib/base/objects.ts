/** The entries that hold something: absent, null and empty text are left out. For optional filters of a request. */
export function withoutEmpty<T extends object>(record: T): Partial<T> {
  const filled = Object.entries(record).filter(([, value]) => value !== undefined && value !== null && value !== '')
  return Object.fromEntries(filled) as Partial<T>
}
