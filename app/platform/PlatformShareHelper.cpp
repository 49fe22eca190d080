/*
 * Creates the share platforms and finds one by its enum value. Each is started under its own
 * guard, so a failure in one doesn't keep the next from starting.
 */
#include "app/platform/PlatformShareHelper.h"

#include "app/platform/FacebookShare.h"
#include "engine/core/Log.h"

void PlatformShareHelper::OnCreate() {
    mSharePlatforms = {Make<FacebookShare>()};
    for (const Ref<IPlatformShare>& each : mSharePlatforms)
        Guard("a share platform", [&] { each->InitSharePlatform(); });
}

Ptr<IPlatformShare> PlatformShareHelper::GetSharePlatform(EnumSharePlatform platform) const {
    for (const Ref<IPlatformShare>& each : mSharePlatforms)
        if (each->GetSharePlatform() == platform) return each;
    return nullptr;
}
