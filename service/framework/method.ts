import { RoleType } from '@app/core/enums/enums';
import type { Call } from './call';
import type { Listen } from './live';

/** Says whether the caller may use a method. */
export type Right = (call: Call) => boolean;

export interface Method {
  verbs: readonly ('GET' | 'POST')[];
  right: Right;
  /** What the method does; when it fails, nothing that it stored stays. */
  run: (call: Call) => unknown;
  /** The most megabytes that a request may have, for a method that takes files or letters. */
  megabytes?: number;
  /** The caller saves the answer as a file, so a refusal can't be a message. */
  isDownload?: boolean;
  /** The answer is a stream of events that stays open. */
  isStream?: boolean;
}

/** From the method's name in the address to what it does. The empty name is the controller's own address. */
export type Controller = Record<string, Method>;

/** An area's controllers by their address. */
export type Controllers = Record<string, Controller>;

type Run = Method['run'];

export const get = (right: Right, run: Run): Method => ({ verbs: ['GET'], right, run });
export const post = (right: Right, run: Run): Method => ({ verbs: ['POST'], right, run });
export const download = (right: Right, run: Run): Method => ({ verbs: ['POST'], right, run, isDownload: true });
export const listen = (right: Right, run: (call: Call) => Listen): Method => ({ verbs: ['GET'], right, run, isStream: true });
export const getOrPost = (right: Right, run: Run): Method => ({ verbs: ['GET', 'POST'], right, run });

/** For files and the like: a request that is longer than any form is refused elsewhere. */
export const postLarge = (megabytes: number, right: Right, run: Run): Method => ({ ...post(right, run), megabytes });
/** For texts in which pictures stand, such as letters and articles. */
export const postWithPictures = (right: Right, run: Run): Method => postLarge(12, right, run);

export const anyone: Right = () => true;
export const signedIn: Right = (call) => call.access !== undefined;
/** Whoever works for the church service, whatever the role. */
export const staff: Right = ({ access }) => !!access && access.role.RoleType !== RoleType.MemberAccessRole;
export const administrator: Right = (call) => call.isAdministrator;

/** One of the permissions on the construct is enough. */
export function may(construct: string, ...permissions: string[]): Right {
  return (call) => permissions.some((permission) => call.may(construct, permission));
}

export function either(...rights: Right[]): Right {
  return (call) => rights.some((right) => right(call));
}
