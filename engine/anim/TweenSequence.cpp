/*
 * Plays parts on one common time line. Insert keeps the parts sorted by start and stretches the
 * duration, and Append and Join only choose the start. Show first finishes the runs passed since
 * the last step, then MoveTo carries the parts forwards or back from shownTime. Callbacks of parts
 * may append to the sequence or end it, so the loops go by index and check ended.
 */
#include <algorithm>

#include "engine/anim/Tween.h"

Ref<TweenSequence> Tween::Sequence() {
    Ref<TweenSequence> sequence = Make<TweenSequence>();
    Launch(sequence);
    return sequence;
}

Ptr<TweenSequence> TweenSequence::Append(Ptr<Tween> tween) { return Insert(duration, tween); }

Ptr<TweenSequence> TweenSequence::Join(Ptr<Tween> tween) { return Insert(lastStart, tween); }

Ptr<TweenSequence> TweenSequence::Insert(double at, Ptr<Tween> tween) {
    if (tween == nullptr) return this;
    // From now on Step ignores it, and RunAll takes it off the list of running tweens.
    tween->inSequence = true;
    lastStart = Micros(std::max(at, 0.0));
    // Goes behind parts with the same start, so those keep the order in which they were added.
    auto after = std::upper_bound(parts.begin(), parts.end(), lastStart,
                                  [](double start, const Part& part) { return start < part.start; });
    parts.insert(after, {lastStart, tween});
    // The part's length is read only here, so its delay and loops must be set before it is added.
    // An endless part counts as one run.
    duration = std::max(duration, Micros(lastStart + tween->Length()));
    return this;
}

Ptr<TweenSequence> TweenSequence::AppendInterval(double seconds) {
    // A Join after this begins together with the interval, not after it.
    lastStart = duration;
    duration = Micros(duration + std::max(seconds, 0.0));
    return this;
}

Ptr<TweenSequence> TweenSequence::AppendCallback(Callback<> call) {
    // Has no duration, so it is over at its first Seek, which then calls OnComplete.
    Ref<Tween> moment = Make<ValueTween<float>>(nullptr, Function<float>(), Callback<float>(), 0.0f, 0.0f, 0.0);
    moment->OnComplete(std::move(call));
    return Append(moment);
}

void TweenSequence::Show(int64_t run, double time) {
    // At a duration of 1, a step from 0.9 to 2.2 finishes runs 0 and 1, rewinding after each, and
    // then shows 0.2 of run 2. With yoyo nothing is rewound, since the next run starts where the
    // last one turned.
    for (int64_t passed = shownRun; passed < run && !ended; ++passed) {  // every part of the runs since the last step
        MoveTo(yoyo && passed % 2 ? 0 : duration);
        if (!yoyo && !ended) Rewind();
    }
    shownRun = run;
    MoveTo(ease == Ease::Linear ? time : duration * Share(time));  // a share is too coarse for exact times
}

void TweenSequence::MoveTo(double time) {
    const double from = std::exchange(shownTime, time);
    // Equal times go forwards, or parts at 0 would not begin when the sequence is first shown at
    // 0.
    if (time >= from)
        MoveForwards(time);
    else
        MoveBack(from, time);
}

// By index: a callback may append.
void TweenSequence::MoveForwards(double to) {
    for (size_t i = 0; i < parts.size() && parts[i].start <= to && !ended; ++i) {
        const Ref<Tween> part = parts[i].tween;
        if (!part->complete) part->Seek(Micros(to - parts[i].start));
    }
}

// Those that hadn't begun yet stay as they are; the others stop at their first moment.
void TweenSequence::MoveBack(double from, double to) {
    // Backwards, so that where several parts set the same value, the earliest has the last word.
    for (size_t i = parts.size(); i-- > 0 && !ended;) {
        const Ref<Tween> part = parts[i].tween;
        // Never goes below the delay, because Seek ignores such times and the part would not
        // return to its first moment.
        if (part->begun && from > parts[i].start + part->delay)
            part->Seek(std::max(Micros(to - parts[i].start), part->delay));
    }
}

void TweenSequence::Rewind() {
    for (size_t i = parts.size(); i-- > 0 && !ended;) Ref<Tween>(parts[i].tween)->Rewind();
    complete = false;
    shownTime = 0;
    shownRun = 0;
}

bool TweenSequence::Has(const Counted* object) const {
    return Tween::Has(object) ||
           std::any_of(parts.begin(), parts.end(), [&](const Part& part) { return part.tween->Has(object); });
}

void TweenSequence::End() {
    if (ended) return;
    Tween::End();
    // The list is emptied first, so an OnKill that reaches the sequence can't change what is being
    // gone through.
    for (const Part& part : std::exchange(parts, {})) part.tween->End();
}
