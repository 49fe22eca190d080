/*
 * Plays the growth of one hero, hero-1, through his specialised skill, awake skill and armband, by
 * pressing nodes and texts on the pages and by calling the handlers behind them. Conditions are
 * arranged in the server's records through Player() and DevHeroes, and some of these changes reach
 * the client only with a push or a new login. The checks compare what was sent, what the client's
 * hero now holds and what the screen shows. Several tests log in again at the end, to prove that
 * the client's figures are also those it gets when loading afresh.
 */
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/growth/HeroAwakeSkillEffectProvider.h"
#include "heroes/core/growth/HeroSpecializedSkillEffectProvider.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/skills/AwakeViews.h"
#include "heroes/skills/HeroArmBindView.h"
#include "heroes/skills/SkillCards.h"
#include "heroes/skills/TalentViews.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace {

// The kind of player is chosen in the constructor because that runs before SetUp, so it is in
// place when PlayTest::SetUp is called.
class HeroSkillsTest : public PlayTest {
protected:
    HeroSkillsTest() { PlayerKind = "veteran"; }
    void SetUp() override {
        PlayTest::SetUp();
        Run(1);
    }
    // Looked up anew at each call, so that after a relogin no test goes on reading a hero from the
    // earlier session. The result is dereferenced unchecked: hero-1 has to exist.
    static HeroCardInfo& General() { return *OwnHeroes().GetHeroByUUID("hero-1"); }
    // Keeps plain numbers from before the relogin, as the heroes themselves may be replaced by it.
    static void ExpectTheSameAfterRelogin() {
        const int32_t power = General().Power, heroes = OwnHeroes().GetHeroCount();
        Relogin();
        Run(1);
        EXPECT_EQ(General().Power, power);
        EXPECT_EQ(OwnHeroes().GetHeroCount(), heroes);
    }
};

TEST_F(HeroSkillsTest, AHeroSpecialisesRisesAndChangesHisMind) {
    int32_t power = General().Power;
    HeroSources::Heroes().ShowHeroSpecializedSkillChooseView(General());
    // This picks the direction whose id is 2, as the request checked below shows.
    Tap("mSprDirectionIcon2");
    Look("specialise-choose");
    Tap("mBtnConfirm");
    Press("OK");
    EXPECT_EQ(Sent("choose.hero.specialized.type").GetInt("type"), 2);
    EXPECT_GT(General().Power, power);
    // A new baseline, so that the next comparison measures the upgrade alone and not the gain from
    // choosing once more.
    power = General().Power;

    Run(3);
    Tap("m_HeroIcon");
    Look("specialise-upgrade");
    Tap("mBtnOk");
    Press("OK");
    EXPECT_EQ(Sent("levelup.hero.specialized.skill").GetUtfString("d_uuid"), "hero-16");
    EXPECT_GT(General().Power, power);
    Run(3);
    Look("specialise-risen");
    ExpectTheSameAfterRelogin();

    HeroSources::Heroes().ShowHeroSpecializedSkillUpgradeView(General());
    // The same two presses are tried without a reset item and then with one. Only the second try
    // may clear the direction, and it counts as one change in FreeSkillTime.
    Player().Take({DevReward::Goods(HeroSpecSkillHandler::ResetItemId, 1)});
    Press("Change");
    Press("OK");
    EXPECT_FALSE(Sees("given up"));
    Player().Give({DevReward::Goods(HeroSpecSkillHandler::ResetItemId, 1)});
    Press("Change");
    Press("OK");
    EXPECT_EQ(General().FreeSkillTime, 1);
    EXPECT_FALSE(General().Skill->IsActiviedSpecSkillDirection());
}

TEST_F(HeroSkillsTest, NoHeroInOfficeIsConsumed) {
    HeroSpecSkillHandler::DoChooseSpecSkillDirection(2, "hero-1", nullptr);
    // The office is entered in the server's record only, so the client still sends the request.
    // The hero must then remain in the server's own list, which is why the last check reads that
    // and not the client's.
    DevHeroes::Hero(Player(), "hero-16")["officer"] = EnumOfficer::CREATE;
    HeroSpecSkillHandler::DoUpgradeSpecSkill("hero-1", OwnHeroes().GetHeroByUUID("hero-16"), nullptr);
    Run(2);
    EXPECT_TRUE(Sent("levelup.hero.specialized.skill"));
    EXPECT_TRUE(Player()["herolist"].Find("uuid", "hero-16"));
}

