import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { WINDOW } from '@app/core/settings/window';
import { TranslateService } from '@app/core/translate/translate.service';
import { ClickStopPropagationDirective } from './click-stop-propagation.directive';
import { EnglishNumberDirective } from './english-number.directive';
import { HelpIconDirective, InternalIdHelpDirective } from './help.directives';

@Component({
  imports: [
    ClickStopPropagationDirective,
    EnglishNumberDirective,
    HelpIconDirective,
    InternalIdHelpDirective,
    ReactiveFormsModule,
  ],
  template: `
    <form [formGroup]="form">
      <ng-container formGroupName="contact"><input formControlName="phone" pnEnglishNumber /></ng-container>
    </form>
    <div tabindex="0" (click)="heard.push('row')" (keyup)="heard.push('row')">
      <button click-stop-propagation (click)="heard.push('button')">Delete</button>
    </div>
    <i data-internalid="Core.SMS"></i>
    <i data-internalid="{{ code }}"></i>
    <b data-helpIcon="help.fixed"></b>
    <b data-helpIcon="{{ code }}"></b>
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Page {
  readonly form = new FormGroup({ contact: new FormGroup({ phone: new FormControl<string | null>('') }) });
  readonly heard: string[] = [];
  readonly code = 'bound';
}

describe('small directives', () => {
  const help: string[] = [];
  const show = () => {
    const globals = {
      loadHelpModalByCode: (code: string, language: string) => help.push(`${code} ${language}`),
      loadHelpModalByKey: (key: string) => help.push(key),
    };
    TestBed.configureTestingModule({
      providers: [
        { provide: WINDOW, useValue: globals },
        { provide: TranslateService, useValue: { getCurrentLanguage: () => 'ar' } },
      ],
    });
    const fixture = TestBed.createComponent(Page);
    fixture.detectChanges();
    return {
      page: fixture.componentInstance,
      all: (selector: string) => [...fixture.nativeElement.querySelectorAll(selector)] as HTMLElement[],
    };
  };

  it('turns Arabic-Indic digits into Latin ones and leaves the rest alone', () => {
    const { page, all } = show();
    const [input] = all('input') as HTMLInputElement[];
    input.value = '\u0661\u0662\u0663 a4';
    input.dispatchEvent(new Event('input'));
    expect([page.form.value, input.value]).toEqual([{ contact: { phone: '123 a4' } }, '123 a4']);
  });

  it('keeps a click from the row around the button', () => {
    const { page, all } = show();
    all('button')[0].click();
    expect(page.heard).toEqual(['button']);
  });

  it('opens the help that the element names', () => {
    const { all } = show();
    all('i, b').forEach((element) => element.click());
    expect(help).toEqual(['Core.SMS ar', 'bound ar', 'help.fixed', 'bound']);
  });
});
