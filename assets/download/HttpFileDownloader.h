#pragma once
// Downloads to a file, which contains what has arrived so far. HttpFileDownloadBalancer distributes one speed limit
// among several downloads by priority; only tests use it so far.

#include "assets/download/HttpRequest.h"

class FileTransfer;

class HttpFileDownloader final : public AbsHttpRequest {
public:
    HttpFileDownloader(std::string uri, std::string localPath, bool calcMd5 = false);

    const std::string LocalFilePath;
    const bool CalcMd5;
    int64_t MostBytes = 0;  // a longer file is refused; 0: no limit
    // Valid after a complete transfer, whatever the server's status code was.
    const std::string& Md5() const { return mMd5; }
    int64_t DownloadedFileSize() const { return mDownloadedFileSize; }

    int32_t SpeedLimit() const { return mSpeedLimit; }  // bytes a second; none when not above 0
    void SetSpeedLimit(int32_t limit);
    double DownloadSpeed() const;  // bytes a second, on average

protected:
    std::shared_ptr<HttpTransfer> OnPreSend() override;
    void OnEndReceive() override;

private:
    std::shared_ptr<FileTransfer> mFile;
    std::string mMd5;
    int64_t mDownloadedFileSize = 0;
    int32_t mSpeedLimit = -1;
};

enum class EnumDownloadPriority { Lowest = 1, Middle = 5, Highest = 10 };  // the weight of a download

class HttpFileDownloadBalancer final : public Counted {
public:
    using Ended = Callback<Ptr<HttpFileDownloader>, HttpResponse>;
    using Progress = Callback<Ptr<HttpFileDownloader>, double, double>;

    // The handle stops the download.
    Disposable StartDownload(const std::string& uri, const std::string& localPath, EnumDownloadPriority priority,
                             Ended succeeded, Ended failed, Progress progress = nullptr);
    void AddDownloader(const Ref<HttpFileDownloader>& downloader, EnumDownloadPriority priority);
    void StopDownload(const Ref<HttpFileDownloader>& downloader);
    size_t RunningDownloaderCount() const { return mRunningDownloaders.Count(); }
    int32_t GlobalDownloadSpeedLimit() const { return mGlobalDownloadSpeedLimit; }
    void SetGlobalDownloadSpeedLimit(int32_t limit);  // nobody calls it

private:
    void Rebalance();

    OrderedMap<Ref<HttpFileDownloader>, EnumDownloadPriority> mRunningDownloaders;
    int32_t mGlobalDownloadSpeedLimit = 512 * 1024;  // bytes a second
};
