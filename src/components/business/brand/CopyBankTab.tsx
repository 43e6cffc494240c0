/*
 * Lists the stored copy assets, narrowed by type, with ways to copy, edit, delete and add them.
 * The tab holds the chosen type and one editor dialog; the list below it only receives the
 * filtered assets and reports which one to edit. Phone and desk differ in controls and layout but
 * share the same filter state, badges and buttons. Changes go to the store, and the assets shown
 * are read through `useStoredRecords`.
 */
import { Copy, ListFilter, Pencil, Plus, Trash2, Type } from 'lucide-react'
import { useState } from 'react'
import { ActionsMenu } from '@/components/ui/ActionsMenu'
import { Badge, type BadgeVariant } from '@/components/ui/Badge'
import { Button } from '@/components/ui/Button'
import { Card } from '@/components/ui/Card'
import { ChipRow } from '@/components/ui/Chip'
import { EmptyState } from '@/components/ui/EmptyState'
import { CardList, CardRow } from '@/components/ui/phone/CardList'
import { FloatingActionButton } from '@/components/ui/phone/FloatingActionButton'
import { ChoiceSelect } from '@/components/ui/Select'
import { copyAndTell } from '@/hooks/business/copyAndTell'
import { storeAndTell } from '@/hooks/business/storeAndTell'
import { useStoredRecords } from '@/hooks/business/useStoredRecords'
import { usePhoneLayout } from '@/hooks/layout'
import { useDialog } from '@/hooks/useDialog'
import { COPY_TYPES, type CopyAsset, type CopyType } from '@/lib/business/marketing'
import { deleteCopyAsset, getCopyAssets } from '@/lib/business/marketingDataStore'
import { ChoiceChip } from '../ChoiceChip'
import { PINNED_CLASS, RecordTable } from '../RecordTable'
import { CopyAssetDialog } from './CopyAssetDialog'

/**
 * 'all' is no asset type and exists only for the filter. `as const` keeps the values as literals,
 * so the desk's select can pass its choice to `setType` without a cast.
 */
const COPY_TYPE_FILTERS = [
  { value: 'all', label: 'All Types' },
  { value: 'hook', label: 'Hooks' },
  { value: 'caption', label: 'Captions' },
  { value: 'cta', label: 'CTAs' },
  { value: 'bio', label: 'Bios' },
  { value: 'other', label: 'Other' },
] as const

/**
 * The `Record` type makes the compiler ask for a style whenever a type is added.
 */
const COPY_TYPE_STYLES: Record<CopyType, BadgeVariant> = {
  hook: 'info',
  caption: 'primary',
  cta: 'success',
  bio: 'warning',
  other: 'neutral',
}

/**
 * A stored type that `COPY_TYPES` doesn't list shows as its raw value instead of an empty label.
 */
const labelOf = ({ type }: CopyAsset) => COPY_TYPES.find(({ value }) => value === type)?.label ?? type

/** Copy to use again. */
export function CopyBankTab() {
  const isPhone = usePhoneLayout()
  const assets = useStoredRecords(getCopyAssets)
  const [type, setType] = useState<CopyType | 'all'>('all')
  const shown = assets.filter((asset) => type === 'all' || asset.type === type)
  // One dialog serves both uses: the add buttons show it with undefined, which means a new asset,
  // and a row's Edit shows it with that asset.
  const editor = useDialog<CopyAsset | undefined>()

  return (
    <>
      {isPhone ? (
        <>
          <ChipRow>
            <ChoiceChip
              title="Type"
              options={COPY_TYPE_FILTERS}
              value={type}
              isActive={type !== 'all'}
              icon={<ListFilter />}
              onChange={(next) => setType(next as typeof type)}
              testId="mobile-copy-type"
            />
          </ChipRow>
          <FloatingActionButton label="Add asset" testId="mobile-page-fab" onClick={() => editor.show(undefined)} />
        </>
      ) : (
        <div className="flex items-center justify-between gap-3">
          <ChoiceSelect
            aria-label="Type"
            className="w-35"
            value={type}
            options={COPY_TYPE_FILTERS}
            placeholder="Filter by type"
            onChange={setType}
          />
          <Button onClick={() => editor.show(undefined)}>
            <Plus />
            Add Asset
          </Button>
        </div>
      )}
      {shown.length === 0 ? (
        <Card>
          <EmptyState icon={<Type />} title="No copy assets yet. Start building your bank!" />
        </Card>
      ) : (
        <CopyAssetList assets={shown} onEdit={editor.show} />
      )}
      <CopyAssetDialog {...editor.props} asset={editor.subject} />
    </>
  )
}

