/*
 * Turns the player's tower defence progress into server objects and back: skills, stages, quest
 * counters and towers. Parsing a battle fills the stage first and then the two skill dictionaries,
 * with starting skills where the server sent none. Towers are kept twice, as those placed in the
 * scene and as one card for each kind, and the building data provider brings both up to date. The
 * short keys used for reading and writing must stay in step.
 */
#include "towerdefence/system/SaveData.h"

#include "app/KelSystemManager.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/data/SFSObject.h"
#include "towerdefence/TDSystem.h"
#include "towerdefence/game/guide/GuideManager.h"
#include "towerdefence/system/TDBuildingDataProvider.h"
#include "towerdefence/tables/BattleBeans.h"
#include "towerdefence/windows/UIManager.h"

namespace {

// The card a player gets if neither the scene nor the bases supply one.
constexpr int32_t firstTower = 1001;
constexpr const char *eliteStageKey = "TD_ELITE_STAGE", *eliteAwardKey = "TD_ELITE_AWARD";

// One window after the other: each opens the next as it closes.
void ShowNewTowers(std::vector<int32_t> ids) {
    if (ids.empty()) return;
    const int32_t id = ids.front();
    ids.erase(ids.begin());
    // The callback holds its own copy of the remaining ids. For two towers, the first window gets
    // a callback that opens the second, and the second gets an empty one, which ends the chain.
    const Callback<> next = ids.empty() ? Callback<>() : Callback<>([ids] { ShowNewTowers(ids); });
    TD::UIManager::OpenWindow("new_tower_unlock_wnd", nullptr, {id, next});
}

}  // namespace

// ---- skills ----

void Save_BattleSkillData::ParseFrom(const SFSObject& data) {
    // Without data the fields keep their values. The keys are those that GetBattleSkillISFSObject
    // writes.
    if (data) data.Read("st", BattleSkillType).Read("slt", SkillLeftTime).Read("scdlt", SkillCDLeftTime);
}

SFSObject Save_BattleSkillData::GetBattleSkillISFSObject() const {
    SFSObject data;
    data.PutInt("st", static_cast<int32_t>(BattleSkillType));
    data.PutInt("slt", SkillLeftTime);
    data.PutInt("scdlt", SkillCDLeftTime);
    return data;
}

void Save_WorldSkillData::ParseFrom(const SFSObject& data) {
    if (!data) return;
    data.Read("sId", m_CfgId)
        .Read("l", m_Level)
        .Read("uc", m_UseCount)
        .Read("tc", m_TotalCharge)
        .Read("active", m_Active);
}

SFSObject Save_WorldSkillData::GetWorldSkillISFSObject() const {
    SFSObject data;
    data.PutInt("sId", m_CfgId);
    data.PutInt("l", m_Level);
    data.PutInt("uc", m_UseCount);
    // The charge goes out as a long, unlike the other numbers, so its type must be kept when this
    // changes.
    data.PutLong("tc", m_TotalCharge);
    data.PutBool("active", m_Active);
    return data;
}

// ---- stages ----

Save_BattleSkillData& Save_BattleData::Skill(EnumBattleSkillType type) {
    Save_BattleSkillData& skill = m_BattleSkillDic[type];
    // Written on each call, so that an entry the lookup has just made also carries its type, which
    // is what gets sent to the server.
    skill.BattleSkillType = type;
    return skill;
}

// With the current and highest stage both 5, the player goes on to 6, or stays at 5 if the table
// ends there. With 3 and 7 he stays at 3. Zeros give stage 1, as the lower limit applies before
// the comparison. An empty table sets no upper limit.
void Save_BattleData::SynStage(int32_t curStage, int32_t maxStage) {
    m_Stage = std::max(1, curStage);
    m_MaxStage = maxStage;
    if (m_Stage == maxStage) ++m_Stage;  // that one is won already
    // After winning the last stage, he plays it again.
    if (const std::vector<int32_t>& stages = TD::t_mapBean::GetKeys(); !stages.empty())
        m_Stage = std::min(m_Stage, std::ranges::max(stages));
}

// Keeps only whether there was an award, not its value: ParseFrom gets back 1 or 0. Both values
// belong to the present user id.
void Save_BattleData::StoreEliteProgress() const {
    UserDefaultSecured::SetIntForKeyWithUserId(eliteStageKey, m_EliteStage);
    UserDefaultSecured::SetBoolForKeyWithUserId(eliteAwardKey, m_LastEliteAward > 0);
    UserDefaultSecured::Flush();
}

