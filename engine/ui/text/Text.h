#pragma once
// A text on a canvas. Its sizes are right as soon as it is set, with or without a window.

#include "engine/ui/Graphic.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/TextLayout.h"

class Text : public Graphic, public LayoutSizes {
public:
    Text();

    virtual const std::string& GetText() const { return text; }
    virtual void SetText(const std::string& newText);

    Ptr<Font> GetFont() const { return settings.font; }  // none: nothing is drawn
    void SetFont(Ptr<Font> font);
    int FontSize() const { return static_cast<int>(settings.size); }
    void SetFontSize(int size);
    bool IsBold() const { return settings.bold; }
    void SetBold(bool bold);
    TextAnchor Anchor() const { return settings.anchor; }
    void SetAnchor(TextAnchor anchor);
    void SetLineSpacing(float spacing);
    bool Wraps() const { return settings.wraps; }
    void SetWraps(bool wrap);
    bool Truncates() const { return settings.truncates; }  // at the height of its rectangle
    void SetTruncates(bool truncate);
    void SetScrolls(bool scroll);  // a text that is too long can be moved, and shows what fits
    float Scrolled() const { return settings.scrolled; }
    void SetScrolled(float way);
    bool HasMarkup() const { return settings.markup; }
    void SetMarkup(bool markup);
    void SetBestFit(bool fit);
    void SetBestFitSizes(int min, int max);

    float PreferredWidth() const;   // on one line
    float PreferredHeight() const;  // at its present width
    float PreferredSize(int axis) const override { return axis ? PreferredHeight() : PreferredWidth(); }

    // Where each unit of the shown text stands.
    const TextLayout& GetLayout();
    TextSettings SettingsFor(Vector2 extents) const;

    Ptr<Texture> MainTexture() const override;
    void SetVerticesDirty() override;
    void SetLayoutDirty() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

protected:
    // Lays the text out anew and adds a quad for each of its units to the mesh.
    void AddLetters(MeshBuilder& mesh, const TextSettings& shownSettings);
    bool SnapsToPixels() const override { return true; }
    void SetPictures(std::vector<int> units);  // the units of the next text at which a <quad> is a picture

private:
    template <class T>
    void Change(T& setting, T value);

    std::string text;
    TextSettings settings;
    TextLayout layout;
    bool isLaidOut = false;
    mutable float preferredWidth = -1, preferredHeight = -1;  // below 0: to be measured
    mutable float measuredAtWidth = -1;                       // for which preferredHeight holds
};
