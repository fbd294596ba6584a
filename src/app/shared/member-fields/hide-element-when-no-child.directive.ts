/*
 * Hides its element when none of the member fields inside, at any depth, is shown, unless the
 * extra-controls input is true. The fields are counted once, after the content is initialised.
 */
import { AfterContentInit, ContentChildren, Directive, ElementRef, inject, Input, isDevMode, QueryList } from '@angular/core';
import { MemberFieldDirective } from './member-field.directive';

/** A group of fields disappears with the last of them. */
@Directive({ selector: '[hideElementWhenNoChild]' })
export class HideElementWhenNoChildDirective implements AfterContentInit {
  isHidden = false;
  @ContentChildren(MemberFieldDirective, { descendants: true }) private readonly fields!: QueryList<MemberFieldDirective>;
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private isExtraVisible = false;

  /** The group holds something besides member fields. */
  @Input() set hasExtraControlsVisible(isVisible: boolean | undefined) {
    this.isExtraVisible = !!isVisible;
    // A later true value brings back a group that was already hidden.
    if (isVisible) this.hide(false);
  }

  ngAfterContentInit(): void {
    if (isDevMode() && !this.fields.length) console.error('hideElementWhenNoChild: no member-field inside', this.element);
    // The fields' ngOnInit has run by now, so isShown holds their final answer.
    this.hide(!this.isExtraVisible && !this.fields.some(({ isShown }) => isShown));
  }

  private hide(isHidden: boolean): void {
    this.isHidden = isHidden;
    this.element.style.display = isHidden ? 'none' : '';
  }
}
