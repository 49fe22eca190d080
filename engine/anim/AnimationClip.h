#pragma once
// A drawn animation: curves that write stored fields of a node's tree by name, and texts that it sends at certain
// times.

#include <optional>

#include "engine/anim/Curve.h"
#include "engine/assets/Asset.h"
#include "engine/object/Node.h"

struct ClipCurve {
    std::string Path;       // of a node below; empty: the node itself
    std::string Component;  // class name; empty: the node's own place and activity
    // A float, bool or integer, or one part of a vector or colour: "fillAmount", "color.a", "position.x".
    std::string Field;
    Curve Values;
    void ListFields(Fields& f) { f("path", Path)("component", Component)("field", Field)("values", Values); }
};

struct ClipText {
    float Time = 0;
    std::string Text;
    void ListFields(Fields& f) { f("time", Time)("text", Text); }
};

class AnimationClip : public Asset {
public:
    float Length = 0.5f;   // seconds, like all times here
    float FrameRate = 60;  // only for what counts in frames, like WeaponTrail: the clip itself plays smoothly
    bool Loop = false;
    std::vector<ClipCurve> Curves;
    std::vector<ClipText> Texts;

    void ListFields(Fields& f) override;
};

// The length in seconds of any animation that nobody has drawn yet.
constexpr float UndrawnLength = 0.5f;

// Receives the texts of the clips that play on its node.
class ClipListener {
public:
    virtual void OnClipText(const std::string& text) = 0;

protected:
    ~ClipListener() = default;
};

struct PlaceField;

// A clip's curves, found on a tree once and then shown often.
class ClipPose {
public:
    void Show(Ptr<Node> root, Ptr<AnimationClip> clip, double time);
    // Sends the texts between two moments; a looping clip sends them again in each round.
    static void SendTexts(Ptr<Node> root, Ptr<AnimationClip> clip, double from, double to);

private:
    struct Target {
        const Curve* values;
        Weak<Node> node;
        Weak<Component> component;
        // Either a field of the node itself, and which part of it ...
        const PlaceField* place = nullptr;
        int part = -1;
        // ... or a number of the component.
        const FieldType* type = nullptr;
        void* member = nullptr;
    };
    void Bind(Ptr<Node> root);
    static std::optional<Target> Find(Ptr<Node> root, const ClipCurve& curve);
    static std::optional<Target> FindOnNode(Ptr<Node> node, std::string_view field, int part);
    static std::optional<Target> FindInComponent(Ptr<Component> component, std::string_view field, int part);

    Ref<AnimationClip> bound;
    std::vector<Target> targets;
};
