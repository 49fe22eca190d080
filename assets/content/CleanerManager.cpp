#include "assets/content/CleanerManager.h"

#include "app/localization/LocalizationService.h"
#include "assets/bundles/AssetBundleLoader.h"
#include "assets/content/DownloadContentCategorySpec.h"
#include "assets/content/HotImageDownloader.h"
#include "assets/download/DownloadService.h"
#include "config/general/HotTextureConfig.h"
#include "engine/device/Device.h"
#include "engine/io/Files.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"
#include "engine/time/Workers.h"

namespace {

using Category = EnumDownloadContentCategory;

constexpr double startDelay = 10;  // seconds
constexpr double pauseAfterFile = 0.1;
constexpr int64_t longestUnread = 30 * DateTime::Day;
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // the stored work record begins with it

std::string WorkRecordPath() { return Files::DataFolder() + "/cleanWorkRecord"; }

std::string ReadWorkRecord() {
    std::string text = Files::Read(WorkRecordPath()).value_or("");
    return text.starts_with(byteOrderMark) ? text.substr(byteOrderMark.size()) : text;
}

// ---- which files are stale; names are relative to their cache ----

// The name of a downloaded file is its own name, "_" and the digest of its content.
struct DigestName {
    explicit DigestName(std::string_view name) : middle(name.rfind('_')), id(name.substr(0, middle)) {
        if (IsOne()) digest = name.substr(middle + 1);
    }
    bool IsOne() const { return middle != std::string::npos; }
    size_t middle;
    std::string id, digest;
};

bool IsStaleLanguage(const std::string& name, const Files::Found&) {
    return !LocalizationServiceSpec::IsPublishedFile(name);
}

bool IsStaleHotImage(const std::string& name, const Files::Found&) {
    if (name.starts_with("iap_poster_") || name.starts_with("iap_icon_")) return false;  // known once offers come
    const DigestName parts(name);
    return parts.IsOne() && parts.digest != StaticHotImageConfig::Get().GetHash(parts.id);
}

bool IsStalePlayerHead(const std::string&, const Files::Found& file) {
    return Clock::UtcMs() - file.accessedMs >= longestUnread;
}

template <EnumLoaderType LoaderType>
bool IsStaleBundle(const std::string& name, const Files::Found&) {
    const DigestName parts(name);
    if (!parts.IsOne() || name.find('/') == std::string::npos) return false;  // bundles are always in folders
    return parts.digest !=
           AssetBundleLoader::GetDigestByAssetBundleName(LoaderType, AssetBundleLocator::Create(parts.id));
}

template <Category Kind>
std::string RootOf() {
    return DownloadContentCategorySpec::GetSpec(Kind).LocalCacheRoot;
}

struct Cache {
    std::string (*root)();
    bool deep;  // with its subfolders
    bool (*isStale)(const std::string& name, const Files::Found& file);
};
const Cache caches[] = {
    {LocalizationServiceSpec::GetDownloadFolder, false, IsStaleLanguage},
    {RootOf<Category::HotImage>, false, IsStaleHotImage},
    {RootOf<Category::PlayerHead>, false, IsStalePlayerHead},
    {RootOf<Category::UiBundle>, true, IsStaleBundle<EnumLoaderType::Ui>},
    {RootOf<Category::SceneBundle>, true, IsStaleBundle<EnumLoaderType::Scene>},
};

constexpr std::string_view partialEnding = ".tmp";

// False while its transfer is still running.
bool IsLeftover(const std::string& partialFile) {
    const std::string path = partialFile.substr(0, partialFile.size() - partialEnding.size());
    return DownloadService::GetDownloadResult(path).State != EnumDownloaderState::Downloading;
}

void CleanFile(const Cache& cache, const std::string& root, const Files::Found& file) {
    const bool isStale =
        file.path.ends_with(partialEnding) ? IsLeftover(file.path) : cache.isStale(file.path.substr(root.size()), file);
    if (isStale) DownloadService::DeleteDownloaded(file.path);
}

}  // namespace

void CleanerManager::Start() {
    if (ReadWorkRecord() == Device::Facts().appVersion) return;
    mWalk.Stop();
    mWalk = ProcessCaches();
    mWalk.Start();
}

Routine CleanerManager::ProcessCaches() {
    co_await Wait::Seconds(startDelay);
    for (const Cache& cache : caches) {
        const std::string root = cache.root();
        auto files = std::make_shared<std::vector<Files::Found>>();
        auto isListed = std::make_shared<bool>(false);
        Workers::Run([=, deep = cache.deep] { *files = Files::FilesIn(root, deep); }, [=] { *isListed = true; });
        co_await Wait::Until([=] { return *isListed; });
        for (const Files::Found& file : *files) {
            Guard("cleaning up " + file.path, [&] { CleanFile(cache, root, file); });
            co_await Wait::Seconds(pauseAfterFile);
        }
    }
    Files::Write(WorkRecordPath(), std::string(byteOrderMark) + Device::Facts().appVersion);
}

std::string CleanerManager::GetWorkRecordFileInfo() const {
    for (const Files::Found& file : Files::FilesIn(Files::DataFolder()))
        if (file.path == WorkRecordPath())
            return Format("{0} on {1}", ReadWorkRecord(), DateTime{file.writtenMs}.Text("yyyy-MM-dd HH:mm:ss"));
    return "";
}
