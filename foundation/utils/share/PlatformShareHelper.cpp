/*
 * Holds the platforms to share on, sets each up when the helper is made, and finds one by its enum
 * value.
 */
#include "foundation/utils/share/PlatformShareHelper.h"

#include "app/platform/FacebookShare.h"
#include "engine/core/Log.h"
#include "engine/core/Slot.h"

namespace {
Slot<PlatformShareHelper> instance;
}

PlatformShareHelper& PlatformShareHelper::Instance() { return *instance; }

PlatformShareHelper::PlatformShareHelper() : SharePlatforms{Make<FacebookShare>()} {
    // Each platform gets a guard of its own, apart from the others.
    for (const Ref<IPlatformShare>& each : SharePlatforms)
        Guard("a share platform", [&] { each->InitSharePlatform(); });
}

Ptr<IPlatformShare> PlatformShareHelper::GetSharePlatform(EnumSharePlatform platform) const {
    for (const Ref<IPlatformShare>& each : SharePlatforms)
        if (each->GetSharePlatform() == platform) return each;
    // Callers must be ready for a platform that isn't in the list.
    return nullptr;
}
