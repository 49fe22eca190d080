#pragma once
// What both kinds of battle consist of. A battle is made, gets its map, is started by the banner and ends with a result;
// a normal one then begins again.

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
    bool IsStarted() const { return m_BattleStart; }
    void BattleStart();
    // Only the first call in a run counts. A special result of a normal battle opens no window.
    void BattleResult(bool success, bool special = false);
    virtual void BattleRestart(bool success) {}
    virtual void FightBossAgain(bool click) {}  // click: closes the windows of the last result and of the start, too
    void BattleAwardStart(const Vector3& place, Callback<> finishCall);
    void SetVisiable(bool show);

    // ---- its parts ----
    Ptr<CounterManager> GetCounterManager() { return m_BattleCounter; }
    Ptr<TowerMover> GetTowerMover() { return m_TowerMover; }
    Ptr<PlacementManager> GetPlacementManager() { return &m_PlacementManager; }
    Ptr<MonsterSpawManager> GetMonsterSpawManager() { return &m_MonsterSpawMananger; }
    Ptr<BulletManager> GetBulletManager() { return &m_BulletManager; }
    Ptr<WorldSkill> GetWorldSkill() { return &m_WorldSkill; }
    Ptr<BattleAward> GetBattleAward() { return m_BattleAward; }  // none before a box has fallen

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

    bool m_BattleStart = false;
    bool isReleased = false;  // the release itself still makes the calls that its counters owe
    const Ref<CounterManager> m_BattleCounter = Make<CounterManager>();
    const Ref<TowerMover> m_TowerMover = Make<TowerMover>();
    const Ref<AutoTower> m_AutoTower = Make<AutoTower>();
    PlacementManager m_PlacementManager;
    MonsterSpawManager m_MonsterSpawMananger;
    BulletManager m_BulletManager;
    WorldSkill m_WorldSkill;
    Ref<BattleAward> m_BattleAward;
};

}  // namespace TD
