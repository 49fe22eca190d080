#pragma once
// Scripts of templates that move their object along a drawn path, a timed part after another, over and over.
// Nobody uses them yet.

#include "engine/anim/Tween.h"
#include "engine/object/Node.h"

class Animator;

// Moves from waypoint to waypoint, while these may move as well. The lists may be shorter than the path.
class PathAnimation : public Component {
public:
    std::vector<Ref<Node>> MovePaths;
    std::vector<float> MoveDurations;         // seconds, part by part
    std::vector<int32_t> LerpRotations;       // 1: the part also turns the object
    std::vector<std::string> AnimationClips;  // an animator's state, which begins with a part
    int32_t MoveLoops = Tween::Endless;
    bool AlwaysPlay = true;  // begins by itself

    void PlayMoveSequence();

    void OnStart() override;
    void OnDestroy() override { StopMoving(); }
    void ListFields(Fields& f) override;

private:
    void StopMoving();
    void Show(size_t part, float share);

    Ref<Tween> sequence;
    size_t current = SIZE_MAX;
};

// From point to point, straight or in a curve, as they stood when it began.
class PathAnimationV2 : public Component {
public:
    struct SectionData {
        Ref<Node> StartPoint, EndPoint, BezierControlPoint;  // none: straight
        float Duration = 0;
        int32_t BezierSegmentNum = 10;
        bool LerpRotation = false;  // of a straight one; in a curve the object looks ahead
        std::string PlayAnimationState;
        void ListFields(Fields& f);
    };
    std::vector<SectionData> PathDatas;
    int32_t LoopNum = Tween::Endless;
    bool AlwaysPlay = true;  // begins by itself

    void PlayMoveSequence();

    void OnStart() override;
    void OnDestroy() override { StopMoving(); }
    void ListFields(Fields& f) override;

private:
    void StopMoving();
    void AppendStart(const SectionData& section, Callback<> place);
    void AppendLine(const SectionData& section);
    void AppendCurve(const SectionData& section);

    Ref<TweenSequence> sequence;
};

// Points of a curve that a control point pulls at, with both ends; the start alone for 0 pieces.
std::vector<Vector3> GetBeizerPointList(const Vector3& startPoint, const Vector3& controlPoint, const Vector3& endPoint,
                                        int32_t segmentNum);
