import { type ToastOptions, toast } from '@/hooks/toast'

let lastMessage: string | number | undefined

/** A short message about an edit. Each takes the place of the one before, or ten quick additions hide the workout. */
export function say(title: string, description?: string, more?: ToastOptions) {
  dismissBriefMessage()
  lastMessage = toast.success(title, { description, duration: 2000, ...more })
}

/** Takes the last one away, before it covers what is opened next. */
export function dismissBriefMessage() {
  if (lastMessage !== undefined) toast.dismiss(lastMessage)
  lastMessage = undefined
}
