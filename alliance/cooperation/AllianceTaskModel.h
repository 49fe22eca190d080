#pragma once
// A task of the alliance.

#include "engine/core/Ref.h"

class AllianceTaskModel : public Counted {
public:
    int32_t ID = 0, GoType = 0, Go = 0;
    int32_t WorldMapPosition = 0;  // of its target; 0: it has none
};
