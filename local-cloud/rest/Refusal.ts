/**
 * Refuses a request. By default the HTTP status is 200 and the body has the error code. Other statuses
 * mean that the whole request is wrong.
 */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 200,
  ) {
    super(message)
  }
}

export const refuse = (message: string, status?: number) => new Refusal(message, status)
