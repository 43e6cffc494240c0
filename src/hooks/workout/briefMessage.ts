import { toast } from '@/hooks/toast'

let lastMessage: string | number | undefined

/** A short message about an edit. Each takes the place of the one before, or ten quick additions hide the workout. */
export function say(title: string, description?: string) {
  if (lastMessage !== undefined) toast.dismiss(lastMessage)
  lastMessage = toast({ title, description, duration: 2000 })
}
