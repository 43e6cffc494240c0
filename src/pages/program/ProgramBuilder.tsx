/*
 * Takes the program id from the route and passes it to an inner component that holds the builder
 * state. The one builder object made there feeds the phone or desk layout, the program dialogs and
 * the record dialogs, so all of them work on the same edits.
 */
import { Suspense } from 'react'
import { useNavigate, useParams } from 'react-router'
import { ProgramDialogs } from '@/components/program/builder/ProgramDialogs'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { preloadable } from '@/components/ui/preloadable'
import { Spinner } from '@/components/ui/Spinner'
import { useExercisesAhead } from '@/hooks/exercises/useExerciseLibrary'
import { usePhoneLayout } from '@/hooks/layout'
import { useProgramBuilder } from '@/hooks/program/builder/useProgramBuilder'

const DeskProgramBuilder = preloadable(
  async () => (await import('@/components/program/builder/DeskProgramBuilder')).default,
)
const PhoneProgramView = preloadable(async () => (await import('@/components/program/phone/PhoneProgramView')).default)

/** The page on which a program template is built. */
export default function ProgramBuilder() {
  const { id } = useParams()
  // Called out here rather than in Builder, so a change of key does not restart this hook along
  // with the builder.
  const areExercisesLoading = useExercisesAhead()
  // One page for two routes: another program must never inherit the state of the one before.
  return <Builder key={id ?? 'new'} routeId={id} areExercisesLoading={areExercisesLoading} />
}

interface BuilderProps {
  routeId: string | undefined
  areExercisesLoading: boolean
}

function Builder({ routeId, areExercisesLoading }: BuilderProps) {
  const navigate = useNavigate()
  const builder = useProgramBuilder(routeId)
  const { editor } = builder
  const isPhone = usePhoneLayout()

  // One element serves both waits, for the data and for the code of the layout, so the view stays
  // the same between them.
  const loading = (
    <div className="absolute inset-0 flex items-center justify-center gap-3 text-muted-foreground text-sm">
      <Spinner />
      Loading program...
    </div>
  )
  if (editor.isLoading || areExercisesLoading) return loading

  // Crossing the phone width mounts the other layout anew, but the edits survive because builder
  // lives above it.
  const Layout = isPhone ? PhoneProgramView : DeskProgramBuilder
  return (
    <>
      <Suspense fallback={loading}>
        <Layout builder={builder} onBack={() => navigate('/master-programs')} />
      </Suspense>
      <ProgramDialogs builder={builder} />
      <RecordEditorDialogs
        editor={editor.prompts}
        onSave={editor.save}
        onDiscard={editor.discard}
        question={editor.question || undefined}
        needsName={editor.program.name.trim() === ''}
        namePlaceholder="Program name"
      />
    </>
  )
}
