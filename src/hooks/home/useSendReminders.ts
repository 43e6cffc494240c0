import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { clientsWrittenTo } from '@/lib/chat/cache'
import { sendYourDayReminders } from '@/lib/home/api'
import { yourDayChanged } from '@/lib/home/cache'

/** Writes into the clients' chats. That nobody was reached is a failure too, and keeps the text. */
export const useSendReminders = () =>
  useMutation({
    mutationFn: async (items: Parameters<typeof sendYourDayReminders>[0]) => {
      const { sent } = await sendYourDayReminders(items)
      if (sent === 0) throw new NobodyReached()
      return sent
    },
    meta: { silent: true },
    onSuccess: (sent) => {
      toast.success(sent === 1 ? 'Reminder sent' : `${sent} reminders sent`)
      return Promise.all([yourDayChanged(), clientsWrittenTo()])
    },
    onError: (error) =>
      toast.error(error instanceof NobodyReached ? '0 reminders sent' : 'Could not send the reminder'),
  })

class NobodyReached extends Error {}
