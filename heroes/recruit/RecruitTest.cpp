#include "devserver/PlayTest.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/text/Format.h"
#include "engine/world/Camera.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"
#include "heroes/recruit/HeroLotteryHandler.h"
#include "heroes/recruit/HeroPoolViews.h"
#include "heroes/recruit/HeroRecruitAnimation.h"
#include "heroes/recruit/HeroRecruitContext.h"
#include "heroes/recruit/HeroRecruitResultViews.h"
#include "heroes/recruit/HeroRecruitView.h"
#include "heroes/recruit/RecruitParts.h"

namespace {

using Recruiting::Heroes;

class RecruitTest : public PlayTest {
protected:
    RecruitTest() { Downloads = true; }

    void SetUp() override {
        PlayTest::SetUp();
        Run(1);
    }

    static HeroLotteryModel& Account() { return Heroes().LotteryHandler.LotteryModel; }

    void OpenRecruiting() {
        Heroes().ShowHeroRecruitView();
        FindRoom();
    }
    void FindRoom() {
        Run(1);
        mRoom = UIManager::TryGetTopViewAsType<HeroRecruitView>()->RecruitAnimationController.Raw();
    }
    void TapBox(size_t index) { TapAt(mRoom.Lock()->BoxOnScreen(index)); }

    // The common pool gives only this, but for what is guaranteed.
    void LetPoolGive(const char* lotteryId) {
        Player()["hero_lottery"]["pool_rate"] =
            DevValue::List({std::string(lotteryId) + "|1"}, SFSType::UtfStringArray);
        Player().Kept["recruit"]["guaranteed"] = DevValue::List({208601001});
    }

    // Now, and as the server has it.
    static void Twice(const std::function<void()>& expect) {
        Run(2);
        expect();
        Relogin();
        Run(1);
        expect();
    }

