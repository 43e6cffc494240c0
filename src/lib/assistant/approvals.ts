/*
 * Turns an AI proposal into a title and a body, with a key for edits or a link where the feature
 * has one. `describeApproval` picks the wording by `feature`, and small converters make each
 * unknown payload value printable, so a missing field leaves a gap instead of throwing. A feature
 * without a case of its own is shown under its name with the start of its raw payload.
 */
import type { AiApproval } from './records'

export interface ApprovalText {
  title: string
  body: string
  /** The key under which an edited body goes back. */
  editable?: string
  /** A page on which the proposal can be looked at. */
  link?: string
}

/**
 * Only null and undefined become empty; 0 stays '0', which matters for loads and workout counts.
 */
const text = (value: unknown): string => (value === undefined || value === null ? '' : String(value))
const texts = (value: unknown): string[] => (Array.isArray(value) ? value.map(text) : [])
/**
 * Whatever isn't a number counts as 0, so NaN never reaches the text.
 */
const rounded = (value: unknown) => Math.round(Number(value) || 0)

/** What a proposal says, whatever kind it is. */
export function describeApproval({ feature, name, payload }: AiApproval): ApprovalText {
  const of: Record<string, unknown> = payload ?? {}
  switch (feature) {
    case 'draft_reply':
      return { title: 'Draft reply', body: text(of.draft), editable: 'draft' }
    case 'client_notes':
      // `||` and not `??`, since `text` returns an empty string and never null.
      return { title: text(of.title) || 'Note', body: text(of.content), editable: 'content' }
    case 'onboarding_digest':
      // Read from `welcome_message`, but an edited text goes back under `draft`.
      return { title: 'Welcome message', body: text(of.welcome_message), editable: 'draft' }
    case 'periodization':
      return {
        title: `${of.kind === 'deload' ? 'Deload' : 'Progress'}: ${text(of.exercise_name)}`,
        body: `${text(of.current_load)} ${text(of.unit)} → ${text(of.proposed_load)} ${text(of.unit)}. ${text(of.reason)}`,
      }
    case 'recipe_macros': {
      const macros = (of.per_serving ?? {}) as Record<string, unknown>
      // The names on the left follow the order of the keys, so change both together.
      const [kcal, protein, carbs, fats] = ['calories', 'protein', 'carbs', 'fats'].map((key) => rounded(macros[key]))
      const serving = `${kcal} kcal, P ${protein} g, C ${carbs} g, F ${fats} g per serving.`
      return { title: text(of.name) || 'Recipe', body: `${serving} ${texts(of.off_target).join(' ')}` }
    }
    case 'program_draft':
    case 'migration_parse':
      return {
        title: text(of.name) || 'Program draft',
        body: programSummary(of),
        link: of.template_id ? `/program/edit/${encodeURIComponent(text(of.template_id))}` : undefined,
      }
    case 'content_suggestions':
      return { title: text(of.title) || 'Content idea', body: `${text(of.angle)} (${text(of.evidence)})` }
    case 'template_learning':
      return { title: `Template: ${text(of.template_name)}`, body: text(of.reason) }
    case 'wearables':
      return { title: 'Recovery today', body: `${text(of.reason)} ${text(of.suggested_action)}` }
    default:
      // The cut can fall inside a value, so this is for reading and not for parsing.
      return { title: name, body: JSON.stringify(of).slice(0, 200) }
  }
}

function programSummary(of: Record<string, unknown>): string {
  const unmatched = texts(of.unmatched)
  const unclear = texts(of.unclear)
  // The later parts begin with their own space, so joining with nothing leaves no stray gap when
  // one is empty. No count gives '? workouts.', while 1 gives '1 workout.'
  return [
    `${text(of.workouts) || '?'} ${Number(of.workouts) === 1 ? 'workout' : 'workouts'}.`,
    unmatched.length > 0 ? ` Unmatched exercises: ${unmatched.join(', ')}.` : '',
    unclear.length > 0 ? ` Unclear: ${unclear.join('; ')}` : '',
  ].join('')
}
