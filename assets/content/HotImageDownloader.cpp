/*
 * Turns a picture's id into a download job and a local path by way of the catalogue, and then into
 * a sprite for the controls. Paths, jobs and the answer whether a picture is available depend on
 * KnownImage, so an id that it refuses gets an empty path, no job and no request. AsynLoad hands
 * its job to LoadRemoteSpriteRequest together with the sprite cache that this class owns.
 */
#include "assets/content/HotImageDownloader.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "assets/content/DownloadContentCategorySpec.h"
#include "assets/content/LoadRemoteSpriteRequest.h"
#include "assets/download/DownloadService.h"
#include "assets/resources/ResourceLoader.h"
#include "assets/resources/SpecialDirectories.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/general/HotTextureConfig.h"
#include "engine/core/Slot.h"

namespace {

Slot<std::optional<HotTextureConfig>> hotImageConfig;

// The server can add to the catalogue: its paths must not lead out of the folder.
const HotImageConfig* KnownImage(const std::string& id) {
    const HotImageConfig* config = StaticHotImageConfig::Get().TryGetHotImageConfig(id);
    // The digest names the download, ends the local file name and is the MD5 to check, so an entry
    // without one is no use. Joining both texts lets one search cover the two.
    const bool isUsable = config && !config->Digest.empty() && (id + config->Digest).find('/') == std::string::npos;
    return isUsable ? config : nullptr;
}

}  // namespace

HotTextureConfig& StaticHotImageConfig::Get() {
    std::optional<HotTextureConfig>& config = *hotImageConfig;
    if (config) return *config;
    const Ref<Stream> file = ResourceLoader::OpenInternalResourceStream(
        std::string(LocalSpecialDirectorySpec::ConfigFolder) + "HotTextureDb/HotTextureConfig.cfg");
    // An exception here leaves the optional empty, so the next call reads again. A file that can't
    // be opened gives an empty catalogue instead, which is kept: the error is logged once.
    config = file ? HotTextureConfig(file->ReadToEnd()) : HotTextureConfig();
    if (config->Count() == 0) Log::Error("Hot image config is empty, please regenerate it!");
    return *config;
}

// ---- jobs ----

std::string HotImageSpec::GetLocalCachePathById(const std::string& hotImageId) {
    const HotImageConfig* config = KnownImage(hotImageId);
    if (!config) return "";
    // With the digest in the name, a changed picture gets a new path: "item800" with the digest
    // "ab12" ends in "item800_ab12", and a file stored under an older digest no longer counts.
    return DownloadContentCategorySpec::GetSpec(EnumDownloadContentCategory::HotImage)
        .GetLocalCachePath(hotImageId + "_" + config->Digest);
}

Ref<DownloadJobDescriptor> HotImageSpec::CreateJobDescriptorById(const std::string& hotImageId,
                                                                 std::optional<int32_t> priority) {
    const HotImageConfig* config = KnownImage(hotImageId);
    if (!config) return nullptr;
    Ref<DownloadJobDescriptor> job = DownloadContentCategorySpec::GetSpec(EnumDownloadContentCategory::HotImage)
                                         .CreateJob(config->Digest, GetLocalCachePathById(hotImageId), priority);
    job->ResultChecker.EnableMd5Check(config->Digest);
    // A size of 0 or less leaves just the MD5 check.
    if (config->FileSize > 0) job->ResultChecker.EnableSizeCheck(config->FileSize);
    return job;
}

Ref<DownloadJobDescriptor> HotImageSpec::CreateJobDescriptorByIdIfNeedDownload(const std::string& hotImageId,
                                                                               std::optional<int32_t> priority) {
    const std::string path = GetLocalCachePathById(hotImageId);
    if (path.empty() || DownloadService::IsDownloaded(path)) return nullptr;
    return CreateJobDescriptorById(hotImageId, priority);
}

// ---- what the controls ask ----

void HotImageDownloader::OnLoaded() { ControlBizRegister::RegisterBiz(Ref<IUIHotImageBiz>(this)); }

bool HotImageDownloader::IsCached(const std::string& hotImageId) {
    const std::string path = HotImageSpec::GetLocalCachePathById(hotImageId);
    // Asks for the downloaded file, not for a sprite in mSpriteCache.
    return !path.empty() && DownloadService::IsDownloaded(path);
}

// True even if the picture exists already, as the controls ask whether it is available at all.
bool HotImageDownloader::NeedDownload(const std::string& hotImageId) { return KnownImage(hotImageId); }

Disposable HotImageDownloader::AsynLoad(const std::string& hotImageId,
                                        const Callback<Ptr<Sprite>>& callbackWhenDownloaded) {
    const Ref<DownloadJobDescriptor> job = HotImageSpec::CreateJobDescriptorById(hotImageId);
    // For an unknown id the callback never runs.
    if (!job) return {};
    return Make<LoadRemoteSpriteRequest>(mSpriteCache, job, EnumGroupPriority::PresentHigh, callbackWhenDownloaded)
        ->Send();
}

Disposable HotImageDownloader::CreateDownloadingIndicator(Ptr<Node> parent) {
    if (!parent) return {};
    const auto indicator = AssetBundleLoader::LoadPrefabAsDisposable(
        EnumLoaderType::Ui, AssetBundleLocator::Create("uicommon/prefab/busyindicatorgreencircle.assetbundle"), "");
    if (!indicator.LoomEngineAsset()) return {};
    // The clone is made now, not when the closure runs. Capturing the indicator, too, keeps the
    // prefab loaded for as long as its clone exists.
    return Disposable([indicator, node = indicator.LoomEngineAsset()->Clone(parent)] { Destroy(node); });
}

bool HotImageDownloader::IsInLocal(const std::string& hotImageId) {
    return SpritePathHelperGame::IsInLoacal(hotImageId);
}

Ref<Sprite> HotImageDownloader::LoadFromLocal(const std::string& hotImageId) {
    // Doesn't pass through mSpriteCache, so there is no user to release there.
    return SpriteCollectionManager::GetSprite(hotImageId);
}
