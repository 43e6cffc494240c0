import {
  memo,
  type RefObject,
  useCallback,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { type BlockerFunction, useBlocker } from 'react-router'
import { setLeavePrompt } from '@/hooks/leavePage'
import { useUnloadPrompt } from '@/hooks/useUnloadPrompt'
import { UnsavedChangesDialog } from './UnsavedChangesDialog'

interface UnsavedChangesGuardProps {
  /** Whether there are unsaved changes. A function is asked at the moment of leaving. */
  when: boolean | (() => boolean)
  /** True once the record is saved. It reports its own failures. The name is given where one was asked for. */
  onSave: (name?: string) => Promise<boolean>
  /** The record has no name yet. */
  needsName?: boolean
  namePlaceholder?: string
  /** The query says what is edited, as on the page for a new record: another query is another page. */
  guardsQuery?: boolean
  /** Runs before leaving without saving. */
  onDiscard?: () => void
}

type Guard = RefObject<UnsavedChangesGuardProps>

/** The guards on the page. The router asks only one of them, so the first one asks for all. */
let guards: Guard[] = []
const listeners = new Set<() => void>()

function setGuards(next: Guard[]) {
  guards = next
  for (const listener of listeners) listener()
}

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => listeners.delete(listener)
}

function isDirty({ current: { when } }: Guard) {
  return typeof when === 'function' ? when() : when
}

/** Keeps a person from leaving an editor with unsaved changes: within the application and when closing the page. */
export function UnsavedChangesGuard(props: UnsavedChangesGuardProps) {
  const guard = useRef(props)
  useLayoutEffect(() => {
    guard.current = props
  })
  useEffect(() => {
    setGuards([...guards, guard])
    return () => setGuards(guards.filter((one) => one !== guard))
  }, [])
  useUnloadPrompt(useCallback(() => isDirty(guard), []))

  const asksForAll = useSyncExternalStore(subscribe, () => guards[0] === guard)
  return asksForAll ? <LeaveQuestion /> : null
}

/** Another tab or filter of the same page loses nothing. */
const wouldLoseWork: BlockerFunction = ({ currentLocation: from, nextLocation: to }) =>
  guards.some((guard) => {
    const isLeft = from.pathname !== to.pathname || (guard.current.guardsQuery && from.search !== to.search)
    return isLeft && isDirty(guard)
  })

interface Answer {
  guard: Guard
  /** What discarding needs, once it is certain that the page is left. */
  onLeave?: () => void
}

/** Memoised, as the editor around it is drawn with every key typed. */
const LeaveQuestion = memo(function LeaveQuestion() {
  const blocker = useBlocker(wouldLoseWork)
  /** Set while the person wants to leave by something else than a navigation. */
  const otherWay = useRef<(() => void) | null>(null)
  const [asked, setAsked] = useState<Guard | null>(null)
  const [answers, setAnswers] = useState<Answer[]>([])
  const [naming, setNaming] = useState<{ name: string; placeholder: string } | null>(null)
  const [saving, setSaving] = useState(false)

  function ask(guard: Guard | null, given: Answer[]) {
    setAsked(guard)
    setAnswers(given)
    setNaming(null)
    setSaving(false)
  }

  /** Asks for the next editor with unsaved changes; leaves when there is none. */
  function goOn(given: Answer[]) {
    const next = guards.find((guard) => isDirty(guard) && !given.some((answer) => answer.guard === guard))
    if (next) return ask(next, given)
    ask(null, [])
    for (const { onLeave } of given) onLeave?.()
    if (otherWay.current) otherWay.current()
    else blocker.proceed?.()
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
    const saved = await onSave(naming?.name.trim()).catch(() => false)
    if (saved) goOn([...answers, { guard }])
    else stay()
  }

  // An autosave may have finished since the router asked: then nothing is asked and the way is free.
  const isBlocked = blocker.state === 'blocked'
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each blocked navigation
  useEffect(() => {
    if (isBlocked) goOn([])
  }, [isBlocked])

  const leaveOtherwise = useEffectEvent((leave: () => void) => {
    otherWay.current = leave
    goOn([])
  })
  useEffect(() => {
    setLeavePrompt((leave) => leaveOtherwise(leave))
    return () => setLeavePrompt(null)
  }, [])

  return (
    <UnsavedChangesDialog
      open={asked !== null}
      saving={saving}
      onStay={stay}
      onDiscard={() => asked && goOn([...answers, { guard: asked, onLeave: () => asked.current.onDiscard?.() }])}
      onSave={() => asked && save(asked)}
      naming={naming && { ...naming, onNameChange: (name) => setNaming({ ...naming, name }) }}
    />
  )
})
