/*
 * Lets a player choose the place for a super weapon, a fortress, a mine or a boss, and asks the
 * server to create it. In each controller ShowPlaceHolder stores the chosen object first, because
 * CreatePreview builds the preview from it and ConfirmToMoveCity sends it. The preview classes
 * above the controllers decide which ground fits, by overriding IsLogicPositionFitMoveRequirement.
 * The Process methods take the server's pushes and play the arrival on the map; they don't use the
 * stored object.
 */
#include "worldmap/territory/PlaceControllers.h"

#include "alliance/cooperation/AllianceScienceModel.h"
#include "alliance/war/AllianceBossDataSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/MonsterTables.h"
#include "net/Command.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/territory/TerritoryTileRenders.h"
#include "worldmap/territory/influence/WorldMapAllianceAreaInfluenceController.h"
#include "worldmap/tiles/TileRenderManager.h"
#include "worldmap/tiles/WorldMapTileController.h"
#include "worldmap/tools/MoveTileRenderProperty.h"

namespace {
namespace Placing {

using Cache = WorldMapRenderCacheManager;

// Alliances can build neither on barred nor on neutral ground.
class AllianceBuildingPreview : public MoveTileRenderProperty {
protected:
    using MoveTileRenderProperty::MoveTileRenderProperty;

    // May be null, where nobody holds the ground. Otherwise the holder can be another alliance as
    // well as the player's.
    Ptr<AreaInfluence> HolderOf(RapidVector2Int cell) const {
        return System.AllianceAreaInfluence().GetInfluenceAllianceArea(cell);
    }
    bool IsOwnGround(RapidVector2Int cell) const {
        const Ptr<AreaInfluence> holder = HolderOf(cell);
        return holder && holder->TileOwnerType == EnumTileOwnerType::PlayerAlliance;
    }
    // The rule that the weapon, the fortress and the mine share: the cell has a terrain row, is
    // open space, and no tile model covers it. Subclasses call this first and add their own
    // condition on who holds the ground.
    bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override {
        const auto terrain = System.TargetLayer->GetTerrainConfigByLogicPosition(cell);
        return terrain && terrain->Type == EnumTileMapTerrainType::Space &&
               !System.Tiles().GetModelByLogicPositionWithRangeCheck(cell);
    }
};

// Shows its own reach, and that of all weapons that stand there.
class PlaceAllianceWeaponRender : public AllianceBuildingPreview {
public:
    explicit PlaceAllianceWeaponRender(WorldMapSystem& system) : AllianceBuildingPreview(system) {
        mBottomMargin = 200;  // room for the list of weapons, which stays open
        // The list belongs to the map's controller and not to this preview, so OnDisposed has to
        // empty it again.
        System.TileOperationController().SelectAllianceWeaponTileList =
            System.Tiles().GetModelsByType(EnumTileType::AllianceWeapon);
    }
    // Called for a new preview and again whenever the player picks another kind while it is open.
    // The weapon is stored even when there is no HUD yet to show its costs.
    void SetWeapon(const PlacedWeaponKind& weapon) {
        mWeapon = weapon;
        if (!Hud()) return;
        const Ptr<TwoIconNumberButton> move = Hud()->MoveButton();
        move->SetSpriteName("alliance_supply_icon");
        move->SetIconSprite2(SpriteCollectionManager::GetSprite("alliance_tech_icon"));  // shows its number, too
        move->SetNumberText(std::to_string(weapon.DeploySupply));
        move->SetNumberText2(std::to_string(weapon.DeployParts));
        // The reach and the rule about the ground may differ for the new kind, so the place is
        // judged again although it hasn't moved.
        OnLogicPositionChanged();
    }

private:
    void OnLogicPositionChanged() override {
        AllianceBuildingPreview::OnLogicPositionChanged();
        if (Root()) mOutline.Update(System, CurrentLogicLocation, {.Range = mWeapon.Range, .IsSelf = true});
        // The order matters: mWasToldOutside changes only when mIsOutside is true. The first
        // forbidden place sets it and shows the toast, and later ones find it set and return.
        if (!mIsOutside || std::exchange(mWasToldOutside, true)) return;
        ToastOf("super_weapon_deployed_type_1");  // "This weapon can only stand on your alliance's..."
    }
    bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override {
        // Reset at every check, so that a cell that is refused for another reason, such as a tile
        // that stands there, doesn't bring up the toast about the alliance's ground.
        mIsOutside = false;
        // Item 0 means that SetWeapon hasn't been called yet; until then no cell fits.
        if (mWeapon.ItemId == 0 || !AllianceBuildingPreview::IsLogicPositionFitMoveRequirement(cell)) return false;
        // Only weapons of this effect type are bound to the alliance's own ground; the others may
        // stand on any cell that passed the shared rule.
        mIsOutside = mWeapon.EffectType == WeaponEffectType::OwnTerritoryArea && !IsOwnGround(cell);
        return !mIsOutside;
    }
    void OnDisposed() override {
        mOutline.ClearEffect();
        System.TileOperationController().SelectAllianceWeaponTileList.clear();
    }

