/*
 * Keeps a text's settings and turns them into sizes and a mesh, leaving the work on letters to
 * TextLayout. Setters go through Change, which marks the mesh and the sizes as outdated. Preferred
 * sizes are then measured when next asked for, and the layout is made anew by GetLayout or when
 * the mesh is filled, whichever comes first.
 */
#include "engine/ui/text/Text.h"

#include "engine/ui/Canvas.h"

Text::Text() { settings.font = Font::Default(); }

// ---- settings ----

template <class T>
void Text::Change(T& setting, T value) {
    // An equal value costs nothing: the layout, the measured sizes and the mesh all stay valid.
    if (setting == value) return;
    setting = std::move(value);
    SetVerticesDirty();
    SetLayoutDirty();
}

void Text::SetText(const std::string& newText) { Change(text, newText); }
void Text::SetPictures(std::vector<int> units) { Change(settings.pictures, std::move(units)); }
void Text::SetFont(Ptr<Font> font) { Change(settings.font, Ref<Font>(font)); }
void Text::SetFontSize(int size) { Change(settings.size, static_cast<float>(size)); }
void Text::SetBold(bool bold) { Change(settings.bold, bold); }
void Text::SetAnchor(TextAnchor anchor) { Change(settings.anchor, anchor); }
void Text::SetLineSpacing(float spacing) { Change(settings.lineSpacing, spacing); }
void Text::SetWraps(bool wrap) { Change(settings.wraps, wrap); }
void Text::SetTruncates(bool truncate) { Change(settings.truncates, truncate); }
void Text::SetScrolls(bool scroll) { Change(settings.scrolls, scroll); }
void Text::SetScrolled(float way) { Change(settings.scrolled, way); }
void Text::SetMarkup(bool markup) { Change(settings.markup, markup); }
void Text::SetBestFit(bool fit) { Change(settings.bestFit, fit); }

void Text::SetBestFitSizes(int min, int max) {
    Change(settings.minSize, static_cast<float>(min));
    Change(settings.maxSize, static_cast<float>(max));
}

void Text::ListFields(Fields& f) {
    Graphic::ListFields(f);
    f("text", text)("font", settings.font)("fontSize", settings.size)("bold", settings.bold)("anchor", settings.anchor);
    f("lineSpacing", settings.lineSpacing)("wraps", settings.wraps)("truncates", settings.truncates);
    f("markup", settings.markup)("bestFit", settings.bestFit)("minSize", settings.minSize)("maxSize", settings.maxSize);
}

// ---- sizes ----

TextSettings Text::SettingsFor(Vector2 extents) const {
    // The stored settings lack what belongs to the node and the canvas, so these are read at each
    // call. Without a canvas, pixelScale stays as stored.
    TextSettings complete = settings;
    complete.color = GetColor();
    complete.extents = extents;
    complete.pivot = GetNode()->Pivot();
    if (Ptr<Canvas> canvas = GetCanvas()) complete.pixelScale = canvas->PixelScale();
    return complete;
}

float Text::PreferredWidth() const {
    if (preferredWidth >= 0) return preferredWidth;
    // Extents of zero mean no limit, so only line breaks in the text begin new rows and the widest
    // row counts.
    TextSettings adjusted = SettingsFor({});
    adjusted.wraps = adjusted.bestFit = false;  // with no limit, the best fit would be the largest size
    TextLayout measured;
    measured.Populate(GetText(), adjusted);
    return preferredWidth = measured.Size().x;
}

float Text::PreferredHeight() const {
    float width = GetNode()->Size().x;
    // The height depends on where rows break, so it holds only for the width it was measured at.
    // Three rows 20 high with a line spacing of 1.5 give 30 + 30 + 20 = 80.
    if (preferredHeight >= 0 && measuredAtWidth == width) return preferredHeight;
    measuredAtWidth = width;
    TextSettings adjusted = SettingsFor({width, 0});
    adjusted.bestFit = false;
    TextLayout measured;
    measured.Populate(GetText(), adjusted);
    return preferredHeight = measured.Size().y;
}

const TextLayout& Text::GetLayout() {
    // Reuses the layout until SetVerticesDirty clears the flag, also one that AddLetters made with
    // settings of its caller.
    if (!isLaidOut) layout.Populate(GetText(), SettingsFor(GetNode()->Size()));
    isLaidOut = true;
    return layout;
}

// ---- mesh ----

Ptr<Texture> Text::MainTexture() const { return Font::GlyphTexture(); }

void Text::SetVerticesDirty() {
    isLaidOut = false;
    Graphic::SetVerticesDirty();
}

void Text::SetLayoutDirty() {
    preferredWidth = preferredHeight = -1;
    Graphic::SetLayoutDirty();
}

void Text::OnPopulateMesh(MeshBuilder& mesh) {
    // The check is needed because Populate would replace a missing font with the default one and
    // letters would appear.
    if (settings.font) AddLetters(mesh, SettingsFor(GetNode()->Size()));
}

void Text::AddLetters(MeshBuilder& mesh, const TextSettings& shownSettings) {
    // Laid out even if isLaidOut is set, since the given settings may differ from those used
    // before.
    layout.Populate(GetText(), shownSettings);
    isLaidOut = true;
    std::vector<UiVertex> vertices = layout.Vertices();
    // The last quad is the text's end.
    for (size_t i = 0; i + 8 <= vertices.size(); i += 4) mesh.AddQuad(&vertices[i]);
}
