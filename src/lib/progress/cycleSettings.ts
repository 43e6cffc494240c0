/** Whether and how a client's menstrual cycle is followed. */
export interface ClientCycleSettings {
  client_id: string
  org_id: string
  is_enabled: boolean
  /** In days; 28 when there is none. */
  average_cycle_length?: number | null
}
