import { GripVertical, Mic, Square } from 'lucide-react'
import { type DragEvent, useState } from 'react'
import { Button } from '@/components/ui/Button'
import { RecordEditorDialogs } from '@/components/ui/editing/RecordEditorDialogs'
import { SaveStatusPill } from '@/components/ui/editing/SaveStatusPill'
import { useLeaveConfirm } from '@/components/ui/editing/useLeaveConfirm'
import { Label } from '@/components/ui/Label'
import { NumberField } from '@/components/ui/NumberField'
import { MobileBuilderTopBar } from '@/components/ui/phone/MobileBuilderTopBar'
import { ReactionChips, ReactionPicker } from '@/components/ui/Reactions'
import { RichTextEditor } from '@/components/ui/richText/RichTextEditor'
import { RichTextView } from '@/components/ui/richText/RichTextView'
import { VoiceLevelMeter } from '@/components/ui/VoiceLevelMeter'
import { useRecordEditor } from '@/hooks/editing/useRecordEditor'
import { setRowDragImage, useTouchDragDrop } from '@/hooks/screen/touchDragDrop'
import { toast } from '@/hooks/toast'
import { microphoneErrorText, useVoiceRecorder } from '@/hooks/useVoiceRecorder'
import type { Reaction } from '@/lib/base/reactions'
import { KitPart } from './KitPart'

/**
 * Holds no state itself, so a change in one sample doesn't render the others again.
 */
export function KitEditors() {
  return (
    <>
      <KitPart title="Undo, saving and leaving">
        <EditorSample />
      </KitPart>
      <KitPart title="Numbers">
        <NumberSample />
      </KitPart>
      <KitPart title="Dragging, by mouse or finger">
        <DragSample />
      </KitPart>
      <KitPart title="Formatted text">
        <RichTextSample />
      </KitPart>
      <KitPart title="Reactions and voice">
        <ReactionSample />
        <VoiceSample />
      </KitPart>
    </>
  )
}

/** Takes a second to save, and fails for a name with "fail" in it. */
async function saveSample(id: string, { name }: { name: string }) {
  // The wait keeps the "saving" state on screen long enough to be seen.
  await new Promise((done) => setTimeout(done, 1000))
  // Matches any part of the name and minds case: "my fail day" is refused, "Fail" is saved.
  if (name.includes('fail')) throw new Error('Not saved')
  return { id }
}

/**
 * Wires one editor object to the name field, the undo buttons, the live status pill and the
 * dialogs. The three pills with a fixed status are there for comparison and don't follow the
 * editor.
 */
function EditorSample() {
  // The name goes through editor.set rather than a separate useState, so the hook's history, dirty
  // flag and autosave all work on the same value.
  const editor = useRecordEditor({
    kind: 'sample',
    id: 'kit',
    blank: () => ({ name: '' }),
    // Resolves at once with a fixed record, so the sample opens on "Push day" whatever was saved
    // before.
    load: async () => ({ value: { name: 'Push day' } }),
    update: saveSample,
    autoSaveDelay: 1500,
    nameOf: ({ name }) => name,
    failed: 'Failed to save workout',
  })
  const { history } = editor
  const { confirmLeave, dialog } = useLeaveConfirm()
  const leave = async () => {
    // Passing flush lets the question offer to save first. The answer comes back as a promise, so
    // leave has to wait for it before it can tell which way it went.
    const leaves = await confirmLeave({ isDirty: editor.isDirty, save: editor.flush })
    // Only reports the choice; the sample stays on the page either way.
    toast.info(leaves ? 'Left' : 'Stayed')
  }
  return (
    <div className="flex w-full flex-col gap-3">
      <div className="w-full max-w-97.5 overflow-hidden rounded-card border border-border">
        <MobileBuilderTopBar
          onBack={leave}
          name={editor.value.name}
          onNameChange={(name) => editor.set({ name })}
          namePlaceholder="Workout name"
          trailing={<SaveStatusPill status={editor.status} />}
        />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <Button variant="outline" disabled={!history.canUndo} onClick={history.undo}>
          Undo
        </Button>
        <Button variant="outline" disabled={!history.canRedo} onClick={history.redo}>
          Redo
        </Button>
        <Button variant="outline" onClick={leave}>
          Leave
        </Button>
        <SaveStatusPill status="saved" />
        <SaveStatusPill status="saving" />
        <SaveStatusPill status="unsaved" />
      </div>
      {dialog}
      <RecordEditorDialogs editor={editor} />
    </div>
  )
}

