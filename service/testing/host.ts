// A process that holds the service of one walk after the other, and ends with the one that started it.
import { RunningService, ServiceOptions, startService } from '../start';

type Question = { start: Pick<ServiceOptions, 'data' | 'today' | 'client' | 'sparse'> } | { stop: string };

const running = new Map<string, RunningService>();

/** The next service takes the port of the last one, so that a browser finds the program's files in its cache. */
let port = 0;

async function answer(question: Question): Promise<{ url: string }> {
  if ('stop' in question) {
    await running.get(question.stop)!.stop();
    running.delete(question.stop);
    return { url: question.stop };
  }
  // The file holds its church already, so nobody is added.
  const start = (at: number) => startService({ port: at, people: 0, ...question.start });
  const service = await start(port).catch(() => start(0));
  port = service.port;
  running.set(service.url, service);
  return { url: service.url };
}

process.on('message', (question: Question) =>
  answer(question)
    .catch((error: Error) => ({ error: error.stack }))
    .then((message) => process.send!(message)),
);
process.on('disconnect', () => process.exit());
