#pragma once
// Gifts that members get for the actions of others. Opening them raises the alliance's gift level.

#include "app/KelBaseSystem.h"
#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "ui/items/ItemPresenterInfo.h"

class AllianceSystem;

class AllianceGiftData : public ISFSModel {
public:
    std::string Uuid;
    int32_t ItemId = 0;
    int32_t Status = 0;      // 1: it is opened
    int32_t Count = 0;       // nothing reads it
    int64_t VanishTime = 0;  // milliseconds; until then it can be opened
    ItemPresenterInfoList ListReward;
    ReactiveProperty<bool> IsClaiming;

    void ParseFrom(const SFSObject& data) override;
    bool IsOpened() const { return Status != 0; }
    bool CanOpen() const;
    std::string GetRewardStr() const;  // a line for each kind
};

class AllianceGiftController : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> PresentCount;  // gifts that he can open
    // In a new alliance he gets gifts again only after this interval since his last ones.
    int64_t RewardIntervalTimeSeconds = 0, LastGetRewardTimeSeconds = 0;
    RefList<AllianceGiftData> ListAllianceGiftData;  // only filled while their screen is open
    int32_t PresentLevel = 0, PresentExp = 0, PresentMaxExp = 0;
    ReactiveProperty<int32_t> AllianceGiftDataChangeObservable;  // notifies after each change; always 0
    Subject<int32_t> AllianceGiftExpAddObserver;                 // points gained by opening gifts

    void SendAllianceGiftGetCommand();                                    // asks for the list
    void SendAllianceGiftPickCommand(const Ref<AllianceGiftData>& gift);  // opens one
    void SendAllianceGiftPickAndDeleteCommand();                          // opens all, and clears the list
    void SendAllianceGiftRemoveCommand(const std::vector<std::string>& uuids);
    void ClearData() { ListAllianceGiftData.clear(); }
    void UpdatePresentCount(const SFSObject& data) { data.Take("alliance_vaild_item_count", PresentCount); }

private:
    void OnLoaded() override;
    void HandleAllianceGiftPush(const SFSObject& data);
    void OnGifts(const SFSObject& reply);
    void OnPicked(const SFSObject& reply, bool hasPickedAll);
    int32_t ReadLevel(const SFSObject& reply);
    void TakeOpened(const SFSObject& reply, const ItemPresenterInfoList& rewards);
    void TakeAllOpened(const ItemPresenterInfoList& rewards);
    void OnRemoved(const SFSObject& reply);
    void NotifyChange() { AllianceGiftDataChangeObservable.SetValueAndForceNotify(0); }

    int32_t mUnlistedCount = 0;  // gifts that have come since the list, which shows them at the next visit
};
