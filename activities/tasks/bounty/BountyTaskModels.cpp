/*
 * Parses the bounties' event data, tasks, box and ranking, and derives from them the red dots, his
 * rank and his rewards. Later replies are parsed into the same BountyTaskInfoModel, so a field
 * that a reply lacks keeps its former value unless Reset has cleared it. The bonuses come from the
 * config tables instead, through a fixed range of status ids.
 */
#include "activities/tasks/bounty/BountyTaskModels.h"

#include "activities/common/tasks/ActivityTaskTitles.h"
#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"
#include "config/general/PresentationTables.h"
#include "engine/text/Parse.h"

namespace Bounty {

void BountyTaskDataCom::ParseFrom(const SFSObject& data) {
    DefaultSkinActivityInfo::ParseFrom(data);
    if (SFSValue on = data.GetData("refresh_bulb")) SetRefreshBulb(on.ToBool());
}

void BountyTaskDataCom::SetRefreshBulb(bool on) {
    mHasFreeRefresh = on;
    // Turning the flag off leaves Bulb as it is, since Bulb may also be lit for a reward.
    if (on) Bulb.SetValue(true);
}

// ---- tasks ----

void BountyTaskTaskModel::ParseFrom(const SFSObject& data) {
    data.Take("id", Id).Take("type", Type).Take("point", Point).Take("cn", Cn).Take("tn", Tn);
    Rwds = RewardItemFactory::Parse2RewardList(data.GetSFSArray("rwd"));
}

std::string BountyTaskTaskModel::AdapterTips() const { return GetActivityTaskTitle(Type); }
std::string BountyTaskTaskModel::AdapterTipsValue() const { return Format("{0}/{1}", Cn, Tn); }

EnumActivityRewardItemStatusType BountyTaskTaskModel::AdapterStatusType() const {
    return IsFinished() ? EnumActivityRewardItemStatusType::GetType : EnumActivityRewardItemStatusType::EnableType;
}

void BountyTaskInfoModel::ParseFrom(const SFSObject& data) {
    data.Take("co", Co).Take("al", Al).Take("tc", Tc).Take("mn", Mn).Take("gn", Gn);
    data.Take("status", Staus).Take("task", Tasks);
    if (const SFSArray records = data.GetSFSArray("con_rwd")) ConRwds = RewardItemFactory::Parse2RewardList(records);
}

void BountyTaskInfoModel::Reset() {
    Co = Al = Tc = Mn = 0;
    ConRwds.clear();
}

// Before any data, Co and Al are both 0 and the box counts as full; Co != 0 keeps that from
// lighting the red dot. A finished task is enough on its own, even with no box left.
bool BountyTaskInfoModel::HasReward() const {
    return (HasBoxesLeft() && IsBoxFull() && Co != 0) || std::ranges::any_of(Tasks, &BountyTaskTaskModel::IsFinished);
}

// ---- ranks ----

namespace {

using Users = ActivityRankRewardMergeModel::Users;

// Each member's I is its rank, from 0.
std::shared_ptr<Users> ByRank(const RefList<RankRewardModel>& members) {
    // A place whose rank no member has stays null, and a rank beyond the list is left out: of
    // three members with I 0, 1 and 5, the last is dropped and place 2 is null.
    const auto users = std::make_shared<Users>(members.size());
    for (const Ref<RankRewardModel>& member : members)
        if (member->I >= 0 && member->I < std::ssize(*users)) (*users)[member->I] = member;
    return users;
}

}  // namespace

void BountyTaskRankModel::ParseFrom(const SFSObject& data) {
    RefList<RankRewardModel> members;
    data.Take("member", members).Read("rankReward", Brackets);
    Own = PlayerRankRewardModel::OfSelf(data.EnsureGetLong("p"));

    for (const Ref<RankRewardModel>& member : members)
        if (member->UserInfo.Uid == Own->RankRewardModel->UserInfo.Uid) Own->Rank = member->I + 1;
    const std::shared_ptr<Users> users = ByRank(members);
    for (const Ref<ActivityRankRewardMergeModel>& bracket : Brackets) {
        // The brackets share one list, indexed by rank from 0, while Min and Max are compared with
        // a rank from 1 and both belong to the bracket.
        bracket->AllUsers = users;
        if (bracket->Min <= Own->Rank && Own->Rank <= bracket->Max) Own->Rewards = bracket->Rewards;
    }
}

// ---- bonuses ----

namespace {
constexpr int32_t firstBuff = 502819, buffCount = 7, buffWithoutPercentage = 502821;
bool IsBuff(int32_t status) { return status >= firstBuff && status < firstBuff + buffCount; }
}  // namespace

std::vector<BountyTaskBuffModel> BountyTaskBuffModel::All() {
    std::vector<BountyTaskBuffModel> all;
    for (int32_t i = 0; i < buffCount; ++i) all.push_back({firstBuff + i});
    return all;
}

int32_t BountyTaskBuffModel::GetTime() const {
    const auto row = StatusConfig::GetDataById(StatusId);
    return row ? row->Time : 0;
}

std::string BountyTaskBuffModel::GetName() const {
    const auto row = StatusConfig::GetDataById(StatusId);
    if (!row || !IsBuff(StatusId)) return "";
    // Texts and icons are numbered from 1: status 502820 takes consume_buff2 and
    // bounty_buff_2.png.
    const std::string text = Lang::GetString(Format("consume_buff{0}", StatusId - firstBuff + 1));
    const std::string minutes = Format("{0:N0}", row->Time / 60);
    if (StatusId == buffWithoutPercentage) return Format(text, minutes);
    // An effect without exactly two parts gives 0%. With "x;20" and a time of 1800 seconds, the
    // text receives 20% and 30.
    const std::vector<std::string_view> effect = Split(row->Effect, ';');  // "effect;percentage"
    return Format(text, Format("{0}%", effect.size() == 2 ? NumberOrZero(effect[1]) : 0), minutes);
}

std::string BountyTaskBuffModel::GetIconName() const {
    return IsBuff(StatusId) ? Format("bounty_buff_{0}.png", StatusId - firstBuff + 1) : "";
}

}  // namespace Bounty
