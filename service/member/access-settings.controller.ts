import { WelcomeNameType } from '@app/core/enums/enums';
import { ChurchService, churchServices } from '../admin/records';
import { Call } from '../framework/call';
import { administrator, Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { uploadPicture } from '../shared/attachments';

/** What the page sends; the rights to register are the church service's own. */
interface Settings {
  EnableExistingMembers: boolean;
  EnableNewMembers: boolean;
  EnableCustomRegistration: boolean;
  ChurchInfoDto: Record<string, unknown>;
}

interface StoredSettings extends Stored {
  ChurchServiceId: number;
  Settings: Settings;
}

const memberAccessSettings = kind<StoredSettings>('memberAccessSettings');

const LINKS = ['Facebook', 'Website', 'SoundCloud', 'Youtube', 'LiveStreaming', 'Donation', 'LegalAgreements'].map(
  (name) => `${name}Link`,
);
const emptyTexts = Object.fromEntries(['Bio', ...LINKS, 'Telegram', 'WhatsApp', 'Zoom', 'Instagram'].map((name) => [name, '']));

const sentSettings = is.partial({
  EnableExistingMembers: is.flag,
  EnableNewMembers: is.flag,
  EnableCustomRegistration: is.flag,
});

export const memberAccessSettingsController: Controller = {
  GetChurchServiceSetting: get(administrator, (call) => {
    const { churchService: service } = call;
    const stored = storedOf(call)?.Settings;
    return {
      Model: {
        ...stored,
        ...flagsOf(service),
        ChurchInfoDto: stored?.ChurchInfoDto ?? { ...emptyTexts, WelcomeName: WelcomeNameType.FirstName },
      },
      IsSubAccountView: service.ParentId !== null,
      EnableNativeName: service.EnableNativeName,
    };
  }),

  Update: post(administrator, (call) => {
    // The rest of what the page sends is kept for it unread.
    const more = call.read(is.json()) as object;
    const Settings = { ...flagsOf(call.churchService), ChurchInfoDto: {}, ...more, ...call.read(sentSettings) };
    const {
      EnableCustomRegistration: IsCustom,
      EnableNewMembers: IsNewAllowed,
      EnableExistingMembers: IsExistingAllowed,
    } = Settings;
    const record = { ChurchServiceId: call.churchService.Id, Settings };
    const stored = storedOf(call);
    if (stored) call.store.save(memberAccessSettings, { ...record, Id: stored.Id });
    else call.store.add(memberAccessSettings, record);
    call.store.save(churchServices, { ...call.churchService, Registration: { IsCustom, IsNewAllowed, IsExistingAllowed } });
  }),

  UploadFile: uploadPicture(administrator),
};

function storedOf({ store, churchService }: Call): Readonly<StoredSettings> | undefined {
  return store.find(memberAccessSettings, (one) => one.ChurchServiceId === churchService.Id);
}

function flagsOf({ Registration }: Readonly<ChurchService>): Omit<Settings, 'ChurchInfoDto'> {
  const { IsCustom, IsNewAllowed, IsExistingAllowed } = Registration;
  return { EnableCustomRegistration: IsCustom, EnableNewMembers: IsNewAllowed, EnableExistingMembers: IsExistingAllowed };
}
