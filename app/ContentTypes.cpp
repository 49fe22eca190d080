#include "app/ContentTypes.h"

#include "assets/sprites/SpriteCollection.h"
#include "engine/object/Stage.h"

void AddContentTypes() {
    ComponentTypes::Add({
        COMPONENT(SpriteCollection),
    });
    std::vector<std::string> layers(32);
    layers[0] = "Default";
    layers[5] = "UI";
    layers[6] = "ground";
    layers[7] = "Blocker";
    layers[9] = "role";
    layers[10] = "effect";
    layers[11] = "NoShadow";
    Layers::SetNames(layers);
}
