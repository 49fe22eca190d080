// How a tree is cloned: first its nodes and components, then their fields, whose references lead into the copy.

#include "engine/object/Node.h"

// The copy enters the tree and becomes active last, so that no component is refreshed before its
// fields are set.
Ref<Node> Node::Clone(Ptr<Node> newParent, const std::string* newName) const {
    Ref<Node> copy = CopyTree();
    copy->CopyFields(*this);
    // The twins are plain pointers kept on the originals. Left there, a later clone of another
    // tree that refers to this one would be led into this copy.
    ForgetTwins();
    copy->name = newName ? *newName : name + "(Clone)";
    copy->Enter(newParent.Raw(), SIZE_MAX);
    copy->RefreshActive();
    if (copy->parent) copy->parent->TellTree();
    return copy;
}

Ref<Node> Node::CopyTree() const {
    Ref<Node> copy = Make<Node>(name);
    twin = copy.Raw();
    copy->tag = tag;
    copy->layer = layer;
    copy->active = active;
    copy->position = position;
    copy->rotation = rotation;
    copy->scale = scale;
    // Taken over whole, since the components below don't pass through AddComponent, which would
    // collect the bits but also refresh each one before its fields are there.
    copy->hooks = hooks;
    if (rect) copy->rect = std::make_unique<RectData>(*rect);
    // An original with a Growth becomes the model of its copy; any other passes on the model it
    // has itself.
    copy->model = growth != Growth::None ? Ref<Node>(const_cast<Node*>(this)) : model;
    copy->components.reserve(components.size());
    for (const Ref<Component>& component : components) {
        Ref<Component> made = component->type->make();
        made->type = component->type;
        made->node = copy.Raw();
        made->enabled = component->enabled;
        copy->components.push_back(std::move(made));
    }
    copy->children.reserve(children.size());
    for (const Ref<Node>& child : children) {
        if (child->dying) continue;
        Ref<Node> childCopy = child->CopyTree();
        childCopy->parent = copy.Raw();
        childCopy->siblings = &copy->children;
        copy->children.push_back(std::move(childCopy));
    }
    return copy;
}

// A component's twin is the one at the same index, which holds because CopyTree makes them in
// order. An object outside the cloned tree has no twin and is returned itself, and so is null.
Counted* Node::TwinOf(Counted* object) {
    if (Node* node = dynamic_cast<Node*>(object)) return node->twin ? node->twin : object;
    Component* component = dynamic_cast<Component*>(object);
    if (!component || !component->node || !component->node->twin) return object;
    Node* node = component->node;
    for (size_t i = 0; i < node->components.size(); ++i)
        if (node->components[i] == component) return node->twin->components[i].Raw();
    return object;
}

void Node::ForgetTwins() const {
    twin = nullptr;
    for (const Ref<Node>& child : children) child.Raw()->ForgetTwins();
}

namespace {

// A reference becomes what `twinOf` gives for it.
void CopyField(const FieldType& type, void* to, const void* from, Counted* (*twinOf)(Counted*)) {
    switch (type.kind) {
        case FieldType::Kind::Listeners: return;
        case FieldType::Kind::Reference: type.setReference(to, twinOf(type.getReference(from))); return;
        case FieldType::Kind::Record: {
            FieldList source, target;
            type.list(const_cast<void*>(from), source);
            // Both lists come from the same type, so equal indices mean the same field.
            type.list(to, target);
            for (size_t i = 0; i < source.fields.size(); ++i)
                CopyField(*source.fields[i].type, target.fields[i].member, source.fields[i].member, twinOf);
            return;
        }
        case FieldType::Kind::List:
            // Copied one by one, because a copy of the whole list would leave its references
            // pointing at the original's objects.
            if (type.element->kind == FieldType::Kind::Reference || type.element->kind == FieldType::Kind::Record) {
                size_t count = type.count(from);
                type.resize(to, count);
                for (size_t i = 0; i < count; ++i)
                    CopyField(*type.element, type.at(to, i), type.at(const_cast<void*>(from), i), twinOf);
                return;
            }
            [[fallthrough]];
        default: type.copy(to, from);
    }
}

}  // namespace

void Node::CopyFields(const Node& original) {
    static FieldList source, target;  // their memory is used again; nothing below them clones
    for (size_t i = 0; i < components.size(); ++i) {
        // Cleared for each component; the children are visited after this loop, when both lists
        // are free again.
        source.fields.clear();
        target.fields.clear();
        original.components[i]->ListFields(source);
        components[i]->ListFields(target);
        for (size_t f = 0; f < source.fields.size(); ++f)
            CopyField(*source.fields[f].type, target.fields[f].member, source.fields[f].member, TwinOf);
    }
    auto copy = children.begin();
    for (const Ref<Node>& child : original.children) {
        // CopyTree left dying children out, so the copy's iterator stays put here: for A, dying B
        // and C, the second copy is paired with C.
        if (child->dying) continue;
        (*copy)->CopyFields(*child.Raw());
        ++copy;
    }
}
