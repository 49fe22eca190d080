/*
 * Plays clips on a tree of nodes by writing fields that are named in text. When ClipPose::Show
 * gets a new clip, Bind looks up each curve's node, component and field once and keeps a target
 * for it; later calls with the same clip only sample the curves and write through these targets.
 * Nodes and components are held weakly, so one that has been destroyed is passed over. SendTexts
 * stands apart: it keeps no state and hands the clip's texts to the listeners at the root.
 */
#include "engine/anim/AnimationClip.h"

#include <functional>

#include "engine/core/LiveObjects.h"
#include "engine/core/Log.h"

void AnimationClip::ListFields(Fields& f) {
    f("length", Length)("frameRate", FrameRate)("loop", Loop)("curves", Curves)("texts", Texts);
}

// What a clip can change of a node itself, part by part.
struct PlaceField {
    std::string_view name;
    int parts;
    void (*set)(Node& node, int part, float value);
};

namespace {

// Doesn't set a value that is there already: many clips stand still for most of their time.
template <auto Get, auto Set>
void SetPart(Node& node, int part, float value) {
    // The node's setter takes the whole value, so one part is changed in a copy and the others go
    // back as they were read.
    auto parts = std::invoke(Get, node);
    if (parts[part] == value) return;
    parts[part] = value;
    std::invoke(Set, node, parts);
}
// Angles are read back from the rotation, which names an x beyond 90 degrees otherwise: clips keep x within that.
Vector3 Angles(const Node& node) { return node.LocalRotation().EulerAngles(); }
void SetAngles(Node& node, Vector3 angles) { node.SetLocalRotation(Quaternion::Euler(angles)); }

const PlaceField placeFields[] = {
    {"position", 3, &SetPart<&Node::LocalPosition, &Node::SetLocalPosition>},
    {"angles", 3, &SetPart<&Angles, &SetAngles>},
    {"scale", 3, &SetPart<&Node::LocalScale, &Node::SetLocalScale>},
    {"anchoredPosition", 2, &SetPart<&Node::AnchoredPosition, &Node::SetAnchoredPosition>},
    {"size", 2, &SetPart<&Node::SizeDelta, &Node::SetSizeDelta>},
    {"active", 1, [](Node& node, int, float value) { node.SetActive(value > 0.5f); }},
};

// Which of its floats "x", "g" or "width" names; -1 for none.
int PartIndex(std::string_view part) {
    constexpr std::string_view names[][4] = {{"x", "y", "z", "w"}, {"r", "g", "b", "a"}, {"x", "y", "width", "height"}};
    for (const auto& set : names)
        for (int i = 0; i < 4; ++i)
            if (set[i] == part) return i;
    return -1;
}

}  // namespace

std::optional<ClipPose::Target> ClipPose::Find(Ptr<Node> root, const ClipCurve& curve) {
    Ptr<Node> node = curve.Path.empty() ? root : root->Find(curve.Path);
    if (!node) return {};
    const std::string_view name = curve.Field;
    // "color.a" is split into the field "color" and part 3; "fillAmount" has no dot and gives part
    // -1, which stands for the whole field.
    const size_t dot = name.find('.');
    const std::string_view field = name.substr(0, dot);
    const int part = dot == name.npos ? -1 : PartIndex(name.substr(dot + 1));
    if (curve.Component.empty()) return FindOnNode(node, field, part);
    // The first component of the class decides: if it lacks the field, a second one isn't tried.
    for (const Ref<Component>& each : node->Components())
        if (const Component& component = *each; TypeName(typeid(component)) == curve.Component)
            return FindInComponent(each, field, part);
    return {};
}

std::optional<ClipPose::Target> ClipPose::FindOnNode(Ptr<Node> node, std::string_view field, int part) {
    const auto place = std::ranges::find(placeFields, field, &PlaceField::name);
    // "position.w" gives part 3 and is refused, as position has only parts 0 to 2. A missing part
    // passes only for "active", whose setter ignores it.
    if (place == std::end(placeFields) || part >= place->parts || (part < 0 && place->parts > 1)) return {};
    Target target;
    target.node = node.Raw();
    target.place = place;
    target.part = part;
    return target;
}

