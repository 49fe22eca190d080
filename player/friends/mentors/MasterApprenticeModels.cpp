/*
 * Turns the server's replies into the model that the views and red dots read: the player's
 * relationships, the requests, and the tasks of both roles. Each of the three Refresh methods
 * takes one reply and fills its own part, so the parts can be of different ages. Lists of players
 * are sorted as they are read. RemoveRelationship changes the relationships without a reply and
 * leaves the tasks alone, which is why the red dot methods ask first whether the relationship
 * still exists.
 */
#include "player/friends/mentors/MasterApprenticeModels.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/specs/RewardType.h"
#include "city/buildings/BuildingUtils.h"
#include "city/rewards/RewardItemFactory.h"
#include "engine/core/Sort.h"
#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/core/WorldMapSpec.h"

using RoleType = EnumMasterApprenticeRelationshipType;

void MasterApprenticePlayerModel::ParseFrom(const SFSObject& data) {
    SocialPlayerModel::ParseFrom(data);
    data.Read("lv", HQLv);
}

std::string MasterApprenticePlayerModel::GetDisplayName() const {
    return WorldMapSpec::GetFormattedPlayerNameFlat(AllianceAbbr, Name);
}

std::string MasterApprenticePlayerModel::PlaceText() const {
    return Lang::GetString(105249) + " " + BuildingUtils::GetEntireBuildLevelDisplayText(HQLv);  // "City level:"
}

int64_t MasterApprenticePlayerModel::GetSortKey() const {
    // A greater key comes first. Online, the key is the level, such as 30; offline, it is minus
    // the seconds since the player was last seen, so -60 after a minute and -86400 after a day.
    // Every positive level thus stands before them, and the minute before the day.
    return IsOnline ? HQLv : int64_t{LastOnlineTime} - TimeHelper::GetWorldTimestampInSec();
}

void MasterBigTaskModel::ParseFrom(const SFSObject& data) {
    data.Read("lv", Lv).Read("c_e", Exp).Read("m_e", MaxExp).Read("take", Received);
    const std::string name = data.EnsureGetUtfString("h");
    // An empty name stays empty and is not looked up as a text key.
    MasterName = name.empty() ? "" : Lang::GetString(name);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("ra"));
}

// ---- tasks ----

ItemPresenterInfoList MasterApprenticeTaskModel::RewardsIn(const SFSObject& data) const {
    ItemPresenterInfoList rewards = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
    // Experience comes as a number of its own, outside the "reward" list. It is made into a reward
    // item and put in front; without "exp" the list stays as it was read.
    if (SFSValue exp = data.GetData("exp"))
        rewards.insert(rewards.begin(),
                       RewardItemFactory::CreateRewardItem(EnumRewardType::R_MasterExp, exp.ToInt(), ""));
    return rewards;
}

std::string MasterApprenticeTaskModel::AdapterTips() const {
    // A master's task has its text built here from Des and Params; an apprentice's task keeps the
    // wording of the base class.
    return IsMasterTask ? FormatTexts(Lang::GetString(Des), Params) : GoalTaskModel::AdapterTips();
}

EnumActivityRewardItemStatusType MasterApprenticeTaskModel::AdapterStatusType() const {
    return GetReward ? EnumActivityRewardItemStatusType::HasGetType : GoalTaskModel::AdapterStatusType();
}

// ---- the whole ----

void MasterApprenticeModel::ReadPlayers(const SFSObject& data, const char* key, Players& players) {
    data.Take(key, players);
    SortBy(players, [](const auto& a, const auto& b) { return a->GetSortKey() > b->GetSortKey(); });
}

void MasterApprenticeModel::RefreshRelationShip(const SFSObject& data) {
    data.Read("master", Master);
    // HasMaster tests only the pointer, so a master without a Uid has to become null here, or the
    // views would show an empty card.
    if (Master && Master->Uid.empty()) Master = nullptr;
    ReadPlayers(data, "fellow_list", FellowList);
    ReadPlayers(data, "apprentice_list", ApprenticeList);
    data.Read("apprentice_lv_min", ApprenticeMinLv).Read("apprentice_lv_max", ApprenticeMaxLv);
    data.Read("master_lv_min", MasterMinLv).Read("m_lv_less_a", MasterMoreThanApprenticeLv);
    data.Read("mostly_apprentice", ApprenticeMax).Read("master_leave_days", MasterLeaveDays);
    // "apprentice_cost" is what an apprentice pays to leave the master.
    data.Read("apprentice_cost", RemoveMasterPrice).Read("a_l_d", ApprenticeLeaveDays);
    data.Read("m_s", RemoveApprenticePrice);
}

// The server names each list after what the player himself would be.
void MasterApprenticeModel::RefreshRequests(const SFSObject& data) {
    ReadPlayers(data, "apprentice_apply_info", MasterRequestList);
    ReadPlayers(data, "master_apply_info", ApprenticeRequestList);
}

void MasterApprenticeModel::RefreshTaskList(const SFSObject& data) {
    // Both lists are emptied first, so a role that the reply leaves out ends with no tasks. The
    // master's level and the apprentice's box are not reset: they keep their last values until
    // their own object arrives.
    MasterTaskList.clear();
    ApprenticeTaskList.clear();
    // Live servers may leave out the role that he doesn't have.
    if (const SFSObject asMaster = data.GetSFSObject("master_task_info")) {
        asMaster.Take("master_tasks", MasterTaskList);
        // The flag is set here, after the tasks are read, and AdapterTips depends on it.
        for (const Ref<MasterApprenticeTaskModel>& task : MasterTaskList) task->IsMasterTask = true;
        MasterTaskList = ClaimableFirst(MasterTaskList);
        if (const SFSObject level = asMaster.GetSFSObject("b_i")) MasterBigTask.ParseFrom(level);
    }
    if (const SFSObject asApprentice = data.GetSFSObject("apprentice_task_info")) {
        asApprentice.Take("apprentice_tasks", ApprenticeTaskList);
        ApprenticeTaskList = ClaimableFirst(ApprenticeTaskList);
        if (const SFSObject box = asApprentice.GetSFSObject("big")) ApprenticeBigTask->ParseFrom(box);
    }
}

void MasterApprenticeModel::RemoveRelationship(RoleType type, const std::string& uid) {
    if (type == RoleType::Apprentice) {
        std::erase_if(ApprenticeList, [&](const auto& player) { return player->Uid == uid; });
    } else {
        // The fellows are known only through the master, so they go with him. The uid is not
        // compared in this branch, as there is one master at most.
        Master = nullptr;
        FellowList.clear();
    }
}

bool MasterApprenticeModel::GetApprenticeTaskRedPoint() const {
    // The tasks and the box outlive the end of the relationship until the next task reply, so
    // without this test the dot could stay lit for a player who has no master.
    return HasMaster() &&
           (ApprenticeBigTask->CanReceive() ||
            std::ranges::any_of(ApprenticeTaskList, [](const auto& task) { return task->CanReceive(); }));
}

bool MasterApprenticeModel::GetMasterTaskRedPoint() const {
    return HasApprentice() && (MasterBigTask.CanReceive() || std::ranges::any_of(MasterTaskList, [](const auto& task) {
                                   return task->CanReceive();
                               }));
}
