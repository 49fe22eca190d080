/*
 * Draws a player's head, a turning busy ring and a count badge, each through parts under the child
 * "PrefabContent". BindingComponents makes the parts if that child is missing, binds them by path,
 * and for the head and the badge then applies the values that were stored before. The ring and the
 * badge wait for their start to bind, whereas the head also binds on demand, as soon as someone
 * sets a player or asks for its image.
 */
#include "ui/controls/PrefabContent.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"
#include "engine/time/Clock.h"
#include "engine/ui/layout/Layout.h"

namespace {

constexpr Vector2 headSize{96, 96}, busySize{64, 64}, badgeSize{44, 44};
constexpr float headMargin = 8, wideHeadMargin = 25;
constexpr const char *busyRing = "busy_ring_green", *content = "PrefabContent";

// The offsets count from the edges of the parent, so the head has to be stretched over it, as
// MakePart does. In a node of 96 a margin of 8 leaves a picture of 80.
void SetMargin(Ptr<AdvancedImage> head, float margin) {
    head->GetNode()->SetOffsets({margin, margin}, {-margin, -margin});
}

// A part that fills the one above it.
template <class T>
Ptr<T> MakePart(Ptr<Node> parent, const char* name, const char* picture = nullptr) {
    Ref<Node> node = UIControlUtilitys::CreateUIObject(name, parent);
    node->FillParent();
    Ptr<T> part = node->Add<T>();
    part->SetHitTarget(false);
    // Only images take a picture. For a text this branch isn't compiled, so its picture may stay
    // null.
    if constexpr (std::is_base_of_v<Image, T>) {
        part->SetSprite(SpriteCollectionManager::GetSprite(picture));
        // A sprite with a border is sliced, so that its corners keep their shape at any size of
        // the part.
        if (part->GetSprite() && part->GetSprite()->Border() != Vector4{}) part->SetType(ImageType::Sliced);
    }
    return part;
}

}  // namespace

// ---- heads ----

// An empty id keeps the last head: rows without a player must hide theirs, or give an id that nobody has.
void UIPlayerHead::SetPlayerInfo(const std::string& newPlayerId, int32_t newPicVersion, bool thumbnailHead) {
    // thumbnailHead isn't compared: it counts only together with a new id or version.
    if (newPlayerId.empty() || (newPlayerId == mPlayerId && newPicVersion == mPicVersion)) return;
    if (mHead) ShowDefault();  // until the new picture is there
    mPlayerId = newPlayerId;
    mPicVersion = newPicVersion;
    mThumbnailHead = thumbnailHead;
    mIsContextDirty = true;
    if (mHead)
        RefreshHead();
    else
        BindingComponents();  // a row that has just been made is drawn before it starts
}

void UIPlayerHead::SetOverrideSprite(Ptr<Sprite> sp) {
    // Once the player is forgotten, SetPlayerInfo with the same id is a change again and brings
    // his head back.
    mPlayerId.clear();
    mPicVersion = -1;
    mIsContextDirty = false;
    mDisposables.Clear();
    // ImgHead may bind the parts only now. As the id is already empty, that binding starts no load
    // that could replace this sprite.
    if (sp) ImgHead()->SetOverrideSprite(sp);
}

void UIPlayerHead::SetOffest(bool flag) { SetMargin(ImgHead(), flag ? wideHeadMargin : headMargin); }

Ptr<AdvancedImage> UIPlayerHead::ImgHead() {
    if (!mHead) BindingComponents();
    return mHead;
}

// Works once for each change: the flag is cleared here, and without it or without a bound head
// nothing happens.
void UIPlayerHead::RefreshHead() {
    if (!mIsContextDirty || !mHead) return;
    mIsContextDirty = false;
    // The last load is let go before another begins, since a reused row must not get the head of
    // its previous player.
    mDisposables.Clear();
    // Without an override both images show the sprites of their template again.
    if (mPicVersion < 0) {
        mHead->SetOverrideSprite(nullptr);
        if (mFrame) mFrame->SetOverrideSprite(nullptr);
        return;
    }
    if (!PlayerHeadSpec::HasCustomizedPicture(mPicVersion)) ShowDefault();
    mDisposables.Add(ControlBizRegister::LoadPlayerHead({mPlayerId, mPicVersion, mThumbnailHead}, mHead));
}

void UIPlayerHead::ShowDefault() {
    mHead->SetOverrideSprite(SpriteCollectionManager::GetSprite(PlayerHeadSpec::CommonHead));
}

void UIPlayerHead::BindingComponents() {
    // The head may have been bound on demand before OnStart, which then must not load it a second
    // time.
    if (mHead) return;
    if (!GetNode()->Find(content)) MakeParts();
    mFrame = Bind<AdvancedImage>(GetNode(), "PrefabContent/ImgBorder");
    mHead = Bind<AdvancedImage>(GetNode(), "PrefabContent/ImgHead");
    // Without an id the picture of the template stays.
    mIsContextDirty = !mPlayerId.empty();
    RefreshHead();
}

