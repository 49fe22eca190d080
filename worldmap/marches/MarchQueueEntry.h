#pragma once
// A march as the client knows it. Each push updates the same record; fields whose keys are missing keep their values.
// On the way home the start is the tile that it acted on, and DstTileType is still the type of that tile.

#include <map>
#include <optional>

#include "engine/math/Vector.h"
#include "worldmap/MarchMethodType.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/MarchState.h"

enum class EnumBattlePlayState { None = 0, Started, Played };  // of the fight that the map shows at the target
// How far its rally has come. None: it belongs to none.
enum class EnumMassMarchStage { None = 0, Assembly, March, MarchOccupy, MarchReturn };
enum class EnumMarchTroopCategory { Collect = 0, DefaultBattle, Spy, Aid };  // decides what the troop looks like
enum class EnumMarchDataSource {
    PushInit = 0,  // a reply of the map
    PushMarch,
    PushMarchWin,
    PushMarchFailed,
    PushMarchRetreat,
    PushMarchReturn,
    PushMarchAdd,  // it has arrived
    PushDigSpeed
};

class MarchQueueEntry : public Counted {
public:
    explicit MarchQueueEntry(WorldMapSystem& system) : System(system) {}

    WorldMapSystem& System;
    std::string Uuid, Ouid, OwnerName;  // Ouid: its owner's uid
    EnumTileOwnerType OwnerType = EnumTileOwnerType::PlayerSelf;
    EnumMarchMethodType MarchMethod = EnumMarchMethodType::MethodBattle;
    EnumMarchState MarchState = EnumMarchState::StateMarch;
    EnumBattlePlayState BattlePlayState{};
    EnumMarchTroopCategory TroopCategory{};

    // ---- the leg that it is on; times are world milliseconds ----
    int64_t SrcLocationId = 0, DstLocationId = 0;
    EnumTileType DstTileType{};
    std::string DstUid, DstAllianceId;
    int64_t StartTime = 0;
    ReactiveProperty<int64_t> EndTime;
    int64_t Expenditure = 0;     // the duration of the leg without speed-ups
    int64_t StealthEndTime = 0;  // until then strangers see no line; live servers may send it

    // ---- who marches; what it carries, only the server knows ----
    std::vector<std::string> HeroeIds;
    std::map<ArmyType, int32_t> Armys;
    std::optional<int32_t> AirPlaneId;
    Ref<ResourceTileDetailModel> ResTileModelComponent;  // what it gathers in an alliance's mine
    SFSObject Context = nullptr;                         // what was parsed last

    RapidVector2Int DstLocation() const { return WorldMapSpec::LocationIdToLogicPosition(DstLocationId); }
    RapidVector2Int SrcLocation() const { return WorldMapSpec::LocationIdToLogicPosition(SrcLocationId); }
    std::string DstLocationString() const;
    bool HasAirplane() const { return AirPlaneId.value_or(-1) >= 0; }
    bool IsMine() const {  // a wave that comes against him isn't, whatever the server says
        return OwnerType == EnumTileOwnerType::PlayerSelf && MarchMethod != EnumMarchMethodType::MethodTurkeyComing;
    }
    bool IsElsewhere() const;  // it is his own, and the map shows another kingdom: no tile there is its target
    bool IsFriend() const { return OwnerType == EnumTileOwnerType::PlayerAlliance; }
    bool IsDstHasEnemy() const { return !DstUid.empty() && DstUid != Ouid; }
    bool IsMoving() const {
        return MarchState == EnumMarchState::StateMarch || MarchState == EnumMarchState::StateReturn;
    }
    bool Stays() const { return MarchState == EnumMarchState::StateOccupy; }
    bool IsOfRally() const {  // it leads one, or joins it
        return MarchMethod == EnumMarchMethodType::MethodRally || MarchMethod == EnumMarchMethodType::MethodUnion;
    }
    bool IsUnarmed() const {  // scouts and traders
        return MarchMethod == EnumMarchMethodType::MethodScout || MarchMethod == EnumMarchMethodType::MethodDeal;
    }

    // These take world milliseconds.
    double GetLeftTime(double now) const { return static_cast<double>(EndTime.Value()) - now; }
    // Despite its name, the share of the way that has passed; -1 in the last second. Nothing calls it.
    float GetLeftTimeRatio(double now) const;
    float GetEntrySpeed() const;  // 1, and more once it was sped up
    Color GetMarchLineColor() const;

    virtual bool IsRoot() const { return false; }
    virtual Ptr<MarchQueueEntry> Root() { return this; }
    virtual void Parse(EnumMarchDataSource dataSource, const SFSObject& data);
    virtual std::string GetSpeedUpUuid() const { return Uuid; }
    virtual EnumMassMarchStage GetMassMarchState() const { return EnumMassMarchStage::None; }
};

// The march of a rally's leader, which is its root, or of one who joins it.
class MassMarchQueueEntry : public MarchQueueEntry {
public:
    using MarchQueueEntry::MarchQueueEntry;

    int64_t AllianceTeamCreateTime = 0;
    std::string Team;  // the root's uuid

    bool IsRoot() const override { return Team == Uuid; }
    Ptr<MarchQueueEntry> Root() override;
    void Parse(EnumMarchDataSource dataSource, const SFSObject& data) override;
    std::string GetSpeedUpUuid() const override;  // empty while it stands at its target
    EnumMassMarchStage GetMassMarchState() const override;
};
