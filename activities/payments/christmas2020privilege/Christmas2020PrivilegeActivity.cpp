/*
 * Keeps the state of a privilege that strengthens the player and pays rewards over time, and
 * answers questions about its bonuses. Replies to the panel and claim requests go through
 * Info.ParseFrom, then TellChanged sets the bulb and informs the page. The effects themselves are
 * added to shared sums outside the model, so whoever adds them must know they aren't in there yet.
 * The functions at the end read those sums while the event is open, and double them for listed
 * ids.
 */
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeActivity.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeView.h"
#include "activities/payments/prerecharge/PreRechargeNewActivity.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "ui/core/UIManager.h"

namespace Christmas2020Privilege {

ACTIVITY_MAKER(Christmas2020PrivilegeActivity, Christmas2020PrivilegeView)

// ---- what is known of it ----

namespace {

// Turns "12;34" into "12" and "34". The parts are only views into ids, so they are copied into
// strings before it goes out of scope.
std::vector<std::string> ReadIds(const SFSObject& data, const char* key) {
    const std::string ids = data.EnsureGetUtfString(key);
    const std::vector<std::string_view> parts = Split(ids, ';');
    return {parts.begin(), parts.end()};
}

}  // namespace

void Christmas2020PrivilegeModel::ParseFrom(const SFSObject& data) {
    SkinActivityInfoV2::ParseFrom(data);
    // The check keeps the list already known when a reply leaves it out.
    if (data.ContainsKey("h_l")) HeroList = ReadIds(data, "h_l");
    if (data.ContainsKey("e_l")) EquipList = ReadIds(data, "e_l");
    data.Take("e_id", ExchangeId).Take("b", Buy).Take("n_t", NextRewardTime);
    if (const SFSArray rewards = data.GetSFSArray("ra")) Rewards = RewardItemFactory::CreateRewardItems(rewards);
    // The pairs keep the order in which the lines came, and the page numbers them by it. A key
    // that is already there keeps its first value.
    for (const SFSObject& line : data.GetSFSArray("display").Objects()) {
        const std::string key = line.EnsureGetUtfString("c_id");
        // Each reply lists all lines again.
        if (std::ranges::count(DesDic, key, &std::pair<std::string, std::string>::first) == 0)
            DesDic.emplace_back(key, line.EnsureGetUtfString("e_v"));
    }
    // This adds and doesn't set: with 20 in the sum, another reply that lists the same 20 would
    // make it 40.
    AddEffects(data);
}

// It can be const because the values go into the shared sums, not into this model.
void Christmas2020PrivilegeModel::AddEffects(const SFSObject& data) const {
    for (const SFSObject& effect : data.GetSFSArray("e").Objects())
        GameEffects().AddEffectValue(GameEffect{effect.EnsureGetInt("id")}, effect.EnsureGetFloat("v"),
                                     GESourceType::Christmas2020Privilege);
}

// The clock must have passed NextRewardTime; in that very second the reward isn't due yet. With
// the time at 0, a buyer can claim at once.
bool Christmas2020PrivilegeModel::CanClaim() const {
    return Buy && NextRewardTime < TimeHelper::GetWorldTimestampInSec();
}

// ---- the event ----

std::string Christmas2020PrivilegeActivity::GetTipStr() {
    return Lang::GetString("christmas2020_privilege_rule", Info.DisplayName(),
                           TimeHelper::GetGameSampleTimeString(static_cast<double>(Info.EndTime)));
}

// "effect" has cleared the sums of all effects; without it they would count twice.
void Christmas2020PrivilegeActivity::OnRenewInfoData(const SFSObject& element, const SFSObject& data) {
    if (!data.ContainsKey("effect")) return;
    element.Take("b", Info.Buy);
    Info.AddEffects(element);
}

void Christmas2020PrivilegeActivity::SendGetData() {
    Request("christmas.2020.privilege.panel").Loading().Send({this, &Christmas2020PrivilegeActivity::OnData});
}

// In this reply, "ra" lists what he has received, not the possible rewards.
void Christmas2020PrivilegeActivity::SendGetReward() {
    const auto onClaimed = [this](const SFSObject& reply) {
        // The copy must be taken before ParseFrom and put back before TellChanged, or the page
        // would show the received items as the possible ones.
        const ItemPresenterInfoList possibleRewards = Info.Rewards;
        Info.ParseFrom(reply);
        Info.Rewards = possibleRewards;
        TellChanged();
    };
    Request("christmas.2020.privilege.reward").Waiting().Send(Rewarding("ra", {this, onClaimed}));
}

void Christmas2020PrivilegeActivity::OnData(const SFSObject& reply) {
    Info.ParseFrom(reply);
    TellChanged();
}

void Christmas2020PrivilegeActivity::TellChanged() {
    // The bulb is set first, so that listeners to ModelChanged find it up to date.
    Info.Bulb.SetValue(Info.CanClaim());
    ModelChanged.OnNext();
}

// Other events sell packs of the same type, too.
void Christmas2020PrivilegeActivity::HandlePurchase(GoldExchangeItem& pack, const SFSObject& data) {
    if (pack.Type != EnumIapType::CHRISTMAS2020_PRIVILEGE || pack.Id != Info.ExchangeId) return;
    // After a lost line its delivery may come again, when the login's data have brought the effects already.
    if (!std::exchange(Info.Buy, true)) Info.AddEffects(data);
    // Set without asking CanClaim, as the new NextRewardTime comes only with the panel requested
    // below. That reply then sets the bulb from it.
    Info.Bulb.SetValue(true);
    ModelChanged.OnNext();
    // The pack may also bring vouchers.
    const Ptr<PreRecharge::PreRechargeNewActivity> vouchers = GetActivity<PreRecharge::PreRechargeNewActivity>();
    if (vouchers && vouchers->State() == EnumActivityState::Open) vouchers->Info.ParsePurchase(data);
    SendGetData();
    UIManager::CreateConfirmAlert(Lang::GetString("christmas2020_privilege_buy_success", Info.DisplayName()));
}

}  // namespace Christmas2020Privilege

