import { linkTarget } from './card-addresses';
import { VideoType } from './card-enums';
import { soundCloudPlayerIn, videoPlayerOf } from './media-addresses';

const { youTube, vimeo, link } = VideoType;

it.each([
  [youTube, 'AbCdEfGhIjk', 'frame https://www.youtube.com/embed/AbCdEfGhIjk'],
  [youTube, 'AbCdEfGhIjk&t=30s', 'frame https://www.youtube.com/embed/AbCdEfGhIjk'],
  [youTube, 'https://m.youtube.com/watch?app=1&v=AbCdEfGhIjk', 'frame https://www.youtube.com/embed/AbCdEfGhIjk'],
  [youTube, 'AbCdEfGhIjk&list=PL12-x', 'frame https://www.youtube.com/embed/AbCdEfGhIjk?list=PL12-x'],
  [youTube, 'https://www.youtube.com/playlist?list=PL12', 'frame https://www.youtube.com/embed/videoseries?list=PL12'],
  [youTube, '../../redirect?q=evil.example', null],
  [vimeo, '100000001', 'frame https://player.vimeo.com/video/100000001'],
  [vimeo, '100000001/a1b2c3', 'frame https://player.vimeo.com/video/100000001?h=a1b2c3'],
  [link, 'https://player.vimeo.com/video/100000001?h=a1b2c3', 'frame https://player.vimeo.com/video/100000001?h=a1b2c3'],
  [vimeo, 'https://evil.example/vimeo.com/1', null],
  [link, 'https://vimeo.com/100000001', 'frame https://player.vimeo.com/video/100000001'],
  [link, 'https://www.dailymotion.com/video/x7abc', 'frame https://www.dailymotion.com/embed/video/x7abc'],
  [link, 'javascript:alert(1)//vimeo.com/1', null],
  [link, 'https://vimeo.com@evil.example/1', 'file https://vimeo.com@evil.example/1#t=0.01'],
  [link, 'https://vimeo.com.evil.example/1', 'file https://vimeo.com.evil.example/1#t=0.01'],
  [link, 'https://church.example/sermon.webm', 'file https://church.example/sermon.webm#t=0.01'],
])('a video of the type %s given as %s plays as: %s', (type, text, expected) => {
  const player = videoPlayerOf(type, text);
  expect(player && `${player.kind} ${player.address}`).toBe(expected);
});

it.each([
  [
    '<iframe onload="alert(1)" src="https://w.soundcloud.com/player/?visual=true&url=1"></iframe>',
    'https://w.soundcloud.com/player/?visual=false&url=1&show_teaser=false&show_playcount=false&show_reposts=false',
  ],
  ['<iframe src="https://w.soundcloud.com.evil.example/player/"></iframe>', null],
  ['<iframe src="javascript:alert(1)"></iframe>', null],
  ['<p>Gone</p>', null],
])("of SoundCloud's answer %s the player is %s", (html, player) => {
  expect(soundCloudPlayerIn(html)).toBe(player);
});

it.each([
  [' https://church.example/a?b ', 'https://church.example/a?b'],
  ['church.example/live', 'https://church.example/live'],
  ['mailto:office@church.example', 'mailto:office@church.example'],
  ['tel:+12025550100', 'tel:+12025550100'],
  ['java\nscript:alert(1)', ''],
  ['data:text/html,hello', ''],
  ['   ', ''],
])('the link %j leads to %j', (text, target) => {
  expect(linkTarget(text)).toBe(target);
});
