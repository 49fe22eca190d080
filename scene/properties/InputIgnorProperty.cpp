#include "scene/properties/InputIgnorProperty.h"

#include <algorithm>

#include "engine/core/Slot.h"

namespace {

Slot<RefList<Node>> ignorObjList;

}  // namespace

void InputIgnorProperty::RegisterObj(Ptr<Node> obj) {
    if (obj) ignorObjList->push_back(obj);
}

void InputIgnorProperty::UnRegisterObj(Ptr<Node> obj) {
    auto found = std::find(ignorObjList->begin(), ignorObjList->end(), Ref<Node>(obj));
    if (found != ignorObjList->end()) ignorObjList->erase(found);
}

bool InputIgnorProperty::ExistIgnorObj() {
    std::erase_if(*ignorObjList, [](const Ref<Node>& each) { return !each; });  // destroyed without being removed
    return !ignorObjList->empty();
}

void InputIgnorProperty::ClearIgnorList() { ignorObjList->clear(); }
