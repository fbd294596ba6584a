import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { LinkFieldComponent } from '@app/shared/qr-code/link-field.component';
import { formLink, getEmbedIframe } from './form-link';

/** A form's link and the code that embeds it in another site. */
@Component({
  selector: 'pn-form-share',
  imports: [LinkFieldComponent, TranslatePipe],
  template: `
    <pn-link-field
      shareable
      fileName="Form link"
      [label]="'forms.shareUrlMessage' | translate"
      [text]="link()"
      [shareTitle]="name()"
    />
    <pn-link-field shareable [label]="'common.embed' | translate" [text]="embedCode()" [shareTitle]="name()" />
  `,
  host: { class: 'd-grid gap-3' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FormShareComponent {
  readonly name = input.required<string>();
  readonly scrambledId = input.required<string>();

  private readonly globals = inject(Globals);
  protected readonly link = computed(() => formLink(this.globals.currentUserSettingsVm?.FullDomainName, this.scrambledId()));
  protected readonly embedCode = computed(() => getEmbedIframe(this.link()));
}
