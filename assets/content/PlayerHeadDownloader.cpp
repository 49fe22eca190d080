/*
 * Builds the remote and local names of a player's picture from the id and the picture's version,
 * and sends a request that loads it through this class's own cache.
 */
#include "assets/content/PlayerHeadDownloader.h"

#include "assets/content/DownloadContentCategorySpec.h"
#include "assets/content/LoadRemoteSpriteRequest.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"

void PlayerHeadDownloader::OnLoaded() { ControlBizRegister::RegisterBiz(Ref<IPlayerHeadBiz>(this)); }

// On the servers the pictures are spread over folders by the end of the player's id: "234567/DIGEST.jpg".
Disposable PlayerHeadDownloader::AsynLoadHead(const PlayerHeadContext& context,
                                              const Callback<Ptr<Sprite>>& callbackWhenDownloaded) {
    constexpr size_t folderLength = 6;
    const auto& spec = DownloadContentCategorySpec::GetSpec(EnumDownloadContentCategory::PlayerHead);
    const std::string uid = Files::SafeName(context.Uid);
    const std::string name = uid + "_" + std::to_string(context.PicVersion);
    // Without std::min a short id would make the subtraction wrap around and substr throw:
    // "1234567" gives "234567", but "42" stays "42".
    const std::string folder = uid.substr(uid.size() - std::min(uid.size(), folderLength));
    // Both names contain the version, so a new picture never meets the old one's file: version 3
    // of "1234567" is stored as "1234567_3.jpg".
    const Ref<DownloadJobDescriptor> job =
        spec.CreateJob(folder + "/" + Md5Text(name) + ".jpg", spec.GetLocalCachePath(name + ".jpg"));
    return Make<LoadRemoteSpriteRequest>(mSpriteCache, job, EnumGroupPriority::Present, callbackWhenDownloaded,
                                         context.UsingThumbnailHead ? spec.GetLocalCachePath(name + "_thumb.jpg") : "")
        ->Send();
}
