#include "ui/controls/UIHotImage.h"

#include <algorithm>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "engine/core/Missing.h"
#include "ui/controls/ControlBizRegister.h"
#include "ui/effects/ImageExtension.h"

namespace {
constexpr Vector2 grownImageSize{64, 64};
}

// ---- loading ----

void UIHotImage::SetHotImageId(const std::string& id) {
    if (!id.empty() && id == hotImageId) return TellLoaded();
    hotImageId = id;
    ResetHotImage();
    if (!id.empty()) LoadImage();
}

void UIHotImage::TellLoaded() { std::exchange(OnLoadOKCallback, {})(); }

void UIHotImage::ResetHotImage() {
    ++loads;
    mDownloadDisposable.Dispose();
    mDownloadingIndicatorDisposable.Dispose();
    mDownloadDispatchedHotImageId.clear();
    isOverrideSprite = false;
}

void UIHotImage::ReloadImage() {
    ResetHotImage();
    LoadImage();
}

void UIHotImage::LoadImage() {
    Ref<IUIHotImageBiz> biz = ControlBizRegister::HotImageBiz();
    if (!biz || hotImageId.empty()) return;
    if (biz->IsInLocal(hotImageId)) return ShowHotImage(biz->LoadFromLocal(hotImageId));
    if (mDownloadDispatchedHotImageId == hotImageId) return;
    ResetHotImage();
    if (!biz->NeedDownload(hotImageId)) return TellMissing("picture", hotImageId);
    if (!biz->IsCached(hotImageId)) {
        mDownloadingIndicatorDisposable = biz->CreateDownloadingIndicator(GetNode());
        mDownloadDispatchedHotImageId = hotImageId;
    }
    // The picture may come at once, and whoever hears of it may ask for another.
    const uint32_t load = loads;
    Disposable running = biz->AsynLoad(hotImageId, {this, &UIHotImage::OnContentDownloaded});
    if (load == loads) mDownloadDisposable = running;
}

void UIHotImage::OnContentDownloaded(Ptr<Sprite> downloadSprite) {
    mDownloadingIndicatorDisposable.Dispose();
    mDownloadDispatchedHotImageId.clear();
    if (downloadSprite) ShowHotImage(downloadSprite);
}

void UIHotImage::ShowHotImage(Ptr<Sprite> picture) {
    isOverrideSprite = true;
    SetOverrideSprite(picture);
    UpdateSpriteSize();
    TellLoaded();
}

// ---- size ----

void UIHotImage::SetCustomSizeAfterDownloading(Vector2 size, bool setNativeSize) {
    mSetCustomSizeAfterDownloading = true;
    CustomSizeAfterDownloading = size;
    aspectRatioType = EnumAspectRatioType::None;
    setNativeSizeAfterDownloading = setNativeSize;
}

void UIHotImage::SetAspectRatioAfterDownloading(Vector2 size, EnumAspectRatioType type) {
    mSetCustomSizeAfterDownloading = setNativeSizeAfterDownloading = false;
    CustomSizeAfterDownloading = size;
    aspectRatioType = type;
    UpdateSpriteSize();
}

void UIHotImage::UpdateSpriteSize() {
    const Vector2 wanted = CustomSizeAfterDownloading;
    switch (aspectRatioType) {
        case EnumAspectRatioType::FitInSize: return ImageExtension::ExpandSize(this, wanted);
        case EnumAspectRatioType::AdaptationWidth: return ImageExtension::ExpandWidth(this, wanted.x);
        case EnumAspectRatioType::AdaptationHeight: return ImageExtension::ExpandHeight(this, wanted.y);
        case EnumAspectRatioType::None: break;
    }
    const Vector2 size = isOverrideSprite && ShownSprite() ? ShownSprite()->Size() : Vector2{};
    if (size.x <= 0 || size.y <= 0) return;
    if (mSetCustomSizeAfterDownloading && wanted != Vector2{}) {
        const float scale = std::max(wanted.x / size.x, wanted.y / size.y);
        GetNode()->SetLocalScale({scale, scale, 1});
    }
    if (setNativeSizeAfterDownloading) Image::SetNativeSize();
}

// ---- life ----

void UIHotImage::SetAllDirty() {
    Image::SetAllDirty();
    if (!IsAwaked) return;
    auto hold = [](Ref<Sprite>& held, Ptr<Sprite> shown) {
        if (held == shown.Raw()) return;
        Ref<Sprite> old = std::exchange(held, Ref<Sprite>(shown));
        SpriteCollectionManager::IncreaseSpriteReference(shown);
        SpriteCollectionManager::DecreaseSpriteReference(old);
    };
    hold(currentSprite, GetSprite());
    hold(currentOverrideSprite, OverrideSprite());
}

void UIHotImage::OnWake() {
    Image::OnWake();
    IsAwaked = true;
    SetAllDirty();
}

void UIHotImage::OnStart() {
    Ref<IUIHotImageBiz> biz = ControlBizRegister::HotImageBiz();
    if (!ShownSprite() && biz) SetSprite(biz->LoadFromLocal("0black"));
    if (!isOverrideSprite) LoadImage();
}

void UIHotImage::Clear() {
    ResetHotImage();
    SetOverrideSprite(nullptr);
    SetSprite(nullptr);
    IsAwaked = false;
}

void UIHotImage::OnDestroy() {
    Clear();
    Image::OnDestroy();
}

// An empty place rather than a white one.
void UIHotImage::OnPopulateMesh(MeshBuilder& mesh) {
    if (ShownSprite()) Image::OnPopulateMesh(mesh);
}

void UIHotImage::OnGrown() { GrowSize(this, grownImageSize); }

void UIHotImage::ListFields(Fields& f) {
    Image::ListFields(f);
    f("hotImageId", hotImageId);
}
