/*
 * Lets the player drag a ghost of his city over the map and move there for an item, for gold or
 * for nothing. The base class moves the ghost and asks the rule here about the cells the city
 * would cover, both when the ghost enters another cell and at intervals while it rests. A change
 * of cell also decides anew which of the HUD's two buttons is shown. Either button ends in
 * Confirm, which hands the current cell to that button's callback and closes the preview.
 */
#include "worldmap/tools/MoveCityRender.h"

#include "app/platform/PlatformHelper.h"
#include "city/buildings/BuildingUtils.h"
#include "config/general/GoodsTables.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/IconType.h"
#include "worldmap/battleleague/BattleLeagueTile.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/singlepvp/SinglePVPClouds.h"
#include "worldmap/territory/influence/WorldMapAllianceWeaponInfluenceController.h"

// ---- its buttons ----

void WorldmapMoveCityHud::OnBind(Binder& node) {
    MoveTileHud::OnBind(node);
    // The base has already given this node its click. It is fetched again as the type that can
    // show a discount.
    node("BtnMove", mPricedButton);
    node("FreeButton", mFreeButton, [this] { ConfirmFreeClicked(); });
    node("FreeButton/FreeText", mFreeText);
}

void WorldmapMoveCityHud::SetContent(const std::string& icon, const std::string& buttonText, int32_t count,
                                     const std::string& originalPrice) {
    mPricedButton->SetSpriteName(icon);
    mPricedButton->SetButtonLabelString(buttonText);
    mPricedButton->SetNumberText(std::to_string(count));
    mPricedButton->SetOriginalText(originalPrice);
}

void WorldmapMoveCityHud::SetConfirmContentAsItem(int32_t goodsId, const std::string& buttonText, int32_t count) {
    const auto goods = GoodsConfig::GetDataById(goodsId);
    SetContent(goods ? std::string(goods->mIcon) : "", buttonText, count, "");
}

void WorldmapMoveCityHud::SetConfirmContentAsGold(const std::string& buttonText, int32_t originalPrice, int32_t price) {
    // A price of 800 against 1000 passes "1000" as the old price; 1000 against 1000 passes
    // nothing.
    SetContent(IconSpriteName(IconType::Gold), buttonText, price,
               price < originalPrice ? std::to_string(originalPrice) : "");
}

void WorldmapMoveCityHud::SetFree(bool isFree) {
    mFreeButton->SetActive(isFree);
    mPricedButton->SetActive(!isFree);
    if (isFree) mFreeText->SetText(Lang::GetString(Lang::Free) + " 1/1");
}

// ---- the preview ----

void MoveCityRender::Initialize(int32_t mainCityLevel, int32_t skinID) {
    MoveTileRenderProperty::Initialize(
        BuildingUtils::GetMainBuildRenderBundleAssetName_World(mainCityLevel, skinID, /*withSetting=*/true),
        WorldMapSpec::GetTileLength(EnumTileType::City));
    constexpr float tabletScale = 0.7f;
    // The base opens the HUD in its Initialize, so the scale must come after it. There is no HUD
    // if the map isn't shown or the placeholder didn't load.
    if (Hud() && PlatformHelper::IsTablet()) Hud()->Root()->SetLocalScale({tabletScale, tabletScale, 1});
}

Ref<MoveTileHud> MoveCityRender::CreateHud() {
    const auto hud = Make<WorldmapMoveCityHud>();
    // The callback is read at the click, so it may be set after Initialize. The base wires the
    // other two.
    hud->ConfirmFreeClicked = {this, [this] { Confirm(OnConfirmToMoveCityFree); }};
    return hud;
}

void MoveCityRender::OnCantMoveToast() { ToastOf(115443); }  // "This city moves to its alliance's point, and..."

bool MoveCityRender::IsLogicPositionFitMoveRequirement(RapidVector2Int cell) const {
    const auto terrain = System.TargetLayer->GetTerrainConfigByLogicPosition(cell);
    if (!terrain || terrain->Type == EnumTileMapTerrainType::Stop) return false;
    // One cell that fails here bars the whole footprint.
    if (!IsOpenInEvent(cell) || IsTaken(cell)) return false;
    return !System.AllianceWeaponInfluence().IsTileInSpaceDisturbance(WorldMapSpec::LogicPositionToLocationId(cell));
}

// Some events let him settle only on a part of their battlefield.
bool MoveCityRender::IsOpenInEvent(RapidVector2Int cell) const {
    const UserSession& session = User();
    if (session.IsBattleLeague()) return IsOnOwnLeagueGround(cell);
    if (!session.IsSinglePVP()) return true;
    // The battlefield may be smaller than its ground.
    return WorldMapSpec::IsTileInMap(cell) && !System.SinglePVPCloudController().HasCloud(cell);
}

// The new place may overlap the old one, so his own city takes no cell.
bool MoveCityRender::IsTaken(RapidVector2Int cell) const {
    const Ptr<BaseTileModel> tile = System.Tiles().GetModelByLogicPositionWithRangeCheck(cell);
    // The cast gives null for an empty cell and for a tile of another kind: the first is free, the
    // second taken.
    const Ptr<CityTileModel> city = Cast<CityTileModel>(tile);
    const bool isHisCity = city && city->PlayerName == System.DataRef().MyName();
    return tile && !isHisCity;
}

// A small throne takes in cities of its own kingdom.
void MoveCityRender::OnLogicPositionChanged() {
    MoveTileRenderProperty::OnLogicPositionChanged();
    const Ptr<WorldmapMoveCityHud> hud = CityHud();
    if (!hud) return;
    // The whole footprint is passed, not just the anchor cell. Out of the range this turns false,
    // and the price comes back unless the move is free everywhere.
    const bool isFreeHere =
        System.NavigateController().IsLookAtCurrentBattleField() &&
        System.ThroneController().CheckCanMoveToSmallThroneRangeByFree(CurrentLogicLocation, GetTileOffsets());
    hud->SetFree(mIsFree || isFreeHere);
}
