#include "activities/heroes/crazyrobot/CrazyRobotCell.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotItems.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "app/localization/LocalizationService.h"
#include "battle/views/CrazyRobot3DView.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/combat/BattleTables.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/IapTypes.h"
#include "progression/purchases/PackOffers.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/ViewParts.h"
#include "ui/alerts/EffectLevelsAlert.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace CrazyRobot {

namespace {

Ref<ItemPresenterInfo> ItemOf(int32_t id) { return Bag().EnsureGetItemById(id); }

bool IsHeld(const ItemPresenterInfoList& costs) {
    return std::ranges::all_of(costs, [](const Ref<ItemPresenterInfo>& cost) {
        return Bag().IsEnoughItemCount(cost->Id, cost->Count.Value());
    });
}

// 0: no effect has that id.
template <class Effects>
float ValueIn(const Effects& effects, GameEffect id) {
    float value = 0;
    for (const auto& effect : effects)
        if (effect->I == id) value = effect->V;
    return value;
}

float RatioOf(const CrazyRobotEfModel& effect) { return effect.R; }
float RatioOf(const CrazyRobotWeaponEffectModel&) { return 0; }

// A row for each effect that there is now or that the next step brings, with both values.
template <class Effects>
RefList<CrazyRobotBuffModel> CompareEffects(const Effects& now, const Effects& next, bool active) {
    RefList<CrazyRobotBuffModel> rows;
    for (const auto& effect : now)
        rows.push_back(
            Make<CrazyRobotBuffModel>(effect->I, effect->V, ValueIn(next, effect->I), RatioOf(*effect), active));
    for (const auto& effect : next)
        if (std::ranges::none_of(now, [&](const auto& each) { return each->I == effect->I; }))
            rows.push_back(Make<CrazyRobotBuffModel>(effect->I, 0.0f, effect->V, RatioOf(*effect), active));
    return rows;
}

constexpr const char* robotWithAllianceInfo = "10600";  // only its page shows what robots give alliances
constexpr const char* robotWithWideWeapon = "11100";

constexpr struct {
    const char *robot, *effect;
} weaponEffects[] = {
    {"10100", "E_CrazyRobot_jidongfengbao_02"}, {"10200", "E_CrazyRobot_gangtiebilei_02"},
    {"10300", "E_CrazyRobot_tuxizhe_02"},       {"10400", "E_CrazyRobot_quanjiya_02"},
    {"10500", "E_CrazyRobot_shenlongwan_02"},   {"10600", "E_CrazyRobot_jixiemohuang_02"},
    {"10700", "E_CrazyRobot_fuchouzhe_02"},     {"10800", "E_CrazyRobot_weilaizhanshi_02"},
    {"10900", "E_CrazyRobot_hejindaotou_02"},   {"11000", "E_CrazyRobot_shengdanlong_02"},
    {"11100", "E_CrazyRobot_sanzhounian_02"},   {"11200", "E_CrazyRobot_wanshengjie_wfg"},
    {"11300", "E_CrazyRobot_shengdanjie_2020"},
};

}  // namespace

CrazyRobotCell::CrazyRobotCell() : mActivity(GetActivity<CrazyRobotOperation>()) {}

void CrazyRobotCell::OnBind(Binder& node) {
    node("Stage/mSprRobotPic", mRobotPicture)("Stage/mNodePic", mRobot);
    node("Stage/mHint", mHint)("Stage/mHint/mLblDesc", mHintText);
    node("Stage/mUpgradeNode", mLevelBadge)("Stage/mUpgradeNode/mLblUpgradeEffect", mLevel);
    node("Stage/mBtnInfo", mInfoButton, [] { OpenAlert<CrazyRobotBuffInfoView>(); });
    node("mLblContent", mBonusTitle)("mTabs", mTabs)("mLblTips", mSkillTip);
    node("Scroll/Viewport/Content/mNodeBuff", mAttributes)("Scroll/Viewport/Content/mNodeRTS", mSkills);
    node("Scroll/Viewport/Content/mNodeWeapon", mWeaponPart);
    const auto weapon = [&node](const char* part, auto& field) {
        node(Format("Scroll/Viewport/Content/mNodeWeapon/{0}", part), field);
    };
    weapon("Picture/mSprWeapon", mWeaponPicture);
    weapon("Picture/mNodeWeaponAni", mWeaponEffectPlace);
    weapon("mLblWeaponName", mWeaponName);
    weapon("mNodeWeaponEffect1", mWeaponEffectCards);
    weapon("mNodeWeaponEffect2", mWeaponEffectRows);
    node("mNodeUpgrade", mCostPart)("mNodeUpgrade/mNodePart", mCostRow);
    node("Bottom/mBtnConfirm", mConfirmButton, &CrazyRobotCell::OnClickConfirm);
    node("mNodeAni", mEffectPlace);
}

