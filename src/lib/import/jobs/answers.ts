import type { ImportAnswers } from './records'

type Members = Record<string, unknown>

/** Only the first dot parts the two names. */
function partsOf(key: string): [string, string | null] {
  const dot = key.indexOf('.')
  return dot < 0 ? [key, null] : [key.slice(0, dot), key.slice(dot + 1)]
}

export function readAnswer(answers: ImportAnswers, key: string): unknown {
  const [name, member] = partsOf(key)
  return member === null ? answers[name] : (answers[name] as Members | undefined)?.[member]
}

export function writeAnswer(answers: ImportAnswers, key: string, value: unknown): ImportAnswers {
  const [name, member] = partsOf(key)
  return {
    ...answers,
    [name]: member === null ? value : { ...(answers[name] as Members | undefined), [member]: value },
  }
}

/** The exercise chosen for a name of the file; null keeps the proposal. */
export function chooseExercise(answers: ImportAnswers, name: string, exerciseId: string | null): ImportAnswers {
  const { [name]: _, ...others } = answers.exercises ?? {}
  return { ...answers, exercises: exerciseId === null ? others : { ...others, [name]: exerciseId } }
}

/** What each word of a scale stands for in the file: "Great → 9 in 12 answers". */
export function scaleHints(items: string[] = []): Map<string, string> {
  return new Map(
    items.flatMap((item) => {
      const [label, text] = item.split(' → ')
      return label && text ? [[label, text.replace(/^[\d.]+\s*/, '')] as const] : []
    }),
  )
}
