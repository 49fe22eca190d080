/*
 * Plays against a development server and checks what the client then knows about heroes: power and
 * skills, the totals of a march, rewards, live lists and prisoners. Player() changes the server's
 * record, Own() and OwnHeroes() read the client's, and Run or WaitUntil lets the messages between
 * them arrive. An expectation on the client therefore comes after one of these waits wherever the
 * change began on the server.
 */
#include "city/resources/ResourceModel.h"
#include "city/rewards/RewardItemFactory.h"
#include "devserver/PlayTest.h"
#include "engine/Engine.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "heroes/core/HeroDataHandler.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/behaviour/HeroBehaviorDataProviders.h"
#include "heroes/core/behaviour/HeroMarchEffectProvider.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/core/rules/HeroRankSpec.h"
#include "heroes/core/rules/HeroSpec.h"
#include "heroes/core/skills/HeroSkill.h"
#include "heroes/core/stock/HeroMaterialMgr.h"
#include "heroes/core/stock/HeroPieceMgr.h"

namespace {

class HeroesTest : public PlayTest {
protected:
    static HeroSystem& Own() { return *Systems().Hero(); }
    // Parses a hero from given numbers with the source Others. Nothing here puts him into the
    // player's list, so a test can have any star, level and rank without changing the account.
    static Ref<HeroCardInfo> Stranger(int32_t kind, int32_t star, int32_t level, int32_t rank) {
        const DevValue data{{"specId", std::to_string(kind)}, {"star", star}, {"level", level}, {"rank", rank}};
        return HeroCardInfo::Parse(data.ToObject(), EnumHeroDataSource::Others);
    }
};

TEST_F(HeroesTest, StarsAndRanksMakeSkillsAndPower) {
    // The expected stages fit 5 * (rank - 1) + 1 plus the progress within the rank: rank 3 starts
    // at 11, and 75 experience adds 2. Rank 11 with 550 gives 56, the same stage as rank 12 with
    // nothing.
    for (auto [level, exp, stage] : {std::tuple(1, 0, 1), {3, 75, 13}, {1, 60, 6}, {11, 550, 56}, {12, 0, 56}})
        EXPECT_EQ(HeroRankSpec::RankLevel2RankStage(level, exp), stage) << level << " " << exp;

    const Ref<HeroCardInfo> hero = Stranger(2001, 2, 10, 2);
    // Worked out, this is 3.6 * 150 * 1.2 = 648, and 126 on top.
    EXPECT_EQ(hero->Power, 774);  // (50 + 10) * (2 + 1) / 50 * (50 + 100) * (2 / 10 + 1) + 6 * 21
    EXPECT_EQ(hero->Skill->GetNormalSkill(SkillClassType::Food)->Desc(), "Farms produce 4% more food.");
    EXPECT_FALSE(hero->Skill->HasActiviedSkill(SkillAddType::Type_Wood));
    // Exactly the missing experience is enough for one level, and one point less gives none.
    EXPECT_EQ(hero->GetMaxUpgradeLevelWithAddExp(hero->NextLvExp, true).Levels, 1);
    EXPECT_EQ(hero->GetMaxUpgradeLevelWithAddExp(hero->NextLvExp - 1, true).Levels, 0);

    const Ref<HeroCardInfo> preview = HeroCardInfo::CreatePreviewHero(*hero);
    // The preview has five stars though its model had two. A request for nine leaves the hero with
    // the power of that preview, so stars beyond five add nothing.
    hero->SetStar(9);
    EXPECT_EQ(preview->Star(), 5);
    EXPECT_EQ(preview->Power, hero->Power);
    EXPECT_TRUE(preview->Skill->HasActiviedSkill(SkillAddType::Type_Wood) && preview->Skill->GetFirstRTSSkill());
    EXPECT_TRUE(Stranger(2999, 3, 1, 1)->Config.IsUnknow);
}

TEST_F(HeroesTest, OfEqualSkillsTheBestCountsInAMarch) {
    WorldMarchViewTime_BuffParam march;
    // Two heroes of one kind at ranks 1 and 3 have the same skill at different strength. It must
    // give one line and not two or a sum, so the two lines expected are the march size, which is
    // put first, and this skill.
    march.HeroList = {Stranger(2086, 1, 1, 1), Stranger(2086, 1, 1, 3)};
    const SkillValues lines = TotalSkillValueDisplayProvider::GetDisplaySkillValueList(
        {.TitleType = EnumTileType::City}, march.HeroList, true, true);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].FormatValue, "220");
    EXPECT_EQ(lines[1].FormatValue, "6%");

    const auto attack = [&] {
        return Systems()
            .BuffComputation()
            ->HeroMarchProvider->GetEffectValue(HeroMarchEffect::Mass_FootArmyAtk, &march)
            .DoubleValue;
    };
    // The same march gives 0 until the switch is turned, so the provider must look at the switch
    // on each call. The effect is a fraction, 0.06, where the shown line says 6%.
    EXPECT_EQ(attack(), 0);
    Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch = false;
    EXPECT_NEAR(attack(), 0.06, 1e-5);
}

