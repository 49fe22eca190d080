#include "app/platform/FacebookShare.h"

#include "app/KelGame.h"
#include "engine/device/Device.h"
#include "engine/device/PhoneBridge.h"
#include "ui/alerts/ToastOf.h"

namespace {

// He sends the link himself. It may be in the clipboard already, as a part of an invitation.
void CopyLink(const std::string& url) {
    const std::string copied = Device::Clipboard();
    if (copied != url && copied.find(url) != std::string::npos) return;
    Device::SetClipboard(url);
    ToastOf("recall_invite_03");  // "The text is copied. You can paste it anywhere."
}

}  // namespace

void FacebookShare::ShareContentWithUrl(const std::string& contentTitle, const std::string& contentDescription,
                                        const std::string& url, const std::string& photoUrl,
                                        const Callback<>& onShared) {
    KelGame::IgnoreNextResumeWithReload("FB Share");  // he comes back to the game that he left
    const JsonValue shared =
        PhoneBridge::Call("Facebook", "shareLink", {url, contentTitle, contentDescription, photoUrl});
    if (shared.IsNull()) CopyLink(url);  // there is nothing to share it with
    if (shared.IsNull() || shared.ToBool()) onShared();
}
