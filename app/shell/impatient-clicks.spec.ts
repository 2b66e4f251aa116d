import { TestBed } from '@angular/core/testing';
import { ImpatientClicks } from './impatient-clicks';

it('lets the second click of a double click reach neither a bin nor a button that has only just come', () => {
  TestBed.inject(ImpatientClicks);
  const clicked: string[] = [];
  const button = (name: string, icon = '') => {
    const element = Object.assign(document.createElement('button'), { innerHTML: `<span class="${icon}"></span>` });
    element.addEventListener('click', () => clicked.push(name));
    return document.body.appendChild(element);
  };
  const click = (element: Element, detail: number) => element.dispatchEvent(new MouseEvent('click', { detail, bubbles: true }));
  const [more, bin, save] = [button('more'), button('bin', 'custom-icon-delete'), button('save')];
  click(more, 1);
  click(more, 2);
  click(save, 3);
  click(bin, 1);
  click(bin, 2);
  click(save, 1);
  click(bin, 0);
  expect(clicked).toEqual(['more', 'more', 'bin', 'save', 'bin']);
});
