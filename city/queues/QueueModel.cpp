/*
 * Turns the server's records into the times and state of a job, and runs them down between
 * records. Parse and help pushes both go through UpdateFinishTimeAndDecideState, which sets the
 * duration and then calls OnTick; the controller's tick calls OnTick as well. OnTick refreshes the
 * time left before QueueStateMgr decides the state, as the decision reads that time. A Duration
 * above 0 means that the countdown is still followed. What differs by type, such as icon, building
 * and whether a product waits to be collected, comes from one table.
 */
#include "city/queues/QueueModel.h"

#include <cmath>

#include "app/KelSystemManager.h"
#include "app/notifications/NotificationSystem.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/ItemSpec.h"
#include "city/queues/QueueSystem.h"
#include "city/troops/TroopClass.h"
#include "config/combat/ArmsTables.h"
#include "engine/text/Parse.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"

namespace {

enum class QueueTrait { Plain, Collected, Helped };

// The defaults serve rows that leave fields out as well as types without a row. Several rows thus
// share BARRACK1, and a search by building takes the first match: the SOLDIER row has to stay
// ahead of the others.
struct QueueKind {
    EnumQueueType type;
    QueueTrait trait = QueueTrait::Plain;
    SpeedUpUsingGroup boost = SpeedUpUsingGroup::Common;
    const char* icon = "";
    EnumBuildingType building = EnumBuildingType::BARRACK1;
};

// clang-format off
constexpr QueueKind queueKinds[] = {
    {EnumQueueType::SOLDIER,          QueueTrait::Collected, SpeedUpUsingGroup::Soldier, "icon_bubing"},
    {EnumQueueType::RIDE_SOLDIER,     QueueTrait::Collected, SpeedUpUsingGroup::Soldier, "icon_qibing",   EnumBuildingType::BARRACK2},
    {EnumQueueType::BOW_SOLDIER,      QueueTrait::Collected, SpeedUpUsingGroup::Soldier, "icon_gongbing", EnumBuildingType::BARRACK3},
    {EnumQueueType::CAR_SOLDIER,      QueueTrait::Collected, SpeedUpUsingGroup::Soldier, "icon_chebing",  EnumBuildingType::BARRACK4},
    {EnumQueueType::SOLDIER_UPGRADE,  QueueTrait::Collected, SpeedUpUsingGroup::Soldier, "icon_bubing",   EnumBuildingType::TRAIN_FIELD},
    {EnumQueueType::WAR_FORT,         QueueTrait::Collected, SpeedUpUsingGroup::Trap,    "icon_xianjing", EnumBuildingType::FORT},
    {EnumQueueType::BUILDING,         QueueTrait::Helped,    SpeedUpUsingGroup::City},
    {EnumQueueType::HOSPITAL,         QueueTrait::Helped,    SpeedUpUsingGroup::Heal,    "icon_hospital"},
    {EnumQueueType::SCIENCE,          QueueTrait::Helped,    SpeedUpUsingGroup::Science, "icon_keji"},
    {EnumQueueType::BUILDING_PACK,    QueueTrait::Helped,    SpeedUpUsingGroup::Pack,    "icon_recycle"},
    {EnumQueueType::WORLD_MARCH,      QueueTrait::Plain,     SpeedUpUsingGroup::Troop},
    {EnumQueueType::AIR_EQUIP_MAKING, QueueTrait::Plain,     SpeedUpUsingGroup::AIRFORCE_MAKING, "icon_jianzao"},
};
// clang-format on

QueueKind KindOfQueue(EnumQueueType type) {
    for (const QueueKind& kind : queueKinds)
        if (kind.type == type) return kind;
    return {type};
}

// A started second counts as whole: 2001 ms give 3, 2000 give 2.
int64_t SecondsRoundedUp(int64_t milliseconds) {
    return static_cast<int64_t>(std::ceil(static_cast<double>(milliseconds) / 1000));
}

// The end time doubles as the mark of an uncollected product: it outlives the job until Clear or a
// record without an end sets it to 0.
bool HoldsProduct(const QueueInfo& queue) { return queue.IsCanCollectType() && queue.FinishTimeMillSeconds > 0; }
bool IsRented(const QueueInfo& queue) { return queue.Index >= 2; }

EnumQueueState StateAfterIdle(const QueueInfo& queue, int64_t now) {
    // A slot whose rent has run out stays usable while Duration is above 0, so a job begun in time
    // can still run to its end.
    if (IsRented(queue) && queue.ExpireTimeMillSeconds < now && queue.Duration <= 0) return EnumQueueState::Invalid;
    if (queue.LeftTimeMillSeconds.Value() > 0) return EnumQueueState::Working;
    const bool hasEnded = HoldsProduct(queue) && queue.FinishTimeMillSeconds < now;
    return hasEnded ? EnumQueueState::CanCollect : EnumQueueState::Idle;
}

// The icon of the queue that trains such troops.
const char* IconOfPromotion(int32_t armsId) {
    const auto arms = ArmsConfig::GetDataById(armsId);
    const TroopClass* kind = arms ? TroopClass::Of(static_cast<ArmyType>(arms->Arm)) : nullptr;
    return kind ? KindOfQueue(kind->Queue).icon : "";
}

}  // namespace

