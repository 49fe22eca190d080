/*
 * Checks lookups and derived values of config rows at the edges where a change would slip through
 * most easily: ends of id ranges, odd text in lists, several rows with the same key. Some tests
 * fill a row by hand and call its methods; others load JSON rows with UseTables and go through the
 * static lookups. The tables are shared state, so the fixture empties them after each test, while
 * the test that changes the language puts it back itself.
 */
#include <gtest/gtest.h>

#include "activities/framework/ActivityTypes.h"
#include "app/localization/LocalizationService.h"
#include "config/general/BuildingTables.h"
#include "config/general/EventTables.h"
#include "config/general/GoodsTables.h"
#include "config/general/KingdomTables.h"
#include "config/general/LanguageTables.h"
#include "config/general/PlayerTables.h"
#include "config/general/PresentationTables.h"
#include "config/test/TestTables.h"
#include "config/types/BuildingType.h"

namespace {

using Parts = std::vector<std::string_view>;

class GeneralTablesTest : public testing::Test {
protected:
    // Rows loaded by one test would otherwise still answer the next, such as the test for seats,
    // whose first check needs an empty table.
    void TearDown() override { ConfigDb::Reset({}); }
};

TEST_F(GeneralTablesTest, ItemsKnowTheirGroups) {
    const auto item = [](int32_t id) {
        GoodsConfigLine row;
        row.Id = id;
        // With a result between 1 and 399999, IsComposeItem depends on the id alone.
        row.Target_Id = 5;
        return row;
    };
    // 210202 ends one range, 210207 starts the next, and 210278 is a range of a single id, so a
    // range that lost one of its ends would show here.
    for (int32_t id : {210202, 210207, 210278, 210977, 211552}) EXPECT_TRUE(item(id).IsBuffCard()) << id;
    // 200408 and 210277 are buff items but not cards; the other three lie one past the end of a
    // range of cards.
    for (int32_t id : {200408, 210203, 210277, 210978, 211553}) EXPECT_FALSE(item(id).IsBuffCard()) << id;
    EXPECT_TRUE(item(200408).IsBuffItem() && item(200408).IsProtectItem() && item(200413).IsProtectItem());
    // 210958 is the reverse case, a card that isn't a buff item. 200407 and 200414 are the
    // neighbours of the shields, 200408 to 200413.
    EXPECT_FALSE(item(210958).IsBuffItem() || item(200407).IsProtectItem() || item(200414).IsProtectItem());
    EXPECT_TRUE(item(200340).IsAbandonedItem() && item(211389).IsNewYearStickerItem() &&
                item(210976).IsNewYearStickerItem());
    // These two lie just outside the range that can't be composed; the two below are its ends.
    EXPECT_TRUE(item(210542).IsComposeItem() && item(210567).IsComposeItem());
    EXPECT_FALSE(item(210543).IsComposeItem() || item(210566).IsComposeItem());
}

TEST_F(GeneralTablesTest, AnItemsParametersAreNumbersOrLists) {
    GoodsConfigLine row;
    EXPECT_EQ(row.ParaType(), ParasType::None);
    row.Para = "5";
    EXPECT_EQ(row.Para2Num(), 5);
    // This name is in GiftMonsterItems_NewName, so the amount is multiplied: 5 * 100 = 500. It
    // stays set for the rest of the test.
    row.Name = "104922";
    EXPECT_EQ(row.Para2Num(), 500);
    row.Para = "1|2";
    EXPECT_EQ(row.ParaType(), ParasType::IntValue);
    row.Para = "1;x;3";
    EXPECT_EQ(row.ParaType(), ParasType::IntAry);
    // The -1 that stands for a list is multiplied too, which gives -100.
    EXPECT_EQ(row.Para2Num(), -100);
    // Lists don't take the factor, and x counts as 0, so that 3 keeps its index.
    EXPECT_EQ(row.Para2IntAry(), (std::vector{1, 0, 3}));
    row.Para = "1;2||7";
    EXPECT_EQ(row.ParaType(), ParasType::IntListAry);
    // The empty piece between the two bars becomes a list with a single 0 instead of being
    // dropped.
    EXPECT_EQ(row.Para2ListIntAry(), (std::vector<std::vector<int32_t>>{{1, 2}, {0}, {7}}));
}

TEST_F(GeneralTablesTest, AnItemUnderPressureHasNoPriceUntilTheNextLoginNamesOthers) {
    UseTables({{"GoodsConfig", R"([
        {"Id": 200001, "mType": "SpeedUP", "mPrice": 10, "mSales": "5;45"},
        {"Id": 200002, "mType": "Res", "mPrice": 20},
    ])"}});
    // 2 is SpeedUP, so row 200001 is caught by its type and row 200002 by its id.
    GoodsConfig::SetItemPressure({2}, {200002});
    EXPECT_EQ(GoodsConfig::GetDataById(200001)->Price(), 0);
    EXPECT_EQ(GoodsConfig::GetDataById(200001)->Sales(), "");
    EXPECT_EQ(GoodsConfig::GetDataById(200002)->Price(), 0);
    // A new call replaces both lists instead of adding to them, so empty ones lift the
    // restriction, and later tests don't inherit it.
    GoodsConfig::SetItemPressure({}, {});
    EXPECT_EQ(GoodsConfig::GetDataById(200001)->Price(), 10);
    EXPECT_EQ(GoodsConfig::GetDataById(200001)->Sales(), "5;45");
}

TEST_F(GeneralTablesTest, ABuildingTellsWhatItsNextLevelsUnlock) {
    UseTables({{"BuildingConfig", R"([
        {"Id": 423000, "Unlock_Item": ["2,107000", "99,107001", "", "5,107002,107003"]},
        {"Id": 437000, "Unlock_Item": ["5,100", "10,200"]},
        {"Id": 438000, "Unlock_Item": ["31,7"]},
        {"Id": 441000, "Unlock_Item": ["3;8"]},
    ])"}});
    const auto next = [](EnumBuildingType type, int32_t level) {
        return BuildingConfig::GetDataById(static_cast<int32_t>(type))->GetUnlockItemsByLevel(type, level);
    };
    EXPECT_EQ(next(EnumBuildingType::BARRACK1, 1), (Parts{"2", "107000"}));
    // The next entry needn't be for the level directly above: from 2 on it is the one for 5, past
    // the 99 and the empty text.
    EXPECT_EQ(next(EnumBuildingType::BARRACK1, 2), (Parts{"5", "107002", "107003"}));
    // The entry for 99 is higher than 5 but still isn't returned.
    EXPECT_EQ(next(EnumBuildingType::BARRACK1, 5), Parts());
    // This building's entry is separated by ';' instead of ','.
    EXPECT_EQ(next(EnumBuildingType::BATTLE_FLAG, 1), (Parts{"3", "8"}));
    // Here only the level directly above counts: 31 is found from 30, but not yet from 29.
    EXPECT_EQ(next(EnumBuildingType::MODEL_TABLE, 29), Parts());
    EXPECT_EQ(next(EnumBuildingType::MODEL_TABLE, 30), (Parts{"31", "7"}));

    auto climb = BuildingConfig::GetDataById(437000);
    EXPECT_EQ(climb->Icon(), "pic437000_2");
    EXPECT_EQ(climb->GetUnlockLevelByRtsTroopNumber(50), 0);
    // 150 lies between the 100 of level 5 and the 200 of level 10, so level 5 is the highest
    // reached. Below 100 the answer is 0.
    EXPECT_EQ(climb->GetUnlockLevelByRtsTroopNumber(150), 5);
    EXPECT_EQ(climb->GetUnlockLevelByRtsTroopNumber(250), 10);
}

TEST_F(GeneralTablesTest, SeatsToBuyAreListedInOneRow) {
    EXPECT_FALSE(Need_Buy_TilesConfig::IsPositionNeedBuy(7));
    UseTables({{"Need_Buy_TilesConfig", R"([{"Id": 99901, "Position": "7;x;9"}])"}});
    EXPECT_TRUE(Need_Buy_TilesConfig::IsPositionNeedBuy(7));
    EXPECT_TRUE(Need_Buy_TilesConfig::IsPositionNeedBuy(9));
    // The x in the list must not turn into a seat at position 0.
    EXPECT_FALSE(Need_Buy_TilesConfig::IsPositionNeedBuy(0));
}

TEST_F(GeneralTablesTest, EffectValuesCarryTheirSign) {
    Game_EffectConfigLine number, percentage;
    // Show = 1 gives a plain number; the other row keeps the default and gets the percent sign.
    number.Show = 1;
    EXPECT_EQ(number.GetStringValue(5), "+5");
    EXPECT_EQ(percentage.GetStringValue(5), "+5%");
    EXPECT_EQ(percentage.GetStringValue(-5), "-5%");
    // A fraction below 1 is written without its leading zero.
    EXPECT_EQ(percentage.GetStringValue(0.5f), "+.5%");
    // The sign follows the rounded value, so a tiny negative number doesn't show as "-0%".
    EXPECT_EQ(percentage.GetStringValue(-0.0001f), "+0%");
    EXPECT_EQ(percentage.GetStringValue(12.25f), "+12.25%");
    EXPECT_EQ(number.GetStringValue(0.0f), "+0");
}

TEST_F(GeneralTablesTest, ALineOfTheOverviewShowsAnAttributeEffectsOrTheRecord) {
    const auto line = [](AttributeType attribute, Parts effect) {
        LorddetailsConfigLine row;
        row.Attr = attribute;
        row.Effect = effect;
        return row;
    };
    EXPECT_EQ(line(AttributeType::_None, {"1011", "1012"}).GameEffects(),
              (std::vector{static_cast<GameEffect>(1011), static_cast<GameEffect>(1012)}));
    // Text that isn't a number names a record instead of an effect, so the list of effects stays
    // empty.
    auto record = line(AttributeType::_None, {"war_win"});
    EXPECT_TRUE(record.IsNormalAttriubte() && !record.IsAttributeBuf() && record.GameEffects().empty());
    EXPECT_FALSE(line(AttributeType::_None, {"0"}).IsAttributeBuf());
    auto attribute = line(AttributeType::MarchQueue, {});
    // An attribute is enough to count as a buff, even without effects.
    EXPECT_TRUE(attribute.IsAttributeBuf());
    EXPECT_EQ(attribute.SingleGameEffect(), GameEffect::None_Effect);
}

TEST_F(GeneralTablesTest, LookUpsByOtherKeysTakeTheFirstOrTheLastRow) {
    UseTables({
        {"Language_InfoConfig", R"([
            {"Id": 1, "Type": "en", "Code": "105240"}, {"Id": 2, "Type": "en", "Code": "105240"},
            {"Id": 3, "Type": "xx", "Code": "115608"}])"},
        {"ServerposConfig", R"([{"Id": 1, "X": -1, "Y": 2}, {"Id": 2, "X": -1, "Y": 2}])"},
        {"New_ResourceConfig", R"([{"Id": 1, "Lv": 1, "Type": 10000}, {"Id": 2, "Lv": 2, "Type": 0}])"},
        {"Activity_PanelConfig", R"([{"Id": 1, "Type": 46}, {"Id": 2, "Type": 46}, {"Id": 3, "Type": 9999}])"},
        {"RecipeConfig", R"([{"Id": 1, "Formula": "3,,5", "Active_Logo": "xby"}])"},
        {"Kingdom_Thron_BuffConfig", R"([{"Id": 1, "Officer": "216|300"}])"},
    });
    EXPECT_EQ(Language_InfoConfig::GetLanguageByType("en")->Id, 1);
    // Row 3 has this code, but its type is "xx"; the answer is row 1, the first one for "en".
    EXPECT_EQ(Language_InfoConfig::GetLanguageByCode("115608")->Id, 1);
    // Rows 1 and 2 share the code, and this lookup takes the last, unlike the one by type above.
    EXPECT_EQ(Language_InfoConfig::GetDataByCode("105240")->Id, 2);
    EXPECT_EQ(ServerposConfig::GetServerConfigByLocation(-1, 2)->Id, 1);
    // X and Y are not interchangeable.
    EXPECT_FALSE(ServerposConfig::GetServerConfigByLocation(2, -1));
    EXPECT_EQ(New_ResourceConfig::GetConfigLineFast(2, 0)->Id, 2);
    EXPECT_EQ(Activity_PanelConfig::GetDataByType(46)->Id, 2);
    EXPECT_EQ(Activity_PanelConfig::GetActivityTypeById(1), EnumActivityEventType::kEventTypeNPCComing);
    // 9999 has no name in the enum, so OnLoaded turned it into None.
    EXPECT_EQ(Activity_PanelConfig::GetActivityTypeById(3), EnumActivityEventType::kEventTypeNone);
    EXPECT_EQ(RecipeConfig::LineAt(0)->RecipeFormula(), (std::vector{3, 0, 5}));
    EXPECT_EQ(RecipeConfig::LineAt(0)->ActiveLogo(), "x\ny");
    EXPECT_TRUE(Kingdom_Thron_BuffConfig::LineAt(0)->IsGrantedBy(216));
    // 21 is the beginning of "216": officers are compared as whole numbers, not as parts of the
    // text.
    EXPECT_FALSE(Kingdom_Thron_BuffConfig::LineAt(0)->IsGrantedBy(21));
}

TEST_F(GeneralTablesTest, TheCurrentLanguageChoosesIconsAndTheAlliancesLanguage) {
    UseTables({
        {"Icon_CnConfig", R"([{"Id": "a", "Icon_Cn": "a_cn"}, {"Id": "b"}])"},
        {"Language_InfoConfig", R"([{"Id": 1, "Type": "en"}, {"Id": 2, "Type": "zh_TW"}, {"Id": 3, "Type": "fr"}])"},
        {"LanguageConfig", R"([{"Id": 1, "Lang_Ma": "en", "Lang_Id": 7}, {"Id": 2, "Lang_Ma": "zh", "Lang_Id": 8}])"},
    });
    LocalizationService& service = LocalizationService::Instance();
    // The service outlives this test, so its language is kept here and set again at the end.
    const std::string before = service.CurrentLanguageAbbr();
    const auto idIn = [&](const char* language) {
        service.SetCurrentLanguageAbbr(language);
        return LanguageConfig::GetLanguageIdByCurrentLanguage();
    };
    EXPECT_EQ(idIn("en"), "7");
    EXPECT_EQ(idIn("zh-Hant-HK"), "8");
    // "fr" has a row in Language_InfoConfig but none in LanguageConfig, and "ru" has neither; both
    // get the same fallback.
    EXPECT_EQ(idIn("fr"), "115601");
    EXPECT_EQ(idIn("ru"), "115601");
    // The language is still "ru" from the last call of idIn, so the Chinese icon isn't taken.
    EXPECT_EQ(Icon_CnConfig::GetSpriteName("a"), "a");
    service.SetCurrentLanguageAbbr("zh_CN");
    EXPECT_EQ(Icon_CnConfig::GetSpriteName("a"), "a_cn");
    // Row b has no Chinese icon and c has no row; both keep their own name.
    EXPECT_EQ(Icon_CnConfig::GetSpriteName("b"), "b");
    EXPECT_EQ(Icon_CnConfig::GetSpriteName("c"), "c");
    service.SetCurrentLanguageAbbr(before);
}

}  // namespace
