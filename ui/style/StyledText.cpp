/*
 * Keeps a label's look in step with a text style and lays a colour override over it. Both end in
 * UpdateStyle, which writes the style first and the override's colour last. The id in mAuthored is
 * looked up late: at waking, or earlier if a colour or an override is set first. A text too high
 * for its node gets a smaller font only in its mesh.
 */
#include "ui/style/StyledText.h"

#include <cmath>

#include "engine/assets/Bind.h"

namespace {
constexpr int sizeWithoutStyle = 14;
constexpr float shrinkFactor = 0.8f;
constexpr Vector2 grownTextSize{300, 40};
}  // namespace

void StyledText::SetStyle(TextStyleEnum styleType) {
    if (mCurrentStyle && mCurrentStyle->Uid == styleType) return;
    SetStyle(StyleConfigManager::Instance().GetTextStyle(styleType));
}

void StyledText::SetStyle(Ptr<const TextStyle> style) {
    mCurrentStyle = style.Raw();
    // Must be set before SetColor below, which calls ApplyAuthored: an id without a style would
    // make the two call each other without end.
    mAuthored = style ? style->Uid : NoTextStyle;
    if (style) return UpdateStyle();
    Log::Error("TextStyle is null !!!");
    SetFontSize(sizeWithoutStyle);
    SetColor({1, 1, 1, 1});
    UIControlUtilitys::DisableShadowEffect(GetNode());
}

void StyledText::SetColorOverride(EnumTextStyleColorOverride colorOverride) {
    ApplyAuthored();
    mColorOverride = colorOverride;
    UpdateStyle();
}

void StyledText::UpdateStyle() {
    if (mCurrentStyle) UIControlUtilitys::SetTextDataWithStyle(this, *mCurrentStyle, mIsForceBestFit);
    if (!TextStyleColorOverrideHelper::NeedOverride(mColorOverride)) return;
    Color over = TextStyleColorOverrideHelper::GetColor(mColorOverride, mCurrentStyle);
    // The override brings only its hue; the opacity stays that of the style.
    over.a = mCurrentStyle ? mCurrentStyle->Opacity / 100 : 1;
    SetColor(over);
}

void StyledText::SetForceBestFit(bool force) {
    mIsForceBestFit = force;
    SetBestFit(force);
    if (force) UpdateStyle();  // no larger than its style
}

void StyledText::SetPreferredSize() {
    if (IsOn()) UIControlUtilitys::SetPreferredSizeWithCurrentAnchors(this);
}

void StyledText::SetScaleMin(int32_t size) {
    if (mScaleMin == size) return;
    mScaleMin = size;
    SetVerticesDirty();
    SetLayoutDirty();
}

void StyledText::ApplyAuthored() {
    if (!mCurrentStyle && mAuthored != NoTextStyle) SetStyle(mAuthored);
}

void StyledText::OnWake() {
    Text::OnWake();
    ApplyAuthored();
}

// One that is set before the label wakes stays, too.
void StyledText::SetColor(const Color& newColor) {
    // Applying the template's style now leaves nothing for OnWake to apply over this colour.
    ApplyAuthored();
    Text::SetColor(newColor);
}

void StyledText::OnGrown() {
    GrowSize(this, grownTextSize);
    SetAnchor(TextAnchor::MiddleCenter);
    SetStyle(TextStyleEnum::KEL_White_Medium_);
}

void StyledText::OnPopulateMesh(MeshBuilder& mesh) {
    const bool fits = !Truncates() || FontSize() == mScaleMin || PreferredHeight() <= GetNode()->Size().y;
    if (fits || !GetFont()) return Text::OnPopulateMesh(mesh);
    TextSettings smaller = SettingsFor(GetNode()->Size());
    // Shrinks in a single step, rounded down: 24 becomes 19.
    smaller.size = std::floor(smaller.size * shrinkFactor);
    AddLetters(mesh, smaller);
}

void StyledText::ListFields(Fields& f) {
    Text::ListFields(f);
    f("style", mAuthored)("colorOverride", mColorOverride)("forceBestFit", mIsForceBestFit)("scaleMin", mScaleMin);
}
