import { WelcomeNameType } from '@app/core/enums/enums';

/** The church as its members see it. A link is a web address or empty. */
export interface ChurchInfoDto {
  /** HTML. */
  Bio: string;
  FacebookLink: string;
  WebsiteLink: string;
  SoundCloudLink: string;
  YoutubeLink: string;
  LiveStreamingLink: string;
  DonationLink: string;
  LegalAgreementsLink: string;
  Telegram: string;
  WhatsApp: string;
  Zoom: string;
  Instagram: string;
  /** Which of a member's names the welcome uses. */
  WelcomeName: WelcomeNameType;
}

export const NO_CHURCH_INFO: ChurchInfoDto = {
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
