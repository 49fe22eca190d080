/*
 * Keeps one list for callers to add nodes to and take them from; the question whether one is left
 * first sweeps out the dead ones.
 */
#include "scene/properties/InputIgnorProperty.h"

#include <algorithm>

#include "engine/core/Slot.h"

namespace {

Slot<RefList<Node>> coveringObjects;

}  // namespace

void InputIgnorProperty::RegisterObj(Ptr<Node> obj) {
    if (obj) coveringObjects->push_back(obj);
}

void InputIgnorProperty::UnRegisterObj(Ptr<Node> obj) {
    auto found = std::find(coveringObjects->begin(), coveringObjects->end(), Ref<Node>(obj));
    // Takes out one entry, so a node registered twice still counts once.
    if (found != coveringObjects->end()) coveringObjects->erase(found);
}

bool InputIgnorProperty::ExistIgnorObj() {
    std::erase_if(*coveringObjects, [](const Ref<Node>& each) { return !each; });  // destroyed without being removed
    return !coveringObjects->empty();
}

void InputIgnorProperty::ClearIgnorList() { coveringObjects->clear(); }
