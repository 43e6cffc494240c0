/** The letter of a shortcut. On a keyboard without Latin letters, a Greek one for example, the place of the key counts. */
export function shortcutKey({ key, code }: Pick<KeyboardEvent, 'key' | 'code'>): string {
  const isOtherScript = /^\P{ASCII}$/u.test(key) && code.startsWith('Key')
  return (isOtherScript ? code.slice(3) : key).toLowerCase()
}
