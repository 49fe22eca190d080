/*
 * Flies the towers' shots, deals their damage and shows their hits, taking bullets and effects
 * from pools. Emit launches a spare bullet of the wanted configuration, or a new one. Update moves
 * each by its tower's kind of flight; one that arrives hurts its defender or all monsters in a
 * radius, and then goes back to its pool. One that runs out of time goes back without damage or
 * effect. Clear returns everything to the pools, and Destroy empties them as well.
 */
#include "towerdefence/game/towers/BulletManager.h"

#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD {

// One shot in flight, used again for later ones. While it is spare, its tower is null, which is
// also what hides its picture.
class Bullet : public Counted {
public:
    explicit Bullet(const t_bullet& cfg) : m_BulletCfg(cfg) {}
    // The picture may be there only after Emit, so Show runs again once it has loaded and puts it
    // where the bullet is by then.
    void OnMade() override { mRender.Load(m_BulletCfg.t_effect_abname, {this, &Bullet::Show}); }

    void Emit(const Shot& fired);
    bool Update();  // false when it is over
    void Hide();

    // Only a reference, so the configuration has to outlive the pooled bullets.
    const t_bullet& m_BulletCfg;
    // Set only by a hit; the manager shows the effect there.
    std::optional<Vector3> m_HitPoint;

private:
    static constexpr float hitDistance = 0.1f;
    static constexpr float turnShare = 0.8f;   // of a turn along its arc that it makes in a frame
    static constexpr float turningHeight = 5;  // where one that drops turns
    static constexpr float fallFactor = 3;     // how much faster it falls than its speed

    // Each moves it by a frame, and is true when it is there.
    bool Fly(float elapsed, const Vector3& target);
    bool FlyStraight(float step, const Vector3& target);
    bool FlyArc(float elapsed, const Vector3& target);
    bool RiseAndDrop(float step, float elapsed, const Vector3& target);

    Vector3 GetTarget() const;
    void HurtMonsters(const Vector3& hitPoint);
    void HurtMonster(const Ref<Monster>& monster);
    void Show();

    SceneObject mRender;
    Shot mShot{};
    // These references keep the tower and the monster readable until Hide, even if either leaves
    // the game during the flight.
    Ref<Tower> mTower;
    Ref<Monster> mDefender;
    Vector3 mPosition;
    double mFiredAt = 0;  // real time, which goes on in a pause: few shots outlast one
    float mFlightTime = 0;
    bool mIsRising = true;
};

void Bullet::Emit(const Shot& fired) {
    mShot = fired;
    mTower = mShot.tower;
    mDefender = mShot.defender;
    mPosition = mShot.start;
    mFiredAt = Clock::RealTime();
    // Only FlyArc uses this. It is the straight distance at launch over the speed, and a speed
    // below 1 counts as 1, which avoids a division by zero.
    mFlightTime = Distance(mPosition, mDefender->GetHitPoint()) / Units(std::max(m_BulletCfg.t_move_speed, 1));
    mIsRising = true;
    // May still be set from the bullet's previous flight.
    m_HitPoint.reset();
    Show();
}

void Bullet::Hide() {
    mTower = nullptr;
    mDefender = nullptr;
    Show();
}

void Bullet::Show() {
    if (!mRender) return;
    mRender->SetPosition(mPosition);
    // Zero is no direction, so the picture then keeps the one it has.
    if (mShot.forward != Vector3::Zero) mRender->SetForward(mShot.forward);
    mRender->SetActive(mTower != nullptr);
}

bool Bullet::Update() {
    const auto elapsed = static_cast<float>(Clock::RealTime() - mFiredAt);
    if (elapsed >= Seconds(m_BulletCfg.t_max_time)) return false;
    const Vector3 target = GetTarget();
    if (!Fly(elapsed, target)) {
        Show();
        return true;
    }
    HurtMonsters(target);
    m_HitPoint = target;
    return false;
}

