/**
 * Describes outside services, grouped into categories, as plain data that needs no request. Each
 * category holds its own items in the order in which they are written. Where a whole category
 * shares one icon, a small helper builds the items from a list of names; where icons differ or an
 * item is already connected, the items are written out. All of it is built once, when the module
 * loads.
 */
export interface Integration {
  name: string
  icon: string
  /**
   * Left out rather than set to false: Stripe alone has it, and for the others it reads as
   * undefined. Test it for truth, not for equality with false.
   */
  connected?: boolean
}

export interface IntegrationCategory {
  /**
   * The category's identifier, different for each entry of the catalogue; keep it so when adding
   * one, since the title is only wording.
   */
  value: string
  title: string
  description: string
  /**
   * Belongs to this category alone. A brand with two services appears under two names, as Wolt and
   * Wolt Market do.
   */
  items: Integration[]
}

/**
 * Gives each name the same icon in an object of its own, and never sets connected. The three
 * health platforms, for example, become three items with a heart. An item that needs its own icon
 * or a connected flag has to be written out instead.
 */
const named = (icon: string, names: string[]): Integration[] => names.map((name) => ({ name, icon }))

/** What could be connected one day. A fixed list. */
export const INTEGRATION_CATALOGUE: IntegrationCategory[] = [
  {
    value: 'nutrition',
    title: 'Nutrition & Calorie Tracking',
    description: 'Connect calorie tracking apps to sync client nutrition data',
    items: named('🥗', [
      'MyFitnessPal',
      'Cronometer',
      'MacroFactor',
      'YAZIO',
      'Lifesum',
      'Fitia',
      'Lose It!',
      'Noom',
      'FoodNoms',
      'FatSecret',
    ]),
  },
  {
    value: 'food-delivery',
    title: 'Food Delivery',
    description: 'Order food delivery with macro-aware meal suggestions',
    items: named('🛵', [
      'Uber Eats',
      'DoorDash',
      'Grubhub',
      'Deliveroo',
      'Just Eat',
      'Glovo',
      'Wolt',
      'efood',
      'Bolt Food',
      'Menulog',
    ]),
  },
  {
    value: 'grocery',
    title: 'Grocery Ordering',
    description: 'Order groceries from shopping lists directly through partner platforms',
    items: named('🛒', [
      'Instacart',
      'Shipt',
      'Amazon Fresh',
      'Ocado',
      'Tesco',
      "Sainsbury's",
      'Getir',
      'Gopuff',
      'Uber Eats Grocery',
      'Deliveroo Grocery',
      'Just Eat Grocery',
      'Wolt Market',
      'efood Market',
    ]),
  },
  {
    value: 'health-platforms',
    title: 'Health Platforms',
    description: 'Centralized health data platforms for cross-app syncing',
    items: named('❤️', ['Apple Health / HealthKit', 'Android Health Connect', 'Google Fit']),
  },
  {
    value: 'wearables',
    title: 'Wearables & Fitness Devices',
    description: 'Sync biometric and activity data from wearable devices',
    items: named('⌚', [
      'Fitbit',
      'Garmin Connect',
      'Samsung Health',
      'Huawei Health',
      'Polar Flow',
      'Suunto',
      'Withings',
      'Oura Ring',
      'WHOOP',
      'Eight Sleep',
      'Xiaomi / Zepp Life',
      'Amazfit / Zepp',
      'OnePlus Watch / OHealth',
    ]),
  },
  {
    value: 'utility',
    title: 'Utility & Productivity',
    description: 'File storage, spreadsheets and productivity tools',
    items: [
      { name: 'Google Drive', icon: '📁' },
      { name: 'Google Sheets', icon: '📊' },
      { name: 'Zapier', icon: '⚡' },
      { name: 'Webhooks', icon: '🔗' },
    ],
  },
  {
    value: 'communication',
    title: 'Communication',
    description: 'Messaging and video conferencing integrations',
    items: [
      { name: 'WhatsApp', icon: '💬' },
      { name: 'Google Meet', icon: '📹' },
      { name: 'Zoom', icon: '🎥' },
    ],
  },
  {
    value: 'payments',
    title: 'Payments',
    description: 'Payment processing integrations',
    items: [{ name: 'Stripe', icon: '💳', connected: true }],
  },
]
