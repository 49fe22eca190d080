#pragma once
// A gun on a seat, and functions for all of them. In a normal battle, each change is saved. The model appears one frame
// later; until then it acts without one.

#include "towerdefence/game/assets/AudioManager.h"
#include "towerdefence/game/battle/BattleManager.h"

namespace TD {

class Monster;
class TowerRender;

enum class TowerState { Idle = 0, Move = 1, Fight = 2, AutoTower = 3 };  // Move: in the player's hand

// The values of t_type. The special tower has none of them.
namespace Family {
enum : int32_t { MachineGun = 0, Flame = 1, Frost = 2, Cannon = 3, Count = 4 };
}

class Tower : public Entity {
public:
    static constexpr int32_t SpecialTowerId = 5001;  // it doesn't shoot: it is dropped on another, which gains a level

    // A time in which a chip makes it shoot faster or harder.
    struct Boost {
        double end = -1;  // real time
        float value = 0;
        SceneObject effect;
        float Value() const;  // 0 once it has ended
    };
    enum BoostKind { Inspire, Rouse };

    // ---- all towers (Tower.cpp) ----
    static void Init();
    static void OnLoadMap();
    static Ptr<Tower> CreateTower(Save_TowerSceneInfo info);  // none without such a tower or a free seat of that id
    static Ptr<Tower> CreateRandom();                         // on the first free idle seat; the caller pays
    static void DestroyTower(Ptr<Tower> tower);               // and frees its seat
    static void RestartTowers();
    static void RefreshTowers();    // each becomes the active tower of its family; nobody calls it yet
    static void ClearTowers();      // the save keeps them
    static void JustClearTowers();  // the save forgets them, too; nobody calls it yet
    static const RefList<Tower>& GetTowers();
    static Ptr<Tower> GetTower(int32_t id);
    static int32_t GetFightJiQiangCount();  // machine guns on fight seats
    // Whether one family has that many towers with at least so many stars; towerType -1: any family. Nobody
    // asks for this or for the highest level yet.
    static bool IsTowerStar(int32_t towerCount, int32_t star, int32_t towerType);
    static int32_t GetBuildTowerMaxLevel() { return Global::Int(Global::BuildTowerMaxLevel); }

    static void StaticUpdateRender();     // while the battle plays
    static void StaticUpdateRenderAny();  // while it is paused, too
    static void ShowTowerLevel(bool show);
    static void ShowAttackRange(const Vector3& centre, float radius);
    static void HideAttackRange();
    static void ClearSounds();
    static void OnDoubleSpeed();  // only shows it at the towers that fight

    // Milliseconds of automatic merging.
    static int32_t GetAutoTowerTimeLeft();
    static void SubAutoTowerTimeLeft(int32_t ms);
    static void SetAutoTowerTimeLeft(int32_t ms);  // plus the bonus from effects; our tables have none

    // ---- figures (TowerCombat.cpp) ----
    static double GetTowerAtk(int32_t cfgId, int32_t star, Ptr<const Tower> tower);  // none: at level 1
    static float GetAttackInterval(int32_t cfgId, int32_t star);
    static float GetAttackRange(int32_t cfgId, int32_t star);
    static double GetFight(int32_t cfgId, int32_t star);  // its power, which windows show: nothing fights with it
    static int32_t GetCost();                             // of the next tower
    double GetAtk() const { return GetTowerAtk(GetActorBeanId(), GetStar(), this); }
    float GetRange() const { return GetAttackRange(GetActorBeanId(), GetStar()); }
    Flight GetFlight() const { return static_cast<Flight>(mTowerBean.t_bullet_type); }
    double GetHPHurt(double hp, double maxHp) const;  // extra share against weak or unhurt ones
    // Critical hits: how many of ten thousand, and by which share they are stronger. To each comes a bonus, but nothing
    // gives any yet.
    float GetBaoJiJiLvBase() const { return static_cast<float>(mTowerBean.t_bj_gailv); }
    float GetBaoJiHpAddBase() const { return Share(mTowerBean.t_bj_atk); }
    float GetBaoJiLv(bool isBoss) const { return 0; }
    float GetBaoJiHp() const { return 0; }

