import { Text, Values } from './text';

/** Everything but a plain value: a method that gives a plain value answers "success" with it as the payload. */
export type Answer = Success | Bare | Download;

/** A result record with more than a payload. */
export class Success {
  constructor(
    readonly data: unknown,
    readonly more: { message?: Text; values?: Values; redirect?: string; inModal?: boolean } = {},
  ) {}
}

/** A body without the result record around it, as the look-up lists expect. */
export class Bare {
  constructor(readonly body: unknown) {}
}

export class Download {
  constructor(
    readonly name: string,
    readonly type: string,
    /** A function makes the bytes after the method's transaction has ended, where waiting is allowed. */
    readonly bytes: Uint8Array | string | (() => Promise<Uint8Array>),
  ) {}
}

/** Thrown to run the method anew, from the look-up of its caller on, once the work is done. `call.awaited` throws it. */
export class Unfinished extends Error {
  constructor(readonly work: Promise<unknown>) {
    super('Not done yet');
  }
}

/** Thrown to end a method with a message; nothing of what it changed stays. */
export class Refusal extends Error {
  constructor(
    readonly text: Text,
    readonly values: Values = {},
    readonly redirect: string | null = null,
    /** What the caller needs to ask anew. */
    readonly data: unknown = null,
  ) {
    super(text.en);
  }
}

/** A refusal that the caller shows in its own place, such as under a field. */
export class HandledRefusal extends Refusal {}

/** Thrown when a form is refused: the texts stand beside the form. */
export class InvalidForm extends Error {
  constructor(readonly texts: Text[]) {
    super(texts.map((text) => text.en).join(' '));
  }
}

/** Thrown when nobody is signed in, or when the sign-in is no longer good. */
export class NotSignedIn extends Error {
  constructor(readonly isExpired: boolean) {
    super('Not signed in');
  }
}

/** Thrown when the signed-in user lacks the right. The caller of a download can't show a message. */
export class NotAllowed extends Error {
  constructor(readonly isDownload = false) {
    super('Not allowed');
  }
}
