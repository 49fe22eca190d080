/*
 * Joins the tower defence to the city, the server and the battle. A login brings the stages, and
 * the full save follows when the player enters; it is then completed from the tower bases. Levels
 * of buildings and chips are turned into the strength of towers here, and worked out anew after
 * changes. The map of the current stage is fetched ahead, kept inactive and handed over once.
 * Saving, leaving and pausing go through the same path, which settles the battle before the server
 * is told.
 */
#include "towerdefence/TDSystem.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"
#include "net/data/SFSObject.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingSystem.h"
#include "towerdefence/game/assets/ABLoader.h"
#include "towerdefence/game/assets/SilentDownloadManager.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/system/TDChipCtrl.h"
#include "towerdefence/system/TDCommandController.h"
#include "towerdefence/system/TDHangUpDataProvider.h"
#include "towerdefence/system/TDShopCtrl.h"
#include "towerdefence/views/TDShopView.h"
#include "towerdefence/views/TowerViews.h"
#include "towerdefence/windows/Windows.h"
#include "ui/core/UIManager.h"

namespace {

// Kept outside the system, so that it can be set and asked without one.
Slot<bool> guardsTheCity;

// The order counts: UpdateUnLockTowerLevelInfo pairs the stages of its list with these by
// position.
constexpr EnumBuildingType towerBases[] = {EnumBuildingType::TD_TOWER1, EnumBuildingType::TD_TOWER2,
                                           EnumBuildingType::TD_TOWER3, EnumBuildingType::TD_TOWER4};

// What the level of his highest building of a kind brings.
int32_t BonusOfLevel(EnumBuildingType type) {
    Ptr<BuildingModel> building = TD::HighestBuilding(type);
    // A city without such a building, or no city at all, gives 0.
    return building ? NumberOrZero(building->Para1) : 0;
}

// What its level and its chips add to a base's towers, in percent.
OrderedMap<GameEffect, double> GainsOfBase(EnumBuildingType type, const TDChipCtrl& chips) {
    OrderedMap<GameEffect, double> gains;
    // Set before the chips are added, or it would wipe out their share. A level that brings 12 and
    // a chip with 5 for the same effect make 17.
    gains[GameEffect::TD_ADD_ATK] = BonusOfLevel(type);
    for (const auto& [slot, chip] : chips.GetChipsOnBuilding(type))
        for (const auto* effect : {&chip->MainEffect, &chip->SubEffect})
            gains[effect->Id] += chip->GetEffectValue(*effect);
    return gains;
}

}  // namespace

Ptr<BuildingModel> TD::HighestBuilding(EnumBuildingType type) {
    Ptr<BuildingSystem> city = Systems().Building();
    return city ? city->DataProvider().getMaxLvBuildByType(type) : nullptr;
}

// ---- the save ----

void TDBattleDataManager::InitDataFromServer(const SFSObject* data) {
    // A login without the entry leaves the stages as they are.
    if (!data || !data->ContainsKey("td_info")) return;
    const SFSObject info = data->GetSFSObject("td_info");
    mSave.m_BattleData.SynStage(info.EnsureGetInt("c_l"), info.EnsureGetInt("m_l"));
}

void TDBattleDataManager::ParseDataFromServer(const SFSObject& reply) {
    if (!reply) return;
    mSave.m_BattleData.ParseFrom(reply);
    mSave.m_CardData.ParseTowerSceneInfo(reply);
    // Comes last, as it completes the cards that were just read.
    InitBattleDataFromClient();
}

void TDBattleDataManager::InitBattleDataFromClient() {
    const TDBuildingDataProvider& bases = *mParentSystem.BuildingDataProvider;
    Save_CardData& cards = mSave.m_CardData;
    // The list of kinds is made from the towers on the map, so these become the active kinds first. Then the bases' own
    // stars replace those that it began with.
    cards.UpdateActiveTowerSceneInfo(bases);
    cards.InitTowerLevelInfoBySceneInfo(bases);
    cards.UpdateTowerLevelInfoByBuildingData(bases);
    cards.UpdateTowerSceneInfoLevel(bases);

    // Set before the refresh, which works on the same save.
    mSave.m_TowerResearch.m_TowerBuildLevel = bases.GetInitTowerLv();
    RefreshAfterUpgrades();
}

