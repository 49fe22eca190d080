#pragma once
// Animates values, on game time.
//
//   Tween::Move(node, {0, 5, 0}, 0.5)->SetEase(Ease::OutBack)->OnComplete(Callback(this, &FlyView::OnArrived));
//   mFade = Tween::To<float>(this, [this] { return Alpha(); }, [this](float a) { SetAlpha(a); }, 0, 0.2);
//   mSteps = Tween::Sequence();
//   mSteps->Append(Tween::Scale(node, Vector3::One, 0.2))->AppendInterval(0.3)->Append(...)->Join(...);
//
// A tween runs from the moment it is made, reads its first value when its delay has passed, and sets exactly the end
// value last. It belongs to its target and ends with it; only OnKill is called then. To stop it, keep a Ref.

#include <vector>

#include "engine/anim/Ease.h"
#include "engine/object/Node.h"

class TweenSequence;

class Tween : public Counted {
public:
    static constexpr int Endless = -1;

    // ---- making; a target of none is allowed ----
    // From what `get` answers to an end value. Whole numbers are rounded to the nearest.
    template <class T>
    static Ref<Tween> To(Ptr<Counted> target, Function<T> get, Callback<T> set, T end, double seconds);
    template <class T>
    static Ref<Tween> Value(Ptr<Counted> target, T from, T to, double seconds, Callback<T> set);
    static Ref<TweenSequence> Sequence();

    static Ref<Tween> Move(Ptr<Node> node, Vector3 to, double seconds);  // in the world
    static Ref<Tween> MoveLocal(Ptr<Node> node, Vector3 to, double seconds);
    static Ref<Tween> MoveAnchored(Ptr<Node> node, Vector2 to, double seconds);
    // Along one axis (0 x, 1 y, 2 z); the others stay free.
    static Ref<Tween> MoveAxis(Ptr<Node> node, int axis, float to, double seconds);
    static Ref<Tween> MoveLocalAxis(Ptr<Node> node, int axis, float to, double seconds);
    static Ref<Tween> MoveAnchoredAxis(Ptr<Node> node, int axis, float to, double seconds);
    static Ref<Tween> Scale(Ptr<Node> node, Vector3 to, double seconds);
    static Ref<Tween> Turn(Ptr<Node> node, Quaternion to, double seconds);          // in the world, the shortest way
    static Ref<Tween> TurnLocal(Ptr<Node> node, Vector3 toAngles, double seconds);  // angle by angle, also beyond 360
    static Ref<Tween> TurnBy(Ptr<Node> node, Vector3 moreAngles, double seconds);   // added on its own axes
    static Ref<Tween> Path(Ptr<Node> node, std::vector<Vector3> points, double seconds);  // a curve from the first on
    static Ref<Tween> Jump(Ptr<Node> node, Vector3 to, float height, double seconds);     // an arc that lands there
    // Swings to and fro about its local place and ends there. Randomness turns each swing by up to so many degrees.
    static Ref<Tween> Shake(Ptr<Node> node, double seconds, float strength, int swingsASecond, float randomness,
                            bool fadeOut);

    // ---- settings; each answers the tween ----
    Ptr<Tween> SetEase(Ease newEase);
    Ptr<Tween> SetDelay(double seconds);
    Ptr<Tween> SetLoops(int runs, bool yoyo = false);  // yoyo: each other run goes back
    Ptr<Tween> EndWith(Ptr<Counted> newTarget);
    Ptr<Tween> OnStart(Callback<> call);  // when its delay is over
    Ptr<Tween> OnStep(Callback<> call);   // after each value
    Ptr<Tween> OnComplete(Callback<> call);
    Ptr<Tween> OnKill(Callback<> call);  // at its end, after OnComplete, and at a kill

    // ---- running ----
    void Kill();  // everything stays where it is
    void Pause();
    void Play();
    bool IsActive() const { return !ended; }
    bool IsPlaying() const { return !ended && !paused; }
    // All tweens of a target, and the sequences that have a part of it.
    static void KillAll(Ptr<Counted> target);

    static void RunAll();  // the engine's frame

protected:
    friend class TweenSequence;

