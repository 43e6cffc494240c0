/*
 * Holds the words, in English and Greek, under which the palette's actions and pages are found
 * besides their labels. Actions are complete entries to which palette.ts adds only the group.
 * Pages have just their extra words here, looked up by path, while their label and icon come from
 * the navigation or from the extra pages. The order of the actions is the order in which the
 * palette lists them.
 */
import type { NavIconName } from './navigation'

/**
 * A palette entry without its group, which is filled in when the list is built.
 */
interface PaletteAction {
  /**
   * Begins with "action-" in this table, which keeps it apart from the "page:" ids. The search is
   * given the id too, so renaming one can change what is found.
   */
  id: string
  label: string
  icon: NavIconName
  /**
   * The label is searched along with these, so a word that it contains needs no repeating. A typed
   * "πελάτης" is compared as "πελατησ", which is how the word has to stand here.
   */
  keywords: string[]
  /**
   * May carry a query, as in "/clients?new=1", which sets the action apart from the page
   * "/clients".
   */
  path: string
}

/** Keywords are stored as the search compares them: no accents, every sigma written σ. */
export const PALETTE_ACTIONS: PaletteAction[] = [
  {
    id: 'action-add-client',
    label: 'Add Client',
    icon: 'add-client',
    keywords: ['new client', 'create', 'customer', 'athlete', 'πελατησ', 'νεοσ πελατησ', 'προσθηκη πελατη', 'αθλητησ'],
    path: '/clients?new=1',
  },
  {
    id: 'action-new-meal',
    label: 'Add New Recipe',
    icon: 'recipe',
    keywords: ['meal', 'recipe', 'food', 'create', 'γευμα', 'νεο γευμα', 'συνταγη', 'φαγητο'],
    path: '/nutrition/meals-and-recipes?new=1',
  },
  {
    id: 'action-new-workout',
    label: 'New Workout Template',
    icon: 'workout',
    keywords: ['workout', 'training', 'create', 'προπονηση', 'νεα προπονηση', 'ασκηση'],
    path: '/workout/new/structured',
  },
  {
    id: 'action-new-program',
    label: 'New Program',
    icon: 'program',
    keywords: ['program', 'plan', 'create', 'προγραμμα', 'νεο προγραμμα'],
    path: '/program/new',
  },
  {
    id: 'action-new-cardio',
    label: 'New Cardio Template',
    icon: 'cardio',
    keywords: ['cardio', 'conditioning', 'καρδιο', 'αεροβιο'],
    path: '/workout/new/structured?type=cardio',
  },
  {
    id: 'action-new-section',
    label: 'New Section Template',
    icon: 'section',
    keywords: ['section', 'block', 'τμημα', 'μπλοκ'],
    path: '/section-template/new',
  },
  {
    id: 'action-new-meal-plan',
    label: 'New Meal Plan',
    icon: 'meal-plan',
    keywords: ['nutrition plan', 'diet', 'διατροφη', 'πλανο διατροφησ', 'διαιτα'],
    path: '/nutrition/plan/new/structured',
  },
  {
    id: 'action-new-checkin-form',
    label: 'New Check-in Form',
    icon: 'forms',
    keywords: ['check in', 'checkin', 'τσεκ ιν', 'τσεκιν', 'φορμα', 'νεα φορμα'],
    path: '/forms?tab=forms&sub=check_in&new=1',
  },
  {
    id: 'action-compose-message',
    label: 'Compose Message',
    icon: 'message',
    keywords: ['message', 'chat', 'dm', 'send', 'μηνυμα', 'νεο μηνυμα', 'συνομιλια'],
    path: '/messages?new=1',
  },
]

/**
 * The key must be exactly the path of the page in the navigation or in PALETTE_EXTRA_PAGES,
 * without a query. When a path changes and its key here doesn't, nothing fails: the page gets an
 * empty keyword list and is found by its label and id alone. "/calendar" and "/coach-calendar" are
 * two pages, so a word for one isn't found under the other.
 */
export const PAGE_SEARCH_ALIASES: Record<string, string[]> = {
  '/': ['home', 'overview', 'αρχικη', 'πινακασ'],
  '/clients': ['customers', 'athletes', 'πελατεσ', 'αθλητεσ'],
  '/messages': ['chat', 'inbox', 'μηνυματα', 'συνομιλιεσ'],
  '/check-ins': ['checkin', 'check in', 'τσεκ ιν', 'τσεκιν', 'αναφορεσ'],
  '/data-import': ['import', 'spreadsheet', 'excel', 'csv', 'upload', 'εισαγωγη', 'δεδομενα', 'αρχειο'],
  '/groups': ['community', 'ομαδεσ', 'γκρουπ'],
  '/master-programs': ['training programs', 'προγραμματα'],
  '/master-workouts': ['workouts', 'προπονησεισ'],
  '/section-templates': ['blocks', 'τμηματα'],
  '/cardio-templates': ['conditioning', 'καρδιο', 'αεροβιο'],
  '/exercise-library': ['exercises', 'movements', 'ασκησεισ', 'ασκησιολογιο'],
  '/nutrition/meal-plan-templates': ['diet', 'διατροφη', 'πλανα διατροφησ'],
  '/nutrition/meals-and-recipes': ['meal', 'recipe', 'food', 'γευματα', 'συνταγεσ', 'φαγητα'],
  '/nutrition/food-database': ['foods', 'ingredients', 'τροφιμα', 'τροφεσ'],
  '/nutrition/supplements': ['supplements', 'συμπληρωματα'],
  '/business/leads': ['prospects', 'υποψηφιοι', 'λιντσ'],
  '/business/payments': ['billing', 'invoices', 'πληρωμεσ', 'συνδρομεσ'],
  '/business/stats': ['analytics', 'metrics', 'στατιστικα'],
  '/marketing/content-planner': ['social', 'posts', 'πλανο περιεχομενου'],
  '/marketing/ideas-bank': ['ideas', 'ιδεεσ'],
  '/marketing/brand-vault': ['brand', 'assets', 'μπραντ'],
  '/marketing/referral-program': ['referrals', 'συστασεισ', 'παραπομπεσ'],
  '/forms': ['questionnaires', 'surveys', 'φορμεσ', 'ερωτηματολογια'],
  '/content': ['files', 'media', 'βιβλιοθηκη', 'περιεχομενο'],
  '/automations': ['workflows', 'αυτοματισμοι'],
  '/products': ['store', 'προιοντα'],
  '/coach-calendar': ['schedule', 'appointments', 'ημερολογιο', 'ραντεβου'],
  '/settings': ['preferences', 'account', 'ρυθμισεισ'],
  '/calendar': ['client calendar', 'ημερολογιο πελατη'],
  '/programs': ['assigned programs', 'προγραμματα πελατων'],
  '/setup-wizard': ['onboarding', 'setup', 'οδηγοσ'],
}