void TDBattleDataManager::RefreshAfterUpgrades() {
    // Worked out from the start each time, not added to the old count, so repeated calls do no
    // harm: a global 4 and a plant that brings 2 give 6 however often this runs.
    mSave.m_TowerResearch.m_IdleAreaCount =
        TD::Global::Int(TD::Global::IdleAreaCount) + BonusOfLevel(EnumBuildingType::ASSEMBLY_PLANT);
    StrengthenTowers();
}

void TDBattleDataManager::StrengthenTowers() {
    // A gain of 12.5 percent is thus stored as 1250.
    constexpr double unitsPerPercent = 100;  // the save counts in ten-thousandths
    // Emptied first, so that a base without a tower, or a chip that was taken out, leaves no old
    // bonus behind.
    Save_MasterTower& master = mSave.m_MasterTower = {};
    for (EnumBuildingType type : towerBases) {
        Ptr<TowerBaseModel> base = mParentSystem.BuildingDataProvider->GetModel(type);
        // The base's first tower stands for its kind: the bonus is stored under the tower's type,
        // not under its id or the base.
        Ptr<const TD::t_towerBean> tower =
            base && !base->TowerItems.empty() ? TD::t_towerBean::GetConfig(base->TowerItems[0]->Id) : nullptr;
        if (!tower) continue;

        const OrderedMap<GameEffect, double> gains = GainsOfBase(type, *mParentSystem.TDChipCtrl);
        master.m_AddAtk[tower->t_type] = Round32(gains.Get(GameEffect::TD_ADD_ATK) * unitsPerPercent);
        master.m_AddRange[tower->t_type] = Round32(gains.Get(GameEffect::TD_ADD_ATK_RANGE) * unitsPerPercent);
        const double rate = gains.Get(GameEffect::TD_ADD_ATK_SPEED);  // twice as fast is half the time
        // Turns a gain in speed into the cut in time between shots. A rate of 100 gives 100 / 2 =
        // 50 percent, stored as 5000; a rate of 50 gives 33.33, stored as 3333. For positive rates
        // the cut stays below 100 percent, so the time can't reach zero.
        master.m_AddSpeed[tower->t_type] = Round32(rate / (1 + rate / 100) * unitsPerPercent);
    }
}

// ---- figures ----

double TDTowerDataProvider::GetTowerDamage(int32_t towerCfgId, int32_t star) const {
    return TD::Tower::GetTowerAtk(towerCfgId, star, nullptr);
}
double TDTowerDataProvider::GetTowerPower(int32_t towerCfgId, int32_t star) const {
    return TD::Tower::GetFight(towerCfgId, star);
}
double TDTowerDataProvider::GetAttackRange(int32_t towerCfgId, int32_t star) const {
    return TD::Tower::GetAttackRange(towerCfgId, star);
}
// This is an interval in seconds, so a smaller figure means a faster tower.
float TDTowerDataProvider::GetAttackSpeed(int32_t towerCfgId, int32_t star) const {
    return TD::Tower::GetAttackInterval(towerCfgId, star);
}

// ---- the system ----

TDSystem::TDSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      BattleDataManager(AddController<TDBattleDataManager>(this)),
      CommandCtrl(AddController<TDCommandController>(this)),
      BuildingDataProvider(AddController<TDBuildingDataProvider>(this)),
      TowerDataProvider(AddController<TDTowerDataProvider>(this)),
      TDShopCtrl(AddController<::TDShopCtrl>(this)),
      TdHangUpDataProvider(AddController<TDHangUpDataProvider>(this)),
      TDChipCtrl(AddController<::TDChipCtrl>(this)) {}

