import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { BasePageComponent } from '@app/core/base/base-page-component';
import { NoticePages } from '@app/core/constants/actions';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';

/** Takes addresses that no page answers to the page that says so. */
@Component({ selector: 'pn-page-not-implemented', template: '', changeDetection: ChangeDetectionStrategy.OnPush })
export class PageNotImplementedComponent extends BasePageComponent {
  constructor() {
    super();
    const navigation = inject(PnNavigation);
    const dialogs = inject(ModalCommunication);
    this.loadViewContent('', null, () => {
      // In place of the wrong address, to which Back would otherwise lead again and again.
      void navigation.navigate(NoticePages.notFound, true);
      dialogs.checkIfModalOpenedAndCloseIt();
    });
  }
}