    PlacedWeaponKind mWeapon;
    WeaponRangeEffectApplier mOutline;
    mutable bool mIsOutside = false;  // the ground is free, but doesn't belong to his alliance
    bool mWasToldOutside = false;     // he was told that he can't place it there, which he hears once
};

// A fortress claims new ground, so a cell that anybody holds is refused, even if the holder is the
// player's own alliance.
class PlaceAllianceAreaRender : public AllianceBuildingPreview {
public:
    PlaceAllianceAreaRender(WorldMapSystem& system, int32_t range) : AllianceBuildingPreview(system), mRange(range) {}

private:
    void OnLogicPositionChanged() override {
        AllianceBuildingPreview::OnLogicPositionChanged();
        if (Root()) mOutline.Update(System, CurrentLogicLocation, {.Range = mRange, .IsSelf = true});
    }
    bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override {
        return AllianceBuildingPreview::IsLogicPositionFitMoveRequirement(cell) && !HolderOf(cell);
    }
    void OnDisposed() override { mOutline.ClearEffect(); }

    const int32_t mRange;
    WeaponRangeEffectApplier mOutline;
};

// The reverse of the fortress: a mine needs ground that the player's alliance holds already.
class PlaceAllianceAreaResRender : public AllianceBuildingPreview {
public:
    using AllianceBuildingPreview::AllianceBuildingPreview;

private:
    bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override {
        return AllianceBuildingPreview::IsLogicPositionFitMoveRequirement(cell) && IsOwnGround(cell);
    }
};

// A boss may be placed on barred ground, too, and on fields and monsters, which then disappear, unless somebody marches
// there.
class PlaceAllianceBossRender : public MoveTileRenderProperty {
public:
    PlaceAllianceBossRender(WorldMapSystem& system, int32_t type)
        : MoveTileRenderProperty(system), mIsPack(type == static_cast<int32_t>(EnumAllianceBossType::Pack)) {}

private:
    std::vector<RapidVector2Int> GetTileOffsets() const override {
        // A pack: its five parts, the last of which he drags, and the tile between them, which must be free, too.
        if (mIsPack) return {{-2, -1}, {-1, -2}, {-1, -1}, {-1, 0}, {0, -1}, {0, 0}};
        return MoveTileRenderProperty::GetTileOffsets();
    }
    bool IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const override {
        const auto terrain = System.TargetLayer->GetTerrainConfigByLogicPosition(cell);
        if (!terrain || terrain->Type == EnumTileMapTerrainType::Neutrally) return false;
        const Ptr<BaseTileModel> there = System.Tiles().GetModelByLogicPositionWithRangeCheck(cell);
        if (!there) return true;
        // An occupied cell still fits if the tile there is a resource field or a monster and no
        // march is heading for it. Any other tile blocks the boss.
        return (there->TileType == EnumTileType::Resource || there->TileType == EnumTileType::FieldMonster) &&
               !System.MarchController().AnyMarchTo(there->LocationId);
    }