// Straight and Arc follow the monster as it moves, while Drop keeps to the place that was fixed
// when it was fired.
Vector3 Bullet::GetTarget() const {
    switch (mTower->GetFlight()) {
        case Flight::Straight:
        case Flight::Arc: return mDefender->GetHitPoint();
        case Flight::Drop: return mShot.landing;
        default: return mShot.start;  // a wave around the tower; a single target is hit anywhere
    }
}

bool Bullet::Fly(float elapsed, const Vector3& target) {
    const float step = static_cast<float>(Clock::FrameTime()) * Units(m_BulletCfg.t_move_speed);
    switch (mTower->GetFlight()) {
        case Flight::Straight: return FlyStraight(step, target);
        case Flight::Arc: return FlyArc(elapsed, target);
        case Flight::Drop: return RiseAndDrop(step, elapsed, target);
        // Other kinds don't fly: they hit in their first Update.
        default: return true;
    }
}

// A bullet that would pass its target in a long frame has reached it.
bool Bullet::FlyStraight(float step, const Vector3& target) {
    // Measured before the move. From 1.0 away, a step of 0.95 leaves 0.05, which is within
    // hitDistance; a step of 1.5 leaves -0.5 and counts as well.
    const float distance = Distance(target, mPosition);
    mShot.forward = (target - mPosition).Normalized();
    mPosition += mShot.forward * step;
    return distance - step <= hitDistance;
}

bool Bullet::FlyArc(float elapsed, const Vector3& target) {
    // Comes first, so that t stays below 1 and a flight time of 0 is never divided by.
    if (elapsed >= mFlightTime) return true;
    const float t = elapsed / mFlightTime;
    // The control point of a quadratic curve, half the distance above the middle. The curve rises
    // half as high: over 8 units of level ground the point is 4 up and the curve's top 2. As the
    // target is the current one, the curve bends after a moving monster.
    const Vector3 top = (mShot.start + target) / 2 + Vector3::Up * (Distance(mShot.start, target) / 2);
    const Vector3 next = Lerp(Lerp(mShot.start, top, t), Lerp(top, target, t), t);
    mShot.forward = Lerp(mShot.forward.Normalized(), (next - mPosition).Normalized(), turnShare);
    mPosition = next;
    return Distance(mPosition, target) <= hitDistance;
}

bool Bullet::RiseAndDrop(float step, float elapsed, const Vector3& target) {
    // The rise speeds up with the square of the time: after 1 second it makes half a step in a
    // frame, after 2 seconds two steps.
    mPosition.y += mIsRising ? step * elapsed * elapsed / 2 : -fallFactor * step;
    if (mIsRising && mPosition.y >= turningHeight) {
        // The only sideways move: at its turning point it jumps to above the landing place, then
        // falls straight down.
        mPosition = {target.x, turningHeight, target.z};
        mIsRising = false;
    }
    mShot.forward = mIsRising ? Vector3::Up : -Vector3::Up;
    return !mIsRising && mPosition.y <= target.y + hitDistance;
}

void Bullet::HurtMonsters(const Vector3& hitPoint) {
    // The area comes from the configuration, or from a piece effect of the tower's family. For a
    // tower with NoId that effect isn't looked up.
    const bool hitsArea = m_BulletCfg.t_aoe == 1 ||
                          (mTower->GetId() != NoId &&
                           PiecesBuffManager::GetTowerPiecesBuff(mTower->GetFamily(), PiecesEffType::fw单目标改范围));
    if (!hitsArea) return HurtMonster(mDefender);

    const float radius = Units(m_BulletCfg.t_aoe_range);
    const RefList<Monster>& monsters = Monster::GetMonsters();
    // The test comes before the decrement, so the unsigned index stops at 0 and an empty list is
    // skipped. The Ref made for the call keeps a monster alive while its death takes it off the
    // list.
    for (size_t i = monsters.size(); i-- > 0;)  // from the end, as the dead leave the list
        if ((monsters[i]->GetHitPoint() - hitPoint).SquaredLength() < radius * radius) HurtMonster(Ref(monsters[i]));
}

