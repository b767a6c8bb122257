import { isRecord } from "../page/shell/isRecord";
import type { SourceInvoice } from "./fiscal/invoiceAmounts";

/** Readers for what the page sends: it is unknown until read. */

export function readRecord(value: unknown): Record<string, unknown> {
  return isRecord(value) ? value : {};
}

export const readList = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

export function readText(value: unknown): string {
  return value === undefined || value === null ? "" : String(value);
}

/** `normalizeDraft` and `prepareMicroInvoice` check the members that are used. */
export const readInvoice = (request: unknown): SourceInvoice => readRecord(request);
