/** For the dialogs that give clients plans: who follows which, and who doesn't yet. The newest counts, so the last of several. */
export const MainPlanNote = ({ plans = [] }: { plans?: { name: string }[] }) => (
  <p className="text-caption text-muted-foreground">
    Whoever has a plan that was set as main goes on following that one. All others follow{' '}
    {plans.length > 1 ? `"${plans.at(-1)!.name}"` : 'this one'} at once.
  </p>
)
