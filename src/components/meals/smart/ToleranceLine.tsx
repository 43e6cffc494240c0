/*
 * Compares the tolerance that a client has with the one that the chosen training and rest days
 * need, and renders one of three things: nothing, a warning with an offer to widen it, or a
 * confirmation. The new value isn't kept here: it goes out through `setTolerance` and comes back
 * as `tolerancePct`, and that change turns the warning into the confirmation.
 */
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import type { SmartBuilderClientContext } from '@/hooks/meals/useSmartBuilder'
import { formatSignedPercent } from '@/lib/base/signed'
import { type BuilderDayType, toleranceNeed } from '@/lib/meals/smart/dayTargets'
import type { MacroTarget } from '@/lib/meals/smart/settings'

/** A nutrition goal takes no more. */
const MAX_TOLERANCE_PCT = 20

interface ToleranceLineProps {
  client: SmartBuilderClientContext
  goal: MacroTarget
  training: BuilderDayType
  rest: BuilderDayType
}

/** Offers to widen the client's tolerance where training and rest days would count as missed. */
export function ToleranceLine({ client, goal, training, rest }: ToleranceLineProps) {
  const { firstName, tolerancePct, setTolerance, settingTolerance } = client
  // `dT` and `dR` are parts of the goal, so 0.08 is shown as 8 percent, whereas `need` is already
  // in percent, like `tolerancePct`.
  const { dT, dR, need } = toleranceNeed(goal, training, rest)
  const [isJustSet, setIsJustSet] = useState(false)

  async function widen() {
    // Set before the wait: `tolerancePct` may rise before the promise settles, and the line would
    // then vanish for a moment instead of confirming.
    setIsJustSet(true)
    try {
      await setTolerance?.(need)
    } catch {
      // The host has said why.
      setIsJustSet(false)
    }
  }

  // With a tolerance of 10 and a need of 12 the button offers 12; once 12 has arrived, 12 <= 12
  // leads here. A need of 25 is above the maximum, so the warning has no button.
  if (need <= tolerancePct) {
    if (!isJustSet) return null
    return (
      <p role="status" className="rounded-control bg-success/11 px-3 py-2 text-dense text-success">
        {firstName}'s tolerance is ±{tolerancePct}%: both days count as on target in Progress.
      </p>
    )
  }
  return (
    <div className="flex flex-wrap items-center gap-x-3 gap-y-2 rounded-control bg-warning/11 px-3 py-2 text-dense text-warning">
      <p className="min-w-60 flex-1">
        In Progress these days are {formatSignedPercent(100 * dT)} and {formatSignedPercent(100 * dR)} from {firstName}
        's goal, and {firstName}
        's tolerance is ±{tolerancePct}%.
        {need > MAX_TOLERANCE_PCT && ` A goal's tolerance goes up to ±${MAX_TOLERANCE_PCT}%.`}
      </p>
      {need <= MAX_TOLERANCE_PCT && (
        <Button variant="outline" size="sm" busy={settingTolerance} onClick={widen} className="text-foreground">
          {settingTolerance ? 'Saving…' : `Set ${firstName}'s tolerance to ±${need}%`}
        </Button>
      )}
    </div>
  )
}
