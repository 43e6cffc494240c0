import { type AnswerColumn, buildAnswerColumns } from './answerColumns'
import { answerPlainText, formatAnswerValue, isEmptyAnswer, isMediaQuestion, isPhotoQuestion } from './answers'
import { NUMERIC_FIELD_TYPES } from './questionKinds'
import { formQuestions } from './questions'
import type { FormSubmission } from './records'
import type { FormField } from './structure'

/*
 * A client's check-ins as a table: a row for each, a column for each question that was ever asked.
 */

export type AnswerTrend = 'up' | 'down' | 'same'

/** What coaches look at first, in this order. Older questions say "energy-level" for "energy". */
const KEY_CHECKIN_SLUGS = ['weight', 'bodyfat', 'waist', 'energy', 'sleep-quality', 'mood', 'stress']

/** Shown as a button that opens the check-in. */
const MEDIA_CELL_TYPES = ['photo', 'progress_photos', 'form_video']

export const isMediaCell = ({ type }: Pick<FormField, 'type'>) => MEDIA_CELL_TYPES.includes(type)

const isNumeric = ({ field }: AnswerColumn) => NUMERIC_FIELD_TYPES.includes(field.type)

const slugPlace = ({ field }: AnswerColumn) => {
  const place = KEY_CHECKIN_SLUGS.indexOf(field.smartFieldSlug?.replace(/-level$/, '') ?? '')
  return place < 0 ? KEY_CHECKIN_SLUGS.length : place
}

/** Figures first, and among them the ones that coaches look at first. */
function inReadingOrder(columns: AnswerColumn[]): AnswerColumn[] {
  const isPriority = (column: AnswerColumn) => isNumeric(column) || slugPlace(column) < KEY_CHECKIN_SLUGS.length
  return [
    ...columns.filter(isPriority).sort((a, b) => slugPlace(a) - slugPlace(b)),
    ...columns.filter((column) => !isPriority(column)),
  ]
}

const itemCount = (answer: unknown) => (isEmptyAnswer(answer) ? 0 : Array.isArray(answer) ? answer.length : 1)

/** How many photos came with a check-in. */
const photoCount = (fields: FormField[], answers: FormSubmission['responses_json'] | null | undefined) =>
  fields.filter(isPhotoQuestion).reduce((sum, { id }) => sum + itemCount(answers?.[id]), 0)

/** Lines up check-ins, the newest first, whose forms changed over time. */
export function checkInTable(checkIns: FormSubmission[]) {
  const { columns, cell, newFormAt } = buildAnswerColumns(checkIns)
  const [newest, before] = checkIns

  function trendOf(column: AnswerColumn): AnswerTrend | null {
    if (!newest || !before || !isNumeric(column)) return null
    const [now, last] = [newest, before].map((checkIn) => {
      const answer = cell(checkIn, column.key)
      return answer.state === 'value' ? Number(answer.value) : Number.NaN
    }) as [number, number]
    if (!Number.isFinite(now) || !Number.isFinite(last)) return null
    if (now === last) return 'same'
    return now > last ? 'up' : 'down'
  }

  return {
    columns: inReadingOrder(columns).map((column) => ({ ...column, trend: trendOf(column) })),
    cell,
    newFormAt,
    photoCounts: new Map(
      checkIns.map(({ id, form, responses_json }) => [
        id,
        photoCount(formQuestions(form?.fields_json), responses_json),
      ]),
    ),
  }
}

export type CheckInTable = ReturnType<typeof checkInTable>

/** An answer in a cell. The unit stands in the column's title. */
export const answerCellText = (field: FormField, answer: unknown) =>
  isMediaQuestion(field) ? answerPlainText(field, answer) : formatAnswerValue(answer, field)

const HIGHLIGHT_TYPES = ['number', 'scale']

/** The figures at the top of a form, and how many photos came: what a check-in says at a glance. */
export function checkInHighlights({ form, responses_json: answers }: Pick<FormSubmission, 'form' | 'responses_json'>) {
  const content = form?.fields_json
  const fields = (Array.isArray(content) ? content : content?.fields) ?? []
  return {
    figures: fields
      .slice(0, 4)
      .filter(({ type, id }) => HIGHLIGHT_TYPES.includes(type) && !isEmptyAnswer(answers?.[id]))
      .slice(0, 3)
      .map(({ id, label, unit }) => ({
        id,
        label,
        text: [answers?.[id], unit].filter((part) => part != null && part !== '').join(' '),
      })),
    photos: photoCount(fields, answers),
  }
}
