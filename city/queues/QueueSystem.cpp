#include "city/queues/QueueSystem.h"

#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "config/types/ItemIds.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "scene/core/SceneSystem.h"

namespace {

bool QueueIs(Ptr<QueueInfo> queue, bool (QueueInfo::*state)() const) { return queue && (*queue.*state)(); }

// Replaces the default handler, as the reply to using a second builder contains a queue.
class QueueUnlockItemUseHandler : public DefaultItemUseHandler {
public:
    using DefaultItemUseHandler::DefaultItemUseHandler;

    void HandleResponseUseItem(const SFSObject& reply) override {
        DefaultItemUseHandler::HandleResponseUseItem(reply);
        if (reply.EnsureGetInt("itemId") == ItemIds::SecondBuilder)
            Queues().ParseOneQueueAndStartHandle(reply.GetSFSObject("itemEffectObj"));
    }
};

}  // namespace

// ---- questions ----

Ptr<QueueInfo> QueueController::TryGetQueueByFilter(const std::function<bool(QueueInfo&)>& filter) const {
    for (const auto& [uuid, queue] : AllQueue.Items())
        if (filter(*queue)) return queue;
    return nullptr;
}

Ptr<QueueInfo> QueueController::GetQueueByTypeAndIndex(EnumQueueType type, int32_t index) const {
    return TryGetQueueByFilter([&](QueueInfo& queue) { return queue.Type == type && queue.Index == index; });
}

Ptr<QueueInfo> QueueController::TryGetQueueByBuildingUuid(const std::string& buildingUuid) const {
    if (buildingUuid.empty()) return nullptr;
    return TryGetQueueByFilter([&](QueueInfo& queue) {
        return queue.Type == EnumQueueType::BUILDING && queue.Handler && queue.Handler->ProductItemId() == buildingUuid;
    });
}

RefList<QueueInfo> QueueController::GetValidQueueListByType(EnumQueueType type) const {
    RefList<QueueInfo> queues = AllQueueCollection();
    std::erase_if(queues, [type](const Ref<QueueInfo>& queue) { return queue->Type != type || !queue->IsValid(); });
    return queues;
}

Ptr<QueueInfo> QueueController::GetAnyValidQueueByType(EnumQueueType type) const {
    return TryGetQueueByFilter([type](QueueInfo& queue) { return queue.Type == type && queue.IsValid(); });
}

Ptr<QueueInfo> QueueController::GetMinLeftTimeQueueByType(EnumQueueType type) const {
    Ptr<QueueInfo> soonest;
    for (const Ref<QueueInfo>& queue : GetValidQueueListByType(type)) {
        if (!queue->IsRunning()) continue;
        const int64_t left = queue->LeftTimeSeconds.Value();
        const bool isSooner = soonest ? left < soonest->LeftTimeSeconds.Value() : left > 0;
        if (isSooner) soonest = queue;
    }
    return soonest;
}

bool QueueController::IsQueueInCollectState(const std::string& uuid) const {
    return uuid.empty() || QueueIs(GetQueue(uuid), &QueueInfo::IsInCollectState);
}

bool QueueController::IsQueueInCollectState(EnumQueueType type) const {
    return QueueIs(GetQueueByTypeAndIndex(type, 1), &QueueInfo::IsInCollectState);
}

bool QueueController::IsQueueRunning(const std::string& uuid) const {
    return QueueIs(GetQueue(uuid), &QueueInfo::IsRunning);
}

bool QueueController::IsQueueRunning(EnumQueueType type) const {
    return QueueIs(GetQueueByTypeAndIndex(type, 1), &QueueInfo::IsRunning);
}

bool QueueController::IsQueueCanFreeSpeedup(const std::string& uuid) const {
    return QueueIs(GetQueue(uuid), &QueueInfo::CanFreeSpeedup);
}

bool QueueController::IsQueueCancel(const std::string& uuid) const {
    Ptr<QueueInfo> queue = GetQueue(uuid);
    return queue && queue->IsCancel;
}

// ---- records ----

