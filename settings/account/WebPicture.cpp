#include "settings/account/WebPicture.h"

#include "engine/core/Log.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Texture.h"
#include "engine/net/Web.h"
#include "engine/time/Timer.h"
#include "ui/effects/AdvancedImage.h"

// The address comes from outside: it may name nothing on this device.
void ShowWebPicture(UIContainer& row, const Ref<AdvancedImage>& icon, const std::string& url) {
    icon->SetOverrideSprite(nullptr);  // that of another row
    if (!url.starts_with("http://") && !url.starts_with("https://")) return;
    const auto request = std::make_shared<WebExchange>(WebRequest{.url = url});
    const auto show = [request, icon = icon.Raw(), url] {
        if (!request->IsDone()) return;
        const WebReply reply = request->Reply();
        *request = WebExchange();  // never done, so the next frames do nothing
        constexpr int32_t statusOk = 200;
        constexpr uint32_t largestSide = 512;  // in pixels
        if (!reply.error.empty() || reply.status != statusOk)
            return Log::Info("No picture from " + url + ": " + reply.error);
        Guard("the picture " + url,
              [&] { icon->SetOverrideSprite(Sprite::Create(Texture::FromPicture(reply.body, largestSide))); });
    };
    Timer::EveryFrame({&row, show}).AddTo(row.WhileBound());
}
