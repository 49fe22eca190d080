#pragma once
// One stage with towers and money of its own, and without the world skill. Its level stays for the next such battle.

#include "towerdefence/game/battle/IBattle.h"

namespace TD {

class EliteBattle : public IBattle {
public:
    int32_t GetCurStage() const override { return mStage; }
    int32_t GetMaxStage() const override { return GetCurStage(); }
    // The towers of a stage, from its t_use_towers: kind+level+star+seat|... Their ids are their places in that list.
    static std::vector<Save_TowerSceneInfo> ParseTowers(std::string_view useTowers);
    Save_TowerSceneInfo GetRandomTowerBean() const;  // one of the kinds that the stage began with
    int32_t GetTowerLevel(int32_t cfgId = 0) const;  // at which that kind is bought; without a kind, the first one

    void OnCreate() override;

private:
    Ptr<Node> Map() const override { return ABLoader::Level(); }
    void LoadTowerScene() override;
    void TellResult(bool success, bool special) override;
    void OnLevelReady();

    int32_t mStage = 0;                       // the save's is the next one as soon as this one is won
    std::vector<Save_TowerSceneInfo> mKinds;  // the first tower of each kind that the stage began with
    ABRequest mLevelRequest;
};

}  // namespace TD
