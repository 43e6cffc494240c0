import { useMutation } from '@tanstack/react-query'
import { toast } from '@/hooks/toast'
import { clientsWrittenTo } from '@/lib/chat/cache'
import { Refusal } from '@/lib/core/failures'
import { sendYourDayReminders } from '@/lib/home/api'
import { yourDayChanged } from '@/lib/home/cache'

/** Writes into the clients' chats. That nobody was reached is a failure too, and keeps the text. */
export const useSendReminders = () =>
  useMutation({
    mutationFn: async (items: Parameters<typeof sendYourDayReminders>[0]) => {
      const { sent } = await sendYourDayReminders(items)
      if (sent === 0) throw new Refusal('0 reminders sent')
      return sent
    },
    meta: { failed: 'Could not send the reminder' },
    onSuccess: (sent) => {
      toast.success(sent === 1 ? 'Reminder sent' : `${sent} reminders sent`)
      return Promise.all([yourDayChanged(), clientsWrittenTo()])
    },
  })