void UIPlayerHead::CleanBindingComponents() {
    mDisposables.Clear();
    mFrame = mHead = nullptr;
}

// The names given here must match the paths in BindingComponents.
void UIPlayerHead::MakeParts() {
    Ref<Node> parts = UIControlUtilitys::CreateUIObject(content, GetNode());
    parts->FillParent();
    SetMargin(MakePart<AdvancedImage>(parts, "ImgHead", PlayerHeadSpec::CommonHead), headMargin);
    MakePart<AdvancedImage>(parts, "ImgBorder", "head_border");
}

void UIPlayerHead::OnGrown() {
    GrowSize(this, headSize);
    MakeParts();
}

// ---- busy ----

void UIBusyIndicator::SetSprite(Ptr<Sprite> sprite) {
    if (mIndicator) mIndicator->SetSprite(sprite);
}

void UIBusyIndicator::BindingComponents() {
    // Here the child itself carries the image, with no parts below it.
    if (!GetNode()->Find(content)) MakePart<AdvancedImage>(GetNode(), content, busyRing);
    mIndicator = Bind<AdvancedImage>(GetNode(), content);
}

void UIBusyIndicator::OnGrown() {
    GrowSize(this, busySize);
    MakePart<AdvancedImage>(GetNode(), content, busyRing);
}

void UIBusyIndicator::OnUpdate() {
    // Scaled by the frame time, so the speed doesn't depend on the frame rate: at -300, a frame of
    // 0.02 s turns it by -6.
    GetNode()->TurnAbout({0, 0, 1}, AnglePerSecond * static_cast<float>(Clock::FrameTime()));
}

// ---- badge ----

void UIRedPointDigital::SetDigital(int32_t count) {
    if (std::exchange(mDigital, count) != count) Refresh();
}

void UIRedPointDigital::SetTrimMode(EnumTrimMode mode) {
    if (std::exchange(mTrimMode, mode) != mode) Refresh();
}

void UIRedPointDigital::SetPresentMode(EnumPresentMode mode) {
    constexpr float dotScale = 0.65f;  // without a number it is as small as other red dots
    // Stored even without a text, because BindingComponents calls this again with the stored mode.
    mPresentMode = mode;
    if (!mDigitalText) return;
    const bool hasNumber = mode == EnumPresentMode::WithDigital;
    mDigitalText->SetActive(hasNumber);
    const float scale = hasNumber ? 1 : dotScale;
    // The parent is the red ground. A ground of 44 looks 28.6 high as a dot.
    mDigitalText->GetNode()->Parent()->SetLocalScale({scale, scale, 1});
}

std::string UIRedPointDigital::GetTextByCurrentTrimMode() const {
    constexpr int32_t limits[] = {INT32_MAX, 99, 50, 999};  // by mode
    const auto mode = static_cast<size_t>(mTrimMode);       // a template's may be any number
    // With Max99, 99 gives "99" and 100 gives "99+". A mode outside the table counts as None,
    // whose limit no count can exceed.
    const int32_t limit = limits[mode < std::size(limits) ? mode : 0];
    return mDigital > limit ? std::to_string(limit) + "+" : std::to_string(mDigital);
}

// Before the binding only the visibility changes; the text follows when BindingComponents calls
// this.
void UIRedPointDigital::Refresh() {
    if (mDigitalText) mDigitalText->SetText(GetTextByCurrentTrimMode());
    SetActive(mDigital > 0);
}

void UIRedPointDigital::BindingComponents() {
    if (!GetNode()->Find(content)) MakeParts();
    mDigitalText = Bind<StyledText>(GetNode(), "PrefabContent/ImgBg/TxtDigital");
    SetPresentMode(mPresentMode);
    Refresh();
}

// The red ground is as wide as the number on it.
void UIRedPointDigital::MakeParts() {
    Ref<Node> parts = UIControlUtilitys::CreateUIObject(content, GetNode());
    parts->FillParent();
    Ptr<Node> ground = MakePart<AdvancedImage>(parts, "ImgBg", "badge_red")->GetNode();
    ground->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    ground->SetSize(badgeSize);
    ground->Add<SizeFitter>()->Width = SizeFit::Preferred;  // before the row, which then places in the new width
    ground->Add<LayoutElement>()->SetMinSize(0, badgeSize.x);
    Ptr<HorizontalLayout> row = ground->Add<HorizontalLayout>();
    row->Padding = {12, 4, 12, 2};
    row->ChildAnchor = TextAnchor::MiddleCenter;
    Ptr<StyledText> number = MakePart<StyledText>(ground, "TxtDigital");
    number->SetAnchor(TextAnchor::MiddleCenter);
    // On a single line the preferred width grows with the digits, and the ground with it.
    number->SetWraps(false);
    number->SetStyle(TextStyleEnum::White_Small_);
}

void UIRedPointDigital::OnGrown() {
    GrowSize(this, badgeSize);
    MakeParts();
}
