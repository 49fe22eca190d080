/*
 * Runs the service against a content server that holds each file under two paths, and checks what
 * callers hear, how many requests arrive and what is left on disk. The fixture calls
 * DownloadService::Update each frame, and the tests let frames pass until the expected words are
 * in mHeard. Reports about final failures end up in mReports. The last two tests do without the
 * service and use a sink or a manager of their own.
 */
#include <ctime>
#include <filesystem>

#include "assets/download/DownloadJobSink.h"
#include "assets/download/DownloadReports.h"
#include "assets/download/DownloadRequest.h"
#include "assets/download/DownloadService.h"
#include "assets/download/DownloaderManager.h"
#include "devserver/ContentServer.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/net/Web.h"
#include "engine/test/EngineTest.h"
#include "engine/time/Timer.h"

namespace {

using Group = EnumGroupPriority;

class DownloadServiceTest : public EngineTest {
protected:
    void SetUp() override {
        EngineTest::SetUp();
        // Without this nothing would poll the network or start the jobs that are added straight to
        // a sink.
        mUpdate = Timer::EveryFrame(&DownloadService::Update);
        // The free disk space of the machine that runs the tests must not pause the service.
        DownloadService::SetRequiredDiskFreeSpaceInMegaByte(0);
        SetWebServer([this](const std::shared_ptr<WebTransfer>& report) {
            // Only the address is kept; it contains the error text that a test searches for.
            mReports.push_back(report->request.url);
            report->done = true;
        });
    }
    void TearDown() override {
        // Ends the frame calls first, so that no Update runs while the base class cleans up.
        mUpdate = {};
        EngineTest::TearDown();
    }

    // A file that both servers hold under its name: "/main/a" and "/minor/a".
    static std::string LocalPath(const std::string& name) { return Files::DataFolder() + "/cache/" + name; }
    // Each call makes a new descriptor, so tests that ask twice for a name depend on the service
    // matching jobs by local path.
    Ref<DownloadJobDescriptor> Job(const std::string& name, std::optional<int32_t> priority = {}) {
        return Make<DownloadJobDescriptor>(mServer.Url() + "/main/" + name, mServer.Url() + "/minor/" + name,
                                           LocalPath(name), priority);
    }
    // The body is the expected one, not the one served, so a server with other content makes the
    // check fail.
    Ref<DownloadJobDescriptor> CheckedJob(const std::string& name, const std::string& body) {
        Ref<DownloadJobDescriptor> job = Job(name);
        job->ResultChecker.EnableSizeCheck(static_cast<int64_t>(body.size()));
        job->ResultChecker.EnableMd5Check(Md5Text(body));
        return job;
    }
    void Serve(const std::string& name, const ContentServer::Answer& answer) {
        mServer.Set("/main/" + name, answer);
        mServer.Set("/minor/" + name, answer);
    }
    int Requests(const std::string& name) {
        return mServer.Requests("/main/" + name) + mServer.Requests("/minor/" + name);
    }
    // The words are appended with a space, so one comparison checks both who was told and in which
    // order.
    DownloadCallback Note(const std::string& what) {
        return [this, what] { mHeard += what + " "; };
    }
    void Download(const Ref<DownloadJobDescriptor>& job, Group group = Group::Present) {
        DownloadService::Download(job, group, Note("good"), Note("bad"));
    }
    // What the next caller hears.
    std::string Outcome(const Ref<DownloadJobDescriptor>& job) {
        // Cleared before the request, since a callback may run before Download returns.
        mHeard.clear();
        Download(job);
        RunUntil([this] { return !mHeard.empty(); });
        return mHeard;
    }

