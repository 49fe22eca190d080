/*
 * Sets materials, colours and sizes of graphics through free functions. The grey switches choose
 * between a material built here and one loaded from a bundle, both kept in a Slot for later calls.
 * The size functions all end in Expand, which scales by one side of the box and lets the other
 * follow.
 */
#include "ui/effects/ImageExtension.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "engine/core/Slot.h"
#include "foundation/basic/logging/QNLogger.h"

namespace {

enum class FittedSide { MostExceeded, Width, Height };

void Expand(Ptr<Image> image, Vector2 box, FittedSide side, Vector2 border = {}) {
    Ptr<Sprite> sprite = image ? image->ShownSprite() : nullptr;
    if (!sprite) return;
    const Vector2 size = sprite->Size();
    // The excess is a difference in units, not a ratio, and a tie goes to the height. A 300 by 200
    // picture in a 100 by 100 box exceeds it by 200 and 100, so the width decides and the size
    // becomes 100 by 66.7. A smaller picture grows: 50 by 80 becomes 62.5 by 100.
    const bool exceedsWidthMore = size.x - box.x > size.y - box.y;
    const bool byWidth = side == FittedSide::Width || (side == FittedSide::MostExceeded && exceedsWidthMore);
    const float factor = byWidth ? box.x / size.x : box.y / size.y;
    // The border comes off after scaling, so it is in the node's units: 100 by 50 with a border of
    // 10 and 10 gives 90 by 40.
    image->GetNode()->SetSize(size * factor - border);
}

}  // namespace

namespace ImageExtension {

// ---- grey ----

Ptr<Material> UIGrayMatV2() {
    static Slot<Ref<Material>> grey;
    if (!*grey) {
        *grey = Make<Material>();
        (*grey)->SetName("UIGrayV2");
        (*grey)->SetFloat("_IsGray", 1);
    }
    return *grey;
}

Ptr<Material> ImageGrayMaterial() {
    struct Loaded {
        // Initialised before the constructor's body runs, which can therefore check the result.
        // The handle stays in the Slot because it owns the loaded asset.
        DisposableAsset<Material> handle = AssetBundleLoader::LoadAssetAsDisposable<Material>(
            EnumLoaderType::Ui, GetAssetBundleResPath("uicommon"), "UI_Gray");
        Loaded() {
            if (!handle.LoomEngineAsset())
                QNLogger::LogError("The material that makes things grey is missing: {0}, {1}",
                                   GetAssetBundleResPath("uicommon").ToString(), "UI_Gray");
        }
    };
    static Slot<Loaded> loaded;
    return loaded->handle.LoomEngineAsset();
}

AssetBundleLocator GetAssetBundleResPath(const std::string& directory) {
    return AssetBundleLocator::Create(directory + "/res.assetbundle");
}

void SetGrayForUI(Ptr<Graphic> graphic, bool gray) {
    // The graphic's earlier material isn't remembered: turning the grey off sets none.
    if (graphic) graphic->SetMaterial(gray ? UIGrayMatV2() : nullptr);
}
void SetGrayForUI(Ptr<Node> go, bool gray) { SetGrayForUI(go ? go->Get<Graphic>() : nullptr, gray); }

// The node must exist here, unlike in SetGrayForUI.
void SetGrayForChildren(Ptr<Node> go, bool gray) {
    for (const Ref<Graphic>& graphic : go->GetAllBelow<Graphic>())
        graphic->SetMaterial(gray ? ImageGrayMaterial() : nullptr);
}

// ---- colours ----

void SetAlpha(Ptr<Graphic> graphic, float alpha) {
    graphic->SetColor(graphic->GetColor().WithAlpha(std::clamp(alpha, 0.0f, 1.0f)));
}
void SetGameColor(Ptr<Image> image, GameStandardColor color) { image->SetColor(ColorExtension::getColor(color)); }
void SetGameColor(Ptr<Node> imageGO, GameStandardColor color) {
    if (Ptr<Image> image = imageGO->Get<Image>()) SetGameColor(image, color);
}
Color ColorFromRGB(int32_t RGB) { return ColorExtension::RGBToColor(RGB); }
// With the default step of about 0.0039, going from 0.5 to 0.502 is no change.
bool IsAlphaChanged(float oldAlpha, float newAlpha, float minStep) { return std::fabs(oldAlpha - newAlpha) > minStep; }

// ---- sizes ----

void ExpandWidth(Ptr<Image> image, float width) { Expand(image, {width, 0}, FittedSide::Width); }
void ExpandHeight(Ptr<Image> image, float height) { Expand(image, {0, height}, FittedSide::Height); }
void ExpandSize(Ptr<Image> image, Vector2 size) { Expand(image, size, FittedSide::MostExceeded); }
// The reference's size is read once, so a later change of it needs another call.
void ExpandSizeTo(Ptr<Image> image, Ptr<Node> reference, Vector2 border) {
    Expand(image, reference->Size(), FittedSide::MostExceeded, border);
}
void ExpandSizeToWidth(Ptr<Image> image, Ptr<Node> reference, Vector2 border) {
    Expand(image, reference->Size(), FittedSide::Width, border);
}
void ExpandSizeToHeight(Ptr<Image> image, Ptr<Node> reference, Vector2 border) {
    Expand(image, reference->Size(), FittedSide::Height, border);
}

}  // namespace ImageExtension
