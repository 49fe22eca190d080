#pragma once

// A component that remembers by name which sprite it shows.
class IComponentWithSpriteReference {
public:
    virtual void SpriteToSpriteName() = 0;
    virtual void SpriteNameToSprite() = 0;     // looks the sprite up again; nobody calls it
    virtual bool IsSpriteMissing() const = 0;  // nobody calls it

protected:
    ~IComponentWithSpriteReference() = default;
};
