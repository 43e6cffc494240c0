/*
 * Lays out a header, a note and four switchable sections for brand material. The page itself holds
 * just the value of the open section; PageSections gets that value together with the constant list
 * and reports a change through the setter. Everything a section shows or stores is handled by its
 * own panel component.
 */
import { Bookmark, FlaskConical, Palette, Type } from 'lucide-react'
import { useState } from 'react'
import { BrandBasicsTab } from '@/components/business/brand/BrandBasicsTab'
import { CopyBankTab } from '@/components/business/brand/CopyBankTab'
import { HookLabTab } from '@/components/business/brand/HookLabTab'
import { SwipeFileTab } from '@/components/business/brand/SwipeFileTab'
import { PageSections } from '@/components/business/PageSections'
import { StoredHereNote } from '@/components/business/StoredHereNote'
import { PageHeader } from '@/components/ui/PageHeader'

/**
 * The panel elements are created once, at module level, which works because none of them needs a
 * prop or state from the page.
 */
const BRAND_VAULT_SECTIONS = [
  { value: 'basics', label: 'Brand Basics', icon: <Palette />, panel: <BrandBasicsTab /> },
  { value: 'copy-bank', label: 'Copy Bank', icon: <Type />, panel: <CopyBankTab /> },
  { value: 'hook-lab', label: 'Hook & Caption Lab', icon: <FlaskConical />, panel: <HookLabTab /> },
  { value: 'swipe-file', label: 'Swipe File', icon: <Bookmark />, panel: <SwipeFileTab /> },
]

/** The coach's brand, and copy to use again. */
export default function BrandVault() {
  // The starting value must equal one of the section values above.
  const [section, setSection] = useState('basics')
  return (
    <div className="flex flex-col gap-4 phone:gap-3">
      <PageHeader title="Brand Vault" subtitle="Your brand identity and content assets" />
      <StoredHereNote />
      <PageSections title="Brand Vault" sections={BRAND_VAULT_SECTIONS} value={section} onChange={setSection} />
    </div>
  )
}
