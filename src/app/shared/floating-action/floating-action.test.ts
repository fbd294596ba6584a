import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { settle } from '@app/core/testing/data-layer';
import { FabBtnDirective } from './fab-btn.directive';
import { FabButtonComponent } from './fab-button.component';
import { FabChildDirective } from './fab-child.directive';

@Component({
  imports: [FabBtnDirective, FabButtonComponent, FabChildDirective],
  template: `
    <fab-button />
    @if (page === 'one') {
      <button id="add" fabBtn (click)="heard.push('add')">Add</button>
    }
    @if (page === 'many') {
      <button id="split" fabBtn [children]="[person, group]" (click)="heard.push('split')">Add</button>
      <button #person="fabChild" [fabChild]="{ name: 'Person' }" (click)="heard.push('person')">P</button>
      <button #group="fabChild" [fabChild]="{ name: 'Group', icon: 'users' }" (click)="heard.push('group')">G</button>
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
class Pages {
  page = '';
  heard: string[] = [];
}

it("presses a page's main button from the corner, or fans out what that offers", async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Pages);
  const buttons = () => [...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>('fab-button button')];
  const open = async (page: string) => {
    fixture.componentInstance.page = page;
    fixture.detectChanges();
    await settle(5);
    fixture.detectChanges();
  };
  const press = (index: number) => {
    buttons()[index].click();
    fixture.detectChanges();
  };
  const { heard } = fixture.componentInstance;

  await open('one');
  press(0);
  expect([heard, buttons().length]).toEqual([['add'], 1]);

  await open('many');
  press(0);
  expect(buttons().map((button) => button.textContent?.trim())).toEqual(['', 'Person', 'Group']);
  press(2);
  expect([heard, buttons().length]).toEqual([['add', 'group'], 1]);

  await open('');
  expect(buttons()).toEqual([]);
});
