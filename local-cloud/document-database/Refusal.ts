/** The HTTP status of a plain request, and the code in a stream. */
const codes = {
  INVALID_ARGUMENT: [400, 3],
  FAILED_PRECONDITION: [400, 9],
  PERMISSION_DENIED: [403, 7],
  NOT_FOUND: [404, 5],
  ALREADY_EXISTS: [409, 6],
} as const

/** A request that the database refuses, in the protocol's format. */
export class DatabaseRefusal extends Error {
  constructor(
    readonly status: keyof typeof codes,
    message: string,
  ) {
    super(message)
  }

  get code(): number {
    return codes[this.status][0]
  }

  get streamCode(): number {
    return codes[this.status][1]
  }

  get answer() {
    return { error: { code: this.code, status: this.status, message: this.message } }
  }
}
