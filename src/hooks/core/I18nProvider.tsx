/*
 * Keeps the chosen language in React state, starts it from browser storage and mirrors it to the
 * page's lang attribute, so that one change reaches the consumers, the storage and the document.
 */
import { createContext, type ReactNode, useEffect, useMemo, useState } from 'react'
import { readStored, store } from '@/lib/core/browserStorage'
import { isSupportedLocale, type Locale } from '@/lib/core/locale'

const LOCALE_KEY = 'locale'

interface LocaleState {
  locale: Locale
  setLocale: (locale: Locale) => void
}

export const LocaleContext = createContext<LocaleState | null>(null)

/** Holds the language only. The texts come with `useI18n`, so that pages without translations don't load them. */
export function I18nProvider({ children }: { children: ReactNode }) {
  // Passed uncalled, so that storage is read for the initial state and not at each render.
  const [locale, chooseLocale] = useState(storedLocale)

  useEffect(() => {
    document.documentElement.lang = locale
  }, [locale])

  const state = useMemo(
    () => ({
      locale,
      setLocale: (next: Locale) => {
        chooseLocale(next)
        store(LOCALE_KEY, next)
      },
    }),
    [locale],
  )
  return <LocaleContext value={state}>{children}</LocaleContext>
}

function storedLocale(): Locale {
  const stored = readStored(LOCALE_KEY)
  // A missing or unsupported value gives 'en'.
  return isSupportedLocale(stored) ? stored : 'en'
}
