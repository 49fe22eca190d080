/*
 * Takes a move of the player's city from the choice of a place to the server's answer, and plays
 * the arrivals and departures that the server pushes. MoveCityInCurrentBattleField picks the
 * relocator that pays, and the preview held in mPreview lets him settle on a spot. Confirming may
 * pass through a shield warning or a purchase before the request goes out; the random relocator
 * needs no preview at all. Both kinds of request end in OnCityMoved, which stores the new
 * location. Separately, arriving cities in view wait in mArrivals until their tile is looked up,
 * for a short time only.
 */
#include "worldmap/tools/WorldMapMoveCityController.h"

#include <algorithm>

#include "alliance/core/AllianceSystem.h"
#include "app/audio/AudioSystem.h"
#include "city/items/ItemModel.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/operations/BuildOperationSystem.h"
#include "config/types/ItemIds.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/models/PlayerModel.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "scene/camera/CameraEntity.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/RewardAlerts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/IconType.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/kingdom/throne/WorldMapThroneController.h"
#include "worldmap/march_views/watchtower/WorldMapEnemyController.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"
#include "worldmap/tools/MoveCityRender.h"

namespace {

constexpr int32_t arrivalSeconds = 2;  // the time in which the tile of an arriving city may come to be drawn

std::string MoveLabel() { return Lang::GetString(108719); }  // "Move city"

}  // namespace

// The stamp is the time of receipt, not a value from the push. IsCityTileInMoveInModels counts the
// life of an arrival from it.
PushWorldMoveModel::PushWorldMoveModel(const SFSObject& push) : ReceiveTimeStamp(TimeHelper::GetWorldTimestampInSec()) {
    push.Take("t", MoveType).Take("i", LocationId).Take("o", OwnerName);
    push.Take("asn", AllianceShortName).Take("ai", AllianceId).Take("cksid", Cksid);
    push.Take("b_skin", BSkin).Take("b_name", BName).Take("b_illustrated", BIllustrated);
}

// The two callers pass only DstPoint on to OnCityMoved, where a value above 0 means that the city
// did move.
WorldMoveResponseModel::WorldMoveResponseModel(const SFSObject& reply) {
    reply.Take("srcPoint", SrcPoint).Take("dstPoint", DstPoint).Take("point", Point);
    reply.Take("cityDefValueOld", CityDefValueOld).Take("cityDefValue", CityDefValue);
}

WorldMapMoveCityController::WorldMapMoveCityController(WorldMapSystem& system) : KelSystemController(system) {}

// ---- areas ----

bool WorldMapMoveCityController::IsCityInBlackArea(RapidVector2Int logicPosition) {
    return WorldMapSpec::IsTileInRelic(logicPosition);
}

// Within two rings around the middle, each as wide as the server says.
bool WorldMapMoveCityController::IsCityInFresherForbiddenArea(RapidVector2Int logicPosition, bool isInServerFight) {
    constexpr int32_t middle = 599;  // as the server counts, whose throne is at 600
    // While the servers fight, nothing is refused here, not even the black zone.
    if (isInServerFight) return false;
    // Two rings of equal width make the factor 2. With ResKey at 50 the range is 100: a cell at
    // (699, 599) lies on ring 100 and is refused, one at (700, 599) on ring 101 is not. At 0 only
    // the black zone is refused. The product is taken in 64 bits so that a large setting can't
    // overflow.
    const int64_t forbiddenRange = 2 * static_cast<int64_t>(Tuning().ResKey);
    // One refused cell of the city's footprint refuses the whole place. The larger of the two axis
    // distances is used, so the rings are squares and not circles.
    return std::ranges::any_of(WorldMapSpec::GetTileOffsetBySize(2), [&](RapidVector2Int offset) {
        const RapidVector2Int cell = logicPosition + offset;
        const int32_t ring = std::max(std::abs(cell.x - middle), std::abs(cell.y - middle));
        return IsCityInBlackArea(cell) || (forbiddenRange > 0 && ring <= forbiddenRange);
    });
}

// Asked before a move, to warn him, and again after it, to end the shield. Without a running
// shield no place costs him anything.
bool WorldMapMoveCityController::WouldLoseShield(RapidVector2Int place) const {
    return mParentSystem.DataRef().IsSelfInProtected() && IsCityInBlackArea(place);
}

