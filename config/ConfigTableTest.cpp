/*
 * Checks config tables from the bytes of a file up to the look-ups, with files that exist only in
 * memory. A test first replaces the opener through ConfigDb::Reset, which also drops the rows and
 * indexes of earlier tables, and then simply uses a table, which loads it. Lines that are logged
 * meanwhile gather in `logged`. Other tests cover the numbered registry, a compiled-in table, and
 * the catalogue of hot pictures, which parses its bytes itself.
 */
#include <gtest/gtest.h>

#include "config/ConfigTable.h"
#include "config/general/HotTextureConfig.h"
#include "config/general/PresentationTables.h"
#include "config/test/TestTables.h"
#include "engine/core/LogListener.h"

namespace {

enum class Kind : int32_t { Small = 1, Big = 2 };
ENUM_NAMES(Kind, Small, Big)

struct EveryCellLine {
    int32_t Id = 0;
    Kind Size = Kind();
    int16_t Short = 0;
    bool Flag = false;
    float Share = 0;
    std::string_view Text;
    std::vector<Kind> Kinds;
    std::vector<std::string_view> Texts;
    std::vector<IntArray> Grid;
    std::vector<FloatArray> Shares;
    IntVec2 Pair;
    Information Info;
};
// The cells in everyCell follow this order, so a column that is added, moved or retyped here needs
// the same change in those bytes and in their length.
COLUMNS(EveryCell, EveryCellLine, Id, Size, Short, Flag, Share, Text, Kinds, Texts, Grid, Shares, Pair, Info)
struct EveryCell : ConfigTable<EveryCellColumns> {};

// One row, written by hand: the format is a contract with files that others pack.
const std::string everyCell(
    "\x01\x00\x00\x00"                                                  // one row
    "\xFE\xFF\xFF\xFF"                                                  // Id -2
    "\x02\x00\x00\x00"                                                  // Size Big
    "\xFE\xFF"                                                          // Short -2
    "\x02"                                                              // Flag: any value but 0
    "\x00\x00\x00\x3F"                                                  // Share 0.5
    "\x02\xC3\xA9"                                                      // Text é
    "\x02\x00\x00\x00\x01\x00\x00\x00\x02\x00\x00\x00"                  // Kinds Small, Big
    "\x02\x00\x00\x00\x01\x61\x00"                                      // Texts "a", ""
    "\x01\x00\x00\x00\x02\x00\x00\x00\x07\x00\x00\x00\x08\x00\x00\x00"  // Grid [[7, 8]]
    "\x01\x00\x00\x00\x01\x00\x00\x00\x00\x00\x00\x3F"                  // Shares [[0.5]]
    "\x07\x00\x00\x00\xFF\xFF\xFF\xFF"                                  // Pair (7, -1)
    "\x01\x01\x6B\x01\x00\x01\x07\x00\x00\x00\xFF\xFF\xFF\xFF",         // Info: title "k", one line with (7, -1)
    4 + 4 + 4 + 2 + 1 + 4 + 3 + 12 + 7 + 16 + 12 + 8 + 14);

std::vector<std::string> logged;

class ConfigTableTest : public testing::Test {
protected:
    // `logged` outlives the fixture, so lines from an earlier test would otherwise be counted in
    // this one.
    void SetUp() override { logged.clear(); }
    // Rows made from this test's bytes must not reach the next test. With the empty opener, a
    // table used before the next Reset logs an error and stays empty.
    void TearDown() override { ConfigDb::Reset({}); }
    static void Use(const std::string& bytes) {
        // The opener runs at the table's first use, after Use has returned, so it keeps its own
        // copy of the bytes: callers pass temporaries.
        ConfigDb::Reset([bytes](const std::string&) { return Make<MemoryStream>(bytes); });
    }
    Log::Listener mHears{[](LogKind, std::string_view line) { logged.emplace_back(line); }};
};

TEST_F(ConfigTableTest, ReadsEveryKindOfCell) {
    Use(everyCell + "bytes after the last row are ignored");
    ASSERT_EQ(EveryCell::DataCount(), 1);
    // A single row gives no step between ids, so this look-up goes through the index's slots.
    auto row = EveryCell::GetDataById(-2);
    EXPECT_EQ(row->Size, Kind::Big);
    EXPECT_EQ(row->Short, -2);
    EXPECT_TRUE(row->Flag);
    // 0.5 has an exact binary form, so comparing for equality is right here.
    EXPECT_EQ(row->Share, 0.5f);
    EXPECT_EQ(row->Text, "é");
    EXPECT_EQ(row->Kinds, (std::vector{Kind::Small, Kind::Big}));
    EXPECT_EQ(row->Texts, (std::vector<std::string_view>{"a", ""}));
    EXPECT_EQ(row->Grid[0].GetValue(1), 8);
    // The array has two elements; an index past its end gives 0.
    EXPECT_EQ(row->Grid[0].GetValue(2), 0);
    EXPECT_EQ(row->Shares[0].GetValue(0), 0.5f);
    EXPECT_EQ(row->Pair, (IntVec2{7, -1}));
    EXPECT_EQ(row->Info.Title[0], "k");
    EXPECT_EQ(row->Info.GetLineAt(0), (std::vector<IntVec2>{{7, -1}}));
    EXPECT_TRUE(row->Info.GetLineAt(1).empty());
}

TEST_F(ConfigTableTest, AFileCutAnywhereLeavesTheTableEmptyAndSaysSo) {
    // Each length lacks at least the last byte, so the cuts fall in the row count, inside cells
    // and between them.
    for (size_t length = 0; length < everyCell.size(); ++length) {
        logged.clear();
        Use(everyCell.substr(0, length));
        EXPECT_EQ(EveryCell::DataCount(), 0) << length;
        EXPECT_FALSE(EveryCell::GetDataById(-2)) << length;
        // Two look-ups but one message: the empty result of the failed load is kept, so
        // GetDataById doesn't open the file again.
        ASSERT_EQ(logged.size(), 1u) << length;
        EXPECT_NE(logged[0].find("EveryCell"), std::string::npos) << logged[0];
    }
    // The count reads as 2,147,483,647. Load reserves room for as many rows as the reader reports,
    // so such a count has to be stopped before that.
    Use(std::string("\xFF\xFF\xFF\x7F", 4) + everyCell);  // no memory is taken for rows that can't be there
    EXPECT_EQ(EveryCell::DataCount(), 0);
}

TEST_F(ConfigTableTest, FindsRowsByIdPlaceAndKey) {
    UseTables({{"Cloud_TipsConfig", R"([
        {"Id": 5, "Tips": "a", "Minlv": 1},  // comments are allowed
        {"Id": 3, "Tips": "b", "Minlv": 2},
        {"Id": 4, "Tips": "c", "Minlv": 1},
    ])"}});
    using Tips = Cloud_TipsConfig;
    EXPECT_EQ(Tips::GetDataById(3)->Tips, "b");
    EXPECT_FALSE(Tips::GetDataById(6));
    EXPECT_EQ(Tips::LineAt(0)->Id, 5);
    EXPECT_FALSE(Tips::LineAt(-1));
    EXPECT_FALSE(Tips::LineAt(3));
    EXPECT_EQ(Tips::FirstBy<&Tips::Line::Minlv>(1)->Id, 5);
    // Rows of a key keep the order of the file, not of their ids: for Minlv 1 that is Id 5, then
    // Id 4.
    EXPECT_EQ(Tips::LastBy<&Tips::Line::Minlv>(1)->Id, 4);
    EXPECT_EQ(Tips::AllBy<&Tips::Line::Minlv>(1).size(), 2u);
    EXPECT_EQ(Help_LinkConfig::DataCount(), 0);  // a table without a file is empty

    UseTables({});
    EXPECT_EQ(Tips::DataCount(), 0);
    // The index by Id was built above and points into the old rows, so it has to go together with
    // them.
    EXPECT_FALSE(Tips::GetDataById(3));
}

TEST_F(ConfigTableTest, FindsTheLastRowOfAnIdHoweverIdsAreSpread) {
    constexpr int32_t lowest = std::numeric_limits<int32_t>::min(), highest = std::numeric_limits<int32_t>::max();
    // The index computes a row's place if ids rise evenly, and uses its slots otherwise. {10, 20,
    // 30} has step 10, while {10, 20, 31} fails at its third row. {3, 2, 1} and {4, 4, 4} are even
    // too, but their distances of -1 and 0 are no step. {lowest, -1, highest - 1} has step
    // 2,147,483,647, which needs the 64-bit arithmetic in DetectStep.
    const std::vector<int32_t> tables[] = {{7},
                                           {-2, -1, 0, 1},
                                           {10, 20, 30},
                                           {10, 20, 31},
                                           {1, 2, 3, 5, 6},
                                           {3, 2, 1},
                                           {4, 4, 4},
                                           {1, 2, 3, 2},
                                           {lowest, -1, highest - 1},
                                           {lowest, 0, lowest}};
    for (const std::vector<int32_t>& ids : tables) {
        ByteWriter file;
        file.Write(static_cast<int32_t>(ids.size()));
        std::map<int32_t, int32_t> places;
        for (int32_t place = 0; place < std::ssize(ids); ++place) {
            file.Write(ids[place]);
            // Help_Id holds the row's place, which tells apart rows that share an id.
            file.Write(place);
            // A later row overwrites an earlier one, just as GetDataById prefers the last: in {1,
            // 2, 3, 2}, id 2 ends at place 3.
            places[ids[place]] = place;
        }
        Use(file.bytes);
        for (int32_t id : ids)
            for (int32_t asked : {id - 1, id, id + 1}) {
                const auto row = Help_LinkConfig::GetDataById(asked);
                const auto place = places.find(asked);
                // Places start at 0, so -1 can stand for "no row" on both sides.
                EXPECT_EQ(row ? row->Help_Id : -1, place == places.end() ? -1 : place->second)
                    << asked << " in " << testing::PrintToString(ids);
            }
    }
}

TEST_F(ConfigTableTest, TheRegistryReadsATableByNumberOnce) {
    // Static, so that the opener can use it without a capture and it outlives the opener, which
    // stays in place until TearDown.
    static std::vector<std::string> opened;
    opened.clear();
    ConfigDb::Reset([](const std::string& table) -> Ref<Stream> {
        opened.push_back(table);
        return nullptr;
    });
    // A table added to the registry changes this count and can shift the numbers used below.
    EXPECT_EQ(ConfigLoader::ConfigCount(), 180);
    // The second 108 finds the table already kept, though it is empty, and -1 and 180 lie just
    // outside the range. That leaves three files to open.
    for (int32_t index : {1, 108, 108, 179, -1, 180}) ConfigLoader::LoadConfigByIndex(index);
    EXPECT_EQ(opened, (std::vector<std::string>{"GoodsConfig", "Game_EffectConfig", "RoleimageConfig"}));
}

struct Seat_Line {
    int32_t Id = 0;
    std::string_view Building;
};
COLUMNS(Seat, Seat_Line, Id, Building)
struct Seat : CompiledTable<SeatColumns> {
    static auto GetLineGroupData_Building(std::string_view key) { return AllBy<&Seat_Line::Building>(key); }
};
// The ids are out of order and "farm" occurs twice, so file order, id order and groups give
// different answers.
const Seat_Line seats[] = {{7, "farm"}, {2, "mill"}, {5, "farm"}};
ROWS(Seat, seats)

TEST_F(ConfigTableTest, CompiledTablesAnswerByIdGroupAndOrder) {
    EXPECT_EQ(Seat::GetLineData(2)->Building, "mill");
    EXPECT_FALSE(Seat::GetLineData(3));
    auto farms = Seat::GetLineGroupData_Building("farm");
    ASSERT_EQ(farms.size(), 2u);
    // The group keeps the order of the file: Id 7, then Id 5.
    EXPECT_EQ(farms[1]->Id, 5);
    EXPECT_EQ(Seat::DataList()[0].Id, 7);
    EXPECT_EQ(Seat::SortedLines()[0]->Id, 2);
}

TEST_F(ConfigTableTest, TheCatalogueOfHotPicturesLeadsFromNameToDigestAndBack) {
    // After the count come name, size and digest of each picture, 1 + 1 + 4 + 1 + 2 = 9 bytes. The
    // length is given because the text contains zero bytes. "\x01" stands apart from "a" and "b",
    // which would otherwise be read as further hex digits.
    const std::string file(
        "\x02\x00\x00\x00"
        "\x01"
        "a\x07\x00\x00\x00\x02x1"
        "\x01"
        "b\x08\x00\x00\x00\x02x2",
        4 + 9 + 9);
    HotTextureConfig config(file);
    EXPECT_EQ(config.GetHash("b"), "x2");
    EXPECT_EQ(config.GetFileSize("a"), 7);
    EXPECT_EQ(config.GetFileSize("c"), -1);
    EXPECT_EQ(config.ToFile(), file);
    config.AddHashMapping("a", "x3", -1);
    EXPECT_EQ(config.GetHash("a"), "x3");
    // The name now leads to x3, but the digest it had before is still known.
    EXPECT_TRUE(config.HasDigest("x1"));
    EXPECT_EQ(config.GetHotImageIDByMD5("x3"), "a");
    // The second picture starts at byte 13, so 15 bytes end right after its name. Unlike a table,
    // which logs a broken file and stays empty, the catalogue throws.
    EXPECT_THROW(HotTextureConfig(std::string_view(file).substr(0, 15)), std::runtime_error);
}

}  // namespace
