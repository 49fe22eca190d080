#pragma once
// The player's actions with buildings and seats. Each asks before it spends gold, sends one command, and takes the
// resources at once; everything else comes with the reply. After a refusal the server pushes what he really has.

#include <set>

#include "app/KelBaseSystem.h"
#include "city/buildings/BuildingModel.h"
#include "config/types/ItemIds.h"

class BuildingLogic;
class BuildingSystem;
struct RefugeTransfer;
enum class EnumWorldResourceType : int32_t;

// How he pays. The server gets this as "gold", and the price as "show_gold".
enum class CreateBuildType { Normal = 0, Instant = 1, BuyResCreateBuild = 2 };
// FORCE uses a queue, and gold for what is missing. GOLD_INSTANT costs nothing while the remaining time is free.
// WISH_INSTANT is never sent.
enum class BuildCommandType { NORMAL = 0, GOLD_INSTANT = 1, FORCE = 2, WISH_INSTANT = 3, ITEM_INSTANT = 4 };
enum class BuildPosOperation {
    None = 0,
    ClickToBuild = 1,
    ClickToUnlockTile = 2,
    ClickToBuyTile = 3,
    ClickToUpgradeOtherBuilding = 4,
    QueueChanged = 5  // never passed to a callback, though the upgrade page takes it
};
using BuildPosCallback = Callback<BuildPosOperation, Ptr<BuildingLogic>, EnumBuildingType>;

class BuildController : public KelSystemController<BuildingSystem> {
public:
    using KelSystemController::KelSystemController;
    using Costs = std::vector<std::pair<EnumWorldResourceType, int64_t>>;

    static constexpr int32_t UpgradeBuildingItemId = ItemIds::InstantConstruction, SeatItemId = ItemIds::LandPermit,
                             HornItemId = ItemIds::WarHorn;

    // ---- buildings ----
    // The callback runs when the command has been sent, or when he has too little gold for missing resources.
    void TryBuild(EnumBuildingType type, int32_t pos, CreateBuildType payment, int32_t showGold,
                  Callback<> callback = nullptr);
    // The panel has checked the resources. `finally` always runs when the command ends, even after an error.
    void TryUpgrade(const std::string& uuid, BuildCommandType type, int32_t gold, Callback<> onReply = nullptr,
                    Callback<> onApplied = nullptr, Callback<> finally = nullptr);
    void CancelBuildUpgrade(const BuildingModel& model);  // only tests call it: the pages cancel the queue
    void Pack(const BuildingModel& model);
    void UnPack(const Ref<BuildingModel>& model, int32_t pos);
    void OnBuildingLevelUpEnd(const Ref<BuildingModel>& model);  // the fireworks
    void TryTriggerCollectArmyClick(BuildingModel& model);       // like a tap on its bubble
    void TryCollectAnything(BuildingModel& model);               // what its queue has finished

    // ---- seats ----
    void TryUnlock(int32_t unlockAreaItemId);  // a row of Position_UnlockConfig
    void UnLockWithItem(const std::string& itemUuid, int32_t pos);
    std::set<int32_t> GetUnopenTiles() const;                     // those that he can open or buy
    std::set<int32_t> GetUnBuyTiles() const;                      // those that he can buy
    std::set<int32_t> GetOpenTiles(EnumBuildingType type) const;  // empty ones
    void GoToCreateBuild(EnumBuildingType type,
                         const BuildPosCallback& clickCallback);  // on a free seat, or one that he can open or buy
    void GoToBuildOrBuildPos(EnumBuildingType type, const BuildPosCallback& moveToCallback,
                             const BuildPosCallback& buildCallback);

    // ---- panels ----
    void OpenBuild(Ptr<BuildingLogic> seat);
    void OpenUpgrade(Ptr<BuildingLogic> target);
    void OpenUnLock(Ptr<BuildingLogic> seat);
    void OpenBuyItemUnLock(Ptr<BuildingLogic> seat);
    void RevertCameraAfterUpgrade(Ptr<BuildingLogic> logic);

    // ---- shelter and flags (ShelterAndFlagRequests.cpp): their panels get the replies ----
    void GetRefugeInfo();
    void UpdateRefugeInfo(const RefugeTransfer& moved);
    void GetBattleFlagInfo();
    void SendChooseBannerCmd(int32_t flag);

private:
    void DoBuild(EnumBuildingType type, int32_t pos, CreateBuildType payment, int32_t showGold, const Costs& costs);
    void OnBuilt(const SFSObject& reply, int32_t pos, CreateBuildType payment);
    void DoUpgrade(const Ref<BuildingModel>& model, BuildCommandType type, int32_t gold, const Callback<>& onReply,
                   const Callback<>& onApplied, const Callback<>& finally);
    void OnUpgraded(const SFSObject& reply, const Ref<BuildingModel>& model, BuildCommandType type,
                    const Callback<>& onApplied);
    void DoUnLock(const Position_UnlockConfigLine& row, int32_t gold, const Costs& costs);
    void OpenSeat(int32_t pos);
    std::vector<int32_t> EmptySeats(EnumPosState state, EnumBuildingType forType = {}) const;  // _None: for any type
};
