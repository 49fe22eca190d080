#include "towerdefence/game/towers/BulletManager.h"

#include "engine/core/Random.h"
#include "engine/time/Clock.h"
#include "towerdefence/game/monsters/DamageCal.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/game/towers/Tower.h"

namespace TD {

class Bullet : public Counted {
public:
    explicit Bullet(const t_bullet& cfg) : m_BulletCfg(cfg) {}
    void OnMade() override { m_Render.Load(m_BulletCfg.t_effect_abname, {this, &Bullet::Show}); }

    void Emit(const Shot& fired);
    bool Update();  // false when it is over
    void CacheRes();

    const t_bullet& m_BulletCfg;
    std::optional<Vector3> m_HitPoint;

private:
    static constexpr float reach = 0.1f, socketUpHeight = 5;

    bool Fly(float elapsed, Vector3& target);  // true when it is there. Some flights choose another target
    void HurtMonsters(const Vector3& hitPoint);
    void HurtMonster(const Ref<Monster>& monster);
    void Show();

    SceneObject m_Render;
    Shot shot{};
    Ref<Tower> m_Tower;
    Ref<Monster> m_Defender;
    Vector3 position;
    double m_StartEmitTime = 0;  // real time, which goes on in a pause: few shots outlast one
    float m_FlyTime = 0;
    bool m_SocketUp = true;
};

void Bullet::Emit(const Shot& fired) {
    shot = fired;
    m_Tower = shot.tower;
    m_Defender = shot.defender;
    position = shot.start;
    m_StartEmitTime = Clock::RealTime();
    m_FlyTime = Distance(position, m_Defender->GetHitPoint()) / Units(std::max(m_BulletCfg.t_move_speed, 1));
    m_SocketUp = true;
    m_HitPoint.reset();
    Show();
}

void Bullet::CacheRes() {
    m_Tower = nullptr;
    m_Defender = nullptr;
    Show();
}

void Bullet::Show() {
    if (!m_Render) return;
    m_Render->SetPosition(position);
    if (shot.forward != Vector3::Zero) m_Render->SetForward(shot.forward);
    m_Render->SetActive(m_Tower != nullptr);
}

bool Bullet::Update() {
    const auto elapsed = static_cast<float>(Clock::RealTime() - m_StartEmitTime);
    if (elapsed >= Seconds(m_BulletCfg.t_max_time)) return false;
    Vector3 target = m_Defender->GetHitPoint();
    if (!Fly(elapsed, target)) {
        Show();
        return true;
    }
    HurtMonsters(target);
    m_HitPoint = target;
    return false;
}

// A bullet that would pass its target in a long frame has reached it.
bool Bullet::Fly(float elapsed, Vector3& target) {
    const float step = static_cast<float>(Clock::FrameTime()) * Units(m_BulletCfg.t_move_speed);
    switch (static_cast<Flight>(m_Tower->GetTowerBean().t_bullet_type)) {
        case Flight::Straight: {
            const float distance = Distance(target, position);
            shot.forward = (target - position).Normalized();
            position += shot.forward * step;
            return distance - step <= reach;
        }
        case Flight::Arc: {
            if (elapsed >= m_FlyTime) return true;
            const float t = elapsed / m_FlyTime;
            const Vector3 top = (shot.start + target) / 2 + Vector3::Up * (Distance(shot.start, target) / 2);
            const Vector3 next = Lerp(Lerp(shot.start, top, t), Lerp(top, target, t), t);
            shot.forward = Lerp(shot.forward.Normalized(), (next - position).Normalized(), 0.8f);
            position = next;
            return Distance(position, target) <= reach;
        }
        case Flight::Drop:
            target = shot.landing;
            position.y += m_SocketUp ? step * elapsed * elapsed / 2 : -3 * step;
            if (m_SocketUp && position.y >= socketUpHeight) {
                position = {target.x, socketUpHeight, target.z};
                m_SocketUp = false;
            }
            shot.forward = m_SocketUp ? Vector3::Up : -Vector3::Up;
            return !m_SocketUp && position.y <= target.y + reach;
        default: target = shot.start; return true;  // a wave around the tower; a single target is hit anywhere
    }
}

void Bullet::HurtMonsters(const Vector3& hitPoint) {
    const bool hitsArea = m_BulletCfg.t_aoe == 1 ||
                          (m_Tower->GetId() != NoId &&
                           PiecesBuffManager::GetTowerPiecesBuff(m_Tower->GetFamily(), PiecesEffType::fw单目标改范围));
    if (!hitsArea) return HurtMonster(m_Defender);

    const float radius = Units(m_BulletCfg.t_aoe_range);
    const RefList<Monster>& monsters = Monster::GetMonsters();
    for (size_t i = monsters.size(); i-- > 0;)  // from the end, as the dead leave the list
        if ((monsters[i]->GetHitPoint() - hitPoint).SquaredLength() < radius * radius) HurtMonster(Ref(monsters[i]));
}

void Bullet::HurtMonster(const Ref<Monster>& monster) {
    const t_towerBean& bean = m_Tower->GetTowerBean();
    double damage = shot.fight * (1 + m_Tower->GetHPHurt(monster->GetHp(), monster->GetMaxHp()));
    const float rate = m_Tower->GetBaoJiLv(monster->GetType() == MonsterType::Boss) + m_Tower->GetBaoJiJiLvBase();
    const bool isCritical = rate > static_cast<float>(Random::Range(0, 10000));
    if (isCritical) {
        const float bonus = m_Tower->GetBaoJiHp() + m_Tower->GetBaoJiHpAddBase() +
                            (m_Tower->GetStar() >= 20 ? Share(bean.t_unlock_attr20) : 0);
        damage *= 1 + bonus;
        if (DamageCal::Get().m_PrintHurtNumber) Log::Info("A critical hit: {0}", bonus);
    }
    if (monster->IsFlying()) damage = std::nearbyint(damage);

    DamageCal::Cal(damage, monster, bean.t_type, isCritical);
    if (monster->GetHp() > 0)
        for (const BuffData& buff : *shot.buffs) monster->AddBuff(buff, m_Tower);
}

// ---- all of them ----

BulletManager::BulletManager() = default;

void BulletManager::Emit(const t_bullet& cfg, const Shot& shot) {
    RefList<Bullet>& spare = m_CacheBullets[cfg.t_id];
    if (spare.empty()) spare.push_back(Make<Bullet>(cfg));
    m_UpdateBullets.push_back(std::move(spare.back()));
    spare.pop_back();
    m_UpdateBullets.back()->Emit(shot);
}

void BulletManager::Cache(const Ref<Bullet>& bullet) {
    bullet->CacheRes();
    m_CacheBullets[bullet->m_BulletCfg.t_id].push_back(bullet);
}

void BulletManager::ShowBoom(const std::string& abName, const Vector3& place) {
    RefList<Boom>& spare = m_CacheBooms[abName];
    if (spare.empty()) spare.push_back(Make<Boom>(abName));
    m_UpdateBooms.push_back(std::move(spare.back()));
    spare.pop_back();
    m_UpdateBooms.back()->Show(place);
}

void BulletManager::Update() {
    for (size_t i = m_UpdateBullets.size(); i-- > 0;) {
        const Ref<Bullet> bullet = m_UpdateBullets[i];
        if (bullet->Update()) continue;
        if (bullet->m_HitPoint && !bullet->m_BulletCfg.t_hit_eff.empty())
            ShowBoom(bullet->m_BulletCfg.t_hit_eff, *bullet->m_HitPoint);
        Cache(bullet);
        m_UpdateBullets.erase(m_UpdateBullets.begin() + i);
    }
    std::erase_if(m_UpdateBooms, [this](const Ref<Boom>& boom) {
        if (boom->CanHide()) m_CacheBooms[boom->m_AbName].push_back(boom);
        return boom->CanHide();
    });
}

void BulletManager::Clear() {
    for (const Ref<Bullet>& bullet : std::exchange(m_UpdateBullets, {})) Cache(bullet);
    for (const Ref<Boom>& boom : std::exchange(m_UpdateBooms, {})) {
        boom->Hide();
        m_CacheBooms[boom->m_AbName].push_back(boom);
    }
}

void BulletManager::Destroy() {
    Clear();
    m_CacheBullets.clear();
    m_CacheBooms.clear();
}

}  // namespace TD
