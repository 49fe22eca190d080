/*
 * Reads the battery event's data from the server and presents achievements to the shared reward
 * rows. The day's task and the achievements use one type, so both get the same limits and texts.
 * Parsing the whole model ends with sorting the achievements, an order on which FirstAchivement
 * builds.
 */
#include "activities/alliances/allianceinteract/AllianceInteractModel.h"

#include "app/localization/Lang.h"
#include "city/rewards/RewardItemFactory.h"

namespace AllianceInteract {

void AllianceInteractAchivementModel::ParseFrom(const SFSObject& data) {
    data.Read("id", Id).Read("progress", Process).Read("accomplish", Target).Read("reward_status", Status);
    // Needs both values read first. 37 charges for a target of 30 show as "30/30", and Target -
    // Process can't fall below zero.
    Process = std::min(Process, Target);
    Rwd = RewardItemFactory::Parse2RewardList(data.GetSFSArray("reward"));
}

// "{0} {0:charge|charges} in all"
std::string AllianceInteractAchivementModel::AdapterTips() const { return Lang::GetString("AllianceInteract_15"); }
std::string AllianceInteractAchivementModel::AdapterProgressValue() const { return Format("{0}/{1}", Process, Target); }

// Status is read from server data, so the default covers a value outside the three known ones.
EnumActivityRewardItemStatusType AllianceInteractAchivementModel::AdapterStatusType() const {
    using enum EnumActivityRewardItemStatusType;
    switch (Status) {
        case EnumAllianceInteractRwdStatus::CanReceive: return GetType;
        case EnumAllianceInteractRwdStatus::CantReceive: return EnableType;  // its button leads to the task
        case EnumAllianceInteractRwdStatus::Received: return HasGetType;
        default: return DisableType;
    }
}

void AllianceInteractHelpModel::ParseFrom(const SFSObject& data) {
    data.Take("uname", PlayerName).Take("time", Time).Take("t", HelpTimes);
}

void AllianceInteractModel::ParseFrom(const SFSObject& data) {
    data.Read("my_times", CurRechargeTimes).Read("my_day_limit", RechargeLimitPerDay);
    data.Read("other_day_limit", HelpLimitPerDay).Read("rh_max", ReceiveHelpMax);
    data.Read("cd", RequestHelpCD).Read("flush_time", TaskRefreshTime);
    // CurTask is filled in place. It exists from the start, as not yet reached, so it can be read
    // before the first reply.
    data.Take("mission_info", *CurTask).Take("help_info", HelpList).Take("achievements", AchivementList);
    SortAchivements();
}

void AllianceInteractModel::SortAchivements() {
    AchivementList = ClaimableFirst(AchivementList, &AllianceInteractAchivementModel::Target);
}

// Null tells that no achievement has this status, which callers also use as a plain yes-or-no
// question.
Ptr<AllianceInteractAchivementModel> AllianceInteractModel::FirstAchivement(
    EnumAllianceInteractRwdStatus status) const {
    const auto found = std::ranges::find(AchivementList, status, &AllianceInteractAchivementModel::Status);
    return found == AchivementList.end() ? nullptr : *found;
}

}  // namespace AllianceInteract