    const bool mIsPack;
};

int64_t PointOf(RapidVector2Int place) { return WorldMapSpec::LogicPositionToLocationId(place); }

// Something has come down on the map.
void ShowArrival(WorldMapSystem& world, const SFSObject& push, const char* key, int32_t tileLength) {
    constexpr float height = 0.01f;
    // Without a target layer there is nothing to draw on, and a push without the key names no
    // place; both are passed over quietly.
    if (!world.TargetLayer || !push.ContainsKey(key)) return;
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(push.EnsureGetLong(key));
    const TileEffect effect = world.RenderCacheManager().CreateCityMoveInEffect(
        world.TargetLayer->GetTileCenterInWorld(place, tileLength, height));
    // On a single tile the effect is shown at half its size.
    if (effect && tileLength == 1) effect->SetLocalScale(0.5f);
}

}  // namespace Placing
}  // namespace

// ---- super weapons ----

void WorldMapPlaceAllianceWeaponController::ShowPlaceHolder(const PlacedWeaponKind& weapon) {
    // Stored in both cases, since ConfirmToMoveCity reads the item from here and not from the
    // preview.
    mWeapon = weapon;
    // The cast relies on CreatePreview, which makes no other type of preview for this controller.
    // A change of kind keeps the open preview, and with it the place to which the player has
    // dragged it.
    if (const Ptr<MoveTileRenderProperty> preview = Preview())
        static_cast<Placing::PlaceAllianceWeaponRender&>(*preview).SetWeapon(weapon);
    else
        StartPlacing();
}

Ref<MoveTileRenderProperty> WorldMapPlaceAllianceWeaponController::CreatePreview() {
    const auto preview = Make<Placing::PlaceAllianceWeaponRender>(mParentSystem);
    preview->Initialize(Placing::Cache::GetAllianceWeaponBodyRenderAssetInfo(),
                        WorldMapSpec::GetTileLength(EnumTileType::AllianceWeapon));
    // Comes after Initialize, since the costs are written on the HUD's move button and are left
    // out while there is no HUD.
    preview->SetWeapon(mWeapon);
    return preview;
}

void WorldMapPlaceAllianceWeaponController::ConfirmToMoveCity(RapidVector2Int place) {
    Command("territory.super.weapon.create")
        .PutLong("point", Placing::PointOf(place))
        .PutInt("item_id", mWeapon.ItemId)
        .Waiting()
        .Send();
}

void WorldMapPlaceAllianceWeaponController::ProcessAllianceWeaponCreate(const SFSObject& push) {
    Placing::ShowArrival(mParentSystem, push, "tid", /*tileLength=*/1);
}

// ---- fortresses ----

void WorldMapPlaceAllianceAreaController::ShowPlaceHolder(const std::string& uuid, int32_t level, int32_t range) {
    mUuid = uuid;
    mLevel = std::max(level, 1);  // 0 would mean that none is being placed
    mRange = range;
    StartPlacing();
}

Ref<MoveTileRenderProperty> WorldMapPlaceAllianceAreaController::CreatePreview() {
    const auto preview = Make<Placing::PlaceAllianceAreaRender>(mParentSystem, mRange);
    preview->Initialize(Placing::Cache::GetAllianceAreaBodyRenderAssetInfo(mLevel),
                        WorldMapSpec::GetTileLength(EnumTileType::AllianceArea));
    return preview;
}

void WorldMapPlaceAllianceAreaController::ConfirmToMoveCity(RapidVector2Int place) {
    Command command("territory.create");
    // The command is put together in steps, because the uid is sent only if there is one.
    command.PutLong("point", Placing::PointOf(place));
    // The uid is that of a fortress that stood before. Live servers remember those, ours forgets them.
    if (!mUuid.empty()) command.PutUtfString("uid", mUuid);
    command.Waiting().Send();
}

void WorldMapPlaceAllianceAreaController::ProcessAllianceAreaCreate(const SFSObject& push) {
    Placing::ShowArrival(mParentSystem, push, "tid", /*tileLength=*/2);
}

// ---- mines ----

void WorldMapPlaceAllianceAreaResController::ShowPlaceHolder(EnumWorldResourceType resType) {
    // Must come before StartPlacing: CreatePreview and ConfirmToMoveCity dereference the optional
    // without a check.
    mResource = resType;
    StartPlacing();
}

