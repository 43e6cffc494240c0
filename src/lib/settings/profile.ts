/** The signed-in person as they manage themselves. */
export interface Profile {
  name: string | null
  email: string | null
}

/** The first word is the first name, everything after it the last. */
export function splitName(name: string | null | undefined) {
  const [firstName = '', ...others] = (name ?? '').split(' ')
  return { firstName, lastName: others.join(' ') }
}
