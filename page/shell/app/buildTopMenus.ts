/*
 * Builds the top menu bar from a nested table of entries. An entry becomes a button or, if it has
 * entries of its own, a submenu built by the same function. The buttons carry an id or data
 * attributes by which other code can recognise them; no action is bound here. The only behaviour
 * added is that a group is dismissed after a choice.
 */
import { el } from "../view/dom";

/**
 * An entry with its own entries becomes a heading, and its id and data are then ignored.
 */
interface MenuEntry {
  label: string;
  id?: string;
  data?: Record<string, string>;
  entries?: readonly MenuEntry[];
}

/**
 * Gives each supplier the same three actions. The buttons differ only in their data: an import
 * under the kind "okovi" carries data-db-kind="okovi" and data-db-action="import", beside the
 * supplier's label.
 */
const supplierMenu = (label: string, kind: string, suppliers: readonly string[]): MenuEntry => ({
  label,
  entries: suppliers.map((supplier) => ({
    label: supplier,
    entries: [
      ["Baza", "base"],
      ["Uvoz", "import"],
      ["Izvoz", "export"],
    ].map(([text, action]) => ({
      label: text!,
      data: { dbKind: kind, dbSupplier: supplier, dbAction: action! },
    })),
  })),
});

/**
 * The ids offers, invoices, invoiceOffice and annualAccounting equal the names of operations that
 * startSales() returns, so a rename must cover both.
 */
const menus: readonly MenuEntry[] = [
  {
    label: "PROJEKT",
    entries: [
      { label: "Novi", id: "newProject" },
      { label: "Otvori / Uvoz", id: "importProject" },
      { label: "Spremi / Izvoz", id: "exportProject" },
    ],
  },
  {
    label: "MATERIJALI",
    entries: [
      supplierMenu("IVERALI", "iverali", ["Elgrad", "Conty", "Iverpan"]),
      supplierMenu("OKOVI", "okovi", ["Blum", "FDS", "Eurolam", "Ostali"]),
    ],
  },
  {
    label: "OPTIMIZACIJA",
    entries: [
      { label: "VT optimizator", id: "openOptimizer" },
      { label: "Krojna lista · PW", id: "exportExcel" },
      { label: "Krojna lista · EXCEL", id: "exportCutListPlain" },
    ],
  },
  {
    label: "PROIZVODNJA",
    entries: [
      { label: "Radni nalog", id: "workOrder" },
      { label: "Popis okova", id: "exportTxt" },
      { label: "Tehnički nacrt", id: "technicalDrawing" },
    ],
  },
  {
    label: "DOKUMENTI",
    entries: [
      { label: "Troškovnik", id: "openCosting" },
      { label: "Ponuda", id: "offers" },
      { label: "Račun", id: "invoices" },
      { label: "Evidencija računa", id: "invoiceOffice" },
      { label: "KPR i PO-SD", id: "annualAccounting" },
    ],
  },
  {
    label: "POSTAVKE",
    entries: [
      { label: "Program i podaci obrta", id: "settings" },
      { label: "Kupci", data: { settingsSection: "customers" } },
      { label: "Dobavljači", data: { settingsSection: "suppliers" } },
    ],
  },
  {
    label: "POMOĆ",
    entries: [
      { label: "O programu", data: { menuHelp: "info" } },
      { label: "Podrška", data: { menuHelp: "support" } },
    ],
  },
];

export function buildTopMenus(bar: HTMLElement): void {
  for (const menu of menus) {
    const group = el(
      "div",
      { className: "nav-group" },
      el("button", { type: "button", className: "nav-root" }, menu.label),
      el("div", { className: "nav-menu" }, ...menu.entries!.map(menuEntry)),
    );
    // A chosen entry closes the menu until the pointer leaves, or pointer or keyboard come back.
    group.querySelector(".nav-menu")!.addEventListener("click", (event) => {
      // A click can land on a submenu heading, which is a div. No button is found then, and the
      // menu stays open.
      const button = (event.target as Element).closest("button");
      if (!button) return;
      group.classList.add("nav-dismissed");
      // Takes the focus off the entry, so that coming back by keyboard fires focusin and lifts the
      // dismissal.
      button.blur();
    });
    for (const name of ["pointerleave", "pointerenter", "focusin"]) {
      group.addEventListener(name, () => group.classList.remove("nav-dismissed"));
    }
    bar.append(group);
  }
}

function menuEntry({ label, id, data, entries }: MenuEntry): HTMLElement {
  // The id is passed only if there is one, so data-only buttons get none.
  if (!entries) return el("button", { type: "button", ...(id && { id }), dataset: data }, label);
  // A div takes no keyboard focus by itself; the tabIndex makes the heading reachable with Tab.
  return el(
    "div",
    { className: "nav-subgroup", tabIndex: 0 },
    label + " ›",
    el("div", { className: "nav-submenu" }, ...entries.map(menuEntry)),
  );
}
