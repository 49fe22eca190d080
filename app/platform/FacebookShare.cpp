#include "app/platform/FacebookShare.h"

#include "app/KelGame.h"
#include "engine/device/PhoneBridge.h"

void FacebookShare::ShareContentWithUrl(const std::string& contentTitle, const std::string& contentDescription,
                                        const std::string& tContentUrl, const std::string& tPhotoUrl,
                                        const Callback<>& tCallback) {
    KelGame::IgnoreNextResumeWithReload("FB Share");  // he comes back to the game that he left
    const bool shared =
        PhoneBridge::Call("Facebook", "shareLink", {tContentUrl, contentTitle, contentDescription, tPhotoUrl}).ToBool();
    if (shared) tCallback();
}
