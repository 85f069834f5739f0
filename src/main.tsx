import '@ionic/core/css/core.css'
import '@fontsource/roboto/400.css'
import '@fontsource/roboto/700.css'
import './ui/theme.css'
import { createRoot } from 'react-dom/client'
import { MyApp } from './app/MyApp'
import { StartFailed } from './app/StartFailed'
import { SubMain } from './app/SubMain'

/** ms after which an empty screen is replaced by an explanation. */
const PATIENCE = 15_000

async function main(): Promise<void> {
  const root = createRoot(document.getElementById('root')!)
  const timer = setTimeout(() => root.render(<StartFailed />), PATIENCE)
  try {
    await SubMain.initServices()
    root.render(<MyApp />)
  } catch (error) {
    root.render(<StartFailed error={error} />)
    throw error
  } finally {
    clearTimeout(timer)
  }
}

void main()
