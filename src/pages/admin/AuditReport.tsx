/*
 * Lays out a fixed report in six lettered sections, ready for printing. The headings, their order
 * and the column titles are written here, while the findings, table rows and checklists come from
 * constants in the data module. The page sends no request and isn't wrapped in operatorPage, so it
 * renders the same for whoever opens it. What is added to those constants is therefore readable
 * without a login.
 */
import { Download } from 'lucide-react'
import {
  AuditReportSection,
  AuditReportTable,
  ReportList,
  ReportText,
} from '@/components/admin/report/AuditReportParts'
import '@/components/admin/report/report.css'
import { Button } from '@/components/ui/Button'
import {
  ANNOTATIONS,
  CHECKLIST,
  DEAD_FILES,
  FINDINGS,
  INTERVENTIONS,
  STALE_COMMENTS,
  SUMMARY,
  TYPE_BYPASSES,
} from '@/data/admin/auditReport'

/** A printable document that anybody with the address can read. */
export default function AuditReport() {
  // The button only calls window.print(): no file is made here, and saving as PDF is a choice in
  // the browser's own print dialog. Column titles stand in this markup but their rows in the data
  // module, so a new column has to be added in both places, at the same position. A finding may
  // have a list, a text or both, and each is rendered only if present. The titles of findings and
  // checklists serve as React keys, so they must be unique within their list.
  return (
    <main className="min-h-dvh bg-background text-foreground">
      <div className="report-no-print flex justify-end p-4 pb-0 md:fixed md:top-4 md:right-4 md:z-10 md:p-0">
        <Button onClick={() => window.print()}>
          <Download />
          Download PDF
        </Button>
      </div>
      <article className="report mx-auto max-w-4xl px-6 py-4 text-sm leading-6 md:py-10">
        <h1 className="font-semibold text-title">Vantiqo — Full Codebase Audit Report</h1>
        <p className="text-muted-foreground">Pre-Developer Handoff · 2026-03-20</p>
        <p className="text-muted-foreground text-xs">
          Scope: 100% of codebase. Objective: Stabilization and cleanup audit. No functionality changes.
        </p>

        <AuditReportSection title="A. Executive Summary">
          <p>{SUMMARY.text}</p>
          <AuditReportTable headers={['Category', 'Count']} rows={SUMMARY.rows} />
        </AuditReportSection>

        <AuditReportSection title="B. Functional Audit Findings">
          {FINDINGS.map(({ title, list, text }) => (
            <div key={title}>
              <h3 className="font-semibold">{title}</h3>
              {list && <ReportList items={list} />}
              {text && (
                <p>
                  <ReportText>{text}</ReportText>
                </p>
              )}
            </div>
          ))}
        </AuditReportSection>

        <AuditReportSection title="C. Cleanup Findings">
          <h3 className="font-semibold">Dead / Unused Files</h3>
          <AuditReportTable headers={['ID', 'File', 'Status', 'Evidence']} rows={DEAD_FILES} />
          <h3 className="font-semibold">Prototype Comments / Stale Annotations</h3>
          <AuditReportTable headers={['ID', 'File', 'Issue']} rows={STALE_COMMENTS} />
          <h3 className="font-semibold">Type Bypasses</h3>
          <p>{TYPE_BYPASSES}</p>
        </AuditReportSection>

        <AuditReportSection title="D. Proposed Interventions">
          <AuditReportTable
            isSmall
            headers={['ID', 'File(s)', 'Type', 'Problem', 'Intervention', 'Risk', 'Approval']}
            rows={INTERVENTIONS}
          />
        </AuditReportSection>

        <AuditReportSection title="E. Code Comments / Annotations Needed">
          <AuditReportTable headers={['ID', 'File', 'What to document', 'Why']} rows={ANNOTATIONS} />
        </AuditReportSection>

        <AuditReportSection title="F. Developer Handoff Checklist">
          {CHECKLIST.map(({ title, list }) => (
            <div key={title}>
              <h3 className="font-semibold">{title}</h3>
              <ReportList isSmall items={list} />
            </div>
          ))}
        </AuditReportSection>

        <p className="mt-10 text-center text-muted-foreground text-xs">— End of Audit Report —</p>
      </article>
    </main>
  )
}