/**
 * Both layouts use the two helpers below, so a change to the badge or the buttons reaches the
 * cards and the table alike.
 */
function CopyAssetList({ assets, onEdit }: { assets: CopyAsset[]; onEdit: (asset: CopyAsset) => void }) {
  const isPhone = usePhoneLayout()
  // The fallback covers stored records whose type has no style, which the type system can't rule
  // out at run time.
  const typeOf = (asset: CopyAsset) => (
    <Badge variant={COPY_TYPE_STYLES[asset.type] ?? 'neutral'}>{labelOf(asset)}</Badge>
  )
  // Copying takes the full content, though cards and table cut it to a few lines. The icon button
  // is larger on a phone.
  const buttonsOf = (asset: CopyAsset) => (
    <span className="inline-flex items-center gap-0.5">
      <Button
        variant="ghost"
        size={isPhone ? 'icon' : 'icon-sm'}
        aria-label="Copy to clipboard"
        className="text-muted-foreground"
        onClick={() => copyAndTell(asset.content)}
      >
        <Copy />
      </Button>
      <ActionsMenu
        itemName={labelOf(asset)}
        actions={[
          { label: 'Edit', icon: <Pencil />, onClick: () => onEdit(asset) },
          {
            label: 'Delete',
            icon: <Trash2 />,
            destructive: true,
            // `void` drops the result of `storeAndTell`, as no step here depends on it.
            onClick: () => void storeAndTell(() => deleteCopyAsset(asset.id), 'Asset deleted'),
          },
        ]}
      />
    </span>
  )

  // A card leaves out the tags field when there are none, whereas the table keeps its column and
  // shows an empty cell. Content may take three lines here and keeps its line breaks.
  if (isPhone) {
    return (
      <CardList testId="mobile-copy-cards">
        {assets.map((asset) => (
          <CardRow
            key={asset.id}
            title={typeOf(asset)}
            trailing={buttonsOf(asset)}
            fields={[
              {
                label: 'Content',
                value: <span className="line-clamp-3 whitespace-pre-line">{asset.content}</span>,
                full: true,
              },
              ...(asset.tags?.length ? [{ label: 'Tags', value: <Tags tags={asset.tags} />, full: true }] : []),
            ]}
          />
        ))}
      </CardList>
    )
  }
  // The titles double as React keys in `RecordTable`, so they must differ, and the hidden
  // 'Actions' still needs one. When the table scrolls sideways below its least width,
  // `PINNED_CLASS` keeps the buttons in view.
  return (
    <RecordTable
      items={assets}
      className="min-w-150"
      columns={[
        { title: 'Type', className: 'w-26', cell: typeOf },
        {
          title: 'Content',
          className: 'w-1/2',
          cell: ({ content }) => <span className="wrap-anywhere line-clamp-2">{content}</span>,
        },
        { title: 'Tags', cell: ({ tags }) => <Tags tags={tags} /> },
        { title: 'Actions', hidesTitle: true, className: `w-24 touch:w-28 ${PINNED_CLASS}`, cell: buttonsOf },
      ]}
    />
  )
}

/**
 * Further tags are only counted: five tags give three badges and '+2', while exactly three give no
 * counter.
 */
const SHOWN_TAGS = 3

/** A damaged record may have none. */
const Tags = ({ tags = [] }: { tags: string[] | undefined }) => (
  <span className="flex flex-wrap gap-1">
    {tags.slice(0, SHOWN_TAGS).map((tag, at) => (
      <Badge key={at} variant="outline" className="wrap-anywhere h-auto min-h-5.5 max-w-full shrink whitespace-normal">
        {tag}
      </Badge>
    ))}
    {tags.length > SHOWN_TAGS && <Badge variant="outline">+{tags.length - SHOWN_TAGS}</Badge>}
  </span>
)
