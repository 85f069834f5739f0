import { Picture } from './Picture'

/** Stands where a picture can't be had. */
export const NotAvailable = () => <Picture name="assets/images/img_not_available.jpeg" />
