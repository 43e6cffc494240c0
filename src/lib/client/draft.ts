import { newId } from '@/lib/base/ids'
import type { WeekdayName } from '@/lib/base/weekdays'
import type { CheckInFrequency } from '@/lib/forms/records'
import type { ProgramRun } from '@/lib/program/run'
import type { ClientType, MessagingMode } from './records'

/** One row of the Add Clients dialog. */
export interface ClientDraft {
  /** Becomes the client's id, so that a request sent twice makes one client. */
  id: string
  fullName: string
  email: string
  phone: string
  notes: string
  clientType: ClientType
  messagingMode: MessagingMode
  expanded: boolean
  checkInFormId: string | null
  checkInDay: WeekdayName
  checkInFrequency: CheckInFrequency
  dailyLogTemplateId: string | null
  selectedProgramId: string | null
  /** How the program runs; absent until one is chosen. */
  programRun?: ProgramRun
  selectedNutritionPlanId: string | null
  selectedGroupIds: Set<string>
}

export const newClientDraft = (): ClientDraft => ({
  id: newId(),
  fullName: '',
  email: '',
  phone: '',
  notes: '',
  clientType: 'coaching',
  messagingMode: 'two_way',
  expanded: false,
  checkInFormId: null,
  checkInDay: 'Monday',
  checkInFrequency: 'weekly',
  dailyLogTemplateId: null,
  selectedProgramId: null,
  selectedNutritionPlanId: null,
  selectedGroupIds: new Set(),
})
