/*
 * Shows the values that windows hand to the parts above their lists: a time bar with an optional
 * note and finish button, or an icon with a text. The parts work nothing out themselves, and the
 * owner calls them again for each change.
 */
#include "city/items/usetool/UseToolTops.h"

#include "assets/sprites/SpriteCollectionManager.h"
#include "config/types/GuideTarget.h"
#include "ui/ViewParts.h"

void UseToolTopTime::OnBind(Binder& node) {
    node("Time/TimeProgressBar", mTimeProgressBar);
    node("Time/TimeProgressBar/LbTimeBar", mTimeText);
    node("Time/Note", mNote);
    // Looks up OnFinish at the press, so the owner may set it after the nodes are bound.
    node("Btn", mFinishButton, [this] { OnFinish(); });
    node("Btn/Price", mPrice);
    node("Btn/Price/GoldText", mGoldText);
}

void UseToolTopTime::OnInitGuideObjIdentify() {
    mGuide.AddIdentify(mFinishButton->GetNode(), {Idientify_Index_Enum::Usetooltopqueue_5000610});
}

void UseToolTopTime::ShowTime(const std::string& text, float progress) {
    mTimeText->SetText(text);
    mTimeProgressBar->SetValue(std::clamp(progress, 0.f, 1.f));
}

void UseToolTopTime::ShowNote(const std::string& text) {
    mNote->SetActive(true);
    mNote->SetText(text);
}

// A price of 50 gives a green button with 50 on it; no price gives a yellow one with the text for
// free.
void UseToolTopTime::ShowFinish(std::optional<int32_t> gold) {
    mFinishButton->SetActive(true);
    mFinishButton->SetStyle(gold ? ButtonStyleEnum::LargeButtonNormalGreen : ButtonStyleEnum::LargeButtonNormalYellow);
    mFinishButton->SetButtonText(gold ? "" : Lang::GetString(Lang::Free));
    mPrice->SetActive(gold.has_value());
    mGoldText->SetText(std::to_string(gold.value_or(0)));
}

void UseToolTopIconText::OnBind(Binder& node) {
    node("SprIcon", mIcon);
    node("LbText", mText);
}

void UseToolTopIconText::SetIcon(const std::string& iconStr) {
    mIcon->SetActive(!iconStr.empty());
    if (!iconStr.empty()) mIcon->SetSprite(SpriteCollectionManager::GetSprite(iconStr));
}

void UseToolTopIconText::OnValueChange(const std::string& value) { mText->SetText(value); }
