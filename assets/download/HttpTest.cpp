/*
 * Runs downloads against a ContentServer that a test fills with its own answers, then checks the
 * target file, the response and the callbacks. Tests with one expected outcome per request go
 * through Get, which sends it and runs the engine until the response has come. The tests for
 * disposal and for the balancer wait with RunUntil themselves, since there a response must stay
 * out or several downloads run at once. The last test needs no server and checks the texts of
 * SizeSpec.
 */
#include <sys/resource.h>

#include <csignal>
#include <filesystem>

#include "assets/download/HttpFileDownloader.h"
#include "assets/download/SizeSpec.h"
#include "devserver/ContentServer.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/test/EngineTest.h"

namespace {

// GoogleTest makes a new fixture for each test, so the answers set on mServer don't carry over
// from one test to the next.
class HttpTest : public EngineTest {
protected:
    // Downloads and waits for the outcome.
    HttpResponse Get(const Ref<HttpFileDownloader>& downloader) {
        std::optional<HttpResponse> got;
        downloader->OnResponse = [&](const HttpResponse& response) {
            // A second response to the same request fails here.
            EXPECT_FALSE(got);
            got = response;
        };
        downloader->Send();
        // The second Send must change nothing: the callback above allows one response, and the
        // first test below counts one request at the server.
        downloader->Send();
        RunUntil([&] { return got.has_value(); });
        return *got;
    }
    Ref<HttpFileDownloader> Downloader(const std::string& path) {
        return Make<HttpFileDownloader>(mServer.Url() + path, mTarget, true);
    }

