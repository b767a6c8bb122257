import {
  DataTexture,
  EquirectangularReflectionMapping,
  FloatType,
  PMREMGenerator,
  RGBAFormat,
  type Scene,
  type Texture,
  Vector3,
  type WebGLRenderer,
} from "three";

const width = 64;
const height = 32;
/** Towards the room's open side. */
const openSide = new Vector3(0.62, 0.34, -0.71).normalize();

function daylightPicture(): DataTexture {
  const pixels = new Float32Array(width * height * 4);
  const direction = new Vector3();
  for (let row = 0; row < height; row++) {
    const latitude = ((row + 0.5) / height - 0.5) * Math.PI;
    for (let column = 0; column < width; column++) {
      const longitude = ((column + 0.5) / width - 0.5) * 2 * Math.PI;
      direction.set(
        Math.cos(latitude) * Math.cos(longitude),
        Math.sin(latitude),
        Math.cos(latitude) * Math.sin(longitude),
      );
      const light =
        0.42 + 0.25 * Math.max(0, direction.y) + Math.max(0, direction.dot(openSide)) ** 2;
      pixels.set([light, light, light, 1], (row * width + column) * 4);
    }
  }
  const picture = new DataTexture(pixels, width, height, RGBAFormat, FloatType);
  picture.mapping = EquirectangularReflectionMapping;
  picture.needsUpdate = true;
  return picture;
}

/**
 * Soft daylight from the open side: white fronts look white and metal is not black. An environment
 * map belongs to one renderer, so each renderer needs its own call.
 */
export function lightByDay(scene: Scene, renderer: WebGLRenderer): Texture {
  const generator = new PMREMGenerator(renderer);
  const picture = daylightPicture();
  scene.environment = generator.fromEquirectangular(picture).texture;
  scene.environmentIntensity = 0.62;
  picture.dispose();
  generator.dispose();
  return scene.environment;
}