bool TDSystem::GuardsTheCity() { return *guardsTheCity; }
void TDSystem::SetGuardsTheCity(bool guards) { *guardsTheCity = guards; }
// Closed only while the guard is on, the highest stage is below 20 and no guide runs. With the
// guard off the city is open at any stage.
bool TDSystem::IsCityClosed() const {
    return GuardsTheCity() && !IsUnlockHome() && !TD::GuideManager::GetInstance().IsInGuide();
}

bool TDSystem::OnInitialize(const SFSObject* data) {
    // A second login in the same run finds the system initialized and follows a shorter path.
    const bool isRelogin = IsInitialized();
    // After a relogin the stages in memory stay, since the player may have gone on while the line
    // was down.
    if (!isRelogin) BattleDataManager->InitDataFromServer(data);
    BuildingDataProvider->InitTowerBaseModels(data);
    TDChipCtrl->ParseInitData(data);
    if (isRelogin)
        ResumeAfterLineLoss(data);
    else if (GuardsTheCity())
        TD::ABLoader::Initialize({this, &TDSystem::PreloadMapOfStage});
    else
        PreloadMapOfStage();
    return true;
}

void TDSystem::ResumeAfterLineLoss(const SFSObject* data) {
    BuildingDataProvider->RefreshTowerStatus.OnNext();  // a lesson's page is still open
    RefreshShop();
    // The server's highest stage goes to the command controller, which can compare it with what
    // was sent before the line broke.
    if (data && data->ContainsKey("td_info"))
        CommandCtrl->SettleAgain(data->GetSFSObject("td_info").EnsureGetInt("m_l"));
}

// A missing map is downloaded during the login, so that he needn't be asked, whenever he goes there.
void TDSystem::PreloadMapOfStage() {
    Ptr<const TD::t_mapBean> stage = TD::t_mapBean::GetConfig(BattleDataManager->CurStage());
    const std::string map = stage ? TD::MapBundle(stage->t_abname) : "";
    if (map.empty()) return;
    // Must be asked before HasUsableMap: that opens the map, and opening deletes a marked download
    // together with its mark, after which the answer would be no.
    mBeginsAtHome = TD::ABLoader::HasEndedTheGame(map) && IsUnlockHome();
    // A map that has to be downloaded isn't preloaded in this login. One that is there is loaded
    // ahead only if the login leads into the battle.
    if (!TD::ABLoader::HasUsableMap(map))
        TD::SilentDownloadManager::StartDownload(map, /*clearCache=*/false, nullptr);
    else if (GuardsTheCity())
        PreloadScence(map);
}

void TDSystem::OnAddPushCommandHandler() { BuildingDataProvider->RegisterPush(); }

void TDSystem::OnAllSystemsInitialized() {
    // New players who start in the city, without the tower defence, see no opening comic.
    if (Ptr<SettingSystem> settings = Manager().Setting(); settings && !GuardsTheCity())
        settings->IsFirstLoginGame = false;
}

void TDSystem::OnUnloaded() { DropPreloadedMap(); }

void TDSystem::UpdateUnLockTowerLevelInfo(std::string_view config) {
    // Cleared before the count is checked, so a list that hasn't one stage for each base leaves no
    // entries. The default gives TD_TOWER2 stage 9 and TD_TOWER3 stage 5.
    UnLockTowerLevelInfo.Clear();
    // The third base's tower comes before the second's.
    const std::vector<int32_t> stages = ParseNumbers(config.empty() ? "0|9|5|9" : config);
    if (stages.size() != std::size(towerBases)) return;
    for (size_t i = 0; i < stages.size(); ++i) UnLockTowerLevelInfo[towerBases[i]] = stages[i];
}

void TDSystem::PreloadScence(const std::string& mapName) {
    // Ends an earlier request and removes its map, so that at most one map waits here.
    DropPreloadedMap();
    // Known before the map arrives; TakePreloadWidget compares against it.
    mPreloadedMapName = mapName;
    const auto onMapLoaded = [this](Ptr<Template> map) {
        mPreloadedMap = map->Clone(TD::Main::GameMainObject());
        mPreloadedMap->SetActive(false);
    };
    mPreloadRequest = TD::ABLoader::LoadTemplateAsync(mapName, {this, onMapLoaded});
}

