import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { first } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { AppURLs } from '@app/core/constants/actions';
import { Storages } from '@app/core/constants/storage-keys';
import { ServiceType } from '@app/core/enums/enums';
import { MenuService } from '@app/core/menu/menu.service';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { Globals } from '@app/core/state/globals';
import { ShownView } from '@app/core/state/shown-view';
import { TranslateService } from '@app/core/translate/translate.service';
import { isTextFilteredOut } from '@app/core/utilities/spelling.utility';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PnMenuComponent } from '@app/shell/screens';
import { ChurchesActions } from '../churches/churches.actions';
import { deletionQuestion } from '../deletion-question';
import type { UserChurchServiceDto } from '../records/ministry';
import { blocksBelow, type ServiceBlock } from './service-groups';
import { ServicesService } from './services.service';

/** All church services of the user: to switch to one, and to add, edit and delete ministries. */
@Component({
  selector: 'pn-services',
  imports: [
    FormsModule,
    IconComponent,
    MatInputModule,
    MatMenuModule,
    MobileActionDirective,
    ModalTemplateComponent,
    NgTemplateOutlet,
    NoDataResultComponent,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './services.component.html',
  styleUrl: './services.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ServicesComponent implements ModalPage, OnInit {
  protected readonly model = {
    inputSearch: '',
    userChurchServices: [] as { top: UserChurchServiceDto; blocks: ServiceBlock[] }[],
    canAddChurchService: !!inject(MenuService).manageUserChurchServiceInfo?.CanAddChurchService,
  };

  private readonly location = inject(LocationUtility);
  private readonly service = inject(ServicesService);
  private readonly account = inject(AccountService);
  private readonly menu = inject(PnMenuComponent);
  private readonly modals = inject(PnModalService);
  private readonly hub = inject(ModalCommunication);
  private readonly globals = inject(Globals);
  private readonly shownView = inject(ShownView);
  private readonly store = inject(Store);
  private readonly texts = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected get isNothingFound(): boolean {
    const all = this.model.userChurchServices.flatMap(({ top, blocks }) => [top, ...blocks.flatMap(({ cards }) => cards)]);
    return all.length > 0 && !all.some((card) => this.isServiceVisibile(card.ChurchServiceName));
  }

  setUrl(): void {}
  closeDialog(): void {}

  ngOnInit(): void {
    this.load();
  }

  protected isServiceVisibile(name: string): boolean {
    return !isTextFilteredOut(name, this.model.inputSearch.trim());
  }

  protected hasMenu(card: UserChurchServiceDto): boolean {
    return card.ServiceType === ServiceType.Ministry && (card.CurrentUserCanEdit || card.CurrentUserCanDelete);
  }

  protected openAddServicePopup(): void {
    this.modals.openModal(AppURLs.CoreUrls.ManageServicesUrl);
  }

  protected editMinistry(id: string): void {
    this.modals.openModal(`${AppURLs.CoreUrls.ManageServicesUrl}/${id}`);
  }

  protected navigateToService(id: string): void {
    this.requests.ask(this.menu.switchUserAccount(id), (route) => {
      // Closing changes the address too, and would cut the way to the other church service short.
      this.hub.modalClosingFinishedAnnounced$.pipe(first()).subscribe(() => {
        // The other church service opens in the staff's view.
        this.shownView.choose(Storages.userMemberAccessStatus, false);
        this.globals.reloadApp(route, null, id);
      });
      this.closeDialog();
    });
  }

  protected deleteMinistry({ ChurchServiceId: id, ChurchServiceName, MembersCount }: UserChurchServiceDto): void {
    this.requests.confirmAndSave(
      deletionQuestion(this.texts, 'services.deleteMinistryConfirmMessage', ChurchServiceName, MembersCount),
      () => this.account.deletechurchService(id),
      (answer) => {
        const route = answer.ResultData;
        this.globals.reloadApp(route || null);
        this.load(route ? this.location.getServiceIdFromUrl(route) : undefined);
        this.hub.announceMinistriesChanged();
        this.store.dispatch(ChurchesActions.deleted({ payload: { ...answer, ResultData: id } }));
      },
    );
  }

  private load(serviceId?: string): void {
    this.model.userChurchServices = [];
    this.requests.load(this.service.getAllUserChurchServices(serviceId), (tree) => {
      this.model.userChurchServices = (tree?.ChurchServicesInfo ?? []).map((top) => ({ top, blocks: blocksBelow(top) }));
    });
  }
}
