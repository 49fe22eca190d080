// A class of TerritoryViews.h.
#include <cmath>

#include "alliance/war/WarViewParts.h"
#include "alliance/war/territory/TerritoryViews.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "engine/time/Timer.h"
#include "ui/controls/ProgressBars.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/core/tiles/TileModelManager.h"
#include "worldmap/territory/TerritoryTiles.h"
#include "worldmap/territory/WorldMapTerritoryController.h"

namespace {

// During a siege this page counts each point that is being lost as gone; the map shows it until it is lost whole.
int32_t ShownDefence(const AreaTileModelComponent& area) {
    if (area.AreaState != EnumAreaState::Astate_Destroy) return area.LiveDefence();
    return static_cast<int32_t>(std::max(area.CurDef - std::ceil(area.ChangeSinceStart()), 0.0));
}

}  // namespace

void AllianceTerritoryRepairView::Open(const Ref<AllianceAreaTileModel>& area) {
    Alliances::OpenView<AllianceTerritoryRepairView>()->ShowView(area);
}

void AllianceTerritoryRepairView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("115334"));  // "Repair"
}

void AllianceTerritoryRepairView::OnBind(Binder& node) {
    node("m_defArmyNode/m_layer3D", mModel)("m_defArmyNode/Bar/m_proNode", mDefence);
    // "Troops in the garrison repair the walls slowly. You can also..."
    node("m_defArmyNode/Bar/tipBtn", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("TerritoryRepairTip3")); });
    node("m_defMsgLabel", mMessage)("mDownNode/m_statusTxt", mCooldown)("mDownNode/m_statusDesc", mRule);
    node("mDownNode/m_defBtn", mRepairButton, [this] {
        WorldMapTerritoryController::SendAllianceTerritoryRepairCommand(
            mArea, {this, &AllianceTerritoryRepairView::ShowDetail});
    });
}

void AllianceTerritoryRepairView::ShowView(const Ref<AllianceAreaTileModel>& area) {
    mArea = area;
    mModel->OnModelMade = {this, &AllianceTerritoryRepairView::AddSmoke};
    mModel->ShowModel(Alliances::ModelOf(WorldMapRenderCacheManager::GetAllianceAreaBodyRenderAssetInfo(area->Level)));
    mRepairButton->SetSpriteName("icon_gold");
    mDefence->SetIconImageActive(false);
    ShowDefence();
    RequestDetail();
}

// Always: the map opens this page only for a damaged fortress.
void AllianceTerritoryRepairView::AddSmoke(Ptr<Node> model) {
    const auto smoke = WorldMapRenderCacheManager::GetWorldMapTileEffectAsset(EnumWorldMapTileEffectType::CatchFire);
    const auto effect =
        AssetBundleLoader::LoadPrefabAsDisposable(EnumLoaderType::Scene, smoke->Locator, smoke->AssetName);
    if (const Ref<Template> made = effect.LoomEngineAsset()) made->Clone(model)->SetLayerDeep(model->Layer());
}

void AllianceTerritoryRepairView::RequestDetail() {
    const auto onReply = [this](const SFSObject&) { ShowDetail(); };
    WorldMapTerritoryController::SendAllianceTerritoryDetailCommand(mArea->LocationId, {this, onReply});
}

void AllianceTerritoryRepairView::ShowDetail() {
    ShowDefence();
    mTick.Dispose();
    if (IsChanging() || SecondsToWait() > 0) mTick = Timer::Every(1, {this, &AllianceTerritoryRepairView::Tick});
}

// Runs each second. Enemies may have torn the fortress down meanwhile. While it can be repaired and its defence changes
// by itself, its state is requested each time, as any member may repair it.
void AllianceTerritoryRepairView::Tick() {
    const Ptr<BaseTileModel> tile = Systems().WorldMap()->Tiles().GetModelByLocationId(mArea->LocationId);
    if (!Cast<AllianceAreaTileModel>(tile)) return Close();
    ShowDefence();
    if (SecondsToWait() <= 0) RequestDetail();
}

bool AllianceTerritoryRepairView::IsChanging() const {
    return mArea->AreaState() == EnumAreaState::Astate_Destroy || mArea->AreaState() == EnumAreaState::Astate_FixIng;
}

int32_t AllianceTerritoryRepairView::SecondsToWait() const {
    return mArea->AreaDetail().RepairTime - TimeHelper::GetWorldTimestampInSec();
}

void AllianceTerritoryRepairView::ShowDefence() {
    const AllianceAreaDetailModelArea& detail = mArea->AreaDetail();
    const int32_t defence = ShownDefence(mArea->Area()), maxDefence = mArea->Area().MaxDef;
    const int32_t secondsToWait = SecondsToWait();
    const int64_t cooldownSeconds = int64_t{detail.RepairCd} * TimeHelper::ONE_MINUTE;
    const bool isDamaged = defence < maxDefence, isBesieged = mArea->AreaState() == EnumAreaState::Astate_Destroy;

    mDefence->Slider()->SetValue(maxDefence > 0 ? static_cast<float>(defence) / static_cast<float>(maxDefence) : 0);
    mDefence->SetProgressBarType(isDamaged ? ProgressBarType::Red : ProgressBarType::Green);
    mDefence->SetLeftText(Lang::GetString("115345", Format(" {0}/{1}", defence, maxDefence)));  // "Defence{0}"
    mMessage->SetActive(isDamaged);
    mMessage->SetText(
        Lang::GetString("TerritoryRepairTip1",  // "The fortress has lost a part of its..."
                        isBesieged ? Format("({0})", Lang::GetString("115311")) : std::string()));  // "Siege"
    mRule->SetActive(isDamaged);
    // "It can be repaired again {0} after each repair."
    mRule->SetText(Lang::GetString("TerritoryRepairTip2", Alliances::DurationText(cooldownSeconds)));
    mCooldown->SetActive(isDamaged && secondsToWait > 0);
    mCooldown->SetText(Lang::GetString("105459", Alliances::DurationText(secondsToWait)));  // "Cooldown: {0}"
    mRepairButton->SetNumberText(Format("{0:N0}", detail.RepairValue));
    mRepairButton->SetInteractable(isDamaged && secondsToWait <= 0 &&
                                   (IsChanging() || mArea->AreaState() == EnumAreaState::Astate_Damaged));
}
