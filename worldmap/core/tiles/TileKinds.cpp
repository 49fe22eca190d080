/*
 * Ties each type of tile to the functions that create its model and its render and that open its
 * view, all in one table. TileKind::Of finds the row for a type, and the caller then works with
 * plain function pointers and needs no knowledge of the concrete classes. Small templates give
 * those classes and views the common signatures that the table needs. Many rows lead straight to a
 * view, while the handlers written here first check the tile or choose between views. Two rows,
 * for resources and the throne, also have a function that can refuse the opening.
 */
#include "worldmap/core/tiles/TileKinds.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/lightdark/ActivityLightDark.h"
#include "config/combat/MonsterTables.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/arena/AllianceArenaTiles.h"
#include "worldmap/battleleague/BattleLeagueTile.h"
#include "worldmap/bigsmash/BigSmashTiles.h"
#include "worldmap/contested/CrossDefend.h"
#include "worldmap/core/tiles/WorldMapTileOperationController.h"
#include "worldmap/fourkings/FourKingTileViews.h"
#include "worldmap/kingdom/throne/ThroneTileRenders.h"
#include "worldmap/kingdom/throne/ThroneTileViews.h"
#include "worldmap/nationalwar/NationalWarTileViews.h"
#include "worldmap/popups/TilePopups.h"
#include "worldmap/seasonal/AlienDefendTiles.h"
#include "worldmap/seasonal/ChristmasBossTile.h"
#include "worldmap/seasonal/ElfGiftTile.h"
#include "worldmap/seasonal/LightDarkMonsterView.h"
#include "worldmap/seasonal/NewYearActivePosTile.h"
#include "worldmap/seasonal/NewYearWishTiles.h"
#include "worldmap/seasonal/NpcComingTile.h"
#include "worldmap/seasonal/TurkeyHenHouseTile.h"
#include "worldmap/singlepvp/SinglePVPTiles.h"
#include "worldmap/territory/AllianceBossTileView.h"
#include "worldmap/territory/TerritoryTileRenders.h"
#include "worldmap/territory/TerritoryTileViews.h"
#include "worldmap/territory/influence/AllianceWeaponEffectCheckHolder.h"
#include "worldmap/tiles/CityTileRender.h"
#include "worldmap/tiles/FieldTileRenders.h"
#include "worldmap/toysoldier/ToySoldierTiles.h"
#include "worldmap/weather/WeatherTiles.h"

