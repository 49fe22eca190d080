#pragma once
// The tiles of an alliance's territory, and what a tap on them opens.

#include "alliance/war/AllianceBossCtrl.h"
#include "engine/core/Unbuilt.h"
#include "worldmap/core/TileModels.h"

class AllianceAreaTileModel : public HaveOwnerTileModel {
public:
    explicit AllianceAreaTileModel(WorldMapSystem& system) : HaveOwnerTileModel(system, EnumTileType::AllianceArea) {}

    int32_t Level = 0;

    bool IsInProtect() const { return Unbuilt(); }
    void ParseFromCreate(const IDataReader& reader) { Unbuilt(); }
    void ParseFromPush(const SFSObject& push) { Unbuilt(); }
    void ParseFromMarch(const SFSObject& data) { Unbuilt(); }            // for the AreaTileModelComponent of its detail
    void ParseFromTerritoryUpdate(const SFSObject& push) { Unbuilt(); }  // likewise
};

class AllianceAreaMineTileModel : public HaveOwnerTileModel {
public:
    explicit AllianceAreaMineTileModel(WorldMapSystem& system) : HaveOwnerTileModel(system, EnumTileType::SuperMine) {}

    EnumWorldResourceType GetResourceType() const { return Unbuilt(); }
    int32_t GetRemainQuantity() const { return Unbuilt(); }
    void ParseFromPush(const SFSObject& push) { Unbuilt(); }
    void ParseFromMarch(const SFSObject& data) { Unbuilt(); }            // for the AreaTileModelComponent of its detail
    void ParseFromTerritoryUpdate(const SFSObject& push) { Unbuilt(); }  // likewise
};

class AllianceWeaponTileModel : public HaveOwnerTileModel {
public:
    explicit AllianceWeaponTileModel(WorldMapSystem& system)
        : HaveOwnerTileModel(system, EnumTileType::AllianceWeapon) {}

    void ParseFromPush(const SFSObject& push) { Unbuilt(); }
    void ParseFromMarch(const SFSObject& data) { Unbuilt(); }            // for the AreaTileModelComponent of its detail
    void ParseFromTerritoryUpdate(const SFSObject& push) { Unbuilt(); }  // likewise
};

class AllianceBossTileModel : public HaveOwnerTileModel, public ITileModelMonsterPointComponent {
public:
    explicit AllianceBossTileModel(WorldMapSystem& system)
        : HaveOwnerTileModel(system, EnumTileType::AllianceBigBoss) {}

    int32_t MonsterId = 0;
    void ParseFromMarch(const IDataReader& reader) { Unbuilt(); }
    bool CheckCanTroopArmyType(ArmyType armyType) const { return Unbuilt(); }
    bool IsPackMain() const { return Unbuilt(); }
    bool IsCornerTile() const { return Unbuilt(); }
    EnumAllianceBossType GetBossType() const { return Unbuilt(); }
};

struct AllianceAreaTileView {
    static void Open(const Ref<AllianceAreaTileModel>& model) { Unbuilt(); }
};

struct AllianceAreaMineTileView {
    static void Open(const Ref<AllianceAreaMineTileModel>& model) { Unbuilt(); }
};

struct AllianceWeaponTileView {
    static void Open(const Ref<AllianceWeaponTileModel>& model) { Unbuilt(); }
};

struct AllianceBossTileView {
    static void Open(const Ref<AllianceBossTileModel>& model) { Unbuilt(); }
};
