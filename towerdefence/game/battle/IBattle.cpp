/*
 * Carries the course that both kinds of battle share: the parts are set up, the map is laid out,
 * frames are played, a result clears the field, and the release ends it all. CreateParts has to
 * run before OnLoadMap. Waves, monsters and bullets are updated only between BattleStart and
 * BattleResult, while towers can be moved before that, too.
 */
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
        // With 20 ms left and a frame of 30, the skill stops at 0 and its cooldown loses the whole
        // 30 in the same frame.
        if (skill.SkillLeftTime < 1) countDown(skill.SkillCDLeftTime);
    }
}

}  // namespace

void IBattle::Tell(const char* sceneEvent, const char* data) {
    RenderAPI::GRenderEvent().OnCallFunction.Invoke(sceneEvent, data);
}

void IBattle::CreateParts(const std::string& waves) {
    // This mark is shared by all battles, so the last one's would otherwise still hold.
    DamageCal::Get().m_IsBattleFinish = false;
    mTowerMover->Init();
    mMonsterSpawner.Init(waves);
    Monster::Init();
    Tower::Init();
    mWorldSkill.Init();
    mAutoTower->Init();
}

void IBattle::OnLoadMap() {
    // The seats come first, since LoadTowerScene puts towers on them.
    mPlacementManager.OnLoadMap(Map());
    mTowerMover->OnLoadMap(Map());
    LoadTowerScene();
    Tower::OnLoadMap();
    Monster::OnLoadMap(Map());
    constexpr float belowWindows = 9;  // whatever the map says
    for (const Ref<Camera>& camera : Map()->GetAllBelow<Camera>(/*inactiveToo=*/true))
        camera->Depth = std::min(belowWindows, camera->Depth);
    // AudioManager has the listener that counts.
    for (const Ref<AudioListener>& ears : Map()->GetAllBelow<AudioListener>()) ears->SetEnabled(false);
}

void IBattle::SetVisiable(bool show) {
    if (Map()) Map()->SetActive(show);
}

void IBattle::BattleStart() {
    mIsStarted = !mIsReleased;
    StartProgress::Reach("tower");
}

void IBattle::UpdateRender() {
    mTowerMover->Update();
    Tower::StaticUpdateRender();
    if (!mIsStarted) return;
    mMonsterSpawner.Update();
    Monster::StaticUpdate();
    mBulletManager.Update();
}

void IBattle::UpdateAny() {
    mTowerMover->WatchFocus();
    mTowerMover->WatchScreen();
    mCounters->Update();
    // A counter's call may just have released the battle, and its towers are gone then.
    if (mIsReleased) return;
    Tower::StaticUpdateRenderAny();
    mAutoTower->Update();
    CountSkillsDown();
}

// Leaves the towers standing for a next run. The spawner and the world skill need their Init again
// before it.
void IBattle::ClearField() {
    Monster::Clear();
    mBulletManager.Clear();
    mMonsterSpawner.Destroy();
    mWorldSkill.Destroy();
}

void IBattle::BattleResult(bool success, bool special) {
    if (!std::exchange(mIsStarted, false)) return;
    // A listener may let go of this battle while it is still telling its result.
    const Ref<IBattle> held = this;
    ClearField();
    TellResult(success, special);
}

void IBattle::BattleAwardStart(const Vector3& place, Callback<> finishCall) {
    mBattleAward = Make<BattleAward>();
    mBattleAward->AwardStart(place, std::move(finishCall));
}

void IBattle::OnRelease() {
    // With both flags set first, nothing that the teardown calls can start a run or bring a result
    // any more.
    mIsReleased = true;
    mIsStarted = false;
    mTowerMover->Destroy();
    ClearField();
    mBulletManager.Destroy();
    Tower::ClearTowers();
    mCounters->Destroy();
    Monster::Init();  // forgets the map's paths
    Buff::Destroy();
    mBattleAward = nullptr;
}

}  // namespace TD
