import { createContext, useContext } from 'react'
import type { DropIndicator } from '@/lib/forms/builder/dropPlacement'

/** What the workspace tells the canvas and the palette. */
export interface BuilderContextValue {
  /** Questions that got a new column of answers since the form was opened. */
  newColumnIds: ReadonlySet<string>
  /** The names of the organisation's metrics by key. */
  metricNames: ReadonlyMap<string, string>
}

export const BuilderContext = createContext<BuilderContextValue>({
  newColumnIds: new Set(),
  metricNames: new Map(),
})

export const useBuilderContext = () => useContext(BuilderContext)

/** On its own, because it changes all the time while something is dragged. */
export const DropIndicatorContext = createContext<DropIndicator | null>(null)

/** The side on which a target shows that a release would put something there. */
export function useDropSide(key: string): DropIndicator['side'] | undefined {
  const indicator = useContext(DropIndicatorContext)
  return indicator?.key === key ? indicator.side : undefined
}
