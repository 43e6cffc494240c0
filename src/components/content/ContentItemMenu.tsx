/*
 * Builds the actions menu of a library item in two forms, a dropdown on the desk and a bottom
 * sheet on the phone. Neither changes the item: an entry calls its function from ContentActions
 * with the item, and the page does the work. Ticks are read from the item's own fields, so they
 * move when the page passes a changed item. Entries about file contents and downloading appear
 * only for files, not for folders.
 */
import { Check, Download, Ellipsis, Pencil, RefreshCw, Trash2, UserPlus, UsersRound } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Button } from '@/components/ui/Button'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '@/components/ui/DropdownMenu'
import { BottomSheet } from '@/components/ui/phone/BottomSheet'
import { SheetRow } from '@/components/ui/phone/SheetRow'
import { usePhoneLayout } from '@/hooks/layout'
import { isViewOnly, kindAndSize, type LibraryItem } from '@/lib/content/items'

/** What the page does with an item. The functions stay the same between renders. */
export interface ContentActions {
  /**
   * Not an entry in either menu; the cards and rows call it when the item's name is clicked.
   */
  open: (item: LibraryItem) => void
  rename: (item: LibraryItem) => void
  assign: (item: LibraryItem) => void
  /**
   * Like toggleDownload, this gets the item but not the wanted value, so the function has to work
   * out the new state from the item's present one.
   */
  toggleNewClients: (item: LibraryItem) => void
  toggleDownload: (item: LibraryItem) => void
  replace: (item: LibraryItem) => void
  download: (item: LibraryItem) => void
  remove: (item: LibraryItem) => void
}

interface ContentItemMenuProps {
  item: LibraryItem
  actions: ContentActions
  /**
   * Goes to the button that opens the menu, not to the menu itself.
   */
  className?: string
}

/**
 * The two forms are separate components with their own hooks, so a change of layout unmounts one
 * and mounts the other, and a sheet that was open doesn't stay open.
 */
export function ContentItemMenu(props: ContentItemMenuProps) {
  return usePhoneLayout() ? <PhoneMenu {...props} /> : <DeskMenu {...props} />
}

/**
 * The checkbox entries ignore the value they are handed and only ask for a flip. "Allow download"
 * is the reverse of isViewOnly: a view-only file shows it unticked.
 */
function DeskMenu({ item, actions, className }: ContentItemMenuProps) {
  const isFile = item.type === 'file'
  return (
    <DropdownMenu>
      <DropdownMenuTrigger asChild>
        <Button variant="ghost" size="icon-sm" aria-label={`Actions for ${item.name}`} className={className}>
          <Ellipsis />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem onSelect={() => actions.rename(item)}>
          <Pencil />
          Rename
        </DropdownMenuItem>
        <DropdownMenuItem onSelect={() => actions.assign(item)}>
          <UserPlus />
          Assign
        </DropdownMenuItem>
        {isFile && (
          <DropdownMenuItem onSelect={() => actions.replace(item)}>
            <RefreshCw />
            Replace file
          </DropdownMenuItem>
        )}
        <DropdownMenuCheckboxItem
          checked={item.give_to_new_clients}
          onCheckedChange={() => actions.toggleNewClients(item)}
        >
          Give to every new client
        </DropdownMenuCheckboxItem>
        {isFile && (
          <>
            <DropdownMenuCheckboxItem checked={!isViewOnly(item)} onCheckedChange={() => actions.toggleDownload(item)}>
              Allow download
            </DropdownMenuCheckboxItem>
            <DropdownMenuItem onSelect={() => actions.download(item)}>
              <Download />
              Download
            </DropdownMenuItem>
          </>
        )}
        <DropdownMenuSeparator />
        <DropdownMenuItem variant="destructive" onSelect={() => actions.remove(item)}>
          <Trash2 />
          Delete
        </DropdownMenuItem>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}

function PhoneMenu({ item, actions, className }: ContentItemMenuProps) {
  // The sheet is opened by a plain button, so its open state is kept here; the dropdown on the
  // desk looks after its own.
  const [isOpen, setIsOpen] = useState(false)
  // Turns an action into a click handler: act(actions.rename) returns a function that closes the
  // sheet and then calls rename with the item. The toggles go through it as well, so the sheet
  // closes after a tick, too.
  const act = (action: (item: LibraryItem) => void) => () => {
    // Closing is part of each choice, so a dialog that the action opens doesn't end up sharing the
    // screen with the sheet.
    setIsOpen(false)
    // Called apart from the `actions` object, so the functions in it can't rely on `this`.
    action(item)
  }
  return (
    <>
      <Button
        variant="ghost"
        size="icon"
        aria-label={`Actions for ${item.name}`}
        aria-haspopup="dialog"
        className={className}
        onClick={() => setIsOpen(true)}
      >
        <Ellipsis />
      </Button>
      <BottomSheet open={isOpen} onOpenChange={setIsOpen} title={item.name} subtitle={kindAndSize(item)}>
        <SheetRow icon={<Pencil />} label="Rename" onClick={act(actions.rename)} />
        <SheetRow icon={<UserPlus />} label="Assign" sublabel="Give it to clients" onClick={act(actions.assign)} />
        {item.type === 'file' && (
          <SheetRow
            icon={<RefreshCw />}
            label="Replace file"
            sublabel="Upload a new version in its place"
            onClick={act(actions.replace)}
          />
        )}
        <TickSheetRow
          icon={<UsersRound />}
          label="Give to every new client"
          sublabel={item.give_to_new_clients ? 'On: new clients get it at once' : 'Off'}
          checked={item.give_to_new_clients}
          onClick={act(actions.toggleNewClients)}
        />
        {item.type === 'file' && (
          <TickSheetRow
            icon={<Download />}
            label="Allow download"
            sublabel={isViewOnly(item) ? 'View only' : 'Clients can save the file'}
            checked={!isViewOnly(item)}
            onClick={act(actions.toggleDownload)}
          />
        )}
        <SheetRow icon={<Trash2 />} label="Delete" destructive onClick={act(actions.remove)} />
      </BottomSheet>
    </>
  )
}

interface TickSheetRowProps {
  icon: ReactNode
  label: string
  sublabel: string
  checked: boolean
  onClick: () => void
}

/**
 * A sheet row that acts as a checkbox: the role and aria-checked tell screen readers the state
 * that the check mark shows to the eye. `checked` is taken out of the props first, so it isn't
 * passed on to SheetRow. When it is false, `trailing` is false as well, and React draws nothing
 * for that.
 */
const TickSheetRow = ({ checked, ...row }: TickSheetRowProps) => (
  <SheetRow
    role="checkbox"
    aria-checked={checked}
    trailing={checked && <Check className="size-5 text-primary" />}
    {...row}
  />
)
