/*
 * Moves an object along a path by tweens that run from 0 to 1 and are chained in a sequence.
 * PathAnimation goes from waypoint to waypoint and reads their places anew at each step.
 * PathAnimationV2 goes through separate sections, each a line or a curve, whose points are
 * computed when the sequence is built. In both, PlayMoveSequence puts the object at the start,
 * stops an earlier run and builds a new sequence, which StopMoving can end.
 */
#include "scene/scripts/PathAnimation.h"

#include "engine/anim/Animator.h"
#include "engine/core/Log.h"

namespace {

// Seconds that it stands at the start of each line or curve; nothing depends on them.
constexpr double pauseAtStart = 0.1;

// An empty state leaves the animator with what it is playing.
void PlayState(Ptr<Node> node, const std::string& state) {
    if (state.empty()) return;
    if (Ptr<Animator> animator = node->GetBelow<Animator>(); animator != nullptr) animator->Play(state);
}

Ref<Tween> ShareTween(Ptr<Component> owner, double seconds, Callback<float> show) {
    return Tween::Value<float>(owner, 0, 1, seconds, std::move(show));
}

}  // namespace

// ---- waypoints ----

void PathAnimation::OnStart() {
    if (AlwaysPlay) PlayMoveSequence();
}

void PathAnimation::StopMoving() {
    // The member is emptied before the tween is killed, so a further call finds nothing to stop.
    if (Ref<Tween> running = std::exchange(sequence, nullptr)) running->Kill();
}

void PathAnimation::PlayMoveSequence() {
    // Returns before anything is stopped: without a first waypoint, an earlier run goes on.
    if (MovePaths.empty() || !MovePaths[0]) return;
    GetNode()->SetPosition(MovePaths[0]->Position());
    GetNode()->SetRotation(MovePaths[0]->Rotation());
    // No part has this number, so the first step counts as a change of part and starts its clip,
    // even when the last run ended in part 0.
    current = SIZE_MAX;
    StopMoving();
    Ref<TweenSequence> newSequence = Tween::Sequence();
    // A part needs two waypoints and a duration; the shorter list decides. Four waypoints with two
    // durations give two parts, and the last waypoint isn't reached.
    for (size_t i = 0; i + 1 < MovePaths.size() && i < MoveDurations.size(); ++i)
        newSequence->Append(ShareTween(this, MoveDurations[i], {this, [this, i](float share) { Show(i, share); }}));
    newSequence->SetLoops(MoveLoops);
    sequence = newSequence;
}

void PathAnimation::Show(size_t part, float share) {
    // This is called at each step of the tween, but the clip starts only when the part changes. If
    // a single part is looped, its clip isn't started again.
    if (std::exchange(current, part) != part && part < AnimationClips.size())
        PlayState(GetNode(), AnimationClips[part]);
    // The next waypoint exists because PlayMoveSequence made parts only up to the last but one;
    // MovePaths mustn't get shorter while it plays. If one of the two is missing, the object
    // stands still for the duration of the part.
    const Ref<Node>&from = MovePaths[part], &to = MovePaths[part + 1];
    if (!from || !to) return;
    GetNode()->SetPosition(Lerp(from->Position(), to->Position(), share));
    // Parts without an entry keep the rotation that the object has.
    if (part < LerpRotations.size() && LerpRotations[part])
        GetNode()->SetRotation(Quaternion::Lerp(from->Rotation(), to->Rotation(), share));
}

void PathAnimation::ListFields(Fields& f) {
    f("movePaths", MovePaths)("moveDurations", MoveDurations)("lerpRotations", LerpRotations);
    f("animationClips", AnimationClips)("moveLoops", MoveLoops)("alwaysPlay", AlwaysPlay);
}

// ---- lines and curves ----

void PathAnimationV2::OnStart() {
    if (AlwaysPlay) PlayMoveSequence();
}

void PathAnimationV2::StopMoving() {
    if (Ref<TweenSequence> running = std::exchange(sequence, nullptr)) running->Kill();
}

void PathAnimationV2::PlayMoveSequence() {
    if (PathDatas.empty()) return;
    if (const Ref<Node>& start = PathDatas[0].StartPoint) {
        GetNode()->SetPosition(start->Position());
        GetNode()->SetRotation(start->Rotation());
    }
    StopMoving();
    // The new sequence goes into the member at once, because the Append methods below add to it.
    sequence = Tween::Sequence();
    for (const SectionData& section : PathDatas) {
        // Such a section takes no time: the next one follows directly.
        if (!section.StartPoint || !section.EndPoint) {
            Log::Error("A start or an end is missing");
            continue;
        }
        if (section.BezierControlPoint)
            AppendCurve(section);
        else
            AppendLine(section);
    }
    sequence->SetLoops(LoopNum);
}

