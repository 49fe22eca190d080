/*
 * Declares the entry points of the blueprint workshop: its methods all consist of a call to
 * Unbuilt(), and its single field is a time that starts at 0.
 */
#pragma once
// The workshop that makes blueprints.

#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class SFSObject;

// The numbers are written out, so sorting the names differently doesn't change them.
enum class EnumProduceBluePrintMainViewTabType { Get = 0, Compose = 1, Bag = 2 };

class ProduceBluePrintCtrl {
public:
    void ParseInitExt(const SFSObject& data) { Unbuilt(); }
    int32_t MainCityUnlockLv() const { return Unbuilt(); }
    int64_t BluePrintDrawCdTime = 0;  // world seconds
    bool IsFunctionOn() const { return Unbuilt(); }
    void RefreshEntryBuildingRender() { Unbuilt(); }
    void ShowMainView(EnumProduceBluePrintMainViewTabType tab) { Unbuilt(); }
};
