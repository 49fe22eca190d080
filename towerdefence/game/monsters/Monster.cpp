#include "towerdefence/game/monsters/Monster.h"

#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/MonsterHud.h"

namespace TD {
namespace {

constexpr int32_t smallDyingMs = 2000, bossDyingMs = 600;

struct AllMonsters {
    RefList<Monster> list;
    RefList<Monster> walked;  // the copy of StaticUpdate, kept for its memory
    RefList<BezierDrawLine> ways;
    int32_t nextId = 0;
};
Slot<AllMonsters> allMonsters;

}  // namespace

// ---- all of them ----

void Monster::Init() {
    Clear();
    allMonsters->ways.clear();
    allMonsters->nextId = 0;
}

void Monster::OnLoadMap(Ptr<Node> map) { allMonsters->ways = map->GetAllBelow<BezierDrawLine>(/*inactiveToo=*/true); }

const RefList<Monster>& Monster::GetMonsters() { return allMonsters->list; }

Ptr<Monster> Monster::Create(const SpawData& wave) {
    Ptr<const t_monsterBean> bean = t_monsterBean::GetConfig(wave.m_MonsterCfgId);
    const auto way =
        std::ranges::find_if(allMonsters->ways, [&](const auto& each) { return each->m_ID == wave.m_PathId; });
    // !(> 0) refuses "nan", too.
    if (!bean || !(wave.m_HP > 0) || way == allMonsters->ways.end() || (*way)->GetPoints().empty()) {
        Log::Error("monster {0} can't walk way {1} with {2} hit points", wave.m_MonsterCfgId, wave.m_PathId, wave.m_HP);
        return nullptr;
    }
    const Ref<Monster> monster =
        allMonsters->list.emplace_back(Make<Monster>(allMonsters->nextId++, *bean, wave, *way));
    monster->m_Root.Load(bean->t_res, {monster, &Monster::OnModelLoaded});
    monster->SetPosition((*way)->GetPoints()[0].m_Pos);
    return monster;
}

// Uses a copy, as dying monsters leave the list. Dead ones in the copy must not walk on: at the end of the path,
// they would lose the battle, too.
void Monster::StaticUpdate() {
    for (const Ref<Monster>& monster : allMonsters->walked = GetMonsters())
        if (monster->m_Hp > 0) monster->UpdateRender();
    allMonsters->walked.clear();
}

void Monster::Remove(Ptr<Monster> monster) {
    const Ref<Monster> held = monster;
    if (!std::erase(allMonsters->list, held)) return;
    if (!held->m_MonsterBean.t_dead_eff.empty()) {
        held->mBoom = Make<Boom>(held->m_MonsterBean.t_dead_eff);
        held->mBoom->Show(held->m_Position);
    }
    held->Destroy(held->GetType() == MonsterType::Normal ? smallDyingMs : bossDyingMs);
}

void Monster::Clear() {
    for (const Ref<Monster>& monster : std::exchange(allMonsters->list, {})) monster->Destroy(0);
}

// ---- coming and going ----

Monster::Monster(int32_t id, const t_monsterBean& bean, const SpawData& wave, Ptr<BezierDrawLine> way)
    : m_Money(wave.m_Money),
      m_TuLiao(wave.m_TuLiao),
      m_SuLiao(wave.m_SuLiao),
      m_Id(id),
      m_MonsterBean(bean),
      m_Hp(wave.m_HP),
      m_MaxHp(wave.m_HP),
      way(way) {}

void Monster::OnModelLoaded() {
    m_Root->SetLayerDeep(ModelLayer);
    m_Root->SetLocalScale(Vector3::One * Units(m_MonsterBean.t_scale));
    m_Animators = m_Root->GetAllBelow<Animator>();
    if (Ptr<Node> hit = m_Root->FindDeep("hit"))
        hitOffset = m_Root->Rotation().Inverse() * (hit->Position() - m_Root->Position());
    if (const Ref<Template> hud = ABLoader::LoadTemplate("ui/monster_hud_wnd.jpg")) {
        Ptr<Node> anchor = m_Root->FindDeep("name");
        m_Hud = hud->Clone(anchor ? anchor : m_Root.Get())->Get<MonsterHud>();
    }
    Face(m_Forward);
    SetPosition(m_Position);
    PlayAnimation(m_Animation);
    SetVisiable(m_Active);
}

// The battle may end halfway through the dying animation.
void Monster::Destroy(int32_t dyingMs) {
    m_Hp = 0;
    m_Buffs.clear();
    if (!m_Root || dyingMs < 1) return DeleteRes();

    PlayAnimation("die");
    for (const Ref<Animator>& animator : m_Animators) animator->Speed = 1;
    if (m_Hud) m_Hud->SetActive(false);
    Ptr<CounterManager> counters = BattleManager::GetBattle()->GetCounterManager();
    counters->AddCounter(dyingMs / 2, 1, [dead = Ref(this)] { DamageCal::OnBattleFinish(*dead); });
    counters->AddCounter(dyingMs, 1, [dead = Ref(this)] { dead->DeleteRes(); });
}

void Monster::DeleteRes() {
    m_Root.Release();
    mBoom = nullptr;
}

// ---- walking ----

void Monster::UpdateRender() {
    const float speed = GetMoveSpeed(), step = speed * static_cast<float>(Clock::FrameTime());
    Walk(step);
    if (m_MoveFinish) return BattleManager::GetBattle()->BattleResult(/*success=*/false);

    if (!Near(facing, m_Forward)) Face(Lerp(facing, m_Forward, step * 10));
    SetPosition(m_Position);
    for (const Ref<Animator>& animator : m_Animators) animator->Speed = speed > 0 ? 1 : 0;
    if (!m_Buffs.empty()) UpdateBuffs();
}

// A point is reached when it is near, or when it gets farther again.
void Monster::Walk(float step) {
    const std::vector<MoveNode>& points = way->GetPoints();
    const float distance = Distance(m_Position, points[m_WaypointIndex].m_Pos);
    if (distance > (m_WaypointIndex + 1 < points.size() ? 0.1f : 0.01f) && distance <= m_LastDist) {
        m_LastDist = distance;
    } else {
        m_LastDist = std::numeric_limits<float>::max();
        m_MoveFinish = ++m_WaypointIndex == points.size();
        if (m_MoveFinish) return;
        if (points[m_WaypointIndex].m_Start) {
            m_Position = points[m_WaypointIndex].m_Pos;
            if (m_WaypointIndex + 1 < points.size()) Face(points[m_WaypointIndex + 1].m_Pos - m_Position);
            return;
        }
    }
    const Vector3 ahead = points[m_WaypointIndex].m_Pos - m_Position;
    m_Forward = ahead.Normalized();
    m_Position += m_Forward * std::min(step, ahead.Length());
}

float Monster::GetMoveSpeed() const {
    if (IsFrozen()) return 0;
    Ptr<Buff> slow = FindBuff(BuffType::Slow);
    return Share(m_MonsterBean.t_move_speed) * (slow ? std::max(0.0f, 1 - slow->m_Value) : 1);
}

void Monster::Face(const Vector3& direction) {
    if (Near(direction, Vector3::Zero)) return;
    facing = direction.Normalized();
    if (m_Root) m_Root->SetForward(facing);
}

void Monster::SetPosition(const Vector3& position) {
    hitPoint = m_Position = position;
    if (!m_Root) return;
    m_Root->SetPosition(position);
    hitPoint += m_Root->Rotation() * hitOffset;
}

void Monster::PlayAnimation(const std::string& ani) {
    m_Animation = ani;
    for (const Ref<Animator>& animator : m_Animators) animator->Play(ani);
}

void Monster::SetVisiable(bool visiable) {
    m_Active = visiable;
    if (m_Root) m_Root->SetActive(visiable);
}

// ---- damage ----

void Monster::SetHp(double hp) {
    m_Hp = hp;
    if (m_Hud) m_Hud->m_Blood->Value = static_cast<float>(m_Hp / m_MaxHp);
}

void Monster::ShowNumber(const std::string& hit, const Color& color) {
    if (m_Hud) m_Hud->ShowNumber(hit, color);
}

// ---- buffs ----

Ptr<Buff> Monster::FindBuff(BuffType type) const {
    for (const Ref<Buff>& buff : m_Buffs)
        if (buff->m_Type == type) return buff;
    return nullptr;
}

bool Monster::IsFrozen() const {
    Ptr<Buff> freeze = m_FreezeStartTime ? FindBuff(BuffType::Freeze) : nullptr;
    return freeze && Clock::RealTime() - *m_FreezeStartTime <= freeze->m_KeepTime;
}

void Monster::AddBuff(const BuffData& data, Ptr<Tower> tower) {
    Ptr<Buff> buff = FindBuff(data.type);
    if (!buff) buff = m_Buffs.emplace_back(Make<Buff>(data, tower));
    buff->m_StartTime = BattleManager::GetBattleTime();
    if (data.type == BuffType::Freeze && !IsFrozen() && Random::Range(0.0f, 1.0f) < buff->m_Value)
        m_FreezeStartTime = Clock::RealTime();
}

void Monster::UpdateBuffs() {
    for (size_t i = 0; i < m_Buffs.size(); ++i) Ref(m_Buffs[i])->Update(*this);  // a death empties the list
    std::erase_if(m_Buffs, [](const Ref<Buff>& buff) { return buff->IsOver(); });
}

}  // namespace TD
