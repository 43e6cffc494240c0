/*
 * Describes the AI settings form as data: which cards it has, which group of MarketingAiSettings
 * each card edits and what kind of input each key gets. The card helper checks the keys against
 * their group while compiling and then returns the plainer SettingsCard, so that groups with
 * different keys fit into one array. The form draws cards and fields in the order given here.
 */
import type { MarketingAiSettings } from '@/lib/business/marketing'

/**
 * The default of string gives the loose form that SettingsCard stores. The card helper narrows Key
 * to the names that exist in one group.
 */
interface SettingsField<Key extends string = string> {
  /**
   * The property inside the group that the input reads and writes, so it has to match the stored
   * name exactly.
   */
  key: Key
  label: string
  /** "list" takes texts with commas between them, "lines" a longer text, "language" one of a few. */
  kind: 'text' | 'lines' | 'list' | 'language'
  /**
   * Has no effect on a "language" field, whose select isn't given a placeholder.
   */
  placeholder?: string
}

export interface SettingsCard {
  /**
   * Also serves as the React key of the card, so a group can have only one card.
   */
  group: keyof MarketingAiSettings
  title: string
  description: string
  fields: SettingsField[]
}

/**
 * Group is inferred from the first argument and limits the keys in the last one: a key that
 * brandVoice lacks won't compile in the brandVoice card. The "& string" is there because keyof can
 * also yield numbers and symbols. Only the key is checked, not whether the kind suits the type of
 * the value.
 */
const card = <Group extends keyof MarketingAiSettings>(
  group: Group,
  title: string,
  description: string,
  fields: SettingsField<keyof MarketingAiSettings[Group] & string>[],
): SettingsCard => ({ group, title, description, fields })

/**
 * A setting can be edited in the form only if it has an entry here. Use "list" for values stored
 * as arrays of strings and the other kinds for single strings, because the input casts the value
 * by its kind. The pillarWeighting of contentFocus has no entry, as it is neither of the two and
 * the form displays it separately.
 */
export const AI_SETTINGS_CARDS = [
  card('brandVoice', 'Brand Voice', 'Define how your content should sound', [
    { key: 'tone', label: 'Tone', kind: 'text', placeholder: 'e.g., Friendly, motivational, professional' },
    { key: 'language', label: 'Language', kind: 'language' },
    {
      key: 'wordsToUse',
      label: 'Words to Use (comma separated)',
      kind: 'list',
      placeholder: 'e.g., transform, empower, sustainable',
    },
    {
      key: 'wordsToAvoid',
      label: 'Words to Avoid (comma separated)',
      kind: 'list',
      placeholder: 'e.g., quick fix, guaranteed, easy',
    },
    {
      key: 'ctaStyle',
      label: 'CTA Style',
      kind: 'lines',
      placeholder: 'Describe your preferred call-to-action style...',
    },
  ]),
  card('idealClient', 'Ideal Client', "Help the AI understand who you're speaking to", [
    {
      key: 'level',
      label: 'Experience Level',
      kind: 'text',
      placeholder: 'e.g., Beginner, Intermediate, Advanced',
    },
    {
      key: 'goals',
      label: 'Goals (comma separated)',
      kind: 'list',
      placeholder: 'e.g., Lose fat, Build muscle, Improve energy',
    },
    {
      key: 'painPoints',
      label: 'Pain Points (comma separated)',
      kind: 'list',
      placeholder: 'e.g., Lack of time, Confusion, Inconsistency',
    },
    {
      key: 'objections',
      label: 'Common Objections (comma separated)',
      kind: 'list',
      placeholder: 'e.g., Too expensive, No time, Tried before',
    },
  ]),
  card('contentFocus', 'Content Focus', 'Your content strategy preferences', [
    {
      key: 'platforms',
      label: 'Platforms (comma separated)',
      kind: 'list',
      placeholder: 'e.g., instagram, tiktok, youtube',
    },
    { key: 'frequency', label: 'Posting Frequency', kind: 'text', placeholder: 'e.g., 5-7 posts per week' },
    {
      key: 'preferredFormats',
      label: 'Preferred Formats (comma separated)',
      kind: 'list',
      placeholder: 'e.g., reel, carousel, story',
    },
  ]),
  card('coachingConstraints', 'Coaching Constraints', 'Keep your content aligned with your coaching philosophy', [
    {
      key: 'trainingStyle',
      label: 'Training Style',
      kind: 'lines',
      placeholder: 'Describe your training methodology...',
    },
    {
      key: 'nutritionStance',
      label: 'Nutrition Stance',
      kind: 'lines',
      placeholder: 'Describe your nutrition philosophy...',
    },
    {
      key: 'disclaimerTemplate',
      label: 'Disclaimer Template',
      kind: 'lines',
      placeholder: 'Standard disclaimer to include when needed...',
    },
  ]),
]
