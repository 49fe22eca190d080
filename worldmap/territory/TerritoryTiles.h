#pragma once
// The buildings of alliances on the map, as the server tells them: fortresses, mines and super weapons. The boss that
// an alliance summons stands in AllianceBossTile.h.
//
// Names call a fortress "Area", and a mine "AreaMine", "AreaRes" or "SuperMine".

#include <unordered_map>

#include "config/types/GameEffect.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/territory/influence/AreaTileModelComponent.h"

// AllianceId is the alliance that owns the building, OwnerName the player who holds it.
class AllianceBuildingTileModel : public HaveOwnerTileModel {
public:
    const Ref<AllianceAreaDetailModel> DetailModel;
    std::string Uuid;
    int32_t Level = 0;

    AreaTileModelComponent& Area() const { return DetailModel->AreaTileModelComponent; }
    EnumAreaState AreaState() const { return Area().AreaState; }
    bool IsAlliance() const;  // of the player's own
    virtual std::string BuildingName() const = 0;
    virtual std::string Title() const;  // (ABC)Level 3 Fortress
    std::string UserNameWithAllianceAsn() const override { return Title(); }
    void ResetOwnerType() override;
    bool IsValideToPresent() const override { return true; }

    virtual void ParseFromPush(const SFSObject& push) = 0;
    void ParseFromMarch(const SFSObject& march) { Area().ParseFromMarch(march); }
    void ParseFromTerritoryUpdate(const SFSObject& push) { Area().ParseFromTerritoryUpdate(push); }
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;

protected:
    template <class Detail>
    AllianceBuildingTileModel(WorldMapSystem& system, EnumTileType type, std::in_place_type_t<Detail>)
        : HaveOwnerTileModel(system, type), DetailModel(Make<Detail>()) {}
};

// A fortress: the ground around it is its alliance's.
class AllianceAreaTileModel : public AllianceBuildingTileModel {
public:
    explicit AllianceAreaTileModel(WorldMapSystem& system)
        : AllianceBuildingTileModel(system, EnumTileType::AllianceArea,
                                    std::in_place_type<AllianceAreaDetailModelArea>) {}

    int32_t TerritoryCount = 0;     // its number in its alliance
    int32_t EndTime = 0;            // as the server sends it; nothing reads it
    int32_t Range = 0;              // the side of its square
    int32_t ProtectStampInSec = 0;  // when its shield ends

    AllianceAreaDetailModelArea& AreaDetail() const { return static_cast<AllianceAreaDetailModelArea&>(*DetailModel); }
    bool IsInProtect() const;
    std::string BuildingName() const override;

    void Parse(const IDataReader& reader) override;
    void ParseFromCreate(const IDataReader& reader) { reader.Take("tid", LocationId); }
    void ParseFromPush(const SFSObject& push) override;
};

class AllianceAreaMineTileModel : public AllianceBuildingTileModel, public ITileModelResourceComponent {
public:
    explicit AllianceAreaMineTileModel(WorldMapSystem& system, EnumTileType type = EnumTileType::SuperMine)
        : AllianceBuildingTileModel(system, type, std::in_place_type<AllianceAreaDetailModel>) {}

    std::string BuildingName() const override;
    void ResetOwnerType() override;

    void Parse(const IDataReader& reader) override;
    void ParseFromPush(const SFSObject& push) override;
    Ref<TileDetailModel> ParseTileDetailModel(const SFSObject& reply) override;
};

// A super weapon: its effects reach all tiles around it.
class AllianceWeaponTileModel : public AllianceBuildingTileModel {
public:
    explicit AllianceWeaponTileModel(WorldMapSystem& system)
        : AllianceBuildingTileModel(system, EnumTileType::AllianceWeapon,
                                    std::in_place_type<AllianceWeaponDetailModel>) {}

    int32_t ItemId = 0;   // its kind, an id of Alliance_ScienceConfig; 0: there is none
    int32_t EndTime = 0;  // world seconds
    int32_t Range = 0;    // tiles on each side of it
    int32_t Para2 = 0;    // a number in its description
    std::unordered_map<GameEffect, int32_t> Effects;

    int32_t EffectValue(GameEffect effect) const;  // 0 without it
    bool HasEffect(GameEffect effect) const { return Effects.contains(effect); }
    std::string BuildingName() const override;
    bool IsValideToPresent() const override;

    void Parse(const IDataReader& reader) override;
    void ParseFromPush(const SFSObject& push) override;

private:
    void ParseEffects(std::string_view text);  // 1826;10|1920;1
};
