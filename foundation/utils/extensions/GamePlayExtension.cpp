/*
 * Reads the ground's height and slope by casting one ray straight down on a single layer and
 * converting what it hits.
 */
#include "foundation/utils/extensions/GamePlayExtension.h"

#include "engine/object/Stage.h"
#include "engine/world/Collider.h"

namespace {

// Ground from 1000 down to -1000 is within reach.
constexpr float above = 1000, farthest = 2000;  // where the ray begins, and its length

bool GroundAt(const std::string& layer, float x, float z, RayHit& hit) {
    return Raycast::Nearest({{x, above, z}, -Vector3::Up}, hit, farthest, Layers::Mask(Layers::Index(layer)));
}

}  // namespace

float GamePlayExtension::GetHeight(const std::string& layer, float x, float z) {
    RayHit hit;
    // A hit 987.5 below the start means a height of 12.5.
    return GroundAt(layer, x, z, hit) ? above - hit.distance : 0;
}

Vector3 GamePlayExtension::GetNormal(const std::string& layer, float x, float z) {
    RayHit hit;
    return GroundAt(layer, x, z, hit) ? hit.normal : Vector3::Up;
}

Vector3 GamePlayExtension::GetTerrainPosition(const std::string& layer, float x, float z) {
    return {x, GetHeight(layer, x, z), z};
}
