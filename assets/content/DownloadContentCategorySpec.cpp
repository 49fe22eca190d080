/*
 * Holds one table that maps a kind of file to its local folder and its path on the servers, and
 * makes download jobs from it. Loader types are translated to a kind first, so bundles and
 * pictures go through the same lookup.
 */
#include "assets/content/DownloadContentCategorySpec.h"

#include "assets/resources/SpecialDirectories.h"
#include "engine/core/Slot.h"
#include "engine/io/Files.h"

namespace {

constexpr bool onAssetServers = true, onPictureServers = false;  // the latter have the players' own pictures

struct Specs {
    // These three strings must stay above the specs: members are initialized in the order of
    // declaration, and the specs are built from them.
    const std::string bundles = "{0}/" + PublishedPath("bundles/") + LocalSpecialDirectorySpec::PlatformName;
    const std::string data = Files::DataFolder();
    const std::string downloaded = LocalSpecialDirectorySpec::RemoteDownloadedBundlePlatformFolder();
    using Spec = const DownloadContentCategorySpec;
    Spec hotImage{data + "/HotImageCache/", "{0}/" + PublishedPath("bundles/universal/HotTextures_remote/"),
                  onAssetServers};
    Spec uiBundle{downloaded + "ui_remote/", bundles + "/ui_remote/", onAssetServers};
    Spec sceneBundle{downloaded + "moba_remote/", bundles + "/moba_remote/", onAssetServers};
    Spec playerHead{data + "/Player/Header/", "{0}/qn/img/", onPictureServers};
};
Slot<Specs> specs;

}  // namespace

const DownloadContentCategorySpec& DownloadContentCategorySpec::GetSpec(EnumDownloadContentCategory category) {
    switch (category) {
        case EnumDownloadContentCategory::HotImage: return specs->hotImage;
        case EnumDownloadContentCategory::UiBundle: return specs->uiBundle;
        case EnumDownloadContentCategory::SceneBundle: return specs->sceneBundle;
        case EnumDownloadContentCategory::PlayerHead: break;
    }
    // Stands after the switch so that a value outside the enumeration also gets a spec.
    return specs->playerHead;
}

const DownloadContentCategorySpec& DownloadContentCategorySpec::GetSpec(EnumLoaderType loaderType) {
    return GetSpec(loaderType == EnumLoaderType::Ui ? EnumDownloadContentCategory::UiBundle
                                                    : EnumDownloadContentCategory::SceneBundle);
}

Ref<DownloadJobDescriptor> DownloadContentCategorySpec::CreateJob(const std::string& serverPath,
                                                                  const std::string& localPath,
                                                                  std::optional<int32_t> priority) const {
    // Both addresses come from the same server path. The local path is used as given, without
    // LocalCacheRoot in front, so callers pass a complete one.
    return Make<DownloadJobDescriptor>(GetMainCdnUrl(serverPath), GetMinorCdnUrl(serverPath), localPath, priority);
}
