import { Queue } from '@/core/Queue'

/** Queues the system's permission dialogs. Of two at once, it shows one and drops the other. */
export const permissionDialogs = new Queue()