// ---- the preview ----

bool WorldMapMoveCityController::IsMoving() const { return bool(mPreview); }

// While a preview is open, a second call changes nothing: the open one comes back with its old
// callback and position, and the new `onConfirm` is dropped.
Ptr<MoveCityRender> WorldMapMoveCityController::ShowMoveCityRender(RapidVector2Int logicPosition,
                                                                   Callback<RapidVector2Int> onConfirm, bool isFree) {
    const Ref<BigMapLayer> map = mParentSystem.TargetLayer;
    if (mPreview || !map) return mPreview;
    const Ptr<PersonalDecoInfo> skin =
        Systems().Player()->PersonalDecoProvider().GetDefaultInfo(EnumPersonalCategory::HQSkin);
    const auto render = Make<MoveCityRender>(mParentSystem, isFree);
    mPreview = render;
    const auto onClosed = [this] {
        mPreview = nullptr;
        // The map layer can be gone by the time the preview closes, so it is looked up again and
        // not captured from above.
        if (mParentSystem.TargetLayer) mParentSystem.TargetLayer->UpdateState();
    };
    render->OnClosed.AddListener({this, onClosed});
    render->Initialize(mParentSystem.DataRef().MainCityLvl(), skin ? skin->CId : 0);
    // The render has a separate callback for free moves. Only the one that matches `isFree` is
    // filled here.
    Callback<RapidVector2Int>& onChosen = isFree ? render->OnConfirmToMoveCityFree : render->OnConfirm;
    onChosen = std::move(onConfirm);
    const Vector3 middle = map->GetTileCenterInWorld(logicPosition, /*tileLength=*/1, /*height=*/0);
    render->SetWorldPosition({middle.x, middle.z});
    // The view goes there first: at the edge of the screen the buttons would have no room.
    mParentSystem.NavigateController().NavigateToLogicPosition(logicPosition.x, logicPosition.y, /*autoClick=*/false,
                                                               nullptr);
    map->UpdateState();
    return render;
}

void WorldMapMoveCityController::OnSendToBack() {
    // The local reference keeps the render alive until Dispose returns, even if onClosed clears
    // mPreview in the meantime.
    if (const Ref<MoveCityRender> render = mPreview) render->Dispose();
}

// ---- which item pays for it ----

void WorldMapMoveCityController::MoveCityInCurrentBattleField(RapidVector2Int logicPosition,
                                                              EnumGoToWorldType alMoveType) {
    // MoveCityWithGold has no case of its own. It goes to the default, where the advanced
    // relocator is used if he has one and offered for gold if not.
    switch (alMoveType) {
        case EnumGoToWorldType::None: MoveToChosenPlace(logicPosition); break;
        case EnumGoToWorldType::AllianceMoveCity1:
        case EnumGoToWorldType::AllianceMoveCity2: MoveToAlly(logicPosition, alMoveType); break;
        case EnumGoToWorldType::ArenaMoveCity: MoveCityByItem(logicPosition, ItemIds::ArenaRelocator); break;
        default: MoveCityByItem(logicPosition, ItemIds::AdvancedRelocator); break;
    }
    // The routes above open their preview with isFree false, which sets OnConfirm alone, so the
    // free callback is added here. There may be no preview, for example when the item is unknown
    // or a toast took its place.
    if (mPreview) mPreview->OnConfirmToMoveCityFree = {this, &WorldMapMoveCityController::ConfirmToMoveCityFree};
}

// He has that item: otherwise the type is MoveCityWithGold, and he may choose another place.
void WorldMapMoveCityController::MoveToAlly(RapidVector2Int place, EnumGoToWorldType alMoveType) {
    // The default callback of MoveCityByItem would send the type None. This one keeps the alliance
    // type, from which SendWorldMove derives the "alMove" key.
    const auto confirm = [=, this](RapidVector2Int chosen) {
        ConfirmByItem(chosen, ItemIds::AllianceRelocator, alMoveType);
    };
    const Ptr<MoveCityRender> render = MoveCityByItem(place, ItemIds::AllianceRelocator, {this, confirm});
    // The spot beside the ally is fixed. MoveCityByItem returns null when he lacks the item, so a
    // preview opened for gold isn't pinned.
    if (render) render->CanNotMove = true;
}

