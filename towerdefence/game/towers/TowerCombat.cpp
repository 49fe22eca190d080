// A tower's figures, and how it fights.
#include "towerdefence/game/towers/Tower.h"

#include "engine/core/Random.h"
#include "towerdefence/game/core/SaveManager.h"
#include "towerdefence/game/monsters/Monster.h"
#include "towerdefence/game/towers/PiecesBuff.h"
#include "towerdefence/game/towers/TowerRender.h"

namespace TD {
namespace {

constexpr int32_t loopingSoundTower = 1001;  // its sound is a loop, played while it fires
constexpr float steepestAim = 30;            // degrees
// Counted from the loss of a target: the sound ends after 0.5 seconds, the turn back begins after
// 2, the head is level about 1 second later and faces as its seat after 2 more, so at about 5
// seconds.
constexpr float silentAfter = 0.5f, restsAfter = 2, levelsWithin = 1, turnsWithin = 2;  // seconds

// Chips belong to a family, so towers of one family share the bonus. It is a share to be added to
// 1; without such a chip it is 0, which changes nothing.
float ChipBonus(const t_towerBean& tower, PiecesEffType effect) {
    Ptr<PiecesBuff> chip = PiecesBuffManager::GetTowerPiecesBuff(tower.t_type, effect);
    return chip ? chip->Add() : 0;
}

// Growth compounds and begins at the second step: 500 at step 3 gives 1.05 * 1.05 = 1.1025, while
// step 1 gives exactly 1.
double GrowthFactor(int32_t tenThousandths, int32_t step) { return std::pow(1 + tenThousandths / 10000.0, step - 1.0); }

// The two thresholds add up instead of replacing each other. With 1000 and 2000 in the table, 4
// stars give 0, 5 give 0.1 and 30 give 0.3.
double StarBonus(const t_towerBean& tower, int32_t star) {
    return (star >= 5 ? tower.t_unlock_attr5 / 10000.0 : 0) + (star >= 30 ? tower.t_unlock_attr30 / 10000.0 : 0);
}

const Save_MasterTower& BaseBonuses() { return SaveManager::GetSaveData().m_MasterTower; }

}  // namespace

// ---- figures ----

// Bonuses of stars, chips and bases count only in normal battles. But a tower's power, which windows show, always
// includes those of stars and chips.

float Tower::Boost::Value() const { return Clock::RealTime() <= end ? value : 0; }

// Stars and level each multiply the base attack by their own growth. Without a tower there is no
// running boost either, so the result describes the kind and not one gun.
double Tower::GetTowerAtk(int32_t cfgId, int32_t star, Ptr<const Tower> tower) {
    Ptr<const t_towerBean> bean = t_towerBean::GetConfig(cfgId);
    if (!bean) return 0;
    double atk = GrowthFactor(bean->t_add_atk_star, star) * bean->t_base_atk *
                 GrowthFactor(bean->t_add_atk, tower ? tower->mLevel : 1);
    if (BattleManager::IsNormal()) {
        atk *= 1 + BaseBonuses().m_AddAtk.Get(bean->t_type) / 10000.0;
        // These bonuses are summed before they multiply, unlike the one of the bases above. Shares
        // of 0.1, 0.2 and 0.3 make 1.6 times the attack, not 1.1 * 1.2 * 1.3 = 1.716.
        atk *= 1 + StarBonus(*bean, star) + ChipBonus(*bean, PiecesEffType::g攻击力增加) +
               (tower ? tower->mBoosts[Rouse].Value() : 0) + ChipBonus(*bean, PiecesEffType::jq机枪伤害);
    }
    return std::nearbyint(atk);
}

float Tower::GetAttackInterval(int32_t cfgId, int32_t star) {
    Ptr<const t_towerBean> bean = t_towerBean::GetConfig(cfgId);
    // Fight compares the interval with the battle time that has passed, so a huge one means that
    // no shot is due. The check also keeps a speed of 0 out of the divisions below.
    if (!bean || bean->t_atk_speed <= 0) return std::numeric_limits<float>::max();
    const auto speed = static_cast<float>(bean->t_atk_speed);  // shots in ten seconds
    if (!BattleManager::IsNormal()) return 10 / speed;
    const float bonus =
        ChipBonus(*bean, PiecesEffType::s攻击速度增加) + (star >= 10 ? Share(bean->t_unlock_attr10) : 0);
    // Chip and stars raise the speed, whereas the base shortens the finished interval. With speed
    // 20, a bonus of 0.25 and a base share of 0.1 this is 10 / 25 * 0.9 = 0.36 seconds.
    return 10 / ((1 + bonus) * speed) * (1 - Share(BaseBonuses().m_AddSpeed.Get(bean->t_type)));
}

float Tower::GetAttackRange(int32_t cfgId, int32_t star) {
    Ptr<const t_towerBean> bean = t_towerBean::GetConfig(cfgId);
    if (!bean) return 0;
    const float range = Units(bean->t_shoot_range);
    if (!BattleManager::IsNormal()) return range;
    // Here the three bonuses multiply each other: 0.1 from each makes 1.331 times the range, not
    // 1.3.
    return range * (1 + ChipBonus(*bean, PiecesEffType::j攻击距离增加)) *
           (1 + Share(BaseBonuses().m_AddRange.Get(bean->t_type))) *
           (1 + (star >= 15 ? Share(bean->t_unlock_attr15) : 0));
}

// It depends on kind and stars alone. The level of a placed tower and its boosts don't enter, and
// neither do the bases.
double Tower::GetFight(int32_t cfgId, int32_t star) {
    Ptr<const t_towerBean> bean = t_towerBean::GetConfig(cfgId);
    if (!bean) return 0;
    const double bonus = StarBonus(*bean, star) + ChipBonus(*bean, PiecesEffType::g攻击力增加);
    return std::nearbyint(GrowthFactor(bean->t_add_atk_star, star) * bean->t_power * (1 + bonus));
}

int32_t Tower::GetCost() {
    const bool elite = BattleManager::GetBattleType() == BattleType::Elite;
    const int32_t level = elite ? 1 : SaveManager::GetSaveData().m_TowerResearch.m_TowerBuildLevel;
    // Build levels above the last row cost as much as that row, and a level of 0 counts as 1. The
    // row is used unchecked, so the keys must ascend from 1 without gaps.
    return t_towercostBean::GetConfig(std::clamp(level, 1, t_towercostBean::GetKeys().back()))->t_base_cost;
}

double Tower::GetHPHurt(double hp, double maxHp) const {
    double bonus = 0;
    for (PiecesEffType effect : {PiecesEffType::rd弱点针对, PiecesEffType::jz精准打击})
        if (Ptr<PiecesBuff> chip = PiecesBuffManager::GetTowerPiecesBuff(GetFamily(), effect))
            bonus += chip->Add(hp, maxHp);
    // Both chips may apply to the same hit, and then their shares are added. Each gets the
    // monster's current and full hit points to work out its own.
    return bonus;
}

// ---- aiming ----

void Tower::Fight() {
    const Ref<Monster> target = FindTarget();
    if (!target) return Rest();
    // Both clocks restart as soon as there is a target, so the next pause waits its full time and
    // the turn back starts from the direction the head has then.
    mIdleSeconds = 0;
    mTurnedSeconds = -1;
    mTarget = target;
    // Aiming comes before the check of the interval, so that the head follows the monster between
    // shots, too.
    Aim(target->GetHitPoint());

    // An interval of 1 second with a boost of 0.2 becomes 0.8, and 0.4 during double speed.
    float interval = GetAttackInterval(GetActorBeanId(), GetStar()) * (1 - mBoosts[Inspire].Value());
    if (SaveManager::GetBattleData().IsSkillRunning(EnumBattleSkillType::DoubleSpeed)) interval /= 2;
    // At most one shot is fired in a call, and time beyond the interval isn't carried over to the
    // next one.
    if (interval > BattleManager::GetBattleTime() - mLastAttackTime) return;
    mLastAttackTime = BattleManager::GetBattleTime();
    Attack(target);
}

// Its current target, or else the oldest monster within reach, not the nearest.
Ptr<Monster> Tower::FindTarget() {
    // Comparing squares spares a root for each monster. The distance includes height, and a
    // monster exactly at the range is out of reach.
    const float range = GetRange(), squaredRange = range * range;
    const auto reaches = [&](const Monster& monster) {
        return (monster.GetHitPoint() - mPosition).SquaredLength() < squaredRange && !IsOverHead(monster.GetHitPoint());
    };
    // Keeping the target avoids jumping between monsters. It may have died or left the range since
    // the last call, so both are checked again.
    if (mTarget && mTarget->GetHp() > 0 && reaches(*mTarget)) return mTarget;
    for (const Ref<Monster>& monster : Monster::GetMonsters())
        if (reaches(*monster)) return monster;
    return nullptr;
}

// Only straight shots are limited, because their barrel tilts to the monster. One 3 away and 2
// higher is seen at about 34 degrees and is refused; 1 higher makes 18 and is allowed.
bool Tower::IsOverHead(const Vector3& hitPoint) const {
    if (GetFlight() != Flight::Straight) return false;
    const Vector3 line = hitPoint - GetHeadPosition();
    return Angle(line, line.Flat()) > steepestAim;
}

// The place comes from the head's axis and the height from the first muzzle, so the aiming line
// starts at the height of the barrel. Without a loaded model the tower's own position has to do.
Vector3 Tower::GetHeadPosition() const {
    if (!mRender || !mRender->m_Header || mRender->m_FirePoint.empty()) return mPosition;
    const Vector3 head = mRender->m_Header->Position();
    return {head.x, mRender->m_FirePoint[0].m_Fire->Position().y, head.z};
}

void Tower::TurnHead(const Vector3& forward) {
    // A zero vector has no direction, so the default one replaces it. The direction is kept even
    // without a model, since shots and the turn back read it.
    mForward = forward == Vector3::Zero ? Vector3::Forward : forward;
    if (mRender && mRender->m_Header) mRender->m_Header->SetForward(mForward);
}

void Tower::Aim(const Vector3& hitPoint) {
    const Flight flight = GetFlight();
    Vector3 line = hitPoint - GetHeadPosition();
    // For an arc the barrel turns but doesn't tilt. Flights other than straight and arc ignore the
    // monster's direction and face a fixed way.
    if (flight == Flight::Arc) line.y = 0;
    TurnHead(flight == Flight::Straight || flight == Flight::Arc ? line.Normalized() : Vector3::Forward);
}

// The head first becomes level, and then turns to the direction of the seat.
void Tower::Rest() {
    const auto passedSeconds = static_cast<float>(Clock::FrameTime());
    mIdleSeconds += passedSeconds;
    if (mIdleSeconds >= silentAfter) StopAttackSound();
    if (mIdleSeconds < restsAfter || mTurnedSeconds > levelsWithin + turnsWithin) return;

    // This runs once per turn. Both stages then blend from the same fixed start; taking the
    // current direction each frame would distort the timing.
    if (mTurnedSeconds <= 0) {
        mTurnedSeconds = 0;
        mTurnBackFrom = mForward;
    }
    mTurnedSeconds += passedSeconds;
    // The middle direction has the start's x and z but the seat's y. At 2 seconds, for example,
    // the second stage is at (2 - 1) / 2, halfway from there to the seat.
    const Vector3 seatForward = mArea->GetNode()->Forward(), level{mTurnBackFrom.x, seatForward.y, mTurnBackFrom.z};
    TurnHead(mTurnedSeconds <= levelsWithin ? Lerp(mTurnBackFrom, level, mTurnedSeconds / levelsWithin)
                                            : Lerp(level, seatForward, (mTurnedSeconds - levelsWithin) / turnsWithin));
}

// ---- firing ----

void Tower::Attack(Ptr<Monster> defender) {
    // Taken once, so that the delayed shell lands at the same place as the others even if the
    // monster has walked on.
    const Vector3 targetPos = defender->GetHitPoint();
    Ptr<PiecesBuff> shells = PiecesBuffManager::GetTowerPiecesBuff(GetFamily(), PiecesEffType::pd炮弹多颗);
    if (shells && Random::Range(0.0f, 1.0f) <= PiecesBuff::MoreShellsRate) {  // two more, one of them a moment later
        Emit(defender, targetPos);
        // Only monster and landing place are fixed now. Attack and direction are read when the
        // delayed shell leaves, so a boost that ends meanwhile no longer counts for it.
        BattleManager::GetBattle()->GetCounterManager()->AddCounter(
            /*intervalMs=*/100, /*count=*/1,
            {this, [this, defender = Ref(defender), targetPos] { Emit(defender, targetPos); }});
    }
    Emit(defender, targetPos);
    PlayAnimation("attack");

    // Other towers play their sound anew with each attack. The loop is started only if none is
    // held, since otherwise copies would pile up while it fires.
    if (GetActorBeanId() != loopingSoundTower)
        AudioManager::GetInstance().Play3D(mTowerBean.t_sound, mPosition);
    else if (!mLoopingSound)
        mLoopingSound = AudioManager::GetInstance().Play3D(mTowerBean.t_sound, mPosition);

    for (PiecesEffType effect : {PiecesEffType::gw鼓舞, PiecesEffType::zf振奋})
        if (Ptr<PiecesBuff> chip = PiecesBuffManager::GetTowerPiecesBuff(GetFamily(), effect)) chip->OnAttack(*this);
}

void Tower::Emit(Ptr<Monster> defender, const Vector3& targetPos) {
    // Fight has already noted the time of this attack, so without a model the interval passes with
    // no bullet.
    if (!mRender) return;
    Shot shot{.tower = this,
              .buffs = &mBuffs,
              .attack = GetAtk(),
              .defender = defender,
              .forward = mForward,
              .landing = targetPos};
    // The shot is filled once and only its start changes. Each muzzle fires with the full attack:
    // two muzzles at 100 send two bullets of 100.
    for (size_t muzzle = 0; muzzle < mRender->m_FirePoint.size(); ++muzzle) {
        Flash(muzzle);
        shot.start = mRender->m_FirePoint[muzzle].m_Fire->Position();
        BattleManager::GetBattle()->GetBulletManager()->Emit(*t_bullet::GetConfig(mTowerBean.t_bullet), shot);
    }
}

void Tower::Flash(size_t muzzle) {
    const RefList<Node>& patterns = mRender->m_FirePoint[muzzle].m_FireEffs;
    if (patterns.empty()) return;
    RefList<Node>& flashes = mFlashes[muzzle];
    // Flashes that have finished are inactive and are used again; a new one is cloned only while
    // all earlier ones still show. mFlashes needs an entry for each muzzle.
    const auto spent = std::ranges::find_if(flashes, [](const Ref<Node>& flash) { return !flash->IsActive(); });
    const Ref<Node> flash =
        spent != flashes.end() ? *spent : flashes.emplace_back(patterns[0]->Clone(patterns[0]->Parent()));
    if (Ptr<FireEff> effect = flash->Get<FireEff>()) effect->StartEff();
}

void Tower::StopAttackSound() {
    // The handle is emptied as well, so further calls do nothing and the next attack can start the
    // loop again.
    if (mLoopingSound) AudioManager::GetInstance().StopAudio(std::exchange(mLoopingSound, nullptr));
}

// ---- boosts ----

void Tower::StartBoost(BoostKind kind, float value, double seconds, int32_t effectDelayMs) {
    // A new boost replaces a running one of its kind and doesn't extend it: 5 seconds begun with 3
    // left end in 5, not in 8.
    Boost& boost = mBoosts[kind];
    boost.end = Clock::RealTime() + seconds;
    boost.value = value;
    BattleManager::GetBattle()->GetCounterManager()->AddCounter(
        effectDelayMs, /*count=*/1, {this, [this, &boost, kind] {
                                         // By now the boost may be over, or an earlier start may
                                         // have attached the effect already; in both cases nothing
                                         // is added.
                                         if (!boost.effect && Clock::RealTime() < boost.end)
                                             boost.effect.Adopt(AttachEffect(kind == Inspire ? "buff_4" : "buff_5"));
                                     }});
}

Ref<Node> Tower::AttachEffect(const char* effect) {
    const Ref<Node> attached = mModel ? BattleManager::GetTemplate(effect, mPosition) : nullptr;
    if (attached) attached->SetParent(mModel.Get(), /*keepWorldPlace=*/true);
    return attached;
}

}  // namespace TD
