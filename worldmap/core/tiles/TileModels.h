#pragma once
// The objects on the tiles of the map. A model is updated in place when the server sends its tile again: fields whose
// keys are missing keep their values, except those of the owner. A new kind derives from one of these and has a row in
// TileKinds.cpp.

#include "config/types/ArmyType.h"
#include "config/types/ResourceType.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/reactive/Subject.h"
#include "scene/properties/values/DataReaderProperty.h"
#include "worldmap/TileType.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/TileDetailModels.h"

class WorldMapSystem;

class BaseTileModel : public Counted {
public:
    BaseTileModel(WorldMapSystem& system, EnumTileType tileType) : ParentSystem(system), TileType(tileType) {}

    WorldMapSystem& ParentSystem;
    const EnumTileType TileType;
    int32_t ServerId = 0;
    int64_t LocationId = 0;
    int64_t StartTimestampInMilliSec = 0,
            RefreshTimestampInMilliSec = 0;  // when the tile appears and disappears; 0: it always stands

    RapidVector2Int Location() const { return WorldMapSpec::LocationIdToLogicPosition(LocationId); }
    int64_t LeftRefreshTimeInMilliSec() const;  // negative once it has passed
    virtual bool IsValideToPresent() const;
    virtual void Parse(const IDataReader& reader);
    // What the reply to "world.get.detail" means for this kind; none for one without details.
    virtual Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) { return nullptr; }

    template <class Part>
    Part* As() {  // one of the components below, or null
        return dynamic_cast<Part*>(this);
    }

protected:
    // A time that comes in seconds. A missing one keeps its value.
    template <class Source>
    static void TakeSecondsAsMs(const Source& source, const std::string& key, int64_t& milliseconds) {
        const int64_t before = milliseconds / 1000;
        int64_t seconds = before;
        source.Take(key, seconds);
        if (seconds != before) milliseconds = seconds * 1000;
    }
    template <class Detail>
    static Ref<Detail> ParsedDetail(const SFSObject& reply) {
        Ref<Detail> detail = Make<Detail>();
        detail->ParseFrom(reply);
        return detail;
    }
};

// ---- what models of different kinds have in common ----

struct ITileModelMonsterPointComponent {
    ReactiveProperty<int32_t> CurrentHp;
    int32_t TotalHp = 0;
};

struct ITileModelResourceComponent {
    EnumWorldResourceType ResourceType{};
};

struct ICrossServerTileModel {
    int32_t OldServerId = -1;                  // the server from which its owner comes; below 1: this one
    int32_t CrossServerEndTimestampInSec = 0;  // nothing reads it
};

enum class EnumTileOwnerType { PlayerNone = -1, PlayerSelf = 0, PlayerAlliance = 1, PlayerOther = 2 };

class HaveOwnerTileModel : public BaseTileModel {
public:
    using BaseTileModel::BaseTileModel;

    EnumTileOwnerType TileOwnerType = EnumTileOwnerType::PlayerNone;
    std::string OwnerName, AllianceId, AllianceShortName, AllianceName, AllianceFlag, OccupiedServerId;
    // The alliance of the player who holds it, if the tile belongs to another; nothing uses its tag.
    std::string OwnerAllianceId, OwnerAllianceShortName;
    ReactiveProperty<std::string> ReactiveOwnerName, ReactiveAllianceName;  // set after all owner data were read

    bool HasOwner() const { return !OwnerName.empty(); }
    bool HasAlliance() const { return !AllianceName.empty(); }
    virtual std::string UserNameWithAllianceAsn() const {
        return WorldMapSpec::GetFormattedPlayerNameFlat(AllianceShortName, OwnerName);
    }
    bool IsFriend() const;          // of an alliance that is friends with the player's
    virtual void ResetOwnerType();  // after the owner was changed
    void Parse(const IDataReader& reader) override;
};

// ---- the map's own kinds ----

class CityTileModel : public HaveOwnerTileModel, public ICrossServerTileModel {
public:
    explicit CityTileModel(WorldMapSystem& system, EnumTileType type = EnumTileType::City)
        : HaveOwnerTileModel(system, type) {}

