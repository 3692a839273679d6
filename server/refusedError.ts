/** A refusal whose text the client may read. */
export class RefusedError extends Error {
  constructor(
    readonly statusCode: number,
    message: string,
    /** Members of the answer beside the text. */
    readonly details: Record<string, unknown> = {},
  ) {
    super(message);
  }
}