void CrazyRobotCell::OnInitializeComponent() {
    std::vector<std::string> tabs = {Lang::GetString(Lang::Upgrade), Lang::GetString(160768)};  // "Reform"
    if (Tuning().Switch.ItemSwitch.RobotWeaponSwitch) tabs.push_back(Lang::GetString(165391));  // "Weapon"
    mTabs->InitTabs(tabs);
    mTabs->onTabChanged.AddListener({this, &CrazyRobotCell::RefreshTabView});
}

// A page that comes into view begins with its first tab. If only its robot's data have changed, it keeps its tab.
void CrazyRobotCell::Binding(const Ref<CrazyRobotModel>& robot) {
    mModel = robot;
    if (mShownRobotId != robot->RobotId()) mTabs->SetSelectTab(AttributesTab, /*sendCallback=*/false);
    mShownRobotId = robot->RobotId();
    RefreshView();
}

// With PayPressureSwitch, a tab is hidden until his main building has the level for it.
bool CrazyRobotCell::HasTab(RobotTab tab) const {
    if (tab >= static_cast<int32_t>(mTabs->TabCount())) return false;
    if (!Tuning().Switch.ClientSwitches.PayPressureSwitch || tab == AttributesTab) return true;
    return BaseLevel() >= (tab == SkillsTab ? mModel->MGlv : mModel->MWGlv);
}

void CrazyRobotCell::SelectTab(RobotTab tab) {
    if (HasTab(tab)) mTabs->SetSelectTab(tab, /*sendCallback=*/true);
}

