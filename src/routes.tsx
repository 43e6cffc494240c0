/*
 * Maps the application's URLs to its pages and builds the browser router from that map. Pages sit
 * behind dynamic imports, so their code is fetched separately from this module. The tree nests
 * routes without a path of their own: the root layout holds the public pages and the gate, the
 * gate holds the redirects and the shell frame, and the frame holds the signed-in pages. The
 * router and preloadPage read the same tree, so a path is preloaded by the same matching that
 * later shows it.
 */
import type { ReactElement } from 'react'
import { createBrowserRouter, matchRoutes, Navigate, type RouteObject } from 'react-router'
import { AuthGate } from '@/components/core/AuthGate'
import { type LazyPage, lazyFrame, lazyPage } from '@/components/core/lazyPage'
import { RootLayout } from '@/components/core/RootLayout'
import { RouteFailure } from '@/components/core/RouteFailure'

/**
 * The import() stands inside a function, so loading this module doesn't request the page. Its path
 * is a literal because the bundler must see it to split the code.
 */
const Login = lazyPage(() => import('@/pages/core/Login'))
const Register = lazyPage(() => import('@/pages/core/Register'))
const ClientOnboarding = lazyPage(() => import('@/pages/core/ClientOnboarding'))
/**
 * Belongs to the path '*', which ranks below every other match, so it shows only when nothing else
 * fits. It lies outside AuthGate, so an unknown address never reaches the gate.
 */
const NotFound = lazyPage(() => import('@/pages/core/NotFound'))
/**
 * The frame's route has no path and is part of the match for every page inside it. That is how
 * preloadPage comes across it without knowing it by name.
 */
const ShellFrame = lazyFrame(() => import('@/components/core/ShellFrame'))

/**
 * Stands at '/', the path that startUp.ts preloads when someone signed out sends a first form.
 */
const Dashboard = lazyPage(() => import('@/pages/home/Dashboard'))
const Clients = lazyPage(() => import('@/pages/home/Clients'))
const ClientCalendar = lazyPage(() => import('@/pages/home/ClientCalendar'))
const CoachCalendar = lazyPage(() => import('@/pages/home/CoachCalendar'))
const ClientProfile = lazyPage(() => import('@/pages/client/ClientProfile'))
const DataImport = lazyPage(() => import('@/pages/import/DataImport'))
const DataImportDetail = lazyPage(() => import('@/pages/import/DataImportDetail'))

const MasterPrograms = lazyPage(() => import('@/pages/exercises/MasterPrograms'))
const MasterWorkouts = lazyPage(() => import('@/pages/exercises/MasterWorkouts'))
const ExerciseLibrary = lazyPage(() => import('@/pages/exercises/ExerciseLibrary'))
const SectionTemplates = lazyPage(() => import('@/pages/exercises/SectionTemplates'))
const CardioTemplates = lazyPage(() => import('@/pages/exercises/CardioTemplates'))
const MuscleWikiReview = lazyPage(() => import('@/pages/exercises/MuscleWikiReview'))
/**
 * Serves four routes: two pass mode="section-template" and two leave the mode out. A change to
 * this page or its defaults touches both templates and workouts.
 */
const StructuredWorkoutBuilder = lazyPage(() => import('@/pages/workout/StructuredWorkoutBuilder'))
const Programs = lazyPage(() => import('@/pages/program/Programs'))
/**
 * Serves '/program/new' and '/program/edit/:id'. Only the second supplies an id parameter, so the
 * page must cope without one.
 */
const ProgramBuilder = lazyPage(() => import('@/pages/program/ProgramBuilder'))

const MealPlanTemplates = lazyPage(() => import('@/pages/meals/MealPlanTemplates'))
const MealsAndRecipes = lazyPage(() => import('@/pages/meals/MealsAndRecipes'))
const SupplementTemplates = lazyPage(() => import('@/pages/meals/SupplementTemplates'))
const RecipeImport = lazyPage(() => import('@/pages/meals/RecipeImport'))
const FoodDatabase = lazyPage(() => import('@/pages/foods/FoodDatabase'))
/**
 * The folder of a page doesn't decide its URL: this one, RecipeImport and MuscleWikiReview are
 * opened under '/admin'.
 */
const FoodImport = lazyPage(() => import('@/pages/foods/FoodImport'))
/**
 * Opened with a type for a new plan or with an id for an existing one, never with both. The types
 * 'pdf' and 'macros' don't arrive here, because the redirects take those paths.
 */
const NutritionPlanEditor = lazyPage(() => import('@/pages/nutrition/NutritionPlanEditor'))

