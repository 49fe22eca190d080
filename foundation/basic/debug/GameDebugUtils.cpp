/*
 * Both functions make a node, a cube or a clone, and hand it to one helper that gives it a partly
 * random position, so that several made in a row seldom cover each other.
 */
#include "foundation/basic/debug/GameDebugUtils.h"

#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/world/Camera.h"
#include "engine/world/MeshRenderer.h"

namespace {

void PutBeforeCamera(Ptr<Node> node) {
    const auto randomPart = [] { return Random::Range(-1.0f, 1.0f); };
    // Normalizing leaves only the direction to chance: the offset added below is 5 units long
    // whatever the three parts were.
    const Vector3 direction = Vector3(randomPart(), randomPart(), randomPart()).Normalized();
    node->SetPosition(Camera::Main()->GetNode()->Forward() * 10 + direction * 5);
}

}  // namespace

void GameDebugUtils::CreateTextureCube(Ptr<Texture> texture) {
    Log::Info("A test cube shows a texture");
    const Ref<Node> cube = Node::Create("Cube");
    const Ptr<MeshRenderer> renderer = cube->Add<MeshRenderer>();
    renderer->SetShape(PrimitiveShape::Cube);
    renderer->OwnMaterial()->SetMainTexture(texture);
    PutBeforeCamera(cube);
}

void GameDebugUtils::CreateGo(Ptr<Node> original) {
    Log::Info("A test node is created");
    PutBeforeCamera(original->Clone());
}
