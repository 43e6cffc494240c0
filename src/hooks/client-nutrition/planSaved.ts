import { toast } from '@/hooks/toast'

/** A plan of a client was saved. A colleague may have put it aside since it was opened: then nobody follows it. */
export function tellPlanSaved(isPast: boolean, title: string, description: string) {
  if (isPast) toast.warning('Saved in a past plan', { description: 'The client no longer follows this plan.' })
  else toast.success(title, { description })
}