Ref<Node> TDSystem::TakePreloadWidget(const std::string& mapName) {
    // Ends a load still under way, so that no map arrives here after the battle has asked. If the
    // name fits but the map hasn't come, the result is null and the caller loads it.
    mPreloadRequest.Dispose();
    Ref<Node> map = std::exchange(mPreloadedMap, nullptr);
    // The empty name from DropPreloadedMap doesn't match a map that was preloaded, so that map is
    // destroyed below.
    if (mapName == mPreloadedMapName) return map;
    Destroy(map);
    return nullptr;
}

void TDSystem::EnterTowerGame(bool showHangUpAlert) {
    ShowHangUpAlert = showHangUpAlert;
    // The scene changes only once the server has replied, so the battle doesn't begin on a save
    // that hasn't come.
    const auto onReply = [this] {
        if (Ptr<SceneSystem> scenes = Manager().Scene()) scenes->TrySwitchScene(SceneType::TDBattle);
    };
    CommandCtrl->SendStartTdBattleCommand({this, onReply});
}

void TDSystem::ExitTowerGame() {
    // Saved first, while the battle is still there to book its sales and settle its victory.
    SaveGame();
    if (TD::BattleManager::GetBattle()) TD::ShowOpenGains();
    RefreshShop();
}

// The phone may end a paused game without a further word. But a map with which he gives up, as it never comes or hardly
// moves, counts as one that has ended it.
void TDSystem::OnSystemPaused() {
    constexpr double endlessFrame = 0.25;
    const Ptr<TD::IBattle> battle = TD::BattleManager::GetBattle();
    if (battle) SaveGame();
    // The marks go only if no battle is loading and the last frame took less than a quarter of a
    // second. At 0.3 seconds a frame they stay, and if the game ends now, the next start throws
    // the map away.
    if ((!battle || battle->IsBattleReady()) && Clock::FrameTime() < endlessFrame)
        TD::ABLoader::MarkDownloads(/*areOpen=*/false);
}

void TDSystem::OnSystemResumed() { TD::ABLoader::MarkDownloads(/*areOpen=*/true); }

void TDSystem::SaveGame() {
    if (Ptr<TD::IBattle> battle = TD::BattleManager::GetBattle()) {
        // Sales and an open victory are entered before the sync below, so that they are part of
        // what is sent. Without a battle the sync still runs.
        battle->GetTowerMover()->BookSales();
        TD::SettleOpenVictory();
    }
    CommandCtrl->SyncBattleDataToServerCommand();
}

void TDSystem::RefreshShop() {
    // The same limit as in OpenTDShopView: no request is made for a shop that is still shut.
    if (BattleDataManager->CurStage() >= ShopUnlockLevel()) TDShopCtrl->GetViewData();
}

int32_t TDSystem::ShopUnlockLevel() const {
    Ptr<PlayerSystem> player = Manager().Player();
    // Without a player system the limit is 0.
    return player ? player->DataConfig.Switch.ClientSwitches.TDShopUnlockLevel : 0;
}

// ---- windows ----

void TDSystem::OpenTowerCenterMainView(EnumBuildingType buildingType, const std::string& buildingUid) {
    TowerBuildingUpStarView::Open(buildingType, buildingUid);
}

void TDSystem::OpenTowerBaseMainView(EnumBuildingType buildingType, const std::string& buildingUid) {
    TowerBaseView::Open(buildingType, buildingUid);
}

void TDSystem::OpenTowerUpStarMainView(EnumBuildingType buildingType, const std::string& buildingUid,
                                       Ptr<TowerItemInfo> towerItemInfo) {
    BattleDataManager->StrengthenTowers();  // its figures are shown there
    TowerBaseStarMainView::Open(buildingType, buildingUid, towerItemInfo);
}

void TDSystem::OpenTDShopView() {
    if (BattleDataManager->CurStage() >= ShopUnlockLevel()) return TDShopView::Open();
    // "The shop opens at stage {0}."
    UIManager::CreateConfirmAlert(Lang::GetString("td_100000088", ShopUnlockLevel()));
}
