/** An answer that says no: in the envelope, or with an HTTP status when the whole request is at fault. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 200,
  ) {
    super(message)
  }
}

export const refuse = (message: string, status?: number) => new Refusal(message, status)
