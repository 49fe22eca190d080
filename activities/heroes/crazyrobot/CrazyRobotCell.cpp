/*
 * Draws a robot's page and carries out its next step. Binding stores the robot, RefreshView fills
 * what the tabs share, and RefreshTabView asks the selected tab for its costs and its button; a
 * press on that button goes back to the same tab. After an upgrade, a timed chain of effects runs
 * from the cost cards to the level badge and ends by announcing RobotsChanged. The chain relies on
 * the cards that ShowCosts last collected, so they have to stay until it is over.
 */
#include "activities/heroes/crazyrobot/CrazyRobotCell.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotItems.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "app/localization/LocalizationService.h"
#include "battle/views/CrazyRobot3DView.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "player/config/DataConfigModel.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/ViewParts.h"
#include "ui/items/ItemCards.h"

namespace CrazyRobot {

namespace {

// Null for an item that the tables lack, which ShowCosts and ShowCost both test for.
Ref<ItemPresenterInfo> ItemOf(int32_t id) { return Bag().EnsureGetItemById(id); }

constexpr const char* robotWithAllianceInfo = "10600";  // only its page shows what robots give alliances

}  // namespace

CrazyRobotCell::CrazyRobotCell() : mActivity(GetActivity<CrazyRobotOperation>()) {}

void CrazyRobotCell::OnBind(Binder& node) {
    node("Stage/mSprRobotPic", mRobotPicture)("Stage/mNodePic", mRobot);
    node("Stage/mHint", mHint)("Stage/mHint/mLblDesc", mHintText);
    node("Stage/mUpgradeNode", mLevelBadge)("Stage/mUpgradeNode/mLblUpgradeEffect", mLevel);
    node("Stage/mBtnInfo", mInfoButton, [] { OpenAlert<CrazyRobotBuffInfoView>(); });
    node("mLblContent", mBonusTitle)("mTabs", mTabs)("mLblTips", mSkillTip);
    node("Scroll/Viewport/Content/mNodeBuff", mAttributes)("Scroll/Viewport/Content/mNodeRTS", mSkills);
    node("Scroll/Viewport/Content/mNodeWeapon", mWeapon);
    node("mNodeUpgrade", mCostPart)("mNodeUpgrade/mNodePart", mCostRow);
    node("Bottom/mBtnConfirm", mConfirmButton, &CrazyRobotCell::OnClickConfirm);
    node("mNodeAni", mEffectPlace);
}

void CrazyRobotCell::OnInitializeComponent() {
    std::vector<std::string> tabs = {Lang::GetString(Lang::Upgrade), Lang::GetString(160768)};  // "Reform"
    // The order of the names has to match RobotTab, whose values serve as tab indexes. Without the
    // switch, WeaponTab lies beyond TabCount, and HasTab turns it down.
    if (Tuning().Switch.ItemSwitch.RobotWeaponSwitch) tabs.push_back(Lang::GetString(165391));  // "Weapon"
    mTabs->InitTabs(tabs);
    mTabs->onTabChanged.AddListener({this, &CrazyRobotCell::RefreshTabView});
    mSkillTip->SetText(Lang::GetString("robot_reform6"));  // "The robot's skills help your heroes in battles."
    mAttributes->WhenUpgraded = {this, &CrazyRobotCell::OnUpgraded};
}

// A page that comes into view begins with its first tab. If only its robot's data have changed, it keeps its tab.
void CrazyRobotCell::Binding(const Ref<CrazyRobotModel>& robot) {
    mModel = robot;
    // No callback is sent, because RefreshView draws the selected tab anyway. The shown id is
    // empty at first, so the first robot also starts on the first tab.
    if (mShownRobotId != robot->RobotId()) mTabs->SetSelectTab(AttributesTab, /*sendCallback=*/false);
    mShownRobotId = robot->RobotId();
    RefreshView();
}

// With PayPressureSwitch, a tab is hidden until his main building has the level for it.
bool CrazyRobotCell::HasTab(RobotTab tab) const {
    if (tab >= static_cast<int32_t>(mTabs->TabCount())) return false;
    // The attributes tab has no level of its own and stays open. For the others the level itself
    // is enough: if MGlv is 12, the skills tab is hidden at 11 and shown at 12.
    if (!Tuning().Switch.ClientSwitches.PayPressureSwitch || tab == AttributesTab) return true;
    return BaseLevel() >= (tab == SkillsTab ? mModel->MGlv : mModel->MWGlv);
}

// The callback leads to RefreshTabView, which hands mModel to the tab, so a robot has to be bound
// before this is called.
void CrazyRobotCell::SelectTab(RobotTab tab) {
    if (HasTab(tab)) mTabs->SetSelectTab(tab, /*sendCallback=*/true);
}

void CrazyRobotCell::RefreshView() {
    // Turns "robot.png" into "robot". A name without the ending is kept whole, since rfind then
    // gives npos and substr takes everything.
    mRobotPicture->SetHotImageId(std::string(mModel->Config->Pic.substr(0, mModel->Config->Pic.rfind(".png"))));
    mRobot->ShowRobot(mModel->RobotId());
    mHint->SetActive(!mModel->IsOwned());
    mHintText->SetText(Lang::GetString(mModel->Config->Desc, mModel->Mlv));
    mBonusTitle->SetText(Lang::GetString(163465, mModel->Name()));  // "Bonuses of {0}"
    mLevelBadge->SetActive(mModel->L >= 1);
    // The badge has no room for longer words.
    mLevel->SetText(Format("{0} {1}", LocalizationService::Instance().IsSimpleChinese() ? "等级" : "LV", mModel->L));
    mInfoButton->SetActive(mModel->RobotId() == robotWithAllianceInfo);
    for (const RobotTab tab : {SkillsTab, WeaponTab}) mTabs->SetTabActive(tab, HasTab(tab));
    RefreshTabView();
}

// An index that is neither skills nor weapon falls back to the attributes, so callers get a tab in
// every case.
CrazyRobotTab& CrazyRobotCell::SelectedTab() const {
    switch (mTabs->SelectedIndex()) {
        case SkillsTab: return *mSkills;
        case WeaponTab: return *mWeapon;
        default: return *mAttributes;
    }
}

// Runs on a change of tab as well as on new data. The tab is given the robot before it is asked
// for costs and button, so that both answers belong to this robot and not to one shown earlier.
void CrazyRobotCell::RefreshTabView() {
    const int32_t tab = mTabs->SelectedIndex();
    mAttributes->SetActive(tab == AttributesTab);
    mSkills->SetActive(tab == SkillsTab);
    mWeapon->SetActive(tab == WeaponTab);
    mSkillTip->SetActive(tab == SkillsTab);
    CrazyRobotTab& shown = SelectedTab();
    shown.Binding(mModel);
    ShowCosts(shown.Costs());
    ShowButton(shown.Button());
}

// ---- the next step ----

void CrazyRobotCell::ShowButton(const CrazyRobotTab::ButtonLook& look) {
    mConfirmButton->SetButtonText(look.Text);
    mConfirmButton->SetStyle(look.IsGreen ? ButtonStyleEnum::LargeButtonNormalGreen
                                          : ButtonStyleEnum::LargeButtonNormalBlue);
    mConfirmButton->SetInteractable(look.IsEnabled);
}

// Takes the list by value because it removes entries from it. If nothing is left, the whole cost
// part is hidden.
void CrazyRobotCell::ShowCosts(std::vector<CrazyRobotTab::Cost> costs) {
    // Leaves out items that our tables lack. What only asks for a condition has no item, and stays.
    std::erase_if(costs, [](const CrazyRobotTab::Cost& cost) { return !ItemOf(cost.ItemId) && !cost.HasCondition(); });
    mCostPart->SetActive(!costs.empty());
    // Kept in step with the row, because OnUpgraded starts its effects at these cards.
    mCostCards.clear();
    ShowItems<ItemCardWithNumber>(mCostRow, costs, [this](ItemCardWithNumber& card, const CrazyRobotTab::Cost& cost) {
        ShowCost(card, cost);
        mCostCards.push_back(Ref(&card));
    });
}

// Draws one of three kinds of cost: an item alone, an item with a condition, or a condition alone.
// An item whose condition isn't met is gray, while a bare condition uses the locked style and
// shows by its picture whether it is met.
void CrazyRobotCell::ShowCost(ItemCardWithNumber& card, const CrazyRobotTab::Cost& cost) {
    constexpr float cardSide = 88;
    card.SetContextScaleSize({cardSide, cardSide});
    const Ref<ItemPresenterInfo> item = ItemOf(cost.ItemId);
    card.SetContext(item, item ? EnumPresenterStyle::RewardIconOnlyStyle : EnumPresenterStyle::LockedStyle);
    if (item) {
        // For a robot he doesn't own yet, a cost with a condition and a count of 1 hides its
        // number, but a count of 3 shows it. Once he owns the robot, the number is visible in
        // either case.
        card.SetConditionNumber(cost.Count);
        // To activate a robot takes one piece of each kind, so no number is shown.
        card.SetNumberVisible(!cost.Need || mModel->IsOwned() || cost.Count != 1);
    }
    // Sets an empty listener instead of leaving the old one, so a card that showed a condition
    // before can't open that condition's hint for this cost.
    if (!cost.HasCondition()) return card.Presenter()->SetClickListener(nullptr);
    const bool isMet = mActivity->DataProvider->isOneItemUnlock(*cost.Need);
    if (item)
        card.SetGray(!isMet);
    else
        card.Presenter()->SetLockedImage(isMet ? "S_lvduigou" : "icon_lock");
    // The press comes long after the local list of costs is gone, so the listener holds its own
    // reference to the condition.
    card.Presenter()->SetClickListener(
        {this, [this, need = Ref(cost.Need)](Ptr<ItemPresenter>) { OnClickCondition(*need); }});
}

// ---- presses ----

void CrazyRobotCell::OnClickConfirm() {
    // Until the celebration ends, the page still shows the old level and costs, so a press in that
    // time is ignored rather than starting another step from them.
    if (!mCelebration || !mCelebration->IsActive()) SelectedTab().Confirm();
}

void CrazyRobotCell::OnClickCondition(const CrazyRobotNiModel& need) {
    OpenAlert<InfoDialog>()->SetData(mModel->Name(), mActivity->DataProvider->getItemUnlockTips(need),
                                     Lang::GetString("qn_unlock_text7"));  // "OK"
}

// The cards of what he has paid fly to the robot's level, and then the page shows the new one.
void CrazyRobotCell::OnUpgraded() {
    // The effects at the cards start at once, the flight at 0.5 s, the swelling of the badge at
    // 1.1 s, and the new level appears at 1.6 s. Each stage first ends the effects of the one
    // before.
    constexpr double flightSeconds = 0.6, stepSeconds = 0.5;
    for (const Ref<ItemCardWithNumber>& card : mCostCards) Play("E_CrazyRobot_update_01", card->Root());
    const auto flyToLevel = [=, this] {
        EndEffects();
        for (const Ref<ItemCardWithNumber>& card : mCostCards)
            Tween::Move(Play("E_CrazyRobot_update_fly", card->Root()), mLevelBadge->Position(), flightSeconds);
    };
    // Growing to double size and shrinking back take 0.25 s each, which fills the last step
    // exactly, so the badge has its normal size again when the page is redrawn.
    const auto swellLevel = [=, this] {
        EndEffects();
        Play("E_CrazyRobot_update_02", mLevelBadge);
        const Ref<TweenSequence> swell = Tween::Sequence();
        swell->Append(Tween::Scale(mLevelBadge, {2, 2, 1}, stepSeconds / 2));
        swell->Append(Tween::Scale(mLevelBadge, Vector3::One, stepSeconds / 2));
    };
    // Announced only at the end: a redraw before that would replace the level and the cost cards
    // while the effects still use them.
    const auto showNewLevel = [this] {
        EndEffects();
        mActivity->RobotsChanged.OnNext();
    };
    mCelebration = Tween::Sequence();
    mCelebration->AppendInterval(stepSeconds)->AppendCallback({this, flyToLevel});
    mCelebration->AppendInterval(flightSeconds)->AppendCallback({this, swellLevel});
    mCelebration->AppendInterval(stepSeconds)->AppendCallback({this, showNewLevel});
}

// Creates the effect under mEffectPlace, moves it to the target's position and returns its node,
// so that the caller can move it on. The target itself isn't changed. The effect is noted in
// mEffects, where EndEffects finds it.
Ptr<Node> CrazyRobotCell::Play(const std::string& effect, Ptr<Node> target) {
    const auto bundle = AssetBundleLocator::CreateWithFix("Activity/Prefab/CrazyRobot/" + effect);
    const Ref<UIEffectProperty> played = mEffects.emplace_back(CreateStandaloneEffect(bundle, "", mEffectPlace));
    played->Target()->SetPosition(target->Position());
    return played->Target();
}

void CrazyRobotCell::EndEffects() {
    // The list is emptied before the first effect is removed, so none is removed twice and the
    // next stage starts with an empty list.
    for (const Ref<UIEffectProperty>& effect : std::exchange(mEffects, {})) RemoveStandaloneEffect(effect);
}

}  // namespace CrazyRobot
