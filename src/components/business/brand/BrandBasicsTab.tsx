/*
 * Edits one stored brand record in two cards of fields and draws a live preview beneath them. All
 * fields share the values of a single form: each edit replaces the whole record in that state, and
 * the cards, swatches and preview are drawn again from it. Nothing here writes to the store by
 * itself; the head's button, or its guard when the section is left, calls the form's `save`.
 */
import { Eye } from 'lucide-react'
import { Card, CardContent, CardHeader, CardTitle } from '@/components/ui/Card'
import { Field } from '@/components/ui/Field'
import { Input } from '@/components/ui/Input'
import { Textarea } from '@/components/ui/Textarea'
import { useStoredForm } from '@/hooks/business/useStoredForm'
import type { BrandBasics } from '@/lib/business/marketing'
import { getBrandBasics, saveBrandBasics } from '@/lib/business/marketingDataStore'
import { ListInput } from '../ListInput'
import { SavedFormHead } from '../SavedFormHead'

export function BrandBasicsTab() {
  // The same `form` goes to `SavedFormHead`, which reads `isDirty` and `save` from it, so the
  // button and the guard judge exactly the values edited here.
  const form = useStoredForm(getBrandBasics, saveBrandBasics, 'Brand basics saved')
  const { values: brand, setValues } = form
  // Merges into the record of the current render, not into the latest state. Fields that change
  // together therefore belong in one call: a second call from the same render would start from the
  // old `brand` and drop the first change.
  const change = (changes: Partial<BrandBasics>) => setValues({ ...brand, ...changes })

  // The two list fields hand over a new array on each keystroke, so swatches and preview follow
  // while a colour is still being typed. The swatches use their position as key because the same
  // colour may be entered twice. A swatch's text serves as its label too, which leaves the colour
  // readable without seeing it.
  return (
    <>
      <SavedFormHead
        title="Brand Basics"
        description="Your core brand identity elements"
        saveLabel="Save Changes"
        form={form}
      />
      <div className="grid gap-4 lg:grid-cols-2 phone:gap-3">
        <Card>
          <CardHeader>
            <CardTitle>Brand Identity</CardTitle>
          </CardHeader>
          <CardContent className="flex flex-col gap-4">
            <Field label="Brand Name">
              {(field) => (
                <Input
                  {...field}
                  placeholder="Your brand name"
                  value={brand.brandName}
                  onChange={(event) => change({ brandName: event.target.value })}
                />
              )}
            </Field>
            <Field label="Tagline">
              {(field) => (
                <Input
                  {...field}
                  placeholder="Your brand tagline"
                  value={brand.tagline}
                  onChange={(event) => change({ tagline: event.target.value })}
                />
              )}
            </Field>
            <Field label="Mission Statement">
              {(field) => (
                <Textarea
                  {...field}
                  rows={4}
                  placeholder="What's your brand's mission?"
                  value={brand.mission}
                  onChange={(event) => change({ mission: event.target.value })}
                />
              )}
            </Field>
          </CardContent>
        </Card>
        <Card>
          <CardHeader>
            <CardTitle>Visual Identity</CardTitle>
          </CardHeader>
          <CardContent className="flex flex-col gap-4">
            <Field label="Brand Colors (comma separated hex codes)">
              {(field) => (
                <ListInput
                  {...field}
                  placeholder="e.g., #3B82F6, #10B981"
                  value={brand.colors}
                  onChange={(colors) => change({ colors })}
                />
              )}
            </Field>
            {brand.colors.length > 0 && (
              <div className="flex flex-wrap gap-2">
                {brand.colors.map((color, at) => (
                  <span
                    key={at}
                    role="img"
                    aria-label={color}
                    title={color}
                    className="size-8 rounded-control border border-border"
                    style={{ backgroundColor: color }}
                  />
                ))}
              </div>
            )}
            <Field label="Fonts (comma separated)">
              {(field) => (
                <ListInput
                  {...field}
                  placeholder="e.g., DM Sans, Inter"
                  value={brand.fonts}
                  onChange={(fonts) => change({ fonts })}
                />
              )}
            </Field>
            <Field label="Logo Description">
              {(field) => (
                <Textarea
                  {...field}
                  rows={3}
                  placeholder="Describe your logo for reference..."
                  value={brand.logoDescription}
                  onChange={(event) => change({ logoDescription: event.target.value })}
                />
              )}
            </Field>
          </CardContent>
        </Card>
      </div>
      <BrandPreview brand={brand} />
    </>
  )
}

/**
 * Takes the unsaved values, so it shows what saving would keep. Empty texts fall back to sample
 * wording through `||`, which also catches the empty string; the fallbacks are never written into
 * the record.
 */
function BrandPreview({ brand: { brandName, tagline, mission, colors } }: { brand: BrandBasics }) {
  // The defaults fill only missing places. With `colors` as ['#FF0000'], `first` is '#FF0000' and
  // `second` stays '#10B981', so the gradient runs from '#FF000010' to '#10B98110', each about 6%
  // opaque (16 of 255). The border takes `first` at full strength. The brand name reads
  // `colors[0]` instead, so without any colour it keeps the normal text colour rather than the
  // default blue.
  const [first = '#3B82F6', second = '#10B981'] = colors
  return (
    <Card className="border-dashed">
      <CardHeader className="flex-row items-center gap-2">
        <Eye className="size-4 text-muted-foreground" aria-hidden />
        <CardTitle>Brand Preview</CardTitle>
      </CardHeader>
      <CardContent>
        <div
          className="wrap-anywhere flex flex-col gap-2 rounded-card border p-6 text-center"
          // Two more digits make a six-digit colour nearly transparent.
          style={{ background: `linear-gradient(135deg, ${first}10, ${second}10)`, borderColor: first }}
        >
          <p className="font-bold text-title" style={{ color: colors[0] }}>
            {brandName || 'Your Brand'}
          </p>
          <p className="italic">{tagline || 'Your tagline here'}</p>
          <p className="text-dense text-muted-foreground phone:text-sm">
            {mission || 'Your mission statement will appear here'}
          </p>
        </div>
      </CardContent>
    </Card>
  )
}
