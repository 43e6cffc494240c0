/*
 * Opens a hidden file input from a button and passes the chosen file to `importFile`; while the
 * import runs, the button shows "Loading..." and then the percentage, once a total is known.
 */
import { Upload } from 'lucide-react'
import { useRef } from 'react'
import { Button } from '@/components/ui/Button'
import type { FoodImport } from '@/hooks/foods/useFoodImport'

/** Chooses a public food composition file. How far it has come stands in `FoodImportDialogs`. */
export function ImportFoodsButton({ foodImport, className }: { foodImport: FoodImport; className?: string }) {
  const { canImport, isImporting, importFile, progress, percent } = foodImport
  // The input is hidden, so the button reaches it through this ref and clicks it.
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button
        variant="outline"
        className={className}
        busy={isImporting}
        disabled={!canImport}
        onClick={() => input.current?.click()}
      >
        {!isImporting && <Upload />}
        {!isImporting ? 'Import Foods' : progress.total > 0 ? `${percent}%` : 'Loading...'}
      </Button>
      <input
        ref={input}
        type="file"
        accept=".json,.xlsx,.xls"
        aria-label="Food composition file"
        className="hidden"
        onChange={(event) => {
          // The file is read before the value is cleared, because clearing empties the list of
          // files too. With no file chosen, undefined is passed on.
          importFile(event.target.files?.[0])
          // The same file can be chosen again.
          event.target.value = ''
        }}
      />
    </>
  )
}
