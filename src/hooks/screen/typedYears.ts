/** Years this far ahead are still meant when two digits are typed: beyond them "85" is 1985. */
const YEARS_AHEAD = 20

const setValue = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!

/** "26" typed as the year of a date is the year 26 to the browser, and what is saved there is never found again. */
function completeYear({ target }: Event) {
  if (!(target instanceof HTMLInputElement && target.type.startsWith('date'))) return
  const [, digits, rest] = /^00(\d\d)(.+)/.exec(target.value) ?? []
  if (!digits) return
  const year = 2000 + Number(digits)
  const isAhead = year > new Date().getFullYear() + YEARS_AHEAD
  setValue.call(target, `${isAhead ? year - 100 : year}${rest}`)
  target.dispatchEvent(new Event('input', { bubbles: true }))
}

/** In every date field, when it is left and before Enter sends its form. */
export function completeTypedYears() {
  window.addEventListener('focusout', completeYear, true)
  window.addEventListener('keydown', (event) => event.key === 'Enter' && completeYear(event), true)
}
