/*
 * Fills the network configuration from network.json in the program's folder, with defaults from
 * the tables here for what the file lacks. Settings are the same for each target and are read in
 * the constructor. Endpoints depend on the target server, so SetTargetServer writes them anew at
 * each change, together with zone and port; before its first call the tables' endpoints aren't
 * applied. InitializeOnLoad picks the target from the build, and PlayOn directs the Dev target to
 * a given host and port.
 */
#include "net/NetConfig.h"

#include "app/platform/PublishHelper.h"
#include "engine/core/Enum.h"
#include "engine/core/Slot.h"
#include "engine/data/JsonValue.h"
#include "engine/device/Device.h"
#include "engine/io/Files.h"
#include "engine/text/Format.h"

// These names are also the first part of the endpoints' keys in network.json, so a renamed value
// no longer finds its entries there.
ENUM_NAMES(EnumTargetServer, None, Dev, Product, Ptr, IOS_CN, Android_CN)

namespace {

Slot<NetConfig> instance;

// What a target sets besides its endpoints. Targets may share a zone, as the two CN ones do.
struct Zone {
    EnumTargetServer target;
    const char* name;
    int32_t serverId;
};
// Only developers choose Ptr (LoginTestPanel).
const Zone zones[] = {
    {EnumTargetServer::Dev, "ZQV1", 1},        {EnumTargetServer::Product, "ZRW1", 1},
    {EnumTargetServer::Ptr, "ZQN1001", 1001},  {EnumTargetServer::IOS_CN, "ZQN3", 3},
    {EnumTargetServer::Android_CN, "ZQN3", 3},
};

// An address that each deployment can set, as "Product.GSL.IP_DOMAIN" in network.json. In the defaults {0} is the
// common host.
struct Endpoint {
    const char* name;
    void (*set)(NetConfig& config, const std::string& value);
    const char* defaultOfDev;
    const char* defaultOfOthers;
};
// The member's own text becomes the key, so key and field can't drift apart. Renaming a field
// therefore also changes the key that network.json must use.
#define ENDPOINT(Member, DefaultOfDev, DefaultOfOthers) \
    {#Member, [](NetConfig& config, const std::string& value) { config.Member = value; }, DefaultOfDev, DefaultOfOthers}
// These hosts are written through setters: PlayerHeadUrl gives the key "CDN.PlayerHeadUrl" and
// calls SetPlayerHeadUrl. By default Dev adds port 8091 to the common host.
#define CONTENT_HOST(Member)                                                                                          \
    {"CDN." #Member, [](NetConfig& c, const std::string& value) { c.CDN.CurrentCDN.Set##Member(value); }, "{0}:8091", \
     "{0}"}
const Endpoint endpoints[] = {
    CONTENT_HOST(PlayerHeadUrl),
    CONTENT_HOST(PlayerHeadUrlOri),
    CONTENT_HOST(AssertsUrl),
    CONTENT_HOST(AssertsUrlOri),
    ENDPOINT(HeadUploadServer.URL, "http://{0}:8082/up/www/gateway/json.php", "http://{0}/up/www/gateway/json.php"),
    ENDPOINT(GSS.IP_DOMAIN, "{0}:8082/ifadmin/serverStatus/", "{0}/GMTool/serverStatus/"),
    ENDPOINT(GSS.IP_CN, "{0}:8082/ifadmin/serverStatus/", "{0}/GMTool/serverStatus/"),
    ENDPOINT(GSL.IP_DOMAIN, "{0}", "{0}"),
    ENDPOINT(GSL.IP_ABS, "{0}", "{0}"),
    ENDPOINT(GSL.IP_CN, "{0}", "{0}"),
    ENDPOINT(Server.SERVER_IP, "{0}", "{0}"),
};

// A value with one default for all targets. Its key has no target before it, and its default is
// used as it stands, without {0}.
struct Setting {
    const char* name;
    void (*set)(NetConfig& config, const std::string& value);
    const char* defaultValue;
};
#define SETTING(Member, Default) \
    {#Member, [](NetConfig& config, const std::string& value) { config.Member = value; }, Default}
const Setting settings[] = {
    SETTING(Proxy.IP_DEFAULT, "127.0.0.1"),
    SETTING(Direct2Server.SERVER_IP, "127.0.0.1"),
    SETTING(Direct2Server.SERVER_STATUS_IP, "127.0.0.1:8882/ifadmin/serverStatus"),
    SETTING(Direct2Server.SERVER_GSL_URL, "http://127.0.0.1:8882/gsl/gameservice/gsl.php"),
    SETTING(Reports.GpLogHttp, "http://127.0.0.1"),
    SETTING(Reports.GpBetaLogHttp, "http://127.0.0.1"),
    SETTING(Reports.CnLogHttp, "http://127.0.0.1"),
    SETTING(Reports.GpClientReportHttp, "http://127.0.0.1"),
    SETTING(Reports.GpBetaClientReportHttp, "http://127.0.0.1"),
    SETTING(Reports.CnClientReportHttp, "http://127.0.0.1"),
    SETTING(Reports.GpCrashReportHttp, "http://127.0.0.1"),
    SETTING(Reports.GpBetaCrashReportHttp, "http://127.0.0.1"),
    SETTING(Reports.CnCrashReportHttp, "http://127.0.0.1"),
    SETTING(Reports.QH360LogUrl, "http://127.0.0.1/t/gameinfo/log"),
    SETTING(LegalPages.Global, "https://127.0.0.1"),
    SETTING(LegalPages.Japan, "https://127.0.0.1"),
    SETTING(LegalPages.China, "https://127.0.0.1"),
    SETTING(LegalPages.XiaoMi, "https://127.0.0.1"),
    SETTING(LegalPages.AccountDeletion, "https://127.0.0.1/cn/deactive_cn.html"),
    SETTING(Secrets.s_key1, "5baccc72e3bff28a"),
    SETTING(Secrets.s_key2, "e1d7a40"),
    SETTING(Secrets.Root_key, "c4cfbb90f56e58481ea5cce145a87991"),
    SETTING(Secrets.SIG_KEY, "0956bc219cff9d5b3e8332b702d87396"),
    SETTING(Secrets.GSL_KEY, "3f21f4fa5b9735fe"),
    SETTING(Secrets.GSL_SIGN, "b78072a88558d866fd2ea1f22e2ba8b36963972e5"),
    SETTING(Secrets.SIG_TOKEN, "4c2d3c7bdeff178fc1d8efbf24cabb2c9adda5b3a359"),
    SETTING(Secrets.LOGIN_SALT, "e70b5d2c9"),
    SETTING(Secrets.HEAD_UPLOAD_KEY, "7d25eb42da69e92cf8f9"),
    SETTING(Secrets.MARCH_INFIX, "4817"),
    SETTING(Secrets.MARCH_MULTIPLIER, "37"),
    SETTING(Secrets.MARCH_ADDEND, "512"),
    SETTING(Secrets.MARCH_KEY, "a86895f9bc2efa06"),
    SETTING(Secrets.HELPSHIFT_API_KEY, ""),
    SETTING(Secrets.HELPSHIFT_DOMAIN_NAME, ""),
    SETTING(Secrets.HELPSHIFT_APP_ID, ""),
    SETTING(Secrets.BUGLY_DEBUG_APPID, ""),
    SETTING(Secrets.BUGLY_RELEASE_ANDROID_APPID, ""),
    SETTING(Secrets.BUGLY_RELEASE_ANDROID_CN_APPID, ""),
    SETTING(Secrets.BUGLY_RELEASE_Android_GLOBAL_HUAWEI_APPID, ""),
    SETTING(Secrets.BUGLY_DEBUG_IOS_APPID, ""),
    SETTING(Secrets.BUGLY_RELEASE_IOS_APPID, ""),
    SETTING(Secrets.BUGLY_RELEASE_IOS_JP_APPID, ""),
    SETTING(Secrets.BUGLY_RELEASE_IOS_CN_APPID, ""),
    SETTING(Secrets.APPSFLYER_DEV_KEY, ""),
    SETTING(Secrets.ACCOUNT_SIGN_KEY, "f3ae47c58b727adfda859d1f1cc40b293bf225bc5d"),
    SETTING(Secrets.VIVO_PAY_ID, "70ceaec1554650c479e9"),
    SETTING(Secrets.VIVO_PAY_KEY, "1d1652f6fc3fffa23752c798e0b7969b"),
    SETTING(Secrets.TEST_RECEIPT_PREFIX, "5b04662fd3a8532c"),
    SETTING(
        Secrets.TEST_RECEIPT_TOKEN,
        "wqmtrnvbyeuzxpahsdgkfloc.Zk3Rf8Lp2Nq7Xw5Tb1Hd9Jm4Vc6Gs0Ye8Ua2Ko5Wi3Pn7Qr1Ex9Cz4Lt6Mv0By2Dh8Fj5Ns3Rk7Tp1Gw9H"
        "q4Jx6Lm0Vb2Yc8Sd5Ue3Ia7Of1Pz9Ag4Kr6Mt"),
    SETTING(Secrets.TEST_RECEIPT_SIGNATURE, ""),
};

// A missing file is read as an empty text, so that the defaults apply. The file is read again at
// each call, not kept.
JsonValue ReadDeployment() {
    return JsonValue::Parse(Files::Read(Files::ProgramFolder() + "/network.json").value_or(""));
}

}  // namespace

NetConfig& NetConfig::Instance() { return instance.Get(); }

NetConfig::NetConfig() {
    const JsonValue deployment = ReadDeployment();
    for (const Setting& each : settings) each.set(*this, deployment[each.name].ToText(each.defaultValue));
}

void NetConfig::InitializeOnLoad() {
    // Checked first, so a debug build or a given host wins over the store's package. After PlayOn
    // the target is already Dev, so this call returns at once and the given port survives.
    if (Device::IsDebugBuild() || mHasGivenHost)
        SetTargetServer(EnumTargetServer::Dev);
    else if (PublishHelper::IsKEL_IOS_CN())
        SetTargetServer(PublishHelper::IsCovertKEL_IOS_CN2Global() ? EnumTargetServer::Product
                                                                   : EnumTargetServer::IOS_CN);
    else if (PublishHelper::IsKEL_Android_CN() || PublishHelper::IsKEL_ThirdChannel_Android_CN())
        SetTargetServer(EnumTargetServer::Android_CN);
    else
        SetTargetServer(EnumTargetServer::Product);
}

// Writes all endpoints, the zone and the port for the target. The same target again does nothing,
// so a changed mHost or network.json takes effect only when the target changes. None is merely
// noted: the old addresses stay, but the next real target is then applied in full.
void NetConfig::SetTargetServer(EnumTargetServer target) {
    if (target == mTargetServer) return;
    mTargetServer = target;
    if (target == EnumTargetServer::None) return;
    const JsonValue deployment = ReadDeployment();
    for (const Endpoint& each : endpoints) {
        const char* defaultValue = target == EnumTargetServer::Dev ? each.defaultOfDev : each.defaultOfOthers;
        // For Dev the key is, for example, "Dev.GSL.IP_DOMAIN". Only the default gets mHost in
        // place of {0}; a text from network.json is taken as it is.
        each.set(*this, deployment[EnumText(target) + "." + each.name].ToText(Format(defaultValue, mHost)));
    }
    for (const Zone& each : zones) {
        if (each.target != target) continue;
        Server.SERVER_ZONE = each.name;
        Server.DEFAULT_SERVER_ID = each.serverId;
    }
    // Each change of target sets the port back to this one, so another port has to be set
    // afterwards.
    Server.SERVER_PORT = Port80;
}

// The order matters here: the host must be in place before the endpoints are built from it, and
// the port comes last because SetTargetServer overwrites it.
void NetConfig::PlayOn(const std::string& host, int32_t port) {
    mHost = host;
    mHasGivenHost = true;
    // Without this a second PlayOn would find Dev already set and keep the addresses of the
    // earlier host.
    mTargetServer = EnumTargetServer::None;
    SetTargetServer(EnumTargetServer::Dev);
    Server.SERVER_PORT = port;
}

std::string NetConfig::Address(std::string_view format, const std::string& host) {
    constexpr std::string_view plain = "http://", secure = "https://";
    if ((host.starts_with(secure) || host.starts_with(plain)) && format.starts_with(plain))
        format.remove_prefix(plain.size());
    return Format(format, host);
}
