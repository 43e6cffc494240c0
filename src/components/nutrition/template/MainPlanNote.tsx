/** For the dialogs that give several clients a plan: who follows it, and who doesn't yet. */
export const MainPlanNote = () => (
  <p className="text-caption text-muted-foreground">
    Whoever has a plan that was set as main goes on following that one. All others follow this one at once.
  </p>
)
