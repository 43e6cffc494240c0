import { useState } from 'react'

/** What the coach opened and typed at one post. */
export interface PostState {
  showsComments: boolean
  showsAllComments: boolean
  isExpanded: boolean
  /** The changed text, while the post is being edited. */
  edited: string | null
  /** The text as it was when that began. */
  seen: string
  comment: string
}

/** By post. Long feeds render only what is in view, and nothing typed may go with a card that scrolls away. */
export type PostStates = Map<string, PostState>

const INITIAL: PostState = {
  showsComments: false,
  showsAllComments: false,
  isExpanded: false,
  edited: null,
  seen: '',
  comment: '',
}

export function usePostState(states: PostStates, postId: string) {
  const [state, setState] = useState(states.get(postId) ?? INITIAL)
  function change(changes: Partial<PostState>) {
    const next = { ...(states.get(postId) ?? INITIAL), ...changes }
    states.set(postId, next)
    setState(next)
  }
  return [state, change] as const
}

/** Whether a comment or an edited post would be lost. */
export const hasUnsentText = ({ comment, edited }: PostState = INITIAL) => comment.trim() !== '' || edited !== null
