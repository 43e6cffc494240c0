/*
 * Renders the app into the root element, then calls startUp.
 */
import { createRoot } from 'react-dom/client'
import './index.css'
import { App } from './App'
import { startUp } from './startUp'

createRoot(document.getElementById('root')!).render(<App />)
startUp()