void Save_BattleData::ParseFrom(const SFSObject& data) {
    if (!data) return;
    // The elite progress comes from this device's preferences, not from the server's data. A
    // stored stage below 1 counts as 1, and at stage 1 a stored award is ignored.
    m_EliteStage = std::max(1, UserDefaultSecured::GetIntForKeyWithUserId(eliteStageKey));
    m_LastEliteAward = m_EliteStage > 1 && UserDefaultSecured::GetBoolForKeyWithUserId(eliteAwardKey);
    // Has to run before the guide's check below, which looks at the stage after it was moved on.
    // If the last stage of the first map is both current and highest, this gives the first of the
    // second map, and the check may take it back.
    SynStage(data.EnsureGetInt("c_l"), data.EnsureGetInt("m_l"));
    ParseWorldSkill(data);
    ParseBattleSkill(data);
    // Goes back one stage, as the guide has still to show him the way to the second map.
    if (m_Stage == FirstStageOfSecondMap && m_MaxStage == m_Stage - 1 &&
        TD::GuideManager::CheckAndSaveGuideKeyByStage(m_Stage, /*needSave=*/false))
        --m_Stage;
}

void Save_BattleData::ParseWorldSkill(const SFSObject& data) {
    std::vector<Save_WorldSkillData> skills;
    data.Read("world_skills", skills);
    // A player without skills gets each one in the table at level 1, with the first active.
    if (skills.empty()) {
        for (int32_t id : TD::t_skillBeanHF::GetKeys()) skills.push_back({.m_CfgId = id, .m_Level = 1});
        if (!skills.empty()) skills.front().m_Active = true;
    }

    m_WorldSkillDic.Clear();
    for (const Save_WorldSkillData& skill : skills) {
        // If several are marked active, the last one counts. If none is, the id stays as it was.
        if (skill.m_Active) m_WorldSkillActiveId = skill.m_CfgId;
        m_WorldSkillDic.Set(skill.m_CfgId, skill);
    }
}

void Save_BattleData::ParseBattleSkill(const SFSObject& data) {
    using enum EnumBattleSkillType;
    std::vector<Save_BattleSkillData> skills;
    data.Read("battle_skills", skills);
    // The defaults apply only to an empty list; a partial one is taken as it is.
    if (skills.empty()) skills = {{DoubleSpeed}, {DoubleMoney}, {AutoTower}};

    m_BattleSkillDic.Clear();
    for (const Save_BattleSkillData& skill : skills) m_BattleSkillDic.Set(skill.BattleSkillType, skill);
}

SFSArray Save_BattleData::GetWorldSkillsSfsArray() const {
    SFSArray skills;
    for (const auto& [id, skill] : m_WorldSkillDic) skills.Add(skill.GetWorldSkillISFSObject());
    return skills;
}

SFSArray Save_BattleData::GetBattleSkillsSfsArray() const {
    SFSArray skills;
    for (const auto& [type, skill] : m_BattleSkillDic) skills.Add(skill.GetBattleSkillISFSObject());
    return skills;
}

// ---- quests ----

int32_t Save_QuestData::UseBattleSkillTotalNum() const {
    int32_t total = 0;
    for (const auto& [type, uses] : UseBattleSkillNumDict) total += uses;
    return total;
}

// Affects only the counts since the last call, so whatever reports them must read them before.
void Save_QuestData::ClearData() {
    UseBattleSkillNumDict.Clear();
    m_KillMonsterNum = m_ComposeTowerNum = 0;
}

// The included server uses only the first, the monsters: no quest of ours asks for merged or bought towers.
SFSArray Save_QuestData::GetSfsArray() const {
    // Counters at zero are sent as well, so the list has the same three keys in the same order.
    SFSArray counters;
    counters.Add(GetSfsObject("k_s", std::to_string(m_KillMonsterNum)));
    counters.Add(GetSfsObject("m_t", std::to_string(m_ComposeTowerNum)));
    counters.Add(GetSfsObject("b_t", std::to_string(m_BuyTowerNum)));
    return counters;
}

// Game servers read the numbers as texts.
SFSObject Save_QuestData::GetSfsObject(const std::string& key, const std::string& value) {
    SFSObject counter;
    counter.PutUtfString("key", key);
    counter.PutUtfString("value", value);
    return counter;
}

