#pragma once
// Provides the preset controls with pictures that need a download. The game registers its downloaders here, so
// that the controls know nothing of downloads.

#include "engine/core/Disposable.h"

class Image;
class Node;
class Sprite;

class IUIHotImageBiz {
public:
    virtual ~IUIHotImageBiz() = default;
    virtual bool IsCached(const std::string& hotImageId) = 0;
    // The picture may come before this returns. It is kept for as long as the handle.
    virtual Disposable AsynLoad(const std::string& hotImageId, const Callback<Ptr<Sprite>>& callbackWhenDownloaded) = 0;
    virtual Disposable CreateDownloadingIndicator(Ptr<Node> parent) = 0;
    virtual bool NeedDownload(const std::string& hotImageId) = 0;  // it is a downloadable picture at all
    virtual bool IsInLocal(const std::string& hotImageId) = 0;
    bool Exists(const std::string& hotImageId) { return IsInLocal(hotImageId) || NeedDownload(hotImageId); }
    virtual Ref<Sprite> LoadFromLocal(const std::string& hotImageId) = 0;
};

struct PlayerHeadContext {
    std::string Uid;
    int32_t PicVersion = -1;
    bool UsingThumbnailHead = false;
};

class IPlayerHeadBiz {
public:
    virtual ~IPlayerHeadBiz() = default;
    // As AsynLoad above.
    virtual Disposable AsynLoadHead(const PlayerHeadContext& context,
                                    const Callback<Ptr<Sprite>>& callbackWhenDownloaded) = 0;
};

class IHeroHeadBiz {
public:
    virtual ~IHeroHeadBiz() = default;
    // Shows the portrait of one of the player's heroes, for as long as the handle. Without this hero the image stays.
    virtual Disposable LoadHeroHead(int32_t heroId, Ptr<Image> head) = 0;
};

// None while nobody is registered; a later one replaces the earlier.
namespace ControlBizRegister {
Ptr<IUIHotImageBiz> HotImageBiz();
Ptr<IPlayerHeadBiz> PlayerHead();
Ptr<IHeroHeadBiz> HeroHead();
// Shows the picture that a player uploaded, or the portrait of his hero, for as long as the handle. Other images stay.
Disposable LoadPlayerHead(const PlayerHeadContext& context, Ptr<Image> head);
void RegisterBiz(const Ref<IUIHotImageBiz>& biz);
void RegisterBiz(const Ref<IPlayerHeadBiz>& biz);
void RegisterBiz(const Ref<IHeroHeadBiz>& biz);
}  // namespace ControlBizRegister
