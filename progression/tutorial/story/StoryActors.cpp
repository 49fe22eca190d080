/*
 * Carries out what the battle's script tells a unit: to stand, move, shoot or die. Stand ends the
 * unit's present move and its shooting, so each new order goes through it before it starts
 * anything of its own. A shot is a copy of the unit's bullet that flies to a fixed point, plays
 * its effect there and destroys itself; it harms nobody. Shots and effects are put under
 * StoryMgr::Instance(), so a story must be live while actors act.
 */
#include "progression/tutorial/story/StoryActors.h"

#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/assets/Template.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "progression/tutorial/story/StoryMgr.h"

ActorBase::ActorBase() = default;

void ActorBase::SetChildActive(bool active) {
    for (const Ref<Node>& child : GetNode()->Children()) child->SetActive(active);
}

void ActorBase::MoveTo(const Vector3& target, double duration, Callback<> onEnd) {
    StopMove();
    mMoveTween = Tween::Move(GetNode(), target, duration);
    mMoveTween->OnComplete(std::move(onEnd));
}

void ActorBase::StopMove() {
    if (mMoveTween) mMoveTween->Kill();
}

void ActorBase::Face(const Vector3& target) {
    // At its own position there is no direction to look in.
    if (target != GetNode()->Position()) GetNode()->SetForward(target - GetNode()->Position());
}

// ---- shots ----

void BulletActor::ListFields(Fields& f) {
    f("muzzleEffect", mMuzzleEffect)("muzzleEffectTime", mMuzzleEffectTime)("hitEffect", mHitEffect);
    f("hitEffectTime", mHitEffectTime)("bulletSpeed", mBulletSpeed);
}

void BulletActor::MoveTo(const Vector3& beginPos, const Vector3& endPos) {
    // Such a speed gives no usable flight time below. Otherwise 30 units at speed 60 take half a
    // second.
    if (mBulletSpeed <= 0) return Destroy(GetNode());
    GetNode()->SetPosition(beginPos);
    Face(endPos);
    StoryMgr::Instance()->PlayEffect(mMuzzleEffect, beginPos, GetNode()->Rotation(), mMuzzleEffectTime);
    ActorBase::MoveTo(endPos, (endPos - beginPos).Length() / mBulletSpeed, {this, &BulletActor::OnHit});
}

void BulletActor::OnHit() {
    StoryMgr::Instance()->PlayEffect(mHitEffect, GetNode()->Position(), GetNode()->Rotation(), mHitEffectTime);
    Destroy(GetNode());
}

// ---- units ----

void SoldierActor::ListFields(Fields& f) {
    f("deadTime", mDeadTime)("deadEffect", mDeadEffect)("muzzle", mMuzzle)("shootInterval", mShootInterval);
    f("bullet", mBullet)("hitRadius", mHitRadius);
}

void SoldierActor::Stand(std::string_view animationState) {
    StopMove();
    mShootDisposable.Dispose();
    if (Ptr<Animator> animator = GetNode()->GetBelow<Animator>()) animator->Play(animationState);
}

void SoldierActor::MoveTo(const Vector3& target, double duration) {
    Face(target);
    // Before the move starts, since Stand would end it again.
    Stand("move");
    ActorBase::MoveTo(target, duration);
}

void SoldierActor::AttackTo(const Vector3& targetCentre) {
    constexpr float aimHeight = 4;
    const Ref<Node> muzzle = GetNode()->FindDeep(mMuzzle);
    if (!muzzle) return;
    // The point of the target's edge that faces the shooter: from x = 0 at a target at x = 10 with
    // radius 2, it is x = 8. The shot goes 4 higher, but Face gets the point without that height.
    const Vector3 nearSide = targetCentre + (GetNode()->Position() - targetCentre).Normalized() * mHitRadius;
    Face(nearSide);
    Stand("attack");
    const Callback<> shoot(this, [this, muzzle, aim = nearSide + Vector3::Up * aimHeight] {
        if (mBullet) mBullet->Clone(StoryMgr::Instance()->Bullets)->Get<BulletActor>()->MoveTo(muzzle->Position(), aim);
    });
    // The first shot falls at once, so a unit that gets another target in the same step has still
    // fired at this one. The timer starts after Stand, which would have stopped it.
    shoot();
    mShootDisposable = Timer::Every(mShootInterval, shoot);
}

void SoldierActor::Dead() {
    Stand("dead");
    // Hides the body now, while the node itself stays active until the time of the effect is over.
    SetChildActive(false);
    const Quaternion rotation = Quaternion::Euler(0, static_cast<float>(Random::Range(0, 360)), 0);
    StoryMgr::Instance()->PlayEffect(mDeadEffect, GetNode()->Position(), rotation, mDeadTime);
    mDeadDisposable = Timer::After(mDeadTime, {this, [this] { SetActive(false); }});
}