    ContentServer mServer;
    const std::string mTarget = Files::DataFolder() + "/new/folders/file";
};

TEST_F(HttpTest, AFileComesWholeWithItsDigest) {
    const std::string body(100'000, 'x');
    mServer.Set("/file", {.body = body});
    // The old file is longer than the new one. If the download wrote over it without cutting it,
    // 100,000 bytes of 'y' would remain at the end and the comparison below would fail.
    Files::Write(mTarget, std::string(200'000, 'y'));
    Ref<HttpFileDownloader> downloader = Downloader("/file");
    downloader->SetHeader("content-type", "a");
    const HttpResponse response = Get(downloader);
    EXPECT_FALSE(response.HasError()) << response.ErrorMessage();
    EXPECT_TRUE(response.Header.IsEmpty());
    EXPECT_EQ(downloader->Md5(), Md5Text(body));
    EXPECT_EQ(downloader->DownloadedFileSize(), 100'000);
    EXPECT_EQ(Files::Read(mTarget), body);
    EXPECT_EQ(mServer.Requests("/file"), 1);
    // Header names are kept as they are spelled, so the caller's "content-type" doesn't replace
    // the one from ContentType: both are sent, the caller's first.
    EXPECT_NE(mServer.LastHeader("/file").find("content-type:a\r\nContent-Type:application/text\r\n"),
              std::string::npos);
}

TEST_F(HttpTest, TheLastAnswerOfARedirectCounts) {
    mServer.Set("/moved", {.status = 301, .header = "Location: /good\r\n"});
    mServer.Set("/lost", {.status = 302, .header = "Location: /missing\r\n"});
    // A server must not be able to point the client at a local file, so a redirect to another
    // scheme ends with an error instead of a copy.
    mServer.Set("/file", {.status = 302, .header = "Location: file:///etc/passwd\r\n"});
    mServer.Set("/good", {.body = "good"});
    EXPECT_EQ(Get(Downloader("/moved")).State, 200);
    EXPECT_EQ(Files::Read(mTarget), "good");
    const HttpResponse lost = Get(Downloader("/lost"));
    EXPECT_EQ(lost.State, 404);
    // The header belongs to the 404 and not to the 302 before it. It is filled because error
    // reports need it.
    EXPECT_EQ(lost.Header.Get("Content-Length"), "8");
    EXPECT_EQ(Get(Downloader("/file")).CurlError, EnumCurlError::UNSUPPORTED_PROTOCOL);
}

TEST_F(HttpTest, WhatGoesWrongIsTold) {
    // The answer announces ten bytes but the server sends five, so the transfer ends too early.
    mServer.Set("/cut", {.body = "0123456789", .sent = 5});
    EXPECT_EQ(Get(Downloader("/cut")).CurlError, EnumCurlError::PARTIAL_FILE);
    // The domain "invalid" is reserved and never resolves. Without any answer the HTTP status
    // stays 0 and the message empty.
    const HttpResponse nobody = Get(Make<HttpFileDownloader>("http://nobody.invalid/", mTarget));
    EXPECT_EQ(nobody.ErrorMessage(), "Downloader: None Curl: COULDNT_RESOLVE_HOST Http:0 Msg:");
    EXPECT_EQ(Get(Make<HttpFileDownloader>("", mTarget)).CurlError, EnumCurlError::URL_MALFORMAT);

    // The target itself becomes a plain file, so no folder of that name can hold "below". This
    // fails before the transfer, hence a DownloaderError and no curl error.
    Files::Write(mTarget, "no folder");
    const HttpResponse noFolder = Get(Make<HttpFileDownloader>(mServer.Url(), mTarget + "/below"));
    EXPECT_EQ(noFolder.DownloaderError, EnumDownloaderError::FailedToCreateFile_IOException);

    Ref<HttpFileDownloader> slow = Downloader("/stalls");
    mServer.Set("/stalls", {.body = "0123456789", .sent = 5, .stalls = true});
    // The server stops after half of the body and keeps the connection, so only the timeout can
    // end this request.
    slow->TimeoutInMilliSec = 200;
    EXPECT_EQ(Get(slow).CurlError, EnumCurlError::OPERATION_TIMEDOUT);
}

TEST_F(HttpTest, AFullDiskEndsTheTransfer) {
    mServer.Set("/file", {.body = std::string(100'000, 'x')});
    std::filesystem::create_directories(Files::DataFolder());
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Writing beyond RLIMIT_FSIZE raises SIGXFSZ, which by default kills the process. Once it is
    // ignored, the write fails with an error, as on a full disk.
    signal(SIGXFSZ, SIG_IGN);
    // Only the soft limit drops to 50,000 bytes, half of the body. The hard limit stays, as a
    // process without privileges couldn't raise it again afterwards.
    const rlimit small{50'000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    EXPECT_EQ(Get(Downloader("/file")).CurlError, EnumCurlError::WRITE_ERROR);
    // The limit holds for the whole process, so later tests would fail to write large files
    // without this.
    setrlimit(RLIMIT_FSIZE, &before);
}

TEST_F(HttpTest, AFileThatIsTooLongIsRefused) {
    const std::string body(100'000, 'x');
    mServer.Set("/told", {.body = body});
    // A chunked answer doesn't tell its length beforehand, so the limit has to be applied while
    // the bytes arrive. The chunk's size is hexadecimal: 186a0 is 100,000.
    mServer.Set("/untold", {.body = "186a0\r\n" + body + "\r\n0\r\n\r\n", .header = "Transfer-Encoding: chunked\r\n"});
    for (const char* path : {"/told", "/untold"})
        for (const int64_t most : {99'999, 100'000}) {
            const Ref<HttpFileDownloader> downloader = Downloader(path);
            downloader->MostBytes = most;
            // The limit is inclusive: 100,000 bytes pass at 100,000 and are refused at 99,999.
            EXPECT_EQ(Get(downloader).CurlError,
                      most == 100'000 ? EnumCurlError::OK : EnumCurlError::FILESIZE_EXCEEDED);
        }
}

TEST_F(HttpTest, ADisposedRequestEndsInSilence) {
    mServer.Set("/stalls", {.body = "0123456789", .sent = 5, .stalls = true});
    int responses = 0;
    double progress = 0;
    // The first and the last pass drop the only reference at the end of the loop's body, the
    // second calls Dispose before that. The callbacks don't capture the downloader, so they can't
    // keep it alive.
    for (int i = 0; i < 3; ++i) {
        Ref<HttpFileDownloader> downloader = Downloader("/stalls");
        downloader->OnResponse = [&](const HttpResponse&) { ++responses; };
        downloader->OnReportDownloadProgress = [&](double now, double total) { progress = now / total; };
        downloader->Send();
        RunUntil([&] { return progress == 0.5; });
        // Otherwise the next pass would find 0.5 from this one and go on before its own transfer
        // had begun.
        progress = 0;
        if (i == 1) downloader->Dispose();
    }
    // Gives a late response some frames in which it could still arrive.
    Frames(10);
    EXPECT_EQ(responses, 0);
}

TEST_F(HttpTest, ANewSpeedLimitCountsAtOnce) {
    mServer.Set("/file", {.body = std::string(4'000'000, 'x')});
    Ref<HttpFileDownloader> downloader = Downloader("/file");
    downloader->SetSpeedLimit(50'000);  // 80 seconds
    // The first report lifts the limit while the worker is in the middle of the transfer. If a new
    // limit counted only for the next request, this one would crawl on.
    downloader->OnReportDownloadProgress = [&] { downloader->SetSpeedLimit(-1); };
    EXPECT_FALSE(Get(downloader).HasError());
}

TEST_F(HttpTest, ABalancerSharesItsLimitByPriority) {
    mServer.Set("/stalls", {.stalls = true});
    mServer.Set("/quick", {.body = "quick"});
    Ref<HttpFileDownloadBalancer> balancer = Make<HttpFileDownloadBalancer>();
    RefList<HttpFileDownloader> running;
    for (EnumDownloadPriority priority :
         {EnumDownloadPriority::Highest, EnumDownloadPriority::Middle, EnumDownloadPriority::Lowest}) {
        running.push_back(Downloader("/stalls"));
        balancer->AddDownloader(running.back(), priority);
    }
    auto limits = [&] {
        return std::vector{running[0]->SpeedLimit(), running[1]->SpeedLimit(), running[2]->SpeedLimit()};
    };
    // The shares are 10 : 5 : 1 of 524,288 bytes a second, so the first gets 10/16 of it, which is
    // 327,680.
    EXPECT_EQ(limits(), (std::vector{327'680, 163'840, 32'768}));
    balancer->StopDownload(running[0]);
    // The two that remain share the same total 5 : 1. 5/6 of 524,288 is 436,906.67, rounded to
    // 436,907. The stopped one just keeps its old value.
    EXPECT_EQ(limits(), (std::vector{327'680, 436'907, 87'381}));

    std::string ended;
    const auto end = [&](const char* how) {
        // The text is captured by value, since the parameter is gone when the callback runs.
        return [&, how](Ptr<HttpFileDownloader> downloader, const HttpResponse& response) {
            ended +=
                how + std::to_string(response.State) + " " + std::to_string(downloader->DownloadedFileSize()) + " ";
        };
    };
    Disposable good = balancer->StartDownload(mServer.Url() + "/quick", mTarget, EnumDownloadPriority::Middle,
                                              end("good "), end("bad "));
    RunUntil([&] { return !ended.empty(); });
    Disposable bad = balancer->StartDownload(mServer.Url() + "/missing", mTarget, EnumDownloadPriority::Middle,
                                             end("good "), end("bad "));
    Disposable stopped = balancer->StartDownload(mServer.Url() + "/quick", mTarget + "2", EnumDownloadPriority::Middle,
                                                 end("good "), end("bad "));
    stopped.Dispose();
    // "good 200 5 " has 11 characters, so anything longer means that the second outcome is there,
    // too.
    RunUntil([&] { return ended.size() > 11; });
    EXPECT_EQ(ended, "good 200 5 bad 404 8 ");
    // The two stalled downloads are left. Those that ended, failed or were stopped no longer
    // count.
    EXPECT_EQ(balancer->RunningDownloaderCount(), 2u);
}

TEST(SizeSpec, SizesAsAPlayerReadsThem) {
    EXPECT_EQ(SizeSpec::GetSizeDesc(0, "f1"), "0Bytes");
    EXPECT_EQ(SizeSpec::GetSizeDesc(1023, "f1"), "1023.0Bytes");
    EXPECT_EQ(SizeSpec::GetSizeDesc(1536, "f1"), "1.5KB");
    // 2 to the power of 40 is 1024 four times over, hence index 4, TB. Index 8 below is the first
    // one past the table.
    EXPECT_EQ(SizeSpec::GetSizeDesc(int64_t(1) << 40, "f1"), "1.0TB");
    EXPECT_EQ(SizeSpec::GetAbbrForUnitIndex(8), "");
}

}  // namespace
