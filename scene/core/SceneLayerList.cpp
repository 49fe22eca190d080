#include "scene/core/LayerManager.h"

// Every layer, in the order of making. The scene-independent ones take part in a switch in this order too.
std::vector<LayerRegistration> RegisteredLayers() { return {}; }
