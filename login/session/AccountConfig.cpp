/*
 * Loads the player's account, zone, addresses and CDN settings from a small file into a
 * GameServerInfo and the shared NetConfig, and writes them back. The first read on a device also
 * takes over an old client's account: it loads what is stored, lets the old values replace that,
 * saves the result and loads again to fill the gaps. Two marks keep this from being repeated, one
 * in the account file and one in the secured preferences. Addresses are stored under names that
 * begin with the zone, so the zone has to be known before them.
 */
#include "login/session/AccountConfig.h"

#include "app/platform/PlatformHelper.h"
#include "engine/core/Slot.h"
#include "foundation/utils/EncryptUtils.h"
#include "foundation/utils/preferences/AccountFile.h"
#include "foundation/utils/preferences/MiniConfigFile.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/GameServerInfo.h"
#include "net/NetConfig.h"

namespace {

using AccountFile::File, AccountFile::isInFile, AccountFile::StoredNumber, AccountFile::StoredText;

constexpr const char* movedFromOldClient = "account_fix_2d";

// A spare address is stored empty where the server named none: then it is the main one.
std::string SpareUrl(const char* key, const std::string& mainUrl) {
    const std::string stored = StoredText(key);
    return stored.empty() ? mainUrl : stored;
}

// The order matters here. The zone is part of the names for Ip and Pub_ip, so it is read before
// them: zone ZRW12 looks for "ZRW12_Domain" and "ZRW12_IP". What isn't stored gets the default
// from NetConfig.
void Load(GameServerInfo& server) {
    const NetConfig& config = NetConfig::Instance();
    server.Uuid = StoredText("account_uuid");
    server.GameUid = StoredText("game_uid");
    server.Zone = StoredText("account_zone", config.Server.SERVER_ZONE);
    server.Port = StoredNumber("account_port", config.Server.SERVER_PORT);
    server.Ip = StoredText(server.Zone + "_Domain", config.Server.SERVER_IP);
    server.Pub_ip = StoredText(server.Zone + "_IP", config.Server.SERVER_IP);
    server.UsingProxy = StoredNumber("is_using_proxy", 0) != 0;
    // Without the proxy both of its fields are blanked, and the next Save2Local stores them blank
    // as well.
    server.ProxyDomain = server.UsingProxy ? StoredText("proxy_domain") : "";
    server.ProxyIp = server.UsingProxy ? StoredText("proxy_ip") : "";
    server.ServerId = LoginHelper::GetServerIdByZone(server.Zone);

    CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    cdn.SetAssertsUrl(StoredText("account_cdn"));
    // The main address must be set by now, because it is read back as the substitute for an empty
    // spare one.
    cdn.SetAssertsUrlOri(SpareUrl("account_cdn_ori", cdn.AssertsUrl()));
    cdn.SetPlayerHeadUrl(StoredText("playerhead_cdn"));
    cdn.SetPlayerHeadUrlOri(SpareUrl("playerhead_cdn_ori", cdn.PlayerHeadUrl()));
}

// The old client scrambled names and values, as the server list still is.
std::string FromOldClient(const std::string& key) {
    const std::string& secret = NetConfig::Instance().Secrets.GSL_KEY;
    const std::string text = PlatformHelper::GetStringForKeyFromOldClient(EncryptUtils::EncodeStr(key, secret));
    // An empty answer means that nothing was kept under that name, so there is nothing to decode.
    return text.empty() ? "" : EncryptUtils::DecodeStr(text, secret);
}

void TakeFromOldClient(GameServerInfo& server) {
    const std::string gameUid = FromOldClient("game_uid"), zone = FromOldClient("account_zone");
    // Half an account is ignored. Returning before the first assignment leaves the server as Load
    // filled it.
    if (gameUid.empty() || zone.empty()) return;
    server.GameUid = gameUid;
    server.Uuid = FromOldClient("account_uuid");
    server.Zone = zone;
    // Either address may come back empty. Save2Local then skips it, and the second Load puts the
    // default in its place.
    server.Ip = FromOldClient(zone + "_Domain");
    server.Pub_ip = FromOldClient(zone + "_IP");
}

}  // namespace

std::string AccountConfig::GameUid() { return StoredText("game_uid"); }
std::string AccountConfig::GameZone() { return StoredText("account_zone"); }

void AccountConfig::ReadFromLocal(GameServerInfo& server) {
    Load(server);
    // Once the file is marked as filled, the first Load was enough and the old client is not asked
    // again.
    if (File().GetBoolForKey(isInFile, false)) return;
    if (!UserDefaultSecured::GetBoolForKey(movedFromOldClient)) {
        TakeFromOldClient(server);
        // Set even if the old client had no account, so a later start without the file doesn't ask
        // it again.
        UserDefaultSecured::SetBoolForKey(movedFromOldClient, true);
        UserDefaultSecured::Flush();
    }
    // Set before Save2Local, whose flush then writes the mark along with the account.
    File().SetBoolForKey(isInFile, true);
    Save2Local(server);
    Load(server);  // what the old client didn't have
}

void AccountConfig::Save2Local(const GameServerInfo& server) {
    const CDNConfig& cdn = NetConfig::Instance().CDN.CurrentCDN;
    File().SetStringForKey("account_uuid", server.Uuid);
    File().SetStringForKey("game_uid", server.GameUid);
    File().SetStringForKey("account_zone", server.Zone);
    File().SetIntForKey("account_port", server.Port);
    File().SetStringForKey("account_cdn", cdn.AssertsUrl());
    File().SetStringForKey("account_cdn_ori", cdn.AssertsUrlOri());
    File().SetStringForKey("playerhead_cdn", cdn.PlayerHeadUrl());
    File().SetStringForKey("playerhead_cdn_ori", cdn.PlayerHeadUrlOri());
    // An empty address leaves the one stored earlier for this zone, and other zones keep theirs
    // under their own names.
    if (!server.Pub_ip.empty()) File().SetStringForKey(server.Zone + "_IP", server.Pub_ip);
    // The server list writes "-1" for none.
    if (!server.Ip.empty() && server.Ip != "-1") File().SetStringForKey(server.Zone + "_Domain", server.Ip);
    File().SetBoolForKey("is_using_proxy", server.UsingProxy);
    File().SetStringForKey("proxy_domain", server.ProxyDomain);
    File().SetStringForKey("proxy_ip", server.ProxyIp);
    File().Flush();
}

// Replaces just the two ids. Zone, port and addresses in the file stay as they are.
void AccountConfig::UpdateUserId(const std::string& gameUid, const std::string& uuid) {
    File().SetStringForKey("account_uuid", uuid);
    File().SetStringForKey("game_uid", gameUid);
    File().Flush();
}
