#pragma once
// Placing an alliance's buildings and boss. The alliance's screens choose the object, the player drags a preview to its
// place, and the server's push creates it on the map. "Area" is a fortress, "AreaRes" a mine.
//
// ConfirmToMoveCity moves no city here: it asks the server to put the object at the chosen place.

#include "worldmap/tools/WorldMapPlacingController.h"

class MoveTileRenderProperty;
class SFSObject;
enum class EnumWorldResourceType : int32_t;
enum class WeaponEffectType : int32_t;

// The data of a kind of super weapon that matter when it is placed. They come from the alliance's science.
struct PlacedWeaponKind {
    int32_t ItemId = 0;  // 0: none
    WeaponEffectType EffectType{};
    int32_t Range = 0;                          // the side of the square that it reaches
    int32_t DeploySupply = 0, DeployParts = 0;  // what it costs the alliance
};

class WorldMapPlaceAllianceWeaponController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    void ShowPlaceHolder(const PlacedWeaponKind& weapon);  // if a preview is open already, it changes to this kind
    bool IsPlacing() const override { return mWeapon.ItemId > 0; }
    void ProcessAllianceWeaponCreate(const SFSObject& push);

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetObject() override { mWeapon = {}; }

    PlacedWeaponKind mWeapon;
};

class WorldMapPlaceAllianceAreaController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    void ShowPlaceHolder(const std::string& uuid, int32_t level, int32_t range);  // uuid: empty for a new fortress
    bool IsPlacing() const override { return mLevel > 0; }
    void ProcessAllianceAreaCreate(const SFSObject& push);

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetObject() override { mLevel = 0; }

    std::string mUuid;
    int32_t mLevel = 0, mRange = 0;
};

class WorldMapPlaceAllianceAreaResController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    void ShowPlaceHolder(EnumWorldResourceType resType);
    bool IsPlacing() const override { return mResource.has_value(); }
    void ProcessAllianceAreaCreate(const SFSObject& push);

protected:
    std::optional<EnumWorldResourceType> mResource;

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetObject() override { mResource.reset(); }
};

class WorldMapPlaceAllianceBossController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    void ShowPlaceHolder(int32_t formationId);
    bool IsPlacing() const override { return mBossId > 0; }
    void ProcessAllianceBossCreate(const SFSObject& part);  // called once for each part of the boss that has come

private:
    Ref<MoveTileRenderProperty> CreatePreview() override;
    void ConfirmToMoveCity(RapidVector2Int place) override;
    void ForgetObject() override { mBossId = 0; }

    int32_t mBossId = 0;
};
