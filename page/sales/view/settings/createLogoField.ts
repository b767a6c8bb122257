/*
 * Previews the business's logo and keeps a new choice or a removal as a pending change, which
 * read() hands over. A chosen file is scaled down if needed and encoded again as a PNG data URL,
 * together with its aspect ratio. show() drops what was pending.
 */
import type { BusinessProfile } from "../../../shell/settingsRecords";
import { control, el } from "../../../shell/view/dom";
import { showMessage } from "../../../shell/view/messageDialog";
import { showPicture } from "../formControls";

type Logo = Pick<BusinessProfile, "logo" | "logoAspect">;

/**
 * Limits in pixels. A picture of 2400 × 600 gets the scale min(1, 0.5, 0.67) = 0.5 and becomes
 * 1200 × 300; a smaller one is not enlarged.
 */
const largest = { width: 1200, height: 400 };

/** The business's logo in the settings dialog. A change is pending until the dialog is confirmed. */
export function createLogoField() {
  const fileInput = control<HTMLInputElement>("businessLogo");
  const preview = control<HTMLImageElement>("businessLogoPreview");
  let pendingBusinessLogo: Logo = {};

  function change(logo: Logo) {
    pendingBusinessLogo = logo;
    showPicture(preview, logo.logo);
  }

  return {
    show({ logo }: BusinessProfile) {
      pendingBusinessLogo = {};
      showPicture(preview, logo);
    },
    /** Empty when the logo stays as it is. */
    read: () => pendingBusinessLogo,
    // An empty text means removal, whereas a missing member means no change.
    remove: () => change({ logo: "", logoAspect: null }),
    async takeChosenFile() {
      const [file] = fileInput.files ?? [];
      if (!file) return;
      try {
        change(await scaledLogo(file));
      } catch (error) {
        console.error(error);
        showMessage("Logo nije učitan. Odaberi PNG, JPG ili WEBP sliku.");
      } finally {
        // Without this, choosing the same file again would fire no change event.
        fileInput.value = "";
      }
    },
  };
}

async function scaledLogo(file: File): Promise<Logo> {
  const image = await createImageBitmap(file);
  const scale = Math.min(1, largest.width / image.width, largest.height / image.height);
  // At least one pixel remains: 4 × 8000 has the scale 0.05, and its width of 0.2 would round to
  // 0.
  const canvas = el("canvas", {
    width: Math.max(1, Math.round(image.width * scale)),
    height: Math.max(1, Math.round(image.height * scale)),
  });
  canvas.getContext("2d")!.drawImage(image, 0, 0, canvas.width, canvas.height);
  image.close();
  return { logo: canvas.toDataURL("image/png"), logoAspect: canvas.width / canvas.height };
}