/**
 * Null stands for an empty field, which is different from 0. The output line prints the raw state,
 * at first {"weight":82.5,"sets":3,"kcal":null}, so it shows that the 2150 in the calorie field is
 * a placeholder and no value.
 */
function NumberSample() {
  const [weight, setWeight] = useState<number | null>(82.5)
  const [sets, setSets] = useState<number | null>(3)
  const [kcal, setKcal] = useState<number | null>(null)
  return (
    <div className="grid w-full grid-cols-3 gap-3 sm:max-w-md">
      <Label className="grid gap-1.5">
        Weight
        <NumberField value={weight} onChange={setWeight} min={0} step={2.5} unit="kg" />
      </Label>
      <Label className="grid gap-1.5">
        Sets
        <NumberField value={sets} onChange={setSets} min={1} max={20} />
      </Label>
      <Label className="grid gap-1.5">
        Calories
        <NumberField value={kcal} onChange={setKcal} min={0} unit="kcal" placeholder="2150" />
      </Label>
      <output className="col-span-3 text-muted-foreground text-xs">{JSON.stringify({ weight, sets, kcal })}</output>
    </div>
  )
}

/**
 * A row is known by its text alone: it is the React key, the drag payload and what drop searches
 * for. The texts must therefore stay unique.
 */
function DragSample() {
  // The function form builds the list once. Twelve rows are taller than the list box, so dragging
  // can be tried together with scrolling.
  const [rows, setRows] = useState(() => Array.from({ length: 12 }, (_, at) => `Exercise ${at + 1}`))
  // The row under the pointer, which gets the thick top border because a drop inserts above it.
  const [over, setOver] = useState<string | null>(null)
  const touchRef = useTouchDragDrop()

  // Moves the dragged row to just above the target. Dragging Exercise 1 onto Exercise 4 leaves 2,
  // 3, 4 and so on; the target is now at index 2, and inserting there gives 2, 3, 1, 4.
  function drop(event: DragEvent, target: string) {
    event.preventDefault()
    const dragged = event.dataTransfer.getData('text/plain')
    setOver(null)
    setRows((now) => {
      // The row is taken out before the target's index is read. With the index from the full list,
      // 3 in that example, a downward move would land below the target.
      const rest = now.filter((row) => row !== dragged)
      // toSpliced returns a new array, as React state needs, where splice would change the list in
      // place.
      return rest.toSpliced(rest.indexOf(target), 0, dragged)
    })
  }

  return (
    <ul ref={touchRef} className="h-60 w-full max-w-sm select-none overflow-y-auto rounded-card border border-border">
      {rows.map((row) => (
        <li
          key={row}
          data-row
          onDragOver={(event) => {
            // Browsers refuse a drop on an element unless its dragover event is cancelled.
            event.preventDefault()
            setOver(row)
          }}
          onDrop={(event) => drop(event, row)}
          className={`flex h-11 items-center gap-2 border-border border-b bg-card px-2 ${over === row ? 'border-t-2 border-t-primary' : ''}`}
        >
          {/* biome-ignore lint/a11y/noStaticElementInteractions: only dragged */}
          <span
            draggable
            className="cursor-grab p-2 text-muted-foreground"
            onDragStart={(event) => {
              // Only the grip is draggable, so the row's text has to travel in the event for drop
              // to know what was moved.
              event.dataTransfer.setData('text/plain', row)
              // The selector finds the whole row through its data-row attribute; otherwise the
              // drag image would be just the grip. Keep the two names in step.
              setRowDragImage(event, '[data-row]')
            }}
            onDragEnd={() => setOver(null)}
          >
            <GripVertical className="size-4" />
          </span>
          {row}
        </li>
      ))}
    </ul>
  )
}

