import { toast } from '@/hooks/toast'

const PAST = {
  plan: 'The client no longer follows this plan.',
  form: 'The client is no longer asked this form.',
}

/**
 * A client's plan or form was saved. A colleague may have given them another one since it was opened: then its words
 * reach nobody, and `past` names what it is.
 */
export function tellSavedForClient(past: keyof typeof PAST | false, title: string, description?: string) {
  if (past) toast.warning('Saved, but no longer in use', { description: PAST[past] })
  else toast.success(title, { description })
}
