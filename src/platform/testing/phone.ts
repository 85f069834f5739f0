import { providePhone } from '../providePhone'

// Gives every test the boxes and caches that pages need.
providePhone()