void WorldMapMoveCityController::MoveToChosenPlace(RapidVector2Int place) {
    // The order decides: the special battle fields come before the level check, so a newcomer in a
    // league match pays with the league's relocator. In single PVP a missing item ends in a toast,
    // with no offer for gold.
    const UserSession& session = User();
    if (session.IsSinglePVP())
        MoveCityByItem(place, ItemIds::AdvancedRelocator, {}, [] { ToastOf(Lang::TooFewOfThisItem); });
    else if (session.IsBattleLeague())
        MoveCityByItem(place, ItemIds::LeagueRelocator);
    else if (mParentSystem.DataRef().IsSelfPassCrossServerLevelLimit())
        MoveCityByItem(place, ItemIds::AdvancedRelocator);
    else
        MoveNewcomer(place);
}

// Newcomers are kept out of the black zone, so nobody asks about their shield.
void WorldMapMoveCityController::MoveNewcomer(RapidVector2Int place) {
    const auto confirm = [this](RapidVector2Int chosen) {
        SendWorldMove(WorldMapSpec::LogicPositionToLocationId(chosen), ItemIds::BeginnersRelocator);
    };
    // The fallbacks form a chain: beginner's relocator, then the advanced one, then gold for the
    // advanced one, since this second call gives no `onMissingItem`.
    const auto useOtherItem = [=, this] { MoveCityByItem(place, ItemIds::AdvancedRelocator); };
    MoveCityByItem(place, ItemIds::BeginnersRelocator, {this, confirm}, {this, useOtherItem});
}

// The result is null unless the item itself pays. That includes the case where a missing item has
// led to a preview for gold, so callers can't take null to mean that nothing is open.
Ptr<MoveCityRender> WorldMapMoveCityController::MoveCityByItem(RapidVector2Int place, int32_t goodsId,
                                                               Callback<RapidVector2Int> onConfirm,
                                                               Callback<> onMissingItem) {
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(goodsId);
    if (!item || item->IsUnknow()) return nullptr;
    if (Bag().GetItemCount(goodsId) <= 0) {
        if (onMissingItem)
            onMissingItem();
        else
            OfferForGold(place, goodsId);
        return nullptr;
    }
    // `goodsId` is captured by value, because the choice is made long after this call has
    // returned.
    if (!onConfirm)
        onConfirm = {this,
                     [=, this](RapidVector2Int chosen) { ConfirmByItem(chosen, goodsId, EnumGoToWorldType::None); }};
    const Ptr<MoveCityRender> render = ShowMoveCityRender(place, onConfirm, /*isFree=*/false);
    if (render && render->CityHud()) render->CityHud()->SetConfirmContentAsItem(goodsId, MoveLabel(), 1);
    return render;
}

// MoveCityByItem has already made sure that the item is known, which the price lookup below relies
// on. The button only shows the price; paying starts in ConfirmToMoveCityByGold with the place
// finally chosen.
void WorldMapMoveCityController::OfferForGold(RapidVector2Int place, int32_t goodsId) {
    const auto confirm = [=, this](RapidVector2Int chosen) { ConfirmToMoveCityByGold(chosen, goodsId); };
    const Ptr<MoveCityRender> render = ShowMoveCityRender(place, {this, confirm}, /*isFree=*/false);
    const auto price = Bag().EnsureGetItemById(goodsId)->SaleConfig();
    if (render && render->CityHud())
        render->CityHud()->SetConfirmContentAsGold(MoveLabel(), price->OriginPrice, price->DiscountPrice());
}

// ---- confirming ----

void WorldMapMoveCityController::ConfirmByItem(RapidVector2Int place, int32_t goodsId, EnumGoToWorldType alMoveType) {
    // The same closure serves both ways: run at once when no shield is at stake, or handed to the
    // alert to run when he agrees.
    const auto send = [=, this] { SendWorldMove(WorldMapSpec::LogicPositionToLocationId(place), goodsId, alMoveType); };
    if (!WouldLoseShield(place)) return send();
    // "Your shield doesn't hold in the black zone. If your city moves..."
    UIManager::CreateConfirmAlert(Lang::GetString(103480), {this, send});
}