    Weak<HeroRecruitAnimationController> mRoom;
};

TEST_F(RecruitTest, TenBoxesAreOpenedAndEachHeroIsMet) {
    LetPoolGive("300200305");  // and with the first and the guaranteed one, two heroes of one kind
    const size_t cameras = Camera::AllEnabled().size();
    const Ref<Camera> city = Camera::Main();
    Systems().Item()->ShowItemView(0, 210257);
    Press("Use");
    FindRoom();
    Look("recruit");
    Press("Draw ten", "Everyday Recruiting");
    Press("Recruit");
    EXPECT_TRUE(Sent("hero.lottery").GetBool("lowItem"));
    Run(2);
    Look("recruit-room");

    for (size_t box : {5, 6, 0}) TapBox(box);  // quickly
    Run(1);
    TapAt(Part(0.1f, 0.05f));  // the second hero's, seen from close: it waits
    WaitUntil([] { return bool(Sees("A hero at your side")); });
    Run(2);
    Look("recruit-hero");
    Press("OK");
    Run(3);
    Look("recruit-unpacking");
    WaitUntil([] { return bool(Sees("A hero at your side")); });
    Press("OK");
    Run(2);
    Look("recruit-half-open");
    for (size_t box : {2, 3, 4, 7, 8, 9}) TapBox(box);
    WaitUntil([] { return bool(Sees("Your draw")); }, 2);  // only a hero makes the others wait
    Look("recruit-result");

    const int64_t gold = ItemViews::Gold();
    Tap("mBtnRecruit");
    EXPECT_TRUE(Sees("Pay 900 gold"));
    Press("Recruit");
    Press("Skip");
    Press("OK");
    CloseWindows();
    EXPECT_EQ(Camera::AllEnabled().size(), cameras);
    EXPECT_EQ(Camera::Main().Raw(), city.Raw());
    Twice([&] {
        EXPECT_EQ(OwnHeroes().GetHeroCountBySpecId(2086), 5);                  // he had two
        EXPECT_EQ(Heroes().HeroPieceManager.GetHeroPieceCount(2003), 17 * 5);  // the other prizes, of five pieces each
        EXPECT_EQ(Bag().GetItemCount(210257), 3);
        EXPECT_EQ(ItemViews::Gold(), gold - 900);
        EXPECT_EQ(Account().DailyTenLotteryTimes, 2);
    });
}

TEST_F(RecruitTest, AFreeDrawStartsACountdownAndSkippingLosesNoHero) {
    LetPoolGive("300200305");
    const int32_t deeds = Player().Kept["quests"]["deeds"]["recruit"].Int();
    OpenRecruiting();
    Press("Free draw");
    Press("Recruit");
    Run(2);
    TapBox(0);
    Run(1.5);
    Look("recruit-single");
    Press("Skip");  // before he has appeared
    Press("OK");
    EXPECT_TRUE(Sees("Free in 07:59") && Sees("1/10"));
    EXPECT_EQ(Player().Kept["quests"]["deeds"]["recruit"].Int(), deeds + 1);

    Server->Answer("hero.lottery", {.errorCode = "server_lacks_items"});
    Press("Draw once", "Everyday Recruiting");
    Press("Recruit");
    EXPECT_EQ(Bag().GetItemCount(210257), 13);

    // A hero who comes when nobody waits for the draw is shown by himself. Until then, its ticket isn't given back.
    LetPoolGive("200401001");
    Server->Answer("hero.lottery", {.delay = 20});
    Press("Draw once", "Everyday Recruiting");
    Press("Recruit");
    CloseWindows();
    Run(18);
    EXPECT_EQ(Bag().GetItemCount(210257), 12);
    Run(3);
    EXPECT_TRUE(Sees("A hero at your side"));
    Twice([] {
        EXPECT_FALSE(Account().CanFreeLotteryOne());
        EXPECT_EQ(Account().NormalLotteryTimes.Value(), 2);
        EXPECT_EQ(OwnHeroes().GetHeroCount(), 11);
    });
}

TEST_F(RecruitTest, EachPoolTakesWhatItsButtonShows) {
    PlayAs("veteran");
    Run(1);
    const struct {
        const char *title, *flag;
        int32_t item, left;
    } pools[] = {{"Recruiting of Honour", "isstar", 210462, 1},
                 {"Confidential Recruiting", "isConfidential", 211057, 1},
                 {"Allied Recruiting", "is_linkage", 216200, 2}};
    OpenRecruiting();
    ScrollTo(pools[0].title);
    const int32_t honourTicket = pools[0].item, held = Bag().GetItemCount(honourTicket);
    for (const int32_t count : {held + 30, held}) {  // they may come while he looks
        Player().Item(honourTicket)["count"] = count;
        Player().PushItem(honourTicket);
        Run(0.5);
        EXPECT_TRUE(Sees(Format("{0}/1", count)));
    }
    for (const auto& pool : pools) {
        ScrollTo(pool.title);
        Drag(Part(0.5f, 0.3f), {0, pool.item == 210462 ? 0.f : 300.f});
        Run(2);
        Look(std::string("recruit-") + pool.flag);
        Press("Draw ten", pool.title);
        Press("Recruit");
        EXPECT_EQ(Sent("hero.lottery").GetInt(pool.flag), 1);
        Press("Skip");
        Press("OK");
    }
    Twice([&] {
        for (const auto& pool : pools) EXPECT_EQ(Bag().GetItemCount(pool.item), pool.left) << pool.title;
        for (const Ref<HeroActivityObj>& page : Heroes().LotteryHandler.GenerateHeroActivityList())
            EXPECT_EQ(page->CurrentLotteryTimes, page->Is(EnumHeroRecruitType::Common) ? 0 : 10);
    });
}

TEST_F(RecruitTest, PagesStandInOrderAndStateTheirOdds) {
    ExpectError("int parse error");
    HeroLotteryHandler& lottery = Heroes().LotteryHandler;
    lottery.ParsePushInit(SFSObject::FromJson(R"({"star_hero": [
        {"aid": "a", "top": 1, "et:long": 9000000000000}, {"aid": "over", "et:long": 1000},
        {"aid": "b", "top": 1, "et:long": 9000000000000, "hl": ["209401001"], "pool:string[]": ["300200305", "x"],
         "pool_rate:string[]": ["300200305|500", "300200305|250", "209401001|10", "209401001|2000", "broken"]}],
        "linkage_hero": [{"aid": "without item", "et:long": 9000000000000}]})"));
    const RefList<HeroActivityObj> pages = lottery.GenerateHeroActivityList();
    ASSERT_EQ(pages.size(), 3u);
    EXPECT_EQ(pages[0]->StrAid + pages[1]->StrAid + pages[2]->StrAid, "ba");
    const std::string odds = HeroLotteryPoolView::GenerateLotteryRule(*pages[0]);
    EXPECT_THAT(odds, testing::HasSubstr("C級士官の欠片：   0.75%"));
    EXPECT_THAT(odds, testing::HasSubstr("S級士官：   2%"));
    EXPECT_THAT(odds, testing::Not(testing::HasSubstr("A級")));
}

