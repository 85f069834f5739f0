import { Picture } from './Picture'

/** Shown for a picture that can't be loaded. */
export const NotAvailable = () => <Picture name="assets/images/img_not_available.jpeg" />