const CheckIns = lazyPage(() => import('@/pages/forms/CheckIns'))
const Forms = lazyPage(() => import('@/pages/forms/Forms'))
/**
 * The builder's path continues this one, but the two routes are siblings. '/forms/5/builder'
 * therefore shows FormBuilder alone, not inside this page.
 */
const FormDetail = lazyPage(() => import('@/pages/forms/FormDetail'))
const FormBuilder = lazyPage(() => import('@/pages/forms/FormBuilder'))
const Messages = lazyPage(() => import('@/pages/chat/Messages'))
const Groups = lazyPage(() => import('@/pages/groups/Groups'))
const Content = lazyPage(() => import('@/pages/content/Content'))

const Settings = lazyPage(() => import('@/pages/settings/Settings'))
const SetupWizard = lazyPage(() => import('@/pages/settings/SetupWizard'))
const Automations = lazyPage(() => import('@/pages/business/Automations'))
const Products = lazyPage(() => import('@/pages/business/Products'))
const Leads = lazyPage(() => import('@/pages/business/Leads'))
const BusinessPayments = lazyPage(() => import('@/pages/business/BusinessPayments'))
const Stats = lazyPage(() => import('@/pages/business/Stats'))
const ContentPlanner = lazyPage(() => import('@/pages/business/ContentPlanner'))
const IdeasBank = lazyPage(() => import('@/pages/business/IdeasBank'))
const BrandVault = lazyPage(() => import('@/pages/business/BrandVault'))
const ReferralProgram = lazyPage(() => import('@/pages/business/ReferralProgram'))

/**
 * Its route is one of the public pages, so it shows outside AuthGate and the shell frame, unlike
 * the other pages from this folder. Audit, at '/admin/audit', is a different page.
 */
const AuditReport = lazyPage(() => import('@/pages/admin/AuditReport'))
const AiUsage = lazyPage(() => import('@/pages/admin/AiUsage'))
/**
 * Matches exactly '/admin'. The other admin pages are its siblings, so they don't render inside
 * it, and an unknown path such as '/admin/x' ends at NotFound.
 */
const Overview = lazyPage(() => import('@/pages/admin/Overview'))
const Accounts = lazyPage(() => import('@/pages/admin/Accounts'))
const AccountDetail = lazyPage(() => import('@/pages/admin/AccountDetail'))
const Users = lazyPage(() => import('@/pages/admin/Users'))
const Finance = lazyPage(() => import('@/pages/admin/Finance'))
const Compliance = lazyPage(() => import('@/pages/admin/Compliance'))
const Audit = lazyPage(() => import('@/pages/admin/Audit'))
const System = lazyPage(() => import('@/pages/admin/System'))

/**
 * React Router ranks routes by how specific they are, not by their order, so '*' may stand ahead
 * of the signed-in pages without swallowing them. '/kit' has no element but a lazy function, so
 * preloadPage passes over it.
 */
const publicPages: RouteObject[] = [
  { path: '/login', element: <Login /> },
  { path: '/register', element: <Register /> },
  { path: '/onboard/:token', element: <ClientOnboarding /> },
  { path: '/audit-report', element: <AuditReport /> },
  { path: '*', element: <NotFound /> },
  // Every piece of the kit, to look at while developing; builds leave it out.
  ...(import.meta.env.DEV
    ? [{ path: '/kit', lazy: async () => ({ Component: (await import('@/pages/ui/Kit')).default }) }]
    : []),
]

