/*
 * Loads one program's state once and hands the same object to the phone or desk layout and to the
 * dialogs, so a dialog opened from either layout acts on the program on screen.
 */
import { UnsavedChangesGuard } from '@/components/ui/editing/UnsavedChangesGuard'
import { type ClientProgramOptions, useClientProgram } from '@/hooks/client-training/useClientProgram'
import { usePhoneLayout } from '@/hooks/layout'
import { toast } from '@/hooks/toast'
import { MobileTrainingView } from '../phone/MobileTrainingView'
import { DeskProgramView } from './DeskProgramView'
import { ProgramDialogs } from './ProgramDialogs'

/** One program of a client, to edit while it runs. Everything is stored at once. Key it by the plan. */
export function ClientProgramView(options: ClientProgramOptions) {
  const program = useClientProgram(options)
  const isPhone = usePhoneLayout()
  const { isStuck, flush } = program.fields

  // Tells the guard whether leaving may go on: true once `flush` reports success, otherwise false
  // along with a toast.
  async function saveBeforeLeaving() {
    if (await flush()) return true
    toast.error('Some changes did not save', { description: 'Retry the last change, or discard to leave anyway.' })
    return false
  }

  return (
    <>
      <UnsavedChangesGuard when={isStuck} onSave={saveBeforeLeaving} />
      {isPhone ? <MobileTrainingView program={program} /> : <DeskProgramView program={program} />}
      <ProgramDialogs program={program} />
    </>
  )
}
