#pragma once
// A slot in which the server runs timed jobs one after the other: building, training, healing, research, a march.

#include "engine/core/Enum.h"
#include "engine/reactive/ReactiveProperty.h"
#include "foundation/utils/states/AbsFSM.h"

class AbsQueueHandler;
class QueueInfo;
class SFSObject;
enum class EnumBuildingType : int32_t;
enum class SpeedUpUsingGroup : int32_t;

// The server's numbers. Many kinds are named nowhere else: ours doesn't send them, and if a live server does, their
// time only runs down (DefaultQueueHandler).
NAMED_ENUM(EnumQueueType, BUILDING = 0, SOLDIER, WAR_FORT, HOSPITAL, AFFAIRS, WORLD_MARCH, SCIENCE, ALLIANCE_AFFAIRS,
           RIDE_SOLDIER, BOW_SOLDIER, CAR_SOLDIER, EQUIP, PROP, MK_DRAGON, MK_DG_EGG, HERO_LEVELUP, BUILDING_PACK,
           TYPE_DRAGON_BRON, TYPE_OCCUPY_RESOURCE, TYPE_OCCUPY_MAZE, TYPE_OCCUPY_CAMP, TYPE_ARMY_MASS,
           TYPE_OCCUPY_ALLIANCE, TYPE_BUILDING_TERRITORY, TYPE_REPAIR_TERRITORY, TYPE_STATION_TERRITORY,
           TYPE_DESTROY_TERRITORY, TYPE_OCCUPY_TERRITORY_RESOURCE, TYPE_SKY_MARCH, SOLDIER_UPGRADE, AIR_EQUIP_MAKING,
           BUILDING_EXCLUSIVE)

// No queue is ever in PreWorking, PostWorking or PreEnd.
NAMED_ENUM(EnumQueueState, Idle = 0, PreWorking, Working, PostWorking, PreEnd, CanCollect, Invalid)

class QueueStateMgr final : public AbsFSM<EnumQueueState> {
public:
    explicit QueueStateMgr(QueueInfo& queue) : mQueue(queue) {}

    ReactiveProperty<EnumQueueState> OBState;

    void OnEnterState(EnumQueueState state) override { OBState.SetValue(state); }
    void OnExitState(EnumQueueState state) override;
    EnumQueueState OnDecide() override;

private:
    QueueInfo& mQueue;  // its owner
};

class QueueInfo : public Counted {
public:
    explicit QueueInfo(std::string uuid) : Uuid(std::move(uuid)) {}
    // A placeholder for a slot that the server hasn't sent yet. It becomes the real slot later.
    static Ref<QueueInfo> CreatTempQueue(EnumQueueType type, int32_t index);

    std::string Uuid;
    EnumQueueType Type{};
    int32_t Index = 0;   // 1 always exists; higher ones are rented
    int32_t Num = 0;     // how many the job produces
    std::string ItemId;  // id of the product; after a speed-up, of the item that was used

    // ---- in world milliseconds ----
    int64_t StartTimeMillSeconds = 0, FinishTimeMillSeconds = 0;
    int64_t ExpireTimeMillSeconds = 0;  // of a rented slot

    int64_t Duration = 0;  // seconds for the whole job; speed-ups don't change it
    ReactiveProperty<int64_t> LeftTimeSeconds, LeftTimeMillSeconds;

    int32_t IsHelped = 0;            // not 0: his alliance has helped
    bool HasSendHelp = false;        // he has asked it for help with this job
    ReactiveProperty<bool> CanHelp;  // the player may ask his alliance now

    bool IsCancel = false;         // true after a cancel, until the next record
    bool ShouldFixTime = false;    // the record's times are ignored, as if the job had ended
    int32_t ParsedCount = 0;       // records so far, 1 again when he leaves the city; 1: nothing new to show him
    Ref<AbsQueueHandler> Handler;  // null for a placeholder
    QueueStateMgr State{*this};

    void Parse(const SFSObject& record);
    void UpdateFinishTimeAndDecideState(int64_t finishTime, bool isHelp);  // isHelp: his alliance has moved the end
    void OnTick();
    void CheckCanHelp();  // sets CanHelp
    void Clear();
    void Finish() { Duration = 0; }  // its time isn't followed any more

    bool IsRunning() const { return State.CurState() == EnumQueueState::Working; }
    bool IsInCollectState() const { return State.CurState() == EnumQueueState::CanCollect; }
    bool CanCollect() const { return IsCanCollectType() && IsInCollectState(); }
    bool IsCanCollectType() const;  // the product waits in the queue until he collects it
    bool IsCanHelpedType() const;
    bool CanFreeSpeedup() const;
    bool EndsByRequest() const;  // the client has to ask the server for the end of the job
    bool IsValid() const;        // it can be used, or is still working
    std::string ToString() const;

private:
    void SetLeftTime(int64_t milliseconds, int64_t seconds);
    bool IsWaitingForLine() const;
    void RunDown();

    int64_t mLastStartTime = 0, mOriginalUpdateTime = 0;  // its start and end as first sent for this job
};

namespace QueueHelper {
EnumQueueType GetQueueTypeByBuildingType(EnumBuildingType type);
EnumBuildingType GetBuildingTypeByQueueType(EnumQueueType type);
std::string GetIconBuyQueue(const QueueInfo& queue);  // the icon of its job: nothing is bought
}  // namespace QueueHelper

namespace QueueBoostItemMapper {
SpeedUpUsingGroup GetBoostGroup(EnumQueueType type);
}
