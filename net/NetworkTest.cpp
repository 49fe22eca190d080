#include "app/localization/LocalizationService.h"
#include "devserver/ServerTest.h"
#include "engine/device/Device.h"
#include "foundation/utils/EncryptUtils.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/NetConfig.h"
#include "net/NetworkHelper.h"
#include "net/line/NetTiming.h"

namespace {

class NetworkTest : public ServerTest {
protected:
    // Keeps web requests, and answers them when told to.
    void Catch() {
        SetWebServer([this](const std::shared_ptr<WebTransfer>& transfer) { mCaught.push_back(transfer); });
    }
    void Answer(int status, const std::string& body, const std::string& error = "") {
        mCaught.back()->reply = {status, error, body};
        mCaught.back()->done = true;
        Frames(2);
    }
    std::vector<std::shared_ptr<WebTransfer>> mCaught;
};

TEST_F(NetworkTest, EndpointsAreTriedInTurnUntilOneWorks) {
    const auto server = Make<GameServerInfo>();
    server->Zone = "ZQV12";
    server->ServerId = 12;
    server->Ip = server->Pub_ip = "game";
    server->Port = 8088;
    ConnectContext context;
    auto inTurn = [&](size_t count) {
        std::vector<std::string> endpoints;
        for (size_t i = 0; i < count; ++i) {
            endpoints.push_back(context.CurrentStrategy.ToString());
            context.ChanageStrategy();
        }
        return endpoints;
    };
    context.InitStrategy(*server);
    EXPECT_EQ(inTurn(3), (std::vector<std::string>{"game:8088", "game:9933", "game:8088"}));
    context.InitStrategy(*server);  // the same zone: it goes on where it was
    EXPECT_EQ(context.CurrentStrategy.Port, 9933);
    context.LockStrategy();
    EXPECT_EQ(inTurn(2), (std::vector<std::string>{"game:9933", "game:9933"}));
    EXPECT_EQ(UserDefaultSecured::GetIntForKey("ZQV12_Strategy_port"), 9933);

    server->Zone = "ZQV13";
    server->UsingProxy = true;
    server->ProxyDomain = "proxy";
    context.InitStrategy(*server);
    EXPECT_EQ(inTurn(5),
              (std::vector<std::string>{"proxy:10123", "proxy:10124", "game:8088", "game:9933", "proxy:10123"}));

    server->Zone = "ZQV14";
    server->UsingProxy = false;
    server->Ip = "-1";
    context.InitStrategy(*server);
    EXPECT_EQ(inTurn(3), (std::vector<std::string>{"game:8088", "game:9933", "game:8088"}));
}

TEST_F(NetworkTest, ATargetHasItsServers) {
    NetConfig& config = NetConfig::Instance();
    EXPECT_EQ(config.TargetServer(), EnumTargetServer::Dev);
    EXPECT_EQ(config.Server.SERVER_ZONE, "ZQV1");
    EXPECT_EQ(config.GSS.IP_DOMAIN, "127.0.0.1:8082/ifadmin/serverStatus/");
    config.CDN.CurrentCDN.SetAssertsUrl("");
    EXPECT_EQ(config.CDN.CurrentCDN.AssertsUrl(), "127.0.0.1:8091");
    config.SetTargetServer(EnumTargetServer::Ptr);
    EXPECT_EQ(config.Server.DEFAULT_SERVER_ID, 1001);
    EXPECT_EQ(NetConfig::Address(config.GSL.URL_V1, "a.example"), "http://a.example/gameservice/gsl.php");
    EXPECT_EQ(NetConfig::Address(config.GSL.URL_V1, "https://a.example"), "https://a.example/gameservice/gsl.php");
}

TEST_F(NetworkTest, ActionsWaitForTheGameAndKeepApart) {
    struct Feature : Counted {
        std::vector<double> calls;
        void Ask() { calls.push_back(Clock::GameTime()); }
        void AskMore() { calls.push_back(-Clock::GameTime()); }
    };
    const auto feature = Make<Feature>();
    PendingActionMgr& pending = Systems().Net()->GetPendingActionMgr();
    pending.PendingActionInQueue({feature, &Feature::Ask}, 0);
    pending.PendingActionInQueue({feature, &Feature::Ask}, 0);  // once is enough
    pending.PendingActionInQueue({feature, &Feature::AskMore}, 2);
    Run(1);
    EXPECT_TRUE(feature->calls.empty());
    const double start = Clock::GameTime();
    Systems().TriggerEvent(EnumSystemEventType::AllSystemsInitialized);
    Run(3);
    ASSERT_EQ(feature->calls.size(), 2u);
    EXPECT_NEAR(feature->calls[0] - start, 0.1, 0.03);
    EXPECT_NEAR(-feature->calls[1] - start, 2.2, 0.03);
    pending.PendingActionInQueue({feature, &Feature::Ask}, 1);
    Run(1.1);
    EXPECT_EQ(feature->calls.size(), 3u);
}

TEST_F(NetworkTest, TheWayIntoTheGameIsTimed) {
    LogIn();
    int64_t duration;
    EXPECT_FALSE(NetTiming::End(EnumNetTimingType::Login));
    NetTiming::Start(EnumNetTimingType::Login);
    Run(1);
    EXPECT_TRUE(NetTiming::End(EnumNetTimingType::Login));
    EXPECT_TRUE(NetTiming::GetLastDuration(EnumNetTimingType::Login, duration));
    EXPECT_EQ(duration, 1000);
    NetTiming::Start(EnumNetTimingType::PushInitExtTail);
    NetTiming::End(EnumNetTimingType::PushInitExtTail);
    Frames(2);
    const SFSObject report = Server->Received.back().Data;
    EXPECT_EQ(report.GetLong("login.cost"), 1000);
    EXPECT_EQ(report.GetLong("init.cost"), -1);
    EXPECT_FALSE(report.ContainsKey("gsl.cost"));
    EXPECT_NE(report.GetUtfString("tag"), "");
    NetTiming::Start(EnumNetTimingType::Login);
    EXPECT_FALSE(NetTiming::GetLastDuration(EnumNetTimingType::Login, duration));
}

TEST_F(NetworkTest, RequestsCarryTheirParameters) {
    Catch();
    Device::Facts().appVersion = "1.2.3";
    Device::Facts().operatingSystemVersion = "9";
    LocalizationService::Instance().SetCurrentLanguageAbbr("en");
    std::vector<Net::HttpResponse> responses;
    const NetworkHelper::Handler keep = [&](const Net::HttpResponse& response) { responses.push_back(response); };
    auto build = [](Net::HttpMethod method) {
        return [method](Net::HttpRequest& request) {
            request.Endpoint = "http://host/page";
            request.httpMethod = method;
            request.Params.Set("a", "b &c").Set("n", 5);
        };
    };
    NetworkHelper::SendHttpRequest("page", build(Net::HttpMethod::GET), nullptr);
    EXPECT_TRUE(mCaught.empty());
    NetworkHelper::SendHttpRequest("page", build(Net::HttpMethod::GET), keep);
    EXPECT_EQ(mCaught.back()->request.url, "http://host/page?a=b+%26c&n=5");
    EXPECT_EQ(mCaught.back()->request.timeout, 15);
    Answer(200, "{}");
    EXPECT_EQ(responses.back().State, Net::StateType::OK);
    EXPECT_EQ(responses.back().Data["data"].ToText(), "{}");

    NetworkHelper::SendHttpRequest("page", build(Net::HttpMethod::POST_URL_BODY), keep);
    EXPECT_EQ(mCaught.back()->request.body, R"({"a":"b &c","n":5})");
    using Headers = std::vector<std::pair<std::string, std::string>>;
    EXPECT_EQ(mCaught.back()->request.headers,
              (Headers{{"Content-Type", "application/json;charset=utf-8"},
                       {"User-Agent", "KEL Client/1.2.3(Linux; U; Android 9; en)Version/1.2.3"}}));
    Answer(204, "");
    EXPECT_EQ(responses.back().State, Net::StateType::Error);
    EXPECT_FALSE(responses.back().HasData());

    NetworkHelper::SendHttpRequestGlacierAccount("account", build(Net::HttpMethod::POST), keep);
    Answer(500, R"({"code": 3})");
    EXPECT_EQ(responses.back().Data["code"].ToInt(), 3);
    NetworkHelper::SendHttpRequestGlacierAccount("account", build(Net::HttpMethod::POST), keep);
    Answer(0, "", "no route");
    EXPECT_EQ(responses.back().State, Net::StateType::Error);
    EXPECT_EQ(responses.size(), 4u);
}

TEST_F(NetworkTest, ReportsGoToTheirCollectors) {
    Catch();
    Device::Facts().appVersion = "1.2.3";
    NetworkHelper::HTTP_SendGMTracker("tok", 0, {{"c", "login"}});
    EXPECT_EQ(mCaught.back()->request.url, "http://127.0.0.1/GMTool/clientLogCallback.php?token=tok&c=login");
    NetworkHelper::HTTP_SendGMTrackerCrash({{"c", "crash"}});
    EXPECT_EQ(mCaught.back()->request.url, "http://127.0.0.1/GMTool/buglyCallback.php?c=crash");
    Run(2);
    Systems().DeviceInfo()->SetDeviceId("7");
    NetworkHelper::HTTP_SendDownloadFail("http://x/f", "f", "", "");
    EXPECT_EQ(mCaught.back()->request.url,
              "http://127.0.0.1/GMTool/client3dCallback.php?type=DownloadFail&uid=7&iswifi=0&playtime=2&ver=1.2.3&"
              "url=http%3A%2F%2Fx%2Ff&detail=&debuginfo=&res=f&pf=qv_ivo_gp");
}

TEST_F(NetworkTest, PingsEndWithAnAnswer) {
    std::vector<std::string> answers;
    const Callback<std::string> keep = [&](const std::string& answer) { answers.push_back(answer); };
    NetworkHelper::CreatePing("game", keep);
    EXPECT_EQ(answers, (std::vector<std::string>{"ping ok 0ms"}));
    Server->Reach = DevReach::Silent;
    NetworkHelper::CreatePing("game", keep);
    Run(2);
    EXPECT_EQ(answers.size(), 1u);
    Run(0.5);
    EXPECT_EQ(answers.back(), "ping timeout 2s");
}

// The program `devserver` answers over real lines what the client finds in its own process.
TEST_F(NetworkTest, TheServerAnswersOverRealLines) {
    ByteLines::SetOpener(nullptr);
    SetWebServer(nullptr);
    Server->Listen(0, 0);
    Server->Player().Data["user"]["serverId"] = 2;
    std::string list;
    NetworkHelper::HTTP_RequestGetServerList(
        Format("http://127.0.0.1:{0}/gsl/gameservice/gsl.php", Server->WebPort()), "",
        [&](const Net::HttpResponse& reply) { list = reply.Data["data"].ToText(); });
    RunUntil([&] { return !list.empty(); });
    for (char& each : list) each = each == '-' ? '+' : each == '_' ? '/' : each;
    list.append((4 - list.size() % 4) % 4, '=');
    const JsonValue answer = JsonValue::Parse(EncryptUtils::DecodeStr(list, NetConfig::Instance().Secrets.GSL_KEY));
    const JsonValue& server = answer["serverList"].Items().at(0);
    EXPECT_EQ(answer["serverList"].Items().size(), 3u);
    EXPECT_EQ(server["zone"].ToText(), "ZQV2") << "his own kingdom comes first";
    GameServerInfo& info = *Systems().Login()->Session.ServerInfo;
    info.Ip = server["ip"].ToText();
    info.Port = std::stoi(server["port"].ToText());
    Make<LoginCommand>("100001")->Send();
    RunUntil([] { return SFS().IsConnected(); });
}

}  // namespace
