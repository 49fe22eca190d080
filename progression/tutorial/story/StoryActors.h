#pragma once
// The soldiers, tanks and shots of the opening's battle. Their remains are destroyed with the story.

#include "engine/core/Disposable.h"
#include "engine/object/Node.h"

class Template;
class Tween;

class ActorBase : public Component {
public:
    ActorBase();

    void SetChildActive(bool active);
    void OnDestroy() override { StopMove(); }

protected:
    void MoveTo(const Vector3& target, double duration, Callback<> onEnd = nullptr);
    void StopMove();
    void Face(const Vector3& target);

private:
    Ref<Tween> mMoveTween;
};

class BulletActor : public ActorBase {
public:
    void MoveTo(const Vector3& beginPos, const Vector3& endPos);
    void ListFields(Fields& f) override;

private:
    void OnHit();

    Ref<Template> mMuzzleEffect, mHitEffect;
    float mMuzzleEffectTime = 0, mHitEffectTime = 0, mBulletSpeed = 0;
};

class SoldierActor : public ActorBase {
public:
    void Stand(std::string_view animationState);
    void MoveTo(const Vector3& target, double duration);
    void AttackTo(const Vector3& targetCentre);  // again and again, until it is told something else
    void Dead();
    void ListFields(Fields& f) override;

private:
    Ref<Template> mDeadEffect, mBullet;
    std::string mMuzzle;
    float mDeadTime = 0, mShootInterval = 1, mHitRadius = 0;
    SerialDisposable mShootDisposable, mDeadDisposable;
};
