import { clientFiguresChanged } from '@/lib/client/figures/cache'
import { invalidateFormQueries } from '@/lib/forms/cache'

/**
 * A client's check-in got another form, day or frequency, or was switched on or off. Weeks may begin on the check-in
 * day, so what is counted by weeks follows too.
 */
export const clientCheckInChanged = (clientId: string) =>
  Promise.all([invalidateFormQueries(), clientFiguresChanged(clientId)])
