import { sanitizeHtml } from './sanitize-html';

describe('sanitizeHtml', () => {
  it.each([
    '<table style="width: 100%;"><tbody><tr><td style="text-align: center;">Choir</td></tr></tbody></table>',
    '<img src="/api/files/a.jpg" source_id="7" loading="lazy" data-kind="cover" alt="">',
    '<img src="data:image/png;base64,iVBORw0KGgo=">',
    '<a href="https://example.org" target="_blank">Our page</a>',
    '<iframe src="https://www.youtube.com/embed/x" width="300" allowfullscreen=""></iframe>',
    '<iframe src="//player.vimeo.com/video/1"></iframe>',
  ])('keeps %s', (html) => expect(sanitizeHtml(html)).toBe(html));

  it.each([
    ['<p onclick="run()">Hello<script>run()</script></p>', '<p>Hello</p>'],
    ['<style>body { display: none }</style><p>Hello<style>* { color: red }</style></p>', '<p>Hello</p>'],
    ['<link rel="stylesheet" href="https://example.org/a.css"><p>Hello</p>', '<p>Hello</p>'],
    ['<form action="https://example.org"><input type="password"><p>Hello</p></form>', '<p>Hello</p>'],
    ['<img src="x" onerror="run()">', '<img src="x">'],
    ['<a href="javascript:run()">Link</a>', '<a>Link</a>'],
    ['<iframe src="https://www.youtube.com.example.org/embed/x"></iframe>', ''],
    ['<iframe srcdoc="<script>run()</script>"></iframe>', ''],
  ])('makes %s harmless', (html, expected) => expect(sanitizeHtml(html)).toBe(expected));
});