TEST_F(HeroSkillsTest, AConsumedHeroIsNotOfferedAgain) {
    DevHeroes::Hero(Player(), "hero-16")["awake_skills_info"].Add({{"a_s_l", 109001}, {"exp", 0}});
    HeroSpecSkillHandler::DoChooseSpecSkillDirection(2, "hero-1", nullptr);
    Run(1);
    // Held by a reference of its own, as the upgrade below uses him up while the info page still
    // lists him.
    const Ref<HeroCardInfo> other = OwnHeroes().GetHeroByUUID("hero-16");
    HeroSources::Heroes().ShowHeroInfoView({&General(), other}, 0, EnumHeroCardMiddleStyle::Normal);
    // The page was opened at index 0 of two heroes, so the arrow leads to hero-16. It has to be
    // gone once he is consumed.
    EXPECT_TRUE(SeesNode("mBtnArrowRight"));
    HeroSources::Heroes().ShowHeroSpecializedSkillUpgradeView(General());
    WaitUntil([] { return bool(SeesNode("m_HeroIcon")); });
    HeroSpecSkillHandler::DoUpgradeSpecSkill("hero-1", other, nullptr);
    WaitUntil([] { return bool(Sees("Returned to you")); });
    PressBack();  // instead of its button
    EXPECT_FALSE(SeesNode("m_HeroIcon"));
    // The first press back already had to take the upgrade page away too; this one must land on
    // the hero's own page beneath it.
    PressBack();
    EXPECT_TRUE(SeesNode("m_btnSpecializedSkill"));
    EXPECT_FALSE(SeesNode("mBtnArrowRight")) << "his own page doesn't lead to him, either";
}

TEST_F(HeroSkillsTest, AnAwakeSkillIsLearntRaisedAndForgotten) {
    const int32_t power = General().Power;
    HeroAwakeView::Open(General(), false);
    Tap("mAddBtn");
    Look("awake-learn");
    Press("Learn");
    Press("OK");
    // Learning and raising each add 300, and both are measured from the power before learning:
    // first 300, then 600 in all.
    EXPECT_EQ(General().Power, power + 300);
    Tap("mContainer", "0/2");
    Look("awake-upgrade");
    Tap("mBtn2");
    EXPECT_EQ(General().Power, power + 600);
    ExpectTheSameAfterRelogin();

    // He marches alone, so no other hero can add to the effect. Effects are fractions: 0.04 stands
    // for 4%.
    WorldMarchViewTime_BuffParam march;
    march.HeroList = {&General()};
    // The 4% that its text promises, and not twice that.
    EXPECT_NEAR(
        HeroAwakeSkillEffectProvider::GetMarchEffectValue(HeroMarchEffect::Mass_FootArmyAtk, &march).DoubleValue, 0.04,
        1e-6);

    HeroAwakeView::Open(General(), false);
    Run(1);
    Look("awake");
    Tap("mSkill");
    Press("Forget");
    Look("awake-forget");
    Tap("ConfirmBtn");
    PressBack();
    EXPECT_FALSE(SeesNode("mBottomNode"));
    // Forgetting takes back both gains, down to the power from before learning.
    EXPECT_EQ(General().Power, power);
    // Compares the client's bag with the server's count instead of a fixed number, so it holds
    // whatever the amount, as long as the client was told of it.
    EXPECT_EQ(Bag().GetItemCount(217300), Player().Count(EnumRewardType::R_GOODS, 217300));
    ExpectTheSameAfterRelogin();

    // Level, experience and what is added, then the level and experience expected. 90 + 30 makes
    // 120, of which level 1 takes 100 and 20 stay. Exactly 100 is enough to rise. From level 4 a
    // huge amount stops at 5, and the surplus is dropped.
    for (auto [level, exp, extra, toLevel, toExp] :
         {std::tuple(1, 90, 30, 2, 20), {1, 0, 100, 2, 0}, {4, 0, 9999, 5, 0}}) {
        const auto result = HeroAwakeSkillDataProvider::CaclExp(109, {level, exp}, extra);
        EXPECT_EQ(std::pair(result.Level, result.Exp), std::pair(toLevel, toExp));
    }
}

TEST_F(HeroSkillsTest, APackHoldsEachThingThatSkillsTake) {
    std::vector<int32_t> needed{HeroSpecSkillHandler::UpgradeItemId, HeroSpecSkillHandler::ResetItemId};
    // Read from the config, so a book added there is asked for here without a change to the test.
    for (const AwakeskillConfigLine& row : AwakeskillConfig::DataList())
        needed.insert(needed.end(), {row.Skill_Book, row.Skill_Book_Piece});
    constexpr int32_t toForget = 217320;
    needed.push_back(toForget);
    // Each item is asked for by itself, so that a pack with one of them can't hide the lack of
    // another. The item's id is printed when it fails.
    for (int32_t item : needed)
        EXPECT_FALSE(Systems().IAP()->DataProvider.GetIapList(std::vector{item}).empty()) << item;
}

