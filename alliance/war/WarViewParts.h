#pragma once
// What the sources of this folder's views share. No header includes it.

#include "alliance/views/AllianceViewParts.h"
#include "app/specs/SmallSpecs.h"
#include "ui/display/ModelImage.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

namespace Alliances {

inline AllianceTerritoryDataProvider& Territory() { return System().TerritoryDataProvider; }
inline std::string DurationText(int64_t seconds) {
    return TimeSpec::SecondsToTimeString(static_cast<int32_t>(std::max<int64_t>(seconds, 0)));
}
inline ModelImage::Model ModelOf(const TileAsset& asset) {
    return asset ? ModelImage::Model{asset->Locator, asset->AssetName} : ModelImage::Model{};
}

}  // namespace Alliances

// The heading of a section that can be folded.
class AllianceUnfoldingTitle : public UIItem {
public:
    void Binding(const std::string& title, bool isOpen, Callback<> onPressed) {
        mTitle->SetText(title);
        Alliances::TurnArrow(mArrow, isOpen);
        mOnPressed = std::move(onPressed);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { mOnPressed(); })("Title", mTitle)("Arrow", mArrow);
    }

    Callback<> mOnPressed;
    Ref<StyledText> mTitle;
    Ref<Node> mArrow;
};

// What the section is for, first under its heading while it is unfolded.
class AllianceUnfoldedTip : public UIItem {
public:
    void Binding(const std::string& tip) { mText->SetText(tip); }

private:
    void OnBind(Binder& node) override { node("Text", mText); }

    Ref<StyledText> mText;
};