    Tween(Ptr<Counted> target, double seconds, Ease ease);
    static void Launch(Ref<Tween> tween);
    static double Micros(double seconds);  // whole ones, so that the frames add up exactly to the duration

    virtual void Begin() {}  // takes its first value
    virtual void Show(int64_t run, double time) = 0;
    virtual void Rewind();  // shows its first moment again, if it had begun
    virtual bool Has(const Counted* object) const { return target.Lock().Raw() == object; }
    virtual void End();

    float Share(double time) const;  // of the way, after that much of a run
    virtual bool IsTargetGone() const { return hadTarget && !target.Lock(); }
    double Length() const { return delay + duration * std::max(loops, 1); }
    struct Moment {
        int64_t run;  // from 0
        double time;  // within that run, forwards
    };
    Moment MomentAt(double time) const;  // without the delay
    bool IsOverAt(double time) const;    // without the delay
    void Seek(double to);                // shows a moment of its own time, delay included
    void Step(double now);

    Weak<Counted> target;
    Callback<> onStart, onStep, onComplete, onKill;
    double duration, delay = 0;  // of one run; all times are in seconds
    double position = 0;         // in its own time, delay included
    double lastStep;             // game time
    int loops = 1;
    Ease ease;
    bool yoyo = false, hadTarget, begun = false, complete = false, paused = false, ended = false;
    bool inSequence = false;
};

// Runs tweens one after another or in parallel. They follow only the sequence's time; its own ease is linear.
class TweenSequence final : public Tween {
public:
    Ptr<TweenSequence> Append(Ptr<Tween> tween);
    Ptr<TweenSequence> Join(Ptr<Tween> tween);  // begins with the one appended last
    Ptr<TweenSequence> Insert(double at, Ptr<Tween> tween);
    Ptr<TweenSequence> AppendInterval(double seconds);
    Ptr<TweenSequence> AppendCallback(Callback<> call);

    TweenSequence() : Tween(nullptr, 0, Ease::Linear) {}  // through Tween::Sequence

private:
    struct Part {
        double start;
        Ref<Tween> tween;
    };
    void Show(int64_t run, double time) override;
    void Rewind() override;
    bool Has(const Counted* object) const override;
    void End() override;
    void MoveTo(double time);
    void MoveForwards(double to);
    void MoveBack(double from, double to);

    std::vector<Part> parts;  // by start
    double lastStart = 0;     // of the part appended last, which Join begins with
    double shownTime = 0;     // within shownRun
    int64_t shownRun = 0;
};

// ---- templates ----

namespace TweenMath {

template <class T>
T Between(const T& from, const T& to, float t) {
    if constexpr (std::is_integral_v<T>)
        return from + static_cast<T>(std::llround((static_cast<double>(to) - static_cast<double>(from)) * t));
    else
        return LerpUnclamped(from, to, t);
}
inline double Between(double from, double to, float t) { return from + (to - from) * t; }

}  // namespace TweenMath

template <class T>
class ValueTween final : public Tween {
public:
    ValueTween(Ptr<Counted> target, Function<T> get, Callback<T> set, T from, T to, double seconds)
        : Tween(target, seconds, DefaultEase), get(std::move(get)), set(std::move(set)), from(from), to(to) {}

private:
    bool IsTargetGone() const override { return Tween::IsTargetGone() || (set && !set.IsLive()); }
    void Begin() override {
        if (get) from = get();
    }
    void Show(int64_t, double time) override {
        float share = Share(time);
        set(share == 1 ? to : TweenMath::Between(from, to, share));
    }

    Function<T> get;
    Callback<T> set;
    T from, to;
};

template <class T>
Ref<Tween> Tween::To(Ptr<Counted> target, Function<T> get, Callback<T> set, T end, double seconds) {
    Ref<Tween> tween = Make<ValueTween<T>>(target, std::move(get), std::move(set), T(), end, seconds);
    Launch(tween);
    return tween;
}

template <class T>
Ref<Tween> Tween::Value(Ptr<Counted> target, T from, T to, double seconds, Callback<T> set) {
    Ref<Tween> tween = Make<ValueTween<T>>(target, Function<T>(), std::move(set), from, to, seconds);
    Launch(tween);
    return tween;
}
