#pragma once
// Holds one object of a scene for an entity: makes or adopts it, moves, shows and destroys it. Without an object, or
// after it died with its parent, everything here does nothing and answers none.

#include <string>

#include "engine/object/Node.h"

class GameObjectProperty : public Counted {
public:
    explicit GameObjectProperty(std::string name = "None") : name(std::move(name)) {}

    const std::string& Name() const { return name; }
    void SetName(std::string newName);  // the object's as well
    Ptr<Node> Target() const { return target; }

    // Unless there is an object already.
    virtual void CreateTarget();
    void CreateTarget(const std::string& newName);
    void CreateTarget(Ref<Node> existing);
    virtual void DestroyTarget();  // derived classes also release what else they hold, even if the object is dead
    void Dispose() { DestroyTarget(); }

    Ptr<Node> GetChildByPath(const std::string& path) const;
    void SetParent(Ptr<Node> parent, bool keepWorldPlace);
    void SetParent(const GameObjectProperty& parent, bool keepWorldPlace) {
        SetParent(parent.Target(), keepWorldPlace);
    }
    void RemoveFromParent();
    bool Active() const { return target && target->IsActive(); }
    void SetActive(bool active);

    virtual void SetPosition(const Vector3& position);  // in the world
    void SetLocationPosition(const Vector3& position);  // in its parent
    virtual void SetForward(const Vector3& forward);    // zero changes nothing
    virtual void RotateAround(const Vector3& ownAxis, float angle);
    void SetLocalScale(float scale);
    void SetLocalRotate(const Vector3& angles);
    template <class T>
    Ptr<T> EnsureGetComponent() {
        return target ? target->GetOrAdd<T>() : nullptr;
    }

protected:
    Ref<Node> target;

private:
    std::string name;
};