TEST_F(HeroSkillsTest, BoughtPagesAreCountedAtOnce) {
    HeroSources::Heroes().ShowHeroAwakeSkillListView(General());
    Run(1);
    ScrollTo("15/10");
    // The count is changed on the server and pushed while the list is open; the row must follow
    // without being opened again.
    Player().Item(217301)["count"] = 25;
    Player().PushItem(217301);
    Run(1);
    EXPECT_TRUE(Sees("25/10"));
}

// Live servers may allow it; ours doesn't.
TEST_F(HeroSkillsTest, AHeroOnTrialMayHaveAnArmband) {
    const DevValue data = DevHeroes::Hero(Player(), "hero-1").With({{"uuid", "trial"}});
    // This object is kept and checked at the end, so the answer has to reach the very hero parsed
    // here, who goes by the uuid "trial" and not by that of hero-1.
    const Ref<HeroCardInfo> hero = OwnHeroes().ParseExperienceHero(data.ToObject());
    Server->Handle("hero.armband.active", [data](DevPlayer&, const SFSObject&) -> DevValue {
        return {{"h", data.With({{"armband", {{"a_c", 1}, {"a_lv", 1}, {"a_exp", 0}}}})}};
    });
    HeroArmbandSpec::Activate("trial", nullptr);
    Run(1);
    EXPECT_TRUE(hero->IsActiveArmBand());
}

TEST_F(HeroSkillsTest, TheArmbandIsFedAlsoAfterARefusal) {
    HeroArmbandSpec::Activate("hero-1", nullptr);
    Run(1);
    HeroArmBindView::Open(General());
    Press("Quick select");
    Look("armband");
    // A copy of the stock, put back after the refusal. The client isn't told of the empty stock,
    // so its button still sends the first request.
    const DevValue stock = Player()["resource"];
    Player()["resource"]["rare_charmed_talisman"] = 0;
    Tap("m_btnUpgrade");
    EXPECT_EQ(General().ArmbandData->OverallLevel(), 1);
    Player()["resource"] = stock;
    Tap("m_btnUpgrade");
    EXPECT_EQ(General().ArmbandData->OverallLevel(), 10);  // the next stage asks for a higher level of the hero
    // The hero's data has risen already, but the label follows only with the bar's run.
    WaitUntil([] { return Sees("Lv.10"); });
    Run(4);
    Tap("mBtnRight");
    Look("armband-next-stage");
    const int32_t left = HeroSources::Heroes().HeroMaterialManager.GetMaterialCount("rare_charmed_talisman");
    EXPECT_LT(left, 60);
    ExpectTheSameAfterRelogin();
    EXPECT_EQ(HeroSources::Heroes().HeroMaterialManager.GetMaterialCount("rare_charmed_talisman"), left);
    EXPECT_NEAR(General().Skill->GetArmbandExtraEffectValue(*General().Skill->GetNormalSkill()[0]), 0.1, 1e-6);

    // Set in the server's record, hence the relogin before the page is opened. The higher hero
    // level lifts the limit that held the armband at 10.
    DevHeroes::Hero(Player(), "hero-1")["level"] = 82;
    Relogin();
    HeroArmBindView::Open(General());
    Press("Quick select");
    Tap("m_btnUpgrade");
    EXPECT_EQ(General().ArmbandData->OverallLevel(), 11);

    // Until it hears of an end, the page takes no press.
    const auto failures = std::make_shared<int32_t>(0);
    Server->Answer("hero.armband.up.level", {.times = 0});
    HeroArmbandSpec::UpLevel("hero-1", {}, [failures](bool isDone) { *failures += !isDone; });
    Server->Drop("unknown");
    WaitUntil([&] { return *failures > 0; });
}

TEST_F(HeroSkillsTest, Gallery) {
    // The openers run when Gallery calls them, so each looks up the hero at that moment and not
    // while the list is built.
    Gallery({
        {"skill-info", [] { HeroSkillInfoAlert::Open(*General().Skill->GetNormalSkill()[0]); }, "Battle Cry"},
        {"talent-info", [] { HeroTalentSkillInfoAlert::Open(*General().Skill); }, "Rallying Speech"},
        {"awake-books", [] { HeroSources::Heroes().ShowHeroAwakeSkillListView(General()); }, "Spearhead"},
        {"awake-levels", [] { HeroAwakeSkillDataProvider::ShowAwakeSkillDetail(109, 2); }, "10%"},
    });
}

}  // namespace
