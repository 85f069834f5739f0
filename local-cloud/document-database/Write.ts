import { isEqual } from './compareValues'
import type { Edit, StoredDocument } from './DocumentStore'
import { parseFieldPath, readField, withField } from './fieldPath'
import { pathOf } from './names'
import { DatabaseRefusal } from './Refusal'
import type { Fields, Value } from './Value'

/** A write as the client sends it. */
export interface Write {
  update?: { name: string; fields?: Fields }
  delete?: string
  updateMask?: { fieldPaths?: string[] }
  updateTransforms?: Transform[]
  currentDocument?: { exists?: boolean; updateTime?: string }
}

interface Transform {
  fieldPath: string
  setToServerValue?: 'REQUEST_TIME'
  increment?: Value
  appendMissingElements?: { values?: Value[] }
  removeAllFromArray?: { values?: Value[] }
}

export function pathOfWrite(write: Write): string {
  const name = write.update?.name ?? write.delete
  if (!name) throw new DatabaseRefusal('INVALID_ARGUMENT', 'A write without a document')
  return pathOf(name)
}

/** Turns a write into an edit of the store. `results` receives the results of its transforms. */
export function editOf(write: Write): Edit & { results: Value[] } {
  const results: Value[] = []
  return {
    path: pathOfWrite(write),
    results,
    apply(before, time) {
      check(write, before)
      if (!write.update) return undefined
      let fields = masked(write, before)
      for (const transform of write.updateTransforms ?? []) {
        const path = parseFieldPath(transform.fieldPath)
        const value = transformed(transform, readField(fields, path), time)
        fields = withField(fields, path, value)
        results.push('arrayValue' in value ? { nullValue: null } : value)
      }
      return fields
    },
  }
}

function check({ currentDocument, update }: Write, before: StoredDocument | undefined) {
  const { exists, updateTime } = currentDocument ?? {}
  if (exists === true && !before) {
    throw new DatabaseRefusal('NOT_FOUND', `No document to update: ${update?.name}`)
  }
  if (exists === false && before) {
    throw new DatabaseRefusal('ALREADY_EXISTS', `Document already exists: ${before.path}`)
  }
  if (updateTime && !isSameTime(updateTime, before?.updateTime)) {
    throw new DatabaseRefusal('FAILED_PRECONDITION', 'The document has changed since it was read')
  }
}

const isSameTime = (asked: string, own = '') =>
  isEqual({ timestampValue: asked }, { timestampValue: own })

/**
 * Without a mask, the document consists of the fields sent. With one, only the fields in the mask
 * change.
 */
function masked({ update, updateMask }: Write, before: StoredDocument | undefined): Fields {
  const sent = update?.fields ?? {}
  if (!updateMask) return sent
  return (updateMask.fieldPaths ?? [])
    .map(parseFieldPath)
    .reduce((fields, path) => withField(fields, path, readField(sent, path)), before?.fields ?? {})
}

function transformed(transform: Transform, old: Value | undefined, time: string): Value {
  const { setToServerValue, increment, appendMissingElements, removeAllFromArray } = transform
  if (setToServerValue) return { timestampValue: time.replace(/\d{3}Z/, 'Z') }
  if (increment) return sum(old, increment)
  const list = old && 'arrayValue' in old ? (old.arrayValue.values ?? []) : []
  if (removeAllFromArray) {
    const { values: gone = [] } = removeAllFromArray
    return {
      arrayValue: { values: list.filter((item) => !gone.some((one) => isEqual(one, item))) },
    }
  }
  if (appendMissingElements) {
    const values = [...list]
    for (const item of appendMissingElements.values ?? []) {
      if (!values.some((one) => isEqual(one, item))) values.push(item)
    }
    return { arrayValue: { values } }
  }
  throw new DatabaseRefusal('INVALID_ARGUMENT', `Unknown transform of ${transform.fieldPath}`)
}

function sum(old: Value | undefined, increment: Value): Value {
  if (!old || !('integerValue' in old || 'doubleValue' in old)) return increment
  if ('integerValue' in old && 'integerValue' in increment) {
    return { integerValue: String(BigInt(old.integerValue) + BigInt(increment.integerValue)) }
  }
  const [a, b] = [old, increment].map((value) =>
    Number(
      'integerValue' in value ? value.integerValue : 'doubleValue' in value && value.doubleValue,
    ),
  )
  const total = a! + b!
  return { doubleValue: Number.isFinite(total) ? total : String(total) }
}
