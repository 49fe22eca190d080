#pragma once
// The ladder of stages. A win leads a stage up and a defeat one down; another map needs a new battle.

#include "towerdefence/game/battle/IBattle.h"

namespace TD {

class NormalBattle : public IBattle {
public:
    int32_t GetCurStage() const override;
    int32_t GetMaxStage() const override;
    bool IsBattleReady() const override { return mIsMapReady; }
    bool IsGivenUp() const override { return mIsGivenUp; }
    void BattleRestart(bool success) override;
    void FightBossAgain(bool click) override;

    void OnCreate() override;
    void OnRelease() override;
    void UpdateRender() override;

private:
    Ptr<Node> Map() const override { return mMap.Get(); }
    void LoadTowerScene() override;
    // A `special` result ends the stage as any other does, but opens no window.
    void TellResult(bool success, bool special) override;

    void FetchMap();  // downloads the map if it is missing, and shows it
    void AskToDownloadMap();
    void LoadMap();
    void OnMapReady();
    void PrefetchNextMap();

    void RestartAfterWin();
    void RestartAfterDefeat();
    void PrepareRestart();
    void FightAgain(const t_mapBean& stage);

    std::string mMapBundle;
    SceneObject mMap;
    bool mIsMapReady = false, mHasAsked = false, mIsGivenUp = false;
};

}  // namespace TD
