#pragma once
// On the object of a sprite collection: what it holds.

#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"

class SpriteCollection final : public Component {
public:
    void ListFields(Fields& f) override { f("sprites", sprites); }

    std::vector<Ref<Sprite>> sprites;
    std::string collectionName;
};
