import type { Table } from '@/core/texts/translations'
import { phoneBox } from '@/platform/boxes/HiveHelper'

/** The server's text tables by name, and their version under "MOBILETRANS_VERSION". */
export const translationBox = phoneBox<Table | number>('translation')
