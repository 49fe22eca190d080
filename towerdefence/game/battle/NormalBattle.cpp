#include "towerdefence/game/battle/NormalBattle.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "scene/core/SceneSystem.h"
#include "scene/layers/UIViewLayer.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/assets/SilentDownloadManager.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"
#include "towerdefence/windows/UIManager.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/core/UIManager.h"

namespace TD {
namespace {

constexpr int32_t lastStageTip = 1900001;
// By t_abname: the map after each of these is downloaded. Those up to 3 ship with the client, and 18 is no map.
constexpr int32_t firstPrefetchingMap = 3, lastPrefetchingMap = 16;
// From a map's arrival to the battle's beginning.
constexpr int32_t loadedMapWaitMs = 100, preloadedMapWaitMs = 200;

bool IsBossStage(int32_t stage) {
    Ptr<const t_mapBean> row = stage > 0 ? t_mapBean::GetConfig(stage) : nullptr;
    return row && HasBoss(*row);
}

}  // namespace

int32_t NormalBattle::GetCurStage() const { return SaveManager::GetBattleData().m_Stage; }
int32_t NormalBattle::GetMaxStage() const { return SaveManager::GetBattleData().m_MaxStage; }

void NormalBattle::OnCreate() {
    ABLoader::UnloadLevel();
    Ptr<const t_mapBean> stage = t_mapBean::GetConfig(GetCurStage());
    CreateParts(stage ? stage->t_spaw_monster : "");
    if (!stage) return Log::Error("No such stage");
    mMapBundle = MapBundle(stage->t_abname);
    FetchMap();
}

void NormalBattle::OnRelease() {
    mIsMapReady = false;
    IBattle::OnRelease();
    mMap.Release();
    Log::Info("The battle is released");
}

void NormalBattle::UpdateRender() {
    IBattle::UpdateRender();
    if (mIsStarted) mWorldSkill.Update();
}

// ---- the map ----

void NormalBattle::FetchMap() {
    if (ABLoader::HasUsableMap(mMapBundle)) return LoadMap();
    // The login or an earlier stage may be downloading it already. He is asked only if that fails.
    if (SilentDownloadManager::IsUnderWay(mMapBundle))
        return SilentDownloadManager::StartDownload(mMapBundle, /*clearCache=*/false,
                                                    {this, [this](bool) { FetchMap(); }});
    AskToDownloadMap();
}

void NormalBattle::AskToDownloadMap() {
    if (std::exchange(mHasAsked, true)) {  // it didn't come, or can't be used
        ToastOf("165272");                 // "Some of it could not be downloaded. Please..."
        mIsGivenUp = Systems().TDSys()->IsUnlockHome();
        if (mIsGivenUp) return;
    }
    const Callback<bool> finished(this, [this](bool) { FetchMap(); });
    const Callback<> fetch(
        this, [this, finished] { SilentDownloadManager::StartDownload(mMapBundle, /*clearCache=*/false, finished); });
    // "A download is needed for what comes next. {0}", where other alerts name the size
    const auto alert = ::UIManager::CreateCustomConfirmAlert(Lang::GetString("165236", ""), nullptr,
                                                             Lang::GetString("confirm"), {.Layer = ViewLayer::Cover});
    alert->OffSpecialCloseType(CloseTypeAll);
    // Downloads however it is closed (a restored connection does that, too): without the map there is no battle.
    alert->OnViewClosed.AddListener(fetch);
}

void NormalBattle::LoadMap() {
    const auto readyAfter = [this](int32_t ms) {
        mCounters->AddCounter(ms, /*count=*/1, {this, &NormalBattle::OnMapReady});
    };
    Ptr<TDSystem> system = Systems().TDSys();
    mMap.Adopt(system ? system->TakePreloadWidget(mMapBundle) : nullptr);
    if (!mMap) return mMap.Load(mMapBundle, [readyAfter] { readyAfter(loadedMapWaitMs); });
    mMap->SetActive(true);
    readyAfter(preloadedMapWaitMs);
}

void NormalBattle::OnMapReady() {
    if (mIsReleased) return;
    AreaUnlockDataManager::InitAreaUnlock(GetMaxStage() + 1);  // defeats close no seat
    if (!Guard(mMapBundle, [this] { OnLoadMap(); })) {
        if (!ABLoader::DropMap(mMapBundle)) return;
        mMap.Release();
        return FetchMap();
    }
    PrefetchNextMap();
    Tell("StartGame");
    if (Ptr<UIViewLayer> views = LayerFinderProperty<UIViewLayer>::TryFindLayer()) views->CreateMainUI();
    ::UIManager::ActionBarViewMgr().HideActionBarView();
    mIsMapReady = true;
}

void NormalBattle::LoadTowerScene() {
    std::vector<Save_TowerSceneInfo>& saved = SaveManager::GetSaveData().m_CardData.m_TowerSceneInfo;
    for (size_t i = saved.size(); i-- > 0;)  // one whose seat only this map lacks is there again on the next
        if (!Tower::CreateTower(saved[i]) && mPlacementManager.GetPlacementArea(saved[i].m_AreaId))
            saved.erase(saved.begin() + i);
}

void NormalBattle::PrefetchNextMap() {
    const int32_t map = t_mapBean::GetConfig(GetCurStage())->t_abname;
    if (map < firstPrefetchingMap || map > lastPrefetchingMap) return;
    if (const std::string next = MapBundle(map + 1); !next.empty() && !ABLoader::HasMap(next))
        SilentDownloadManager::StartDownload(next, /*clearCache=*/false, nullptr);
}

// ---- the ladder ----

void NormalBattle::TellResult(bool success, bool special) {
    if (!special) Tell("BattleResult", success ? "true" : "false");
    RenderAPI::GRenderEvent().OnStageBattleEnd.Invoke(GetCurStage(), success);
}

void NormalBattle::BattleRestart(bool success) {
    if (mIsStarted || !mIsMapReady) return;
    if (!success) return RestartAfterDefeat();
    RestartAfterWin();
    SaveManager::GetSaveData().m_CardData.UpdateTowerLevelInfoByMaxStage();
}

void NormalBattle::RestartAfterWin() {
    Save_BattleData& save = SaveManager::GetBattleData();
    const int32_t won = save.m_Stage;
    save.m_MaxStage = std::max(save.m_MaxStage, won);

    Ptr<const t_mapBean> current = t_mapBean::GetConfig(won), next = t_mapBean::GetConfig(won + 1);
    // A boss falls once. He stands below one that he has beaten if that was answered only after he had to go on.
    if (next && HasBoss(*next) && next->t_id == save.m_MaxStage) next = t_mapBean::GetConfig(won + 2);
    // He wins the last one again and again while he reads a page.
    if (!next && !::UIManager::IsShowingPopupView()) RenderAPI::ShowTip(lastStageTip);
    if (!next) next = current;
    if (!current) return Log::Error("No such stage");

    save.m_Stage = next->t_id;
    if (save.m_Stage > save.m_MaxStage) RenderAPI::GRenderEvent().OnMaxStageChange.Invoke(won);
    PrepareRestart();
    if (next->t_abname == current->t_abname) return FightAgain(*next);
    RenderAPI::GRenderEvent().OnWaitChangeMap.Invoke(true);
}

// Never down to a boss or to another map, and not from the stage before the boss that he has beaten last.
void NormalBattle::RestartAfterDefeat() {
    Save_BattleData& save = SaveManager::GetBattleData();
    const int32_t lost = save.m_Stage;
    const bool stays = lost < 2 || (save.m_MaxStage == lost + 1 && IsBossStage(lost + 1)) || IsBossStage(lost - 1);
    Ptr<const t_mapBean> current = t_mapBean::GetConfig(lost), fallback = t_mapBean::GetConfig(stays ? lost : lost - 1);
    if (!current || !fallback) return Log::Error("No such stage");

    if (fallback->t_abname == current->t_abname) save.m_Stage = fallback->t_id;
    PrepareRestart();
    FightAgain(*fallback);
}

void NormalBattle::FightBossAgain(bool click) {
    if (click)
        for (const char* window : {"battle_result_wnd", "battle_start_wnd"}) UIManager::CloseWindow(window);
    ClearField();
    PrepareRestart();
    FightAgain(*t_mapBean::GetConfig(GetCurStage()));
}

void NormalBattle::PrepareRestart() {
    BattleManager::Restart();
    mWorldSkill.Init();
    AreaUnlockDataManager::InitAreaUnlock(GetMaxStage() + 1);
    if (Ptr<TDSystem> system = Systems().TDSys()) system->BattleDataManager->RefreshAfterUpgrades();
    mPlacementManager.OnLoadMap(Map());
    Tower::RestartTowers();
    DamageCal::Get().m_IsBattleFinish = false;
}

void NormalBattle::FightAgain(const t_mapBean& stage) {
    mMonsterSpawner.Init(stage.t_spaw_monster);
    Tell("StartGameAgain");
}

}  // namespace TD
