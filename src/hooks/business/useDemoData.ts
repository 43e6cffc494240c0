import { useEffect } from 'react'
import { demoDataStore } from '@/lib/business/demoDataStore'
import { useStoredRecords } from './useStoredRecords'

/** The business records and what changes them. Every use shows a change at once, whichever of them made it. */
export function useDemoData() {
  const lists = {
    leadForms: useStoredRecords(demoDataStore.getLeadForms),
    leads: useStoredRecords(demoDataStore.getLeads),
    reminders: useStoredRecords(demoDataStore.getReminders),
    products: useStoredRecords(demoDataStore.getProducts),
    subscriptions: useStoredRecords(demoDataStore.getSubscriptions),
    transactions: useStoredRecords(demoDataStore.getTransactions),
    expenses: useStoredRecords(demoDataStore.getExpenses),
    weeklyStats: useStoredRecords(demoDataStore.getWeeklyStats),
  }
  useEffect(demoDataStore.initialize, [])
  return { ...demoDataStore, ...lists }
}
