import { useSearchParams } from 'react-router'
import type { FormCategory } from '@/lib/forms/records'

export type FormsSection = 'forms' | 'coaching_data'

/** What a section shows when no part of it is asked for. */
const firstSub = (section: FormsSection) => (section === 'forms' ? 'check_in' : 'daily_log')

/** Which section of the forms page is open, and which part of it. The URL says both. */
export function useFormsView() {
  const [params, setParams] = useSearchParams()
  const section: FormsSection = params.get('tab') === 'coaching_data' ? 'coaching_data' : 'forms'
  const asked = params.get('sub')
  const sub = asked ?? firstSub(section)
  return {
    section,
    sub,
    category: (asked ?? 'check_in') as FormCategory,
    isOpen: (other: FormsSection, otherSub = firstSub(other)) => other === section && otherSub === sub,
    open(next: FormsSection, sub?: string) {
      setParams((before) => {
        before.set('tab', next)
        if (sub) before.set('sub', sub)
        else before.delete('sub')
        return before
      })
    },
    /** A link may ask for a new form. */
    wantsNew: params.get('new') === '1',
    forgetNew: () =>
      setParams(
        (before) => {
          before.delete('new')
          return before
        },
        { replace: true },
      ),
  }
}
