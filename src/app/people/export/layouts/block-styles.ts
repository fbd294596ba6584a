/** Three blocks to a row, each with its text under a picture of 150 pixels: labels, name tags and the directory. */
export const BLOCK_STYLES = `
  .block-form {
    display: inline-block;
    box-sizing: border-box;
    width: calc(100% / 3);
    padding-inline: calc((100% / 3 - 150px) / 2) 8px;
    font-family: Arial, sans-serif;
    vertical-align: top;
  }
  .img, .hide-avatar { display: block; box-sizing: border-box; width: 150px; height: 150px; margin-bottom: 8px; }
  .img { padding: 2px; border: 1px solid grey; object-fit: cover; }
  .text-form { overflow: hidden; font-size: 15px; overflow-wrap: anywhere; }
  .text-form > :first-child { font-weight: bold; }
`;
