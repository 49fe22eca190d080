/*
 * Tests JSON values, settings, MD5 and file access through their public functions. The settings
 * tests also look at the file behind them: when it is written, and what a damaged one leads to.
 */
#include "engine/data/JsonValue.h"
#include "engine/data/Settings.h"
#include "engine/io/Files.h"
#include "engine/io/Md5.h"
#include "engine/test/EngineTest.h"

namespace {

class DataTest : public EngineTest {};

TEST_F(DataTest, JsonKeepsOrderAndKinds) {
    const std::string text = R"({"z":1,"a":[2.0,"x\n",null,true],"m":{},"big":9223372036854775807})";
    const JsonValue json = JsonValue::Parse(text);
    EXPECT_EQ(json.Text(), text);
    EXPECT_EQ(json["z"].ToText("no text"), "no text");
    EXPECT_EQ(json["a"].Items()[0].ToInt(), 2);
    // The number is 2^63 - 1, which ToInt holds to the 32-bit range.
    EXPECT_EQ(json["big"].ToInt(), INT32_MAX);
    EXPECT_TRUE(json["missing"]["deeper"].IsNull());
    // Setting id again replaces its value in place, so it still stands before tags.
    EXPECT_EQ(JsonValue().Set("id", 7).Set("tags", JsonValue().Add("a")).Set("id", 8).Text(),
              R"({"id":8,"tags":["a"]})");
    // An empty text, an unclosed object, text after the end, and nesting far beyond the reader's
    // limit of 200.
    for (const std::string& bad : {std::string(), std::string("{"), std::string("{} x"), std::string(100000, '[')})
        EXPECT_TRUE(JsonValue::Parse(bad).IsNull());
}

TEST_F(DataTest, SettingsOutliveTheProgram) {
    // The length is given because the text holds a zero byte: one byte for a, one for the zero,
    // two for ä.
    Settings::SetText("name", std::string("a\0ä", 4));
    Settings::SetInt("level", -7);
    Settings::SetFloat("volume", 1);
    Settings::SetInt("gone", 1);
    Settings::Remove("gone");
    Engine::Stop();
    Engine::Start();
    EXPECT_EQ(Settings::GetText("name"), std::string("a\0ä", 4));
    EXPECT_EQ(Settings::GetInt("level"), -7);
    EXPECT_EQ(Settings::GetFloat("volume", 0), 1);
    // The key exists but holds a text, so the fallback comes back.
    EXPECT_EQ(Settings::GetInt("name", 5), 5);
    EXPECT_FALSE(Settings::Has("gone"));
}

TEST_F(DataTest, SettingsAreSavedWhenTheDeviceSleeps) {
    Settings::SetInt("level", 7);
    const std::string path = Files::DataFolder() + "/settings.json";
    EXPECT_FALSE(Files::Exists(path));
    Suspend(60);
    EXPECT_EQ(Files::Read(path), R"({"level":7})");
}

TEST_F(DataTest, DamagedSettingsStartAnew) {
    // Has to come before the first use of Settings, since the store reads its file only when it is
    // created.
    Files::Write(Files::DataFolder() + "/settings.json", R"({"level":)");
    EXPECT_EQ(Settings::GetInt("level", 3), 3);
}

TEST_F(DataTest, Md5OfPieces) {
    EXPECT_EQ(Md5Text(""), "d41d8cd98f00b204e9800998ecf8427e");
    Md5 md5;
    md5.Add("ab");
    md5.Add("c");
    EXPECT_EQ(md5.Text(), Md5Text("abc"));
}

TEST_F(DataTest, FilesInFolders) {
    const std::string folder = Files::DataFolder() + "/walk";
    Files::Write(folder + "/b", "1");
    Files::Write(folder + "/deep/a", "1");
    EXPECT_EQ(Files::FilesIn(folder).size(), 1u);
    EXPECT_EQ(Files::FilesIn(folder, true)[1].path, folder + "/deep/a");
    EXPECT_GT(Files::FilesIn(folder)[0].writtenMs, 1'500'000'000'000);
    Files::Remove(folder);
    EXPECT_TRUE(Files::FilesIn(folder, true).empty());
    // The last three underscores stand for the space and the two bytes of é.
    EXPECT_EQ(Files::SafeName("../mail.Get é"), "___mail_Get___");
}

}  // namespace
