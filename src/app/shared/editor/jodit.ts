import 'jodit/esm/plugins/clean-html/clean-html.js';
import 'jodit/esm/plugins/clipboard/clipboard.js';
import 'jodit/esm/plugins/drag-and-drop-element/drag-and-drop-element.js';
import 'jodit/esm/plugins/drag-and-drop/drag-and-drop.js';
import 'jodit/esm/plugins/focus/focus.js';
import 'jodit/esm/plugins/fullsize/fullsize.js';
import 'jodit/esm/plugins/image-properties/image-properties.js';
import 'jodit/esm/plugins/justify/justify.js';
import 'jodit/esm/plugins/key-arrow-outside/key-arrow-outside.js';
import 'jodit/esm/plugins/paste/paste.js';
import 'jodit/esm/plugins/resize-cells/resize-cells.js';
import 'jodit/esm/plugins/resizer/resizer.js';
import 'jodit/esm/plugins/select-cells/select-cells.js';
import 'jodit/esm/plugins/select/select.js';
import 'jodit/esm/plugins/source/source.js';
import 'jodit/esm/plugins/tab/tab.js';
import { Async } from 'jodit/esm/core/async/index.js';
import { Jodit } from 'jodit/esm/index.js';

const { debounce } = Async.prototype;

/**
 * The library keeps each delayed call for as long as the editor lives. With each change it hands the whole text to the toolbar,
 * so that a letter with pictures would fill the memory within minutes. Called like this, only the newest text is kept.
 */
Async.prototype.debounce = function (run, ...when) {
  let newest: unknown[] = [];
  const runLater = debounce.call(this, () => run(...newest), ...when);
  return (...values) => {
    newest = values;
    return runLater();
  };
};

export { Jodit };
