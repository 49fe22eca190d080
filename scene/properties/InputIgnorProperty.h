#pragma once
// Objects that keep the fingers away from the scene while any of them lives, such as a window that covers it.

#include "engine/object/Node.h"

namespace InputIgnorProperty {

void RegisterObj(Ptr<Node> obj);  // twice counts twice
void UnRegisterObj(Ptr<Node> obj);
bool ExistIgnorObj();
void ClearIgnorList();

}  // namespace InputIgnorProperty
