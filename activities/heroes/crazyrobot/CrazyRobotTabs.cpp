/*
 * Builds the tabs of a robot's page from one shared model. Binding stores that model and redraws
 * the tab, so it has to come before the other calls, which read the model without a check. Costs
 * and Button describe the next step, and Confirm takes it by sending a request, offering packs or
 * showing a toast. Nothing here changes the model itself, so a tab shows a new state only when it
 * is bound or refreshed again. The helpers at the top turn model lists into costs and into rows
 * that compare effects.
 */
#include "activities/heroes/crazyrobot/CrazyRobotTabs.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/crazyrobot/CrazyRobotItems.h"
#include "activities/heroes/crazyrobot/CrazyRobotOperation.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/combat/BattleTables.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Parse.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/IapTypes.h"
#include "progression/purchases/PackOffers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/EffectLevelsAlert.h"
#include "ui/alerts/ToastOf.h"

namespace CrazyRobot {

namespace {

// Leaves Need null, so HasCondition is false for each of these costs. Only the parts in
// CrazyRobotAttributes carry one.
std::vector<CrazyRobotTab::Cost> CostsOf(const ItemPresenterInfoList& items) {
    std::vector<CrazyRobotTab::Cost> costs;
    for (const Ref<ItemPresenterInfo>& item : items) costs.push_back({item->Id, item->Count.Value()});
    return costs;
}

// An empty list counts as held, so a step that costs nothing can be taken at once.
bool IsHeld(const ItemPresenterInfoList& costs) {
    return std::ranges::all_of(costs, [](const Ref<ItemPresenterInfo>& cost) {
        return Bag().IsEnoughItemCount(cost->Id, cost->Count.Value());
    });
}

// 0: no effect has that id.
template <class Effects>
float ValueIn(const Effects& effects, GameEffect id) {
    // The loop doesn't stop at a match, so if an id came twice the later value would count.
    float value = 0;
    for (const auto& effect : effects)
        if (effect->I == id) value = effect->V;
    return value;
}

// Some sentences have a sign and a % of their own: "Construction speed +{0}%".
std::string SentenceOf(const Game_EffectConfigLine& effect, float value) {
    const std::string_view key = effect.Desc.empty() ? "robot_weapon_effect_desc" : effect.Desc;  // "At present: {0}"
    // The sentence is first fetched without a value, just to look for the placeholder. If a %
    // follows it, the bare number goes in: 2 gives "Construction speed +2%". Otherwise the effect
    // formats the value, sign and unit included: 3 gives "At present: +3%". Formatting in both
    // cases would double the sign and the %.
    const bool isSigned = Lang::GetString(key).find("{0}%") != std::string::npos;
    return isSigned ? Lang::GetString(key, value) : Lang::GetString(key, effect.GetStringValue(value));
}

// The two overloads let CompareEffects serve both kinds of effect. Those of a weapon have no
// ratio, so they get 0.
float RatioOf(const CrazyRobotEfModel& effect) { return effect.R; }
float RatioOf(const CrazyRobotWeaponEffectModel&) { return 0; }

// A row for each effect that there is now or that the next step brings, with both values.
template <class Effects>
RefList<CrazyRobotBuffModel> CompareEffects(const Effects& now, const Effects& next, bool active) {
    // With 68 at 2 now, and 68 at 4 and 70 at 1 next, the rows are 68 from 2 to 4 and then 70 from
    // 0 to 1. An effect that is missing from the next step gets 0 as its next value, which is also
    // what happens at the last level.
    RefList<CrazyRobotBuffModel> rows;
    for (const auto& effect : now)
        rows.push_back(
            Make<CrazyRobotBuffModel>(effect->I, effect->V, ValueIn(next, effect->I), RatioOf(*effect), active));
    // Only effects that the first loop hasn't shown, or they would get two rows.
    for (const auto& effect : next)
        if (std::ranges::none_of(now, [&](const auto& each) { return each->I == effect->I; }))
            rows.push_back(Make<CrazyRobotBuffModel>(effect->I, 0.0f, effect->V, RatioOf(*effect), active));
    return rows;
}

constexpr const char* robotWithWideWeapon = "11100";

// ShowPicture searches this by robot id. A robot without a row just gets no effect over its
// picture.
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

CrazyRobotTab::CrazyRobotTab() : mActivity(GetActivity<CrazyRobotOperation>()) {}

// The model has to be set before RefreshView, which reads it, and it mustn't be null.
void CrazyRobotTab::Binding(const Ref<CrazyRobotModel>& robot) {
    mModel = robot;
    RefreshView();
}

bool CrazyRobotTab::Cost::HasCondition() const { return Need && !Need->AC.empty(); }

// ---- what it gives ----

void CrazyRobotAttributes::RefreshView() {
    // The rows are active only for a robot that he owns. For others they show what it would bring.
    CrazyRobotBuffCell::ShowAll(*this, Root(), CompareEffects(mModel->Efs, mModel->Nefs, mModel->IsOwned()));
}

// Need points into the model's own parts without owning them, so the costs mustn't be kept longer
// than the model. No next effects means no next level, hence no costs, which matches the
// "max_level" case in Button.
std::vector<CrazyRobotTab::Cost> CrazyRobotAttributes::Costs() const {
    std::vector<Cost> costs;
    if (!mModel->Nefs.empty())
        for (const Ref<CrazyRobotNiModel>& part : mModel->Nis)
            costs.push_back({NumberOrZero(part->I), part->C, part.Raw()});
    return costs;
}

// The cases go from the most settled to the least: highest level, owned, all parts there, parts
// missing. An owned robot that lacks parts says "Find more" only if both switches are on, else
// "Upgrade". One that isn't owned and lacks parts gets the green "get_direct" only if packs are
// offered and the switches don't lead him elsewhere.
CrazyRobotTab::ButtonLook CrazyRobotAttributes::Button() const {
    constexpr int32_t goAndGet = 162676;  // "Find more"
    const bool isComplete = mActivity->DataProvider->isAllItemUnlock(mModel->Nis);
    const bool leadsToPacks =
        Tuning().Switch.ItemSwitch.GiftPackJumpSwitch && Tuning().Switch.ClientSwitches.RobotJumpSwitch;
    if (mModel->IsOwned() && mModel->Nefs.empty())
        return {.Text = Lang::GetString("max_level"), .IsGreen = true, .IsEnabled = false};
    if (mModel->IsOwned()) return {.Text = Lang::GetString(!isComplete && leadsToPacks ? goAndGet : Lang::Upgrade)};
    if (isComplete) return {.Text = Lang::GetString("airplane_active")};
    if (leadsToPacks || !PackOffers::AreOffered()) return {.Text = Lang::GetString(goAndGet)};
    return {.Text = Lang::GetString("get_direct"), .IsGreen = true};
}

// The base is checked before both activation and packs, so a player who is refused there neither
// sends a request nor gets an offer.
void CrazyRobotAttributes::Confirm() {
    if (mModel->IsOwned()) return ConfirmUpgrade();
    if (mActivity->IsRefusedByBase(*mModel)) return;
    if (mActivity->DataProvider->isAllItemUnlock(mModel->Nis)) return mActivity->SendActive(mModel->RobotId());
    mActivity->OfferPacks(mModel->RobotId());
}

void CrazyRobotAttributes::ConfirmUpgrade() {
    if (mModel->IsMaxLv()) return;
    if (mActivity->DataProvider->isAllItemUnlock(mModel->Nis))
        return mActivity->SendUpgrade(mModel->RobotId(), WhenUpgraded);
    if (!PackOffers::AreOffered()) return ToastOf(Lang::CantBeHad);
    // Captures the id and calls a static function, so the answer doesn't depend on this tab still
    // being there.
    UIManager::CreateConfirmAlert(Lang::GetString(163468),  // "You lack parts for this. Robot packs hold them."
                                  [id = mModel->RobotId()] { CrazyRobotOperation::OfferPacks(id); });
}

// ---- its skills ----

// Of the skills that it hasn't learned, the one for the lowest level.
Ref<CrazyRobotRsiModel> CrazyRobotSkills::NextSkill() const {
    // Null if all are learned or there are none; Costs, Button and Confirm each handle that. If
    // two share the lowest level, the first in the list stays, since the comparison is strict.
    Ref<CrazyRobotRsiModel> next;
    for (const Ref<CrazyRobotRsiModel>& skill : mModel->Rsis)
        if (!mModel->HasLearned(skill->Rs) && (!next || skill->L < next->L)) next = skill;
    return next;
}

void CrazyRobotSkills::RefreshView() {
    // A copy, because the model's list must keep its entries: their positions are needed below.
    RefList<CrazyRobotRsiModel> skills = mModel->Rsis;
    // Leaves out skills that our tables lack.
    std::erase_if(skills, [](const auto& skill) { return !RtsskillstestConfig::GetDataById(NumberOrZero(skill->Rs)); });
    ShowItems<CrazyRobotRTSSkillCell>(
        Root(), skills, [this](CrazyRobotRTSSkillCell& cell, const Ref<CrazyRobotRsiModel>& skill) {
            // Its place among all skills tells what unlocks it.
            const auto place = std::ranges::find(mModel->Rsis, skill) - mModel->Rsis.begin();
            // If the first of three skills is left out above, the other two still get places 1 and
            // 2, not 0 and 1.
            cell.SetData(NumberOrZero(skill->Rs), static_cast<int32_t>(place), mModel->HasLearned(skill->Rs));
        });
}

std::vector<CrazyRobotTab::Cost> CrazyRobotSkills::Costs() const {
    const Ref<CrazyRobotRsiModel> next = NextSkill();
    return next ? CostsOf(next->Ris) : std::vector<Cost>();
}

CrazyRobotTab::ButtonLook CrazyRobotSkills::Button() const {
    const bool isDone = mModel->IsOwned() && !NextSkill();
    // "All learned", "Reform"
    return {.Text = Lang::GetString(isDone ? 164418 : 160768), .IsGreen = isDone, .IsEnabled = !isDone};
}

// The level is checked before the items, so he isn't offered packs for a skill that the robot
// can't learn yet. At level 2, with the next skill at level 3, he gets the toast even if he holds
// everything. The request names the skill by its level, not by its id.
void CrazyRobotSkills::Confirm() {
    const Ref<CrazyRobotRsiModel> skill = NextSkill();
    if (!skill) return;
    if (mModel->L < skill->L) return ToastOf("robot_reform8", skill->L);  // "The robot needs level {0} for this."
    if (IsHeld(skill->Ris)) return mActivity->SendRTSActive(mModel->RobotId(), skill->L);
    if (!PackOffers::AreOffered()) return ToastOf(Lang::CantBeHad);
    std::vector<int32_t> items;
    for (const Ref<ItemPresenterInfo>& item : skill->Ris) items.push_back(item->Id);
    PackOffers::Show(EnumIAPItemType::TriggerIapType10, items);
}

// ---- its weapon ----

void CrazyRobotWeapon::OnBind(Binder& node) {
    node("Picture/mSprWeapon", mPicture)("Picture/mNodeWeaponAni", mEffectPlace)("mLblWeaponName", mName);
    node("mNodeWeaponEffect1", mEffectCards)("mNodeWeaponEffect2", mEffectRows);
}

void CrazyRobotWeapon::RefreshView() {
    const CrazyRobotModel& robot = *mModel;
    ShowPicture();
    mName->SetText(
        Format("{0}   (Lv {1}/{2})", Lang::GetString("robot_weapon_" + robot.RobotId()), robot.Wl, robot.Wlm));
    ShowEffects();
}

std::vector<CrazyRobotTab::Cost> CrazyRobotWeapon::Costs() const {
    return mModel->NextWeaponInfo ? CostsOf(mModel->NextWeaponInfo->Cost) : std::vector<Cost>();
}

// Depends on NextWeaponInfo just as Costs and Confirm do, so the three agree on whether a step is
// left.
CrazyRobotTab::ButtonLook CrazyRobotWeapon::Button() const {
    const bool isDone = mModel->IsOwned() && !mModel->NextWeaponInfo;
    // "Upgrade"
    return {.Text = Lang::GetString(isDone ? "max_level" : "102104"), .IsGreen = isDone, .IsEnabled = !isDone};
}

void CrazyRobotWeapon::ShowPicture() {
    constexpr Vector2 pictureSize{132, 132}, widePictureSize{292, 180};
    const CrazyRobotModel& robot = *mModel;
    mPicture->SetHotImageId("crazy_robot_weapon_" + robot.RobotId());
    // Set on each refresh, so a tab that showed the wide weapon goes back to the normal size for
    // another robot.
    mPicture->GetNode()->SetSize(robot.RobotId() == robotWithWideWeapon ? widePictureSize : pictureSize);
    // Each refresh creates the effect anew and ties it to mEffect. Without this the old ones would
    // pile up.
    mEffect.Clear();
    for (const auto& row : weaponEffects)
        if (robot.RobotId() == row.robot)
            CreateRemoteEffect(AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle"), row.effect,
                               mEffectPlace, 0, /*includeLoadDuration=*/false, nullptr, &mEffect);
}

void CrazyRobotWeapon::ShowEffects() {
    using Effects = RefList<CrazyRobotWeaponEffectModel>;
    const CrazyRobotModel& robot = *mModel;
    const Effects now = robot.CurrentWeaponInfo ? robot.CurrentWeaponInfo->Effect : Effects();
    const Effects next = robot.NextWeaponInfo ? robot.NextWeaponInfo->Effect : Effects();
    const auto bind = [&](GameEffectCard& card, const Ref<CrazyRobotWeaponEffectModel>& effect) {
        // The handler holds its own Ref to the effect, since the list that it comes from is local
        // to this method.
        card.SetData(*effect, {this, [this, effect] { OnClickEffect(*effect); }});
        if (!robot.IsMaxLv()) card.SetLocked();  // it doesn't count yet
    };
    ShowItems<GameEffectCard>(mEffectCards, now, bind);
    // A weapon counts only once its robot has the highest level. Until then the rows go from 0 to
    // the weapon's present values and are inactive: an effect of 2 shows as 0 to 2. From then on
    // they compare the present weapon with the next one.
    CrazyRobotBuffCell::ShowAll(*this, mEffectRows,
                                robot.IsMaxLv() ? CompareEffects(now, next, /*active=*/true)
                                                : CompareEffects(Effects(), now, /*active=*/false));
}

// The robot's level comes first: below the highest, neither a request nor packs are of use,
// whatever he holds.
void CrazyRobotWeapon::Confirm() {
    if (!mModel->NextWeaponInfo) return;
    if (!mModel->IsMaxLv()) return ToastOf(165392, mModel->Lm);  // "The weapon can be upgraded once the robot..."
    if (IsHeld(mModel->NextWeaponInfo->Cost))
        mActivity->SendWeaponUpgrade(mModel->RobotId());
    else
        mActivity->OfferPacks(mModel->RobotId());
}

void CrazyRobotWeapon::OnClickEffect(const CrazyRobotWeaponEffectModel& effect) {
    const auto levels = mModel->WShow.find(effect.I);
    const auto row = Game_EffectConfig::GetDataById(static_cast<int32_t>(effect.I));
    // Without values for the levels or a row in the config there is nothing to explain, so the
    // click does nothing.
    if (levels == mModel->WShow.end() || !row) return;
    OrderedMap<int32_t, std::string> values;
    for (const auto& [level, value] : levels->second) values.Set(level, row->GetStringValue(value));
    OpenAlert<CrazyRobotWeaponEffectInfoAlert>()->SetData(Lang::GetString(row->Name), SentenceOf(*row, effect.V),
                                                          std::string(row->Icon), values);
}

}  // namespace CrazyRobot
