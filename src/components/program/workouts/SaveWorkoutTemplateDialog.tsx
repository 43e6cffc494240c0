/*
 * Wraps the general template dialog with the wording for workouts; the other props pass through
 * unchanged, and the type keeps callers from giving `words` of their own.
 */
import { BookmarkPlus } from 'lucide-react'
import { SaveTemplateDialog, type SaveTemplateDialogProps } from '@/components/workout/SaveTemplateDialog'

/**
 * Built once outside the component, so each render passes the same object.
 */
const WORDS: SaveTemplateDialogProps['words'] = {
  icon: <BookmarkPlus />,
  title: 'Save as Workout Template',
  description: 'Save this workout to your library for reuse in other programs',
  nameExample: 'e.g., Push Day A',
  text: 'Description (optional)',
  textExample: 'e.g., Upper body push workout focusing on chest and shoulders',
  tags: 'Tags (optional)',
  addTags: 'Add workout tags...',
  tagCategory: 'workout',
  failed: 'Failed to save as template',
}

/** Keeps a workout of a phase as a template. */
export const SaveWorkoutTemplateDialog = (props: Omit<SaveTemplateDialogProps, 'words'>) => (
  <SaveTemplateDialog {...props} words={WORDS} />
)
