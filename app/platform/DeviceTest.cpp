/*
 * Checks the device's facts, version comparison, language and web addresses as the game sees them.
 * Answer() puts a fixed reply in place of the phone's, and tests change Device::Facts() directly
 * where a fact matters. Some tests stop and start the engine to see what a new start of the game
 * makes of the stored settings.
 */
#include "app/platform/DeviceExtension.h"
#include "app/platform/SystemLanguageExtension.h"
#include "engine/data/JsonValue.h"
#include "engine/data/Settings.h"
#include "engine/device/PhoneBridge.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Parse.h"

namespace {

class DeviceTest : public EngineTest {
protected:
    // Captures the answer by value, since the bridge calls the function after Answer() has
    // returned.
    static void Answer(const char* method, JsonValue answer) {
        PhoneBridge::Answer("org.petrel.utils.DeveiceUtil", method, [=](const BridgeArguments&) { return answer; });
    }
};

// The cases include missing and unreadable pieces: "1.x.1" reads as 1.0.1, which is newer than
// "1.0". In "1.4096" the large second piece must not spill over into the first.
TEST_F(DeviceTest, VersionsCompareAsNumbers) {
    const struct {
        const char *target, *app;
        bool newer;
    } cases[] = {{"1.2.4", "1.2.3", true}, {"1.2.3", "1.2.3", false}, {"", "", false},         {"1.0", "", true},
                 {"2.0", "1.0.0", true},   {"1.0.0", "2.0", false},   {"1.10", "1.9.3", true}, {"1.x.1", "1.0", true},
                 {"1.4096", "2.0", false}, {"1", "1.0.0", false}};
    for (const auto& each : cases)
        EXPECT_EQ(DeviceExtension::IsGreaterthanAppVersion(each.target, each.app), each.newer) << each.target;
}

// Covers both separators, script names such as Hans, which outweighs the region HK, and old or
// differing codes such as "in" for "id". Unknown and empty locales give English.
TEST_F(DeviceTest, TheDevicesLanguage) {
    const std::pair<const char*, const char*> cases[] = {
        {"en_US", "en"}, {"pt_BR", "pt"},  {"zh-Hans-HK", "zh_CN"}, {"zh_TW", "zh_TW"}, {"zh-Hant", "zh_TW"},
        {"in_ID", "id"}, {"fil_PH", "tl"}, {"nb_NO", "no"},         {"eo", "en"},       {"", "en"}};
    for (const auto& [locale, abbr] : cases) {
        // Every locale meets a freshly started engine, and its answer is set only after that
        // start.
        Engine::Stop();
        Engine::Start();
        Answer("getLanguage", locale);
        EXPECT_EQ(SystemLanguageExtension::GetAbbrForCurrentSystemLanguage(), abbr) << locale;
    }
    Answer("getPublishChannel", "kel_cn_mi");
    EXPECT_TRUE(SystemLanguageExtension::IsSupported("hi"));
    // Chinese counts only with its variant, as zh_CN or zh_TW.
    EXPECT_FALSE(SystemLanguageExtension::IsSupported("zh"));
}

TEST_F(DeviceTest, WhatTheServerHearsOfAPhone) {
    DeviceFacts& facts = Device::Facts();
    facts.platform = RuntimePlatform::Android;
    // An underscore separates pieces as a dot does, so the channel starts with "beta".
    facts.packageId = "com.studio.game_beta";
    facts.model = "P1";
    facts.memoryMb = 2048;
    Answer("getSDKVersion", 26);
    Answer("getSimpleOSVersion", "8.0");
    EXPECT_EQ(DeviceExtension::GetHandSetInfo(), "Model:P1,SDKVersion:26,SYSVersion:8.0");
    const auto info = DeviceExtension::GetDeviceInfo();
    EXPECT_EQ(info.Get("channel"), "beta_gp");
    EXPECT_EQ(info.Get("platform"), "1");
    EXPECT_EQ(info.Get("networktype"), "wifi");
    EXPECT_EQ(JsonValue::Parse(info.Get("device_info"))["memory"].ToText(), "2048");
}

// No answers are set here: the replies come from the desktop's own side, and an unknown method has
// to throw.
TEST_F(DeviceTest, TheDesktopAnswersForThePhone) {
    EXPECT_EQ(PhoneBridge::Call("org.petrel.utils.DeveiceUtil", "getOpenUid").ToText(), Device::Facts().id);
    EXPECT_GT(PhoneBridge::Call("org.petrel.utils.DeveiceUtil", "GetFreeMemoryKb").ToLong(), 0);
    EXPECT_THROW(PhoneBridge::Call("org.petrel.utils.DeveiceUtil", "nothing"), BridgeError);
}

// Anybody on the computer can read the machine's id, from which earlier versions derived the player's.
TEST_F(DeviceTest, ItsIdCannotBeGuessedAndStaysWhatItWas) {
    const std::string machine(Trim(Files::Read("/etc/machine-id").value_or(""))), old = Md5Text("kel " + machine);
    const auto idOfNextStart = [] {
        Engine::Stop();
        Engine::Start();
        return Device::Facts().id;
    };
    const std::string id = idOfNextStart();
    EXPECT_EQ(id.size(), 32u);
    // With no settings from an earlier version, the id must not be the one derived from the
    // machine.
    EXPECT_NE(id, old);
    EXPECT_EQ(idOfNextStart(), id);
    // Without a machine id there is no old id to compare with.
    if (machine.empty()) return;
    Settings::DeleteAll();
    // Settings without a stored id are the mark of an earlier version: such a player must keep his
    // derived id, or he would appear as somebody new.
    Settings::SetText("what an earlier version", "has stored");
    EXPECT_EQ(idOfNextStart(), old);
    Settings::SetInt("level", 7);
    EXPECT_EQ(idOfNextStart(), old);
}

TEST_F(DeviceTest, OnlyWebAddressesAreOpened) {
    std::string opened;
    // Appends instead of assigning, so the last comparison also shows that the two refused texts
    // never got here.
    Device::Facts().openAddress = [&](const std::string& address) {
        opened += address;
        return true;
    };
    EXPECT_FALSE(Device::OpenUrl("file:///etc/passwd"));
    EXPECT_FALSE(Device::OpenUrl("--help"));
    EXPECT_TRUE(Device::OpenUrl("https://example.org/"));
    EXPECT_EQ(opened, "https://example.org/");
}

TEST_F(DeviceTest, WithoutABrowserNothingCountsAsOpened) {
    // Copied into a string, because setenv() may invalidate the pointer that getenv() returned.
    const std::string path = std::getenv("PATH");
    setenv("PATH", "/nowhere", /*replace=*/1);
    // EXPECT lets the test go on after a failure, so the path is restored for the tests that
    // follow.
    EXPECT_FALSE(Device::OpenUrl("https://example.org/"));
    setenv("PATH", path.c_str(), /*replace=*/1);
}

}  // namespace
