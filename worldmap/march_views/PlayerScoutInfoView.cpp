/*
 * Shows what scouting a tile will cost and sends the scout if the player agrees. Name, place and
 * head are filled in as soon as the alert opens, while cost and time wait for the server's reply.
 * That reply also sets the food cost, which the click handler compares with the player's stock.
 * Sending goes through the march checker, which may outlast the alert, so from there on only the
 * tile and the march context are used.
 */
#include "worldmap/march_views/PlayerScoutInfoView.h"

#include "app/specs/ResourceSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/resources/ResourceSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/display/RenderTextureImageHandle.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/SmallControllers.h"
#include "worldmap/marches/TargetHeadUtils.h"
#include "worldmap/marches/WorldMapMarchChecker.h"
#include "worldmap/marches/control/WorldMapMarchController.h"
#include "worldmap/territory/TerritoryTiles.h"

void PlayerScoutInfoView::Open(const Ref<BaseTileModel>& model, const std::string& targetName) {
    OpenAlert<PlayerScoutInfoView>()->ShowTarget(model, targetName);
}

void PlayerScoutInfoView::OnBind(Binder& node) {
    node("Frame/Content/Target/Head", mHead);
    node("Frame/Content/Target/PlayerInfo/m_name", mNameText);
    node("Frame/Content/Target/PlayerInfo/m_tilePoint", mPlaceText);
    node("Frame/Content/Costs/mDynamicContent", mCosts)("Frame/Content/Costs/BusyIndicator", mBusyIndicator);
    node("Frame/Content/Costs/mDynamicContent/m_cost", mCostText);
    node("Frame/Content/Costs/mDynamicContent/m_time", mTimeText);
    node("Frame/Bottom/m_btnScout", &PlayerScoutInfoView::OnClickScout);
}

void PlayerScoutInfoView::ShowTarget(const Ref<BaseTileModel>& model, const std::string& targetName) {
    mTarget = model;
    mNameText->SetText(AsTyped(targetName));
    mPlaceText->SetText(Lang::GetString("108502", model->Location().x, model->Location().y));  // "{0}:{1}"
    ShowHead();
    const auto onEnd = [this] { mBusyIndicator->SetActive(false); };
    model->ParentSystem.MarchController().RequestScouting(model->LocationId, {this, &PlayerScoutInfoView::ShowCost},
                                                          {this, onEnd});
}

void PlayerScoutInfoView::ShowHead() {
    const EnumTileType type = mTarget->TileType;
    if (const Ptr<CityTileModel> city = Cast<CityTileModel>(mTarget)) {
        // If the lord is not found by name, the head is left as it was.
        if (const auto lord = city->ParentSystem.PlayerController().GetPlayerByName(city->PlayerName))
            mHead->SetPlayerInfo(lord->Uid, lord->PicVer);
    } else if (const Ptr<AllianceAreaTileModel> building = Cast<AllianceAreaTileModel>(mTarget)) {
        TargetHeadUtils::SetBuildSpriteByName(type, mHead, mSnapshot, building->Level);
    } else {
        std::string icon = WorldMapSpec::GetTargetHeadIcon(type, mTarget->LocationId, /*bossId=*/0);
        if (icon.empty()) icon = "territory_building_lv0";  // a face would be somebody else's
        mHead->SetOverrideSprite(TargetHeadUtils::GetTargetHeadSpriteByName(icon));
    }
}

void PlayerScoutInfoView::ShowCost(const SFSObject& reply) {
    reply.Take("scoutCost", mFoodCost);
    mCostText->SetText(ResourcePresentSpec::GetFormattedResourceString(static_cast<double>(mFoodCost)));
    // The server gives milliseconds, and the division drops the rest: 65000 and 65999 both show 65
    // s, 00:01:05.
    mTimeText->SetText(TimeSpec::SecondsToTimeString(reply.EnsureGetInt("scoutTime") / 1000));
    // Without a time in the reply the whole cost panel stays hidden, rather than showing a time
    // that nobody gave.
    mCosts->SetActive(reply.ContainsKey("scoutTime"));
}

// The checks may ask the player something. This alert is gone when he answers.
void PlayerScoutInfoView::OnClickScout() {
    // Exactly enough food will do. On a refusal the alert stays open, since the return comes
    // before CloseAlert.
    if (Resources().GetCurResourceByType(EnumWorldResourceType::Food) < mFoodCost)
        return ToastOf("108654");  // "You don't have enough food."

    // Everything needed later is copied before the alert closes. The callback below holds the tile
    // and the march, not `this`.
    const Ref<BaseTileModel> tile = mTarget;
    const auto scout = Make<MarchContext>();
    scout->MarchMethod = EnumMarchMethodType::MethodScout;
    scout->FoodUsing = mFoodCost;
    CloseAlert();
    WorldMapSystem& world = tile->ParentSystem;
    const auto send = [tile, scout] { tile->ParentSystem.MarchController().SendMarch(tile, scout); };
    // The callback is tied to the world, which outlives the alert; tied to the alert, it would be
    // lost when the player answers a question.
    WorldMapMarchChecker::sPvpPreScoutConditionChecker_2.Check(world, tile, /*marchContext=*/nullptr, {&world, send},
                                                               /*cancel=*/nullptr);
}
