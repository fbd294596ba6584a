import { NgTemplateOutlet } from '@angular/common';
import {
  AfterViewInit,
  ChangeDetectionStrategy,
  ChangeDetectorRef,
  Component,
  ElementRef,
  inject,
  QueryList,
  ViewChild,
  ViewChildren,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { TranslatePipe } from '@ngx-translate/core';
import { PermissionDirective } from '@app/core/permissions/permission.directive';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { ProfileForm } from '../profile/profile-form';
import type { FamilyMemberItem } from '../records/member-model';
import { FamilyRelationComponent } from './family-relation.component';

/** A row whose role and place in the family are fixed. */
const FIXED = -1;

/** The family block's content. The form mounts it while the family is displayed; it finds the form by `inject(ProfileForm)`. */
@Component({
  selector: 'pn-member-family',
  imports: [
    ComboBoxComponent,
    FamilyRelationComponent,
    FormsModule,
    IconComponent,
    MatButton,
    MatFormFieldModule,
    MatIconButton,
    SELECT,
    NgTemplateOutlet,
    PermissionDirective,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './member-family.component.html',
  styleUrl: './member-family.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberFamilyComponent implements AfterViewInit {
  protected readonly form = inject(ProfileForm);
  protected readonly family = this.form.family;
  protected readonly relativeTypeList = inject(TranslateService).getFamilyRoleList();
  protected readonly isAllowDeleteMemberInFamily = !inject(Globals).loggedInMemberAccess;
  protected readonly fixed = FIXED;
  private readonly changeDetector = inject(ChangeDetectorRef);
  @ViewChild('existingFamilyView') private readonly picker?: ElementRef<HTMLElement>;
  @ViewChildren('relative') private readonly relatives!: QueryList<ElementRef<HTMLElement>>;

  protected get member() {
    return this.form.data.Model;
  }

  /** The family ends the form: whoever was added would stay below what is seen, and the role with them. */
  ngAfterViewInit(): void {
    let shown = this.relatives.length;
    this.relatives.changes.subscribe(() => {
      if (this.relatives.length > shown)
        this.relatives.last.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
      shown = this.relatives.length;
    });
  }

  protected canRemove({ MemberId, IsPending }: FamilyMemberItem): boolean {
    const isOther = MemberId !== FIXED && MemberId !== this.member.Id;
    return (this.isAllowDeleteMemberInFamily || !MemberId) && !this.member.IsPendingApproval && !IsPending && isOther;
  }

  protected allowToAddExistingMember(): void {
    this.family.showExistingFamliyMemberSection = true;
    // Within the press: later, an iPhone opens no keyboard.
    this.changeDetector.detectChanges();
    this.picker?.nativeElement.querySelector('input')?.focus();
    // Its label and buttons take their room a moment later.
    setTimeout(() => this.picker?.nativeElement.scrollIntoView({ behavior: 'smooth', block: 'nearest' }));
  }
}
