#include "app/SystemRegistration.h"

#include "scene/core/SceneSystem.h"

// The order of installing: by order value, then by row. A new system needs its line here and its getter in SystemList.h.
std::vector<SystemRegistration> RegisteredSystems() { return {}; }
