import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { SelectComponent } from '@app/shared/controls/select.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { GroupService } from '../records/group.service';

/** Moves everybody from one group to another. */
@Component({
  selector: 'pn-transfer-members',
  imports: [
    DisableButtonFormSubmitDirective,
    FormsModule,
    MobileActionDirective,
    ModalTemplateComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './transfer-members.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class TransferMembersComponent implements ModalPage, OnInit {
  readonly model = { groupsList: [] as KeyValue<number, string>[], transferFrom: 0, transferTo: 0 };
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly service = inject(GroupService);
  private readonly hub = inject(ModalCommunication);

  setUrl(): void {}
  closeDialog(): void {}

  ngOnInit(): void {
    this.requests.load(this.service.getGroupsList(), (groups) => (this.model.groupsList = groups));
  }

  /** The service says what is wrong with the choice, which then stays to be put right. */
  transferMembers(): void {
    const { transferFrom: From, transferTo: To } = this.model;
    this.requests.save(this.service.transferMembers({ From, To }), () => {
      this.closeDialog();
      this.hub.announceGroupsChanged();
    });
  }
}
