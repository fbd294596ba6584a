import { anyone, Controller, get } from '../framework/method';
import { escapeHtml } from '../framework/text';

/** Codes of page cards. */
enum CardType {
  Description = 10,
}
enum CardVisibility {
  Guest = 2,
}
enum TextAlignment {
  Center = 2,
}

export const dashboardBuilderController: Controller = {
  /** What a visitor of a church sees first: its name. */
  GetGuestCards: get(anyone, (call) => {
    const church = call.namedChurch ?? call.site.church;
    return { Title: '', AttachmentUrl: '', Cards: church ? [nameCard(church.Name)] : [] };
  }),
};

function nameCard(name: string) {
  return {
    Model: {
      Id: 0,
      Type: CardType.Description,
      Order: 0,
      IsHidden: false,
      Visibility: CardVisibility.Guest,
      TextAlignment: TextAlignment.Center,
      ParentPageCardId: null,
      Description: `<h2>${escapeHtml(name)}</h2>`,
    },
  };
}
