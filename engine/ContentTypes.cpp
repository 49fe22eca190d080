#include "engine/ContentTypes.h"

#include "engine/assets/Asset.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Component.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Clip.h"
#include "engine/ui/ScrollArea.h"
#include "engine/ui/Selectable.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"

void AddEngineContentTypes() {
    ComponentTypes::Add({
        COMPONENT(Canvas),
        COMPONENT(AlphaGroup),
        COMPONENT(RectClip),
        COMPONENT(Mask),
        COMPONENT(EventSystem),
        COMPONENT(Button),
        COMPONENT(Toggle),
        COMPONENT(ToggleGroup),
        COMPONENT(Slider),
        COMPONENT(ScrollArea),
        COMPONENT(Camera),
        COMPONENT(BoxCollider),
        COMPONENT(SphereCollider),
        COMPONENT(CapsuleCollider),
    });
    AssetTypes::Add({
        ASSET(BytesAsset, "txt json csv bytes"),
        ASSET(Texture, "png jpg jpeg"),
        ASSET(Sprite, ""),
        ASSET(Material, ""),
    });
}
