import { toast } from '@/hooks/toast'

const PAST = {
  plan: { title: 'Saved in a past plan', description: 'The client no longer follows this plan.' },
  form: { title: 'Saved in a past form', description: 'The client is no longer asked this form.' },
}

/**
 * A client's plan or form was saved. A colleague may have put it aside since it was opened: then its words reach nobody,
 * and `past` names what it is.
 */
export function tellSavedForClient(past: keyof typeof PAST | false, title: string, description?: string) {
  if (past) toast.warning(PAST[past].title, { description: PAST[past].description })
  else toast.success(title, { description })
}
