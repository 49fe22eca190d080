#pragma once
// Objects that keep the fingers away from the scene while any of them lives, such as a window that covers it.

#include "engine/object/Node.h"

namespace InputIgnorProperty {

void RegisterObj(Ptr<Node> obj);  // twice counts twice
void UnRegisterObj(Ptr<Node> obj);
bool ExistIgnorObj();
void ClearIgnorList();  // when the scene changes: what outlives it no longer counts

}  // namespace InputIgnorProperty

// While it is on, fingers don't reach the scene.
class IgnorInputObject : public Component {
public:
    void OnEnable() override { InputIgnorProperty::RegisterObj(GetNode()); }
    void OnDisable() override { InputIgnorProperty::UnRegisterObj(GetNode()); }
};
