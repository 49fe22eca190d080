#pragma once
// The intelligence book. It is reached through the buildings' data provider.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class BigBookDataProvider : public Counted {
public:
    void SendInitCmd() { Unbuilt(); }
};
