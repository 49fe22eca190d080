/*
 * Keeps the list of living monsters and moves them along their paths. Create makes one from a
 * wave, for which OnLoadMap must have supplied the paths. StaticUpdate then lets each living one
 * walk, turn, place its model and run its buffs. At zero hit points DamageCal calls Remove, which
 * takes it from the list and lets it fall while counters hold it. Place, facing, animation and
 * visibility are kept in fields, so that walking works before the model has loaded.
 */
#include "towerdefence/game/monsters/Monster.h"

#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/MonsterHud.h"

namespace TD {
namespace {

constexpr int32_t smallDyingMs = 2000, bossDyingMs = 600;
constexpr float turnPerUnit = 10;  // the share of a turn that it makes for each unit that it walks

struct AllMonsters {
    RefList<Monster> list;
    RefList<Monster> walked;  // the copy of StaticUpdate, kept for its memory
    RefList<BezierDrawLine> paths;
    int32_t nextId = 0;
};
Slot<AllMonsters> allMonsters;

}  // namespace

// ---- all of them ----

void Monster::Init() {
    Clear();
    allMonsters->paths.clear();
    allMonsters->nextId = 0;
}

void Monster::OnLoadMap(Ptr<Node> map) { allMonsters->paths = map->GetAllBelow<BezierDrawLine>(/*inactiveToo=*/true); }

const RefList<Monster>& Monster::GetMonsters() { return allMonsters->list; }

Ptr<Monster> Monster::Create(const SpawData& wave) {
    Ptr<const t_monsterBean> bean = t_monsterBean::GetConfig(wave.m_MonsterCfgId);
    const auto path =
        std::ranges::find_if(allMonsters->paths, [&](const auto& each) { return each->m_ID == wave.m_PathId; });
    // !(> 0) refuses "nan", too.
    if (!bean || !(wave.m_HP > 0) || path == allMonsters->paths.end() || (*path)->GetPoints().empty()) {
        Log::Error("monster {0} can't walk path {1} with {2} hit points", wave.m_MonsterCfgId, wave.m_PathId,
                   wave.m_HP);
        return nullptr;
    }
    const Ref<Monster> monster =
        allMonsters->list.emplace_back(Make<Monster>(allMonsters->nextId++, *bean, wave, *path));
    monster->mRoot.Load(bean->t_res, {monster, &Monster::OnModelLoaded});
    monster->SetPosition((*path)->GetPoints()[0].m_Pos);
    return monster;
}

// Uses a copy, as dying monsters leave the list. Dead ones in the copy must not walk on: at the end of the path,
// they would lose the battle, too.
void Monster::StaticUpdate() {
    allMonsters->walked = GetMonsters();
    for (const Ref<Monster>& monster : allMonsters->walked)
        if (monster->mHp > 0) monster->Advance();
    allMonsters->walked.clear();
}

void Monster::Remove(Ptr<Monster> monster) {
    // Keeps the monster alive once the list has let go of it.
    const Ref<Monster> dying = monster;
    // A second call for the same monster finds nothing in the list, so it can't begin to die
    // twice.
    if (!std::erase(allMonsters->list, dying)) return;
    if (!dying->mMonsterBean.t_dead_eff.empty()) {
        dying->mBoom = Make<Boom>(dying->mMonsterBean.t_dead_eff);
        dying->mBoom->Show(dying->mPosition);
    }
    dying->Destroy(dying->GetType() == MonsterType::Normal ? smallDyingMs : bossDyingMs);
}

void Monster::Clear() {
    // With 0 milliseconds there is no fall and no counter, so those cleared here don't lead to
    // DamageCal::OnBattleFinish.
    for (const Ref<Monster>& monster : std::exchange(allMonsters->list, {})) monster->Destroy(0);
}

// ---- coming and going ----

Monster::Monster(int32_t id, const t_monsterBean& bean, const SpawData& wave, Ptr<BezierDrawLine> path)
    : m_Money(wave.m_Money),
      m_TuLiao(wave.m_TuLiao),
      m_SuLiao(wave.m_SuLiao),
      mId(id),
      mMonsterBean(bean),
      mHp(wave.m_HP),
      mMaxHp(wave.m_HP),
      mWay(path) {}

// Gives the model the state that the fields gathered while it was loading. Face comes before
// SetPosition, which needs the model's rotation for the hit point.
void Monster::OnModelLoaded() {
    mRoot->SetLayerDeep(ModelLayer);
    mRoot->SetLocalScale(Vector3::One * Units(mMonsterBean.t_scale));
    mAnimators = mRoot->GetAllBelow<Animator>();
    // The offset is taken after scaling, so it includes the scale. Undoing the rotation lets
    // SetPosition apply whichever rotation the model has later.
    if (Ptr<Node> hit = mRoot->FindDeep("hit"))
        mHitOffset = mRoot->Rotation().Inverse() * (hit->Position() - mRoot->Position());
    if (const Ref<Template> hud = ABLoader::LoadTemplate("ui/monster_hud_wnd.jpg")) {
        Ptr<Node> anchor = mRoot->FindDeep("name");
        mHud = hud->Clone(anchor ? anchor : mRoot.Get())->Get<MonsterHud>();
    }
    Face(mForward);
    SetPosition(mPosition);
    PlayAnimation(mAnimation);
    SetVisiable(mIsShown);
}

// The battle may end halfway through the dying animation.
void Monster::Destroy(int32_t dyingMs) {
    // Marks it as dead for StaticUpdate, whose copy may still hold it, and for DamageCal::Cal,
    // which then ignores further hits.
    mHp = 0;
    mBuffs.clear();
    if (!mRoot || dyingMs < 1) return DeleteRes();

    PlayAnimation("die");
    // A frozen monster has its animators at speed 0, and its fall would stand still.
    for (const Ref<Animator>& animator : mAnimators) animator->Speed = 1;
    if (mHud) mHud->SetActive(false);
    Ptr<CounterManager> counters = BattleManager::GetBattle()->GetCounterManager();
    // The victory check comes after 1000 ms for a small one and 300 ms for a boss. Each lambda
    // holds a reference, as the list no longer does.
    counters->AddCounter(dyingMs / 2, /*count=*/1, [dead = Ref(this)] { DamageCal::OnBattleFinish(*dead); });
    counters->AddCounter(dyingMs, /*count=*/1, [dead = Ref(this)] { dead->DeleteRes(); });
}

void Monster::DeleteRes() {
    mRoot.Release();
    mBoom = nullptr;
}

// ---- walking ----

void Monster::Advance() {
    const float speed = GetMoveSpeed(), step = speed * static_cast<float>(Clock::FrameTime());
    Walk(step);
    // On arrival the index is one past the last point, so it must not walk again.
    if (mHasArrived) return BattleManager::GetBattle()->BattleResult(/*success=*/false);

    if (!Near(mFacing, mForward)) Face(Lerp(mFacing, mForward, step * turnPerUnit));
    SetPosition(mPosition);
    for (const Ref<Animator>& animator : mAnimators) animator->Speed = speed > 0 ? 1 : 0;
    // Comes last, as the damage of a buff can kill the monster.
    if (!mBuffs.empty()) UpdateBuffs();
}

// A point is reached when it is near, or when it gets farther again.
bool Monster::HasReached(const Vector3& point, bool isLast) {
    // At 0.5 and then 0.3 it walks on; at 0.3 and then 0.35 it has passed the point. An unchanged
    // distance counts as walking on, or a frozen monster would skip its waypoint. Once a point is
    // reached, the kept distance returns to the maximum, because the next point is usually farther
    // away.
    const float distance = Distance(mPosition, point), tolerance = isLast ? 0.01f : 0.1f;
    const bool walksOn = distance > tolerance && distance <= mLastDistance;
    mLastDistance = walksOn ? distance : std::numeric_limits<float>::max();
    return !walksOn;
}

void Monster::Walk(float step) {
    const std::vector<MoveNode>& points = mWay->GetPoints();
    // The first call finds the monster on point 0, where Create put it, and goes straight on to
    // point 1.
    if (HasReached(points[mWaypointIndex].m_Pos, /*isLast=*/mWaypointIndex + 1 == points.size())) {
        ++mWaypointIndex;
        mHasArrived = mWaypointIndex == points.size();
        if (mHasArrived) return;
        // Such a point begins a separate stretch: the monster jumps there instead of walking, and
        // turns at once towards the point after it. The next call finds it at distance 0 and goes
        // on.
        if (points[mWaypointIndex].m_Start) {
            mPosition = points[mWaypointIndex].m_Pos;
            if (mWaypointIndex + 1 < points.size()) Face(points[mWaypointIndex + 1].m_Pos - mPosition);
            return;
        }
    }
    const Vector3 ahead = points[mWaypointIndex].m_Pos - mPosition;
    mForward = ahead.Normalized();
    // Never steps past the point: with 0.03 left to the last one, a step of 0.04 moves it by 0.03.
    mPosition += mForward * std::min(step, ahead.Length());
}

float Monster::GetMoveSpeed() const {
    if (IsFrozen()) return 0;
    Ptr<Buff> slow = FindBuff(BuffType::Slow);
    // A slow of 0.3 leaves 0.7 of the speed. One above 1 stops the monster, where a negative speed
    // would send it backwards.
    return Share(mMonsterBean.t_move_speed) * (slow ? std::max(0.0f, 1 - slow->m_Value) : 1);
}

void Monster::Face(const Vector3& direction) {
    // A zero vector has no direction, so the old facing stays.
    if (Near(direction, Vector3::Zero)) return;
    mFacing = direction.Normalized();
    if (mRoot) mRoot->SetForward(mFacing);
}

void Monster::SetPosition(const Vector3& position) {
    // Until the model is there, towers aim at the place itself.
    mHitPoint = mPosition = position;
    if (!mRoot) return;
    mRoot->SetPosition(position);
    mHitPoint += mRoot->Rotation() * mHitOffset;
}

void Monster::PlayAnimation(const std::string& ani) {
    mAnimation = ani;
    for (const Ref<Animator>& animator : mAnimators) animator->Play(ani);
}

void Monster::SetVisiable(bool visiable) {
    mIsShown = visiable;
    if (mRoot) mRoot->SetActive(visiable);
}

// ---- damage ----

void Monster::SetHp(double hp) {
    mHp = hp;
    if (mHud) mHud->m_Blood->Value = static_cast<float>(mHp / mMaxHp);
}

void Monster::ShowNumber(const std::string& hit, const Color& color) {
    if (mHud) mHud->ShowNumber(hit, color);
}

// ---- buffs ----

Ptr<Buff> Monster::FindBuff(BuffType type) const {
    for (const Ref<Buff>& buff : mBuffs)
        if (buff->m_Type == type) return buff;
    return nullptr;
}

bool Monster::IsFrozen() const {
    // The freeze lasts for the buff's time, counted in real time from the hit that caused it, and
    // ends early if the buff itself is gone.
    Ptr<Buff> freeze = mFreezeStartTime ? FindBuff(BuffType::Freeze) : nullptr;
    return freeze && Clock::RealTime() - *mFreezeStartTime <= freeze->m_KeepTime;
}

void Monster::AddBuff(const BuffData& data, Ptr<Tower> tower) {
    Ptr<Buff> buff = FindBuff(data.type);
    if (!buff) buff = mBuffs.emplace_back(Make<Buff>(data, tower));
    buff->m_StartTime = BattleManager::GetBattleTime();
    // A hit on a frozen monster restarts the buff but doesn't prolong the freeze. Otherwise a
    // value of 0.3 freezes it on about three hits in ten.
    if (data.type == BuffType::Freeze && !IsFrozen() && Random::Range(0.0f, 1.0f) < buff->m_Value)
        mFreezeStartTime = Clock::RealTime();
}

void Monster::UpdateBuffs() {
    // The temporary reference keeps the buff alive through its own Update, and the size is read
    // anew each round.
    for (size_t i = 0; i < mBuffs.size(); ++i) Ref(mBuffs[i])->Update(*this);  // a death empties the list
    std::erase_if(mBuffs, [](const Ref<Buff>& buff) { return buff->IsOver(); });
}

}  // namespace TD
