import { TemplateRef } from '@angular/core';
import { IconReference } from '../icon/icon-drawing';

/** A button of a page or of a dialog, as the title bar of a phone offers it. */
export interface MobileAction {
  id: string;
  /** The kind of action; see `MobileActionKey`. */
  key: string;
  /** None for an action of the page; "modal-" and the dialog's overlay pane id for one of a dialog. */
  outlet?: string;
  order: number;
  /** Stands in the bar itself; the others share a menu. */
  mostUsed: boolean;
  /** Without an icon the name shows. */
  icon?: IconReference;
  /** HTML. */
  name: string;
  disabled: boolean;
  cssClass: string;
  loading: boolean;
  /** Shown in place of the usual link. */
  template?: TemplateRef<unknown>;
  clickFn: (event?: Event) => void;
}

/** Kinds of action that the title bar treats in a way of its own. */
export const MobileActionKey = { Search: 'quickSearch' } as const;

/** The icons of the kinds of action that pages name; any other kind shows its label. */
export const ACTION_ICONS: Readonly<Record<string, IconReference>> = {
  actionMenu: 'ellipsis-v',
  'add-church-service': 'plus',
  changePassword: 'key',
  clearAll: 'eraser',
  directorySettings: 'address-book',
  export: 'arrow-alt-to-bottom',
  file: 'file-alt',
  filter: 'sliders-h',
  hand: 'hand-paper',
  'i-edit': 'pen',
  map: 'map-marked',
  quickSearch: 'search',
  search: 'search',
  settings: 'cog',
  share: 'share-alt',
  statistics: 'chart-bar',
  transferMembers: 'exchange-alt',
};