// Leaving Working by any path, be it the end, a cancel or Clear, withdraws the reminder. The id is
// built from type and index exactly as in AbsQueueHandler::SendReminder; if the two differed, the
// phone would still announce the job.
void QueueStateMgr::OnExitState(EnumQueueState state) {
    if (state != EnumQueueState::Working) return;
    if (Ptr<NotificationSystem> reminders = Systems().Notification())
        reminders->GetNotifyCtrl().CancelQueueNotify(
            NotifyIdProviderFactory::QueueIdProvider(static_cast<int32_t>(mQueue.Type), mQueue.Index));
}

EnumQueueState QueueStateMgr::OnDecide() {
    using enum EnumQueueState;
    const int64_t now = TimeHelper::GetWorldTimestampInSec() * int64_t{1000};
    const int64_t left = mQueue.LeftTimeMillSeconds.Value();
    switch (CurState()) {
        case Idle: return StateAfterIdle(mQueue, now);
        // A job that ended before this moment becomes idle first, and can be collected at the next decision.
        case Working:
            if (left > 0) return Working;
            return HoldsProduct(mQueue) && left == 0 ? CanCollect : Idle;
        // Only an end time of 0 leads out of here. A record with a new end doesn't, so the queue
        // has to be cleared before its next job can show as working.
        case CanCollect: return mQueue.FinishTimeMillSeconds == 0 ? Idle : CanCollect;
        // Extending the rent revives the slot: the next record brings a later expiry time, and the
        // slot becomes idle again.
        case Invalid: return IsRented(mQueue) && now < mQueue.ExpireTimeMillSeconds ? Idle : Invalid;
        default: return CurState();
    }
}

// The made-up uuid only serves as a key. When the real record arrives, QueueController::ParseQueue
// finds this object by type and index and gives it the server's uuid, so those who hold the object
// keep a valid one.
Ref<QueueInfo> QueueInfo::CreatTempQueue(EnumQueueType type, int32_t index) {
    auto queue = Make<QueueInfo>(Format("{0}{1}_{2}", QueueController::TEMP_QUEUE_ID_PREFIX, EnumText(type), index));
    queue->Type = type;
    queue->Index = index;
    queue->State.Decide();
    return queue;
}

void QueueInfo::Parse(const SFSObject& record) {
    record.Read("qid", Index).Read("type", Type).Read("uuid", Uuid).Read("num", Num);
    record.Read("shoul_fix_time", ShouldFixTime).Read("endTime", ExpireTimeMillSeconds).Take("itemId", ItemId);
    IsCancel = false;
    // A record that names the item that sped up the job knows nothing of help.
    if (!ItemSpec::IsItemGoods(record.EnsureGetUtfStringAsInt("itemId", 0))) record.Read("isHelped", IsHelped);

    // With ShouldFixTime both times become 0, which sends the update below down its branch for
    // ended jobs.
    StartTimeMillSeconds = ShouldFixTime ? 0 : record.EnsureGetLong("startTime");
    int64_t finish = ShouldFixTime ? 0 : record.EnsureGetLong("updateTime");
    if (Type == EnumQueueType::BUILDING_PACK && finish > 0 && finish - StartTimeMillSeconds <= 1000)
        finish = StartTimeMillSeconds + 10000;  // long enough to be visible
    // The start time identifies the job. A record with the same start is about the same job,
    // perhaps with a moved end, so the first end is kept. For a job from 1,000,000 to 1,600,000 ms
    // that is sped up to 1,300,000, Duration remains 600 seconds and progress is still measured
    // against the whole job.
    if (StartTimeMillSeconds != mLastStartTime) {
        mLastStartTime = StartTimeMillSeconds;
        mOriginalUpdateTime = finish;
    }
    UpdateFinishTimeAndDecideState(finish, /*isHelp=*/false);
    ++ParsedCount;
    CheckCanHelp();
}

