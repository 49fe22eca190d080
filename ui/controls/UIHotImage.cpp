#include "ui/controls/UIHotImage.h"

#include <algorithm>
#include <cmath>

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "engine/core/Missing.h"
#include "ui/controls/ControlBizRegister.h"
#include "ui/effects/ImageExtension.h"
#include "ui/effects/NeutralPicture.h"

namespace {
constexpr Vector2 grownImageSize{64, 64};
constexpr const char* darkGround = "0black";  // until the first picture is there

// The picture of its template, or a neutral one. Not the last one, as rows are reused.
void ShowWithoutPicture(UIHotImage& image) {
    image.SetOverrideSprite(nullptr);
    if (!image.GetSprite() || image.GetSprite()->Name() == darkGround)
        image.SetSprite(SpriteCollectionManager::GetSprite(NeutralPicture::Name));
}

float ShapeOf(Vector2 size) { return size.x / size.y; }

// A banner in a place that is wider, as on a tablet: the content and the corners of the frame keep their shapes; the
// background between them fills the rest. The content stands at the pivot: at 1 all the rest is on its left.
void AddWideBanner(MeshBuilder& mesh, const Sprite& picture, const Rect& place, Color color, float pivot) {
    constexpr float corner = 0.03f, ground = 0.02f;
    constexpr float cuts[] = {0, corner, corner + ground, 1 - corner - ground, 1 - corner, 1};
    const float restBefore[] = {0, 0, pivot, pivot, 1, 1};  // what share of the rest lies to the left of each cut
    const float width = place.height * picture.Size().x / picture.Size().y;
    const Vector4& uv = picture.OuterUv();
    const auto columnAt = [&](int cut) { return std::lerp(uv.x, uv.z, cuts[cut]); };
    const auto placeAt = [&](int cut) { return place.x + width * cuts[cut] + (place.width - width) * restBefore[cut]; };
    for (int piece = 0; piece + 1 < std::ssize(cuts); ++piece)
        mesh.AddQuad({placeAt(piece), place.y, placeAt(piece + 1) - placeAt(piece), place.height},
                     {columnAt(piece), uv.y, columnAt(piece + 1), uv.w}, color);
}

// As much of the middle as has the shape of the place.
void AddMiddle(MeshBuilder& mesh, const Sprite& picture, const Rect& place, Color color) {
    const float stretching = ShapeOf(place.Size()) / ShapeOf(picture.Size());
    const Vector4& uv = picture.OuterUv();
    const float side = (uv.z - uv.x) * std::max(1 - stretching, 0.0f) / 2;
    const float end = (uv.w - uv.y) * std::max(1 - 1 / stretching, 0.0f) / 2;
    mesh.AddQuad(place, {uv.x + side, uv.y + end, uv.z - side, uv.w - end}, color);
}

// Its collection stays loaded while the image shows it.
void HoldInstead(Ref<Sprite>& held, Ptr<Sprite> shown) {
    if (held == shown.Raw()) return;
    const Ref<Sprite> old = std::exchange(held, Ref<Sprite>(shown));
    SpriteCollectionManager::IncreaseSpriteReference(shown);
    SpriteCollectionManager::DecreaseSpriteReference(old);
}

}  // namespace

// ---- loading ----

void UIHotImage::SetHotImageId(const std::string& id) {
    if (!id.empty() && id == mHotImageId) return TellLoaded();  // it isn't loaded again, so no load tells it
    mHotImageId = id;
    ResetHotImage();
    if (!id.empty()) LoadImage();
}

void UIHotImage::TellLoaded() { std::exchange(OnLoadOKCallback, {})(); }

void UIHotImage::ResetHotImage() {
    ++mLoads;
    mDownload.Dispose();
    mDownloadingIndicator.Dispose();
    mDownloadingId.clear();
    mIsOverrideSprite = false;
}

void UIHotImage::ReloadImage() {
    ResetHotImage();
    LoadImage();
}

void UIHotImage::LoadImage() {
    Ref<IUIHotImageBiz> biz = ControlBizRegister::HotImageBiz();
    if (!biz || mHotImageId.empty()) return;
    if (biz->IsInLocal(mHotImageId)) return ShowHotImage(biz->LoadFromLocal(mHotImageId));
    if (mDownloadingId == mHotImageId) return;
    ResetHotImage();
    if (!biz->NeedDownload(mHotImageId)) {
        TellMissing("picture", mHotImageId);
        return ShowWithoutPicture(*this);
    }
    if (!biz->IsCached(mHotImageId)) {
        mDownloadingIndicator = biz->CreateDownloadingIndicator(GetNode());
        mDownloadingId = mHotImageId;
    }
    // The picture may arrive at once, and its callback may request another one.
    const uint32_t load = mLoads;
    Disposable running = biz->AsynLoad(mHotImageId, {this, &UIHotImage::OnContentDownloaded});
    if (load == mLoads) mDownload = running;
}

