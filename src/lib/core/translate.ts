import { el } from '@/data/core/dictionary/el'
import { en } from '@/data/core/dictionary/en'

export const UI_DICTIONARY: Record<string, Record<string, string>> = { en, el }

/** The text of a key; where a language lacks it the English one, and where nobody has it the key itself. */
export const translate = (language: string, key: string): string =>
  UI_DICTIONARY[language]?.[key] || UI_DICTIONARY.en?.[key] || key
