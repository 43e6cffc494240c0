/*
 * Holds the server calls and the small local state behind reviewing one exercise: which catalogue
 * entry is in view, its links to videos, the stored copy of such a video, and the record to be
 * edited. Each write is a mutation that tells its success in a toast and then calls
 * `reviewChanged`, while failures are worded through `meta` or `onError`. Pulling an entry also
 * loads it, which brings it into view.
 */
import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'
import { toast } from '@/hooks/toast'
import { useDialog } from '@/hooks/useDialog'
import { apiErrorMessage } from '@/lib/core/apiError'
import { fetchExercise } from '@/lib/exercises/api'
import type { Exercise } from '@/lib/exercises/records'
import {
  decideOnEntry,
  fetchCatalogueReference,
  pullCatalogueEntry,
  removeReferenceVideo,
  removeYouTubeReference,
  saveYouTubeReference,
  undoDecision,
  uploadReferenceVideo,
} from '@/lib/exercises/review/api'
import { entryPulled, reviewChanged } from '@/lib/exercises/review/cache'
import {
  type CatalogueDecision,
  type CatalogueReference,
  type CatalogueReviewRow,
  firstEntryOf,
} from '@/lib/exercises/review/records'

/** Choosing, fetching and judging entries of the outside catalogue for one exercise. */
export function useReviewRow(row: CatalogueReviewRow) {
  // The initialiser runs on the first render only, so a row that arrives anew later doesn't move
  // the operator's selection.
  const [selectedId, setSelectedId] = useState(() => firstEntryOf(row))
  // One slot for an entry that the row doesn't hold. It counts only while its id is the selected
  // one.
  const [loaded, setLoaded] = useState<CatalogueReference>()
  const isAtHand = (id: string) => row.references.some((reference) => reference.id === id)

  const load = useMutation({
    mutationFn: fetchCatalogueReference,
    meta: { failed: 'Δεν βρέθηκε το κατεβασμένο υλικό' },
    // The selection moves only once the material is here, so the entry in view stays there during
    // loading and after a failure.
    onSuccess: (reference) => {
      setLoaded(reference)
      setSelectedId(reference.id)
    },
  })

  const pull = useMutation({
    mutationFn: pullCatalogueEntry,
    meta: { failed: 'Το κατέβασμα απέτυχε' },
    // `already` changes nothing but the wording: the entry is loaded and the review refreshed
    // either way. The load runs on its own and isn't awaited.
    onSuccess: ({ already, name, videos, api_calls }, entryId) => {
      toast.success(already ? 'Ήταν ήδη κατεβασμένο' : `Κατέβηκε ${name}, ${videos} κλιπ, ${api_calls} κλήσεις`)
      load.mutate(entryId)
      entryPulled()
      return reviewChanged()
    },
  })

  const decide = useMutation({
    mutationFn: ({ entryId, status }: { entryId: string; status: CatalogueDecision['status'] }) =>
      decideOnEntry(entryId, row.id, status),
    meta: { failed: 'Δεν αποθηκεύτηκε' },
    // The status comes from the call's own variables, and whatever isn't 'approved' is told as a
    // rejection.
    onSuccess: (_, { status }) => {
      toast.success(status === 'approved' ? `Εγκρίθηκε για ${row.name}` : 'Απορρίφθηκε')
      return reviewChanged()
    },
  })

  const undo = useMutation({
    mutationFn: (entryId: string) => undoDecision(entryId, row.id),
    meta: { failed: 'Δεν αναιρέθηκε' },
    onSuccess: () => {
      toast.success('Αναιρέθηκε')
      return reviewChanged()
    },
  })

  // The row's own reference goes before the loaded one, so refreshed data wins. With a and b in
  // the row, viewing c loads it and then shows `loaded`; viewing a switches at once, without a
  // request.
  return {
    selectedId,
    entry:
      row.references.find((reference) => reference.id === selectedId) ??
      (loaded?.id === selectedId ? loaded : undefined),
    view: (entryId: string) => (isAtHand(entryId) ? setSelectedId(entryId) : load.mutate(entryId)),
    pull,
    decide,
    undo,
  }
}

/** The links to videos that were kept for one exercise. */
export function useYouTubeLinks(exerciseId: string) {
  const save = useMutation({
    // A note of blanks only is sent as null.
    mutationFn: ({ url, note }: { url: string; note: string }) =>
      saveYouTubeReference(exerciseId, url.trim(), note.trim() || null),
    meta: { unreported: 'Worded in `onError`: only a reason about YouTube is shown' },
    // A missing title is no failure: the link is stored all the same, hence a warning and not an
    // error.
    onSuccess: ({ title_found, updated, title }) => {
      if (title_found) toast.success(`${updated ? 'Ενημερώθηκε' : 'Αποθηκεύτηκε ως αναφορά'}: ${title}`)
      else toast.warning('Αποθηκεύτηκε, αλλά το YouTube δεν έδωσε τίτλο. Ιδιωτικό ή διαγραμμένο βίντεο;')
      reviewChanged()
    },
    // A reason that names YouTube, in upper or lower case, is shown as it came. For any other the
    // operator reads the general sentence about the link.
    onError: (error) => {
      const reason = apiErrorMessage(error, '')
      toast.error(/youtube/i.test(reason) ? reason : 'Δεν μοιάζει με σύνδεσμο βίντεο YouTube')
    },
  })

  const remove = useMutation({
    mutationFn: (videoId: string) => removeYouTubeReference(exerciseId, videoId),
    meta: { failed: 'Δεν αφαιρέθηκε' },
    onSuccess: () => {
      toast.success('Αφαιρέθηκε το link YouTube')
      return reviewChanged()
    },
  })

  return { save, remove }
}

/** The copy of a linked video that is stored on the server. */
export function useStoredCopy(exerciseId: string, videoId: string) {
  const [percent, setPercent] = useState(0)

  const upload = useMutation({
    // `setPercent` is handed over as the progress callback, so the upload itself drives `percent`.
    mutationFn: (file: File) => uploadReferenceVideo(exerciseId, videoId, file, setPercent),
    meta: { failed: 'Το ανέβασμα απέτυχε' },
    // Runs before the upload begins; otherwise a second file would start at the percentage where
    // the last one ended.
    onMutate: () => setPercent(0),
    onSuccess: () => {
      toast.success('Το βίντεο αποθηκεύτηκε')
      return reviewChanged()
    },
  })

  const remove = useMutation({
    mutationFn: () => removeReferenceVideo(exerciseId, videoId),
    meta: { failed: 'Δεν αφαιρέθηκε' },
    onSuccess: () => {
      toast.success('Αφαιρέθηκε το αποθηκευμένο βίντεο')
      return reviewChanged()
    },
  })

  return { upload, percent, remove }
}

/** Reads an exercise anew before the operator corrects it in the library's editor. */
export function useExerciseToEdit(exerciseId: string) {
  const dialog = useDialog<Exercise>()
  const load = useMutation({
    mutationFn: () => fetchExercise(exerciseId),
    meta: { failed: 'Δεν φορτώθηκε η άσκηση' },
    // The dialog opens only with the record just read, so nothing is shown for editing when the
    // request fails.
    onSuccess: (fresh) => dialog.show(fresh),
  })
  return { exercise: dialog.subject, dialogProps: dialog.props, load }
}