Ref<MoveTileRenderProperty> WorldMapPlaceAllianceAreaResController::CreatePreview() {
    const auto preview = Make<Placing::PlaceAllianceAreaResRender>(mParentSystem);
    preview->Initialize(Placing::Cache::GetAllianceAreaMineBodyRenderAssetInfo(*mResource),
                        WorldMapSpec::GetTileLength(EnumTileType::SuperMine));
    return preview;
}

void WorldMapPlaceAllianceAreaResController::ConfirmToMoveCity(RapidVector2Int place) {
    Command("territory.resource.create")
        .PutLong("point", Placing::PointOf(place))
        .PutInt("resType", static_cast<int32_t>(*mResource))
        .Waiting()
        .Send();
}

void WorldMapPlaceAllianceAreaResController::ProcessAllianceAreaCreate(const SFSObject& push) {
    Placing::ShowArrival(mParentSystem, push, "tid", /*tileLength=*/2);
}

// ---- a boss ----

void WorldMapPlaceAllianceBossController::ShowPlaceHolder(int32_t formationId) {
    mBossId = formationId;
    StartPlacing();
}

Ref<MoveTileRenderProperty> WorldMapPlaceAllianceBossController::CreatePreview() {
    constexpr int32_t sideLength = 3;
    const auto formation = Alliance_Big_Boss_PlaceConfig::GetDataById(mBossId);
    // The formation's Arrowholder names the part that the player drags; its monster gives the
    // preview its looks. If either row is missing there is no preview.
    const auto part = formation ? Alliance_Big_BossConfig::GetDataById(formation->Arrowholder) : nullptr;
    if (!part) return nullptr;
    const auto preview = Make<Placing::PlaceAllianceBossRender>(mParentSystem, formation->Type);
    preview->Initialize(Placing::Cache::GetAllianceBossBodyRenderAssetInfo(part->Monsterid, /*health=*/1), sideLength);
    return preview;
}

// The part that he dragged stands where he left it, the others around it.
void WorldMapPlaceAllianceBossController::ConfirmToMoveCity(RapidVector2Int place) {
    const auto formation = Alliance_Big_Boss_PlaceConfig::GetDataById(mBossId);
    const auto dragged = formation ? Alliance_Big_BossConfig::GetDataById(formation->Arrowholder) : nullptr;
    if (!dragged) return;
    // These two lists run in parallel: the same index gives a part's id and the point where it
    // shall stand.
    std::vector<int64_t> points;
    std::vector<int32_t> parts;
    for (const Alliance_Big_BossConfigLine& part : Alliance_Big_BossConfig::DataList()) {
        // The table holds the parts of all formations, so those of other bosses are skipped.
        if (part.Bossid != mBossId) continue;
        // Only the distance from the dragged part counts. If that part is at (2, 2) in the table
        // and this one at (1, 2), a drop at (100, 50) puts this one at (99, 50).
        points.push_back(Placing::PointOf(place + RapidVector2Int{part.X - dragged->X, part.Y - dragged->Y}));
        parts.push_back(part.Id);
    }
    Command command("create.alliance.boss");
    command.PutSFSArray("points", points).PutSFSArray("pos", parts).TimeoutIn(60);
    // The name goes out as the key of a text, not as translated words. Without a monster row the
    // command is sent without name and level.
    if (const auto monster = Alliance_Big_Boss_MonsterConfig::GetDataById(dragged->Monsterid))
        command.PutUtfString("boss_lang", std::string(monster->Name)).PutInt("level", monster->Level);
    command.Waiting().Send();
}

void WorldMapPlaceAllianceBossController::ProcessAllianceBossCreate(const SFSObject& part) {
    Placing::ShowArrival(mParentSystem, part, "id", /*tileLength=*/1);
    // The arrival effect above needs no renders, but the part's own animation does. It is left out
    // if the part's tile has none of the right type at this moment.
    const Ptr<TileRenderManager> renders = mParentSystem.TileController().TileRenderManager;
    if (!renders) return;
    if (const auto render = Cast<AllianceBossRender>(renders->GetRenderByModel(part.EnsureGetLong("id"))))
        render->DoPlaceAni();
}