void CrazyRobotCell::RefreshView() {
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

void CrazyRobotCell::RefreshTabView() {
    const int32_t tab = mTabs->SelectedIndex();
    mAttributes->SetActive(tab == AttributesTab);
    mSkills->SetActive(tab == SkillsTab);
    mWeaponPart->SetActive(tab == WeaponTab);
    mSkillTip->SetActive(tab == SkillsTab);
    if (tab == AttributesTab) ShowAttributes();
    if (tab == SkillsTab) ShowSkills();
    if (tab == WeaponTab) ShowWeapon();
}

// ---- what the tabs show ----

void CrazyRobotCell::SetConfirm(const std::string& text, bool isGreen, bool isEnabled) {
    mConfirmButton->SetButtonText(text);
    mConfirmButton->SetStyle(isGreen ? ButtonStyleEnum::LargeButtonNormalGreen
                                     : ButtonStyleEnum::LargeButtonNormalBlue);
    mConfirmButton->SetInteractable(isEnabled);
}

bool CrazyRobotCell::Cost::HasCondition() const { return Need && !Need->AC.empty(); }

std::vector<CrazyRobotCell::Cost> CrazyRobotCell::CostsOf(const ItemPresenterInfoList& items) {
    std::vector<Cost> costs;
    for (const Ref<ItemPresenterInfo>& item : items) costs.push_back({item->Id, item->Count.Value()});
    return costs;
}

void CrazyRobotCell::ShowCosts(std::vector<Cost> costs) {
    // Leaves out items that our tables lack. What only asks for a condition has no item, and stays.
    std::erase_if(costs, [](const Cost& cost) { return !ItemOf(cost.ItemId) && !cost.HasCondition(); });
    mCostPart->SetActive(!costs.empty());
    mCostCards.clear();
    ShowItems<ItemCardWithNumber>(mCostRow, costs, [this](ItemCardWithNumber& card, const Cost& cost) {
        ShowCost(card, cost);
        mCostCards.push_back(Ref(&card));
    });
}

void CrazyRobotCell::ShowCost(ItemCardWithNumber& card, const Cost& cost) {
    constexpr float cardSide = 88;
    card.SetContextScaleSize({cardSide, cardSide});
    const Ref<ItemPresenterInfo> item = ItemOf(cost.ItemId);
    card.SetContext(item, item ? EnumPresenterStyle::RewardIconOnlyStyle : EnumPresenterStyle::LockedStyle);
    if (item) {
        card.SetConditionNumber(cost.Count);
        // To activate a robot takes one piece of each kind, so no number is shown.
        card.SetNumberVisible(!cost.Need || mModel->IsOwned() || cost.Count != 1);
    }
    if (!cost.HasCondition()) return card.Presenter()->SetClickListener(nullptr);
    const bool isMet = mActivity->DataProvider->isOneItemUnlock(*cost.Need);
    if (item)
        card.SetGray(!isMet);
    else
        card.Presenter()->SetLockedImage(isMet ? "S_lvduigou" : "icon_lock");
    card.Presenter()->SetClickListener(
        {this, [this, need = Ref(cost.Need)](Ptr<ItemPresenter>) { OnClickCondition(*need); }});
}

void CrazyRobotCell::ShowAttributes() {
    CrazyRobotBuffCell::ShowAll(*this, mAttributes, CompareEffects(mModel->Efs, mModel->Nefs, mModel->IsOwned()));
    std::vector<Cost> costs;
    if (!mModel->Nefs.empty())
        for (const Ref<CrazyRobotNiModel>& part : mModel->Nis)
            costs.push_back({NumberOrZero(part->I), part->C, part.Raw()});
    ShowCosts(costs);
    ShowAttributesButton();
}

void CrazyRobotCell::ShowAttributesButton() {
    constexpr int32_t goAndGet = 162676;  // "Go and Get"
    const bool isComplete = mActivity->DataProvider->isAllItemUnlock(mModel->Nis);
    const bool leadsToPacks =
        Tuning().Switch.ItemSwitch.GiftPackJumpSwitch && Tuning().Switch.ClientSwitches.RobotJumpSwitch;
    if (mModel->IsOwned() && mModel->Nefs.empty())
        return SetConfirm(Lang::GetString("max_level"), /*isGreen=*/true, /*isEnabled=*/false);
    if (mModel->IsOwned())
        return SetConfirm(Lang::GetString(!isComplete && leadsToPacks ? goAndGet : Lang::Upgrade), /*isGreen=*/false,
                          /*isEnabled=*/true);
    if (isComplete) return SetConfirm(Lang::GetString("airplane_active"), /*isGreen=*/false, /*isEnabled=*/true);
    if (leadsToPacks || !PackOffers::AreOffered())
        return SetConfirm(Lang::GetString(goAndGet), /*isGreen=*/false, /*isEnabled=*/true);
    SetConfirm(Lang::GetString("get_direct"), /*isGreen=*/true, /*isEnabled=*/true);
}

// Of the skills that it hasn't learned, the one for the lowest level.
Ref<CrazyRobotRsiModel> CrazyRobotCell::NextSkill() const {
    Ref<CrazyRobotRsiModel> next;
    for (const Ref<CrazyRobotRsiModel>& skill : mModel->Rsis)
        if (!mModel->HasLearned(skill->Rs) && (!next || skill->L < next->L)) next = skill;
    return next;
}

void CrazyRobotCell::ShowSkills() {
    RefList<CrazyRobotRsiModel> skills = mModel->Rsis;
    // Leaves out skills that our tables lack.
    std::erase_if(skills, [](const auto& skill) { return !RtsskillstestConfig::GetDataById(NumberOrZero(skill->Rs)); });
    ShowItems<CrazyRobotRTSSkillCell>(
        mSkills, skills, [this](CrazyRobotRTSSkillCell& cell, const Ref<CrazyRobotRsiModel>& skill, int index) {
            cell.SetData(NumberOrZero(skill->Rs), index, mModel->HasLearned(skill->Rs));
        });
    const Ref<CrazyRobotRsiModel> next = NextSkill();
    ShowCosts(next ? CostsOf(next->Ris) : std::vector<Cost>());
    mSkillTip->SetText(Lang::GetString("robot_reform6"));  // "The robot's skills help your heroes in battles."
    const bool isDone = mModel->IsOwned() && !next;
    SetConfirm(Lang::GetString(isDone ? 164418 : 160768), isDone, !isDone);  // "All learned", "Reform"
}

void CrazyRobotCell::ShowWeapon() {
    const CrazyRobotModel& robot = *mModel;
    ShowWeaponPicture();
    mWeaponName->SetText(
        Format("{0}   (Lv {1}/{2})", Lang::GetString("robot_weapon_" + robot.RobotId()), robot.Wl, robot.Wlm));
    ShowWeaponEffects();
    ShowCosts(robot.NextWeaponInfo ? CostsOf(robot.NextWeaponInfo->Cost) : std::vector<Cost>());
    const bool isDone = robot.IsOwned() && !robot.NextWeaponInfo;
    SetConfirm(Lang::GetString(isDone ? "max_level" : "102104"), isDone, !isDone);  // "Upgrade"
}

void CrazyRobotCell::ShowWeaponPicture() {
    constexpr Vector2 pictureSize{132, 132}, widePictureSize{292, 180};
    const CrazyRobotModel& robot = *mModel;
    mWeaponPicture->SetHotImageId("crazy_robot_weapon_" + robot.RobotId());
    mWeaponPicture->GetNode()->SetSize(robot.RobotId() == robotWithWideWeapon ? widePictureSize : pictureSize);
    mWeaponEffect.Clear();
    for (const auto& row : weaponEffects)
        if (robot.RobotId() == row.robot)
            CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"), row.effect,
                               mWeaponEffectPlace, 0, /*includeLoadDuration=*/false, nullptr, &mWeaponEffect);
}

