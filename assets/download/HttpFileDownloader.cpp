/*
 * Streams an HTTP response body into a file, with an optional MD5 computed on the way.
 * HttpFileDownloader is the main thread's side: OnPreSend hands the worker a FileTransfer, which
 * opens, fills and closes the file, and OnEndReceive collects size and digest after success. Both
 * sides share the FileTransfer, so the speed limit can change while it runs. The balancer divides
 * one limit among its downloads, and does so again when one comes or goes.
 */
#include "assets/download/HttpFileDownloader.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>
#include <optional>
#include <system_error>

#include "engine/io/Md5.h"
#include "engine/math/Round.h"

class FileTransfer final : public HttpTransfer {
public:
    FileTransfer(std::string path, bool calcMd5) : mPath(std::move(path)) {
        if (calcMd5) mHasher.emplace();
    }
    ~FileTransfer() override {
        if (mFile >= 0) close(mFile);
    }

    // The worker writes size and md5 without a lock; the main thread reads them in OnEndReceive,
    // when the worker has finished with them.
    int64_t size = 0;
    std::string md5;

protected:
    void Open() override {
        std::filesystem::create_directories(std::filesystem::path(mPath).parent_path());
        unlink(mPath.c_str());  // a transfer that was given up may still write into the old one
        mFile = open(mPath.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0644);
        if (mFile < 0) Fail();
    }
    void OnHandleResponseBody(std::string_view bytes) override {
        if (mHasher) mHasher->Add(bytes);
        size += static_cast<int64_t>(bytes.size());
        while (!bytes.empty()) {
            const ssize_t written = write(mFile, bytes.data(), bytes.size());
            // An interrupted write returns -1 with EINTR; it counts as 0 bytes and the loop tries
            // the same bytes again. A short write leaves the rest for the next round.
            if (written < 0 && errno != EINTR) Fail();
            bytes.remove_prefix(static_cast<size_t>(std::max<ssize_t>(written, 0)));
        }
    }
    // Runs after a complete transfer only; otherwise the destructor closes the file. The exchange
    // below keeps the destructor from closing the same descriptor again.
    void Close() override {
        if (mHasher) md5 = mHasher->Text();
        // Who asked moves it into place next: after a crash, no empty file may stand there.
        if (fsync(mFile) != 0 || close(std::exchange(mFile, -1)) != 0) Fail();
    }

private:
    [[noreturn]] void Fail() const { throw std::system_error(errno, std::generic_category(), mPath); }

    const std::string mPath;
    int mFile = -1;
    std::optional<Md5> mHasher;
};

HttpFileDownloader::HttpFileDownloader(std::string uri, std::string localPath, bool calcMd5)
    : AbsHttpRequest(std::move(uri)), LocalFilePath(std::move(localPath)), CalcMd5(calcMd5) {}

std::shared_ptr<HttpTransfer> HttpFileDownloader::OnPreSend() {
    mFile = std::make_shared<FileTransfer>(LocalFilePath, CalcMd5);
    mFile->speedLimit = mSpeedLimit;
    mFile->mostBytes = MostBytes;
    return mFile;
}

void HttpFileDownloader::OnEndReceive() {
    mDownloadedFileSize = mFile->size;
    mMd5 = mFile->md5;
}

void HttpFileDownloader::SetSpeedLimit(int32_t limit) {
    // Kept here as well, because a limit set before Send has no FileTransfer to go to yet;
    // OnPreSend passes it on.
    mSpeedLimit = limit;
    if (mFile) mFile->speedLimit = limit;
}

double HttpFileDownloader::DownloadSpeed() const { return mFile ? mFile->downloadSpeed.load() : 0; }

// ---- balancer ----

Disposable HttpFileDownloadBalancer::StartDownload(const std::string& uri, const std::string& localPath,
                                                   EnumDownloadPriority priority, Ended succeeded, Ended failed,
                                                   Progress progress) {
    Ref<HttpFileDownloader> downloader = Make<HttpFileDownloader>(uri, localPath);
    HttpFileDownloader* self = downloader.Raw();
    if (progress)
        downloader->OnReportDownloadProgress = {downloader,
                                                [=](double now, double total) { progress(self, now, total); }};
    downloader->OnResponse = {this, [=, this](const HttpResponse& response) {
                                  StopDownload(self);
                                  (response.HasError() ? failed : succeeded)(self, response);
                              }};
    AddDownloader(downloader, priority);
    downloader->Send();
    return Disposable({this, [=, this] { StopDownload(downloader); }});
}

void HttpFileDownloadBalancer::AddDownloader(const Ref<HttpFileDownloader>& downloader, EnumDownloadPriority priority) {
    mRunningDownloaders.Set(downloader, priority);
    Rebalance();
}

void HttpFileDownloadBalancer::StopDownload(const Ref<HttpFileDownloader>& downloader) {
    // The handle may be used after the download has ended by itself; then there is nothing left to
    // remove.
    if (!mRunningDownloaders.Remove(downloader)) return;
    downloader->Dispose();
    Rebalance();
}

void HttpFileDownloadBalancer::SetGlobalDownloadSpeedLimit(int32_t limit) {
    mGlobalDownloadSpeedLimit = limit;
    Rebalance();
}

// With the limit of 524,288 and downloads of Highest, Middle and Middle, the weights add up to 20
// and the shares are 262,144, 131,072 and 131,072. Without downloads the second loop doesn't run,
// so nothing is divided by 0.
void HttpFileDownloadBalancer::Rebalance() {
    int32_t sum = 0;
    for (const auto& [downloader, priority] : mRunningDownloaders) sum += static_cast<int32_t>(priority);
    for (const auto& [downloader, priority] : mRunningDownloaders) {
        const float share = static_cast<float>(priority) / static_cast<float>(sum);
        downloader->SetSpeedLimit(Round32(share * static_cast<float>(mGlobalDownloadSpeedLimit)));
    }
}
