#pragma once
// What both kinds of battle consist of. A battle is made, gets its map, is started by the banner and ends with a
// result; a normal one then begins again.

#include "towerdefence/game/battle/BattleAward.h"
#include "towerdefence/game/battle/WorldSkill.h"
#include "towerdefence/game/core/CounterManager.h"
#include "towerdefence/game/monsters/Buff.h"
#include "towerdefence/game/monsters/MonsterSpawManager.h"
#include "towerdefence/game/towers/AutoTower.h"
#include "towerdefence/game/towers/BulletManager.h"
#include "towerdefence/game/towers/Placement.h"
#include "towerdefence/game/towers/TowerMover.h"

namespace TD {

class IBattle : public Counted {
public:
    // ---- for the windows ----
    virtual int32_t GetCurStage() const = 0;
    virtual int32_t GetMaxStage() const = 0;
    virtual bool IsBattleReady() const { return true; }
    virtual bool IsGivenUp() const { return false; }  // its map can't be had: he is to go home
    bool IsStarted() const { return mIsStarted; }
    void BattleStart();
    // Only the first call in a run counts. A special result of a normal battle opens no window.
    void BattleResult(bool success, bool special = false);
    virtual void BattleRestart(bool success) {}  // the next run; the last one's result
    virtual void FightBossAgain(bool click) {}   // click: closes the windows of the last result and of the start, too
    void BattleAwardStart(const Vector3& place, Callback<> finishCall);
    void SetVisiable(bool show);

    // ---- its parts ----
    Ptr<CounterManager> GetCounterManager() { return mCounters; }
    Ptr<TowerMover> GetTowerMover() { return mTowerMover; }
    Ptr<PlacementManager> GetPlacementManager() { return &mPlacementManager; }
    Ptr<MonsterSpawManager> GetMonsterSpawManager() { return &mMonsterSpawner; }
    Ptr<BulletManager> GetBulletManager() { return &mBulletManager; }
    Ptr<WorldSkill> GetWorldSkill() { return &mWorldSkill; }
    Ptr<BattleAward> GetBattleAward() { return mBattleAward; }  // none before a box has fallen

    // ---- for its manager ----
    virtual void OnCreate() = 0;
    virtual void OnRelease();
    virtual void UpdateRender();  // while it plays
    void UpdateAny();             // while it is paused, too

protected:
    virtual Ptr<Node> Map() const = 0;
    virtual void LoadTowerScene() = 0;
    virtual void TellResult(bool success, bool special) = 0;

    void CreateParts(const std::string& waves);
    void OnLoadMap();
    void ClearField();
    static void Tell(const char* sceneEvent, const char* data = "");

    bool mIsStarted = false;
    // Its counters make their last calls while it is released: those must start nothing any more.
    bool mIsReleased = false;
    const Ref<CounterManager> mCounters = Make<CounterManager>();
    const Ref<TowerMover> mTowerMover = Make<TowerMover>();
    const Ref<AutoTower> mAutoTower = Make<AutoTower>();
    PlacementManager mPlacementManager;
    MonsterSpawManager mMonsterSpawner;
    BulletManager mBulletManager;
    WorldSkill mWorldSkill;
    Ref<BattleAward> mBattleAward;
};

}  // namespace TD
