/*
 * Shows a short guide while the dashboard is being customised, with a button that restores the
 * default layout. The layout hook does the reset; nothing is asked first, so a press takes effect
 * at once, like the other changes the text describes.
 */
import { Button } from '@/components/ui/Button'
import { useDashboardLayout } from '@/hooks/home/useDashboardLayout'

/** Says how customise mode works. */
export function CustomiseBanner() {
  const { resetToDefault } = useDashboardLayout()
  return (
    <div className="mb-3 flex items-center gap-x-4 gap-y-2 rounded-card border border-input border-dashed px-4 py-2 text-dense text-muted-foreground phone:flex-wrap">
      <p className="min-w-0 flex-1 phone:basis-full">
        Drag the cards or use the arrows to reorder, pick a size, tick or untick widgets in Widgets. Every change is
        saved at once and follows you to every device.
      </p>
      <Button variant="ghost" size="sm" onClick={resetToDefault} className="text-foreground phone:-ml-3.5">
        Reset to default
      </Button>
    </div>
  )
}
