/*
 * Feeds reward records to the parsers and to the RewardController, then compares the counts on the
 * cards with what the bag and the resources hold afterwards. The same records are read as previews
 * and as owned rewards, since only the second may change the stock. Two further tests look at the
 * screen: one at gains that fly at the same time, one at the alerts for all goods.
 */
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "city/troops/weapons/TroopsWeaponDataProvider.h"
#include "devserver/PlayTest.h"
#include "player/PlayerSystem.h"
#include "ui/core/UIManager.h"
#include "ui/tools/Sight.h"

namespace {

struct RewardsTest : PlayTest {
    // The text is put inside the brackets of a list, so one case may hold several records with
    // commas between them.
    static SFSArray Records(const std::string& json) {
        return SFSObject::FromJson(R"({"list": [)" + json + "]}").GetSFSArray("list");
    }
    // Gives one number for each card in order, so comparing the result also checks how many cards
    // were made.
    static std::vector<int64_t> Counts(const ItemPresenterInfoList& rewards) {
        std::vector<int64_t> counts;
        for (const auto& reward : rewards) counts.push_back(reward->Count.Value());
        return counts;
    }
};

TEST_F(RewardsTest, OwnedRecordsTellTotalsAndPreviewsChangeNothing) {
    // In the first case 12 is the gain when previewed, but the new total when owned, so the card
    // shows 12 - 10 = 2 and the bag ends at 12. In the second, "rewardAdd" sets the number shown
    // to 5 while the bag still goes to 12. In the fourth there is no total, so the bag stays at
    // 10. In the last, three records give no card and must not keep the fourth from giving one.
    const struct {
        const char* record;
        int64_t previewed, shown, packs, food;  // he had 10 packs and 100 food
    } cases[] = {
        {R"({"type": 7, "value": {"itemId": "200300", "count": 12}})", 12, 2, 12, 100},
        {R"({"type": 7, "value": {"itemId": "200300", "count": 12, "rewardAdd": 5}})", 5, 5, 12, 100},
        {R"({"type": 7, "value": {"i": 200300, "c": 13}})", 13, 3, 13, 100},
        {R"({"type": 7, "value": {"itemId": "200300", "rewardAdd": 5}})", 5, 5, 10, 100},
        {R"({"type": 3, "value": 50, "total": 5000000000})", 50, 50, 10, 5'000'000'000},
        {R"({"type": 3, "value": "50"})", 50, 50, 10, 100},
        {R"({"type": 8, "value": 1}, {"type": 37, "value": 1}, {"type": 7}, {"type": 10, "value": 4})", 4, 4, 10, 100},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.record);
        // Set again for each case, because the owned half of the previous one may have changed
        // both stocks.
        Bag().UpdateItemCount(200300, 10);
        Resources().SetResPropertyByType(EnumWorldResourceType::Food, 100);
        // The preview goes first, while the stock is still at its start values; the two checks
        // after it show that nothing was stored.
        EXPECT_EQ(Counts(RewardItemFactory::Parse2RewardList(Records(each.record))), std::vector{each.previewed});
        EXPECT_EQ(Bag().GetItemCount(200300), 10);
        EXPECT_EQ(Resources().GetCurResourceByType(EnumWorldResourceType::Food), 100);

        const auto got = Systems().Item()->GetRewardController().HandleMyRewardSFSAry(Records(each.record),
                                                                                      EnumRewardAlertType::None);
        EXPECT_EQ(Counts(got), std::vector{each.shown});
        EXPECT_EQ(Bag().GetItemCount(200300), each.packs);
        EXPECT_EQ(Resources().GetCurResourceByType(EnumWorldResourceType::Food), each.food);
    }
    // The gain of 5 is only for the card; the stock must become the total of 305.
    Systems().Item()->GetRewardController().HandleMyRewardSFSAry(Records(R"({"type": 29, "value": 5, "total": 305})"),
                                                                 EnumRewardAlertType::None);
    EXPECT_EQ(Resources().Scroll.Value(), 305) << "promotion books, which promotions are paid with";
}

TEST_F(RewardsTest, WhatIsOnlyShownIsReadInEitherForm) {
    const struct {
        const char* record;
        std::vector<int64_t> counts;
    } cases[] = {
        {R"({"type": 7, "value": {"itemId": "200300", "count": 12}})", {12}},
        {R"({"type": 7, "value": {"item_id": "200300", "num": 3}})", {3}},
        {R"({"type": 0, "value": 500}, {"type": 0, "value": {"num": 600}})", {500, 600}},
        {R"({"type": 23, "value": {"specId": "2078"}})", {1}},
        {R"({"type": 8, "value": 5}, {"type": 37, "value": 5}, {"type": 64, "value": 5})", {}},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.record);
        // Both readers start with a different form, long here and short below, and have to arrive
        // at the same counts.
        EXPECT_EQ(Counts(RewardItemFactory::Parse2RewardList(Records(each.record))), each.counts);
        EXPECT_EQ(Counts(RewardItemFactory::CreateRewardItems(Records(each.record))), each.counts);
    }
    // Reading a weapon as a full record would store it, so its uuid must not turn up among his
    // weapons.
    RewardItemFactory::CreateRewardItems(Records(R"({"type": 51, "value": {"uuid": "not-his", "specId": "560301"}})"));
    EXPECT_FALSE(Systems().Player()->TroopsWeaponDataProvider.AllTroopsWeaponDictionary.Get("not-his"));
}