TEST_F(RecruitTest, AnEleventhPrizeEndsThePlayAndDrawingAgainSpendsNoGoldUnasked) {
    PlayAs("veteran");
    Player().Kept["recruit"]["robot"].At(0)["a_count"] = 15;
    OpenRecruiting();
    Press("Robots");
    Look("recruit-robots");
    Press("Draw ten", "15/20");
    Run(2);
    for (size_t box = 0; box < 10; ++box) TapBox(box);
    WaitUntil([] { return bool(Sees("Your draw")); });
    Look("recruit-robots-result");
    Tap("mBtnRecruit");
    Press("Recruit");  // for gold
    Press("Skip");
    const int64_t gold = ItemViews::Gold();
    Player().Give({DevReward::Goods(216201, 10)});
    Player().PushItem(216201);
    Run(1);
    Tap("mBtnRecruit");
    Twice([&] {
        EXPECT_EQ(Bag().GetItemCount(216201), 2);
        EXPECT_EQ(ItemViews::Gold(), gold);
    });
}

TEST_F(RecruitTest, TwoHeroesAreRecycledAndOneIsExchanged) {
    for (int32_t i = 0; i < 60; ++i) DevHeroes::AddHero(Player(), 2002, 1, 2);
    Relogin();
    Run(1);
    Heroes().ShowHeroView();
    Press("Recycle");
    TapAt(Part(0.15f, 0.78f));
    for (float x : {0.12f, 0.31f}) TapAt(Part(x, 0.86f));  // the least valuable ones come first
    Drag(Part(0.5f, 0.3f), {0, 700});
    Drag(Part(0.5f, 0.3f), {0, -900});
    Run(2);
    Look("recycle-picker");
    Press("OK");
    EXPECT_TRUE(Sees("10~60"));
    Look("recycle");
    Tap("mBtnRecycle");
    Press("OK");
    Run(4);
    CloseWindows();

    Heroes().ShowHeroReplaceView();
    Run(1);
    Look("exchange-empty");
    Tap("mBtnHeroSelect");
    TapAt(Part(0.31f, 0.86f));
    Drag(Part(0.5f, 0.3f), {0, 700});  // its cell now shows another hero
    Run(2);
    Press("OK");
    Press("Propose");
    Tap("IconNumBtn");
    Run(4);
    Look("exchange");
    Press("Candidates");
    Look("exchange-pool");
    PressBack();
    const int32_t proposed = Player().Kept["recruit"]["exchange"]["t_hero"].Int();
    Tap("mBtnReplace");
    Press("OK");
    Twice([&] {
        EXPECT_FALSE(OwnHeroes().HasHero(2003) || OwnHeroes().GetHeroByUUID("hero-1"));
        EXPECT_EQ(OwnHeroes().GetHeroCount(), 67);
        const HeroCardInfo& hero = *OwnHeroes().GetAllHero().back();
        EXPECT_EQ(std::tuple(hero.Id, hero.Star(), hero.Level(), hero.RankLevel()), std::tuple(proposed, 2, 24, 2));
        EXPECT_EQ(Bag().GetItemCount(210532), 2);
    });
}

TEST_F(RecruitTest, Gallery) {
    const Ref<HeroActivityObj> common = Heroes().LotteryHandler.GenerateHeroActivityList().front();
    Gallery({
        {"recruit-pool", [&] { HeroLotteryPoolView::Open(common); }, "Pieces"},
        {"recruit-one",
         [&] { HeroRecruitResultAnimationView::Open(OwnHeroes().GetAllHero().front(), *common, nullptr); }},
        {"recruit-five-skills",
         [] { HeroRecruitResultDetailView::Open({Make<HeroCardInfo>(2124, EnumHeroDataSource::Others)}); },
         "Colonel Blaze"},
        {"recruit-full", [] { Heroes().HeroDataHandler.BagData.SetBaseHeroSpace(1), Heroes().ShowHeroRecruitView(); },
         "Buy room"},
        // Three places are left up to the limit, but they are sold by fives.
        {"recruit-no-room",
         [] {
             HeroBagData& bag = Heroes().HeroDataHandler.BagData;
             bag.HeroSpaceBuyMax.SetValue(bag.HeroSpace() + 3);
             Heroes().ShowHeroRecruitView();
             EXPECT_TRUE(HeroRecruitContext::CheckPack());
         },
         "no more room can be bought"},
    });
}

}  // namespace
