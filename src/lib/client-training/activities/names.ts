import type { ActivityConfig } from './records'

const MOST_CHARACTERS = 20

/** The beginning of a text, for a place with little room. */
export const firstWords = (text: string) =>
  text.length > MOST_CHARACTERS ? `${text.slice(0, MOST_CHARACTERS).trimEnd()}…` : text

/** What a cardio activity asks for: its workout, or the first words of its note. One among many rides may be a race. */
export const cardioName = ({ session_name, note_text }: ActivityConfig): string =>
  session_name || firstWords(note_text?.trim().split('\n')[0] ?? '')
