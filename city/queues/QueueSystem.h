#pragma once
// All queues of the player: Queues(). They tick once a second.

#include <functional>
#include <map>

#include "app/KelBaseSystem.h"
#include "city/queues/QueueHandler.h"
#include "engine/reactive/ReactiveMap.h"

class Command;
class QueueSystem;
class SFSArray;

class QueueController : public KelSystemController<QueueSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr const char* TEMP_QUEUE_ID_PREFIX = "temp_";

    ReactiveMap<std::string, Ref<QueueInfo>> AllQueue;  // by uuid

    // A queue gets its handler with its first record, and then keeps it.
    using HandlerMaker = std::function<Ref<AbsQueueHandler>(QueueInfo& queue, const SFSObject& record)>;
    void RegisterHandler(EnumQueueType type, HandlerMaker maker) { mHandlerMakers[type] = std::move(maker); }
    template <class Handler>
    void RegisterHandler(EnumQueueType type) {
        RegisterHandler(type, [](QueueInfo& queue, const SFSObject&) { return Make<Handler>(queue); });
    }

    // ---- questions; of several the first one is answered ----
    RefList<QueueInfo> AllQueueCollection() const { return AllQueue.Items().Values(); }
    Ptr<QueueInfo> GetQueue(const std::string& uuid) const { return AllQueue.Get(uuid); }
    Ptr<QueueInfo> TryGetQueueByFilter(const std::function<bool(QueueInfo&)>& filter) const;
    Ptr<QueueInfo> GetQueueByTypeAndIndex(EnumQueueType type, int32_t index) const;
    // The one that upgrades the building. Only tests call it.
    Ptr<QueueInfo> TryGetQueueByBuildingUuid(const std::string& buildingUuid) const;
    RefList<QueueInfo> GetValidQueueListByType(EnumQueueType type) const;
    Ptr<QueueInfo> GetAnyValidQueueByType(EnumQueueType type) const;
    Ptr<QueueInfo> GetMinLeftTimeQueueByType(EnumQueueType type) const;  // only running ones
    bool IsQueueInCollectState(const std::string& uuid) const;           // also true if the uuid is empty
    bool IsQueueInCollectState(EnumQueueType type) const;                // checks only the first slot
    bool IsQueueRunning(const std::string& uuid) const;
    bool IsQueueRunning(EnumQueueType type) const;
    bool IsQueueCancel(const std::string& uuid) const;          // only tests call it
    bool IsQueueCanFreeSpeedup(const std::string& uuid) const;  // nothing calls it

    // ---- records, from whichever reply ----
    bool ParsePushInit(const SFSObject& data);  // false: `data` has no queues
    void ParsePushQueueInfo(const SFSObject& data);
    void ParseUnlockedQueue(const SFSArray& records);                     // of any queues
    void ReadAgain(const SFSArray& records);                              // after a short loss of the line
    Ptr<QueueInfo> BeginJob(const SFSObject& record);                     // for an order's reply: the job may be over
    Ptr<QueueInfo> ParseOneQueueAndStartHandle(const SFSObject& record);  // calls the next two
    Ptr<QueueInfo> ParseQueue(const SFSObject& record);                   // null if the record has no uuid
    void EnsureQueueHandlerWork(Ptr<QueueInfo> model, const SFSObject& record);
    void EnsureInitMakeTrapQueue() { EnsurePlaceholder(EnumQueueType::WAR_FORT, 1); }  // nothing calls it
    void OnResponseQueueHelpUpdate(const SFSObject& data);  // a push: allies have shortened a job
    void OnAdSpeedUp(const SFSObject& reply);               // a watched video has shortened a job
    void ResetQueue(const std::string& uuid);               // its job is gone
    void ResetQueueParseFlag();                             // ParsedCount is 1 again

    // ---- requests (QueueRequests.cpp) ----
    void SpeedUpFree(const std::string& queueUuid);
    void SpeedUp(const std::string& queueUuid, int32_t costGold);  // finishes it
    void SpeedUpWithItem(const std::string& queueUuid, const std::string& itemUuid, int32_t itemCount);
    void SpeedUpWithBuyAndUseItem(const std::string& queueUuid, int32_t itemSpecId);
    void FinishQueue(const std::string& uuid, bool asksAgain = true);
    void CancelQueue(const std::string& uuid, Callback<> callback = nullptr);
    void CollectQueue(const std::string& uuid);
    void OnCollectionRefused(const std::string& uuid);  // the troops wait in their queue again
    // For what is asked for when a job ends by the client's clock, as the server's may be a moment behind: the first
    // refusal isn't shown, and five seconds later `ask` is called, unless that queue has another job by then.
    void AskAgainIfRefused(Command& command, Callback<> ask, const std::string& queueUuid = "");

    void Tick();

protected:
    void OnSendToBack() override { ResetQueueParseFlag(); }

private:
    void EnsurePlaceholder(EnumQueueType type, int32_t index);
    void SendSpeedUp(Command& command, int32_t costGold);
    void OnSpeedUp(const SFSObject& reply);
    void EndJobIfOver(AbsQueueHandler& handler, const SFSObject& reply);
    void OnFinished(const SFSObject& reply);
    void ReadRecordAgain(const SFSObject& record);
    void ReadAsAtLogin(const SFSObject& record);
    void AskForProduct(QueueInfo& queue);
    void OnCancelled(const SFSObject& reply);

    std::map<EnumQueueType, HandlerMaker> mHandlerMakers;
    DisposableGroup mAsksAgain;
};

QueueController& Queues();

class QueueSystem : public KelBaseSystem {
public:
    explicit QueueSystem(KelSystemManager& manager);

    QueueController& Controller() { return *mController; }
    ReactiveProperty<bool> BuildQueueReset;  // told before all queues are created anew, for another server

    void OnLoaded() override;
    void OnAllSystemsLoaded() override;
    void OnAddPushCommandHandler() override;
    bool OnInitialize(const SFSObject* data) override;
    void OnAllSystemsInitialized() override;
    void UpadteCriticalData(const SFSObject* data) override;
    void OnUpdate(float delta) override;

private:
    Ref<QueueController> mController;
    double mLastTick = 0;  // real time
};
