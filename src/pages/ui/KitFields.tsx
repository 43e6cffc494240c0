/*
 * Lays out the form controls side by side in their variants: buttons, badges, labelled fields,
 * choices and calendars. Controls that need a value from outside are tied to state in KitFields,
 * while others start from a default and keep their own value. Nothing is submitted or stored, so
 * the states serve only to make the controls respond.
 */
import { Ellipsis, MessageSquare, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Calendar, type DateRange } from '@/components/ui/Calendar'
import { Checkbox } from '@/components/ui/Checkbox'
import { ClientTickRow } from '@/components/ui/ClientTickRow'
import { Field } from '@/components/ui/Field'
import { FileDrop } from '@/components/ui/files/FileDrop'
import { Input } from '@/components/ui/Input'
import { Label } from '@/components/ui/Label'
import { NativeSelect } from '@/components/ui/NativeSelect'
import { Progress } from '@/components/ui/Progress'
import { RadioGroup, RadioGroupItem } from '@/components/ui/RadioGroup'
import { RemovableChip } from '@/components/ui/RemovableChip'
import { SearchField } from '@/components/ui/SearchField'
import { SegmentedChoice } from '@/components/ui/SegmentedChoice'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '@/components/ui/Select'
import { Slider } from '@/components/ui/Slider'
import { Spinner } from '@/components/ui/Spinner'
import { Switch } from '@/components/ui/Switch'
import { Textarea } from '@/components/ui/Textarea'
import { toast } from '@/hooks/toast'
import { KitPart } from './KitPart'

/**
 * The option with the empty value matches the initial kind, so the select opens on "Choose...".
 * Without it, the starting state would have no option to show.
 */
const KINDS = [
  { value: '', label: 'Choose...' },
  { value: 'reps', label: 'Reps' },
  { value: 'time', label: 'Time' },
]

/**
 * Field takes a function as its child and hands it props, which must be spread onto the control
 * itself; for Select that is the SelectTrigger, the part the user focuses. Some samples are fixed
 * on purpose: the "Some" checkbox has a constant checked value and no handler, so it stays
 * indeterminate, and the chip's onRemove does nothing, so the chip stays. Dropped files are only
 * named in a toast, for example "a.pdf, b.png".
 */