// Its state begins, and the object stands where `place` puts it for a moment.
void PathAnimationV2::AppendStart(const SectionData& section, Callback<> place) {
    // The state is copied, so the callback doesn't depend on the section, which may change or
    // vanish before it runs. As part of the sequence, it runs before the pause that follows.
    sequence->AppendCallback({this, [this, state = section.PlayAnimationState] { PlayState(GetNode(), state); }});
    // The pause comes on top of the section's duration: a line of 2 seconds takes 2.1.
    sequence->Append(ShareTween(this, pauseAtStart, {this, [place](float) { place(); }}));
}

void PathAnimationV2::AppendLine(const SectionData& section) {
    // Read once, now: moving the two nodes later doesn't change the line, unlike in PathAnimation.
    const Vector3 from = section.StartPoint->Position(), to = section.EndPoint->Position();
    const Quaternion fromTurn = section.StartPoint->Rotation(), toTurn = section.EndPoint->Rotation();
    AppendStart(section, {this, [=, this] {
                              GetNode()->SetPosition(from);
                              GetNode()->SetRotation(fromTurn);
                          }});
    const auto advance = [=, this, rotates = section.LerpRotation](float share) {
        GetNode()->SetPosition(Lerp(from, to, share));
        if (rotates) GetNode()->SetRotation(Quaternion::Lerp(fromTurn, toTurn, share));
    };
    sequence->Append(ShareTween(this, section.Duration, {this, advance}));
}

void PathAnimationV2::AppendCurve(const SectionData& section) {
    const std::vector<Vector3> points =
        GetBeizerPointList(section.StartPoint->Position(), section.BezierControlPoint->Position(),
                           section.EndPoint->Position(), section.BezierSegmentNum);
    // A negative number of segments gives no points. The section is then left out entirely, with
    // its state and its pause.
    if (points.empty()) return;
    // The start is held as a node and read while the pause plays, whereas the points of the curve
    // are already fixed. LerpRotation isn't used for curves, since the object faces the way it
    // moves.
    AppendStart(section, {this, [this, start = section.StartPoint] {
                              GetNode()->SetPosition(start->Position());
                              GetNode()->SetForward(start->Forward());
                          }});
    const double pieceSeconds = section.Duration / static_cast<double>(points.size());
    // Five points make four straight pieces. A single point makes none, so only the pause remains.
    for (size_t i = 0; i + 1 < points.size(); ++i)
        sequence->Append(
            ShareTween(this, pieceSeconds, {this, [this, from = points[i], to = points[i + 1]](float share) {
                                                GetNode()->SetPosition(Lerp(from, to, share));
                                                // Two equal points give no direction to face, so the
                                                // object keeps its last one.
                                                if (from != to) GetNode()->SetForward(to - from);
                                            }}));
}

void PathAnimationV2::SectionData::ListFields(Fields& f) {
    f("startPoint", StartPoint)("endPoint", EndPoint)("bezierControlPoint", BezierControlPoint)("duration", Duration);
    f("bezierSegmentNum", BezierSegmentNum)("lerpRotation", LerpRotation)("playAnimationState", PlayAnimationState);
}

void PathAnimationV2::ListFields(Fields& f) { f("pathDatas", PathDatas)("loopNum", LoopNum)("alwaysPlay", AlwaysPlay); }

// Points on a quadratic Bezier curve, both ends included: n segments give n + 1 points. The
// control point pulls the curve towards itself, but the curve generally doesn't pass through it.
std::vector<Vector3> GetBeizerPointList(const Vector3& startPoint, const Vector3& controlPoint, const Vector3& endPoint,
                                        int32_t segmentNum) {
    // Without this, t would be 0 / 0 below.
    if (segmentNum == 0) return {startPoint};
    std::vector<Vector3> points;
    for (int32_t i = 0; i <= segmentNum; ++i) {
        const float t = static_cast<float>(i) / static_cast<float>(segmentNum), rest = 1 - t;
        // The three weights add up to 1. With 2 segments the middle point has t = 0.5 and the
        // weights 0.25, 0.5 and 0.25: from 0 over 4 to 8 it lies at 4.
        points.push_back(startPoint * (rest * rest) + controlPoint * (2 * rest * t) + endPoint * (t * t));
    }
    return points;
}
