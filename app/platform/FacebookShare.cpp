#include "app/platform/FacebookShare.h"

#include "engine/device/PhoneBridge.h"

void FacebookShare::ShareContentWithUrl(const std::string& contentTitle, const std::string& contentDescription,
                                        const std::string& tContentUrl, const std::string& tPhotoUrl,
                                        const Callback<>& tCallback) {
    const bool shared =
        PhoneBridge::Call("Facebook", "shareLink", {tContentUrl, contentTitle, contentDescription, tPhotoUrl}).ToBool();
    if (shared) tCallback();
}
