import '@ionic/react/css/core.css'
import '@fontsource/roboto/400.css'
import '@fontsource/roboto/700.css'
import './ui/theme.css'
import { createRoot } from 'react-dom/client'
import { MyApp } from './app/MyApp'
import { SubMain } from './app/SubMain'

async function main(): Promise<void> {
  await SubMain.initServices()
  createRoot(document.getElementById('root')!).render(<MyApp />)
}

void main()
