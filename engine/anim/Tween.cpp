/*
 * Runs tweens on game time from one shared list. Launch adds a tween, RunAll steps each one every
 * frame, Step adds the time passed to its position, and Seek turns that position into a run and a
 * time for the subclass's Show. Callbacks may kill the tween they belong to, so Seek looks at
 * ended again after them. A tween in a sequence is skipped here, because its sequence calls Seek
 * itself.
 */
#include "engine/anim/Tween.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {

Slot<std::vector<Ref<Tween>>> runningTweens;

void CallBack(const Callback<>& call) {
    if (!call) return;
    Callback<> running = call;  // it may set another one
    Guard("a tween's callback", [&] { running(); });
}

}  // namespace

// ---- running ----

Tween::Tween(Ptr<Counted> target, double seconds, Ease ease)
    : target(target.Raw()),
      duration(Micros(std::max(seconds, 0.0))),
      lastStep(Clock::GameTime()),
      ease(ease),
      hadTarget(target != nullptr) {}

void Tween::Launch(Ref<Tween> tween) { runningTweens->push_back(std::move(tween)); }

double Tween::Micros(double seconds) { return std::round(seconds * 1e6) / 1e6; }

void Tween::RunAll() {
    double now = Clock::GameTime();
    // The count is taken beforehand, so a tween launched by a callback waits for the next frame.
    // The Ref below is a copy because such a launch may move the list's storage.
    for (size_t i = 0, count = runningTweens->size(); i < count; ++i) {
        Ref<Tween> tween = (*runningTweens)[i];
        tween->Step(now);
    }
    std::erase_if(*runningTweens, [](const Ref<Tween>& tween) { return tween->ended || tween->inSequence; });
}

void Tween::Step(double now) {
    // Moves lastStep on even when the tween is paused, so the time spent waiting is not made up
    // later.
    double passed = now - std::exchange(lastStep, now);
    if (ended || inSequence || paused) return;
    if (IsTargetGone()) return End();
    position = Micros(position + passed);
    if (!Guard("a tween", [&] { Seek(position); }) || complete) End();
}

bool Tween::IsOverAt(double time) const { return loops != Endless && time >= Micros(duration * loops); }

Tween::Moment Tween::MomentAt(double time) const {
    // Answers the end of the last run, not the start of one more, so that the exact end value is
    // shown.
    if (IsOverAt(time)) return {loops - 1, duration};
    if (duration <= 0) return {0, time};
    // The quotient is 2.9999999999999996 and would be cut to run 2; with the small addition it is
    // run 3. The remainder may then fall just below 0, which the maximum below corrects.
    const auto run = static_cast<int64_t>(time / duration + 1e-9);  // 0.3 / 0.1 is a trace below 3
    return {run, std::max(time - run * duration, 0.0)};
}

void Tween::Seek(double to) {
    if (ended || to < delay || IsTargetGone()) return;
    if (!begun) {
        begun = true;
        Begin();
        CallBack(onStart);
        if (ended) return;
    }
    const double passed = Micros(to - delay);
    const bool isOver = IsOverAt(passed);
    const auto [run, time] = MomentAt(passed);
    // With yoyo, odd runs are shown from their end: 2.5 seconds at a duration of 2 is run 1 at
    // 0.5, shown as 1.5.
    Show(run, yoyo && run % 2 ? duration - time : time);
    if (ended) return;
    CallBack(onStep);
    // Goes on only when the state changes, so OnComplete is called once for each arrival at the
    // end.
    if (ended || complete == isOver) return;
    complete = isOver;  // false again if its sequence runs back
    if (complete) CallBack(onComplete);
}

float Tween::Share(double time) const {
    return time >= duration ? 1 : Eased(ease, static_cast<float>(time / duration));
}

void Tween::Rewind() {
    if (!begun || IsTargetGone()) return;
    complete = false;
    Show(0, 0);
}

void Tween::End() {
    // Set before any callback, so a Kill from within OnKill does nothing.
    if (std::exchange(ended, true)) return;
    // Drops the callbacks, and with them whatever they hold.
    onStart = onStep = onComplete = nullptr;
    CallBack(std::exchange(onKill, nullptr));
}

void Tween::Kill() { End(); }
void Tween::Pause() { paused = true; }
void Tween::Play() {
    if (std::exchange(paused, false)) lastStep = Clock::GameTime();
}

void Tween::KillAll(Ptr<Counted> target) {
    if (target == nullptr) return;
    // Goes through a copy, since OnKill may launch tweens and so change the list.
    for (const Ref<Tween>& tween : std::vector(*runningTweens))
        if (!tween->inSequence && tween->Has(target.Raw())) tween->Kill();  // parts end with their sequence
}

// ---- settings ----

Ptr<Tween> Tween::SetEase(Ease newEase) {
    ease = newEase;
    return this;
}
Ptr<Tween> Tween::SetDelay(double seconds) {
    delay = Micros(std::max(seconds, 0.0));
    return this;
}
Ptr<Tween> Tween::SetLoops(int runs, bool back) {
    loops = runs < 0 ? Endless : std::max(runs, 1);
    yoyo = back;
    return this;
}
Ptr<Tween> Tween::EndWith(Ptr<Counted> newTarget) {
    target = newTarget.Raw();
    hadTarget = newTarget != nullptr;
    return this;
}
Ptr<Tween> Tween::OnStart(Callback<> call) {
    onStart = std::move(call);
    return this;
}
Ptr<Tween> Tween::OnStep(Callback<> call) {
    onStep = std::move(call);
    return this;
}
Ptr<Tween> Tween::OnComplete(Callback<> call) {
    onComplete = std::move(call);
    return this;
}
Ptr<Tween> Tween::OnKill(Callback<> call) {
    onKill = std::move(call);
    return this;
}