void QueueInfo::SetLeftTime(int64_t milliseconds, int64_t seconds) {
    LeftTimeMillSeconds.SetValue(milliseconds);
    LeftTimeSeconds.SetValue(seconds);
}

void QueueInfo::UpdateFinishTimeAndDecideState(int64_t finishTime, bool isHelp) {
    // Both are taken before anything changes, as OnTick below may change the state. A job that
    // only starts here has wasRunning false; its reminder comes from
    // AbsQueueHandler::OnQueueUpdate instead, so it isn't sent twice.
    const bool wasRunning = IsRunning(), isMoved = FinishTimeMillSeconds != finishTime;
    FinishTimeMillSeconds = finishTime;
    const int64_t left = finishTime - TimeHelper::GetWorldTimestampInMilliSec();
    if (left > 0 && StartTimeMillSeconds < finishTime) {
        Duration = SecondsRoundedUp(mOriginalUpdateTime - mLastStartTime);
        // For others OnTick sets the time. This one was first sent with an end before its start, which no server
        // should do: its time stands still until the next record.
        if (Duration <= 0) {
            const int64_t seconds = SecondsRoundedUp(left);
            // With 9,700 ms left, 10 seconds are shown and the 9,700 are kept, being only 300
            // short. With 9,300 left, 700 short, the milliseconds are raised to 10,000.
            const bool isNearlyWhole = seconds * 1000 - left <= 500;
            SetLeftTime(isNearlyWhole ? left : seconds * 1000, seconds);
        }
    } else {
        if (finishTime == 0 || !isHelp) Duration = 0;  // if help has ended the job, OnTick still finishes it
        SetLeftTime(0, 0);
        // Queues with a product keep their end, as HoldsProduct needs it to reach CanCollect.
        if (!IsCanCollectType()) FinishTimeMillSeconds = 0;
        HasSendHelp = false;
    }
    // Run at once rather than at the next tick, so that callers find the time left and the state
    // in step with the new end.
    OnTick();
    // After a speed-up or help the phone would tell of the old end.
    if (isMoved && wasRunning && IsRunning() && Handler && Systems().Queue()->IsInitialized()) Handler->SendReminder();
}

void QueueInfo::OnTick() {
    // Returns before the decision too, so the state stays Working and the end is handled once the
    // line is back.
    if (Duration > 0 && IsWaitingForLine()) return;
    if (Duration > 0) RunDown();
    // Decided even without a countdown, as an expired rent or a product that has become ready
    // shows only here.
    State.Decide();
}

bool QueueInfo::EndsByRequest() const { return Handler && Handler->IsFinishCmdAutoSend(); }

// Without a line the server wouldn't hear of the end: the job waits in its last moment.
bool QueueInfo::IsWaitingForLine() const {
    return FinishTimeMillSeconds <= TimeHelper::GetWorldTimestampInMilliSec() && EndsByRequest() &&
           !Systems().Net()->SFS().IsConnected();
}

void QueueInfo::RunDown() {
    const int64_t left = FinishTimeMillSeconds - TimeHelper::GetWorldTimestampInMilliSec();
    // The division cuts off: with 900 ms left the seconds are already 0 although the job still
    // runs. Whoever needs to know whether it is over must look at the milliseconds.
    SetLeftTime(left, left / 1000);
    if (Handler) Handler->OnTick();
    if (left <= 0) {
        if (Handler) Handler->OnQueueTickFinish();
        // The state is decided only after RunDown, so a job that was working still counts as
        // running here. One that was over before it ever reached Working sends no request from
        // here; QueueController::BeginJob takes care of that case.
        if (EndsByRequest() && IsRunning()) Queues().FinishQueue(Uuid);
        // Ends the countdown, so that the finish hook and the request above aren't repeated at
        // each tick.
        Duration = 0;
    }
    CheckCanHelp();
}