    // ---- one tower ----
    Tower(int32_t id, const t_towerBean& bean);

    int32_t GetId() const { return mId; }  // NoId once it is destroyed
    const t_towerBean& GetTowerBean() const { return mTowerBean; }
    int32_t GetActorBeanId() const { return mTowerBean.t_id; }  // its kind
    int32_t GetFamily() const { return mTowerBean.t_type; }
    TowerState GetState() const { return mState; }
    Ptr<PlacementArea> GetArea() const { return mArea; }
    int32_t GetLevel() const { return mLevel; }
    int32_t GetStar() const;
    bool IsSpecialTower() const { return GetActorBeanId() == SpecialTowerId; }
    static bool IsSpecialAddLevel(int32_t level);  // the special tower may raise one of this level

    void SetLevel(int32_t level);
    void SetEliteStar(int32_t star) { mEliteStar = star; }
    void Absorb(Ptr<Tower> other);                       // destroys the other one, and gains a level
    void SetArea(Ptr<PlacementArea> seat, bool glides);  // glides: there; else it stands there at once
    void SetHandMove();
    void SetRenderPosition(const Vector3& position, float seconds = 0.1f);     // glides
    void SetAutoTower(Ptr<Tower> partner, float seconds, Callback<> arrived);  // glides to it; both wait for the merge
    void AutoTowerFinish() { mState = TowerState::Idle; }
    void StartBoost(BoostKind kind, float value, double seconds, int32_t effectDelayMs);

    void PlayAnimation(const std::string& ani) override;
    Ptr<Node> GetShowObj() const override { return mModel.Get(); }
    Vector3 GetPosition() const override { return mPosition; }
    void SetPosition(const Vector3& position) override;
    void SetVisiable(bool visiable) override;

private:
    static Ptr<Tower> Place(int32_t id, const t_towerBean& bean, Ptr<PlacementArea> seat, int32_t level);
    void OnModelLoaded();
    void KeepInSave() const;
    void FaceAsSeat();
    void GlideOn();
    void Destroy(bool removeLocalData);

    void Fight();
    Ptr<Monster> FindTarget();
    bool IsOverHead(const Vector3& hitPoint) const;
    Vector3 GetHeadPosition() const;
    void TurnHead(const Vector3& forward);
    void Aim(const Vector3& hitPoint);
    void Rest();
    void Attack(Ptr<Monster> defender);
    void Emit(Ptr<Monster> defender, const Vector3& targetPos);
    void Flash(size_t muzzle);
    void StopAttackSound();
    Ref<Node> AttachEffect(const char* effect);

    int32_t mId;
    const t_towerBean& mTowerBean;
    const std::vector<BuffData> mBuffs;  // what its hits do to a monster
    int32_t mLevel = 1, mEliteStar = 1;
    TowerState mState = TowerState::Idle;
    Ref<PlacementArea> mArea;
    Vector3 mPosition, mForward;
    Boost mBoosts[2];

    SceneObject mModel;
    Ref<TowerRender> mRender;
    RefList<Animator> mAnimators;
    std::vector<RefList<Node>> mFlashes;  // of each muzzle
    std::string mAnimation = "stand";
    bool mIsShown = true;

    struct Glide {
        Vector3 from, to;
        float seconds, passedSeconds = 0;
        Callback<> arrived;
    };
    std::optional<Glide> mGlide;

    Ref<Monster> mTarget;
    float mLastAttackTime = 0;  // battle time
    float mIdleSeconds = 0;     // without a target
    float mTurnedSeconds = -1;  // since its head began to turn back; -1: it hasn't
    Vector3 mTurnBackFrom;
    Ref<AudioManager::AudioObject> mLoopingSound;
};

}  // namespace TD
