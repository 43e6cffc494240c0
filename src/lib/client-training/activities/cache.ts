import { queryClient } from '@/lib/core/cache'

/** Activities came, went, moved or were done: every client's lists, and the organisation's. */
export const scheduledActivitiesChanged = () =>
  Promise.all([
    queryClient.invalidateQueries({ queryKey: ['scheduled-activities'] }),
    queryClient.invalidateQueries({ queryKey: ['org-scheduled-activities'] }),
  ])
