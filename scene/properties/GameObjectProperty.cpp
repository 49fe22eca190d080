/*
 * Passes calls on to one node and tests the reference before each use, because the node can go at
 * any time without this class being told. The name is stored apart from the node, so it outlives
 * the node and names the next one made here. The three ways to create fill an empty reference
 * only; to replace a node, call DestroyTarget first.
 */
#include "scene/properties/GameObjectProperty.h"

#include "foundation/utils/extensions/GameObjectExtension.h"

void GameObjectProperty::SetName(std::string newName) {
    name = std::move(newName);
    if (target) target->SetName(name);
}

void GameObjectProperty::CreateTarget() {
    if (!target) target = Node::Create(name);
}

void GameObjectProperty::CreateTarget(const std::string& newName) {
    // Tested before the name changes, so a refused call leaves both the node and its name as they
    // were.
    if (target) return;
    name = newName;
    CreateTarget();
}

void GameObjectProperty::CreateTarget(Ref<Node> existing) {
    if (!target) target = std::move(existing);
}

void GameObjectProperty::DestroyTarget() { Destroy(std::exchange(target, nullptr)); }

Ptr<Node> GameObjectProperty::GetChildByPath(const std::string& path) const {
    return target ? GameObjectExtension::FindChildByPath(target, path) : nullptr;
}

void GameObjectProperty::SetParent(Ptr<Node> parent, bool keepWorldPlace) {
    if (target && parent) target->SetParent(parent, keepWorldPlace);
}

void GameObjectProperty::RemoveFromParent() {
    // Goes to the node directly, since this class's own SetParent ignores a null parent.
    if (target) target->SetParent(nullptr, /*keepWorldPlace=*/true);
}

void GameObjectProperty::SetActive(bool active) {
    if (target) target->SetActive(active);
}

void GameObjectProperty::SetPosition(const Vector3& position) {
    if (target) target->SetPosition(position);
}

void GameObjectProperty::SetLocationPosition(const Vector3& position) {
    if (target) target->SetLocalPosition(position);
}

void GameObjectProperty::SetForward(const Vector3& forward) {
    if (target && forward != Vector3::Zero) target->SetForward(forward);
}

void GameObjectProperty::RotateAround(const Vector3& ownAxis, float angle) {
    if (target) target->TurnAbout(ownAxis, angle);
}

void GameObjectProperty::SetLocalScale(float scale) {
    if (target) target->SetLocalScale({scale, scale, scale});
}

void GameObjectProperty::SetLocalRotate(const Vector3& angles) {
    if (target) target->SetLocalRotation(Quaternion::Euler(angles));
}
