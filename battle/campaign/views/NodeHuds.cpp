/*
 * Fills the small HUDs above the map's places: names and levels, a countdown, a reward, signs and
 * the price of an area. Whoever shows a HUD calls its setters with plain values, and taps go back
 * through OnClickAction or, for the tip sign, open a ClimbTowerTipBubble. The food price is the
 * exception that keeps itself up to date, through a subscription to the food he holds.
 */
#include "battle/campaign/views/NodeHuds.h"

#include "app/specs/SmallSpecs.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "battle/campaign/RTSResGameLevelsContainer.h"
#include "battle/campaign/RTSZoneLayer.h"
#include "battle/campaign/views/ClimbTowerBubbles.h"
#include "city/resources/ResourceModel.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemPresenter.h"

// ---- a level ----

void NodeLevelHud::OnBind(Binder& node) {
    node("Layout/SprLevelBg", mLevelBackground)("Layout/CCSprite/mLblLevel", mLevel);
    node("Layout/mLblAllianceName", mAllianceName)("Layout/mLblName", mName);
}

void NodeLevelHud::Show(int32_t level, const std::string& name) {
    mLevel->SetText(std::to_string(level));
    mName->SetText(name);
    // Clears the owner and background state of an earlier use. ShowAlliance and
    // SetBgVisible(false) therefore have to come after Show, or they are lost.
    ShowAlliance("", /*isAllied=*/false);
    SetBgVisible(true);
}

void NodeLevelHud::ShowAlliance(const std::string& alliance, bool isAllied) {
    mAllianceName->SetActive(!alliance.empty());
    mAllianceName->SetText(alliance);
    // The colour that marks an ally is on the player's name, not on the alliance's.
    mName->SetStyle(isAllied ? TextStyleEnum::KEL_Blue_Small_ : TextStyleEnum::KEL_White_Small_);
}

void NodeLevelHud::SetBgVisible(bool visible) { mLevelBackground->SetEnabled(visible); }

void NodeLevelAndCdHud::OnBind(Binder& node) {
    node("Layout/CCSprite/mLblLevel", mLevel)("Layout/mLblName", mName)("Layout/m_lblCDTime", mTimeLeft);
}

void NodeLevelAndCdHud::Show(int32_t level, const std::string& name) {
    mLevel->SetText(std::to_string(level));
    mName->SetText(name);
}

// worldSeconds is the moment at which the countdown ends, not its length. The text's form is set
// before Until starts it.
void NodeLevelAndCdHud::CountTo(int64_t worldSeconds, const std::string& pattern, Callback<> onEnd) {
    mTimeLeft->Pattern = pattern;
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mTimeLeft->Until(worldSeconds, std::move(onEnd));
}

// ---- a reward ----

void ResGameLevelStateHud::OnBind(Binder& node) {
    node("Root/ItemPresenter", mSlot);
    // The lambda reads OnClickAction at the tap, so the owner can set or replace it after the
    // binding.
    node("Root", [this] { OnClickAction(); });
}

void ResGameLevelStateHud::OnInitializeComponent() {
    mItem = AddSubitemToNode<ItemPresenter>(mSlot);
    mItem->SetContextScaleSize(mSlot->Size());
    // The tap belongs to Root, which covers the whole sign, so the card itself takes no clicks.
    mItem->SetClickActive(false);
}

void ResGameLevelStateHud::LaunchHasReward(const RTSResGameLevelData& level) {
    const ItemPresenterInfoList& rewards = level.GameLevelData->RewardsInfo;
    mItem->SetActive(!rewards.empty());
    // Just the first reward stands for them all; front() needs a list that isn't empty.
    if (!rewards.empty()) mItem->SetContext(rewards.front(), EnumPresenterStyle::NoBorderIconOnlyStyle);
}

// ---- signs ----

void GameLevelTipHud::OnBind(Binder& node) { node("Icon", mIcon, &GameLevelTipHud::OnClickIcon); }

// The tip bubble will follow tipTarget, which needn't be the icon that is tapped.
void GameLevelTipHud::SetContent(const std::string& iconName, Ptr<Node> tipTarget, const std::string& tip) {
    mIcon->SetSprite(SpriteCollectionManager::GetSprite(iconName));
    mTipTarget = tipTarget;
    mTip = tip;
}

void GameLevelTipHud::OnClickIcon() {
    if (Ptr<RTSZoneLayer> zone = RTSZoneLayer::Find()) ClimbTowerTipBubble::Open(*zone, mTipTarget, mTip);
}

void GameLevelAttackingHud::OnBind(Binder& node) {
    node("Icon", [this] { OnClickAction(); });
}

// ---- an area ----

void AreaUnlockHud::OnBind(Binder& node) {
    node("Lbl", mConditionPart)("Lbl/Text", mCondition)("Res", mCostPart)("Res/Lbl_res", mCost);
}

// This and SetResConsume are the two forms of the HUD: each turns the other's part off, so a
// reused HUD doesn't show both.
void AreaUnlockHud::SetLabel(const std::string& text) {
    mConditionPart->SetActive(true);
    mCostPart->SetActive(false);
    mCondition->SetText(text);
}

// He may get food while he is on this map.
void AreaUnlockHud::SetResConsume(int32_t food) {
    mConditionPart->SetActive(false);
    mCostPart->SetActive(true);
    mCost->SetText(std::to_string(food));
    // The lambda keeps its own copy of the price. With a price of 500, holding 499 gives the
    // warning colour and holding 500 doesn't.
    const auto showIfEnough = [this, food](int64_t amount) { mCost->SetColorOverride(WarnIf(amount < food)); };
    // Assigning to the SerialDisposable ends the earlier subscription, so an old price can't
    // colour the new one.
    mHeldFood = Resources().GetResPropertyByType(EnumWorldResourceType::Food).Subscribe({this, showIfEnough});
}
