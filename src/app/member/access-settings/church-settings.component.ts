import { ChangeDetectionStrategy, Component, ElementRef, inject, Input, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { FileSize } from '@app/core/constants/limits';
import { KeyValue } from '@app/core/data/key-value';
import { WelcomeNameType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { EditorComponent } from '@app/shared/editor/editor.component';
import { FieldErrorComponent } from '@app/shared/error/field-error.component';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { ChurchInfoDto, NO_CHURCH_INFO } from './church-info.dto';

type LinkName = Exclude<keyof ChurchInfoDto, 'Bio' | 'WelcomeName'>;

interface LinkField {
  name: LinkName;
  label: string;
}

const LINKS: readonly LinkField[] = [
  { name: 'FacebookLink', label: 'memberAccess.links.FacebookLink' },
  { name: 'WebsiteLink', label: 'memberAccess.links.WebsiteLink' },
  { name: 'SoundCloudLink', label: 'memberAccess.links.SoundCloudLink' },
  { name: 'YoutubeLink', label: 'memberAccess.links.YoutubeLink' },
  { name: 'LiveStreamingLink', label: 'memberAccess.links.LiveStreamingLink' },
  { name: 'DonationLink', label: 'memberAccess.links.DonationLink' },
  { name: 'Telegram', label: 'memberAccess.links.telegramLink' },
  { name: 'Zoom', label: 'memberAccess.links.zoomLink' },
  { name: 'WhatsApp', label: 'memberAccess.links.whatsAppLink' },
  { name: 'Instagram', label: 'memberAccess.links.instagramLink' },
];

/** Only the account as a whole has one. */
const PRIVACY_POLICY: LinkField = { name: 'LegalAgreementsLink', label: 'memberAccess.privacyPolicyUrl' };

/** What members see of their church: a welcome and where else to find it. The page around it saves. */
@Component({
  selector: 'pn-church-settings',
  imports: [
    EditorComponent,
    FieldErrorComponent,
    MatInputModule,
    ReactiveFormsModule,
    ScrollToInvalidControlDirective,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './church-settings.component.html',
  providers: [FormModel],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberAccessChurchSettingsComponent {
  @Input() isEnableNativeName = false;
  readonly formModel = inject<FormModel<ChurchInfoDto>>(FormModel);
  private readonly translate = inject(TranslateService);
  private readonly formElement = viewChild.required<ElementRef<HTMLFormElement>>('form');
  readonly model = this.initModel();

  constructor() {
    this.formModel.createForm(NO_CHURCH_INFO);
    this.formModel.setValidators('Bio', Validators.maxContentSize(FileSize.fiveMB));
    LINKS.forEach(({ name }) => this.formModel.setValidators(name, Validators.urlPattern));
  }

  initModel() {
    return {
      imageUploadUrl: '/Core/MemberAccessSettings/UploadFile',
      allowedNames: [
        new KeyValue(WelcomeNameType.FirstName, this.translate.instant('manageMemberFields.fields.FirstName')),
        new KeyValue(WelcomeNameType.NativeName, this.translate.instant('manageMemberFields.fields.nativeName')),
      ],
      isAccountLevel: false,
      links: LINKS,
    };
  }

  @Input() set isAccountLevel(isAccountLevel: boolean) {
    this.model.isAccountLevel = isAccountLevel;
    this.model.links = isAccountLevel ? [...LINKS, PRIVACY_POLICY] : LINKS;
    this.formModel.updateValidators(PRIVACY_POLICY.name, isAccountLevel ? Validators.urlPattern : null);
  }

  /** Fields that the record lacks stay empty. */
  @Input() set data(info: ChurchInfoDto | null | undefined) {
    if (info) this.formModel.patchValue(info);
  }

  /** Leads to what is wrong as well. */
  isFormValid(): boolean {
    this.formElement().nativeElement.requestSubmit();
    return this.formModel.isValid;
  }

  getFormValue(): ChurchInfoDto {
    return this.formModel.value;
  }
}
