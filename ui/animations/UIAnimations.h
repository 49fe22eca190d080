#pragma once
// Small shows of a view's parts, which can be played again and end with the view:
//
//   mFly = Make<FlyRewardItemAnimat>(icon, from, to, 0.6f, 0.3f);
//   mFly->OnComplete.AddListener({this, &RewardView::OnArrived});
//   mFly->Play();
//
// If it is stopped, everything stays where it is and OnComplete isn't called.

#include "engine/anim/Tween.h"
#include "engine/core/SafeAction.h"

class Image;
class StyledText;
class UIEffectProperty;

class UIAnimation : public Counted {
public:
    explicit UIAnimation(Ptr<Node> target) : mTarget(target) {}
    ~UIAnimation() override { Stop(); }

    SafeAction<> OnComplete;

    void Play();  // from the beginning
    void Stop();
    bool IsPlaying() const { return mTween && mTween->IsPlaying(); }

protected:
    virtual Ref<Tween> OnPlay() = 0;
    virtual void OnDone() {}

    Ref<Node> mTarget;

private:
    Ref<Tween> mTween;
};

// A reward pops up, waits, and flies away while it shrinks. Places are anchored ones. The pop and the flight take half
// the duration each.
class FlyRewardItemAnimat : public UIAnimation {
public:
    FlyRewardItemAnimat(Ptr<Node> target, Vector2 start, Vector2 end, float duration, float stayDuration)
        : UIAnimation(target), mStart(start), mEnd(end), mDuration(duration), mStayDuration(stayDuration) {}
    FlyRewardItemAnimat(Ptr<Node> target, Vector2 start, Ptr<Node> destination, float duration, float stayDuration)
        : FlyRewardItemAnimat(target, start, destination->AnchoredPosition(), duration, stayDuration) {}

protected:
    Ref<Tween> OnPlay() override;

private:
    Vector2 mStart, mEnd;
    float mDuration, mStayDuration;
};

// The same between places in the world. Mind the order: here the time of waiting stands before the duration, which is
// that of the flight alone; the pop takes half as long.
class FlyMoveToUiAnimation : public UIAnimation {
public:
    FlyMoveToUiAnimation(Ptr<Node> target, Vector2 begin, Vector2 end, float stayDuration, float duration)
        : UIAnimation(target),
          mBegin(begin.x, begin.y, 0),
          mEnd(end.x, end.y, 0),
          mStayDuration(stayDuration),
          mDuration(duration) {}

protected:
    Ref<Tween> OnPlay() override;

private:
    Vector3 mBegin, mEnd;
    float mStayDuration, mDuration;
};

// A number rises and fades.
class AllianceGiftExpAddAnimat : public UIAnimation {
public:
    AllianceGiftExpAddAnimat(Ptr<StyledText> text, Vector2 start);

protected:
    Ref<Tween> OnPlay() override;

private:
    Ref<StyledText> mText;
    Vector2 mStart;
};

// An item that is used swells and fades in a flash.
class BagUseItemAnimation : public UIAnimation {
public:
    struct Times {  // in seconds; the first two are scales
        float maxScale = 1.5f, commonSize = 1, enlargeTime = 0.2f, startFadedTime = 0.17f, fadedTime = 0.08f,
              stayTime = 0.05f;
    };
    BagUseItemAnimation(Ptr<Node> target, Ptr<Node> effectRoot, const Times& times);
    ~BagUseItemAnimation() override;

protected:
    Ref<Tween> OnPlay() override;
    void OnDone() override { Reset(); }

private:
    void Reset();
    void StartEffect();

    Ref<Node> mEffectRoot;
    Ref<Image> mTargetImage;
    Ref<UIEffectProperty> mEffect;
    const Times mTimes;
};

// Spins; without a duration for ever. No present view uses it.
class CircleRotateAnimation : public UIAnimation {
public:
    CircleRotateAnimation(Ptr<Node> target, float speed, bool clockwise, float duration)
        : UIAnimation(target), mDuration(duration), mSpeed(speed), mClockwise(clockwise) {}

protected:
    Ref<Tween> OnPlay() override;

private:
    float mDuration;
    float mSpeed;     // degrees a second; with a duration: 360 / mSpeed turns a second
    bool mClockwise;  // counts only with a duration
};
