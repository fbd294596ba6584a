interface MethodTimes {
  start?: number;
  end?: number;
  count: number;
}

/** How many entries of the log are kept for a look in the console (`window.verezezoLog`). */
const KEPT_ENTRIES = 200;
const entries: string[] = [];
(globalThis as { verezezoLog?: readonly string[] }).verezezoLog = entries;

/** The base of API clients and of services whose methods stand in the log. */
export class BaseObject {
  containerName?: string;
  private readonly methodTimes = new Map<string, MethodTimes>();

  constructor(readonly className: string) {}

  setTimeStart(methodName: string): void {
    this.timesOf(methodName).start = performance.now();
  }

  setTimeEnd(methodName: string): void {
    this.timesOf(methodName).end = performance.now();
  }

  setCount(methodName: string): void {
    this.timesOf(methodName).count++;
  }

  /** The log names the method and its time; the detail may hold a token or a person's data, so it stays out. */
  logSuccess(methodName: string, _detail?: unknown): void {
    this.log('ok', methodName);
  }

  logError(methodName: string, error?: unknown): void {
    this.log(`failed${statusOf(error)}`, methodName);
  }

  private log(outcome: string, methodName: string): void {
    const { start, end } = this.timesOf(methodName);
    const time = start !== undefined && end !== undefined ? ` ${Math.round(end - start)} ms` : '';
    entries.push(`${this.className}.${methodName.split('?')[0]} ${outcome}${time}`);
    if (entries.length > KEPT_ENTRIES) entries.shift();
  }

  private timesOf(methodName: string): MethodTimes {
    let times = this.methodTimes.get(methodName);
    if (!times) this.methodTimes.set(methodName, (times = { count: 0 }));
    return times;
  }
}

function statusOf(error: unknown): string {
  const status = (error as { status?: unknown } | null)?.status;
  return typeof status === 'number' ? ` ${status}` : '';
}
