/*
 * Shows progress in two ways. CommonProgressBar builds its own background, slider, texts and icon
 * unless the template has them, and takes its look from tables indexed by enum. Its types can be
 * set before the parts exist: they are stored, and MakeParts applies them at its end.
 * UIProgressBar makes nothing: it fills the images given in its fields and picks a colour or
 * sprite by the key point that the fill has reached.
 */
#include "ui/controls/ProgressBars.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/assets/Bind.h"

namespace {

constexpr Vector2 grownBarSize{400, 40};
constexpr float barIconSize = 48;

struct BarLook {
    const char* picture;
    Color tint;
};
constexpr Color white{1, 1, 1, 1};
// In the order of ProgressBarType. Red and Green share one picture and differ only by tint.
constexpr BarLook looksByType[] = {{"S_JDTlan2", white},
                                   {"S_JDTlan4", {167 / 255.0f, 71 / 255.0f, 63 / 255.0f, 1}},
                                   {"S_JDTlan4", {111 / 255.0f, 203 / 255.0f, 86 / 255.0f, 1}},
                                   {"S_JDTlan1", white}};

// By IconType.
constexpr const char* icons[] = {"",
                                 "ui_gold",
                                 "VoucherCoins",
                                 "item_211549",
                                 "Ui_tili",
                                 "icon_lightningBook",
                                 "icon_specialtraining_skillbook_1",
                                 "icon_specialtraining_skillbook_2",
                                 "icon_specialtraining_skillbook_3",
                                 "icon_specialtraining_skillbook_4",
                                 "battle_flag_horn",
                                 "icon_building_expand",
                                 "icon_EquipExchangeStone",
                                 "Contribution_icon",
                                 "R_RTSJointCoin",
                                 "icon_worldbossDebris",
                                 "ServiceCenterCoin",
                                 "exchange_store_coin"};

template <size_t Count, class T, class Type>
const T& EntryOf(const T (&table)[Count], Type type) {
    // A negative value becomes a huge size_t, so one comparison catches both ends. The message
    // keeps the sign: -1 is reported as -1.
    const size_t at = static_cast<size_t>(type);
    if (at >= Count) throw std::out_of_range("there is no entry " + std::to_string(static_cast<int64_t>(type)));
    return table[at];
}

}  // namespace

const char* IconSpriteName(IconType type) { return EntryOf(icons, type); }

// ---- common bar ----

void CommonProgressBar::SetProgressBarType(ProgressBarType type) {
    // Looked up before anything is stored, so a type that throws leaves the bar as it was.
    const BarLook& look = EntryOf(looksByType, type);
    mProgressBarType = type;
    if (!mFill) return;
    mFill->SetSprite(SpriteCollectionManager::GetSprite(look.picture));
    mFill->SetColor(look.tint);
}

void CommonProgressBar::SetIconType(IconType type) {
    const std::string picture = IconSpriteName(type);
    mIconType = type;
    if (!mIcon) return;
    mIcon->SetSprite(picture.empty() ? nullptr : SpriteCollectionManager::GetSprite(picture));
    // None switches off the image but not its node, so IsIconImageActive doesn't change with the
    // type.
    mIcon->SetEnabled(!picture.empty());
}

void CommonProgressBar::OnWake() {
    // The slider stands for all the parts: if the template's fields supply one, nothing is made
    // and the look stays as drawn.
    if (!mSlider) MakeParts();
}

void CommonProgressBar::OnGrown() {
    GrowSize(this, grownBarSize);
    MakeParts();
}