TEST_F(RewardsTest, ShortAndKeyedForms) {
    // The bare 7 and the record without a value are passed over. The last one has both "c" and
    // "num", of which "num" counts, so it gives 3.
    EXPECT_EQ(Counts(RewardItemFactory::CreateRewardItems(Records(R"({"type": 5, "value": 1000}, 7, {"type": 7},
        {"type": 7, "value": {"item_id": "200300", "c": 1, "num": 3}})"))),
              (std::vector<int64_t>{1000, 3}));

    const SFSObject keyed = SFSObject::FromJson(
        R"({"gold": 70, "goods": [{"item_id": "200300", "num": 26}, {"itemId": "200330", "count": 1}]})");
    // The total of 26 packs gives a gain of 1, as he starts with 25. The other goods give no card,
    // since a total of 1 is below the 30 he has.
    EXPECT_EQ(Counts(RewardDataParser::Parse2ListItem(keyed, true)), (std::vector<int64_t>{70, 1}));
    EXPECT_EQ(Resources().GetCurResourceByType(EnumWorldResourceType::Gold), 70);
    EXPECT_EQ(Bag().GetItemCount(200330), 30);  // a total below what he has
    // The same numbers are now gains: the first pass left 26 packs, and 26 more make 52.
    RewardDataParser::Parse2ListItem(keyed, false);
    EXPECT_EQ(Bag().GetItemCount(200300), 52);
}

TEST_F(RewardsTest, GainsThatFlyAtOnceDontCoverEachOther) {
    UIManager::CreateFlyPowerAlert(11'760, /*moveToPowerNode=*/true);
    UIManager::CreateFlyExpAlert(5);
    UIManager::CreateFlyRewardItemAlert({Make<ItemInfo>(200300, 5)});
    // At this moment all three gains have to be on the screen, as each name must be found exactly
    // once below.
    Run(0.7);
    Picture("gains");
    const Sight sight;
    std::vector<Rect> gains;
    for (const char* name : {"PowerValue", "ExpValue", "itemcardwithamount"}) {
        const auto found = sight.Named(name);
        ASSERT_EQ(found.size(), 1u) << name;
        // Each new area is compared with those found before it, so every pair is checked once.
        for (const Rect& other : gains) EXPECT_FALSE(other.Overlaps(found[0]->whole)) << name;
        gains.push_back(found[0]->whole);
    }
}

TEST_F(RewardsTest, AllGoodsHaveNameDescriptionAndPicture) {
    ItemPresenterInfoList goods = {RewardItemFactory::CreateRewardItem(560301, 1)};  // a weapon
    for (const Ref<ItemInfo>& item : Bag().AllItems()) {
        EXPECT_FALSE(item->Name().empty() || item->Desc().empty()) << item->Id;
        goods.push_back(Make<ItemInfo>(item->Id, 1));
    }
    // Shows nine at a time; the last window takes what is left. With 20 goods the windows start at
    // 0, 9 and 18, and the last one has two.
    for (size_t first = 0; first < goods.size(); first += 9) {
        Systems().Item()->ShowGetRewardListAlert(
            {goods.begin() + first, goods.begin() + std::min(first + 9, goods.size())});
        WaitUntil([&] { return bool(Sees(goods[first]->Name())); });
        Look(Format("goods-{0}", first));
        CloseWindows();
    }
}

}  // namespace
