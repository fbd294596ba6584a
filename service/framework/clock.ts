/* eslint-disable no-restricted-syntax -- the one place that asks the machine for the time */
import { Hono } from 'hono';
import { momentText } from './days';

/** The day that tests run on unless they name another: a Wednesday, far from the turn of a month or a year. */
export const TEST_DAY = '2026-06-10';

const MOMENT = /^\d{4}-\d\d-\d\d(T\d\d:\d\d(:\d\d)?)?$/;

/** The machine's time in milliseconds. Sign-ins and waits run by it, so that moving the clock signs nobody out. */
export const machineTime = (): number => Date.now();

/** What the service takes for now: the machine's time or, once it is set, a time that runs on from there. */
export class Clock {
  private offset: number | undefined;

  constructor(moment?: string) {
    if (moment) this.set(moment);
  }

  get isSet(): boolean {
    return this.offset !== undefined;
  }

  get now(): Date {
    return new Date(machineTime() + (this.offset ?? 0));
  }

  /** Takes a local "YYYY-MM-DDTHH:mm", or a day, which means its noon. */
  set(moment: string): void {
    if (!isMoment(moment)) throw new Error(`"${moment}" is neither YYYY-MM-DD nor YYYY-MM-DDTHH:mm.`);
    this.offset = timeOf(moment) - machineTime();
  }
}

/** Lets a walk read and move a clock that was set: `POST /service/clock { "now": "2026-06-14T09:30" }`. */
export function serveClock(app: Hono, clock: Clock, moveClock: (moment: string) => void): void {
  if (!clock.isSet) return;
  const reading = () => ({ now: momentText(clock.now), time: clock.now.getTime() });
  app.get('/service/clock', (context) => context.json(reading()));
  app.post('/service/clock', async (context) => {
    const moment: unknown = (await context.req.json().catch(() => null))?.now;
    if (typeof moment !== 'string' || !isMoment(moment)) return context.text('Send { "now": "YYYY-MM-DDTHH:mm" }.', 400);
    moveClock(moment);
    return context.json(reading());
  });
}

function isMoment(text: string): boolean {
  return MOMENT.test(text) && !Number.isNaN(timeOf(text));
}

function timeOf(moment: string): number {
  return new Date(moment.includes('T') ? moment : `${moment}T12:00`).getTime();
}
