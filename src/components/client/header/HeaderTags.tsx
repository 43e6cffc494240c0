/*
 * Shows a client's tags and lets the coach change them, in a popover beside the chips or in a
 * dialog. The chips and the picker read the same query, so they share one cache entry and need no
 * props or callbacks between them. A change goes from the picker through `useTagClients`, as an
 * adding or removing of one tag for one client.
 */
import { useQuery } from '@tanstack/react-query'
import { Tags } from 'lucide-react'
import { ClientTagPicker } from '@/components/tags/ClientTagPicker'
import { TagChips } from '@/components/tags/TagChip'
import { Button } from '@/components/ui/Button'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '@/components/ui/Dialog'
import { Popover, PopoverContent, PopoverTrigger } from '@/components/ui/Popover'
import { useTagClients } from '@/hooks/home/clients/useClientChanges'
import type { DialogProps } from '@/hooks/useDialog'
import { clientTagsQuery } from '@/lib/tags/cache'

interface ClientTagsProps {
  clientId: string
  orgId: string
}

/** Three tags and the count of the rest. */
const MOST_CHIPS = 4

/** The client's tags in the header of a wide screen, and the button that changes them. */
export function HeaderTags(props: ClientTagsProps) {
  // Undefined until the first answer; `TagChips` gets it as it is.
  const { data: tags } = useQuery(clientTagsQuery(props.clientId))
  return (
    <div className="flex min-w-0 items-center gap-1">
      <TagChips tags={tags} most={MOST_CHIPS} className="flex-nowrap" />
      <Popover>
        <PopoverTrigger asChild>
          <Button
            variant="ghost"
            size="icon-sm"
            title="Tags"
            aria-label="Tags"
            className="finger-margin relative size-6 touch:size-6 text-muted-foreground"
          >
            <Tags />
          </Button>
        </PopoverTrigger>
        <PopoverContent align="start" className="w-64 p-2">
          <TagsOfClient {...props} />
        </PopoverContent>
      </Popover>
    </div>
  )
}

/** The same on narrower screens. */
export function ClientTagsDialog({ clientId, orgId, ...dialog }: ClientTagsProps & DialogProps) {
  // Unlike the header, the dialog has room for the whole list, so it sets no limit on the chips.
  const { data: tags } = useQuery(clientTagsQuery(clientId))
  return (
    <Dialog {...dialog}>
      <DialogContent
        // No keyboard comes up for the picker's field by itself.
        onOpenAutoFocus={(event) => {
          // Cancelling the default keeps focus off the first field. The dialog itself takes it
          // instead, so keyboard and screen reader still start inside.
          event.preventDefault()
          ;(event.currentTarget as HTMLElement).focus()
        }}
      >
        <DialogHeader>
          <DialogTitle>Tags</DialogTitle>
          <DialogDescription className="sr-only">Add or remove this client's tags</DialogDescription>
        </DialogHeader>
        <TagChips tags={tags} most={Number.POSITIVE_INFINITY} />
        <TagsOfClient clientId={clientId} orgId={orgId} />
      </DialogContent>
    </Dialog>
  )
}

/**
 * The picker holds no selection of its own here: a tag is ticked when its id is among the client's
 * tags. A newly created tag is given to the client right away, without a second click.
 */
function TagsOfClient({ clientId, orgId }: ClientTagsProps) {
  // The empty default lets the picker render before the tags have arrived; until then nothing is
  // ticked.
  const { data: tags = [] } = useQuery(clientTagsQuery(clientId))
  // The mutation takes a list of clients, hence the array around the single id.
  const { mutate } = useTagClients(orgId)
  return (
    <ClientTagPicker
      orgId={orgId}
      checked={(id) => tags.some((tag) => tag.id === id)}
      onToggle={(tag, add) => mutate({ clientIds: [clientId], tag, add })}
      onCreated={(tag) => mutate({ clientIds: [clientId], tag, add: true })}
    />
  )
}