export function KitFields() {
  // Starts on today. The calendar's disabled rule is asked per date, and getDay() is 0 on Sundays,
  // so those can't be picked.
  const [day, setDay] = useState<Date | undefined>(new Date())
  // A plain string, as NativeSelect hands back the value of the chosen option. It should be one of
  // the values in KINDS.
  const [kind, setKind] = useState('')
  // A percentage: the slider's min and max hold it between 0 and 100. It moves only because
  // onChange writes it back, as the slider is controlled.
  const [share, setShare] = useState(40)
  // The row reports only that it was toggled, without a new value, so the handler flips the value
  // from the current render.
  const [isTicked, setIsTicked] = useState(true)
  // Must equal one of the option values, 'kg' or 'lb', for a segment to show as chosen; it starts
  // on the first.
  const [unit, setUnit] = useState('kg')
  // Undefined until a first day is picked. In range mode the calendar reports one object for both
  // ends rather than a single date.
  const [range, setRange] = useState<DateRange>()
  // Multiple mode reports the full list of picked days each time, so the setter can replace the
  // old list as it is. Its weekStartsOn of 0 puts Sunday first, to show a week start set by hand.
  const [days, setDays] = useState<Date[]>()
  return (
    <>
      <KitPart title="Buttons">
        <Button>
          <Plus />
          Add clients
        </Button>
        <Button variant="outline">
          <MessageSquare />
          Message
        </Button>
        <Button variant="secondary">Secondary</Button>
        <Button variant="ghost">Ghost</Button>
        <Button variant="destructive">
          <Trash2 />
          Delete
        </Button>
        <Button variant="link">Link</Button>
        <Button disabled>Disabled</Button>
        <Button busy>Saving</Button>
        <Button size="sm">Small</Button>
        <Button size="sm" variant="outline">
          Small
        </Button>
        <Button size="lg">Large</Button>
        <Button variant="outline" size="icon" aria-label="Add">
          <Plus />
        </Button>
        <Button variant="ghost" size="icon-sm" aria-label="More">
          <Ellipsis />
        </Button>
        <Spinner label="Loading" />
      </KitPart>
      <KitPart title="Badges">
        <Badge variant="success">On track</Badge>
        <Badge variant="warning">Slipping</Badge>
        <Badge variant="danger">Quiet</Badge>
        <Badge variant="info">New</Badge>
        <Badge variant="neutral">Paused</Badge>
        <Badge variant="outline">Soon</Badge>
        <Badge variant="default">7</Badge>
        <RemovableChip label="Can go" onRemove={() => {}} />
      </KitPart>
      <KitPart title="Fields">
        <div className="grid w-full gap-4 sm:grid-cols-2">
          <Field label="Name" note="As it stands on the invoice.">
            {(field) => <Input {...field} placeholder="Anna Keller" />}
          </Field>
          <Field label="Email" error="Enter a valid address.">
            {(field) => <Input {...field} defaultValue="not an address" />}
          </Field>
          <SearchExample />
          <Field label="Goal">
            {(field) => (
              <Select defaultValue="loss">
                <SelectTrigger {...field}>
                  <SelectValue />
                </SelectTrigger>
                <SelectContent>
                  <SelectGroup>
                    <SelectLabel>Body</SelectLabel>
                    <SelectItem value="loss">Fat loss</SelectItem>
                    <SelectItem value="gain">Gaining</SelectItem>
                    <SelectItem value="hold">Maintenance</SelectItem>
                  </SelectGroup>
                  <SelectItem value="off" disabled>
                    Not offered
                  </SelectItem>
                </SelectContent>
              </Select>
            )}
          </Field>
          <Field label="Kind, in a phone sheet">
            {(field) => <NativeSelect {...field} value={kind} onChange={setKind} options={KINDS} />}
          </Field>
          <Field label="Disabled">{(field) => <Input {...field} disabled defaultValue="Can't be changed" />}</Field>
          <Field label="Note" className="sm:col-span-2">
            {(field) => <Textarea {...field} placeholder="How did the week go?" />}
          </Field>
        </div>
        <FileDrop label="Any files" multiple onFiles={(files) => toast.info(files.map(({ name }) => name).join(', '))}>
          <span className="text-dense">Drop files here or click to browse</span>
        </FileDrop>
      </KitPart>
      <KitPart title="Choices">
        <Label>
          <Checkbox defaultChecked />
          Checked
        </Label>
        <Label>
          <Checkbox />
          Open
        </Label>
        <Label>
          <Checkbox checked="indeterminate" />
          Some
        </Label>
        <Label>
          <Checkbox disabled />
          Disabled
        </Label>
        <Label>
          <Switch defaultChecked />
          On
        </Label>
        <Label>
          <Switch />
          Off
        </Label>
        <Slider aria-label="Share" min={0} max={100} value={share} onChange={setShare} className="max-w-40" />
        <RadioGroup defaultValue="week" className="flex gap-5">
          <Label>
            <RadioGroupItem value="week" />
            Weekly
          </Label>
          <Label>
            <RadioGroupItem value="day" />
            Daily
          </Label>
        </RadioGroup>
        <SegmentedChoice
          aria-label="Unit"
          value={unit}
          onChange={setUnit}
          options={[
            { value: 'kg', label: 'kg' },
            { value: 'lb', label: 'lb' },
          ]}
        />
        <div className="grid w-40 gap-2">
          <Progress value={92} tone="success" aria-label="Consistency" />
          <Progress value={64} tone="warning" aria-label="Consistency" />
          <Progress value={31} tone="danger" aria-label="Consistency" />
          <Progress aria-label="Unknown" />
        </div>
        <ClientTickRow
          client={{ full_name: 'Anna Keller', email: 'anna@mail.example' }}
          checked={isTicked}
          onToggle={() => setIsTicked(!isTicked)}
        />
      </KitPart>
      <KitPart title="Calendar">
        <Calendar selected={day} onSelect={setDay} disabled={(date) => date.getDay() === 0} />
        <Calendar mode="range" selected={range} onSelect={setRange} />
        <Calendar mode="multiple" selected={days} onSelect={setDays} weekStartsOn={0} />
      </KitPart>
    </>
  )
}

/**
 * Kept apart from KitFields so that its text is local state: each key typed in the search renders
 * this small part again, not the whole page of controls.
 */
function SearchExample() {
  // The field is controlled, so what is typed must come back through value. Nothing is filtered
  // with it here.
  const [text, setText] = useState('')
  return <SearchField value={text} onChange={setText} placeholder="Search clients..." />
}
