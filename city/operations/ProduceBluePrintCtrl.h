#pragma once
// The workshop that makes blueprints.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class SFSObject;

class ProduceBluePrintCtrl {
public:
    void ParseInitExt(const SFSObject& data) { Unbuilt(); }
    int32_t MainCityUnlockLv() const { return Unbuilt(); }
};
