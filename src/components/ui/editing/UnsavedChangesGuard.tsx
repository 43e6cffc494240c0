import {
  memo,
  type RefObject,
  use,
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { useDirtyGuard } from '@/hooks/editing/dirtyGuards'
import { holdForAnswer, LeaveScopes, SESSION, setLeavePrompt } from '@/hooks/editing/leavePage'
import { useUnloadPrompt } from '@/hooks/editing/useUnloadPrompt'
import { useHeldLayout } from '@/hooks/layout'
import { isLedOn } from '@/hooks/useLeadOn'
import { DiscardDialog, type DiscardWords, SAVING_WORDS, STOPPING_WORDS } from './DiscardDialog'
import { UnsavedChangesDialog } from './UnsavedChangesDialog'

interface UnsavedChangesGuardProps {
  /** Whether there are unsaved changes. A function is asked at the moment of leaving. */
  when: boolean | (() => boolean)
  /**
   * True once the record is saved. It reports its own failures. The name is given where one was asked for.
   * Without it the question is only whether to discard.
   */
  onSave?: (name?: string) => Promise<boolean>
  /** Other words for the question what to do with them. */
  question?: string
  /** Other words for the question whether to discard. */
  discardWords?: DiscardWords
  /** Closing the nearest dialog around the guard loses nothing. */
  survivesClosing?: boolean
  /**
   * A save is running. A small form asks all the same before it is left: should the save fail, its words would be gone.
   * `useLeadOn` leads to another page without the question.
   */
  isSaving?: boolean
  /** It goes on behind other pages, and is lost only with the session. */
  outlivesPage?: boolean
  /** The record has no name yet. */
  needsName?: boolean
  namePlaceholder?: string
  /**
   * The query says what is edited, as on the page for a new record: another query is another page. A name limits that to
   * one of its parameters.
   */
  guardsQuery?: boolean | string
  /** Runs before leaving without saving. */
  onDiscard?: () => void
}

type Guard = RefObject<UnsavedChangesGuardProps & { scopes: readonly string[] }>

/** The guards on the page. The router asks only one of them, so the first one asks for all. */
let guards: Guard[] = []
const listeners = new Set<() => void>()

function tellListeners() {
  for (const listener of listeners) listener()
}

function setGuards(next: Guard[]) {
  guards = next
  tellListeners()
}

/** Calls back when a guard comes, goes or changes. */
export function subscribeToGuards(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

const isDirty = ({ current: { when } }: Guard) => (typeof when === 'function' ? when() : when)

/** Asks before unsaved changes are lost: by leaving or reloading the page, or closing a tab or dialog around it. */
export function UnsavedChangesGuard(props: UnsavedChangesGuardProps) {
  const around = use(LeaveScopes)
  const scopes = props.survivesClosing ? around.slice(0, -1) : around
  const guard = useRef({ ...props, scopes })
  useLayoutEffect(() => {
    guard.current = { ...props, scopes }
  })
  // Before the next effect: whoever that tells about a closed form looks here.
  useDirtyGuard({
    isDirty: () => !(props.isSaving && props.onSave) && isDirty(guard),
    isSaving: () => Boolean(props.isSaving),
    save: props.onSave,
    discard: props.onDiscard,
  })
  useEffect(() => {
    setGuards([...guards, guard])
    return () => setGuards(guards.filter((one) => one !== guard))
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: an open question follows both
  useEffect(tellListeners, [props.when, props.isSaving])
  useUnloadPrompt(useCallback(() => !guard.current.outlivesPage && isDirty(guard), []))
  // An editor keeps its values above both layouts; a small form is gone with its own.
  useHeldLayout(props.when === true && !props.onSave)

  const asksForAll = useSyncExternalStore(subscribeToGuards, () => guards[0] === guard)
  return asksForAll ? <LeaveQuestion /> : null
}

/** An editor loses nothing by another tab or filter of its page. A small form may be gone after any step back. */
const wouldLoseWork: BlockerFunction = ({ currentLocation: from, nextLocation: to, historyAction }) =>
  guards.some((guard) => {
    const { onSave, guardsQuery, isSaving, outlivesPage } = guard.current
    const isBack = historyAction === 'POP'
    const isLeft =
      from.pathname !== to.pathname ||
      (guardsQuery && guarded(from.search, guardsQuery) !== guarded(to.search, guardsQuery)) ||
      (isBack && !onSave)
    const isExpected = isSaving && !isBack && (onSave || isLedOn())
    return isLeft && !outlivesPage && !isExpected && isDirty(guard)
  })

const guarded = (search: string, by: true | string) => (by === true ? search : new URLSearchParams(search).get(by))

const dirtyGuardsIn = (scope?: string) =>
  guards.filter((guard) => {
    const { scopes, outlivesPage } = guard.current
    return (scope === SESSION || (scope ? scopes.includes(scope) : !outlivesPage)) && isDirty(guard)
  })

interface Answer {
  guard: Guard
  /** What discarding needs, once it is certain that the page is left. */
  onLeave?: () => void
}

/** Memoised, as the editor around it renders with every key typed. */
const LeaveQuestion = memo(function LeaveQuestion() {
  const blocker = useBlocker(wouldLoseWork)
  /** Set while the person wants to leave by something else than a navigation. */
  const otherWay = useRef<{ leave: () => void; scope?: string } | null>(null)
  const [asked, setAsked] = useState<Guard | null>(null)
  const [answers, setAnswers] = useState<Answer[]>([])
  const [naming, setNaming] = useState<{ name: string; placeholder: string } | null>(null)
  const [saving, setSaving] = useState(false)
  /** Of a save that ran when the question came. One that begins since waits for the answer, and "Discard" does stop it. */
  const [savingWords, setSavingWords] = useState<DiscardWords>()

  function ask(guard: Guard | null, given: Answer[]) {
    setAsked(guard)
    const isEnd = otherWay.current?.scope === SESSION
    setSavingWords(guard?.current.isSaving ? (isEnd ? STOPPING_WORDS : SAVING_WORDS) : undefined)
    setAnswers(given)
    setNaming(null)
    setSaving(false)
  }

  const unanswered = (given: Answer[]) =>
    dirtyGuardsIn(otherWay.current?.scope).filter((guard) => !given.some((answer) => answer.guard === guard))

  /** Asks about the next unsaved changes, a form before the editor beneath it; leaves when there are none. */
  function goOn(given: Answer[]) {
    const open = unanswered(given)
    const next = open.findLast((guard) => !guard.current.onSave) ?? open[0]
    if (next) return ask(next, given)
    const way = otherWay.current
    otherWay.current = null
    ask(null, [])
    for (const { onLeave } of given) onLeave?.()
    if (way) way.leave()
    else blocker.proceed?.()
  }

  /** One answer holds for all small forms: their questions could not be told apart. */
  function discard(guard: Guard) {
    const isAlike = ({ current: { onSave, isSaving = false } }: Guard) =>
      !onSave && isSaving === (guard.current.isSaving ?? false)
    const given = guard.current.onSave
      ? [guard]
      : [guard, ...unanswered(answers).filter((one) => one !== guard && isAlike(one))]
    goOn([...answers, ...given.map((one) => ({ guard: one, onLeave: () => one.current.onDiscard?.() }))])
  }

  function stay() {
    ask(null, [])
    otherWay.current = null
    blocker.reset?.()
  }

  async function save(guard: Guard) {
    const { needsName, namePlaceholder = 'Name', onSave } = guard.current
    if (needsName && !naming) return setNaming({ name: '', placeholder: namePlaceholder })
    setSaving(true)
    const saved = await onSave?.(naming?.name.trim()).catch(() => false)
    if (saved) goOn([...answers, { guard }])
    else stay()
  }

  // An autosave may have finished since the router asked: then nothing is asked and the way is free.
  const isBlocked = blocker.state === 'blocked'
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each blocked navigation
  useEffect(() => {
    if (isBlocked) goOn([])
  }, [isBlocked])

  const leaveOtherwise = useEffectEvent((leave: () => void, scope?: string) => {
    if (dirtyGuardsIn(scope).length === 0) return leave()
    otherWay.current = { leave, scope }
    goOn([])
  })
  useEffect(() => {
    setLeavePrompt((leave, scope) => leaveOtherwise(leave, scope))
    return () => setLeavePrompt(null)
  }, [])

  // What was on its way may be saved while the question is open: then the way is free. Or that fails, and leaving loses it.
  const isSaving = useSyncExternalStore(subscribeToGuards, () => asked?.current.isSaving ?? false)
  const isSettled = useSyncExternalStore(
    subscribeToGuards,
    () => asked !== null && !saving && !(guards.includes(asked) && isDirty(asked)),
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each question
  useEffect(() => {
    if (isSettled) goOn(answers)
  }, [isSettled])

  const isAsking = asked !== null
  useEffect(() => (isAsking ? holdForAnswer() : undefined), [isAsking])

  const canSave = Boolean(asked?.current.onSave)
  return (
    <>
      <DiscardDialog
        open={isAsking && !canSave && !isSettled}
        words={(isSaving && savingWords) || asked?.current.discardWords}
        onKeep={stay}
        onDiscard={() => asked && discard(asked)}
      />
      <UnsavedChangesDialog
        open={canSave}
        saving={saving}
        question={asked?.current.question}
        onStay={stay}
        onDiscard={() => asked && discard(asked)}
        onSave={() => asked && save(asked)}
        naming={naming && { ...naming, onNameChange: (name) => setNaming({ ...naming, name }) }}
      />
    </>
  )
})
