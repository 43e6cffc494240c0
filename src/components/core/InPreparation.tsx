/** Stands where a view will be. */
export function InPreparation({ title }: { title: string }) {
  return (
    <section className="mx-auto w-full max-w-[1440px] py-3">
      <h1 className="font-semibold text-title">{title}</h1>
      <p className="mt-1 text-muted-foreground">This page is being prepared.</p>
    </section>
  )
}