bool QueueController::ParsePushInit(const SFSObject& data) {
    AllQueue.Clear();
    mAsksAgain.Clear();  // he may have moved to another server
    if (!data.ContainsKey("queue")) return false;
    ParsePushQueueInfo(data);
    EnsurePlaceholder(EnumQueueType::SCIENCE, 2);
    EnsurePlaceholder(EnumQueueType::BUILDING, 2);
    return true;
}

void QueueController::EnsurePlaceholder(EnumQueueType type, int32_t index) {
    if (GetQueueByTypeAndIndex(type, index)) return;
    Ref<QueueInfo> queue = QueueInfo::CreatTempQueue(type, index);
    AllQueue.Set(queue->Uuid, queue);
}

void QueueController::ParsePushQueueInfo(const SFSObject& data) { ParseUnlockedQueue(data.GetSFSArray("queue")); }

void QueueController::ParseUnlockedQueue(const SFSArray& records) {
    for (const SFSValue& record : records) ParseOneQueueAndStartHandle(record.As<SFSObject>());
}

// The answer may have taken longer than a short job. Only a running one asks for its end.
Ptr<QueueInfo> QueueController::BeginJob(const SFSObject& record) {
    Ptr<QueueInfo> queue = ParseOneQueueAndStartHandle(record);
    if (!queue || queue->IsRunning() || queue->IsCanCollectType()) return queue;
    const int64_t end = record.EnsureGetLong("updateTime");
    if (end > 0 && end <= TimeHelper::GetWorldTimestampInMilliSec()) AskForProduct(*queue);
    return queue;
}

Ptr<QueueInfo> QueueController::ParseOneQueueAndStartHandle(const SFSObject& record) {
    Ptr<QueueInfo> queue = ParseQueue(record);
    EnsureQueueHandlerWork(queue, record);
    return queue;
}

Ptr<QueueInfo> QueueController::ParseQueue(const SFSObject& record) {
    const std::string uuid = record ? record.EnsureGetUtfString("uuid") : "";
    if (uuid.empty()) return nullptr;
    Ref<QueueInfo> queue = GetQueue(uuid);
    if (!queue) queue = GetQueueByTypeAndIndex(EnumQueueType{record.EnsureGetInt("type")}, record.EnsureGetInt("qid"));
    if (!queue) {
        queue = Make<QueueInfo>(uuid);
        queue->Parse(record);  // first, as a new queue is announced with its data
        AllQueue.Set(uuid, queue);
        return queue;
    }
    if (queue->Uuid != uuid) AllQueue.Remove(std::exchange(queue->Uuid, uuid));
    AllQueue.Set(uuid, queue);  // first, as those who watch its state look it up here
    queue->Parse(record);
    return queue;
}

void QueueController::EnsureQueueHandlerWork(Ptr<QueueInfo> model, const SFSObject& record) {
    if (!model) return;
    if (!model->Handler) {
        const auto maker = mHandlerMakers.find(model->Type);
        if (maker != mHandlerMakers.end())
            model->Handler = maker->second(*model, record);
        else
            model->Handler = Make<DefaultQueueHandler>(*model);
    }
    model->Handler->OnQueueDataUpdate(record);
    model->Handler->OnQueueUpdate();
}

void QueueController::OnResponseQueueHelpUpdate(const SFSObject& data) {
    if (Ptr<QueueInfo> queue = GetQueue(data.EnsureGetUtfString("queueId")))
        queue->UpdateFinishTimeAndDecideState(data.EnsureGetLong("updateTime"), /*isHelp=*/true);
}

void QueueController::ResetQueue(const std::string& uuid) {
    if (Ptr<QueueInfo> queue = GetQueue(uuid)) queue->Clear();
}

void QueueController::ResetQueueParseFlag() {
    for (const auto& [uuid, queue] : AllQueue.Items()) queue->ParsedCount = 1;
}

void QueueController::Tick() {
    for (const Ref<QueueInfo>& queue : AllQueueCollection()) Guard("the tick of a queue", [&] { queue->OnTick(); });
}

// ---- after a short loss of the line ----

// The same queues go on, as bars and buttons watch them.
void QueueController::ReadAgain(const SFSArray& records) {
    mAsksAgain.Clear();  // the records tell what to ask for
    for (const SFSObject& record : records.Objects()) ReadRecordAgain(record);
}

