import type { Table } from '@/core/texts/translations'
import { phoneBox } from '@/platform/boxes/HiveHelper'

/** The server's tables by name, and under "MOBILETRANS_VERSION" the version they belong to. */
export const translationBox = phoneBox<Table | number>('translation')
