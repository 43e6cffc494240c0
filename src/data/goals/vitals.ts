import type { TargetHistoryKind } from '@/lib/training-log/statistics'

export type VitalKey = 'sys-steps' | 'sys-water' | 'sys-sleep'

export interface VitalDefinition {
  key: VitalKey
  label: string
  unit: string
  tone: 'steps' | 'water' | 'sleep'
  defaultMin: number
  defaultMax: number
  /** Of a field; steps are typed in thousands. */
  step: number
}

/** The daily vitals that a client can have a target for, in the order in which they are shown. */
export const VITAL_DEFINITIONS: VitalDefinition[] = [
  { key: 'sys-steps', label: 'Steps', unit: 'steps', tone: 'steps', defaultMin: 8000, defaultMax: 12000, step: 0.1 },
  { key: 'sys-water', label: 'Water', unit: 'L', tone: 'water', defaultMin: 2.5, defaultMax: 3.5, step: 0.1 },
  { key: 'sys-sleep', label: 'Sleep', unit: 'hrs', tone: 'sleep', defaultMin: 7, defaultMax: 9, step: 0.5 },
]

/** The kind under which a vital's history is kept. */
export const historyKindOf = (key: VitalKey) => key.replace('sys-', '') as Exclude<TargetHistoryKind, 'cardio'>
