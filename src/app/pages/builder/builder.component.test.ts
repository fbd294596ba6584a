import { Injectable } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ControlType } from '@app/core/enums/enums';
import { playServer } from '@app/core/testing/data-layer';
import { provideTexts } from '@app/core/translate/translation.module';
import { BuilderComponent } from './builder.component';
import { BuilderService } from './builder.service';
import type { BuilderControl, BuilderSection, PaletteItem } from './builder-records';

@Injectable()
class Hooks extends BuilderService {
  override additionalControlsMap(names: string[]): PaletteItem[] {
    return names.map((alias) => ({ ControlType: ControlType.Email, alias, isForOneUse: true }));
  }

  override isControlsAreTheSame(control: BuilderControl, item: PaletteItem): boolean {
    return control.alias === item.alias;
  }
}

it("a second tab that is given from the start offers the host's items, each until it is placed", async () => {
  playServer(provideTexts(), { provide: BuilderService, useClass: Hooks });
  const fixture = TestBed.createComponent<BuilderComponent<BuilderSection>>(BuilderComponent);
  const inputs = { additionalControls: ['Email'], fields: [], colsNumber: 1, supportSections: false, confirmWhenDelete: false };
  for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
  fixture.autoDetectChanges();
  const element: HTMLElement = fixture.nativeElement;
  const find = (selector: string) =>
    vi.waitFor(() => element.querySelector<HTMLButtonElement>(selector) ?? expect.unreachable(`No ${selector}`));

  (await find('[role=tab]:nth-child(2)')).click();
  const item = await find('.item:only-child');
  item.click();
  const remove = await find('pn-com .kind + button');
  expect(fixture.componentInstance.value).toMatchObject([{ Column: 1, controls: [{ alias: 'Email', order: 0 }] }]);
  expect(item.disabled).toBe(true);
  remove.click();
  await vi.waitFor(() => expect(item.disabled).toBe(false));
});
