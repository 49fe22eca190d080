#pragma once
// A picture of one's own, cut out of a texture that belongs to somebody else.

#include "engine/draw/Sprite.h"

class SpriteProperty : public Counted {
public:
    explicit SpriteProperty(std::string name) : Name(std::move(name)) {}

    std::string Name;  // the next sprite's as well
    Ptr<Sprite> Target() const { return target; }

    // The part that begins so many pixels from the texture's left and top; without a size, or when it can't be cut out, all
    // of the texture.
    bool CreateTarget(Ptr<Texture> texture, int32_t startX = 0, int32_t startY = 0, int32_t width = 0,
                      int32_t height = 0);
    void DestroyTarget();  // also for those who still show it
    void Dispose() { DestroyTarget(); }

private:
    Ref<Sprite> target;
};
