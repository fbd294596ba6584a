/*
 * Links a main button to two child actions. The template references person and group point to the
 * fabChild directives, and the main button receives them as its children, in that order. Each
 * child's own click handler sets the text shown on top.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { FabBtnDirective } from '../../floating-action/fab-btn.directive';
import { FabButtonComponent } from '../../floating-action/fab-button.component';
import { FabChildDirective } from '../../floating-action/fab-child.directive';

/** A page's main button, which floats in the corner of a phone. */
@Component({
  imports: [FabBtnDirective, FabButtonComponent, FabChildDirective, MatButton],
  template: `
    <p>Pressed: {{ pressed }}</p>
    <button matButton="filled" fab-button fabBtn [children]="[person, group]">Add</button>
    <button matButton #person="fabChild" [fabChild]="{ name: 'Add Person', icon: 'user-plus' }" (click)="pressed = 'person'">
      Person
    </button>
    <button matButton #group="fabChild" [fabChild]="{ name: 'Add Group', icon: 'users' }" (click)="pressed = 'group'">
      Group
    </button>
    <fab-button class="position-fixed bottom-0 end-0 m-3" />
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FloatingActionGallery {
  /**
   * Empty until a child is clicked; the main button has no click handler here.
   */
  pressed = '';
}
