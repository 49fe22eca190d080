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
    static Ptr<Monster> Create(const SpawData& wave);  // none, after an error in the log, without its row or its way
    static void StaticUpdate();
    static const RefList<Monster>& GetMonsters();  // the oldest first; copy it before a loop that can kill
    static void Remove(Ptr<Monster> monster);      // it dies
    static void Clear();                           // all vanish

    Monster(int32_t id, const t_monsterBean& bean, const SpawData& wave, Ptr<BezierDrawLine> way);

    int32_t GetId() const { return m_Id; }
    const t_monsterBean& GetMonsterBean() const { return m_MonsterBean; }
    MonsterType GetType() const { return MonsterType(m_MonsterBean.t_monster_type); }
    bool IsFlying() const { return m_MonsterBean.t_move_type == 2; }
    bool IsLoadedMonster() const { return static_cast<bool>(m_Root); }
    const Vector3& GetHitPoint() const { return hitPoint; }  // what towers aim at
    float GetMoveSpeed() const;

    double GetHp() const { return m_Hp; }
    double GetMaxHp() const { return m_MaxHp; }
    void SetHp(double hp);
    void ShowNumber(const std::string& hit, const Color& color);
    void AddBuff(const BuffData& data, Ptr<Tower> tower);  // a buff that it already has restarts with its old strength

    void PlayAnimation(const std::string& ani) override;
    Ptr<Node> GetShowObj() const override { return m_Root.Get(); }
    Vector3 GetPosition() const override { return m_Position; }
    void SetPosition(const Vector3& position) override;
    void SetVisiable(bool visiable) override;

    const int64_t m_Money, m_TuLiao, m_SuLiao;  // nothing reads them: a kill itself earns nothing

private:
    void OnModelLoaded();
    void UpdateRender();
    void Walk(float step);
    void Face(const Vector3& direction);
    void UpdateBuffs();
    Ptr<Buff> FindBuff(BuffType type) const;
    bool IsFrozen() const;
    void Destroy(int32_t dyingMs);
    void DeleteRes();

    Vector3 hitPoint, m_Position;
    const int32_t m_Id;
    const t_monsterBean& m_MonsterBean;
    double m_Hp, m_MaxHp;

    const Ref<BezierDrawLine> way;
    size_t m_WaypointIndex = 0;
    float m_LastDist = std::numeric_limits<float>::max();
    bool m_MoveFinish = false;
    Vector3 m_Forward = Vector3::Forward, facing = Vector3::Forward;

    RefList<Buff> m_Buffs;
    std::optional<double> m_FreezeStartTime;

    SceneObject m_Root;
    Vector3 hitOffset;  // seen from the model
    RefList<Animator> m_Animators;
    Ref<MonsterHud> m_Hud;
    Ref<Boom> mBoom;
    std::string m_Animation = "move";
    bool m_Active = true;
};

}  // namespace TD
