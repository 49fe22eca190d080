#include "engine/ContentTypes.h"

#include "engine/assets/Asset.h"
#include "engine/object/Component.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"

void AddEngineContentTypes() {
    ComponentTypes::Add({
        COMPONENT(Camera),
        COMPONENT(BoxCollider),
        COMPONENT(SphereCollider),
        COMPONENT(CapsuleCollider),
    });
    AssetTypes::Add({
        ASSET(BytesAsset, "txt json csv bytes"),
    });
}