namespace {

// Each instance of this template is an ordinary function with the same signature, whatever the
// model's class. That is what lets its address stand in a constexpr table.
template <class Model>
Ref<BaseTileModel> NewModel(WorldMapSystem& system) {
    // The new model is returned as its base class. Whoever needs the concrete class again has to
    // cast, as OpenAs does below.
    return Make<Model>(system);
}

// Model and render are chosen separately in a row, so a render can serve several types: raindrops
// and stones share WeatherTileRender, and the winner of the national war is drawn by
// CityTileRender.
template <class Render>
Ref<BaseTileRender> NewRender(WorldMapSystem& system) {
    return Make<Render>(system);
}

// Calls a function that takes the model as its own class.
template <class Model>
void OpenAs(void (*open)(const Ref<Model>&), const Ref<BaseTileModel>& model) {
    // A model of another class gives null here, and then nothing opens. The view functions can
    // therefore rely on getting a model of the class they ask for, and never null.
    if (const Ref<Model> ownClass = Cast<Model>(model)) open(ownClass);
}
// The function is a template argument and not a value held at run time. Each Opens<...> is thus a
// plain function that takes the base model, which is just what a row's Open has to be.
template <auto open>
void Opens(const Ref<BaseTileModel>& model) {
    // Only this call finds out the model's class, by deducing it from the parameter of open:
    // OnCityTileClicked takes a CityTileModel, so the cast is to that. A view that serves several
    // types, such as the one for both toy soldier headquarters, must take a class that all their
    // models can be cast to.
    OpenAs(open, model);
}

// It takes the base model and ignores it, so it stands in the table without Opens. Field monsters
// that the configuration doesn't know end here as well.
void OnUnsupportedTileClicked(const Ref<BaseTileModel>&) { ToastOf("E40039"); }  // "This version of the game can't..."

// Under a super weapon's camouflage a city passes for bare ground.
void OnCityTileClicked(const Ref<CityTileModel>& city) {
    // The check is made anew for each click and for this city, as weapons and their effects can
    // change in between. The order of the steps matters: first the effect to look for, then the
    // check, and only then can Has be asked.
    AllianceWeaponEffectCheckHolder weapons(city);
    weapons.AddCheckEffect(GameEffect::SUPER_WEAPON_CAMOUFLAGE);
    weapons.DoCheck();
    // The view of bare ground gets only the location and a flag, not the city. Passing the city
    // along would give away what the camouflage hides.
    if (weapons.Has(EnumAllianceWeaponEffectType::BattleMask))
        BigMapEmptyFieldView::Open(city->Location(), /*battleMask=*/true);
    else
        BigMapPlayerCityView::Open(city);
    // This comes after both branches, so a click on a camouflaged city is recorded like any other.
    city->ParentSystem.RecordUserClickOnCityTile(city);
}

void OnFieldMonsterTileClicked(const Ref<FieldMonsterTileModel>& monster) {
    // The views need the monster's row, so an id without one is treated as something that this
    // version can't show. That can happen when the server knows monsters that the local tables
    // lack.
    if (!Field_Monster_FancyConfig::GetDataById(monster->MonsterId)) return OnUnsupportedTileClicked(monster);
    // Null when the event isn't there. The condition below tests that first, then whether the
    // event can be shown, and asks about the monster last.
    const auto event = GetActivity<LightDark::ActivityLightDark>();
    // Whether a monster belongs to the mission depends on its server and its place, not on its
    // kind. Of two monsters with the same MonsterId, one can open the event's view and the other
    // the ordinary one.
    if (event && event->CanShow() &&
        event->IsMissionMonster(monster->ServerId, monster->Location().x, monster->Location().y))
        BigMapLightDarkMonsterView::Open(monster);
    else
        BigMapMonsterView::Open(monster);
}

void OnAllianceWeaponTileClicked(const Ref<AllianceWeaponTileModel>& weapon) {
    // The weapon is made the selected one before its view opens, so that the selection is already
    // right for whatever the view does on opening.
    weapon->ParentSystem.TileOperationController().SetSingleSelectAllianceWeapon(weapon);
    AllianceWeaponTileView::Open(weapon);
}

// There are three outcomes: nothing at all, a toast, or the view. The checks run from the general
// to the particular, and the row has to be tested before its Maxhp is read.
void OnAllianceBigBossTileClicked(const Ref<AllianceBossTileModel>& boss) {
    const auto row = Alliance_Big_Boss_MonsterConfig::GetDataById(boss->MonsterId);
    if (!row || row->Maxhp == 0) return;  // it can't be fought
    // All three conditions are needed for the toast. A corner of a colossus with 0 health left
    // counts as destroyed, while one with 1 left still opens the view. The tile in the middle
    // opens it even at 0, and so do bosses of other types.
    if (boss->GetBossType() == EnumAllianceBossType::Colossus && boss->CurrentHp.Value() < 1 && boss->IsCornerTile())
        return ToastOf("alliance_boss_11");  // "This part of the colossus is destroyed."
    AllianceBossTileView::Open(boss);
}

// This not only answers but can also open a notice. It should be asked when the player really
// clicks on the throne, and not just to find out whether a click would work.
bool OnCheckThroneTileCanClick(const Ref<BaseTileModel>& model) {
    // CanOpen isn't wrapped by Opens, so the function gets the base model and has to cast it by
    // itself. A model of another class is refused without a word.
    const auto throne = Cast<BigThroneTileModel>(model);
    if (!throne) return false;
    // The states are compared by their order in the enum: all that come after OpenNoKing let the
    // view open, and OpenNoKing itself and those before it don't. A new state must therefore be
    // put on the right side of it.
    if (throne->BigThroneState() > EnumBigThroneState::OpenNoKing) return true;
    // The notice takes the place of the throne's view. False then keeps the caller from opening
    // that view as well.
    BigThroneWarNotice::Open();
    return false;
}

// clang-format off
constexpr TileKind tileKinds[] = {
    {.Type = EnumTileType::Empty,
     .Model = NewModel<EmptyTileModel>,
     .Render = NewRender<EmptyTileRender>},
    {.Type = EnumTileType::City,
     .Model = NewModel<CityTileModel>,
     .Render = NewRender<CityTileRender>,
     .Open = Opens<OnCityTileClicked>},
    {.Type = EnumTileType::Camp,
     .Model = NewModel<CampTileModel>,
     .Render = NewRender<CampTileRender>,
     .Open = Opens<BigMapPlayerCampView::Open>},
    {.Type = EnumTileType::Resource,
     .Model = NewModel<ResourceTileModel>,
     .Render = NewRender<ResourceTileRender>,
     .CanOpen = WorldMapTileOperationController::OnCheckResouceTileCanClick,
     .Open = Opens<BigMapResourceView::Open>},
    {.Type = EnumTileType::FieldMonster,
     .Model = NewModel<FieldMonsterTileModel>,
     .Render = NewRender<FieldMonsterTileRender>,
     .Open = Opens<OnFieldMonsterTileClicked>},
    {.Type = EnumTileType::LargeMonster,
     .Model = NewModel<LargeMonsterTileModel>,
     .Render = NewRender<LargeMonsterTileRender>,
     .Open = Opens<LargeMonsterTileView::Open>},
    {.Type = EnumTileType::WorldBoss,
     .Model = NewModel<WorldBossTileModel>,
     .Render = NewRender<WorldBossTileRender>,
     .Open = Opens<BigMapWorldBossTileView::Open>},
    {.Type = EnumTileType::ChristmasBoss,
     .Model = NewModel<ChristmasPveTileModel>,
     .Render = NewRender<ChristmasPveTileRender>,
     .Open = Opens<BigMapChristmasPveTileView::Open>},
    {.Type = EnumTileType::NEWYEAR_WISH,
     .Model = NewModel<NewYearWishTileModel>,
     .Render = NewRender<NewYearWishTileRender>,
     .Open = Opens<NewYearWishTileView::Open>},
    {.Type = EnumTileType::NEWYEAR_WISH_MONSTER,
     .Model = NewModel<NewYearWishMonsterTileModel>,
     .Render = NewRender<NewYearWishMonsterTileRender>,
     .Open = Opens<NewYearWishMonsterTileView::Open>},
    {.Type = EnumTileType::NEWYEAR_WISH_FINAL_RESOURCE,
     .Model = NewModel<NewYearWishResourceTileModel>,
     .Render = NewRender<NewYearWishResourceTileRender>,
     .Open = Opens<NewYearWishResTileView::Open>},
    {.Type = EnumTileType::SPRING_FESTIVAL_ACTIVE_TENT,
     .Model = NewModel<NewYearActivePosTileModel>,
     .Render = NewRender<NewYearActivePosTileRender>,
     .Open = Opens<BigMapNewYearActivePosTileView::Open>},
    {.Type = EnumTileType::ElfGiftWorldType,
     .Model = NewModel<ElfGiftTileModel>,
     .Render = NewRender<ElfGiftTileRender>,
     .Open = Opens<ElfGiftTileView::Open>},
    {.Type = EnumTileType::AlienDefendWall,
     .Model = NewModel<AlienDefendWallTileModel>,
     .Render = NewRender<AlienDefendTileRender>,
     .Open = Opens<AlienDefendWallTileView::Open>},
    {.Type = EnumTileType::AlienDefendCenter,
     .Model = NewModel<AlienDefendCenterTileModel>,
     .Render = NewRender<AlienDefendTileRender>,
     .Open = Opens<AlienDefendCenterTileView::Open>},
    {.Type = EnumTileType::NpcComing,
     .Model = NewModel<NpcComingTileModel>,
     .Render = NewRender<NpcComingTileRender>,
     .Open = Opens<BigMapNpcComingView::Open>},
    {.Type = EnumTileType::WEATHER_RAINDROP,
     .Model = NewModel<RaindropTileModel>,
     .Render = NewRender<WeatherTileRender>,
     .Open = Opens<WeatherTileView::Open>},
    {.Type = EnumTileType::WEATHER_STONE,
     .Model = NewModel<StoneTileModel>,
     .Render = NewRender<WeatherTileRender>,
     .Open = Opens<WeatherTileView::Open>},
    {.Type = EnumTileType::TurkeyHenhouse,
     .Model = NewModel<TurkeyHenHouseTileModel>,
     .Render = NewRender<TurkeyHenHouseTileRender>,
     .Open = Opens<TurkeyHenHouseTileView::Open>},
    {.Type = EnumTileType::Unsupported,
     .Model = NewModel<UnsupportedTileModel>,
     .Render = NewRender<UnsupportedTileRender>,
     .Open = OnUnsupportedTileClicked},

    {.Type = EnumTileType::AllianceArea,
     .Model = NewModel<AllianceAreaTileModel>,
     .Render = NewRender<AllianceAreaTileRender>,
     .Open = Opens<AllianceAreaTileView::Open>},
    {.Type = EnumTileType::SuperMine,
     .Model = NewModel<AllianceAreaMineTileModel>,
     .Render = NewRender<AllianceAreaMineTileRender>,
     .Open = Opens<AllianceAreaMineTileView::Open>},
    {.Type = EnumTileType::AllianceWeapon,
     .Model = NewModel<AllianceWeaponTileModel>,
     .Render = NewRender<AllianceWeaponTileRender>,
     .Open = Opens<OnAllianceWeaponTileClicked>},
    {.Type = EnumTileType::AllianceBigBoss,
     .Model = NewModel<AllianceBossTileModel>,
     .Render = NewRender<AllianceBossRender>,
     .Open = Opens<OnAllianceBigBossTileClicked>},

    {.Type = EnumTileType::Throne,
     .Model = NewModel<BigThroneTileModel>,
     .Render = NewRender<BigThroneTileRender>,
     .CanOpen = OnCheckThroneTileCanClick,
     .Open = Opens<BigMapBigThroneView::Open>},
    {.Type = EnumTileType::Trebuchet,
     .Model = NewModel<TrebuchetTileModel>,
     .Render = NewRender<TrebuchetTileRender>,
     .Open = Opens<BigMapTrebuchetView::Open>},
    {.Type = EnumTileType::SmallThrone,
     .Model = NewModel<SmallThroneTileModel>,
     .Render = NewRender<SmallThroneTileRender>,
     .Open = Opens<BigMapSmallThroneView::Open>},
    {.Type = EnumTileType::CrossDefend,
     .Model = NewModel<CrossDefendTileModel>,
     .Render = NewRender<CrossDefendTileRender>,
     .Open = Opens<BigMapCrossDefendTileView::Open>},
    {.Type = EnumTileType::AllianceCrossDefend,
     .Model = NewModel<AllianceCrossDefendTileModel>,
     .Render = NewRender<CrossDefendTileRender>,
     .Open = Opens<BigMapCrossDefendTileView::Open>},

    {.Type = EnumTileType::FOUR_KINGDOMS_STRONGHOLD_NEW,
     .Model = NewModel<FourKingBaseTileModel>,
     .Render = NewRender<FourKingBaseTileRender>,
     .Open = Opens<BigMapFourKingBaseTileView::Open>},
    {.Type = EnumTileType::FOUR_KINGDOMS_MINE_NEW,
     .Model = NewModel<FourKingMineTileModel>,
     .Render = NewRender<FourKingMineTileRender>,
     .Open = Opens<BigMapFourKingBaseTileView::Open>},
    {.Type = EnumTileType::FOUR_KINGDOMS_MATERIAL,
     .Model = NewModel<FourKingMaterialTileModel>,
     .Render = NewRender<FourKingMaterialTileRender>,
     .Open = Opens<BigMapFourKingMaterialTileView::Open>},

    {.Type = EnumTileType::TOY_SOLDIER_HQ_TRANSFER,
     .Model = NewModel<ToySoliderHqTransferTileModel>,
     .Render = NewRender<ToySoliderHqTileRender>,
     .Open = Opens<BigMapToySoliderHqTileView::Open>},
    {.Type = EnumTileType::TOY_SOLDIER_HQ_DEF,
     .Model = NewModel<ToySoliderHqDefTileModel>,
     .Render = NewRender<ToySoliderHqTileRender>,
     .Open = Opens<BigMapToySoliderHqTileView::Open>},

    {.Type = EnumTileType::BATTLE_ROYALE_BOX,
     .Model = NewModel<SinglePVPBoxTileModel>,
     .Render = NewRender<SinglePVPBoxRender>,
     .Open = Opens<BigMapSinglePVPTileView::Open>},
    {.Type = EnumTileType::BATTLE_ROYALE_MONSTER,
     .Model = NewModel<SinglePVPMonsterTileModel>,
     .Render = NewRender<SinglePVPMonsterRender>,
     .Open = Opens<BigMapSinglePVPTileView::Open>},

    {.Type = EnumTileType::BIG_SMASH_CENTER,
     .Model = NewModel<BigSmashCityTileModel>,
     .Render = NewRender<BigSmashCityTileRender>,
     .Open = Opens<BigMapBigSmashTileView::OpenCity>},
    {.Type = EnumTileType::BIG_SMASH_BUNKER,
     .Model = NewModel<BigSmashTowerTileModel>,
     .Render = NewRender<BigSmashTowerTileRender>,
     .Open = Opens<BigMapBigSmashTileView::OpenTower>},

    {.Type = EnumTileType::ALLIANCE_ARENA_CENTER,
     .Model = NewModel<AllianceArenaCenterTileModel>,
     .Render = NewRender<AllianceArenaRender>,
     .Open = Opens<BigMapAllianceArenaView::Open>},
    {.Type = EnumTileType::ALLIANCE_ARENA_BASE,
     .Model = NewModel<AllianceArenaBaseTileModel>,
     .Render = NewRender<AllianceArenaRender>,
     .Open = Opens<BigMapAllianceArenaView::Open>},
    {.Type = EnumTileType::BATTLE_LEAGUE_BUILD,
     .Model = NewModel<BattleLeagueTileModel>,
     .Render = NewRender<BattleLeagueTileRender>,
     .Open = Opens<BattleLeagueTileView::Open>},

    {.Type = EnumTileType::NATIONAL_WAR_FLAG,
     .Model = NewModel<NationalWarFlagTileModel>,
     .Render = NewRender<NationalWarTileRender>,
     .Open = Opens<NationalWarBaseTileView::Open>},
    {.Type = EnumTileType::NATIONAL_WAR_MAIN_FLAG,
     .Model = NewModel<NationalWarMainFlagTileModel>,
     .Render = NewRender<NationalWarTileRender>,
     .Open = Opens<NationalWarBaseTileView::Open>},
    {.Type = EnumTileType::NATIONAL_WAR_BUILD,
     .Model = NewModel<NationalWarBuildTileModel>,
     .Render = NewRender<NationalWarTileRender>,
     .Open = Opens<NationalWarBaseTileView::Open>},
    {.Type = EnumTileType::NATIONAL_WAR_BOX,
     .Model = NewModel<NationalWarBoxTileModel>,
     .Render = NewRender<NationalWarBoxTileRender>,
     .Open = Opens<NationalWarBoxTileView::Open>},
    {.Type = EnumTileType::NATIONAL_WAR_WINNER,
     .Model = NewModel<NationalWarWinnerTileModel>,
     .Render = NewRender<CityTileRender>,
     .Open = Opens<NationalWaWinnerTileView::Open>},
};
// clang-format on

}  // namespace

// The result is never null and refers to static data, so it can be kept for as long as the program
// runs. The rows are searched one after the other, so their order doesn't matter as long as each
// type stands in just one of them.
const TileKind& TileKind::Of(EnumTileType type) {
    // The answer for a type without a row. It says Unsupported, but it isn't the table's row of
    // that type: it sets no function, whereas that row has a model, a render and a click handler.
    // It is static because a reference to it is returned.
    static constexpr TileKind none{EnumTileType::Unsupported};
    for (const TileKind& kind : tileKinds)
        if (kind.Type == type) return kind;
    // Reached only when no row has the type, for example when a value is added to the enum before
    // a row is added to the table.
    return none;
}