// The line may have taken along the request for what a job has made, or its reply: only if the record still shows that
// job, the server is asked again.
void QueueController::ReadRecordAgain(const SFSObject& record) {
    Ptr<QueueInfo> queue = GetQueue(record.EnsureGetUtfString("uuid"));
    if (!queue) return ReadAsAtLogin(record);
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec(), end = record.EnsureGetLong("updateTime");
    const bool hasRunOut = queue->FinishTimeMillSeconds > 0 && queue->FinishTimeMillSeconds <= now;
    const bool wasAskedFor = !queue->IsRunning() && !queue->IsInCollectState();
    const bool isOver = hasRunOut && end <= now && queue->EndsByRequest();
    if (!isOver) ReadAsAtLogin(record);
    // A job that ended without a line is finished by the next tick. Of others the record tells what the reply would
    // have told, once all systems have their data.
    if (isOver && wasAskedFor && end == 0) Timer::PostToEndOfFrame({this, [this, record] { OnFinished(record); }});
    // An idle queue's record may still have the end of its last job.
    if (wasAskedFor && end > 0 && end <= now && (hasRunOut || queue->IsCanCollectType())) AskForProduct(*queue);
}

void QueueController::ReadAsAtLogin(const SFSObject& record) {
    if (Ptr<QueueInfo> known = GetQueue(record.EnsureGetUtfString("uuid"))) known->ParsedCount = 0;  // no menu opens
    Ptr<QueueInfo> queue = ParseQueue(record);
    if (queue) queue->Handler = nullptr;  // it may still be about another job
    EnsureQueueHandlerWork(queue, record);
}

void QueueController::AskForProduct(QueueInfo& queue) {
    if (queue.CanCollect()) {
        queue.Handler->OnQueueCollect();
        return queue.Clear();
    }
    queue.Handler->OnQueueTickFinish();
    if (queue.EndsByRequest()) FinishQueue(queue.Uuid);
}

// ---- the system ----

QueueSystem::QueueSystem(KelSystemManager& manager)
    : KelBaseSystem(manager), mController(AddController<QueueController>(this)) {}

void QueueSystem::OnLoaded() {
    Ptr<SceneSystem> scenes = Systems().Scene();
    if (!scenes) return;
    scenes->AddSceneStateAction(SceneType::Home, SceneStateType::PostExit, {this, &QueueSystem::SendToBack});
    scenes->AddSceneStateAction(SceneType::Home, SceneStateType::PreEnter, {this, &QueueSystem::BringToFront});
}

void QueueSystem::OnAllSystemsLoaded() {
    if (Ptr<ItemSystem> items = Systems().Item())
        items->GetItemUseHandlerAgent().RegisterItemUseHandler(HandlerType::Default,
                                                               Make<QueueUnlockItemUseHandler>(*items));
}

void QueueSystem::OnAddPushCommandHandler() {
    if (Ptr<NetSystem> net = Systems().Net())
        net->SFS()
            .AddPushCommandHandler("push.add.queue", {mController, &QueueController::ParsePushQueueInfo})
            .AddTo(Disposables());
}

// Again after a short loss of the line, as the reply to an order may have been lost with it.
bool QueueSystem::OnInitialize(const SFSObject* data) {
    if (!data) return IsInitialized();
    if (!IsInitialized()) return mController->ParsePushInit(*data);
    mController->ReadAgain(data->GetSFSArray("queue"));
    return true;
}

// The phone has forgotten the reminders of jobs that began before this login. Only now, as their texts name buildings.
void QueueSystem::OnAllSystemsInitialized() {
    for (const Ref<QueueInfo>& queue : mController->AllQueueCollection())
        if (queue->IsRunning() && queue->Handler) queue->Handler->SendReminder();
}

void QueueSystem::UpadteCriticalData(const SFSObject* data) {
    if (!data) return;
    BuildQueueReset.SetValueAndForceNotify(true);
    mController->ParsePushInit(*data);
}

void QueueSystem::OnUpdate(float delta) {
    if (Clock::RealTime() - mLastTick < 1) return;
    mLastTick = Clock::RealTime();
    mController->Tick();
}

QueueController& Queues() { return Systems().Queue()->Controller(); }
