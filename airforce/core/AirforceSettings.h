#pragma once
// The air force's settings: what the server sets, the plane that the player has chosen, and what he hasn't seen yet.

#include <set>

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"

class AirforceSystem;
class SFSArray;

class AirforceDataProviderControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t EquipSpaceLimit = 1000;  // places that he can have at most

    bool AirforceEquipV2Switch = false, AirportOpen = false;     // the server's switches; nothing reads them
    int32_t EquipPage = -1, AirplaneEquipPartCompoundRatio = 0;  // nothing reads them
    int32_t BuySpaceNum = -1, BuySpaceGold = -1;                 // places per purchase, and their price
    ReactiveProperty<int32_t> MaxBagNum;                         // places that he has
    ReactiveProperty<double> AirforceEquipFreeLotteryTime;       // world seconds
    ReactiveProperty<double> AirforceEquipFreeLotteryTimeLeft;   // seconds until then

    void ParseOnInit(const SFSObject& data);
    void TakeNextFree(const SFSObject& data);  // takes "next_free", if the data have it
    void TickAirforceEquipFreeLotteryTime();
    bool CheckEquipBagNum();  // false if there is no room for a piece: then he is asked to make some
    void BuyEquipBagSpace();
};

// The default plane for marches. The server stores it.
class AirforcePlayerPrefsControl : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<std::string> AirplaneChooseId;
    bool HasSetDefaultAirplane = false;       // the same as an AirplaneChooseId that isn't empty
    bool NeedSetDefaultAirplaneFlag = false;  // only while this is set, the default marks of parsed planes count

    void SetAirplaneChooseId(const std::string& id, bool usingExperienceAirplane);  // asks the server for it
    void SetDefaultAirplane(const std::string& id);                                 // as the server tells
    void TakePlanesWithDefault(const SFSArray& planes);  // from a reply whose default mark counts

private:
    void OnChosen(const SFSObject& reply);

    int64_t mLastAnswered = -1;  // world seconds; -1: not yet
};

// Pieces and components are marked as new until he has seen them, even after the next login.
class AirforceNewMapMgr : public KelSystemController<AirforceSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> NewHeroCount;  // of new pieces and components; nothing shows it yet

    void LoadDataFromConfig();
    void OnAllSystemsInitialized();
    bool IsNew(const std::string& uuid) const { return mNewUuids.contains(uuid); }
    template <class Thing>
    void Add2NewPool(Thing& thing) {
        if (!thing.Uuid.empty()) Mark(thing, /*isNew=*/true);
    }
    template <class Thing>
    void RemoveFromNewPool(Thing& thing) {
        Mark(thing, /*isNew=*/false);
    }
    void ClearNewPool();  // nobody calls it

private:
    void OnUnloaded() override { Save(); }
    void Save();
    void SetNew(const std::string& uuid, bool isNew);
    template <class Thing>
    void Mark(Thing& thing, bool isNew) {
        SetNew(thing.Uuid, isNew);
        thing.IsNewFlag.SetValue(isNew);
    }
    template <class Thing, class Store>
    void Follow(const OrderedMap<std::string, Ref<Thing>>& things, Store& store);

    std::set<std::string> mNewUuids;
    std::string mKey;  // under which the device stores them; empty until they were loaded
    bool mIsFollowing = false;
};