// ---- what others ask ----

namespace {

using Christmas2020Privilege::Christmas2020PrivilegeActivity;

// A missing event and one that isn't open both give nullptr, so callers have a single case to
// check.
Ptr<Christmas2020PrivilegeActivity> OpenPrivilege() {
    const Ptr<Christmas2020PrivilegeActivity> activity = GetActivity<Christmas2020PrivilegeActivity>();
    return activity && activity->State() == EnumActivityState::Open ? activity : nullptr;
}

// The lists hold ids as text, so the number is compared as text: 2086 matches "2086" but not
// "02086".
bool Contains(const std::vector<std::string>& ids, int32_t id) {
    return std::ranges::count(ids, std::to_string(id)) > 0;
}

// A sum of 20 gives 20 for an id that isn't listed and 40 for one that is.
float PrivilegeGain(GameEffect effect, bool isTwice) {
    const float value = Systems().BuffComputation()->SumAllGameEffect(effect).FloatValue();
    return isTwice ? 2 * value : value;
}

}  // namespace

// This doesn't look at Buy, so a listed hero counts as listed before the purchase, too.
bool Christmas2020PrivilegeSpec::IsInHeroList(int32_t specId) {
    const auto privilege = OpenPrivilege();
    return privilege && Contains(privilege->Info.HeroList, specId);
}

// Buy isn't tested here either. What the purchase changes is the sum, which AddEffects raises.
float Christmas2020PrivilegeSpec::CalculateSkillExtraValue(int32_t specId) {
    const auto privilege = OpenPrivilege();
    return privilege
               ? PrivilegeGain(GameEffect::HERO_SKILL_ATTRIBUTE_INCREASED, Contains(privilege->Info.HeroList, specId))
               : 0;
}

float Christmas2020PrivilegeSpec::CalculateEquipExtraValue(int32_t equipId) {
    const auto privilege = OpenPrivilege();
    return privilege ? PrivilegeGain(GameEffect::AIR_FORCE_EQUIPMENT_ATTRIBUTE_INCREASE,
                                     Contains(privilege->Info.EquipList, equipId))
                     : 0;
}
