/*
 * Collects what opens above the page: dialogs, sheets, menus, popovers, tooltips and the command
 * list. Dialogs opened from outside are driven by state in KitFloating, while those with their own
 * trigger manage themselves. The small parts at the end are used more than once: ActionsMenu and
 * ExercisePicker stand both on the page and inside the form dialog, and ExerciseItems fills three
 * different command lists. Slow work is imitated with timed pauses.
 */
import { Archive, Copy, Ellipsis, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '@/components/ui/Button'
import { Calendar } from '@/components/ui/Calendar'
import { Collapsible, CollapsibleContent, CollapsibleTrigger } from '@/components/ui/Collapsible'
import {
  Command,
  CommandDialog,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
} from '@/components/ui/Command'
import { ConfirmDialog } from '@/components/ui/ConfirmDialog'
import { ContextMenu, ContextMenuContent, ContextMenuItem, ContextMenuTrigger } from '@/components/ui/ContextMenu'
import { Dialog, DialogContent, DialogHeader, DialogTitle, DialogTrigger } from '@/components/ui/Dialog'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
  DropdownMenuShortcut,
  DropdownMenuSub,
  DropdownMenuSubContent,
  DropdownMenuSubTrigger,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { Field } from '@/components/ui/Field'
import { FormDialog } from '@/components/ui/FormDialog'
import { HoverCard, HoverCardContent, HoverCardTrigger } from '@/components/ui/HoverCard'
import { Input } from '@/components/ui/Input'
import { PickerPopover } from '@/components/ui/PickerPopover'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { resetOnClose } from '@/components/ui/resetOnClose'
import { Sheet, SheetContent, SheetDescription, SheetHeader, SheetTitle, SheetTrigger } from '@/components/ui/Sheet'
import { Hint, MarkDetail } from '@/components/ui/Tooltip'
import { type DialogProps, useDialog } from '@/hooks/useDialog'
import { useFormValues } from '@/hooks/useFormValues'
import { Refusal } from '@/lib/core/failures'
import { KitPart } from './KitPart'

/**
 * The names double as React keys and as part of each item's value, so they must be unique.
 */
const EXERCISES = [
  'Barbell back squat',
  'Bench press',
  'Cable fly',
  'Chin-up',
  'Deadlift',
  'Dip',
  'Face pull',
  'Hip thrust',
]
/**
 * The const assertion keeps the four literal types. As a plain string array, a side would be typed
 * as any string and lose its tie to the sides a sheet can have.
 */
const SIDES = ['right', 'left', 'top', 'bottom'] as const
/**
 * Resolves after the given milliseconds and never rejects, so a sample that should fail has to
 * throw by itself.
 */
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

/**
 * The long dialog's 30 paragraphs force it to overflow the screen. It has no description, which
 * the explicit undefined for aria-describedby declares. The confirmation's onConfirm returns its
 * 900 ms promise, so the dialog has something to wait for.
 */
export function KitFloating() {
  // The hook supplies both ends: show opens the form from the button, and props, spread onto
  // NameDialog, carry the open state and its handler.
  const form = useDialog()
  // Set to true by the button only; the dialog itself reports closing through onOpenChange.
  const [isAsking, setIsAsking] = useState(false)
  // Closed from two places: by the dialog through onOpenChange, and by picking an item, whose name
  // the palette ignores.
  const [isSearching, setIsSearching] = useState(false)
  return (
    <>
      <KitPart title="Dialogs">
        <Button onClick={() => form.show()}>Form dialog</Button>
        <NameDialog {...form.props} />
        <Dialog>
          <DialogTrigger asChild>
            <Button variant="outline">Long dialog</Button>
          </DialogTrigger>
          <DialogContent aria-describedby={undefined}>
            <DialogHeader>
              <DialogTitle>Terms</DialogTitle>
            </DialogHeader>
            {Array.from({ length: 30 }, (_, at) => (
              <p key={at}>Paragraph {at + 1} of a text that is longer than the screen.</p>
            ))}
          </DialogContent>
        </Dialog>
        <Button variant="outline" onClick={() => setIsAsking(true)}>
          Confirmation
        </Button>
        <ConfirmDialog
          open={isAsking}
          onOpenChange={setIsAsking}
          title="Delete 3 workouts?"
          description="This action cannot be undone. Client copies will not be affected."
          confirmLabel="Delete"
          destructive
          onConfirm={() => pause(900)}
        />
        <Button variant="outline" onClick={() => setIsSearching(true)}>
          Command palette
        </Button>
        <CommandDialog open={isSearching} onOpenChange={setIsSearching}>
          <CommandInput placeholder="Search clients, pages..." />
          <ExerciseItems onPick={() => setIsSearching(false)} />
        </CommandDialog>
        {SIDES.map((side) => (
          <Sheet key={side}>
            <SheetTrigger asChild>
              <Button variant="outline">Sheet {side}</Button>
            </SheetTrigger>
            <SheetContent side={side}>
              <SheetHeader>
                <SheetTitle>Sheet at the {side}</SheetTitle>
                <SheetDescription>Slides in from its side.</SheetDescription>
              </SheetHeader>
              <Input placeholder="A field" />
            </SheetContent>
          </Sheet>
        ))}
      </KitPart>
      <KitPart title="Menus and popovers">
        <ActionsMenu />
        <ContextMenu>
          <ContextMenuTrigger asChild>
            <Button variant="outline">Right click</Button>
          </ContextMenuTrigger>
          <ContextMenuContent>
            <ContextMenuItem>Pin to top</ContextMenuItem>
          </ContextMenuContent>
        </ContextMenu>
        <Popover>
          <PopoverTrigger asChild>
            <Button variant="outline">Pick a day</Button>
          </PopoverTrigger>
          <PopoverContent className="w-auto p-0">
            <Calendar autoFocus />
          </PopoverContent>
        </Popover>
        <ExercisePicker />
        <Hint text="Explains what the button does">
          <Button variant="outline">Tooltip</Button>
        </Hint>
        <MarkDetail detail="Tue Mar 3: 1,950 kcal">
          <button type="button" aria-label="Tue Mar 3" className="h-9 w-11 rounded-t-[4px] bg-success" />
        </MarkDetail>
        <HoverCard>
          <HoverCardTrigger asChild>
            <Button variant="link">Hover card</Button>
          </HoverCardTrigger>
          <HoverCardContent>More about what the pointer is on.</HoverCardContent>
        </HoverCard>
      </KitPart>
      <KitPart title="Folding and searching">
        <Collapsible className="w-full">
          <CollapsibleTrigger asChild>
            <Button variant="outline" size="sm">
              Fold
            </Button>
          </CollapsibleTrigger>
          <CollapsibleContent>
            <p className="pt-3">Something that need not always be seen.</p>
          </CollapsibleContent>
        </Collapsible>
        <div className="w-full max-w-sm rounded-card border">
          <Command>
            <CommandInput placeholder="Search exercises..." />
            <ExerciseItems />
          </Command>
        </div>
      </KitPart>
    </>
  )
}

/**
 * The page renders this wrapped form, never NameForm directly. The typed values live in NameForm's
 * own state, so the wrapper decides what becomes of them when the dialog closes.
 */
const NameDialog = resetOnClose(NameForm)

/** A form that holds everything that floats: each must stay usable above it. */
function NameForm(dialog: DialogProps) {
  // isDirty goes to FormDialog, which is how the dialog can know that closing would lose input.
  const { values, change, isDirty } = useFormValues({ name: '' })

  // Takes 1.2 seconds, then either resolves or throws; the error isn't caught here, so it reaches
  // FormDialog as a rejected promise.
  async function save() {
    await pause(1200)
    // Needs the exact text, unlike the blank check in canSubmit, which trims: "   " can't be
    // submitted, "fail" is refused after the wait, and "fail " with a space goes through.
    if (values.name === 'fail') throw new Refusal('This name is made to fail.')
  }

  // The dialog props are spread first, so the props written out after them win if a name occurs
  // twice.
  return (
    <FormDialog
      {...dialog}
      title="Add a client"
      description="Type something, then try to close it."
      isDirty={isDirty}
      canSubmit={values.name.trim() !== ''}
      right={null}
      onSubmit={save}
      submitLabel="Add client"
      failed="Failed to create client"
    >
      <Field label="Name" note='The name "fail" shows a failure.'>
        {(field) => <Input {...field} value={values.name} onChange={(event) => change({ name: event.target.value })} />}
      </Field>
      <div className="flex flex-wrap gap-2">
        <ExercisePicker />
        <ActionsMenu />
      </div>
    </FormDialog>
  )
}

/**
 * Covers the kinds of menu entry: plain, with a shortcut, nested, ticked and destructive. Only the
 * ticked one has a handler.
 */
function ActionsMenu() {
  // Each use of the menu has its own tick, so changing it in the form dialog leaves the one on the
  // page as it was.
  const [isShown, setIsShown] = useState(true)
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="outline" size="icon" aria-label="Actions">
          <Ellipsis />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuLabel>Workout</DropdownMenuLabel>
        <DropdownMenuItem>
          <Pencil />
          Rename
          <DropdownMenuShortcut>F2</DropdownMenuShortcut>
        </DropdownMenuItem>
        <DropdownMenuItem>
          <Copy />
          Duplicate
        </DropdownMenuItem>
        <DropdownMenuSub>
          <DropdownMenuSubTrigger>
            <Archive />
            Move to
          </DropdownMenuSubTrigger>
          <DropdownMenuSubContent>
            <DropdownMenuItem>Strength</DropdownMenuItem>
            <DropdownMenuItem>Cardio</DropdownMenuItem>
          </DropdownMenuSubContent>
        </DropdownMenuSub>
        <DropdownMenuCheckboxItem checked={isShown} onCheckedChange={setIsShown}>
          Show in library
        </DropdownMenuCheckboxItem>
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive">
          <Trash2 />
          Delete
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

/**
 * Joins a popover with a searchable list. The open state is held here because picking an item has
 * to close the popover from inside its content.
 */
function ExercisePicker() {
  const [isOpen, setIsOpen] = useState(false)
  // The prompt itself is the starting value, so the trigger can print the state as it is and needs
  // no case for "nothing picked".
  const [picked, setPicked] = useState('Select exercise...')
  return (
    <PickerPopover
      open={isOpen}
      onOpenChange={setIsOpen}
      title="Choose exercise"
      trigger={<Button variant="outline">{picked}</Button>}
    >
      <Command>
        <CommandInput placeholder="Search exercises..." />
        <ExerciseItems
          onPick={(name) => {
            // Receives the bare exercise name, such as "Dip", without the heading that is part of
            // the item's value.
            setPicked(name)
            // Picking doesn't close the popover by itself as far as this state goes, so it is
            // closed here.
            setIsOpen(false)
          }}
        />
      </Command>
    </PickerPopover>
  )
}

/**
 * Must be placed within a Command, next to its CommandInput, as the search text comes from there.
 * Without onPick, as in the list that stands open on the page, choosing an item does nothing.
 */
function ExerciseItems({ onPick }: { onPick?: (name: string) => void }) {
  // Both groups list the same eight names, 16 items in all, so the heading is put before the name
  // to keep the values distinct: "Today Dip" and "This month Dip". With equal values the list
  // couldn't tell the two apart when highlighting one.
  return (
    <CommandList>
      <CommandEmpty>No exercise found.</CommandEmpty>
      {['Today', 'This month'].map((heading) => (
        <CommandGroup key={heading} heading={heading}>
          {EXERCISES.map((name) => (
            <CommandItem key={name} value={`${heading} ${name}`} onSelect={() => onPick?.(name)}>
              {name}
            </CommandItem>
          ))}
        </CommandGroup>
      ))}
    </CommandList>
  )
}
