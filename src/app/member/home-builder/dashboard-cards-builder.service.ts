import { DestroyRef, inject, Injectable } from '@angular/core';
import {
  BuilderSection,
  BuilderService,
  CardControl,
  CardType,
  CardVisibility,
  ControlList,
  createSection,
  DashboardBuilderService,
  editedCardsOf,
  getCardVisibilityIcon,
  mapControlToPageCard,
  PageCardDto,
  PageCardVm,
  PaletteItem,
  socialLinksOf,
} from '@app/pages';
import { ScreenRequests } from '@app/shared/requests/screen-requests';

/** The builder's hooks for page cards. */
@Injectable()
export class DashboardCardsBuilderService extends BuilderService {
  private readonly service = inject(DashboardBuilderService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  override fieldsBuilderMap(cards: PageCardVm[]): BuilderSection[] {
    return [createSection(editedCardsOf(cards))];
  }

  override controlValueMap([section]: ControlList<CardControl>[]): PageCardDto[] {
    return section.controls.map(mapControlToPageCard);
  }

  /** A card starts with the audience of the page that it is put into: nobody else comes there. */
  override mapDroppingControl(card: CardControl, page?: CardControl): CardControl {
    if ([CardType.LiveStreaming, CardType.SocialLink].includes(card.ControlType)) this.fillInLinks(card);
    card.value.visibility ??= page?.value.visibility ?? CardVisibility.Guest;
    return { ...card, headerIcon: getCardVisibilityIcon(card.value.visibility), isUnsaved: true };
  }

  override duplicateControl(copy: CardControl): void {
    delete copy.id;
    delete copy.value.id;
  }

  override saveControl(card: CardControl): void {
    card.headerIcon = getCardVisibilityIcon(card.value.visibility);
    card.isHidden = card.value.hidden;
  }

  override isControlsAreTheSame(card: CardControl, item: PaletteItem): boolean {
    return card.ControlType === item.ControlType;
  }

  /** The church's links arrive while the editor is open; what was typed meanwhile stays. */
  private fillInLinks({ ControlType: type, value }: CardControl): void {
    this.requests.load(this.service.getBuilderAccountLinks(), (links) => {
      const saved = type === CardType.SocialLink ? socialLinksOf(links?.SocialLinkDto) : { url: links?.LiveStreamingLink };
      Object.assign(value, { ...saved, ...value });
    });
  }
}
