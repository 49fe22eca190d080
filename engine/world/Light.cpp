/*
 * Keeps the enabled lights in order of enabling; one enabled again goes to the end.
 */
#include "engine/world/Light.h"

#include "engine/core/Slot.h"

namespace {
Slot<std::vector<Light*>> lights;
}

Ptr<Light> Light::Current() { return lights->empty() ? nullptr : lights->front(); }
void Light::OnEnable() { lights->push_back(this); }
void Light::OnDisable() { std::erase(*lights, this); }
