// What ships with the client fits together.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "app/KelGame.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "config/combat/ArmsViewTables.h"
#include "config/combat/HeroTables.h"
#include "config/general/BuildingTables.h"
#include "config/general/BuildingViewTables.h"
#include "config/general/GoodsTables.h"
#include "config/general/PresentationTables.h"
#include "config/general/QuestTables.h"
#include "config/guide/GuideTables.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "engine/text/Parse.h"
#include "tools/pack/PackSteps.h"
#include "tools/pack/PackedContent.h"

namespace {

// Packs the real content once for the suite and then asks the game's own config classes whether it
// fits together: names have texts, seats can be opened, heroes have rows for their stars, the
// tutorial and the first quest lead somewhere. The fixture keeps the packed run in a static and
// points ConfigDb at it before each test, so tables are read from memory. The other tests scan the
// sources for the texts and pictures they name, start the game on a tiny package, or pack a folder
// full of faults and compare the reported list.
class ContentTest : public testing::Test {
protected:
    static void SetUpTestSuite() {
        run = std::make_unique<PackRun>(SourcePath("content"));
        // Before the tables, because packing those also reports names that have no text.
        PackTexts(*run);
        PackTables(*run);
    }
    static void TearDownTestSuite() { run.reset(); }
    void SetUp() override {
        // A table is looked up in the package when ConfigDb asks for it. One that wasn't packed
        // makes at() throw instead of passing as an empty table.
        ConfigDb::Reset([](const std::string& table) {
            return Make<MemoryStream>(run->package.at("data/Config/ConfigDb/" + table + ".cfg"));
        });
    }
    // The loader reads through run, which is freed after the suite, so it mustn't stay behind for
    // other tests.
    void TearDown() override { ConfigDb::Reset({}); }

