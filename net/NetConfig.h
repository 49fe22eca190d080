#pragma once
// Where the game's servers stand, for the target that this build plays on. Addresses and shared secrets are settings of
// a deployment: NetConfig.cpp has their defaults, which fit the game server that comes with the program, and
// network.json beside the program replaces them.
//
// For real players the hosts of GSL and GSS begin with "https://" there, and so do the content servers that the server
// list names. Over http, any network that a player passes through can answer for them: with a proxy, which is stored
// and tried first by every later login, or with files of its own.

#include <cstdint>
#include <string>

enum class EnumTargetServer : int32_t { None = 0, Dev = 1, Product = 2, Ptr = 3, IOS_CN = 4, Android_CN = 5 };

// Hosts that serve files, without a scheme: of players' heads, and of assets. Those with "Ori" are asked for files that
// the others lack (MainCdnUrlRoot). Setting an empty text changes nothing.
class CDNConfig {
public:
    std::string PlayerHeadUrl() const { return mPlayerHeadUrl; }
    std::string PlayerHeadUrlOri() const { return mPlayerHeadFallbackUrl; }
    std::string AssertsUrl() const { return mAssetsUrl; }
    std::string AssertsUrlOri() const { return mAssetsFallbackUrl; }
    void SetPlayerHeadUrl(const std::string& url) { Set(mPlayerHeadUrl, url); }
    void SetPlayerHeadUrlOri(const std::string& url) { Set(mPlayerHeadFallbackUrl, url); }
    void SetAssertsUrl(const std::string& url) { Set(mAssetsUrl, url); }
    void SetAssertsUrlOri(const std::string& url) { Set(mAssetsFallbackUrl, url); }

private:
    static void Set(std::string& member, const std::string& url) {
        if (!url.empty()) member = url;
    }
    std::string mPlayerHeadUrl, mPlayerHeadFallbackUrl, mAssetsUrl, mAssetsFallbackUrl;
};

class NetConfig {
public:
    static constexpr int32_t Port80 = 80, Port9933 = 9933;  // of game servers: the usual one, and another to try

    struct {
        std::string SERVER_IP, SERVER_ZONE;
        int32_t SERVER_PORT = Port80, DEFAULT_SERVER_ID = 0;
    } Server;
    struct {
        std::string IP_DOMAIN, IP_CN;
        std::string IP_ABS;  // the same server by its number, for when its name isn't found
        std::string URL_V1 = "http://{0}/gameservice/gsl.php";
        std::string URL_V2 = "http://{0}:8088/gameservice/gsl.php";
        std::string URL_TEST = "http://{0}:8082/gsl/gameservice/gsl.php";
    } GSL;  // the server list
    struct {
        std::string IP_DOMAIN, IP_CN;
        std::string URL_V2 = "http://{0}probeNew.php";  // {0} has a path, which ends in "/"
    } GSS;                                              // the server's status
    struct {
        CDNConfig CurrentCDN;
    } CDN;
    struct {
        std::string URL;
    } HeadUploadServer;
    struct {
        std::string IP_DEFAULT;
    } Proxy;  // for tests of the login through a proxy; nothing reads it now
    struct {
        std::string SERVER_IP, SERVER_STATUS_IP, SERVER_GSL_URL;
        std::string SERVER_ZONE = "ZQV998";
        int32_t SERVER_PORT = 9001;
    } Direct2Server;  // a test server; nothing connects to it now

    // Hosts that collect what clients report, for each group of publish channels.
    struct {
        std::string GpLogHttp, GpBetaLogHttp, CnLogHttp;
        std::string GpClientReportHttp, GpBetaClientReportHttp, CnClientReportHttp;
        std::string GpCrashReportHttp, GpBetaCrashReportHttp, CnCrashReportHttp;
        std::string QH360LogUrl;
    } Reports;

    struct {
        std::string Global, Japan, China;
        std::string XiaoMi;           // that store's own page
        std::string AccountDeletion;  // what the publisher says of it
    } LegalPages;                     // with their scheme

    // Shared with the servers.
    struct {
        std::string s_key1, s_key2;     // of the login's security code: 16 and 7 digits
        std::string Root_key, SIG_KEY;  // of the commands' digest: 32 digits each
        std::string GSL_KEY;            // scrambles the server list and its requests: 16 digits
        std::string GSL_SIGN;           // signs those requests: 41 digits
        std::string SIG_TOKEN;          // signs the account's id: 44 digits
        std::string LOGIN_SALT;         // of the login's security code: 9 digits
        std::string HEAD_UPLOAD_KEY;    // signs uploaded heads: 20 digits
        std::string MARCH_INFIX, MARCH_MULTIPLIER, MARCH_ADDEND,
            MARCH_KEY;  // of a march's key: three numbers, 16 digits
        std::string HELPSHIFT_API_KEY, HELPSHIFT_DOMAIN_NAME, HELPSHIFT_APP_ID;  // the help desk's
        // The crash reporter knows each edition as an app of its own: 10 digits.
        std::string BUGLY_DEBUG_APPID, BUGLY_RELEASE_ANDROID_APPID, BUGLY_RELEASE_ANDROID_CN_APPID;
        std::string BUGLY_RELEASE_Android_GLOBAL_HUAWEI_APPID;
        std::string BUGLY_DEBUG_IOS_APPID, BUGLY_RELEASE_IOS_APPID, BUGLY_RELEASE_IOS_JP_APPID;
        std::string BUGLY_RELEASE_IOS_CN_APPID;
        std::string APPSFLYER_DEV_KEY;          // of attribution
        std::string ACCOUNT_SIGN_KEY;           // signs requests to the publisher's account service: 42 digits
        std::string VIVO_PAY_ID, VIVO_PAY_KEY;  // of payments in that store: 20 and 32 digits
        std::string TEST_RECEIPT_PREFIX, TEST_RECEIPT_TOKEN, TEST_RECEIPT_SIGNATURE;  // of developers' purchases
    } Secrets;

    static NetConfig& Instance();
    NetConfig();

    void InitializeOnLoad();  // chooses the target from the build and its publish channel
    EnumTargetServer TargetServer() const { return mTargetServer; }
    void SetTargetServer(EnumTargetServer target);
    // The Dev target, with its servers on this host, whatever the build is.
    void PlayOn(const std::string& host, int32_t port);

    // An address from a template. The host may bring its "http://" or "https://" along.
    static std::string Address(std::string_view format, const std::string& host);

private:
    EnumTargetServer mTargetServer = EnumTargetServer::None;
    bool mHasGivenHost = false;       // PlayOn has chosen it
    std::string mHost = "127.0.0.1";  // of all servers without an address in the settings
};