// ---- towers ----

void Save_TowerSceneInfo::ParseFrom(const SFSObject& data) {
    if (data) data.Read("l", m_Level).Read("pos", m_AreaId).Read("t", m_CfgId);
}

void Save_CardData::ParseTowerSceneInfo(const SFSObject& data) {
    if (!data) return;
    data.Take("turrets", m_TowerSceneInfo);
    // The id is simply the place in the list: three turrets get 0, 1 and 2. It is given anew at
    // each parse, which is why GetTowerSceneSfsArray doesn't send it.
    for (size_t i = 0; i < m_TowerSceneInfo.size(); ++i) m_TowerSceneInfo[i].m_TowerId = static_cast<int32_t>(i);
}

SFSArray Save_CardData::GetTowerSceneSfsArray() const {
    SFSArray turrets;
    for (const Save_TowerSceneInfo& tower : m_TowerSceneInfo) {
        SFSObject turret;
        turret.PutInt("pos", tower.m_AreaId);
        turret.PutInt("t", tower.m_CfgId);
        turret.PutInt("l", tower.m_Level);
        turrets.Add(turret);
    }
    return turrets;
}

// Swaps a placed tower for the one now active at its base, keeping its place and level. The enum's
// zero value stands for a tower without a base, and -1 for a base without an active tower; both
// leave the tower unchanged.
void Save_CardData::UpdateActiveTowerSceneInfo(const TDBuildingDataProvider& bases) {
    for (Save_TowerSceneInfo& tower : m_TowerSceneInfo) {
        const EnumBuildingType base = bases.GetBuildingTypeByTowerId(tower.m_CfgId);
        if (base == EnumBuildingType()) continue;
        if (const int32_t active = bases.GetActivedTowerIdByBuildingType(base); active != -1) tower.m_CfgId = active;
    }
}

// Builds the cards from nothing, so anything added to them before is lost. Placed towers of one
// kind share a card. The bases' cards come second, so that theirs counts where a tower has both.
void Save_CardData::InitTowerLevelInfoBySceneInfo(const TDBuildingDataProvider& bases) {
    m_TowerLevelInfo.Clear();
    for (const Save_TowerSceneInfo& tower : m_TowerSceneInfo)
        m_TowerLevelInfo.Set(tower.m_CfgId, {tower.m_CfgId, true, 1});
    for (const auto& [id, card] : bases.GetDefaultActiveTowerList()) m_TowerLevelInfo.Set(id, card);
    if (m_TowerLevelInfo.IsEmpty()) m_TowerLevelInfo.Set(firstTower, {firstTower, true, 1});
}

// Doesn't clear first, so cards of towers the bases don't list remain.
void Save_CardData::UpdateTowerLevelInfoByBuildingData(const TDBuildingDataProvider& bases) {
    for (const auto& [id, card] : bases.GetAllTowerItems()) m_TowerLevelInfo.Set(id, card);
}

void Save_CardData::UpdateTowerSceneInfoLevel(const TDBuildingDataProvider& bases) {
    // Only ever raises a level: with a starting level of 4, towers at 2 and 6 end at 4 and 6.
    for (Save_TowerSceneInfo& tower : m_TowerSceneInfo) tower.m_Level = std::max(tower.m_Level, bases.GetInitTowerLv());
}

// Expects the cards to be filled already, since a tower without one counts as new and gets a
// window. Calling it again with the same stages shows nothing, as the cards are there by then.
void Save_CardData::UpdateTowerLevelInfoByMaxStage() {
    Ptr<TDSystem> system = Systems().TDSys();
    if (!system) return;
    std::vector<int32_t> added;
    for (const auto& [base, stage] : system->UnLockTowerLevelInfo) {
        const auto card = system->BuildingDataProvider->GetDefaultActiveTowerByMaxStage(stage, base);
        // The base may have no tower for this stage, in which case there is nothing to add.
        if (!card || m_TowerLevelInfo.Has(card->m_CfgId)) continue;
        m_TowerLevelInfo.Set(card->m_CfgId, *card);
        added.push_back(card->m_CfgId);
    }
    // Waits for the end of the loop, so that all the new cards are in place when the first window
    // opens.
    ShowNewTowers(std::move(added));
}