    static inline std::unique_ptr<PackRun> run;
};

TEST_F(ContentTest, TablesAndTextsPackWithoutAProblem) {
    // ADD_FAILURE doesn't end the test, so one run lists all the problems.
    for (const ContentProblem& problem : run->problems) ADD_FAILURE() << problem.Text();
    for (int32_t i = 0; i < ConfigLoader::ConfigCount(); ++i) ConfigLoader::LoadConfigByIndex(i);
    // Catches a run that found hardly any rows and so had little to complain about.
    EXPECT_GT(GoodsConfig::DataCount(), 20);
}

TEST_F(ContentTest, CompiledTablesHaveTheirTexts) {
    std::set<std::string_view> texts;
    // One key stands on each line. The set holds views into the package's own string, which must
    // stay unchanged while they are used.
    for (std::string_view key : Split(run->package["data/Lang/indexer.lang"], '\n')) texts.insert(key);
    // A row may leave its key empty.
    const auto expect = [&](std::string_view key) { EXPECT_TRUE(key.empty() || texts.contains(key)) << key; };
    for (const auto& row : Armycatagory::DataList()) expect(row.Category);
    for (const auto& row : Armyrestraint::DataList()) expect(row.Category);
    for (const auto& row : Strengtheffects::DataList()) expect(row.Effectname);
    for (const auto& row : Buildeffectparaminfo::DataList()) expect(row.Languagekey);
}

// What calls are given first, where it stands there: f("a"), f(7, x), f(x ? "a" : "b"). Names that are put together
// aren't seen.
std::vector<std::string_view> NamesGivenTo(std::string_view call, std::string_view code) {
    // These are views into code and mustn't outlive it.
    std::vector<std::string_view> names;
    for (size_t at = 0; (at = code.find(call, at)) != code.npos;) {
        // On the first line rfind gives npos, and adding 1 wraps that to 0, the start of the code.
        const size_t line = code.rfind('\n', at) + 1;
        const bool isComment = code.substr(line, at - line).find("//") != code.npos;
        // Steps past the call before anything is skipped, or the search would find the same one
        // forever.
        size_t start = at += call.size();
        if (isComment) continue;
        // The call text ends with its bracket, so the walk begins one deep. For f(x ? "a" : "b")
        // the pieces are x, "a" and "b": x is dropped, a and b are kept. For f(7, x) it keeps 7
        // and stops at the comma.
        for (int open = 1; open > 0 && at < code.size(); ++at) {
            open += (code[at] == '(') - (code[at] == ')');
            // A piece ends at a ?, : or comma on the first level, or at the bracket that closes
            // the call, where open has just become 0. What stands in inner brackets stays part of
            // its piece.
            if (open > 1 || (open == 1 && code[at] != '?' && code[at] != ':' && code[at] != ',')) continue;
            const std::string_view piece = Trim(code.substr(start, at - start));
            start = at + 1;
            if (ParseNumber<int32_t>(piece)) names.push_back(piece);
            // Takes a single literal and nothing around it: "a" + x doesn't end in a quote, and in
            // "a" + "b" the second quote comes too early. An empty literal is left out as well.
            if (piece.size() > 2 && piece[0] == '"' && piece.find('"', 1) == piece.size() - 1)
                names.push_back(piece.substr(1, piece.size() - 2));
            if (code[at] == ',') break;
        }
    }
    return names;
}

// The code of the game, without its tests.
std::vector<std::string> SourceFiles() {
    std::vector<std::string> paths;
    for (const auto& folder : std::filesystem::directory_iterator(SourcePath(""))) {
        const std::string top = folder.path().filename();
        // Files that lie directly in the root are passed over too.
        if (!folder.is_directory() || top == "build" || top == "content" || top.starts_with('.')) continue;
        for (const Files::Found& file : Files::FilesIn(folder.path(), /*withSubfolders=*/true))
            if (!file.path.ends_with("Test.cpp") && !file.path.ends_with("Test.h")) paths.push_back(file.path);
    }
    return paths;
}

// The keys in a CommonTexts.h: each line gives one a name, and it is a number or a word.
std::vector<std::string_view> KeysNamedIn(std::string_view code) {
    std::vector<std::string_view> keys;
    for (std::string_view line : Split(code, '\n')) {
        const size_t at = line.find(" = ");
        if (at == line.npos) continue;
        // Without a semicolon the length becomes huge, and substr then takes the rest of the line.
        const std::string_view key = line.substr(at + 3, line.find(';') - at - 3);
        keys.push_back(key.starts_with('"') ? key.substr(1, key.size() - 2) : key);
    }
    return keys;
}

using SourcesTest = EngineTest;

// What isn't there is a blank on the screen.
TEST_F(SourcesTest, TextsAndPicturesThatTheCodeNamesAreThere) {
    // Only textKeys is asked for below, so the tables needn't be packed.
    PackRun texts(SourcePath("content"));
    PackTexts(texts);
    // Errors for which whoever has asked finds words himself.
    const std::set<std::string_view> ownWords{"137439", "ATH00001", "ATH00002", "ATH00003",
                                              "valentine_day2020_not_enough"};
    // Should the scan stop finding calls, no key would fail, and only this count would show it.
    size_t seen = 0;
    for (const std::string& path : SourceFiles()) {
        const std::string code = Files::Read(path).value_or("");
        const auto expectText = [&](std::string_view key) {
            ++seen;
            EXPECT_TRUE(texts.textKeys.contains(std::string(key))) << path << " shows the text " << key;
        };
        for (const char* call : {"Lang::GetString(", "ToastOf("})
            for (std::string_view key : NamesGivenTo(call, code)) expectText(key);
        // The code of such an error is also the key of its text, apart from those listed above.
        for (std::string_view error : NamesGivenTo("throw DevError(", code))
            if (!ownWords.contains(error)) expectText(error);
        if (path.ends_with("/CommonTexts.h"))
            for (std::string_view key : KeysNamedIn(code)) expectText(key);
        // A name may end in .png or not: without it find gives npos, and substr keeps the whole
        // name.
        for (const char* call : {"GetSprite(", "SetSpriteName("})
            for (std::string_view name : NamesGivenTo(call, code))
                EXPECT_TRUE(SpritePathHelperGame::IsInLoacal(std::string(name.substr(0, name.find(".png")))))
                    << path << " shows " << name;
    }
    EXPECT_GT(seen, 50);
}

TEST_F(ContentTest, EverySeatCanBeOpened) {
    std::set<int32_t> buildings;
    for (const auto& seat : PositionConfig::DataList()) {
        buildings.insert(seat.Building.begin(), seat.Building.end());
        // One way is enough: an unlock value of its own, a tile that is bought, or a row in
        // Position_UnlockConfig.
        EXPECT_TRUE(seat.Unlock > 0 || Need_Buy_TilesConfig::IsPositionNeedBuy(seat.Position) ||
                    Position_UnlockConfig::GetDataByPositionItemId(seat.Id))
            << seat.Position;
    }
    // The other direction: a building that no seat lists could never be placed on one.
    for (const auto& building : BuildingConfig::DataList()) EXPECT_TRUE(buildings.contains(building.Id)) << building.Id;
}

TEST_F(ContentTest, EveryHeroHasHisStars) {
    for (const auto& hero : HeroConfig::DataList()) {
        // A hero without stars needs no base row, and the loop below doesn't run for him.
        EXPECT_TRUE(hero.Max_Star == 0 || Hero_BaseConfig::GetDataById(hero.Id)) << hero.Id;
        for (int32_t star = 1; star <= hero.Max_Star; ++star) {
            // Both keys leave two digits for the star: hero 12 with 3 stars needs row 1203, and
            // his type 2 needs row 203. A star above 99 would run into the next hero's rows.
            EXPECT_TRUE(Hero_SkillConfig::GetDataById(hero.Id * 100 + star)) << hero.Id << " star " << star;
            EXPECT_TRUE(Hero_TypeConfig::GetDataById(static_cast<int32_t>(hero.Type) * 100 + star)) << hero.Id;
        }
    }
    EXPECT_TRUE(HeroConfig::GetDataById(9999) && Hero_BaseConfig::GetDataById(9999));  // stands for unknown ones
    // Takes the last row for the one with the highest level, so the star table has to be in rising
    // order. Only that level's own row is looked up, not those below it.
    const int32_t highest = Hero_StarConfig::LineAt(Hero_StarConfig::DataCount() - 1)->New_Max_Lv;
    EXPECT_TRUE(Hero_LevelConfig::GetDataById(highest));
}

TEST_F(ContentTest, TheNewcomersTutorialFindsItsSeatsAndDialogues) {
    for (const auto& row : Guide_Entity_Param::DataList()) {
        if (!row.Entity_Name.starts_with("entity_")) continue;
        // entity_50 gives seat 50. A rest that is no number becomes -1, which is looked up like a
        // seat and so is reported.
        const int32_t seat = ParseNumber<int32_t>(row.Entity_Name.substr(7)).value_or(-1);
        // Special buildings have no seat: the number is their type.
        EXPECT_TRUE(seat > 9990000 || PositionConfig::GetDataByPosition(seat)) << row.Entity_Name;
    }
    EXPECT_EQ(PositionConfig::GetDataByPosition(50)->Building[1], 413000);  // it picks the second entry of the list
    EXPECT_EQ(PositionConfig::GetDataByPosition(23)->Building[0], 425000);

    // PlotConfig is keyed by float, hence the cast. Ids above 16777216 may not survive it, which
    // the packer reports as a fault.
    for (const auto& row : Guide_Plot_Param::DataList())
        EXPECT_TRUE(PlotConfig::GetDataById(static_cast<float>(row.Plot_Id))) << row.Plot_Id;
}

TEST_F(ContentTest, TheFirstChapterRaisesTheMainBuilding) {
    // Only the first entry of the chapter's list counts here; at() throws if the list is empty.
    const std::vector<int32_t> quests = ParseNumbers(Quest_Chapter_NewmonsterConfig::GetDataById(1)->Quest, ';');
    auto quest = QuestConfig::GetDataById(quests.at(0));
    EXPECT_EQ(quest->Gotype, 2);
    EXPECT_EQ(quest->Go, 400000);
}

using PackagedTablesTest = EngineTest;

TEST_F(PackagedTablesTest, TheGameReadsItsTablesOutOfThePackage) {
    PackedContent content({{"tables/Help_LinkConfig.json", R"([{"Id": 1, "Help_Id": 7}])"}});
    // Has to end the test here, since the lines below rely on the row being there.
    ASSERT_TRUE(content.problems.empty()) << content.problems[0];
    // No loader is set by this test itself, unlike in ContentTest.
    KelGame::Start();
    EXPECT_EQ(Help_LinkConfig::GetDataById(1)->Help_Id, 7);
}

// The packer finds every fault of a run, and where it stands.
TEST(PackTablesTest, FaultsNameFileLineColumnAndReason) {
    const std::string folder = Files::DataFolder() + "/tables";
    const auto write = [&](const std::string& path, const std::string& text) {
        Files::Write(folder + "/" + path, text);
    };
    write("texts/en/a.txt", "# names\nrifle A rifle\nrifle Again\nempty\n");
    write("texts/en/b.txt", "count {0} of {1}\n");
    write("texts/de/b.txt", "count {0} von {2}\nrifle Gewehr\nneu Neu\n");
    write("tables/GoodsConfig.json",
          "[\n"
          "{\"Id\": 1, \"Name\": \"rifle\", \"mSales\": \"5;40|10;70\"},  // {fine}\n"
          "{\"Id\": 1, \"Name\": \"gun\", \"Prise\": 5},\n"
          "{\"Id\": 2, \"Use\": 1, \"Type2\": 40000, \"mType\": \"Resource\"},\n"
          "{\"Id\": 3, \"Target_Id\": 9, \"mSales\": \"5;40|10\"},\n"
          "{\"Id\": 4,, },\n"
          "]\n");
    // Files in a folder named like the table add to its rows: Target_Id 8 is found here, and Id 2
    // clashes with the other file.
    write("tables/GoodsConfig/heroes.json", "[{\"Id\": 8},\n{\"Id\": 2, \"Target_Id\": 8}]");
    // One more than 2 to the 24th, the first whole number that a float can't hold.
    write("tables/PlotConfig.json", "[{\"Id\": 16777217}]");
    // An empty list has no entries, so Para2 with its one is longer.
    write("tables/OfficeConfig.json", "[{\"Id\": 1, \"Para1\": \"\", \"Para2\": \"5\"}]");
    write("tables/VipConfig.json", "[{\"Id\": 7001}]");
    write("tables/Air_Force_Equip_SerieConfig.json", "[{\"Id\": 1, \"Num\": \"2|4|2\", \"Effect\": \"||\"}]");
    write("tables/GodsConfig.json", "[]");

    PackRun run(folder);
    PackTexts(run);
    PackTables(run);
    std::vector<std::string> problems;
    for (const ContentProblem& problem : run.problems) problems.push_back(problem.Text());
    // The order is free, but the list must be complete: a new check that also strikes this content
    // needs its line here.
    EXPECT_THAT(problems,
                testing::UnorderedElementsAre(
                    "texts/en/a.txt:3: rifle is there already", "texts/en/a.txt:4: empty has no text",
                    "texts/de:0: count: only one of it and the English text has {1}",
                    "texts/de:0: count: only one of it and the English text has {2}",
                    "texts/de:0: neu has no English text", "tables/GodsConfig.json:1: there is no table GodsConfig",
                    "tables/GoodsConfig.json:3: Id: 1 is there already",
                    "tables/GoodsConfig.json:3: Prise: there is no such column",
                    "tables/GoodsConfig.json:3: Name: there is no text gun",
                    "tables/GoodsConfig.json:4: Use: true or false is wanted",
                    "tables/GoodsConfig.json:4: Type2: 40000 is out of range",
                    "tables/GoodsConfig.json:4: mType: \"Resource\" is none of the names",
                    "tables/GoodsConfig.json:5: Target_Id: GoodsConfig has no row 9",
                    "tables/GoodsConfig.json:5: mSales: \"10\" has not the 2 parts that are wanted",
                    "tables/GoodsConfig.json:6: row: this is no JSON object",
                    "tables/GoodsConfig/heroes.json:2: Id: 2 is there already",
                    "tables/PlotConfig.json:1: Id: 16777217 can't be held exactly",
                    "tables/OfficeConfig.json:1: Para2: is not as long as Para1",
                    "tables/Air_Force_Equip_SerieConfig.json:1: Num: 2 is there twice",
                    "tables/VipConfig.json:1: Id: 7000 is wanted here: rows are found by their place"));
}

}  // namespace