void CommonProgressBar::MakeParts() {
    mBackground = MakeImage(GetNode(), "Bg");
    mBackground->SetSprite(SpriteCollectionManager::GetSprite("bar_back"));
    // The method Slider hides the type of that name inside this class, hence the leading colons.
    mSlider = mBackground->GetNode()->Add<::Slider>();
    // The bar only displays; the player can't move it.
    mSlider->SetInteractable(false);
    Ref<Node> track = UIControlUtilitys::CreateUIObject("Track", mBackground->GetNode());
    track->FillParent();
    // The fill lies in this track, so even a full bar leaves 5 of the background visible on each
    // side.
    track->SetOffsets({5, 5}, {-5, -5});
    mFill = MakeImage(track, "Progress");
    mSlider->SetFill(mFill->GetNode());
    mLeftText = MakeText("LeftText", TextAnchor::MiddleLeft);
    mRightText = MakeText("RightText", TextAnchor::MiddleRight);
    mIcon = MakeImage(GetNode(), "Icon");
    // MakeImage makes sliced images for the bar; an icon is scaled as a whole.
    mIcon->SetType(ImageType::Simple);
    mIcon->GetNode()->SetAnchors({0, 0.5f}, {0, 0.5f});
    mIcon->GetNode()->SetSize({barIconSize, barIconSize});
    // Only now, as both calls need mFill and mIcon to show anything.
    SetProgressBarType(mProgressBarType);
    SetIconType(mIconType);
}

Ptr<AdvancedImage> CommonProgressBar::MakeImage(Ptr<Node> parent, const char* name) {
    Ref<Node> node = UIControlUtilitys::CreateUIObject(name, parent);
    node->FillParent();
    Ptr<AdvancedImage> image = node->Add<AdvancedImage>();
    image->SetType(ImageType::Sliced);
    image->SetHitTarget(false);
    return image;
}

Ptr<StyledText> CommonProgressBar::MakeText(const char* name, TextAnchor anchor) {
    Ptr<StyledText> text = UIControlUtilitys::CreateStyledTextFor(GetNode(), name, /*stretchToParent=*/true);
    // The left offset is 48 / 2 + 8 = 32: half of the icon, which is anchored to the left edge,
    // and a gap.
    text->GetNode()->SetOffsets({barIconSize / 2 + 8, 0}, {-16, 0});
    text->SetAnchor(anchor);
    text->SetStyle(TextStyleEnum::ProcessText_22_Small_);
    return text;
}

void CommonProgressBar::ListFields(Fields& f) {
    f("type", mProgressBarType)("iconType", mIconType)("ground", mBackground)("progress", mFill);
    f("icon", mIcon)("leftText", mLeftText)("rightText", mRightText)("slider", mSlider);
}

// ---- key points ----

void UIProgressBar::SetForeGroundFillAmount(float fillAmount) {
    if (!ForeGround) return;
    ForeGround->SetFillAmount(fillAmount);
    UpdateForeGround();
}

void UIProgressBar::SetIntentGroundFillAmount(float fillAmount) {
    if (IntentGround) IntentGround->SetFillAmount(fillAmount);
}

// The key points may be in any order. With 1, 0.3 and 0.6, a ratio of 0.5 gives 0.6, and so does
// 0.6 itself; 1.2 gives -1. As a negative result means none yet, key points should be 0 or more.
float UIProgressBar::GetForeGroundKey(float ratio) const {
    float found = -1;
    for (float key : KeyPoint)
        if (key >= ratio && (found < 0 || key < found)) found = key;
    return found;
}

void UIProgressBar::UpdateForeGround() {
    const float key = GetForeGroundKey(ForeGround->FillAmount());
    for (size_t i = KeyPoint.size(); i-- > 0;) {  // of equal key points the last one counts
        // The key was copied from this list, so the exact comparison finds it. Beyond the last key
        // point nothing matches -1, and the image keeps its look.
        if (KeyPoint[i] != key) continue;
        // A list counts only if it is as long as KeyPoint. If both are, the colours win and the
        // sprites are ignored.
        if (ForeGroundColor.size() == KeyPoint.size()) return ForeGround->SetColor(ForeGroundColor[i]);
        if (ForeGroundSprite.size() == KeyPoint.size()) ForeGround->SetSprite(ForeGroundSprite[i]);
        return;
    }
}

void UIProgressBar::ListFields(Fields& f) {
    f("intentGround", IntentGround)("foreGround", ForeGround)("keyPoints", KeyPoint)("colors", ForeGroundColor);
    f("sprites", ForeGroundSprite);
}