/** Any signed-in person may open these. Pages for fewer people check that themselves, and so does the server. */
const coachPages: RouteObject[] = [
  { path: '/', element: <Dashboard /> },
  { path: '/clients', element: <Clients /> },
  { path: '/clients/:id', element: <ClientProfile /> },
  { path: '/calendar', element: <ClientCalendar /> },
  { path: '/coach-calendar', element: <CoachCalendar /> },
  { path: '/data-import', element: <DataImport /> },
  { path: '/data-import/:id', element: <DataImportDetail /> },

  { path: '/programs', element: <Programs /> },
  { path: '/program/new', element: <ProgramBuilder /> },
  { path: '/program/edit/:id', element: <ProgramBuilder /> },
  { path: '/master-programs', element: <MasterPrograms /> },
  { path: '/master-workouts', element: <MasterWorkouts /> },
  { path: '/exercise-library', element: <ExerciseLibrary /> },
  { path: '/section-templates', element: <SectionTemplates /> },
  { path: '/cardio-templates', element: <CardioTemplates /> },
  { path: '/section-template/new', element: <StructuredWorkoutBuilder mode="section-template" /> },
  { path: '/section-template/edit/:id', element: <StructuredWorkoutBuilder mode="section-template" /> },
  { path: '/workout/new/structured', element: <StructuredWorkoutBuilder /> },
  { path: '/workout/edit/:id', element: <StructuredWorkoutBuilder /> },

  { path: '/nutrition/meal-plan-templates', element: <MealPlanTemplates /> },
  { path: '/nutrition/meals-and-recipes', element: <MealsAndRecipes /> },
  { path: '/nutrition/food-database', element: <FoodDatabase /> },
  { path: '/nutrition/supplements', element: <SupplementTemplates /> },
  { path: '/nutrition/plan/new/:type', element: <NutritionPlanEditor /> },
  { path: '/nutrition/plan/edit/:id', element: <NutritionPlanEditor /> },

  { path: '/check-ins', element: <CheckIns /> },
  { path: '/forms', element: <Forms /> },
  { path: '/forms/:id', element: <FormDetail /> },
  { path: '/forms/:id/builder', element: <FormBuilder /> },
  { path: '/messages', element: <Messages /> },
  { path: '/groups', element: <Groups /> },
  { path: '/content', element: <Content /> },

  { path: '/settings', element: <Settings /> },
  { path: '/setup-wizard', element: <SetupWizard /> },
  { path: '/automations', element: <Automations /> },
  { path: '/products', element: <Products /> },
  { path: '/business/leads', element: <Leads /> },
  { path: '/business/payments', element: <BusinessPayments /> },
  { path: '/business/stats', element: <Stats /> },
  { path: '/marketing/content-planner', element: <ContentPlanner /> },
  { path: '/marketing/ideas-bank', element: <IdeasBank /> },
  { path: '/marketing/brand-vault', element: <BrandVault /> },
  { path: '/marketing/referral-program', element: <ReferralProgram /> },

  { path: '/admin', element: <Overview /> },
  { path: '/admin/accounts', element: <Accounts /> },
  { path: '/admin/accounts/:id', element: <AccountDetail /> },
  { path: '/admin/users', element: <Users /> },
  { path: '/admin/finance', element: <Finance /> },
  { path: '/admin/compliance', element: <Compliance /> },
  { path: '/admin/audit', element: <Audit /> },
  { path: '/admin/system', element: <System /> },
  { path: '/admin/ai-usage', element: <AiUsage /> },
  { path: '/admin/food-import', element: <FoodImport /> },
  { path: '/admin/recipe-import', element: <RecipeImport /> },
  { path: '/admin/musclewiki', element: <MuscleWikiReview /> },
]

/**
 * With `replace` the old address leaves the history; otherwise the Back button would return to it
 * and be redirected again. Both redirects can share this element, since React elements are
 * immutable.
 */
const toMealPlanTemplates = <Navigate to="/nutrition/meal-plan-templates" replace />

/** Old links: these plans are made from the templates page now. */
const redirects: RouteObject[] = [
  { path: '/nutrition/plan/new/pdf', element: toMealPlanTemplates },
  { path: '/nutrition/plan/new/macros', element: toMealPlanTemplates },
]

/**
 * A new page for signed-in people belongs in coachPages, where it gets the gate, the frame and the
 * inner error element. The outer error element catches what fails further out, such as the gate,
 * the frame or a public page. Redirects lie inside the gate but outside the frame, so they don't
 * render it. '/nutrition/plan/new/pdf' goes to its redirect although '/nutrition/plan/new/:type'
 * fits too, because a fixed segment outranks a parameter.
 */
export const routes: RouteObject[] = [
  {
    element: <RootLayout />,
    errorElement: <RouteFailure />,
    children: [
      ...publicPages,
      {
        element: <AuthGate />,
        children: [
          ...redirects,
          {
            element: <ShellFrame />,
            // A page that fails leaves the navigation around it standing.
            children: [{ errorElement: <RouteFailure />, children: coachPages }],
          },
        ],
      },
    ],
  },
]

export const appRouter = createBrowserRouter(routes)

/** Fetches the code of the page at a path, and of the frame around it, before it is shown. */
export function preloadPage(path: string) {
  // The matches run from the outermost route to the page: '/clients/7' gives the root layout, the
  // gate, the frame, the route with the inner error element and ClientProfile. matchRoutes returns
  // null when nothing fits, hence the empty list.
  for (const { route } of matchRoutes(routes, path) ?? []) {
    // The type of an element is its component, and that is where a lazy page carries `preload`.
    // The cast is partial because plain components such as RootLayout needn't have it, and the
    // route with only an error element has no element at all.
    const page = (route.element as ReactElement | undefined)?.type as Partial<LazyPage<object>> | undefined
    // Nothing waits for the result, so a click isn't held up by it. It can run many times for one
    // page, as startUp.ts calls preloadPage whenever the pointer passes over a link.
    page?.preload?.()
  }
}
