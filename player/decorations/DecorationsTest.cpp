#include "city/buildings/BuildingLogic.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemModel.h"
#include "config/general/EventTables.h"
#include "devserver/DevLine.h"
#include "devserver/PlayTest.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "effects/GameEffectGeneralProvider.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/decorations/LordIndividuationCtrl.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "player/decorations/views/IndividuationDialogs.h"
#include "player/decorations/views/IndividuationView.h"
#include "player/models/PlayerModel.h"
#include "player/profile/LordDetailConfigProvider.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "scene/core/SceneContext.h"
#include "scene/ground/HomeGroundSpec.h"
#include "scene/home/HomeLayer.h"
#include "scene/home/TrainEntity.h"

namespace {

using Kind = EnumPersonalCategory;
constexpr int32_t paint = 211770, finePaint = 211771, shard = 211772;

class DecorationsTest : public PlayTest {
protected:
    static PersonalDecoProvider& Own() { return Systems().Player()->OwnPersonalDecoProvider; }
    static HomeLayer& Home() { return *Scenes().Layer<HomeLayer>(); }
    static double OfStatuses(GameEffect effect) { return GameEffects().GetEffectValue(effect).DoubleValue; }
    static bool CityHasFlag() {
        auto main = Systems().Building()->LogicCtrl().GetBuildingLogicByBuildingType(EnumBuildingType::MAIN);
        return bool(main->Render()->Target()->FindDeep("flag"));
    }
    static void Open(Kind category) { Systems().Player()->ShowIndividuationView(static_cast<int32_t>(category)); }
    static void Select(const char* name) { Tap("mBg", name); }
    static void Wear(const char* category, const char* name) {
        ScrollTo(category);
        Tap("mTouch", category);
        Select(name);
        Look(std::string("deco-") + category);
        Press("Activate");
    }
};

TEST_F(DecorationsTest, ASkinThatRunsOutGrantsNothingMore) {
    const auto granted = [] { return Own().GetEffectValue(GameEffect::STONE_OUTPUT, nullptr).DoubleValue; };
    Player().Push("push.border.update",
                  Player()["all_borders"].Get("id", 3002).Merge({{"due", Player().Now() + 5000}}));
    Run(1);
    EXPECT_EQ(granted(), 2);
    Run(6);
    EXPECT_EQ(granted(), 0);
    EXPECT_EQ(EffectOfSkins(Player(), GameEffect::STONE_OUTPUT), 0);

    const auto worn = [] { return Own().GetActivedPersonalDeco(EnumPersonalCategory::HQSkin)->Id; };
    GiveDecoration(Player(), 3002, /*isWorn=*/true, Player().Now() + 5000);
    WaitUntil([&] { return worn() == 3002; });
    Run(6);
    EXPECT_EQ(worn(), PersonalDecoProvider::DEFAULT_HQ_Skin_ID) << "also without a login";
}

TEST_F(DecorationsTest, WhatRanOutDuringAShortLossOfTheLineIsGone) {
    const auto hasSkin = [] { return Own().TryGetInfo(Kind::HQSkin, 3002)->Have.Value(); };
    ASSERT_TRUE(hasSkin());
    Player()["all_borders"].RemoveWhere("id", 3002);
    Server->Drop("unknown");
    WaitUntil([&] { return !hasSkin(); });
    EXPECT_EQ(Own().GetEffectValue(GameEffect::STONE_OUTPUT, nullptr).DoubleValue, 0);
}

TEST_F(DecorationsTest, EverySourceThatAPageNamesIsThere) {
    using enum IndividuationGetView_JumpType;
    for (const IndividuationConfigLine& row : IndividuationConfig::DataList())
        for (auto [source, of] : ParsePairs(row.Comefrom)) {
            if (source == int32_t(Activity)) EXPECT_TRUE(Activity_PanelConfig::GetDataById(of)) << row.Id;
            if (source != int32_t(GoldExchange)) continue;
            const IapList packs =
                Systems().IAP()->DataProvider.GetIapList(EnumIAPItemType::TriggerIapType10, std::vector{of});
            EXPECT_FALSE(packs.empty()) << row.Id;
        }
}

TEST_F(DecorationsTest, WhatHeWearsShowsInTheCityAndStays) {
    EXPECT_FALSE(CityHasFlag());
    TapBuilding(EnumBuildingType::MAIN);
    Look("deco-entrance");
    Tap("Individuation/Button");
    Wear("City skins", "Royal Keep");
    EXPECT_EQ(Sent("border.active").GetInt("id"), 3001);
    EXPECT_TRUE(Sees("In use"));
    Wear("Bubbles", "Night Sky");
    Wear("Frames", "Gilded");
    Wear("Plates", "Champion");
    Wear("Cards", "Autumn");
    Wear("Trains", "Mountain");
    Wear("Grounds", "Deep Snow");
    PressBack();

    for (const char* moment : {"worn", "worn-after-login"}) {
        Run(1);
        Look(moment);
        EXPECT_TRUE(CityHasFlag());
        EXPECT_TRUE(Home().Train->Render()->Target()->FindDeep("plough"));
        EXPECT_FALSE(Home().SwitchHomeSkin(8002));  // it lies there already
        EXPECT_EQ(Own().CurrentChatBubbleId.Value(), 1001);
        EXPECT_EQ(OfStatuses(GameEffect::SCIENCE_RESEARCH), 5);
        EXPECT_EQ(Own().GetEffectValue(GameEffect::STONE_OUTPUT, nullptr).DoubleValue, 2);  // of one that he only owns
        Relogin();
    }
    Tap("m_playerBG");
    Look("card-decorated");
    ScrollTo("Research speed");
    LordDetailConfigProvider& details = Systems().Player()->LordDetaiDataProvider;
    EXPECT_EQ(details.GetLordAttrListByAreaType(EnumLordDetailsAreaType::Development).at(2).Value, "+18%")
        << "with the laboratory's";
}

TEST_F(DecorationsTest, ASkinGainsLevelsAndAColor) {
    Open(Kind::HQSkin);
    Press("Upgrade");
    EXPECT_TRUE(Sees("The plain skin has no levels."));
    Select("Royal Keep");
    Press("Activate");
    Run(4);
    Press("Upgrade");
    for (int i = 0; i < 4; ++i) Tap("Card", i == 0 ? "6" : "/6");
    Look("deco-level-up");
    Tap("mBtnActive");
    EXPECT_EQ(Owned(finePaint), 2);
    EXPECT_TRUE(Sees("Lv.3"));
    EXPECT_TRUE(Sees("40/100"));
    EXPECT_EQ(OfStatuses(GameEffect::SCIENCE_RESEARCH), 7);

    Press("Use");
    Tap(NodeNamed("mColorNode")->Children().at(1));
    Press("Change colour");
    Relogin();
    EXPECT_EQ(Own().GetDefaultInfo(Kind::HQSkin)->CId, 3101);
    EXPECT_EQ(Owned(finePaint), 2);
}

TEST_F(DecorationsTest, OnlyAChangeOfSkinEndsItsStatus) {
    const auto wear = [](Kind category, int32_t id) {
        Own().ActivePersonalDecoration(Own().TryGetInfo(category, id), nullptr);
        Run(1);
    };
    const double before = OfStatuses(GameEffect::FOOD_OUTPUT);
    wear(Kind::HQSkin, 3001);
    Server->Answer("border.active", {.errorCode = "deco_not_owned"});
    wear(Kind::HQSkin, 3002);
    Player().Push("status.push", {{"status", DevValue::List()}});
    Run(1);
    EXPECT_EQ(OfStatuses(GameEffect::SCIENCE_RESEARCH), 5);
    wear(Kind::HQSkin, 3002);
    EXPECT_EQ(OfStatuses(GameEffect::SCIENCE_RESEARCH), 0);
    EXPECT_EQ(OfStatuses(GameEffect::FOOD_OUTPUT), before + 8);

    GiveDecoration(Player(), 3002);  // he had it for three days, and now has it for good
    Run(1);
    EXPECT_GT(GameEffects().GetStatusEndTime(530002), static_cast<double>(Player().Now()) / 1000 + 30 * 86400);

    DevLine::Current().Lateness = 17;  // of the push, too
    wear(Kind::HQSkin, 3001);
    Run(20);
    DevLine::Current().Lateness = 0;
    EXPECT_EQ(OfStatuses(GameEffect::SCIENCE_RESEARCH), 5);
    EXPECT_EQ(OfStatuses(GameEffect::FOOD_OUTPUT), before);
}

TEST_F(DecorationsTest, BadgesAreCombinedInTheirOrder) {
    Player().Give({DevReward::Goods(shard, 30)});
    Relogin();
    Open(Kind::HQBadge);
    Select("Gold Crest");
    Tap("mBtnActive");
    EXPECT_TRUE(Sees("You need Iron Crest first."));
    Run(4);
    for (const char* badge : {"Iron Crest", "Gold Crest"}) {
        Select(badge);
        Look("deco-badges");
        Press("Activate");
        Look("deco-combine");
        Press("Activate");
    }
    EXPECT_EQ(Owned(shard), 4);
    EXPECT_FALSE(Own().TryGetInfo(Kind::HQBadge, 5001)->Active.Value());

    Server->Answer("border.active", {.errorCode = "deco_not_owned"});
    Own().UnloadHQBadgeToDefault(Own().GetActivedPersonalDeco(Kind::HQBadge), nullptr);
    Run(1);
    EXPECT_EQ(OfStatuses(GameEffect::STONE_OUTPUT), 2);
    CloseWindows();
    Open(Kind::HQBadge);
    Press("Take off");
    EXPECT_EQ(OfStatuses(GameEffect::STONE_OUTPUT), 0);
    Relogin();
    EXPECT_FALSE(Own().GetActivedPersonalDeco(Kind::HQBadge));
    EXPECT_EQ(Owned(shard), 4);
}

TEST_F(DecorationsTest, ItemsAreRecycled) {
    Open(Kind::HQSkin);
    Select("Royal Keep");
    Press("Upgrade");
    Tap("Card", "12");
    Tap("Decompose");
    Tap("mTouch");
    for (const char* held : {"12", "14"}) {
        Tap("mTouch", held);
        Press("Use");
    }
    Look("deco-recycle-choice");
    Press("Confirm");
    EXPECT_EQ(TextOf("mLblRewardCount"), "3");
    Look("deco-recycle");
    Tap("mBtnRecycle");
    Run(1);
    PressBack();
    EXPECT_FALSE(Sees("1/11")) << "what he had chosen for the upgrade may be gone";
    for (int login = 0; login < 2; ++login, Relogin()) {
        EXPECT_EQ(Owned(211765), 3);
        EXPECT_EQ(Owned(paint), 11);
    }
}

TEST_F(DecorationsTest, NoMoreIsFedThanFits) {
    IndividuationConfigLine row{.Per_Level_Exp = 100, .Max_Level = 3};
    const auto skin = Make<PersonalDecoInfo>(&row);
    skin->ParseFrom(SFSObject::FromJson(R"({"level": 1, "exp": 40})"));
    const struct {
        int32_t perLevel, worth, ofOthers, asked, allowed, levels;
    } cases[] = {{100, 30, 0, 0, 0, 1},  {100, 30, 0, 5, 5, 1}, {100, 30, 0, 7, 6, 2}, {100, 30, 10, 7, 2, 2},
                 {100, 30, 16, 1, 0, 2}, {100, 0, 16, 1, 0, 2}, {0, 30, 0, 1, 0, 0}};
    for (const auto& each : cases) {
        row.Per_Level_Exp = each.perLevel;
        const DecoMaterials materials{Make<IndividuationLevelUpNodeMaterialModel>(nullptr, each.worth),
                                      Make<IndividuationLevelUpNodeMaterialModel>(nullptr, 10)};
        materials[1]->SelectCount = each.ofOthers;
        const DecoLevelUpPreview preview(*skin, materials, *materials[0], each.asked);
        EXPECT_EQ(std::pair(preview.AllowedCount, preview.AddLevel), std::pair(each.allowed, each.levels))
            << &each - cases;
    }
}

TEST_F(DecorationsTest, AFestivalGreetsOnceAndOnlyItsCountries) {
    const auto greets = [](const char* schedule) {
        Own().ParseInitFestival(SFSObject::FromJson(schedule));
        return Own().NeedToGuide();
    };
    EXPECT_FALSE(greets(R"({"id": 3, "c": [{"id": 3002, "c": "JP"}]})"));
    EXPECT_TRUE(greets(R"({"id": 3, "c": [{"id": 3003, "c": "US"}]})"));
    EXPECT_EQ(Own().GetCfgName(), "Gold Palace");
    Run(1);
    EXPECT_FALSE(greets(R"({"id": 3})"));
    EXPECT_FALSE(greets(R"({"id": 4, "c": [{"id": 3000}]})"));
    EXPECT_TRUE(greets(R"({"id": 5, "c": [{"id": 3001}]})"));
    EXPECT_EQ(Own().GetCfgName(), "Royal Keep");
}

TEST_F(DecorationsTest, TheLordWearsAnImageUntilItRunsOut) {
    Systems().Player()->ShowLordIndividuationView();
    Tap("mRoot", "Ranger");
    Look("lord-images");
    Press("Use");
    EXPECT_FALSE(Sees("00:00:00"));
    Relogin();
    EXPECT_EQ(Systems().Player()->LordIndividuationCtrl.GetCurActiveId(), 2);
    Player()["image_array"].Get("image_id", 2)["end_time"] = Player().Now() - 1000;
    Relogin();
    EXPECT_EQ(Systems().Player()->LordIndividuationCtrl.GetCurActiveId(), 1);
    EXPECT_EQ(Me().RoleImage.Value(), 1) << "as his page shows him";
}

TEST_F(DecorationsTest, Gallery) {
    Gallery({{"deco-sources",
              [] {
                  IndividuationView::Open(Kind::HQSkin, Own().TryGetInfo(Kind::HQSkin, 3003));
                  Tap("mBtnActive");
              },
              "3. Monthly ranking-Power gain"}});
}

}  // namespace
