#pragma once
// The component that holds the sprites of a collection.

#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"

class SpriteCollection final : public Component {
public:
    void ListFields(Fields& f) override { f("sprites", sprites); }

    std::vector<Ref<Sprite>> sprites;
    std::string collectionName;  // nobody asks for it
};
