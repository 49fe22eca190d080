#include "engine/anim/Tween.h"

#include <algorithm>
#include <memory>

#include "engine/core/Log.h"
#include "engine/core/Random.h"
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
    for (size_t i = 0, count = runningTweens->size(); i < count; ++i) {
        Ref<Tween> tween = (*runningTweens)[i];
        tween->Step(now);
    }
    std::erase_if(*runningTweens, [](const Ref<Tween>& tween) { return tween->ended || tween->inSequence; });
}

void Tween::Step(double now) {
    double passed = now - std::exchange(lastStep, now);
    if (ended || inSequence || paused) return;
    if (IsTargetGone()) return End();
    position = Micros(position + passed);
    if (!Guard("a tween", [&] { Seek(position); }) || complete) End();
}

bool Tween::IsOverAt(double time) const { return loops != Endless && time >= Micros(duration * loops); }

Tween::Moment Tween::MomentAt(double time) const {
    if (IsOverAt(time)) return {loops - 1, duration};
    if (duration <= 0) return {0, time};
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
    Show(run, yoyo && run % 2 ? duration - time : time);
    if (ended) return;
    CallBack(onStep);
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
    if (std::exchange(ended, true)) return;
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

// ---- nodes ----

namespace {

// Uses a getter and a setter of the node. A tween without a node is the caller's mistake, and throws at once.
template <class T, class Get, class Set>
Ref<Tween> Glide(Ptr<Node> node, Get get, Set set, T to, double seconds) {
    Node* raw = &*node;
    return Tween::To<T>(node, [=] { return (raw->*get)(); }, [=](const T& value) { (raw->*set)(value); }, to, seconds);
}

template <class Get, class Set>
Ref<Tween> GlideAxis(Ptr<Node> node, Get get, Set set, int axis, float to, double seconds) {
    Node* raw = &*node;
    return Tween::To<float>(
        node, [=] { return (raw->*get)()[axis]; },
        [=](float value) {
            auto position = (raw->*get)();
            position[axis] = value;
            (raw->*set)(position);
        },
        to, seconds);
}

}  // namespace

Ref<Tween> Tween::Move(Ptr<Node> node, Vector3 to, double seconds) {
    return Glide(node, &Node::Position, &Node::SetPosition, to, seconds);
}
Ref<Tween> Tween::MoveLocal(Ptr<Node> node, Vector3 to, double seconds) {
    return Glide(node, &Node::LocalPosition, &Node::SetLocalPosition, to, seconds);
}
Ref<Tween> Tween::MoveAnchored(Ptr<Node> node, Vector2 to, double seconds) {
    return Glide(node, &Node::AnchoredPosition, &Node::SetAnchoredPosition, to, seconds);
}
Ref<Tween> Tween::MoveAxis(Ptr<Node> node, int axis, float to, double seconds) {
    return GlideAxis(node, &Node::Position, &Node::SetPosition, axis, to, seconds);
}
Ref<Tween> Tween::MoveLocalAxis(Ptr<Node> node, int axis, float to, double seconds) {
    return GlideAxis(node, &Node::LocalPosition, &Node::SetLocalPosition, axis, to, seconds);
}
Ref<Tween> Tween::MoveAnchoredAxis(Ptr<Node> node, int axis, float to, double seconds) {
    return GlideAxis(node, &Node::AnchoredPosition, &Node::SetAnchoredPosition, axis, to, seconds);
}
Ref<Tween> Tween::Scale(Ptr<Node> node, Vector3 to, double seconds) {
    return Glide(node, &Node::LocalScale, &Node::SetLocalScale, to, seconds);
}

namespace {

// Goes from 0 to 1; `readStart` reads the start value.
Ref<Tween> Progress(Ptr<Node> node, double seconds, Callback<> readStart, Callback<float> show) {
    return Tween::To<float>(
        node,
        [readStart] {
            readStart();
            return 0.0f;
        },
        std::move(show), 1, seconds);
}

}  // namespace

Ref<Tween> Tween::Turn(Ptr<Node> node, Quaternion to, double seconds) {
    Node* raw = &*node;
    auto from = std::make_shared<Quaternion>();
    return Progress(
        node, seconds, [=] { *from = raw->Rotation(); },
        [=](float t) { raw->SetRotation(t == 1 ? to : Quaternion::Slerp(*from, to, t)); });
}

Ref<Tween> Tween::TurnLocal(Ptr<Node> node, Vector3 toAngles, double seconds) {
    Node* raw = &*node;
    return To<Vector3>(
        node, [=] { return raw->LocalRotation().EulerAngles(); },
        [=](Vector3 angles) { raw->SetLocalRotation(Quaternion::Euler(angles)); }, toAngles, seconds);
}

Ref<Tween> Tween::TurnBy(Ptr<Node> node, Vector3 moreAngles, double seconds) {
    Node* raw = &*node;
    auto from = std::make_shared<Quaternion>();
    return Progress(
        node, seconds, [=] { *from = raw->LocalRotation(); },
        [=](float t) { raw->SetLocalRotation(*from * Quaternion::Euler(moreAngles * t)); });
}

namespace {

constexpr int piecesOfACurve = 8;  // between two points

// The curve through all points (Catmull-Rom) as short straight pieces.
struct Track {
    std::vector<Vector3> places;
    std::vector<float> distances;  // of each place from the start, along the curve

    explicit Track(const std::vector<Vector3>& points) {
        Add(points[0]);
        for (size_t i = 0; i + 1 < points.size(); ++i) {
            const Vector3 &a = points[i ? i - 1 : 0], &b = points[i], &c = points[i + 1],
                          &d = points[std::min(i + 2, points.size() - 1)];
            for (int piece = 1; piece <= piecesOfACurve; ++piece) {
                float t = static_cast<float>(piece) / piecesOfACurve;
                Add((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                     (b * 3 - a - c * 3 + d) * (t * t * t)) *
                    0.5f);
            }
        }
    }
    void Add(const Vector3& place) {
        distances.push_back(places.empty() ? 0 : distances.back() + Distance(places.back(), place));
        places.push_back(place);
    }
    Vector3 At(float share) const {
        const float distance = distances.back() * share;
        size_t next = std::upper_bound(distances.begin(), distances.end(), distance) - distances.begin();
        if (next == 0) return places.front();
        if (next == places.size()) return places.back();
        return Lerp(places[next - 1], places[next],
                    (distance - distances[next - 1]) / (distances[next] - distances[next - 1]));
    }
};

}  // namespace

Ref<Tween> Tween::Path(Ptr<Node> node, std::vector<Vector3> points, double seconds) {
    if (points.empty()) points.push_back(node->Position());
    Node* raw = &*node;
    return Value<float>(node, 0, 1, seconds, [raw, track = Track(points)](float t) { raw->SetPosition(track.At(t)); });
}

Ref<Tween> Tween::Jump(Ptr<Node> node, Vector3 to, float height, double seconds) {
    Node* raw = &*node;
    auto from = std::make_shared<Vector3>();
    Ref<Tween> jump = Progress(
        node, seconds, [=] { *from = raw->Position(); },
        [=](float t) {
            Vector3 position = t == 1 ? to : LerpUnclamped(*from, to, t);
            position.y += height * 4 * t * (1 - t);
            raw->SetPosition(position);
        });
    jump->SetEase(Ease::Linear);
    return jump;
}

Ref<Tween> Tween::Shake(Ptr<Node> node, double seconds, float strength, int swingsASecond, float randomness,
                        bool fadeOut) {
    // Each swing goes to the other side of the last one, more or less.
    int swings = std::max(static_cast<int>(std::ceil(swingsASecond * seconds)), 1);
    std::vector<Vector3> sides{{}};
    float degrees = Random::Range(0.0f, 360.0f);
    for (int i = 1; i < swings; ++i) {
        float fade = fadeOut ? 1 - static_cast<float>(i) / swings : 1, radians = degrees * DegreesToRadians;
        sides.push_back(Vector3(std::cos(radians), std::sin(radians)) * (strength * fade));
        degrees += 180 + Random::Range(-randomness, randomness);
    }
    sides.push_back({});

    Node* raw = &*node;
    auto from = std::make_shared<Vector3>();
    Ref<Tween> shake = Progress(
        node, seconds, [=] { *from = raw->LocalPosition(); },
        [=](float t) {
            float swing = t * swings;
            int side = std::min(static_cast<int>(swing), swings - 1);
            Vector3 offset = t == 1 ? Vector3() : Lerp(sides[side], sides[side + 1], swing - side);
            raw->SetLocalPosition(*from + raw->LocalRotation() * offset);
        });
    shake->SetEase(Ease::Linear);
    return shake;
}

// ---- sequences ----

Ref<TweenSequence> Tween::Sequence() {
    Ref<TweenSequence> sequence = Make<TweenSequence>();
    Launch(sequence);
    return sequence;
}

Ptr<TweenSequence> TweenSequence::Append(Ptr<Tween> tween) { return Insert(duration, tween); }

Ptr<TweenSequence> TweenSequence::Join(Ptr<Tween> tween) { return Insert(lastStart, tween); }

Ptr<TweenSequence> TweenSequence::Insert(double at, Ptr<Tween> tween) {
    if (tween == nullptr) return this;
    tween->inSequence = true;
    lastStart = Micros(std::max(at, 0.0));
    auto after = std::upper_bound(parts.begin(), parts.end(), lastStart,
                                  [](double start, const Part& part) { return start < part.start; });
    parts.insert(after, {lastStart, tween});
    duration = std::max(duration, Micros(lastStart + tween->Length()));
    return this;
}

Ptr<TweenSequence> TweenSequence::AppendInterval(double seconds) {
    lastStart = duration;
    duration = Micros(duration + std::max(seconds, 0.0));
    return this;
}

Ptr<TweenSequence> TweenSequence::AppendCallback(Callback<> call) {
    Ref<Tween> moment = Make<ValueTween<float>>(nullptr, Function<float>(), Callback<float>(), 0.0f, 0.0f, 0.0);
    moment->OnComplete(std::move(call));
    return Append(moment);
}

void TweenSequence::Show(int64_t run, double time) {
    for (int64_t passed = shownRun; passed < run && !ended; ++passed) {  // every part of the runs since the last step
        MoveTo(yoyo && passed % 2 ? 0 : duration);
        if (!yoyo && !ended) Rewind();
    }
    shownRun = run;
    MoveTo(ease == Ease::Linear ? time : duration * Share(time));  // a share is too coarse for exact times
}

void TweenSequence::MoveTo(double time) {
    const double from = std::exchange(shownTime, time);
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
    for (size_t i = parts.size(); i-- > 0 && !ended;) {
        const Ref<Tween> part = parts[i].tween;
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
    for (const Part& part : std::exchange(parts, {})) part.tween->End();
}
