/*
 * Fits the general template dialog to sections of a workout by supplying its wording and tag
 * category. The second component adds the saving and keeps the last section in state, so the
 * dialog still has content while it closes.
 */
import { LayoutTemplate } from 'lucide-react'
import { useState } from 'react'
import { useSaveSectionTemplate } from '@/hooks/workout/useSaveSectionTemplate'
import type { WorkoutSection } from '@/lib/workout/records'
import { SaveTemplateDialog, type SaveTemplateDialogProps } from './SaveTemplateDialog'

const WORDS: SaveTemplateDialogProps['words'] = {
  icon: <LayoutTemplate />,
  title: 'Save as Template',
  nameExample: 'e.g., Upper Body Push',
  text: 'Instructions (optional)',
  textExample: 'e.g., 3 rounds, warm-up sets first',
  tags: 'Section Tags (optional)',
  addTags: 'Add section tags...',
  tagCategory: 'section',
}

export const SaveSectionTemplateDialog = (props: Omit<SaveTemplateDialogProps, 'words'>) => (
  <SaveTemplateDialog {...props} words={WORDS} />
)

/** The dialog for one section of a workout, with everything that saving it takes. Open while there is a section. */
export function SaveSectionAsTemplate({ section, onClose }: { section: WorkoutSection | null; onClose: () => void }) {
  const save = useSaveSectionTemplate(section !== null)
  // Still shown while the dialog fades out.
  const [shown, setShown] = useState(section)
  // Setting state while rendering makes React render again at once, and the comparison keeps that
  // from looping. When section becomes null, shown keeps the old one, so name and text stay in
  // place during the fade.
  if (section && section !== shown) setShown(section)
  if (!shown) return null
  return (
    <SaveSectionTemplateDialog
      open={section !== null}
      onOpenChange={onClose}
      defaultName={shown.name}
      defaultText={shown.instructionsText}
      onSave={(name, instructions, tagIds) => save(shown, name, instructions, tagIds)}
    />
  )
}
