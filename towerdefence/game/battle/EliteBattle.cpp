/*
 * Runs a stage whose towers, money and waves come from its config row. OnCreate sets up the parts
 * before the level is there; OnLevelReady then lays out the map, which brings in the towers, and
 * tells the scene to start. The first tower of each kind is remembered, and later questions about
 * levels or a random kind are answered from these.
 */
#include "towerdefence/game/battle/EliteBattle.h"

#include "engine/core/Random.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {

void EliteBattle::OnCreate() {
    Save_BattleData& save = SaveManager::GetBattleData();
    mStage = save.m_EliteStage;
    const t_elitelevelBean& row = *t_elitelevelBean::GetConfig(mStage);
    // Each attempt begins with the row's money, whatever was left of the last one.
    save.m_EliteMoney = row.t_money;
    CreateParts(row.t_spaw_monster);

    const std::string& level = Global::Words(row.t_abname);
    if (Map() && Map()->Name() == Tool::GetAssetName(level))  // ready in a later frame, as after a load
        mCounters->AddCounter(/*intervalMs=*/10, /*count=*/1, {this, &EliteBattle::OnLevelReady});
    else
        mLevelRequest = ABLoader::LoadLevel(level, {this, &EliteBattle::OnLevelReady});
}

void EliteBattle::OnLevelReady() {
    if (mIsReleased) return;
    OnLoadMap();
    Tell("StartGame");
}

// "3+5+2+12|3+6+0+14" gives kind 3 at level 5 with star 2 on seat 12 as id 0, then kind 3 at level
// 6 on seat 14 as id 1. The seat is read first, as at(3) throws for a short entry before the other
// fields are read unchecked.
std::vector<Save_TowerSceneInfo> EliteBattle::ParseTowers(std::string_view useTowers) {
    std::vector<Save_TowerSceneInfo> towers;
    for (std::string_view entry : Split(useTowers, '|')) {
        const std::vector<int32_t> fields = ParseNumbers(entry, '+');
        towers.push_back({.m_AreaId = fields.at(3),
                          .m_Level = fields[1],
                          .m_CfgId = fields[0],
                          .m_TowerId = static_cast<int32_t>(towers.size()),
                          .m_EliteStar = fields[2]});
    }
    return towers;
}

void EliteBattle::LoadTowerScene() {
    for (const Save_TowerSceneInfo& info : ParseTowers(t_elitelevelBean::GetConfig(GetCurStage())->t_use_towers)) {
        if (Ptr<Tower> tower = Tower::CreateTower(info)) tower->SetEliteStar(info.m_EliteStar);
        // Noted even if no tower could be made. A second tower of the kind changes nothing: with
        // levels 5 and 6 in the list, 5 stays.
        if (!std::ranges::count(mKinds, info.m_CfgId, &Save_TowerSceneInfo::m_CfgId)) mKinds.push_back(info);
    }
}

Save_TowerSceneInfo EliteBattle::GetRandomTowerBean() const {
    return mKinds.at(Random::Range(0, static_cast<int32_t>(mKinds.size())));
}

// A kind that the stage didn't begin with gets the first kind's level. Before the towers are
// loaded the answer is 1.
int32_t EliteBattle::GetTowerLevel(int32_t cfgId) const {
    if (mKinds.empty()) return 1;
    const auto kind = std::ranges::find(mKinds, cfgId, &Save_TowerSceneInfo::m_CfgId);
    return (kind == mKinds.end() ? mKinds.begin() : kind)->m_Level;
}

void EliteBattle::TellResult(bool success, bool) {
    Tell("BattleResultElite", success ? "true" : "false");
    RenderAPI::GRenderEvent().OnEliteBattleEnd.Invoke(GetCurStage(), success);
}

}  // namespace TD
