import { expect, test } from "vitest";
import { pictureSize } from "./pictureSize";

const be = "0000012d 000000cb"; // 301 and 203, the highest byte first
test.each([
  ["PNG", `89504e470d0a1a0a 0000000d 49484452 ${be}`],
  // A preview in front of the frame, which is no size of the picture, and bytes between the markers.
  ["JPEG", "ffd8 ffe10006 ffc00000 00 ffd0 ffff c20011 08 00cb 012d 03"],
  ["GIF", "474946383961 2d01 cb00"],
  ["BMP from the top", `424d ${"00".repeat(16)} 2d010000 35ffffff`],
  ["lossy WebP", "52494646be02000057454250 56503820d2000000 301100 9d012a 2d01 cb00"],
  ["lossless WebP", "52494646fe01000057454250 5650384c0f000000 2f 2c813200"],
  ["extended WebP", "52494646be02000057454250 565038580a000000 20000000 2c0100 ca0000"],
  [
    "AVIF in tiles",
    `00000010 6674797061766966 00000000 69737065 00000000 ${be} 69737065 00000000 00000040 00000040`,
  ],
])("reads the size of a picture: %s", (_format, header) => {
  const bytes = Buffer.from(header.replaceAll(" ", ""), "hex");
  expect(pictureSize(bytes)).toEqual([301, 203]);
  expect(pictureSize(bytes.subarray(0, 9))).toEqual([0, 0]);
});
