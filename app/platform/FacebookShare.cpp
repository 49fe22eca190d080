#include "app/platform/FacebookShare.h"

#include "app/KelGame.h"
#include "engine/device/PhoneBridge.h"

void FacebookShare::ShareContentWithUrl(const std::string& contentTitle, const std::string& contentDescription,
                                        const std::string& url, const std::string& photoUrl,
                                        const Callback<>& onShared) {
    KelGame::IgnoreNextResumeWithReload("FB Share");  // he comes back to the game that he left
    const bool shared =
        PhoneBridge::Call("Facebook", "shareLink", {url, contentTitle, contentDescription, photoUrl}).ToBool();
    if (shared) onShared();
}
