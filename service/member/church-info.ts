import { WelcomeNameType } from '@app/core/enums/enums';
import type { ChurchInfoDto } from '@app/member/access-settings/church-info.dto';
import { kind, Store, Stored } from '../framework/store';

/** What the settings page of the member area sent; of it, other areas read the church's profile. */
interface StoredSettings extends Stored {
  ChurchServiceId: number;
  Settings: { ChurchInfoDto?: Partial<ChurchInfoDto> };
}

const memberAccessSettings = kind<StoredSettings>('memberAccessSettings');

const NO_INFO: ChurchInfoDto = {
  Bio: '',
  FacebookLink: '',
  WebsiteLink: '',
  SoundCloudLink: '',
  YoutubeLink: '',
  LiveStreamingLink: '',
  DonationLink: '',
  LegalAgreementsLink: '',
  Telegram: '',
  WhatsApp: '',
  Zoom: '',
  Instagram: '',
  WelcomeName: WelcomeNameType.FirstName,
};

export function accessSettingsOf(store: Store, churchServiceId: number): StoredSettings['Settings'] {
  return storedOf(store, churchServiceId)?.Settings ?? {};
}

export function saveAccessSettings(store: Store, ChurchServiceId: number, Settings: StoredSettings['Settings']): void {
  const stored = storedOf(store, ChurchServiceId);
  if (stored) store.save(memberAccessSettings, { ...stored, Settings });
  else store.add(memberAccessSettings, { ChurchServiceId, Settings });
}

/** The church's welcome and links, which its settings page and its cards share. */
export function churchInfoOf(store: Store, churchServiceId: number): ChurchInfoDto {
  return { ...NO_INFO, ...accessSettingsOf(store, churchServiceId).ChurchInfoDto };
}

export function changeChurchInfo(store: Store, churchServiceId: number, change: Partial<ChurchInfoDto>): void {
  const ChurchInfoDto = { ...churchInfoOf(store, churchServiceId), ...change };
  saveAccessSettings(store, churchServiceId, { ...accessSettingsOf(store, churchServiceId), ChurchInfoDto });
}

function storedOf(store: Store, churchServiceId: number): Readonly<StoredSettings> | undefined {
  return store.find(memberAccessSettings, (one) => one.ChurchServiceId === churchServiceId);
}
