#pragma once
// A building that reaches another level at once: bought, or won.

#include "engine/core/Ref.h"

class BuildingModel;
class SFSObject;

// `building` is what the server now says of it. A job on it ends here. False: the tutorial leads him on, so leave him alone.
bool RaiseBuilding(const Ref<BuildingModel>& model, const SFSObject& building);