void UIHotImage::OnContentDownloaded(Ptr<Sprite> downloadSprite) {
    mDownloadingIndicator.Dispose();
    mDownloadingId.clear();
    if (downloadSprite) ShowHotImage(downloadSprite);
}

void UIHotImage::ShowHotImage(Ptr<Sprite> picture) {
    mIsOverrideSprite = true;
    SetOverrideSprite(picture);
    UpdateSpriteSize();
    TellLoaded();
}

// ---- size ----

void UIHotImage::SetCustomSizeAfterDownloading(Vector2 size, bool setNativeSize) {
    mSetCustomSizeAfterDownloading = true;
    mCustomSizeAfterDownloading = size;
    mAspectRatioType = EnumAspectRatioType::None;
    mSetNativeSizeAfterDownloading = setNativeSize;
}

void UIHotImage::SetAspectRatioAfterDownloading(Vector2 size, EnumAspectRatioType type) {
    mSetCustomSizeAfterDownloading = mSetNativeSizeAfterDownloading = false;
    mCustomSizeAfterDownloading = size;
    mAspectRatioType = type;
    UpdateSpriteSize();
}

void UIHotImage::UpdateSpriteSize() {
    const Vector2 wanted = mCustomSizeAfterDownloading;
    switch (mAspectRatioType) {
        case EnumAspectRatioType::FitInSize: return ImageExtension::ExpandSize(this, wanted);
        case EnumAspectRatioType::AdaptationWidth: return ImageExtension::ExpandWidth(this, wanted.x);
        case EnumAspectRatioType::AdaptationHeight: return ImageExtension::ExpandHeight(this, wanted.y);
        case EnumAspectRatioType::None: break;
    }
    const Vector2 size = mIsOverrideSprite && ShownSprite() ? ShownSprite()->Size() : Vector2{};
    if (size.x <= 0 || size.y <= 0) return;
    if (mSetCustomSizeAfterDownloading && wanted != Vector2{}) {
        const float scale = std::max(wanted.x / size.x, wanted.y / size.y);
        GetNode()->SetLocalScale({scale, scale, 1});
    }
    if (mSetNativeSizeAfterDownloading) Image::SetNativeSize();
}

// ---- life ----

void UIHotImage::SetAllDirty() {
    Image::SetAllDirty();
    if (!mIsAwake) return;
    HoldInstead(mCurrentSprite, GetSprite());
    HoldInstead(mCurrentOverrideSprite, OverrideSprite());
}

void UIHotImage::OnWake() {
    Image::OnWake();
    mIsAwake = true;
    SetAllDirty();
}

void UIHotImage::OnStart() {
    Ref<IUIHotImageBiz> biz = ControlBizRegister::HotImageBiz();
    if (!ShownSprite() && biz) SetSprite(biz->LoadFromLocal(darkGround));
    if (!mIsOverrideSprite) LoadImage();
}

void UIHotImage::Clear() {
    ResetHotImage();
    SetOverrideSprite(nullptr);
    SetSprite(nullptr);
    mIsAwake = false;  // holds no more collections: nobody would let go of them
}

void UIHotImage::OnDestroy() {
    Clear();
    Image::OnDestroy();
}

// An empty place rather than a white one.
void UIHotImage::OnPopulateMesh(MeshBuilder& mesh) {
    if (!ShownSprite() || NeutralPicture::IsOutOfPlace(*this)) return;
    const Sprite& picture = *ShownSprite();
    const Rect place = DrawingRect(/*keepAspect=*/false);
    const float shape = ShapeOf(picture.Size()), stretching = ShapeOf(place.Size()) / shape;
    constexpr float noticed = 1.1f, poster = 1.3f, banner = 2;  // what is less wide is an icon
    const bool isSquashed = stretching > noticed || stretching < 1 / noticed;
    if (Type() != ImageType::Simple || KeepsAspect() || picture.Border() != Vector4() || !isSquashed)
        Image::OnPopulateMesh(mesh);
    else if (shape < poster)
        mesh.AddQuad(DrawingRect(/*keepAspect=*/true), picture.OuterUv(), GetColor());
    else if (shape >= banner && stretching > 1)
        AddWideBanner(mesh, picture, place, GetColor(), GetNode()->Pivot().x);
    else
        AddMiddle(mesh, picture, place, GetColor());
}

void UIHotImage::OnGrown() { GrowSize(this, grownImageSize); }

void UIHotImage::ListFields(Fields& f) {
    Image::ListFields(f);
    f("hotImageId", mHotImageId);
}