void CrazyRobotCell::ShowWeaponEffects() {
    using Effects = RefList<CrazyRobotWeaponEffectModel>;
    const CrazyRobotModel& robot = *mModel;
    const Effects now = robot.CurrentWeaponInfo ? robot.CurrentWeaponInfo->Effect : Effects();
    const Effects next = robot.NextWeaponInfo ? robot.NextWeaponInfo->Effect : Effects();
    const auto bind = [&](GameEffectCard& card, const Ref<CrazyRobotWeaponEffectModel>& effect) {
        card.SetData(*effect, {this, [this, effect] { OnClickEffect(*effect); }});
        if (!robot.IsMaxLv()) card.SetLocked();  // it doesn't count yet
    };
    ShowItems<GameEffectCard>(mWeaponEffectCards, now, bind);
    CrazyRobotBuffCell::ShowAll(*this, mWeaponEffectRows,
                                robot.IsMaxLv() ? CompareEffects(now, next, /*active=*/true)
                                                : CompareEffects(Effects(), now, /*active=*/false));
}

// ---- presses ----

void CrazyRobotCell::OnClickConfirm() {
    if (mCelebration && mCelebration->IsActive()) return;
    const int32_t tab = mTabs->SelectedIndex();
    if (tab == AttributesTab) ConfirmAttributes();
    if (tab == SkillsTab) ConfirmSkill();
    if (tab == WeaponTab) ConfirmWeapon();
}

void CrazyRobotCell::ConfirmAttributes() {
    if (mModel->IsOwned()) return ConfirmUpgrade();
    if (mActivity->IsRefusedByBase(*mModel)) return;
    if (mActivity->DataProvider->isAllItemUnlock(mModel->Nis)) return mActivity->SendActive(mModel->RobotId());
    mActivity->OfferPacks(mModel->RobotId());
}

void CrazyRobotCell::ConfirmUpgrade() {
    if (mModel->IsMaxLv()) return;
    if (mActivity->DataProvider->isAllItemUnlock(mModel->Nis))
        return mActivity->SendUpgrade(mModel->RobotId(), {this, &CrazyRobotCell::OnUpgraded});
    if (!PackOffers::AreOffered()) return ToastOf(Lang::CantBeHad);
    UIManager::CreateConfirmAlert(Lang::GetString(163468),  // "You lack parts for this. Robot packs hold them."
                                  [id = mModel->RobotId()] { CrazyRobotOperation::OfferPacks(id); });
}

