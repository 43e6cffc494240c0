/*
 * Draws two buttons that move a unit by one step, -1 for up and 1 for down, each disabled where
 * its flag rules the step out.
 */
import { ArrowDown, ArrowUp } from 'lucide-react'
import { RowButton } from '../rows/RowButtons'

export interface UnitMoves {
  canMoveUp: boolean
  canMoveDown: boolean
}

/** On narrow screens, where there is no room to drag. */
export const MoveUnitButtons = ({ canMoveUp, canMoveDown, onMove }: UnitMoves & { onMove: (step: -1 | 1) => void }) => (
  <span className="flex md:hidden">
    <RowButton icon={ArrowUp} title="Move up" disabled={!canMoveUp} onClick={() => onMove(-1)} />
    <RowButton icon={ArrowDown} title="Move down" disabled={!canMoveDown} onClick={() => onMove(1)} />
  </span>
)
