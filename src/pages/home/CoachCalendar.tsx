/*
 * Calls the calendar hook once, above the choice of layout, and hands its result to either the
 * phone or the desk component. State held in the hook therefore survives a switch between the two.
 */
import { DeskCoachCalendar } from '@/components/home/calendar/DeskCoachCalendar'
import { MobileCoachCalendar } from '@/components/home/calendar/MobileCoachCalendar'
import { useCoachCalendar } from '@/hooks/home/useCoachCalendar'
import { usePhoneLayout } from '@/hooks/layout'

/** Everything that is planned for all clients, month by month. */
export default function CoachCalendar() {
  const isPhone = usePhoneLayout()
  const calendar = useCoachCalendar()
  return isPhone ? <MobileCoachCalendar calendar={calendar} /> : <DeskCoachCalendar calendar={calendar} />
}