TEST_F(HeroesTest, ASkillThatGrowsWithTheArmyEndsAt200PercentAlsoWhereItIsShown) {
    using HeroSkillCalculateSpec::ImproveBySkill;
    // At 6,000,000 the skill's 0.125 is tripled to 0.375, and at 90,000,000 it stops at 2. The
    // same skill given in percent, 12.5, must end at 37.5 and 200, so the limit has to scale with
    // hundredPercent.
    for (const auto& [power, effect] : {std::pair(6'000'000, 0.375f), {90'000'000, 2.f}}) {
        Me().PowerModel.ArmyPower.SetValue(power);
        EXPECT_FLOAT_EQ(ImproveBySkill(SkillAddType::Type_KeepTrain, 0.125f), effect);
        EXPECT_FLOAT_EQ(ImproveBySkill(SkillAddType::Type_KeepTrain, 12.5f, /*hundredPercent=*/100), effect * 100);
    }
}

TEST_F(HeroesTest, RewardsPurchasesAndMarksOutliveARelogin) {
    Relogin();
    Run(1);
    const int32_t heroes = OwnHeroes().GetHeroCount(), space = Own().HeroDataHandler.BagData.HeroSpace();
    // The hero 2088 with three stars at level 7, cards of experience, and pieces.
    const DevValue gift{{"r", Player().Give({DevReward::ById(208803007, 1), DevReward::ById(900101001, 3),
                                             DevReward::ById(3002124, 60)})}};
    EXPECT_EQ(RewardItemFactory::Parse2RewardList(gift.ToObject().GetSFSArray("r"), true).size(), 3u);
    const SFSObject withoutTotal = SFSObject::FromJson(R"({"value": {"partId": "3002124", "rewardAdd": 3}})");
    // This reward names a gain but no total. CanCompose below checks that the pieces given before
    // are still there.
    RewardItemFactory::CreateRewardHeroPiece(withoutTotal, /*isMyGotReward=*/true);  // leaves him the 60
    Own().HeroMaterialManager.DoComposeMaterial("soul_stone", 10, "rare_soul_stone", 2, nullptr);
    Own().HeroDataHandler.BuyHeroSpace(nullptr);
    Run(1);
    // The first round checks what the replies left in the client, and the later two what a new
    // login brings back. A value kept only in the client would fail from the second round on.
    for (int round = 0; round < 3; ++round) {
        EXPECT_EQ(OwnHeroes().GetHeroCount(), heroes + 1);
        EXPECT_EQ(OwnHeroes().TryGetHeroBySpecId(2088)->Level(), 7);
        EXPECT_EQ(Own().HeroMaterialManager.GetMaterialCount("9001"), 13);
        EXPECT_EQ(Resources().EnsureGetMaterial("soul_stone").Value(), 20);
        EXPECT_EQ(Own().HeroMaterialManager.GetMaterialCount("rare_soul_stone"), 2);
        EXPECT_TRUE(Own().HeroPieceManager.CanCompose(2124));
        EXPECT_EQ(Own().HeroDataHandler.BagData.HeroSpace(), space + 5);
        Relogin();  // before the marks are read again
        Run(1);
    }
    Run(8);
    const std::string uuid = OwnHeroes().TryGetHeroBySpecId(2088)->UUID;
    EXPECT_TRUE(OwnHeroes().IsNewHero(uuid));
    // Pausing must write the marks of new heroes to the store, under a key that begins with the
    // account's id.
    Engine::Pause(true);  // a phone may end the game now
    const std::string stored = UserDefaultSecured::GetStringForKey(Me().Uid + "_new_hero_pool");
    EXPECT_NE(stored.find(uuid), std::string::npos);
    Engine::Pause(false);
}

