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

bool ClipPose::Find(Ptr<Node> root, const ClipCurve& curve, Target& target) const {
    Ptr<Node> node = curve.Path.empty() ? root : root->Find(curve.Path);
    if (!node) return false;
    target.values = &curve.Values;
    target.node = node.Raw();
    std::string_view name = curve.Field;
    size_t dot = name.find('.');
    target.part = dot == std::string::npos ? -1 : PartIndex(name.substr(dot + 1));
    name = name.substr(0, dot);
    if (curve.Component.empty()) {
        for (const PlaceField& place : placeFields)
            if (place.name == name) target.place = &place;
        return target.place && target.part < target.place->parts && (target.part >= 0 || target.place->parts == 1);
    }
    for (const Ref<Component>& component : node->Components()) {
        Component& each = *component;
        if (TypeName(typeid(each)) != curve.Component) continue;
        FieldList fields(each);
        const Field* field = fields.Find(name);
        if (!field) return false;
        target.component = component;
        target.type = field->type;
        target.member = field->member;
        if (field->type->kind == FieldType::Kind::Floats) {
            if (target.part < 0 || target.part >= field->type->floats) return false;
            target.type = &FieldTypeOf<float>();
            target.member = static_cast<float*>(field->member) + target.part;
        }
        return target.type->setNumber || target.type->setInteger;
    }
    return false;
}

void ClipPose::Bind(Ptr<Node> root) {
    targets.clear();
    for (const ClipCurve& curve : bound->Curves) {
        Target target;
        if (Find(root, curve, target))
            targets.push_back(std::move(target));
        else
            Log::Warning("clip {0}: {1} has no \"{2}\" {3}.{4}", bound->Name(), root->Name(), curve.Path,
                         curve.Component, curve.Field);
    }
}

void ClipPose::Show(Ptr<Node> root, Ptr<AnimationClip> clip, double time) {
    if (bound != clip.Raw()) {
        bound = clip;
        if (clip) Bind(root);
    }
    if (!clip) return;
    float at = static_cast<float>(clip->Loop && clip->Length > 0 ? time - std::floor(time / clip->Length) * clip->Length
                                                                 : std::clamp<double>(time, 0, clip->Length));
    std::vector<Ref<Component>> changed;
    for (const Target& target : targets) {
        float value = target.values->At(at);
        if (target.place) {
            if (Ref<Node> node = target.node.Lock()) target.place->set(*node, target.part, value);
            continue;
        }
        Ref<Component> component = target.component.Lock();
        if (!component) continue;
        if (target.type->setNumber)
            target.type->setNumber(target.member, value);
        else
            target.type->setInteger(target.member, std::llround(value));
        if (std::find(changed.begin(), changed.end(), component) == changed.end()) changed.push_back(component);
    }
    for (const Ref<Component>& component : changed) component->OnAnimated();
}

void ClipPose::SendTexts(Ptr<Node> root, Ptr<AnimationClip> clip, double from, double to) {
    if (!clip || clip->Texts.empty() || to <= from) return;  // backwards it sends none
    std::vector<Ref<ClipListener>> listeners = root->GetAll<ClipListener>();
    if (listeners.empty()) return;
    double length = clip->Length;
    int rounds = clip->Loop && length > 0 ? static_cast<int>(to / length) : 0;
    for (int round = clip->Loop && length > 0 ? static_cast<int>(from / length) : 0; round <= rounds; ++round)
        for (const ClipText& text : clip->Texts) {
            double at = round * length + text.Time;
            if (at > to || at < from || (at == from && from > 0)) continue;  // at `from`, the last step has sent it
            for (const Ref<ClipListener>& listener : listeners) listener->OnClipText(text.Text);
        }
}
