/**
 * Lists the supported language codes and narrows unknown values by exact match: `EN` fails.
 */
export const SUPPORTED_LOCALES = ['en', 'el'] as const

export type Locale = (typeof SUPPORTED_LOCALES)[number]

export const isSupportedLocale = (code: unknown): code is Locale => SUPPORTED_LOCALES.some((known) => known === code)
