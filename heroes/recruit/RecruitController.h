#pragma once
// The lotteries of robots and planes: Systems().Player()->RecruitCtrl.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class PlayerSystem;

enum class EnumRecruitType { None = -1, Hero, Robot, Airplane };
enum class EnumRecruitKind { Common, Advanced };
enum class EnumRecruitPayType { None = -1, Free, Item, Gold };

// One pool. Times are seconds of the world.
struct RecruitIntegrateModel : ISFSModel {
    EnumRecruitType RecruitType = EnumRecruitType::None;
    EnumRecruitKind RecruitKind = EnumRecruitKind::Common;
    std::string SId, FaqId;                      // SId: its id in requests
    ItemPresenterInfoList PoolDatas, ShowDatas;  // all prizes, and the best
    int32_t CostItemId = 0, CostItemCount = 0, OnceCostGoldCount = 0, TenCostGoldCount = 0;
    int64_t OnceNextFreeTime = 0, TenNextFreeTime = 0;        // 0: never
    int32_t OnceRecruitTimeSlot = 0, TenRecruitTimeSlot = 0;  // as sent; nothing reads them
    // Each TargetTimes draws bring one of ShowDatas on top; CurTimes counts towards the next. A target of 0: never.
    int32_t CurTimes = 0, TargetTimes = 0;
    int32_t UnLockLv = 0;  // of the headquarters
    int32_t ShowType = 0;  // other than 0: on offer until EndTime
    int64_t StartTime = 0, EndTime = 0;

    void ParseFrom(const SFSObject& data) override;
    void ParseDraws(const SFSObject& data);

    int64_t NextFreeTime(bool isTen) const { return isTen ? TenNextFreeTime : OnceNextFreeTime; }
    int32_t NeedCount(bool isTen) const { return CostItemCount * (isTen ? 10 : 1); }
    bool IsFree(bool isTen) const;
    bool IsLocked() const;
};

class RecruitController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    bool RecruitRobotSwitch = false, RecruitPlaneSwitch = false;
    int32_t RobotRecruitUnlockLv = 0, PlaneRecruitUnlockLv = 0;
    bool RobotRecruitBulb = false, PlaneRecruitBulb = false;  // a free draw waits
    EnumRecruitType CurRecruitType = EnumRecruitType::None;   // whose pools are shown
    RefList<RecruitIntegrateModel> RecruitIntegrateList;      // of the type fetched last

    void ParsePushInit(const SFSObject& data);
    bool GetRobotRecruitTabShow() const;
    bool GetPlaneRecruitTabShow() const;

    void CmdUpdateInitData(Callback<> callback);  // asks for what ParsePushInit reads
    void GetRecruitPanelData(EnumRecruitType type, Callback<> callback);
    // The callback gets the rewards.
    void SendRecruitIntegrateCmd(const RecruitIntegrateModel& pool, bool isTen, EnumRecruitPayType payType,
                                 Callback<ItemPresenterInfoList> onDone);

private:
    void TakePools(EnumRecruitType type, const SFSObject& reply);
    void TakeState(const SFSObject& data);
    void UpdateRedDot(EnumRecruitType type);  // whose pools are in the list
    static ItemPresenterInfoList TakeRewards(const SFSObject& reply);
};
