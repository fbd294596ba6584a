import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, DestroyRef, DOCUMENT, ElementRef, inject, OnDestroy } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { ActivatedRoute, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { concat, defer, EMPTY, Observable, of, Subscription, switchMap, tap } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { QueryStrings } from '@app/core/constants/addresses';
import { isAccepted } from '@app/core/data/json-action-result';
import { FormStatus } from '@app/core/enums/enums';
import { MenuService } from '@app/core/menu/menu.service';
import { ContentTitleService } from '@app/core/navigation/content-title.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { PreviousRouteService } from '@app/core/navigation/previous-route.service';
import { MAY_BE_FOR_MEMBERS } from '@app/core/navigation/refused-entry';
import { environment } from '@app/core/settings/environment';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { LanguageSwitcherResolver } from '@app/core/translate/language-switcher.resolver';
import { TranslateService } from '@app/core/translate/translate.service';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { askToConfirm } from '@app/shared/dialogs/loaded-dialogs';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { mayLeaveTypedText } from '@app/shared/guards/typed-text';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { LoadFailureComponent } from '@app/shared/requests/load-failure.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FormFieldsComponent } from '../fields/form-fields.component';
import { FormFieldsService } from '../fields/form-fields.service';
import { FormsService } from '../forms.service';
import type { FormRenderVm, FormToFill } from '../records/form-records';
import { FormSubmitResult, isStored } from '../records/user-entry';
import { PageLook } from './page-look';

/** Where a person fills a form: by its public link, in another site's frame, or in the member area. */
@Component({
  imports: [
    FormFieldsComponent,
    FormsModule,
    IconComponent,
    LoadFailureComponent,
    ScrollToInvalidControlDirective,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './render-form.component.html',
  styleUrl: './render-form.component.scss',
  host: {
    '[class.render-inside-app]': 'insideApp',
    '[class.embedded]': 'model.isEmbed',
    '[attr.role]': 'insideApp ? null : "main"',
  },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RenderFormComponent implements OnDestroy {
  model = newModel('');
  protected readonly statuses = FormStatus;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly previous = inject(PreviousRouteService);

  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly service = inject(FormsService);
  private readonly fields = inject(FormFieldsService);
  private readonly auth = inject(AuthService);
  private readonly menu = inject(MenuService);
  private readonly titles = inject(ContentTitleService);
  private readonly navigation = inject(PnNavigation);
  private readonly storage = inject(LocalStoreManager);
  private readonly translate = inject(TranslateService);
  private readonly languages = inject(LanguageSwitcherResolver);
  private readonly look = new PageLook(inject(DOCUMENT));
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** A form has a language of its own; whoever leaves it reads on in theirs. */
  private readonly ownLanguage = this.translate.getLanguageOptions();
  private loading?: Subscription;
  protected readonly insideApp = this.route.pathFromRoot.some(({ snapshot }) => snapshot.data['insideApp']);
  /** A member whose session has ended would fill it in in nobody's name. */
  protected readonly offersLogin =
    !this.auth.isLoggedIn && !!(inject(Location).getState() as Record<string, unknown> | null)?.[MAY_BE_FOR_MEMBERS];

  constructor() {
    fadeOutLoadingView();
    this.requests.listen(this.route.params, (params) => this.open(params['id']));
  }

  protected get offersBack(): boolean {
    const hasHome = !this.model.isEmbed && (this.auth.isLoggedIn || environment.isNative);
    return !this.insideApp && (hasHome || this.previous.isBackEnabled);
  }

  canDeactivate(nextUrl: string): Observable<boolean> {
    const mayLeave = this.model.showsuccessMsg ? of(true) : mayLeaveTypedText(this.element);
    // The next start begins with the own language anyway.
    if (!nextUrl) return mayLeave;
    const inOwnLanguage = defer(() => (this.ownLanguage ? this.languages.init(this.ownLanguage, true) : EMPTY));
    return mayLeave.pipe(switchMap((isLeaving) => (isLeaving ? concat(inOwnLanguage, of(true)) : of(false))));
  }

  ngOnDestroy(): void {
    this.look.undo();
  }

  saveResponse(form: NgForm): void {
    const { model } = this;
    if (form.invalid || this.requests.isSaving) return;
    const entry = this.fields.getFormUserEntry(model.formFields, model.formModel!.Id, 0);
    // Measured once, so that an entry whose answer got lost goes out unchanged and is known as the same.
    entry.ElapsedTimeInSec = model.elapsedSeconds ??= Math.floor((Date.now() - model.openedAt) / 1000);
    const request = this.service
      .saveUserEntry(entry, 'SaveUserEntry', model.scrambledId)
      .pipe(tap(({ ResultData }) => ResultData === FormSubmitResult.NotAvailable && (model.formStatus = FormStatus.Disabled)))
      .pipe(tap((answer) => !isAccepted(answer) && this.renewForm()));
    const accepted = (result: FormSubmitResult) => {
      model.showsuccessMsg = isStored(result);
      if (result === FormSubmitResult.SuccessAndNotAllowedToSubmitAgain) this.removeFormFromMenu(model.scrambledId);
    };
    // Sent again unchanged, it counts once, and whoever fills it in can't look.
    this.requests.save(request, ({ ResultData }) => accepted(ResultData), { unanswered: 'common.requestFailed' });
    if (model.visitNotCounted) this.countVisit();
  }

  confirmClearFields(form: NgForm): void {
    askToConfirm({ msgKey: 'forms.clearFieldsMsg', actionKey: 'common.clear' }, (isConfirmed) => {
      if (!isConfirmed) return;
      const emptied = this.model.formFields.map((field) => ({ ...field }));
      this.fields.clearFields(emptied);
      form.resetForm();
      this.model.formFields = emptied;
    });
  }

  /** Whoever opened the form by its link has no page before it. */
  protected goBack(): void {
    if (this.model.formStatus === FormStatus.Enabled && this.previous.isBackEnabled) return this.previous.goBack();
    void (this.auth.isLoggedIn ? this.navigation.navigateByUrl(this.menu.dashboardUrl) : this.navigation.navigateToLoginPage());
  }

  login(): void {
    void this.router.navigate(['/Account/Login'], { queryParams: { [QueryStrings.returnUrl]: this.router.url } });
  }

  private open(scrambledId: string): void {
    const query = this.route.snapshot.queryParamMap;
    this.model = newModel(scrambledId);
    this.model.isEmbed = query.get(QueryStrings.isEmbed) === 'true' || query.get(QueryStrings.isFormEmbed) === '1';
    this.look.undo();
    this.look.applyFrame(query);
    this.loading?.unsubscribe();
    const inItsLanguage = this.service.getFormData(scrambledId).pipe(switchMap((vm) => this.afterLanguageSwitch(vm)));
    this.loading = this.requests.load(inItsLanguage, (vm) => vm && this.renderForm(vm));
    this.model.visitNotCounted = !!this.storage.sessionStorage.get(this.visitKey);
    if (!this.model.visitNotCounted) this.countVisit();
  }

  private afterLanguageSwitch(vm: FormRenderVm | null): Observable<FormRenderVm | null> {
    if (vm?.FormStatus !== FormStatus.Enabled) return of(vm);
    return concat(this.languages.init(this.translate.optionOf(vm.Model.Language), true), of(vm));
  }

  /** It may ask for more than when it was opened. */
  private renewForm(): void {
    this.loading = this.requests.ask(
      this.service.getFormData(this.model.scrambledId),
      (vm) => vm?.FormStatus === FormStatus.Enabled && this.renderForm(vm),
    );
  }

  /** What was typed already stays. */
  private renderForm({ FormStatus: formStatus, Model: formModel }: FormRenderVm): void {
    const { formFields: shown, formModel: before } = this.model;
    const records = formModel.FormFields ?? [];
    const newest = this.fields.getFormFields(records, formModel.CurrentMemberData);
    const formFields = this.fields.withTyped(newest, records, shown, before?.FormFields ?? []);
    // A visitor's file must reach the form's church, which the page's address alone may not name.
    for (const field of formFields) field['scrambledFormId'] = this.model.scrambledId;
    const isFormHasInputControls = this.fields.isFormHasInputControls(formFields);
    Object.assign(this.model, { formStatus, formModel, formFields, isFormHasInputControls });
    this.look.applyColor(formModel.Color);
    this.titles.changeTitle({ headerText: formModel.Name, internalId: '', isFirstLoad: false });
  }

  private get visitKey(): string {
    return `visit-form-${this.model.scrambledId}`;
  }

  private countVisit(): void {
    this.model.visitNotCounted = false;
    this.storage.sessionStorage.set(this.visitKey, true);
    // A visit that goes uncounted is nothing to trouble the visitor with.
    this.service.saveUserVisit(this.model.scrambledId).subscribe();
  }

  private removeFormFromMenu(scrambledId: string): void {
    const menu = this.auth.isLoggedIn && this.menu.all;
    if (!menu) return;
    const path = `forms/${scrambledId}`.toLowerCase();
    this.menu.set({ ...menu, MenuItems: (menu.MenuItems ?? []).filter(({ Url }) => !Url?.toLowerCase().includes(path)) });
  }
}

function newModel(scrambledId: string) {
  return {
    scrambledId,
    isEmbed: false,
    formStatus: undefined as FormStatus | undefined,
    formModel: undefined as FormToFill | undefined,
    formFields: [] as FieldConfig[],
    isFormHasInputControls: false,
    openedAt: Date.now(),
    elapsedSeconds: undefined as number | undefined,
    visitNotCounted: false,
    showsuccessMsg: false,
  };
}