std::optional<ClipPose::Target> ClipPose::FindInComponent(Ptr<Component> component, std::string_view field, int part) {
    const FieldList fields(*component);
    const Field* found = fields.Find(field);
    if (!found) return {};
    Target target;
    target.component = component.Raw();
    target.type = found->type;
    target.member = found->member;
    if (found->type->kind == FieldType::Kind::Floats) {
        if (part < 0 || part >= found->type->floats) return {};
        // From here on the target is a plain float: for "color.a", member points three floats
        // further in.
        target.type = &FieldTypeOf<float>();
        target.member = static_cast<float*>(found->member) + part;
    }
    // SetNumber relies on one of the two setters being there, so a field that takes no number is
    // refused here.
    if (!target.type->setNumber && !target.type->setInteger) return {};
    return target;
}

void ClipPose::Bind(Ptr<Node> root) {
    targets.clear();
    for (const ClipCurve& curve : bound->Curves)
        if (std::optional<Target> target = Find(root, curve)) {
            // Points into the clip's own curves. bound keeps the clip alive, but its Curves must
            // not be resized while targets point there.
            target->values = &curve.Values;
            targets.push_back(std::move(*target));
        } else {
            Log::Warning("clip {0}: {1} has no \"{2}\" {3}.{4}", bound->Name(), root->Name(), curve.Path,
                         curve.Component, curve.Field);
        }
}

namespace {

// Where a clip stands after so many seconds.
float MomentOf(const AnimationClip& clip, double time) {
    // With Length 2 and time 5, floor(2.5) is 2, and 5 - 4 leaves 1. A time of -0.5 gives 1.5.
    if (clip.Loop && clip.Length > 0) return static_cast<float>(time - std::floor(time / clip.Length) * clip.Length);
    return static_cast<float>(std::clamp<double>(time, 0, std::max(clip.Length, 0.0f)));
}

void SetNumber(const FieldType& type, void* member, float value) {
    if (type.setNumber)
        type.setNumber(member, value);
    else
        type.setInteger(member, std::llround(value));
}

// Those that a clip sends between two moments.
std::vector<std::string> TextsBetween(const AnimationClip& clip, double from, double to) {
    // With a looping Length of 2 and a text at 0.5, a step from 1.8 to 4.6 covers rounds 0 to 2:
    // 0.5 is already past, while 2.5 and 4.5 are sent.
    const double roundLength = clip.Loop ? clip.Length : 0;
    const int firstRound = roundLength > 0 ? static_cast<int>(from / roundLength) : 0,
              lastRound = roundLength > 0 ? static_cast<int>(to / roundLength) : 0;
    std::vector<std::string> texts;
    for (int round = firstRound; round <= lastRound; ++round)
        for (const ClipText& text : clip.Texts) {
            const double time = round * roundLength + text.Time;
            // The start of a step is left out and its end taken in, so steps that follow each
            // other send a text once. A step from 0 has none before it, so it also sends a text at
            // time 0.
            const bool wasSent = time < from || (time == from && from > 0);  // by the last step
            if (!wasSent && time <= to) texts.push_back(text.Text);
        }
    return texts;
}

}  // namespace

void ClipPose::Show(Ptr<Node> root, Ptr<AnimationClip> clip, double time) {
    // Only the clip is compared and not root, so a pose has to stay with one tree.
    if (bound != clip.Raw()) {
        bound = clip;
        if (clip) Bind(root);
    }
    if (!clip) return;
    const float moment = MomentOf(*clip, time);
    std::vector<Ref<Component>> changed;
    for (const Target& target : targets) {
        const float value = target.values->At(moment);
        if (target.place) {
            if (Ref<Node> node = target.node.Lock()) target.place->set(*node, target.part, value);
            continue;
        }
        Ref<Component> component = target.component.Lock();
        if (!component) continue;
        SetNumber(*target.type, target.member, value);
        // A colour with four curves comes by here four times, but its component gets one
        // OnAnimated, after all values are written.
        if (std::find(changed.begin(), changed.end(), component) == changed.end()) changed.push_back(component);
    }
    for (const Ref<Component>& component : changed) component->OnAnimated();
}

void ClipPose::SendTexts(Ptr<Node> root, Ptr<AnimationClip> clip, double from, double to) {
    if (!clip || clip->Texts.empty() || to <= from) return;  // backwards it sends none
    std::vector<Ref<ClipListener>> listeners = root->GetAll<ClipListener>();
    if (listeners.empty()) return;
    for (const std::string& text : TextsBetween(*clip, from, to))
        for (const Ref<ClipListener>& listener : listeners) listener->OnClipText(text);
}
