#pragma once
// What a view fills in for one march. The sender keeps it until the server has answered.

#include "engine/core/Callback.h"
#include "engine/core/OrderedMap.h"
#include "worldmap/MarchMethodType.h"

class BaseTileModel;
class HeroCardInfo;
enum class EnumWorldResourceType : int32_t;

// The formation that a march was made of.
class IFormationContext : public virtual Counted {
public:
    virtual int32_t TroopsCount() const = 0;        // kinds to choose from
    virtual int32_t TotalSoldierCount() const = 0;  // that were chosen
};

class MarchContext : public Counted {
public:
    Ref<BaseTileModel> DstTile;  // only tests use it
    EnumMarchMethodType MarchMethod = EnumMarchMethodType::MethodBattle;

    // ---- who marches ----
    RefList<HeroCardInfo> SelectedHeroIds;
    OrderedMap<std::string, int32_t> SelectedTroops;
    std::string AirplaneId;  // empty or "-1": none
    bool IsExperienceAirplane = false;
    OrderedMap<EnumWorldResourceType, int32_t> ResourceHelp;  // carried to an ally
    Ref<IFormationContext> FormationCtx;
    // The saved formation, and how it was used (EnumFormationArmyStatusType; 3: none was clicked). Only told to the
    // server, and ours reads neither.
    int32_t FormationId = 0, FormationStatus = 3;

    // ---- what it costs ----
    int32_t StamineUsing = 0;
    int64_t FoodUsing = 0;

    // ---- rallies: the index of a new one's waiting time, from 1; the rally to join ----
    int32_t RallyTimeIndex = -1;
    std::string TeamID;

    bool UseGoToResourceImmediateBuff = false;  // a privilege of his month card: they are at the field at once
    bool BreakShieldTips = true;                // false: the server must check the player's shield

    void AddHeroId(Ref<HeroCardInfo> hero) { SelectedHeroIds.push_back(std::move(hero)); }
    void AddTroop(const std::string& troopId, int32_t count) {
        if (count > 0) SelectedTroops[troopId] = count;
    }
    void AddResource(EnumWorldResourceType type, int32_t count) { ResourceHelp[type] = count; }
};
