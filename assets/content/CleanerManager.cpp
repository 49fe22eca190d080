/*
 * Walks through the download caches one after another and deletes the files that their cache's
 * rule calls stale, along with remains of broken transfers. Start compares the stored record with
 * the application's version and begins the walk if they differ. Folders are listed by a worker,
 * while the files are judged and deleted in the routine, with a pause after each. The record is
 * written at the very end, so a walk that was interrupted starts from the beginning next time.
 */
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

using ContentCategory = EnumDownloadContentCategory;

constexpr double startDelaySeconds = 10;
constexpr double pauseSeconds = 0.1;  // after each file
// In milliseconds this is 2592000000, too much for 32 bits.
constexpr int64_t longestUnreadMs = 30 * DateTime::Day;
constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";  // the stored work record begins with it

std::string WorkRecordPath() { return Files::DataFolder() + "/cleanWorkRecord"; }

std::string ReadWorkRecord() {
    // A missing record reads as empty text, which differs from any real version and so lets the
    // walk begin.
    std::string text = Files::Read(WorkRecordPath()).value_or("");
    return text.starts_with(byteOrderMark) ? text.substr(byteOrderMark.size()) : text;
}

// ---- which files are stale; names are relative to their cache ----

// The name of a downloaded file is its own name, "_" and the digest of its content.
struct DigestName {
    // Splits at the last underscore, so the name itself may contain some: "my_view.assetbundle_d1"
    // gives "my_view.assetbundle" and "d1". Without one, id is the whole name. The field
    // underscore has to be declared before id, which is initialised from it.
    explicit DigestName(std::string_view name) : underscore(name.rfind('_')), id(name.substr(0, underscore)) {
        if (HasDigest()) digest = name.substr(underscore + 1);
    }
    bool HasDigest() const { return underscore != std::string::npos; }
    size_t underscore;
    std::string id, digest;
};

bool IsStaleLanguage(const std::string& name, const Files::Found&) {
    return !LocalizationServiceSpec::IsPublishedFile(name);
}

bool IsStaleHotImage(const std::string& name, const Files::Found&) {
    if (name.starts_with("iap_poster_") || name.starts_with("iap_icon_")) return false;  // known once offers come
    const DigestName parts(name);
    // A file without a digest in its name is kept.
    return parts.HasDigest() && parts.digest != StaticHotImageConfig::Get().GetHash(parts.id);
}

bool IsStalePlayerHead(const std::string&, const Files::Found& file) {
    return Clock::UtcMs() - file.accessedMs >= longestUnreadMs;
}

template <EnumLoaderType LoaderType>
bool IsStaleBundle(const std::string& name, const Files::Found&) {
    const DigestName parts(name);
    if (!parts.HasDigest() || name.find('/') == std::string::npos) return false;  // bundles are always in folders
    // When the database has moved from digest d1 to d2, the file ending in "_d1" is stale and the
    // one ending in "_d2" stays.
    return parts.digest !=
           AssetBundleLoader::GetDigestByAssetBundleName(LoaderType, AssetBundleLocator::Create(parts.id));
}

template <ContentCategory Kind>
std::string RootOf() {
    return DownloadContentCategorySpec::GetSpec(Kind).LocalCacheRoot;
}

struct Cache {
    // A function and not a string, so that the folder is asked for during the walk and not while
    // the table is being set up.
    std::string (*root)();
    bool hasSubfolders;
    bool (*isStale)(const std::string& name, const Files::Found& file);
};
const Cache caches[] = {
    {LocalizationServiceSpec::GetDownloadFolder, false, IsStaleLanguage},
    {RootOf<ContentCategory::HotImage>, false, IsStaleHotImage},
    {RootOf<ContentCategory::PlayerHead>, false, IsStalePlayerHead},
    {RootOf<ContentCategory::UiBundle>, true, IsStaleBundle<EnumLoaderType::Ui>},
    {RootOf<ContentCategory::SceneBundle>, true, IsStaleBundle<EnumLoaderType::Scene>},
};

constexpr std::string_view partialEnding = ".tmp";

// False while its transfer is still running.
bool IsLeftover(const std::string& partialFile) {
    // The service knows a transfer by its final path: for "x.png.tmp" it is asked about "x.png".
    // The caller has checked the ending.
    const std::string path = partialFile.substr(0, partialFile.size() - partialEnding.size());
    return DownloadService::GetDownloadResult(path).State != EnumDownloaderState::Downloading;
}

void CleanFile(const Cache& cache, const std::string& root, const Files::Found& file) {
    // Partial files never reach the cache's own rule, which would take the ending for a part of
    // the digest.
    const bool isStale =
        file.path.ends_with(partialEnding) ? IsLeftover(file.path) : cache.isStale(file.path.substr(root.size()), file);
    if (isStale) DownloadService::DeleteDownloaded(file.path);
}

}  // namespace

void CleanerManager::Start() {
    if (ReadWorkRecord() == Device::Facts().appVersion) return;
    // Ends an earlier walk first, so that a second Start doesn't leave two running.
    mWalk.Stop();
    mWalk = ProcessCaches();
    mWalk.Start();
}

Routine CleanerManager::ProcessCaches() {
    co_await Wait::Seconds(startDelaySeconds);
    for (const Cache& cache : caches) {
        const std::string root = cache.root();
        // Shared with the worker, which may still be writing the list after the routine has been
        // stopped and its locals are gone.
        auto files = std::make_shared<std::vector<Files::Found>>();
        auto areListed = std::make_shared<bool>(false);
        Workers::Run([=, withSubfolders = cache.hasSubfolders] { *files = Files::FilesIn(root, withSubfolders); },
                     [=] { *areListed = true; });
        co_await Wait::Until([=] { return *areListed; });
        for (const Files::Found& file : *files) {
            Guard("cleaning up " + file.path, [&] { CleanFile(cache, root, file); });
            // Kept files cost the pause too: 600 files take at least a minute.
            co_await Wait::Seconds(pauseSeconds);
        }
    }
    Files::Write(WorkRecordPath(), std::string(byteOrderMark) + Device::Facts().appVersion);
}

std::string CleanerManager::GetWorkRecordFileInfo() const {
    // Searches the folder's list rather than opening the file, because the entry also carries the
    // time of writing.
    for (const Files::Found& file : Files::FilesIn(Files::DataFolder()))
        if (file.path == WorkRecordPath())
            return Format("{0} on {1}", ReadWorkRecord(), DateTime{file.writtenMs}.Text("yyyy-MM-dd HH:mm:ss"));
    return "";
}
