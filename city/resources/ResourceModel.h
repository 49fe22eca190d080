#pragma once
// The player's stock of everything that is counted: wood, iron, gold, coins.
//
//   Resources().GetCurResourceByType(EnumWorldResourceType::Wood)

#include "config/types/ResourceType.h"
#include "engine/core/OrderedMap.h"
#include "engine/reactive/ReactiveProperty.h"

class SFSObject;

class ResourceInfoModel {
public:
    ResourceInfoModel();

    ReactiveProperty<int64_t> Scroll, Glory, BulletCount;
    int64_t Cocoin = 0, LuckyCoin = 0;  // nothing reads them: the boss's store is told its coins by itself

    // Always returns the same object for a kind, so subscriptions stay valid. Gold is the one in PlayerInfo, and
    // PromotionReel is Scroll.
    ReactiveProperty<int64_t>& GetResPropertyByType(EnumWorldResourceType type);
    void SetResPropertyByType(EnumWorldResourceType type, int64_t value);
    int64_t GetCurResourceByType(EnumWorldResourceType type) { return GetResPropertyByType(type).Value(); }
    // Not a yes or no: what is left after paying. Negative: so much is missing.
    int64_t isEnoughResourceByType(EnumWorldResourceType type, int64_t amount) {
        return GetCurResourceByType(type) - amount;
    }
    int64_t ArmyCrystal() { return GetCurResourceByType(EnumWorldResourceType::ArmyCrystal); }

    // ---- from the server ----
    void TakeTotal(EnumWorldResourceType type, int64_t total);
    void Parse(const SFSObject& resources);                      // his whole stock: missing kinds become 0
    void SyncResourceFromSfsObject(const SFSObject& resources);  // a part of it: missing kinds don't change
    void UpdateLordPoint(const SFSObject& points);
    void UpdateMaterialsCount(const SFSObject& resources);

    // ---- materials of heroes; only names that were asked for once are known ----
    ReactiveProperty<int64_t>& EnsureGetMaterial(const std::string& name) { return mHeroMaterials[name]; }
    void UpdateMaterialCount(const std::string& name, int64_t count);
    void AddMaterialCount(const std::string& name, int64_t count);  // never below 0; nothing calls it

private:
    void TakeKind(const SFSObject& data, const char* key, EnumWorldResourceType type);

    OrderedMap<EnumWorldResourceType, ReactiveProperty<int64_t>> mAmounts;
    OrderedMap<std::string, ReactiveProperty<int64_t>> mHeroMaterials;
};

ResourceInfoModel& Resources();