// Parse calls this itself, as RunDown, the other caller, is skipped when Duration is 0. A job in
// its free last seconds isn't offered for help, since the player can end it without any.
void QueueInfo::CheckCanHelp() {
    CanHelp.SetValue(IsCanHelpedType() && LeftTimeSeconds.Value() > 0 && IsHelped == 0 && !HasSendHelp &&
                     Me().IsInAlliance() && !CanFreeSpeedup());
}

// Empties the slot but keeps uuid, type and handler, so the same object takes the next job. The
// end time must be 0 before the decision, or the state would remain CanCollect.
void QueueInfo::Clear() {
    ExpireTimeMillSeconds = StartTimeMillSeconds = FinishTimeMillSeconds = Duration = 0;
    mLastStartTime = mOriginalUpdateTime = 0;
    IsHelped = Num = 0;
    Index = 1;  // only queues whose product is collected are cleared, and those have one slot
    ItemId.clear();
    SetLeftTime(0, 0);
    State.Decide();
}

bool QueueInfo::IsCanCollectType() const { return KindOfQueue(Type).trait == QueueTrait::Collected; }
bool QueueInfo::IsCanHelpedType() const { return KindOfQueue(Type).trait == QueueTrait::Helped; }
bool QueueInfo::CanFreeSpeedup() const { return Handler && Handler->CanSpeedUpByFree(); }

bool QueueInfo::IsValid() const {
    // A rented slot past its expiry still counts while its job runs, so that job doesn't vanish
    // from lists of valid queues.
    return Index == 1 || IsRunning() || TimeHelper::GetWorldTimestampInMilliSec() < ExpireTimeMillSeconds;
}

std::string QueueInfo::ToString() const {
    // EndTime here is the expiry of the slot, as in the record's "endTime", not the end of the
    // job.
    return Format(
        "{0}, Index={1}, State={2}, EndTime={3}, LeftTime={4}, IsHelped={5}, HasSendHelp={6}, "
        "CanFreeSpeedup={7}",
        EnumText(Type), Index, EnumText(State.CurState()), ExpireTimeMillSeconds, LeftTimeSeconds.Value(), IsHelped,
        HasSendHelp, CanFreeSpeedup());
}

EnumQueueType QueueHelper::GetQueueTypeByBuildingType(EnumBuildingType type) {
    // Asked for first, as the table's SCIENCE row names no building of its own. A building that no
    // row names ends up as SOLDIER.
    if (type == EnumBuildingType::SCIENCE) return EnumQueueType::SCIENCE;
    for (const QueueKind& kind : queueKinds)
        if (kind.building == type) return kind.type;
    return EnumQueueType::SOLDIER;
}

EnumBuildingType QueueHelper::GetBuildingTypeByQueueType(EnumQueueType type) { return KindOfQueue(type).building; }

std::string QueueHelper::GetIconBuyQueue(const QueueInfo& queue) {
    const std::string product = queue.Handler ? queue.Handler->ProductItemId() : "";
    if (queue.Type == EnumQueueType::BUILDING) {
        // An empty product also covers a queue without a handler, which makes the use of Handler
        // in the next line possible.
        if (product.empty() || !City().TryGetModelWithUuid(product)) return "";
        return queue.Handler->GetWillUpgradeBuildingLevel() == 1 ? "icon_jianzao" : "icon_shengji1";
    }
    // For promotions the product is the id of the troops. If it yields 0, the icon of the table's
    // row is used.
    if (const int32_t armsId = NumberOrZero(product); queue.Type == EnumQueueType::SOLDIER_UPGRADE && armsId != 0)
        return IconOfPromotion(armsId);
    return KindOfQueue(queue.Type).icon;
}

SpeedUpUsingGroup QueueBoostItemMapper::GetBoostGroup(EnumQueueType type) { return KindOfQueue(type).boost; }