TEST_F(HeroesTest, WhomALostReplyWouldHaveBroughtIsThereOnceTheLineIsBack) {
    Run(1);
    const int32_t heroes = OwnHeroes().GetHeroCount(), cards = Own().HeroMaterialManager.GetMaterialCount("9001");
    // Unlike in the test above, the result of Give is dropped, so the client hears of neither the
    // hero nor the cards. It can learn of them only from the data that comes once it has connected
    // again.
    Player().Give({DevReward::ById(208803007, 1), DevReward::ById(900101001, 3)});
    Player()["officer_info"].Get("type", EnumOfficer::CREATE)["level"] = 7;
    Server->Drop("unknown");
    WaitUntil([&] { return OwnHeroes().GetHeroCount() == heroes + 1; });
    EXPECT_EQ(Own().OfficerEffectProvider.GetOfficer(EnumOfficer::CREATE)->Level, 7);
    EXPECT_EQ(Own().HeroMaterialManager.GetMaterialCount("9001"), cards + 3);
}

TEST_F(HeroesTest, WhomALostReplyWouldHaveRemovedIsGoneOnceTheLineIsBack) {
    Run(1);
    // The reference keeps the card alive after the list has let it go, so its uuid can still be
    // asked for in the wait.
    const Ref<HeroCardInfo> consumed = OwnHeroes().GetAllHero().back();
    Player()["herolist"].RemoveWhere("uuid", consumed->UUID);
    Server->Drop("unknown");
    WaitUntil([&] { return !OwnHeroes().GetHeroByUUID(consumed->UUID); });
    EXPECT_GT(OwnHeroes().GetHeroCount(), 0);
}

TEST_F(HeroesTest, AHeroAndHisPiecesHaveTheColourOfHisQuality) {
    const Ref<HeroCardInfo> best = OwnHeroes().GetHeroListByGroup(HeroGroup::All)[0];
    ASSERT_TRUE(best->Config.IsHeroS());
    EXPECT_EQ(best->Color(), static_cast<int32_t>(EnumItemColor::GOLDEN));
    EXPECT_EQ(Make<HeroPieceCardInfo>("", HeroSpec::GetHeroPieceIdBySpecId(best->Id))->Color(), best->Color());
}

TEST_F(HeroesTest, AnOpenListIsSortedOnceForAReply) {
    Run(1);
    const HeroListMgr::LiveList open = OwnHeroes().GetHeroListByGroup(HeroGroup::All);
    const int32_t count = open.Count();
    // Two heroes are removed below, and the last one left must not be the first already. With
    // four, two remain and open[count - 3] is open[1]; with three it would be open[0] and the move
    // to the front would prove nothing.
    ASSERT_GT(count, 3);
    EXPECT_TRUE(open[0]->Config.IsHeroS());
    int32_t refills = 0;
    const Disposable watching = open.ObserveCountChanged().Subscribe([&] { ++refills; });
    // The unknown uuid must be passed over, and the two removals must reach a watcher as one
    // change.
    OwnHeroes().RemoveMultipleHeros({open[0]->UUID, open[1]->UUID, "nobody"});
    EXPECT_EQ(open.Count(), count - 2);
    EXPECT_EQ(refills, 1);

    const std::string last = open[count - 3]->UUID;
    // The push reaches HeroUpdatePushHandler::OnCapture, which parses the hero again and announces
    // the list. His new status alone has to bring him from the last place to the first.
    Player().Push("push.hero.capture.state", {{"hero", Player()["herolist"].Get("uuid", last).With({{"status", 3}})}});
    Run(1);
    EXPECT_EQ(OwnHeroes().GetHeroListByGroup(HeroGroup::All)[0]->UUID, last);
}

TEST_F(HeroesTest, APrisonerOfAnUnknownKindGoesWhenHeIsFreed) {
    // The order matters: the first push brings the prisoner in and the second, with Back, takes
    // the same uuid out. The kind is in no table, and neither step may depend on it.
    for (const auto status : {EnumHeroStatus::Captured_Not_Death, EnumHeroStatus::Back}) {
        const DevValue prisoner = {{"uuid", "x"}, {"specId", "987654"}, {"status", status}};
        Player().Push("push.hero.capture.state", {{"hero_capture", prisoner}});
        Run(1);
        EXPECT_EQ(bool(Own().CaptrueHeroManager.Prisoner("x")), status != EnumHeroStatus::Back);
    }
}

}  // namespace
