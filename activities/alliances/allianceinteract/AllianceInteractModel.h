#pragma once
// What the server sends about the alliance battery: its tasks, and who has helped.

#include "activities/framework/views/ActivityRewardItem.h"
#include "net/data/SFSObject.h"

namespace AllianceInteract {

enum class EnumAllianceInteractRwdStatus { CanReceive, CantReceive, Received };

// An achievement, or the day's task.
struct AllianceInteractAchivementModel : ISFSModel, IActivityRewardItemDataAdapter {
    void ParseFrom(const SFSObject& data) override;

    std::string AdapterTips() const override;
    std::string AdapterTipsValue() const override { return std::to_string(Target); }
    std::string AdapterProgressValue() const override;
    EnumActivityRewardItemStatusType AdapterStatusType() const override;
    ItemPresenterInfoList AdapterItemList() const override { return Rwd; }

    std::string Id;
    int32_t Process = 0, Target = 0;
    ItemPresenterInfoList Rwd;
    EnumAllianceInteractRwdStatus Status = EnumAllianceInteractRwdStatus::CantReceive;
};

// An ally who has charged the player's battery.
struct AllianceInteractHelpModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override;

    std::string PlayerName;
    std::string Time;       // of the ally's last charge, as it is shown: "14:05"
    int32_t HelpTimes = 0;  // today
};

struct AllianceInteractModel {
    void ParseFrom(const SFSObject& data);
    void SortAchivements();
    Ptr<AllianceInteractAchivementModel> FirstAchivement(EnumAllianceInteractRwdStatus status) const;
    bool CanRecharge() const { return CurRechargeTimes < RechargeLimitPerDay; }

    int32_t CurRechargeTimes = 0, RechargeLimitPerDay = 0;  // how often he has charged today, and may
    int32_t HelpLimitPerDay = 0, ReceiveHelpMax = 0;        // how often a day he may help allies, and be helped
    int32_t RequestHelpCD = 0;                              // seconds between two calls for help
    int32_t TaskRefreshTime = 0;                            // when the next day begins: world seconds
    Ref<AllianceInteractAchivementModel> CurTask = Make<AllianceInteractAchivementModel>();
    RefList<AllianceInteractAchivementModel> AchivementList;
    RefList<AllianceInteractHelpModel> HelpList;
};

}  // namespace AllianceInteract
