/*
 * Adapts the general part form to blind corner cabinets, where the depth of the filler front is
 * also the item's cornerFillerFrontWidth. Other parts get the general form unchanged. For the
 * filler, apply first stores the override and then copies its depth to the item, while reset puts
 * the earlier width back before clearing the override.
 */
import { fillerFollowsWidth } from "../../elements/families/corner/blindCornerFronts";
import { dropPartOverrideKeys } from "../../elements/parts/partOverrideRecords";
import { elementPartTags } from "../../elements/parts/partTagging";
import { formatNumber } from "../../shell/numbers";
import { isBlindCorner } from "../../workspace/sideSnapPoints";
import { overrideParts } from "./overrideParts";
import type { PartField, PartSource } from "./partSource";

const fillerKey = "corner-filler-front";
const defaultLength = 100;
const leastLength = 18;

/**
 * Keyed by field id and spread over the general fields, so only the properties given here are
 * replaced.
 */
const fillerFields: Readonly<Record<string, Partial<PartField>>> = {
  partD: { label: "Dužina L blende" },
  partAnchorZ: { text: "max", options: { max: "Glavni spoj uz element ostaje" } },
  partZ: { label: "Prati L spoj", text: formatNumber(0), disabled: true },
};

/** The depth of a blind corner's filler front is stored on the item, so that the whole L follows it. */
export const blindCornerParts: PartSource = {
  ...overrideParts,
  serves: isBlindCorner,
  form(edited, partKey) {
    const { item, context } = edited;
    const form = overrideParts.form(edited, partKey);
    if (!form || partKey !== fillerKey || item.type !== "cabinet") return form;
    const releaseFiller = () =>
      dropPartOverrideKeys(item, elementPartTags(item, context), fillerFollowsWidth);
    return {
      ...form,
      rows: form.rows.map((row) => row.map((field) => ({ ...field, ...fillerFields[field.id] }))),
      apply(texts) {
        // Must run first: it throws on bad input before the item changes, and it stores the depth
        // read below.
        const message = form.apply(texts);
        const length = item.partOverrides?.[fillerKey].d ?? defaultLength;
        // Filled on the first edit only. From 120, edits to 150 and then 200 still reset to 120.
        item.cornerFillerFxOriginalWidth ??= item.cornerFillerFrontWidth ?? defaultLength;
        // A depth of 10 is stored as 18.
        item.cornerFillerFrontWidth = Math.max(leastLength, length);
        releaseFiller();
        return message;
      },
      reset() {
        // Without an edit here, the width is the one typed into the element's form, and it stays.
        item.cornerFillerFrontWidth =
          item.cornerFillerFxOriginalWidth ?? item.cornerFillerFrontWidth ?? defaultLength;
        // Once forgotten, the next edit records its own starting width.
        delete item.cornerFillerFxOriginalWidth;
        releaseFiller();
        form.reset();
      },
    };
  },
};
