import type { PageCardDto } from '@app/pages/cards/card-records';
import { kind, Stored } from '../framework/store';

/** The links of a social-media or live-streaming card are not here: they are the church's, in `member/church-info.ts`. */
export interface PageCard extends Stored, Omit<PageCardDto, 'PhotoFile' | 'SocialLinkDto' | 'LiveStreamUrl'> {
  ChurchServiceId: number;
  ParentPageCardId: number | null;
}

export const pageCards = kind<PageCard>('pageCard');
