#pragma once
// An enemy, and the list of living ones. It walks from the first frame on, but can't be hurt before it has its model.
// If one reaches the end, the battle is lost.

#include "towerdefence/game/battle/BattleManager.h"
#include "towerdefence/game/monsters/BezierDrawLine.h"

namespace TD {

class MonsterHud;

enum class MonsterType : int32_t { Normal = 1, Boss = 2 };

class Monster : public Entity {
public:
    static void Init();
    static void OnLoadMap(Ptr<Node> map);
    static Ptr<Monster> Create(const SpawData& wave);  // none, after an error in the log, without its row or its path
    static void StaticUpdate();
    static const RefList<Monster>& GetMonsters();  // the oldest first; copy it before a loop that can kill
    static void Remove(Ptr<Monster> monster);      // when it dies
    static void Clear();                           // all vanish

    Monster(int32_t id, const t_monsterBean& bean, const SpawData& wave, Ptr<BezierDrawLine> path);

    int32_t GetId() const { return mId; }
    const t_monsterBean& GetMonsterBean() const { return mMonsterBean; }
    MonsterType GetType() const { return MonsterType(mMonsterBean.t_monster_type); }
    bool IsFlying() const { return mMonsterBean.t_move_type == 2; }
    bool IsLoadedMonster() const { return static_cast<bool>(mRoot); }
    const Vector3& GetHitPoint() const { return mHitPoint; }  // what towers aim at
    float GetMoveSpeed() const;

    double GetHp() const { return mHp; }
    double GetMaxHp() const { return mMaxHp; }
    void SetHp(double hp);
    void ShowNumber(const std::string& hit, const Color& color);
    void AddBuff(const BuffData& data, Ptr<Tower> tower);  // a buff that it already has restarts with its old strength

    void PlayAnimation(const std::string& ani) override;
    Ptr<Node> GetShowObj() const override { return mRoot.Get(); }
    Vector3 GetPosition() const override { return mPosition; }
    void SetPosition(const Vector3& position) override;
    void SetVisiable(bool visiable) override;

    const int64_t m_Money, m_TuLiao, m_SuLiao;  // money and materials; nothing reads them, as a kill earns nothing

private:
    void OnModelLoaded();
    void Advance();
    void Walk(float step);
    bool HasReached(const Vector3& point, bool isLast);  // asked once a frame, as it keeps the distance
    void Face(const Vector3& direction);
    void UpdateBuffs();
    Ptr<Buff> FindBuff(BuffType type) const;
    bool IsFrozen() const;
    void Destroy(int32_t dyingMs);
    void DeleteRes();

    Vector3 mHitPoint, mPosition;
    const int32_t mId;
    const t_monsterBean& mMonsterBean;
    double mHp, mMaxHp;

    const Ref<BezierDrawLine> mWay;
    size_t mWaypointIndex = 0;
    float mLastDistance = std::numeric_limits<float>::max();  // to the waypoint, a frame earlier
    bool mHasArrived = false;
    Vector3 mForward = Vector3::Forward, mFacing = Vector3::Forward;

    RefList<Buff> mBuffs;
    std::optional<double> mFreezeStartTime;

    SceneObject mRoot;
    Vector3 mHitOffset;  // seen from the model
    RefList<Animator> mAnimators;
    Ref<MonsterHud> mHud;
    Ref<Boom> mBoom;
    std::string mAnimation = "move";
    bool mIsShown = true;
};

}  // namespace TD
