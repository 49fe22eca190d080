#pragma once
// Pictures that players uploaded of themselves, and small ones made of them.

#include "app/KelBaseSystem.h"
#include "assets/content/SpriteImageRefCountCache.h"
#include "ui/controls/ControlBizRegister.h"

class DownloadContentSystem;

// The interface that the player head controls use.
class PlayerHeadDownloader final : public KelSystemController<DownloadContentSystem>, public IPlayerHeadBiz {
public:
    using KelSystemController::KelSystemController;

    Disposable AsynLoadHead(const PlayerHeadContext& context,
                            const Callback<Ptr<Sprite>>& callbackWhenDownloaded) override;
    SpriteImageRefCountCache& SpriteCache() { return *mSpriteCache; }

protected:
    void OnLoaded() override;

private:
    Ref<SpriteImageRefCountCache> mSpriteCache = Make<SpriteImageRefCountCache>(32);
};
