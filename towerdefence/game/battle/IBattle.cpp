#include "towerdefence/game/battle/IBattle.h"

#include "app/StartProgress.h"
#include "engine/sound/AudioSource.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/Tower.h"
#include "towerdefence/game/ui/RenderAPI.h"

namespace TD {
namespace {

// A cooldown begins when its skill has run out. The automatic merging counts its own time.
void CountSkillsDown() {
    const auto countDown = [](int32_t& left) {
        if (left > 0) left = std::max(0, left - FrameMs());
    };
    for (auto& [type, skill] : SaveManager::GetBattleData().m_BattleSkillDic) {
        if (type != EnumBattleSkillType::AutoTower) countDown(skill.SkillLeftTime);
        if (skill.SkillLeftTime < 1) countDown(skill.SkillCDLeftTime);
    }
}

}  // namespace

void IBattle::Tell(const char* sceneEvent, const char* data) {
    RenderAPI::GRenderEvent().OnCallFunction.Invoke(sceneEvent, data);
}

void IBattle::CreateParts(const std::string& waves) {
    DamageCal::Get().m_IsBattleFinish = false;
    m_TowerMover->Init();
    m_MonsterSpawMananger.Init(waves);
    Monster::Init();
    Tower::Init();
    m_WorldSkill.Init();
    m_AutoTower->Init();
}

void IBattle::OnLoadMap() {
    m_PlacementManager.OnLoadMap(Map());
    m_TowerMover->OnLoadMap(Map());
    LoadTowerScene();
    Tower::OnLoadMap();
    Monster::OnLoadMap(Map());
    // AudioManager has the listener that counts.
    for (const Ref<AudioListener>& ears : Map()->GetAllBelow<AudioListener>()) ears->SetEnabled(false);
}

void IBattle::SetVisiable(bool show) {
    if (Map()) Map()->SetActive(show);
}

void IBattle::BattleStart() {
    m_BattleStart = !isReleased;
    StartProgress::Reach("tower");
}

void IBattle::UpdateRender() {
    m_TowerMover->Update();
    Tower::StaticUpdateRender();
    if (!m_BattleStart) return;
    m_MonsterSpawMananger.Update();
    Monster::StaticUpdate();
    m_BulletManager.Update();
}

void IBattle::UpdateAny() {
    m_TowerMover->WatchFocus();
    m_TowerMover->WatchScreen();
    m_BattleCounter->Update();
    if (isReleased) return;
    Tower::StaticUpdateRenderAny();
    m_AutoTower->Update();
    CountSkillsDown();
}

void IBattle::ClearField() {
    Monster::Clear();
    m_BulletManager.Clear();
    m_MonsterSpawMananger.Destroy();
    m_WorldSkill.Destroy();
}

void IBattle::BattleResult(bool success, bool special) {
    if (!std::exchange(m_BattleStart, false)) return;
    const Ref<IBattle> held = this;
    ClearField();
    TellResult(success, special);
}

void IBattle::BattleAwardStart(const Vector3& place, Callback<> finishCall) {
    m_BattleAward = Make<BattleAward>();
    m_BattleAward->AwardStart(place, std::move(finishCall));
}

void IBattle::OnRelease() {
    isReleased = true;
    m_BattleStart = false;
    m_TowerMover->Destroy();
    ClearField();
    m_BulletManager.Destroy();
    Tower::ClearTowers();
    m_BattleCounter->Destroy();
    Monster::Init();  // forgets the map's ways
    Buff::Destroy();
    m_BattleAward = nullptr;
}

}  // namespace TD
