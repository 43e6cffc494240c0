import { useRef } from 'react'
import { isTakenId } from '@/lib/core/request'
import { useAttemptId } from './useAttemptId'

/**
 * Creates records with ids of ours. A second try after a lost response gives what the first one stored, which `find` reads;
 * after a success the same content makes another record.
 */
export function useCreateOnce<Content, Made>(
  create: (content: Content, id: string) => Promise<Made>,
  find: (id: string, content: Content) => Promise<Made>,
) {
  const idFor = useAttemptId()
  const successes = useRef(0)
  return async (content: Content): Promise<Made> => {
    const id = idFor([successes.current, content])
    const made = await create(content, id).catch((error) => {
      if (!isTakenId(error)) throw error
      return find(id, content)
    })
    successes.current += 1
    return made
  }
}

/** The same where nobody needs the stored record: the list is read anew. */
export const useSendOnce = <Content extends object>(send: (content: Content & { id: string }) => Promise<unknown>) =>
  useCreateOnce<Content, unknown>(
    (content, id) => send({ ...content, id }),
    async () => undefined,
  )
