import { createHash } from 'node:crypto';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { job } from '../framework/jobs';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';

const KEPT_FOR_HOURS = 24;

const texts = {
  none: {
    en: 'There is nothing to import: the upload was imported already or has expired.',
    ar: 'لا يوجد ما يمكن استيراده: تم استيراد ما رفعته بالفعل أو انتهت صلاحيته.',
  },
  changed: {
    en: 'Nothing was imported, because the file or the records have changed since the summary. Please reload the page and upload the file again.',
    ar: 'لم يتم استيراد شيء لأن الملف أو السجلات تغيرت بعد عرض الملخص. من فضلك أعد تحميل الصفحة وارفع الملف مرة أخرى.',
  },
} satisfies Record<string, Text>;

/** What a user has uploaded and not yet imported. */
interface Upload extends Stored {
  ChurchServiceId: number;
  UserId: number;
  Subject: string;
  Content: unknown;
  /** Of the plan whose summary the user saw last. */
  Fingerprint: string | null;
}

const uploads = kind<Upload>('importUpload');

const expiry = job<{ Id: number }>('importUploadExpiry', ({ store }, { Id }) => store.remove(uploads, Id));

/** Holds one upload for each user and church service, since the requests that follow name none. */
export class UploadShelf<Content> {
  constructor(private readonly subject: string) {}

  keep(call: Call, Content: Content): void {
    const earlier = this.find(call);
    if (earlier) call.store.remove(uploads, earlier.Id);
    const { Id } = call.store.add(uploads, {
      ChurchServiceId: call.churchService.Id,
      UserId: call.user.Id,
      Subject: this.subject,
      Content,
      Fingerprint: null,
    });
    expiry.schedule(call, new Date(call.now.getTime() + KEPT_FOR_HOURS * 3_600_000), { Id });
  }

  /** Uses the upload up; a failing import gives it back with everything else. */
  take(call: Call): Content {
    const upload = this.own(call);
    call.store.remove(uploads, upload.Id);
    return upload.Content as Content;
  }

  /** Works out what an import would store, and remembers that the user has seen it. */
  preview<Plan extends { toStore: unknown }>(call: Call, planOf: (call: Call, content: Content) => Plan): Plan {
    const upload = this.own(call);
    const plan = planOf(call, upload.Content as Content);
    call.store.save(uploads, { ...upload, Fingerprint: fingerprintOf(plan.toStore) });
    return plan;
  }

  /** Refuses to store anything but what the summary showed, as after an upload in another tab. */
  takeAsPreviewed<Plan extends { toStore: unknown }>(
    call: Call,
    planOf: (call: Call, content: Content) => Plan,
  ): Plan['toStore'] {
    const { Fingerprint } = this.own(call);
    const { toStore } = planOf(call, this.take(call));
    if (fingerprintOf(toStore) !== Fingerprint) throw new Refusal(texts.changed);
    return toStore;
  }

  private find(call: Call): Readonly<Upload> | undefined {
    return call.records(uploads).find(({ UserId, Subject }) => UserId === call.user.Id && Subject === this.subject);
  }

  private own(call: Call): Readonly<Upload> {
    const upload = this.find(call);
    if (!upload) throw new Refusal(texts.none);
    return upload;
  }
}

function fingerprintOf(value: unknown): string {
  return createHash('sha256').update(JSON.stringify(value)).digest('hex');
}