// With a shield at stake he gets two windows, the warning and then the purchase with its price.
// Otherwise the gold check comes first, and the purchase starts only if it passes.
void WorldMapMoveCityController::ConfirmToMoveCityByGold(RapidVector2Int place, int32_t goodsId) {
    // "Your shield doesn't hold in the black zone. If your city moves..."
    if (WouldLoseShield(place))
        UIManager::CreateConfirmAlert(Lang::GetString(103480), {this, [=, this] { AskToBuyAndMove(place, goodsId); }});
    else if (Systems().IAP()->ChecGoldAndShowGoToPay(Bag().EnsureGetItemById(goodsId)->SaleConfig()->DiscountPrice()))
        BuyAndMove(place, goodsId);
}

void WorldMapMoveCityController::AskToBuyAndMove(RapidVector2Int place, int32_t goodsId) {
    const Ref<ItemInfo> item = Bag().EnsureGetItemById(goodsId);
    // "Buy "{0}" with gold and use it now?"
    UIManager::CreateRewardListAlert(Lang::GetString(104919, item->Name()), Lang::GetString(Lang::BuyAndUse), {item},
                                     {this, [=, this] { BuyAndMove(place, goodsId); }},
                                     item->SaleConfig()->DiscountPrice(), IconSpriteName(IconType::Gold))
        ->SetButtonStyle(ButtonStyleEnum::LargeButtonNormalGreen);
}

// Buying and moving are two steps: the relocator goes through the shop first, and only a
// successful purchase sends the move, which then uses it up like one he already had. The move goes
// out with the type None.
void WorldMapMoveCityController::BuyAndMove(RapidVector2Int place, int32_t goodsId) {
    const auto onBought = [=, this](bool isBought) {
        if (isBought) SendWorldMove(WorldMapSpec::LogicPositionToLocationId(place), goodsId);
    };
    Systems().Item()->ShowBuyItemAndUse(Bag().EnsureGetItemById(goodsId), 1, /*isHotShop=*/false, {this, onBought});
}

// Only free and random moves ask; for the others the server decides what prevents them.
bool WorldMapMoveCityController::CheckNoMarches() const {
    // His own marches are checked first, so he sees one toast even if both reasons hold.
    if (mParentSystem.MarchController().GetMyRunningMarchCount() > 0) {
        ToastOf(108744);  // "Your city can't move while your troops are out."
        return false;
    }
    if (mParentSystem.EnemyController().Enemies.Count() > 0) {
        ToastOf(108745);  // "Your city can't move while enemies march on it."
        return false;
    }
    return true;
}

void WorldMapMoveCityController::ConfirmToMoveCityFree(RapidVector2Int place) {
    if (!CheckNoMarches()) return;
    // This move has its own command and names no item, so nothing is taken from the bag when the
    // reply comes.
    Command request("world.mv.strongholdRange");
    mParentSystem.ShowsMovedCity(request)
        .PutLong("point", WorldMapSpec::LogicPositionToLocationId(place))
        .Waiting()
        .Send({this, [this](const SFSObject& reply) {
                   // The time of the last move is refreshed only if the city really moved; a reply
                   // without a place leaves it alone.
                   if (OnCityMoved(WorldMoveResponseModel(reply).DstPoint))
                       mParentSystem.ThroneController().RefreshLastMoveCityTime();
               }});
}

void WorldMapMoveCityController::MoveCitybyUseRandomMoveCityItem() {
    // The marches are checked when he confirms and not when the question opens, because troops may
    // set out while it is on the screen.
    const auto move = [this] {
        if (CheckNoMarches()) SendWorldMove(0, ItemIds::RandomRelocator);
    };
    UIManager::CreateConfirmAlert(
        Lang::GetString(Lang::UseIt, Bag().EnsureGetItemById(ItemIds::RandomRelocator)->Name()), {this, move});
}

void WorldMapMoveCityController::MoveCityByUseAllianceInviteItem() {
    if (Me().IsInAlliance())
        Systems().Alliance()->World.SendAlliancePointFindCommand(AllianceWorldMapCtrl::NearAnybody);
    else
        UIManager::CreateConfirmAlert(Lang::GetString(115428));  // "Join an alliance to move to its gathering point."
}

// ---- the request. Place 0: the server picks one ----

