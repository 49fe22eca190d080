#pragma once
// Binding: how a view takes the parts of its template.
//
//   mLblTitle = Bind<Text>(root, "Top/mLblTitle");
//
// A template that nobody has drawn yet is open: binding a missing part creates it, in the template too (it "grows").
// Searching never creates anything, and in drawn templates a missing part is none.
//
// A composed control creates its own parts when it grows:
//
//   void UIButton::OnGrown() override {
//       GrowSize(this, {200, 60});
//       label = Bind<Text>(GetNode(), "Text");
//   }

#include "engine/object/Node.h"

struct BoundPart {
    const ComponentType* type = nullptr;       // none: the node alone
    bool (*isOn)(const Node& node) = nullptr;  // whether a node has it
};
template <class T>
BoundPart BoundPartOf() {
    if constexpr (std::is_same_v<T, Node>)
        return {};
    else
        return {&ComponentTypeOf<T>(), [](const Node& node) { return node.Get<T>() != nullptr; }};
}
Ptr<Node> BindNode(Ptr<Node> root, std::string_view path, const BoundPart& part);
std::vector<Ref<Node>> BindNodes(Ptr<Node> root, std::string_view path, size_t count, const BoundPart& part);

// A component, or a Node, at a path below the root; "" is the root itself.
template <class T>
Ptr<T> Bind(Ptr<Node> root, std::string_view path) {
    Ptr<Node> node = BindNode(root, path, BoundPartOf<T>());
    if constexpr (std::is_same_v<T, Node>)
        return node;
    else
        return node != nullptr ? node->Get<T>() : nullptr;
}

// All children of the path's last name, in order. An open tree grows as many as it lacks.
template <class T>
std::vector<Ref<T>> BindAll(Ptr<Node> root, std::string_view path, size_t count) {
    std::vector<Ref<T>> parts;
    for (const Ref<Node>& node : BindNodes(root, path, count, BoundPartOf<T>()))
        if (Ptr<T> part = Bind<T>(node, ""); part != nullptr) parts.push_back(part);
    return parts;
}

// The size of a grown control, unless one was stated.
void GrowSize(Ptr<Component> control, Vector2 size);

// Makes a template's tree an open one.
void LetGrow(Ptr<Node> tree);
bool MayGrow(Ptr<Node> tree);

// What has grown so far, as "mailreadview/Top/mLblTitle (Text)": what is left to be drawn.
std::vector<std::string> GrownParts();
