#pragma once
// The label for texts in the game's markup (ui/richtext/UIRichTextParser.h): with colours, pictures in the line, links
// that can be clicked, and the emoji of players. Its node has no children but those that it makes itself.

#include "engine/ui/Events.h"
#include "engine/ui/text/Text.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/UIRichTextParser.h"

class UIRichText : public Text, public TakesClick {
public:
    static bool& EmojiEnabled();  // set by the debug tools; nothing reads it

    // Gets the name of the clicked link. Links of the markup have no names: they are "0", "1" ... in their order.
    Callback<std::string> OnLinkClick;

    void SetText(const std::string& markup) override;  // GetText returns the shown text
    void ParseRichText();                              // makes the pictures anew

    // Converts positions in the markup to positions in the shown text, and back.
    int ShownPlace(int place) const;
    int MarkupPlace(int shownPlace) const;

    void OnGrown() override;
    void OnWake() override;
    void OnDestroy() override;
    void OnUpdate() override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void OnPointerClick(PointerEvent* event) override;
    void ListFields(Fields& f) override;

private:
    struct EmojiInfo {
        Ref<AdvancedImage> Image;
        bool isShow = false;  // its place is in the mesh
    };
    struct LinkInfo {
        std::string name;
        Color color;
        std::vector<Rect> LinkLineInfos;  // one for each line that it stands in
    };

    std::string OnReplaceEmoji(const std::string& emoji) const;
    void Clear();
    void CreateImages();
    void PlaceEmoji(const MeshBuilder& mesh);
    void PlaceLinks(const MeshBuilder& mesh);
    std::vector<Rect> FindLines(const MeshBuilder& mesh, const UIRichTextLinkInfo& link);
    void Underline(const Rect& area, Color color);
    Ref<AdvancedImage> TakeImage(Ptr<Sprite> sprite, Vector2 size);

    std::string mSource;  // the markup
    UIRichTextParsed mParsed;
    PlaceMap mEmojiPlaces;
    std::vector<EmojiInfo> mEmojiInfos;
    std::vector<LinkInfo> mLinkInfos;
    RefList<AdvancedImage> mLinkImages;  // the bars under them
    bool mNeedsUpdate = false;           // the pictures and bars, to new places
};
