/*
 * Runs the battle as a scene. Entering starts the game and holds the scene back until the battle
 * is ready or given up; a given-up battle leads home from the update. Leaving finishes a won
 * fight, disables the game, and destroys it only after the save had time to go out.
 */
#include "towerdefence/system/TDLayer.h"

#include "activities/framework/ActivitySkins.h"
#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "scene/core/SceneSystem.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/entry/Main.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "ui/cells/FlyCell.h"
#include "ui/core/UIManager.h"

namespace {

// False while there is no battle yet, so entering goes on waiting for one.
bool IsGivenUp() {
    const Ptr<TD::IBattle> battle = TD::BattleManager::GetBattle();
    return battle && battle->IsGivenUp();
}

}  // namespace

void TDLayer::OnUpdate() {
    if (IsGivenUp()) Systems().Scene()->TrySwitchScene(SceneType::Home);
}

Routine TDLayer::OnEntering(SceneType, SceneType) {
    if (Ptr<AudioSystem> audio = Systems().Audio()) audio->StopBgm();
    const Ref<TD::Main> game = TD::Main::GameMainObject()->Get<TD::Main>();
    game->StartTDGame();
    game->SetEnabled(true);
    while (!game->IsBattleReady() && !IsGivenUp()) co_await Wait::Frame();
}

Routine TDLayer::OnPostEnter(SceneType, SceneType) {
    UIManager::PlayExitTransactionAnimWithAutoClose();
    return {};
}

Routine TDLayer::OnPreExit(SceneType to) {
    TD::DamageCal::FinishIfWon();
    TD::Main::GetInstance()->SetEnabled(false);
    if (to == SceneType::Home || to == SceneType::BigMap)  // other scenes bring the clouds
        co_await Wait::Seconds{
            UIManager::ShowEnterTransactionCloudAnim(nullptr, ActivitySkinController::GetSceneCloudType())};
    FlyCell::Hide();  // his gains arrive behind the clouds
}

Routine TDLayer::OnPostExit(SceneType) {
    // Has to come before the game is destroyed.
    if (Ptr<TDSystem> towers = Systems().TDSys()) towers->ExitTowerGame();
    co_await Wait::Seconds{0.3};  // time to send the save; its reply isn't awaited
    TD::Main::GetInstance()->DestoryTDGame();
}

// A new login replaces the save that the battle uses.
void TDLayer::OnPreLeave() {
    // Skips the exit steps and the pause of OnPostExit, and does nothing if no game is left.
    if (Ptr<TD::Main> game = TD::Main::GetInstance()) game->DestoryTDGame();
}
