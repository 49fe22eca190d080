#pragma once
// Raises a building to another level at once, because it was bought or won.

#include <cstdint>

#include "engine/core/Ref.h"

class BuildingModel;
class SFSObject;

// `building` is the server's new data; `level` is for those that may lack it. The builders' job on it ends. Returns
// false if a lesson starts now: open nothing then.
bool RaiseBuilding(const Ref<BuildingModel>& model, const SFSObject& building, int32_t level = 0);