    std::string Uid, PlayerName;  // the latter is OwnerName again
    int32_t Level = 0;
    int32_t ProtectStampInSec = 0, FireStampInSec = 0, ResourceProtectedTimeInSec = 0;  // when each ends
    ReactiveProperty<std::string> Officer;
    int32_t BSkin = 0, BName = 0, BIllustrated = 0;  // rows of decorations: its skin, nameplate and badge
    int32_t WeaponDress = 0;                         // the level of the sign for its troops' weapons; 0: none
    int32_t CrossToOtherServer = -1;   // 1: its owner crosses servers; under a yellow shield, others may only look
    ReactiveProperty<int32_t> CampId;  // its side among the four kingdoms
    // As sent; nothing reads these.
    int32_t StatusId = 0, StatusTime = 0, UserType = 0, CapturedHeroCount = 0, StrongholdId = 0, FirstDT = 0;

    bool IsInProtect() const;
    bool IsInResourceProtect() const;
    bool IsInFire() const;
    bool ShouldShowYellowShield() const { return CrossToOtherServer == 1; }
    bool IsFromOtherBattleField() const { return OldServerId >= 1 && OldServerId != ServerId; }
    bool IsCrossEnemy() const;        // effects can speed up marches to it
    bool ShowCrossEnemyFlag() const;  // over the city
    std::string PlayerNameForPresent() const;

    bool IsValideToPresent() const override { return true; }  // until the server takes it away
    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;
};

class CampTileModel : public HaveOwnerTileModel {
public:
    explicit CampTileModel(WorldMapSystem& system) : HaveOwnerTileModel(system, EnumTileType::Camp) {}

    int32_t Level = 0;

    bool IsValideToPresent() const override { return true; }
    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;
};

class ResourceTileModel : public HaveOwnerTileModel, public ITileModelResourceComponent {
public:
    explicit ResourceTileModel(WorldMapSystem& system) : HaveOwnerTileModel(system, EnumTileType::Resource) {}

    int32_t Level = 0, RewardID = 0;  // RewardID: what may also be found there; 0: nothing
    int32_t ResValue = 0;             // as sent; nothing reads it: the detail says what is left
    std::string CitySubType;          // the resource's number; 100 more for a field that drops items, too
    int64_t ProtectStampInMilliSec = 0;
    Ref<::ResourceTileDetailModel> ResourceTileDetailModel;  // the latest one from the server
    Subject<int64_t> DataChangeObservable;                   // its location, after each parse

    bool IsInProtect() const;
    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;
};

class FieldMonsterTileModel : public BaseTileModel, public ITileModelMonsterPointComponent {
public:
    explicit FieldMonsterTileModel(WorldMapSystem& system, EnumTileType tileType = EnumTileType::FieldMonster)
        : BaseTileModel(system, tileType) {}

    int32_t MonsterId = 0;
    int32_t AttackTimeTotal = 0;  // nothing reads it

    std::vector<ArmyType> GetConfigLimitArmyTypes() const;  // none: all may attack it
    bool CheckCanTroopArmyType(ArmyType armyType) const;
    void Parse(const IDataReader& reader) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;
};

class LargeMonsterTileModel : public FieldMonsterTileModel {
public:
    explicit LargeMonsterTileModel(WorldMapSystem& system)
        : FieldMonsterTileModel(system, EnumTileType::LargeMonster) {}

    std::string RewardStr;  // drops of its own, in place of its row's. Live servers may send them

    void ParseFromMassModel(std::string_view bossId);  // of a rally that is joined before its tile is known
    bool IsValideToPresent() const override;
    void Parse(const IDataReader& reader) override;
};

class WorldBossTileModel : public FieldMonsterTileModel {
public:
    explicit WorldBossTileModel(WorldMapSystem& system) : FieldMonsterTileModel(system, EnumTileType::WorldBoss) {}
};

class EmptyTileModel : public BaseTileModel {
public:
    explicit EmptyTileModel(WorldMapSystem& system);  // on the battle field that is looked at
};

// A tile of a kind that this client doesn't know.
class UnsupportedTileModel : public BaseTileModel {
public:
    explicit UnsupportedTileModel(WorldMapSystem& system) : BaseTileModel(system, EnumTileType::Unsupported) {}

    int32_t OriginalTileType = -1;

    bool IsValideToPresent() const override { return true; }
    void Parse(const IDataReader& reader) override;
};