void WorldMapMoveCityController::SendWorldMove(int64_t locationId, int32_t goodsId, EnumGoToWorldType alMoveType) {
    Command request("world.mv");
    // The bag is asked for the item's id only now, so a relocator bought a moment ago can be found
    // as well.
    request.PutLong("point", locationId).PutUtfString("itemUUid", Bag().GetItemUUID(goodsId));
    if (alMoveType == EnumGoToWorldType::AllianceMoveCity1 || alMoveType == EnumGoToWorldType::AllianceMoveCity2)
        request.PutInt("alMove", 1);
    mParentSystem.ShowsMovedCity(request).Waiting().Send({this, [=, this](const SFSObject& reply) {
                                                              // The item leaves the local bag only once the reply
                                                              // names a new place. A move that is turned down
                                                              // costs him nothing here.
                                                              if (OnCityMoved(WorldMoveResponseModel(reply).DstPoint))
                                                                  Bag().ConsumeOneItem(goodsId);
                                                          }});
}

// False: the reply names no new place, so the city is where it was.
bool WorldMapMoveCityController::OnCityMoved(int64_t dstPoint) {
    if (dstPoint <= 0) return false;
    mParentSystem.DataRef().SetSelfLocationId(dstPoint);
    // The place in the reply counts, not the one asked for: after a random move it is the first
    // one known. He wasn't warned in that case, yet the shield ends all the same if the city
    // landed in the black zone.
    if (WouldLoseShield(WorldMapSpec::LocationIdToLogicPosition(dstPoint)))
        mParentSystem.DataRef().CancelProtectedShieldBuff();
    return true;
}

// ---- what others see of it ----

void WorldMapMoveCityController::ProcessPushWorldMove(const SFSObject& push) {
    const Ref<BigMapLayer> map = mParentSystem.TargetLayer;
    // Without an open map there is nothing to animate, and the push is dropped whole, the tile
    // update included.
    if (!map || !map->IsEnterBigMap) return;
    const auto move = Make<PushWorldMoveModel>(push);
    const bool isArriving = move->MoveType == PushWorldMoveModel::EnumMoveType::In;
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(move->LocationId);
    // A city that has moved has its whole defence again.
    if (move->OwnerName == mParentSystem.DataRef().MyName())
        mParentSystem.DataRef().CurrentPlayerWorldInfo()->CityDefValue.SetValue(
            Systems().BuildOperation()->CityDefenseHandler.GetTotalDefenseValue());

    const Vector3 middle = map->GetTileCenterInWorld(place, WorldMapSpec::MAIN_CITY_TILE_SIZE, /*height=*/0.1f);
    WorldMapRenderCacheManager& effects = mParentSystem.RenderCacheManager();
    if (isArriving)
        effects.CreateCityMoveInEffect(middle);
    else
        effects.CreateCityMoveOutEffect(middle);
    Systems().Audio()->PlayEffect3D("outdoor_move_city", middle);

    // A departure ends here, with its tile removed. An arrival goes on to be parsed as a tile,
    // since the push carries the tile's keys too.
    if (!isArriving) return mParentSystem.Tiles().RemoveTile(move->LocationId);
    const Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer();
    // Only arrivals within the camera's view are noted, and before the tile is parsed, so that a
    // lookup during the parsing already finds them. The others just get their tile.
    if (cameras && cameras->CurrentCamera()->GetCamera()->IsPointInCameraGround({middle.x, middle.z}))
        mArrivals.push_back(move);
    mParentSystem.Tiles().ParseCityTileInfo(push);
}

Ref<PushWorldMoveModel> WorldMapMoveCityController::IsCityTileInMoveInModels(int64_t locationId) {
    const int32_t now = TimeHelper::GetWorldTimestampInSec();
    // Old arrivals are cleared at each lookup, without a timer. One received at second 100 is
    // still found at 102 and is gone at 103.
    std::erase_if(mArrivals, [&](const auto& move) { return move->ReceiveTimeStamp + arrivalSeconds < now; });
    // Finding an arrival doesn't take it out. It stays until RemovePushWorldMoveModel is called
    // with it or it grows too old.
    const auto found = std::ranges::find(mArrivals, locationId, &PushWorldMoveModel::LocationId);
    return found == mArrivals.end() ? nullptr : *found;
}

void WorldMapMoveCityController::RemovePushWorldMoveModel(const Ref<PushWorldMoveModel>& model) {
    std::erase(mArrivals, model);
}
