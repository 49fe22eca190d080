#include "login/session/AccountConfig.h"

#include "engine/device/PhoneBridge.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "foundation/utils/EncryptUtils.h"
#include "foundation/utils/preferences/AccountFile.h"
#include "login/GameServerInfo.h"
#include "net/NetConfig.h"

namespace {

class AccountConfigTest : public EngineTest {
protected:
    // The old client kept its names and values scrambled.
    static void KeepInOldClient(std::map<std::string, std::string> values) {
        // Undoes the scrambling of the name, looks it up in the plain map and scrambles the value
        // found. An unknown name gives an empty text, which the reader takes as not stored.
        PhoneBridge::Answer("org.petrel.utils.DeveiceUtil", "GetStringForKeyFromOldClient",
                            [values](const BridgeArguments& arguments) {
                                const std::string& key = NetConfig::Instance().Secrets.GSL_KEY;
                                const auto found = values.find(EncryptUtils::DecodeStr(arguments[0].ToText(), key));
                                return found == values.end() ? "" : EncryptUtils::EncodeStr(found->second, key);
                            });
    }
    static Ref<GameServerInfo> Read() {
        NetConfig::Instance().SetTargetServer(EnumTargetServer::Product);
        auto server = Make<GameServerInfo>();
        server->LoadFromUserDefault();
        return server;
    }
};

TEST_F(AccountConfigTest, AnOldClientsAccountIsTakenOverOnce) {
    KeepInOldClient({{"game_uid", "700012"}, {"account_uuid", "u-7"}, {"account_zone", "ZRW12"}});
    // The second round follows a restart of the engine, with the old client now offering account 1
    // in ZRW1. Still getting 700012 shows that the file was read and the old client wasn't taken
    // over again.
    for (int start = 0; start < 2; ++start) {
        const Ref<GameServerInfo> server = Read();
        // The old client named no addresses for ZRW12, so both are the defaults.
        EXPECT_EQ(server->ToString(), "Server:ZRW12 127.0.0.1 127.0.0.1 700012");
        EXPECT_EQ(server->Uuid, "u-7");
        EXPECT_EQ(server->ServerId, 12);
        EXPECT_FALSE(server->NeedRenewServerList());
        Engine::Stop();
        Engine::Start();
        KeepInOldClient({{"game_uid", "1"}, {"account_zone", "ZRW1"}});
    }
    EXPECT_EQ(Files::Read(Files::DataFolder() + "/account_prefs.cfg")->find("700012"), std::string::npos)
        << "the file is scrambled";
    EXPECT_EQ(MiniConfigFile("account_prefs", "3f9d07b2e6a14c58").GetStringForKey("game_uid", ""), "700012")
        << "other clients read it, too";
}

TEST_F(AccountConfigTest, HalfAnAccountIsNone) {
    KeepInOldClient({{"game_uid", "700012"}});
    EXPECT_TRUE(Read()->NeedRenewServerList());
    // The game uid came without a zone, so neither was taken and the default zone remains.
    EXPECT_EQ(Read()->Zone, "ZRW1");
}

TEST_F(AccountConfigTest, WithoutASpareAddressTheMainOneStandsIn) {
    // Marks the file as filled, so that the read stops after its first load and doesn't turn to
    // the old client.
    AccountFile::File().SetBoolForKey(AccountFile::isInFile, true);
    AccountFile::File().SetStringForKey("account_cdn", "files.example");
    AccountFile::File().SetStringForKey("account_cdn_ori", "");
    Read();
    EXPECT_EQ(NetConfig::Instance().CDN.CurrentCDN.AssertsUrlOri(), "files.example");
}

}  // namespace
