/*
 * Puts together the settings shown for one question and chooses the blocks by its type and kind.
 * It gathers the metrics, the library definition and whether there are answers, and turns them
 * into a single settings object through useQuestionSettings. Every block gets that object, so they
 * all read the same field and send their edits the same way. Problems found in the question are
 * listed under its text.
 */
import { TriangleAlert } from 'lucide-react'
import { useMemo } from 'react'
import { useCoachLibrary } from '@/hooks/daily-data/useCoachLibrary'
import { useOrgMetrics } from '@/hooks/daily-data/useOrgMetrics'
import type { FormStructureEditor } from '@/hooks/forms/builder/useFormStructureEditor'
import { useQuestionSettings } from '@/hooks/forms/builder/useQuestionSettings'
import { NO_TEXT_PROBLEM, validateQuestion } from '@/lib/forms/builder/questionChecks'
import type { SmartFieldDefinition } from '@/lib/forms/library/smartFields'
import { CHOICE_KINDS } from '@/lib/forms/questionKinds'
import type { FormCategory } from '@/lib/forms/records'
import type { FormField } from '@/lib/forms/structure'
import { BehaviourSettings } from './BehaviourSettings'
import { PoseSettings, VideoSettings, VoiceNoteSettings } from './MediaSettings'
import { MoreOptions } from './MoreOptions'
import { OptionsSettings } from './OptionsSettings'
import { QuestionTextSettings } from './QuestionTextSettings'
import { RangeSettings } from './RangeSettings'
import { TextBlockSettings } from './TextBlockSettings'

interface QuestionSettingsPanelProps {
  field: FormField
  /**
   * Supplies the shared edits, the form's structure and the list of all fields that the conditions
   * can refer to.
   */
  builder: FormStructureEditor
  formCategory: FormCategory
  orgId?: string
  /** The question of the library that this one was made from. */
  smartFieldDef: SmartFieldDefinition | undefined
  /**
   * Looked up by the field's id to tell the settings whether this question has answers.
   */
  answeredFieldIds: ReadonlySet<string>
  /** The question became a new one, with answers of its own. */
  onNewColumn: (fieldId: string) => void
}

/** Everything that can be set for one question. Give it the question's id as its key: nothing of it outlasts the question. */
export function QuestionSettingsPanel(props: QuestionSettingsPanelProps) {
  const { field, builder, formCategory, orgId } = props
  // Until the metrics have loaded, the settings work with an empty list.
  const { data: orgMetrics = [] } = useOrgMetrics(orgId)
  const { data: library } = useCoachLibrary(orgId)
  // Keeps only the metrics among the coach's own items and renames min and max to min_value and
  // max_value, the names the settings blocks read from a metric. The memo keeps the same array
  // until the library changes.
  const ownMetrics = useMemo(
    () =>
      library.mine
        .filter((item) => item.kind === 'metric')
        .map(({ key, name, unit, min, max }) => ({ key, name, unit, min_value: min, max_value: max })),
    [library],
  )
  // Called once here, not in each block, so that state such as a pending question about a
  // correction is shared by them all.
  const settings = useQuestionSettings({
    field,
    edits: builder.edits,
    definition: props.smartFieldDef,
    isAnswered: props.answeredFieldIds.has(field.id),
    onNewColumn: props.onNewColumn,
    orgMetrics,
    ownMetrics,
  })
  const { kind } = settings
  // A missing question text is left out of the list, so a question with no other problem shows no
  // box.
  const problems = validateQuestion(field).filter((problem) => problem !== NO_TEXT_PROBLEM)

  // Text blocks take no answers and need none of the blocks below. The return has to stay after
  // the hooks, because a field that changes its type would otherwise change how many of them run.
  if (field.type === 'paragraph' || field.type === 'heading') return <TextBlockSettings settings={settings} />
  // The kind can be missing, so it is checked before the lookup in CHOICE_KINDS. A section keeps
  // its text settings but gets no behaviour settings or further options.
  return (
    <div className="space-y-6">
      <QuestionTextSettings settings={settings} />
      {problems.length > 0 && <ProblemBox problems={problems} />}
      {kind && CHOICE_KINDS.includes(kind) && <OptionsSettings settings={settings} />}
      {kind === 'scale' && <RangeSettings settings={settings} />}
      {kind === 'progress_photos' && <PoseSettings settings={settings} orgId={orgId} />}
      {kind === 'video' && <VideoSettings settings={settings} />}
      {kind === 'voice_note' && <VoiceNoteSettings settings={settings} />}
      {field.type !== 'section' && (
        <>
          <BehaviourSettings settings={settings} structure={builder.structure} formCategory={formCategory} />
          <MoreOptions settings={settings} allFields={builder.fields} />
        </>
      )}
    </div>
  )
}

/**
 * The messages serve as keys, so the texts of one question's problems have to differ from each
 * other.
 */
const ProblemBox = ({ problems }: { problems: string[] }) => (
  <div role="status" className="space-y-1 rounded-control bg-warning/11 p-3 text-dense">
    <p className="flex items-center gap-1.5 font-medium text-warning">
      <TriangleAlert aria-hidden className="size-4" />
      Fix before publishing
    </p>
    {problems.map((problem) => (
      <p key={problem}>{problem}</p>
    ))}
  </div>
)