void Bullet::HurtMonster(const Ref<Monster>& monster) {
    const t_towerBean& bean = mTower->GetTowerBean();
    // Goes by the health before this hit. A share of 0.2 makes 120 of an attack of 100.
    double damage = mShot.attack * (1 + mTower->GetHPHurt(monster->GetHp(), monster->GetMaxHp()));
    const float criticalRate = mTower->GetBaoJiLv(monster->GetType() == MonsterType::Boss) + mTower->GetBaoJiJiLvBase();
    // The rate is in ten-thousandths: 2500 makes about a quarter of the hits critical, and 0 makes
    // none.
    const bool isCritical = criticalRate > static_cast<float>(Random::Range(0, 10000));
    if (isCritical) {
        // The shares are added up before they multiply: 0.5, 0.2 and 0.1 turn 100 into 180.
        const float criticalBonus = mTower->GetBaoJiHp() + mTower->GetBaoJiHpAddBase() +
                                    (mTower->GetStar() >= 20 ? Share(bean.t_unlock_attr20) : 0);
        damage *= 1 + criticalBonus;
        if (DamageCal::Get().m_PrintHurtNumber) Log::Info("A critical hit: {0}", criticalBonus);
    }
    if (monster->IsFlying()) damage = std::nearbyint(damage);

    DamageCal::Cal(damage, monster, bean.t_type, isCritical);
    // Only a monster that has survived the damage gets the buffs.
    if (monster->GetHp() > 0)
        for (const BuffData& buff : *mShot.buffs) monster->AddBuff(buff, mTower);
}

// ---- all of them ----

BulletManager::BulletManager() = default;

void BulletManager::Emit(const t_bullet& cfg, const Shot& shot) {
    RefList<Bullet>& spare = mSpareBullets[cfg.t_id];
    if (spare.empty()) spare.push_back(Make<Bullet>(cfg));
    // Moved out first, so that pop_back removes only the emptied entry.
    mFlyingBullets.push_back(std::move(spare.back()));
    spare.pop_back();
    mFlyingBullets.back()->Emit(shot);
}

void BulletManager::PutAway(const Ref<Bullet>& bullet) {
    // Hiding lets go of the tower and the monster, so a spare bullet keeps neither alive.
    bullet->Hide();
    mSpareBullets[bullet->m_BulletCfg.t_id].push_back(bullet);
}

void BulletManager::ShowBoom(const std::string& abName, const Vector3& place) {
    RefList<Boom>& spare = mSpareBooms[abName];
    if (spare.empty()) spare.push_back(Make<Boom>(abName));
    mShownBooms.push_back(std::move(spare.back()));
    spare.pop_back();
    mShownBooms.back()->Show(place);
}

void BulletManager::Update() {
    // Goes backwards, so that erasing an entry shifts only bullets that have had their turn.
    for (size_t i = mFlyingBullets.size(); i-- > 0;) {
        const Ref<Bullet> bullet = mFlyingBullets[i];
        if (bullet->Update()) continue;
        if (bullet->m_HitPoint && !bullet->m_BulletCfg.t_hit_eff.empty())
            ShowBoom(bullet->m_BulletCfg.t_hit_eff, *bullet->m_HitPoint);
        PutAway(bullet);
        mFlyingBullets.erase(mFlyingBullets.begin() + i);
    }
    // The predicate runs once for each element, so a finished effect gets into its pool only once.
    std::erase_if(mShownBooms, [this](const Ref<Boom>& boom) {
        if (boom->CanHide()) mSpareBooms[boom->m_AbName].push_back(boom);
        return boom->CanHide();
    });
}

void BulletManager::Clear() {
    // The list is emptied before the loop runs over its old content. Bullets cut short here deal
    // no damage and show no effect.
    for (const Ref<Bullet>& bullet : std::exchange(mFlyingBullets, {})) PutAway(bullet);
    for (const Ref<Boom>& boom : std::exchange(mShownBooms, {})) {
        boom->Hide();
        mSpareBooms[boom->m_AbName].push_back(boom);
    }
}

void BulletManager::Destroy() {
    // First brings what is in use back into the pools, so that clearing them releases it too.
    Clear();
    mSpareBullets.clear();
    mSpareBooms.clear();
}

}  // namespace TD
