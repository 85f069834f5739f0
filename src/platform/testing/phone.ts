import { providePhone } from '../providePhone'

// Every test has a phone with boxes and pictures, as every page has.
providePhone()
