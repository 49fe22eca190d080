#pragma once
// A sprite of its own, cut out of a texture that others own.

#include "engine/draw/Sprite.h"

class SpriteProperty : public Counted {
public:
    explicit SpriteProperty(std::string name) : Name(std::move(name)) {}

    std::string Name;  // the next sprite's as well
    Ptr<Sprite> Target() const { return target; }

    // Shows the part that begins at `startX` and `startY`, in pixels from the texture's left and top. Without a size,
    // or if that part can't be cut out, it shows the whole texture.
    bool CreateTarget(Ptr<Texture> texture, int32_t startX = 0, int32_t startY = 0, int32_t width = 0,
                      int32_t height = 0);
    void DestroyTarget();  // also for those who still show it
    void Dispose() { DestroyTarget(); }

private:
    bool Cut(Ptr<Texture> texture, const Rect& part, const char* problem);

    Ref<Sprite> target;
};
