const httpStatus = {
  INVALID_ARGUMENT: 400,
  FAILED_PRECONDITION: 400,
  PERMISSION_DENIED: 403,
  NOT_FOUND: 404,
  ALREADY_EXISTS: 409,
}

/** A request that the database refuses, in the protocol's format. */
export class DatabaseRefusal extends Error {
  constructor(
    readonly status: keyof typeof httpStatus,
    message: string,
  ) {
    super(message)
  }

  get code(): number {
    return httpStatus[this.status]
  }

  get answer() {
    return { error: { code: this.code, status: this.status, message: this.message } }
  }
}
