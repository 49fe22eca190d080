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
    save.m_EliteMoney = row.t_money;
    CreateParts(row.t_spaw_monster);

    const std::string& level = Global::Words(row.t_abname);
    if (Map() && Map()->Name() == Tool::GetAssetName(level))  // ready in a later frame, as after a load
        mBattleCounter->AddCounter(10, 1, {this, &EliteBattle::OnLevelReady});
    else
        mLevelRequest = ABLoader::LoadLevel(level, {this, &EliteBattle::OnLevelReady});
}

void EliteBattle::OnLevelReady() {
    if (mIsReleased) return;
    OnLoadMap();
    Tell("StartGame");
}

void EliteBattle::LoadTowerScene() {
    int32_t id = 0;
    for (std::string_view entry : Split(t_elitelevelBean::GetConfig(GetCurStage())->t_use_towers, '|')) {
        const std::vector<int32_t> fields = ParseNumbers(entry, '+');
        const Save_TowerSceneInfo info{.m_AreaId = fields.at(3),
                                       .m_Level = fields[1],
                                       .m_CfgId = fields[0],
                                       .m_TowerId = id++,
                                       .m_EliteStar = fields[2]};
        if (Ptr<Tower> tower = Tower::CreateTower(info)) tower->SetEliteStar(info.m_EliteStar);
        if (!std::ranges::count(mTowerBeans, info.m_CfgId, &Save_TowerSceneInfo::m_CfgId)) mTowerBeans.push_back(info);
    }
}

Save_TowerSceneInfo EliteBattle::GetRandomTowerBean() const {
    return mTowerBeans.at(Random::Range(0, static_cast<int32_t>(mTowerBeans.size())));
}

int32_t EliteBattle::GetTowerLevel(int32_t cfgId) const {
    if (mTowerBeans.empty()) return 1;
    const auto kind = std::ranges::find(mTowerBeans, cfgId, &Save_TowerSceneInfo::m_CfgId);
    return (kind == mTowerBeans.end() ? mTowerBeans.begin() : kind)->m_Level;
}

void EliteBattle::TellResult(bool success, bool) {
    Tell("BattleResultElite", success ? "true" : "false");
    RenderAPI::GRenderEvent().OnEliteBattleEnd.Invoke(GetCurStage(), success);
}

}  // namespace TD
