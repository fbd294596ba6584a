import { ChurchService, churchServices } from '../admin/records';
import { administrator, Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { uploadPicture } from '../shared/attachments';
import { accessSettingsOf, churchInfoOf, saveAccessSettings } from './church-info';

/** What the page sends; the rights to register are the church service's own. */
interface Settings {
  EnableExistingMembers: boolean;
  EnableNewMembers: boolean;
  EnableCustomRegistration: boolean;
  ChurchInfoDto: Record<string, unknown>;
}

const sentSettings = is.partial({
  EnableExistingMembers: is.flag,
  EnableNewMembers: is.flag,
  EnableCustomRegistration: is.flag,
});

export const memberAccessSettingsController: Controller = {
  GetChurchServiceSetting: get(administrator, (call) => {
    const { churchService: service } = call;
    const stored = accessSettingsOf(call.store, service.Id);
    return {
      Model: {
        ...stored,
        ...flagsOf(service),
        ChurchInfoDto: churchInfoOf(call.store, service.Id),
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
    saveAccessSettings(call.store, call.churchService.Id, Settings);
    call.store.save(churchServices, { ...call.churchService, Registration: { IsCustom, IsNewAllowed, IsExistingAllowed } });
  }),

  UploadFile: uploadPicture(administrator),
};

function flagsOf({ Registration }: Readonly<ChurchService>): Omit<Settings, 'ChurchInfoDto'> {
  const { IsCustom, IsNewAllowed, IsExistingAllowed } = Registration;
  return { EnableCustomRegistration: IsCustom, EnableNewMembers: IsNewAllowed, EnableExistingMembers: IsExistingAllowed };
}