const SAMPLE_TEXT =
  '<h2>Week one</h2><p>Eat <strong>protein</strong> with <span style="color: #DC2626">every</span> meal, and <mark data-color="#BBF7D0" style="background-color: #BBF7D0; color: inherit">vegetables</mark> twice a day.</p><ul><li><p>Oats</p></li><li><p>Eggs</p></li></ul>'

/**
 * The editor and the first view share text, so each edit shows at once in its read-only form. The
 * compact editor has its own state, which starts empty to show the placeholder.
 */
function RichTextSample() {
  const [text, setText] = useState(SAMPLE_TEXT)
  const [note, setNote] = useState('')
  // Nothing is sent: the object URL points at the file in this browser and works only as long as
  // the page is open.
  const uploadImage = async (file: File) => URL.createObjectURL(file)
  return (
    <div className="grid w-full gap-3 lg:grid-cols-2">
      <RichTextEditor value={text} onChange={setText} uploadImage={uploadImage} aria-label="Guidelines" />
      <div className="flex flex-col gap-3">
        <RichTextEditor value={note} onChange={setNote} compact placeholder="Add a note..." />
        <RichTextView value={text} className="rounded-card border border-border p-3" />
        <RichTextView value={'Warm up\n- squats\n- lunges\n<script>alert(1)</script>'} />
      </div>
    </div>
  )
}

/**
 * The two thumbs-up entries come from different people, to show one emoji with several reactors,
 * one of them the user.
 */
function ReactionSample() {
  const [reactions, setReactions] = useState<Reaction[]>([
    { emoji: '👍', reactor_name: 'Anna Keller' },
    { emoji: '🔥', mine: true },
    { emoji: '👍', mine: true },
  ])
  const toggle = (emoji: string) =>
    setReactions((now) => {
      // Removes only the user's own entry, so Anna's thumbs-up survives when the user takes theirs
      // back.
      const rest = now.filter((reaction) => !(reaction.mine && reaction.emoji === emoji))
      // A shorter list means that an entry was found and removed, so the click was an "off"; equal
      // length means there was none, and one is added. From the starting three, thumbs-up gives
      // two, then three again.
      return rest.length < now.length ? rest : [...now, { emoji, mine: true }]
    })
  return (
    <div className="flex items-start gap-1">
      <ReactionChips reactions={reactions} onToggle={toggle} />
      <ReactionPicker onPick={toggle} />
    </div>
  )
}

function VoiceSample() {
  const recorder = useVoiceRecorder()
  const [result, setResult] = useState('')

  // One button does both: the first click starts, the next one stops and prints what was recorded.
  async function handleClick() {
    try {
      // The await matters: returning the bare promise would leave the try block early, and a
      // refused microphone would miss the catch below.
      if (!recorder.recording) return await recorder.start()
      const voice = await recorder.stop()
      // Stopping may yield no recording, which prints as "Nothing".
      setResult(voice ? `${voice.blob.size} bytes, ${voice.ext}, silent: ${voice.silent}` : 'Nothing')
    } catch (error) {
      toast.error(microphoneErrorText(error))
    }
  }

  return (
    <div className="flex items-center gap-3">
      <Button variant="outline" disabled={!recorder.supported} onClick={handleClick}>
        {recorder.recording ? <Square /> : <Mic />}
        {recorder.recording ? 'Stop' : 'Record'}
      </Button>
      {recorder.recording && <VoiceLevelMeter {...recorder} label="Recording" />}
      <span className="text-muted-foreground text-xs">{result}</span>
    </div>
  )
}
