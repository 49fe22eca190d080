/*
 * Checks the secured preferences, a switch among the named ones, and the small files of
 * MiniConfigFile, by writing values and reading them back. Where a value must outlast a session,
 * Restart stops and starts the engine in between. Some tests also look at the raw files, to see
 * when and how something was written.
 */
#include "engine/data/Settings.h"
#include "engine/io/Bytes.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "foundation/utils/preferences/MiniConfigFile.h"
#include "foundation/utils/preferences/PlayerPrefsHelper.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {

using namespace UserDefaultSecured;

class PreferencesTest : public EngineTest {
protected:
    // A missing file reads as an empty text, so a test can tell that nothing was saved yet.
    static std::string SettingsFile() { return Files::Read(Files::DataFolder() + "/settings.json").value_or(""); }
    static void Restart() {
        Engine::Stop();
        Engine::Start();
    }
};

TEST_F(PreferencesTest, TextsAndKeysLieScrambled) {
    SetStringForKey("name", "Ana");
    SetStringForKey("blank", "  ");
    SetIntForKey("count", 5);
    Settings::SetText("plain", "x");
    Restart();
    EXPECT_EQ(GetStringForKey("name"), "Ana");
    EXPECT_EQ(GetStringForKey("blank", "none"), "none");
    EXPECT_TRUE(GetBoolForKey("count"));
    EXPECT_EQ(SettingsFile().find("name"), std::string::npos);
    EXPECT_EQ(SettingsFile().find("Ana"), std::string::npos);
}

// Each Flush puts the save off to 10 seconds later. The last of the five comes at second 20, so
// nothing is written at 25, and the file is there at 30.
TEST_F(PreferencesTest, ARowOfChangesIsSavedOnce) {
    SetIntForKey("a", 1);
    for (int i = 0; i < 5; ++i) {
        Flush();
        Run(5);
    }
    EXPECT_EQ(SettingsFile(), "");
    Run(5);
    EXPECT_NE(SettingsFile(), "");

    const std::string before = SettingsFile();
    SetIntForKey("a", 2);
    // The calls come at seconds 0 to 60 of a new row. Without the limit of a minute the last would
    // put the save off to 70, past the end at 65.
    for (int i = 0; i < 13; ++i) {  // somebody who never stops asking
        Flush();
        Run(5);
    }
    EXPECT_NE(SettingsFile(), before);
}

TEST_F(PreferencesTest, AccountsHavePreferencesOfTheirOwn) {
    SetIntForKeyWithUserId("tip", 1);  // nobody has logged in yet
    EXPECT_EQ(GetIntForKey("tip"), 1);
    MiniConfigFile account("account_prefs");
    account.SetBoolForKey("account_v2", true);
    account.SetStringForKey("game_uid", "77");
    account.SetStringForKey("account_zone", "z3");
    account.Flush();
    Restart();
    // The uid 77 now makes the key tip77, so the value under plain tip isn't found.
    EXPECT_FALSE(HasKeyWithUserId("tip"));
    SetIntForKeyWithUserId("tip", 2);
    EXPECT_EQ(GetIntForKey("tip77"), 2);
    EXPECT_EQ(KeyForZone("tip"), "tipz3");
}

TEST_F(PreferencesTest, TheGiftRemindsUntilItIsSwitchedOff) {
    EXPECT_TRUE(PlayerPrefsHelper::GetChristmasPveRecharge(3));
    EXPECT_FALSE(PlayerPrefsHelper::ChangeChristmasPveRecharge(3));
    EXPECT_FALSE(PlayerPrefsHelper::GetChristmasPveRecharge(3));
}

TEST_F(PreferencesTest, ASmallFileKeepsWhatStandsBeforeItsDamage) {
    const std::string path = Files::DataFolder() + "/small.cfg";
    {
        MiniConfigFile file("small");
        file.SetIntForKey("level", -7);
        file.SetStringForKey("empty", "");
        file.SetStringForKey("name", "Ana 中");
        file.Flush();
    }
    const std::string whole = Files::Read(path).value();
    // The length is given because the text holds zero bytes, where a plain literal would end.
    EXPECT_EQ(whole.substr(0, 4), std::string("\1\0\0\0", 4));
    MiniConfigFile file("small");
    EXPECT_EQ(file.GetStringForKey("name", ""), "Ana 中");
    EXPECT_EQ(file.GetStringForKey("empty", "none"), "");

    const auto cut = [&](const std::string& bytes) {
        Files::Write(path, bytes);
        return MiniConfigFile("small");
    };
    // No cut may make the constructor throw; what the file answers doesn't matter here.
    for (size_t length = 0; length < whole.size(); ++length) cut(whole.substr(0, length));
    EXPECT_EQ(cut(whole.substr(0, whole.size() - 1)).GetIntForKey("level", 0), -7);
    EXPECT_TRUE(cut(whole.substr(0, whole.size() - 1)).HasKey("empty"));
    EXPECT_EQ(cut("\xFF\xFF\xFF\x7F").GetIntForKey("level", 1), 1);

    file.Clear();
    EXPECT_FALSE(Files::Exists(path));
}

}  // namespace