    ContentServer mServer;
    std::string mHeard;
    std::vector<std::string> mReports;  // to the client's makers
    Disposable mUpdate;
};

TEST_F(DownloadServiceTest, EachFaultHasItsAttemptsAndTheOtherServerHelps) {
    const ContentServer::Answer good{.body = "good"}, missing{.status = 404}, cut{.body = "good", .sent = 2};
    // The last two numbers are requests after both passes of the loop. A 404 or wrong content is
    // tried once on each server, while a transfer that breaks off after 2 of 4 bytes gets three
    // attempts on the main one and one on the other.
    const struct {
        const char* name;
        ContentServer::Answer main, minor;
        const char* outcome;
        int onMain, onMinor;
    } cases[] = {
        {"good", good, good, "good ", 1, 0},
        {"missing-on-main", missing, good, "good ", 1, 1},
        {"missing", missing, missing, "bad ", 1, 1},
        {"wrong-size", {.body = "longer"}, good, "good ", 1, 1},
        {"endless", {.body = std::string(200'000, 'x'), .sent = 100'000, .stalls = true}, good, "good ", 1, 1},
        {"wrong-digest", {.body = "evil"}, {.body = "evil"}, "bad ", 1, 1},
        {"cut", cut, cut, "bad ", 3, 1},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        mServer.Set(std::string("/main/") + each.name, each.main);
        mServer.Set(std::string("/minor/") + each.name, each.minor);
        const Ref<DownloadJobDescriptor> job = CheckedJob(each.name, "good");
        EXPECT_EQ(Outcome(job), each.outcome);
        EXPECT_EQ(Files::Exists(job->LocalPath), std::string("good ") == each.outcome);
        // No partial file may remain, neither after a success nor after a failure.
        EXPECT_FALSE(Files::Exists(job->LocalPath + ".tmp"));
        EXPECT_EQ(Outcome(job), each.outcome);  // at once: nothing is transferred again
        EXPECT_EQ(mServer.Requests(std::string("/main/") + each.name), each.onMain);
        EXPECT_EQ(mServer.Requests(std::string("/minor/") + each.name), each.onMinor);
    }
    // Four rows end well and three badly. The second request for each row adds nothing to these
    // counts.
    EXPECT_EQ(DownloadService::GetSucceedJobCount(), 4u);
    EXPECT_EQ(DownloadService::GetFailedJobCount(), 3u);
    // The last row, "cut", failed last. The expected text is 19 characters long.
    EXPECT_EQ(JobDownloadFailedReport::LastErrorReport().ErrorMessage.substr(0, 19), "[Curl_PARTIAL_FILE]");
    // Six callers heard "bad", but each of the three paths is reported once. The first report is
    // about "missing", the first row that fails.
    ASSERT_EQ(mReports.size(), 3u);
    EXPECT_NE(mReports[0].find("HttpState_404"), std::string::npos) << mReports[0];
}

TEST_F(DownloadServiceTest, AFileThatCannotBePutInItsPlaceIsAFailure) {
    Serve("file", {.body = "good"});
    // This makes "file" a folder, so the transferred file can't take that name.
    Files::Write(LocalPath("file/below"), "in the way");
    EXPECT_EQ(Outcome(Job("file")), "bad ");
    // Here it is the other way round: "plain" is a file, so the folder for "plain/file" can't be
    // made. That is noticed before any request is sent.
    Files::Write(LocalPath("plain"), "no folder");
    EXPECT_EQ(Outcome(Job("plain/file")), "bad ");
    EXPECT_EQ(Requests("plain/file"), 0);
}

TEST_F(DownloadServiceTest, AFileOfAnEarlierRunCountsIfItsSizeIsRight) {
    Serve("stale", {.body = "good"});
    // No server holds "fresh", so a good outcome can only come from the disk.
    Files::Write(LocalPath("fresh"), "good");
    // These are 11 bytes where 4 are expected, so the file is replaced.
    Files::Write(LocalPath("stale"), "half a file");
    EXPECT_EQ(Outcome(CheckedJob("fresh", "good")), "good ");
    EXPECT_EQ(Requests("fresh"), 0);
    EXPECT_EQ(Outcome(CheckedJob("stale", "good")), "good ");
    EXPECT_EQ(Files::Read(LocalPath("stale")), "good");
}

TEST_F(DownloadServiceTest, CallersShareATransferAndWithdrawAlone) {
    Serve("file", {.body = "good"});
    // The exception of the first caller must not keep the others from being told.
    const auto fails = [] { throw std::runtime_error("a fault in a callback"); };
    DownloadService::Download(Job("file"), Group::Present, fails);
    Disposable withdrawn = DownloadService::SendDownloadRequest(Job("file"), Group::Present, Note("withdrawn"));
    Disposable kept = DownloadService::SendDownloadRequest(Job("file"), Group::Background, Note("kept"));
    withdrawn.Dispose();
    Download(Job("file"));
    // The Background job waits in its sink while the Present transfer runs, and then finds the
    // file there. That is why "kept" comes second and the server sees one request. The word
    // "withdrawn" must not appear.
    RunUntil([this] { return mHeard == "good kept "; });
    EXPECT_EQ(Requests("file"), 1);
    // The file exists now, so the callback runs inside the call and there is nothing left to
    // cancel.
    EXPECT_TRUE(DownloadService::SendDownloadRequest(Job("file"), Group::Present, Note("there")).IsDisposed());
    EXPECT_EQ(mHeard, "good kept there ");
}

TEST_F(DownloadServiceTest, LowerGroupsWaitForHigherOnes) {
    // The server sends nothing and never finishes, so this transfer occupies its group for the
    // whole test.
    Serve("blocked", {.body = "good", .sent = 0, .stalls = true});
    Serve("present", {.body = "good"});
    Disposable blocked = DownloadService::SendDownloadRequest(Job("blocked"), Group::Blocked, Note("blocked"));
    Download(Job("present"));
    RunUntil([this] { return Requests("blocked") == 1; });
    // These frames give the Present job a chance to start wrongly.
    Frames(3);
    EXPECT_EQ(DownloadService::GetRunningJobCount(Group::Blocked), 1u);
    EXPECT_EQ(DownloadService::GetRunningJobCount(Group::Present), 0u);
    EXPECT_EQ(Requests("present"), 0);
}

TEST_F(DownloadServiceTest, TenThousandPresentFilesEachAskForTheNext) {
    constexpr int files = 10'000;
    std::filesystem::create_directories(LocalPath(""));
    Files::Write(LocalPath("0"), "good");
    // Hard links give 10,000 paths with the content of a single file.
    for (int i = 1; i < files; ++i) std::filesystem::create_hard_link(LocalPath("0"), LocalPath(std::to_string(i)));
    int count = 0;
    DownloadCallback next = [&] {
        if (++count < files) DownloadService::Download(Job(std::to_string(count)), Group::Present, next);
    };
    // The whole chain runs inside this call, so the count is complete without a frame. If each
    // callback were called from within the one before, the stack would be 10,000 requests deep.
    DownloadService::Download(Job("0"), Group::Present, next);
    EXPECT_EQ(count, files);

    // The jobs that a sink holds come in portions.
    for (int i = 0; i < 100; ++i) DownloadService::GetSink(Group::Present).AddJob(Job(std::to_string(i)), Note("."));
    Frame();
    // Each callback adds two characters, a dot and a space. The first frame takes 61 jobs and the
    // second the other 39.
    EXPECT_EQ(mHeard.size() / 2, 61u);
    Frame();
    EXPECT_EQ(mHeard.size() / 2, 100u);
}

TEST_F(DownloadServiceTest, ACallerThatNeverGivesUpDoesNotHoldTheFrame) {
    DownloadCallback again = [&] { DownloadService::Download(Job("missing"), Group::Present, nullptr, again); };
    again(nullptr);
    // One request to each server, and then the file is given up.
    RunUntil([this] { return Requests("missing") == 2; });
    // From now on each request is answered at once with the known failure, and the callback asks
    // again. The frames end only because StartWaitingJobs limits its rounds.
    Frames(3);
}

TEST_F(DownloadServiceTest, WithoutANetworkItWaitsAndWithOneItTriesAnew) {
    Serve("file", {.body = "good"});
    Ref<DownloadJobDescriptor> unreachable =
        Make<DownloadJobDescriptor>("http://127.0.0.1:1/", "http://127.0.0.1:1/", LocalPath("file"));
    EXPECT_EQ(Outcome(unreachable), "bad ");
    Serve("gap", {.body = "good"});
    EXPECT_EQ(Outcome(Make<DownloadJobDescriptor>("http://127.0.0.1:1/", "http://127.0.0.1:1/", LocalPath("gap"))),
              "bad ");
    // The addresses are good this time, but the failure is remembered by local path and still
    // holds.
    EXPECT_EQ(Outcome(Job("gap")), "bad ");
    Serve("busy", {.status = 503});
    Serve("signin", {.body = "Welcome to this hotel"});
    Serve("missing", {.status = 404});
    for (const char* name : {"busy", "signin", "missing"}) {
        EXPECT_EQ(Outcome(CheckedJob(name, "good")), "bad ");
        // From here on the servers have the right file, so a later "bad" can only come from a
        // remembered failure.
        Serve(name, {.body = "good"});
    }
    Run(10);
    EXPECT_EQ(Outcome(Job("gap")), "good ") << "a short gap isn't for ever";
    EXPECT_EQ(Outcome(CheckedJob("busy", "good")), "good ");
    EXPECT_EQ(Outcome(CheckedJob("signin", "good")), "good ");
    // After the wait, the failed connection, the 503 and the wrong content are tried anew, but a
    // 404 stays final.
    EXPECT_EQ(Outcome(CheckedJob("missing", "good")), "bad ");
    Device::Facts().reachability = Reachability::None;
    Frame();
    EXPECT_EQ(DownloadServiceReportSpec::GetSegmentContent(EnumDownloadServiceReportSegment::DownloadServiceState),
              "Paused(NetworkUnreachable)");
    mHeard.clear();
    Download(Job("file"));
    Frames(3);
    // While the service is paused the job stays in its sink, and neither callback is called.
    EXPECT_EQ(mHeard, "");
    // The carrier network is enough here, because the required network is All until the test
    // changes it.
    Device::Facts().reachability = Reachability::Carrier;
    RunUntil([this] { return mHeard == "good "; });

    DownloadService::SetRequiredNetwork(EnumDownloadRequiredNetwork::LocalArea);
    // No frame is needed, since the setter applies the requirement itself. A change of the device,
    // as below, is seen only by the next Update.
    EXPECT_FALSE(DownloadService::State().IsRunning());
    Device::Facts().reachability = Reachability::LocalNetwork;
    Frame();
    EXPECT_TRUE(DownloadService::State().IsRunning());
    DownloadService::SetRequiredDiskFreeSpaceInMegaByte(1LL << 40);
    EXPECT_FALSE(DownloadService::State().IsRunning());
}

TEST_F(DownloadServiceTest, AThousandSmallFilesKeepEveryDownloaderBusy) {
    constexpr int files = 1000;
    int done = 0;
    for (int i = 0; i < files; ++i) {
        const std::string name = std::to_string(i), body = "file " + name;
        Serve(name, {.body = body});
        // Only successes are counted, so a single failed file would keep the loop below from
        // finishing.
        DownloadService::GetSink(Group::Blocked).AddJob(CheckedJob(name, body), [&] { ++done; });
    }
    const auto spent = [] {  // by this thread, in milliseconds
        timespec time;
        // Processor time of this thread leaves out the time spent waiting for the server.
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    };
    double longest = 0, sum = 0;
    int frames = 0;
    RunUntil([&] {
        const double start = spent();
        // The condition runs a frame itself, so that exactly this frame is measured.
        Frame();
        const double ms = spent() - start;
        longest = std::max(longest, ms);
        sum += ms;
        ++frames;
        if (!DownloadService::GetSink(Group::Blocked).IsEmpty()) {
            // A downloader that finishes must get its next job in the same frame, as long as jobs
            // wait. Two is the number configured for Blocked.
            EXPECT_EQ(DownloadService::GetRunningJobCount(Group::Blocked), 2u);
        }
        return done == files;
    });
    EXPECT_LT(sum / frames, 1);
    std::printf("%d files in %d frames: %.3f ms of the main thread a frame, at most %.3f ms\n", files, frames,
                sum / frames, longest);
}

TEST(DownloadJobSink, TheGreatestPriorityOrTheLatestComesFirst) {
    const auto order = [](EnumSinkContainerType type) {
        DownloadJobSink sink(type);
        Ref<DownloadJobDescriptor> removed;
        for (int32_t priority : {1000, 5, 7, 2000, 6}) {
            // All five have the same local path, and the expected orders show that the sink still
            // keeps them apart.
            Ref<DownloadJobDescriptor> job = Make<DownloadJobDescriptor>("", "", "a", priority);
            sink.AddJob(job);
            if (priority == 7) removed = job;
        }
        // Takes a job out of the middle, which must not disturb the order of the others.
        sink.RemoveJobs({removed.Raw()});
        std::string text;
        // Pop returns an empty Ref when the sink is empty, which ends the loop.
        DownloadCallbackSet callbacks;
        while (Ref<DownloadJobDescriptor> job = sink.Pop(callbacks)) text += std::to_string(job->Priority) + " ";
        return text;
    };
    EXPECT_EQ(order(EnumSinkContainerType::PriorityHeap), "2000 1000 6 5 ");
    EXPECT_EQ(order(EnumSinkContainerType::Stack), "6 2000 5 1000 ");
}

TEST_F(DownloadServiceTest, AGroupSharesItsSpeedByPriority) {
    Serve("a", {.stalls = true});
    Ref<DownloaderManager> manager = Make<DownloaderManager>();
    DownloaderPriorityGroup& group = manager->GetGroup(Group::Present);
    group.SetDownloadSpeedLimit(524'288);
    manager->StartJobWithCallbackSet(Job("a", 1000), {}, Group::Present);
    manager->StartJobWithCallbackSet(Job("b", 3000), {}, Group::Present);
    // A copy of the list, so it still holds just the first two after the third job has started.
    const RefList<Downloader> running = group.RunningDownloaders();
    // The priorities add up to 4000: 524,288 * 1000 / 4000 = 131,072, and the other gets three
    // times as much.
    EXPECT_EQ(running[0]->SpeedLimit(), 131'072);
    EXPECT_EQ(running[1]->SpeedLimit(), 393'216);
    manager->StartJobWithCallbackSet(Job("c", 1), {}, Group::Present);
    // By priority alone this job would get 524,288 / 4001, about 131 bytes a second, so there has
    // to be a lower bound.
    EXPECT_GT(group.RunningDownloaders()[2]->SpeedLimit(), 1000) << "it would count as stalled";
    group.SetDownloadSpeedLimit({});
    EXPECT_EQ(running[0]->SpeedLimit(), -1);
    manager->DisposeAllDownloaders();
    // A transfer that was disposed of counts neither as failed nor as downloaded.
    EXPECT_EQ(manager->Results().GetState(LocalPath("a")), EnumDownloaderState::None);
}

}  // namespace
