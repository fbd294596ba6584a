import { Directive, ElementRef, EventEmitter, inject, Input, OnInit } from '@angular/core';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { MemberFieldHostDirective } from './member-field-host.directive';

/** Applies the church's rights to one field of a person: hidden when it may not be read, greyed when it may not be changed. */
@Directive({ selector: '[member-field]' })
export class MemberFieldDirective implements OnInit {
  @Input('member-field') field = '';
  isShown = true;
  /** Stays unset while the form only shows data. */
  isViewOnly?: boolean;
  readonly stateChanges = new EventEmitter<boolean>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly host = inject(MemberFieldHostDirective, { optional: true });
  private readonly rights = inject(MemberSecurityService);

  ngOnInit(): void {
    const isAdding = !!this.host?.isAddMode;
    const isChangeable = this.rights.canAddOrEditField(this.field, isAdding);
    this.isShown = this.rights.isMemberFieldEnabled(this.field) && (isChangeable || !isAdding);
    if (!this.isShown) this.element.style.display = 'none';
    else if (!this.host?.isViewMode) this.apply(!isChangeable);
  }

  private apply(isViewOnly: boolean): void {
    this.isViewOnly = isViewOnly;
    this.element.classList.toggle('disabled-form', isViewOnly);
    this.stateChanges.emit(isViewOnly);
  }
}
