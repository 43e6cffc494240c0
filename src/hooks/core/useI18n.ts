/*
 * Joins the locale state from context with a t function bound to its locale; both keep their
 * identity until that state changes.
 */
import { useContext, useMemo } from 'react'
import { translate } from '@/lib/core/translate'
import { LocaleContext } from './I18nProvider'

/** The interface language and its texts: `t('onboard.continue')`. */
export function useI18n() {
  const state = useContext(LocaleContext)
  if (!state) throw new Error('useI18n must be used within an I18nProvider')
  return useMemo(() => ({ ...state, t: (key: string) => translate(state.locale, key) }), [state])
}
