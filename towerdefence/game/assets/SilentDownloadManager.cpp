/*
 * Fetches bundles one at a time into the place where ABLoader looks for downloads. StartDownload
 * queues a wish or joins one for the same name; the first wish stays in the queue until its result
 * is in, which then starts the next. A queue that isn't empty thus means that a transfer is
 * running.
 */
#include "towerdefence/game/assets/SilentDownloadManager.h"

#include <deque>

#include "assets/download/HttpFileDownloader.h"
#include "assets/resources/SpecialDirectories.h"
#include "engine/assets/Bundle.h"
#include "engine/core/Log.h"
#include "engine/core/SafeAction.h"
#include "engine/core/Slot.h"
#include "engine/io/Bytes.h"
#include "engine/io/Files.h"
#include "net/MainCdnUrlRoot.h"
#include "towerdefence/game/assets/ABLoader.h"

namespace TD::SilentDownloadManager {
namespace {

constexpr int64_t largestFile = 64 << 20;  // its size isn't known before

struct Wish {
    std::string resName;
    SafeAction<bool> finished;
};

struct Downloads {
    std::deque<Wish> wishes;  // the first is under way
    Ref<HttpFileDownloader> transfer;
};
Slot<Downloads> downloads;

void FetchFirst();

// Networks that require a login answer every request with their own page.
bool IsBundle(const std::string& bytes) {
    try {
        Make<Bundle>(Make<MemoryStream>(bytes), /*knownAs=*/"");
        return true;
    } catch (const BytesError&) {
        return false;
    }
}

void OnDownloadResult(const HttpResponse& response) {
    // Held here until the end, as the slot is needed for the next transfer.
    const Ref<HttpFileDownloader> transfer = std::exchange(downloads->transfer, nullptr);
    const Wish wish = std::move(downloads->wishes.front());
    downloads->wishes.pop_front();

    const std::string path = ABLoader::DownloadPath(wish.resName);
    const std::string bytes = response.HasError() ? "" : Files::Read(transfer->LocalFilePath).value_or("");
    // The temporary file goes in either case. The final path is written only after the bytes were
    // parsed as a bundle.
    Files::Remove(transfer->LocalFilePath);
    const bool fetched = IsBundle(bytes) && Files::Write(path, bytes);
    if (fetched)
        Log::Info("Downloaded in the background: {0} to {1}", transfer->Uri, path);
    else
        Log::Warning("A download in the background failed: {0}", response.ErrorMessage());
    // Comes before the callbacks. If one of them called StartDownload on an empty queue first,
    // that would start a transfer, and this line would start the same one again.
    FetchFirst();
    wish.finished.InvokeGuarded("a download's end", fetched);
}

void FetchFirst() {
    if (downloads->wishes.empty()) return;
    const std::string& name = downloads->wishes.front().resName;
    const std::string url = MainCdnUrlRoot(/*isAsserts=*/true, "{0}/" + PublishedPath("bundles/")).Url() +
                            LocalSpecialDirectorySpec::PlatformName + "/" + name;
    const Ref<HttpFileDownloader> transfer = Make<HttpFileDownloader>(url, ABLoader::DownloadPath(name) + ".download");
    transfer->MostBytes = largestFile;
    // Stored before Send, because OnDownloadResult takes the transfer from there.
    downloads->transfer = transfer;
    transfer->OnResponse = &OnDownloadResult;
    transfer->Send();
}

}  // namespace

void StartDownload(const std::string& resName, bool clearCache, Callback<bool> callback) {
    if (resName.empty()) return;
    if (clearCache) Files::Remove(ABLoader::DownloadPath(resName));
    std::deque<Wish>& wishes = downloads->wishes;
    // Has to be read before the wish is added. Otherwise the queue would never seem idle and
    // nothing would start.
    const bool isIdle = wishes.empty();
    auto same = std::ranges::find(wishes, resName, &Wish::resName);
    Wish& wish = same != wishes.end() ? *same : wishes.emplace_back(Wish{resName});
    if (callback) wish.finished.AddListener(callback);
    if (isIdle) FetchFirst();
}

// True for waiting wishes as well. When the callbacks of a download run, its wish has already left
// the queue.
bool IsUnderWay(const std::string& resName) {
    return std::ranges::find(downloads->wishes, resName, &Wish::resName) != downloads->wishes.end();
}

}  // namespace TD::SilentDownloadManager