void CrazyRobotCell::ConfirmSkill() {
    const Ref<CrazyRobotRsiModel> skill = NextSkill();
    if (!skill) return;
    if (mModel->L < skill->L) return ToastOf("robot_reform8", skill->L);  // "The robot needs level {0} for this."
    if (IsHeld(skill->Ris)) return mActivity->SendRTSActive(mModel->RobotId(), skill->L);
    if (!PackOffers::AreOffered()) return ToastOf(Lang::CantBeHad);
    std::vector<int32_t> items;
    for (const Ref<ItemPresenterInfo>& item : skill->Ris) items.push_back(item->Id);
    PackOffers::Show(EnumIAPItemType::TriggerIapType10, items);
}

void CrazyRobotCell::ConfirmWeapon() {
    if (!mModel->NextWeaponInfo) return;
    if (!mModel->IsMaxLv()) return ToastOf(165392, mModel->Lm);  // "The weapon can be upgraded once the robot..."
    if (IsHeld(mModel->NextWeaponInfo->Cost))
        mActivity->SendWeaponUpgrade(mModel->RobotId());
    else
        mActivity->OfferPacks(mModel->RobotId());
}

void CrazyRobotCell::OnClickCondition(const CrazyRobotNiModel& need) {
    OpenAlert<InfoDialog>()->SetData(mModel->Name(), mActivity->DataProvider->getItemUnlockTips(need),
                                     Lang::GetString("qn_unlock_text7"));  // "OK"
}

void CrazyRobotCell::OnClickEffect(const CrazyRobotWeaponEffectModel& effect) {
    const auto levels = mModel->WShow.find(effect.I);
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect.I));
    if (levels == mModel->WShow.end() || !row) return;
    OrderedMap<int32_t, std::string> values;
    for (const auto& [level, value] : levels->second) values.Set(level, row->GetStringValue(value));
    OpenAlert<CrazyRobotWeaponEffectInfoAlert>()->SetData(Lang::GetString(row->Name),
                                                          Lang::GetString(row->Desc, row->GetStringValue(effect.V)),
                                                          std::string(row->Icon), values);
}

// The cards of what he has paid fly to the robot's level, and then the page shows the new one.
void CrazyRobotCell::OnUpgraded() {
    constexpr double flightSeconds = 0.6, stepSeconds = 0.5;
    for (const Ref<ItemCardWithNumber>& card : mCostCards) Play("E_CrazyRobot_update_01", card->Root());
    const auto flyToLevel = [=, this] {
        EndEffects();
        for (const Ref<ItemCardWithNumber>& card : mCostCards)
            Tween::Move(Play("E_CrazyRobot_update_fly", card->Root()), mLevelBadge->Position(), flightSeconds);
    };
    const auto swellLevel = [=, this] {
        EndEffects();
        Play("E_CrazyRobot_update_02", mLevelBadge);
        const Ref<TweenSequence> swell = Tween::Sequence();
        swell->Append(Tween::Scale(mLevelBadge, {2, 2, 1}, stepSeconds / 2));
        swell->Append(Tween::Scale(mLevelBadge, Vector3::One, stepSeconds / 2));
    };
    const auto showNewLevel = [this] {
        EndEffects();
        mActivity->RobotsChanged.OnNext();
    };
    mCelebration = Tween::Sequence();
    mCelebration->AppendInterval(stepSeconds)->AppendCallback({this, flyToLevel});
    mCelebration->AppendInterval(flightSeconds)->AppendCallback({this, swellLevel});
    mCelebration->AppendInterval(stepSeconds)->AppendCallback({this, showNewLevel});
}

Ptr<Node> CrazyRobotCell::Play(const std::string& effect, Ptr<Node> target) {
    const auto bundle = AssetBundleLocator::CreateWithFix("Activity/Prefab/CrazyRobot/" + effect);
    const Ref<UIEffectProperty> played = mEffects.emplace_back(CreateStandaloneEffect(bundle, "", mEffectPlace));
    played->Target()->SetPosition(target->Position());
    return played->Target();
}

void CrazyRobotCell::EndEffects() {
    for (const Ref<UIEffectProperty>& effect : std::exchange(mEffects, {})) RemoveStandaloneEffect(effect);
}

}  // namespace CrazyRobot
