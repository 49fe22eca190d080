/*
 * Plays through the screens for guards, offices and hero choice with a veteran player and checks
 * what the seated heroes change. The first two tests measure an output through Effected, act by
 * presses and taps, and measure again, so the difference is what counts. A Relogin between checks
 * shows that the same result can be rebuilt from login data. The third test skips the screens and
 * asks the provider and the comparison directly.
 */
#include "city/resources/ResourceModel.h"
#include "devserver/PlayTest.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/behaviour/HeroBehaviorProviderFactory.h"
#include "heroes/core/behaviour/HeroBehaviorRtsDataProvider.h"
#include "heroes/core/posts/HeroOfficerEffectProvider.h"
#include "heroes/posts/CommonHeroChangeView.h"

namespace {

class HeroPostsTest : public PlayTest {
protected:
    HeroPostsTest() {
        PlayerKind = "veteran";
        Downloads = true;
    }
    static HeroSystem& Own() { return HeroSources::Heroes(); }

    // What becomes of 10000, once heroes count and a second has passed.
    static int32_t Effected(AttributeType attribute) {
        Tuning().Switch.ItemSwitch.TowerDefence_HideHeroSwitch = false;
        Run(1.1);
        // With 10000 as the base, one unit of the result is a hundredth of a percent, so a gain of
        // 1400 reads as 14%.
        return HeroSources::Effected(attribute, 10000);
    }
};

TEST_F(HeroPostsTest, AGuardRaisesTheHarvestUntilHeIsCaptured) {
    // Measured before anyone stands guard; both the gain and its later loss are checked against
    // this value.
    const int32_t food = Effected(AttributeType::FoodOutPut);
    Own().ShowHeroGuardView();
    Press("Logistics");
    Tap("CardPos1");
    Press("62");
    Look("guard-change");
    Tap("m_btnConfirm");
    EXPECT_EQ(Sent("hero.station.replace").GetUtfString("sid"), "9901");
    Look("guard");
    const int32_t guarded = Effected(AttributeType::FoodOutPut);
    // Seven ranks at 200 of 10000 each make 1400, and the margin of 2 leaves room for rounding.
    EXPECT_NEAR(guarded - food, 1400, 2);  // 2% for each of his seven ranks
    Relogin();
    EXPECT_EQ(Effected(AttributeType::FoodOutPut), guarded);

    // A reference into the dev player's data: the merge changes that record itself, and the push
    // below carries the same record to the client.
    DevValue& mayor = DevHeroes::Hero(Player(), "hero-10");
    mayor.Merge(
        {{"status", EnumHeroStatus::Death}, {"stationId", "0"}, {"capture_uid", "ada"}, {"revive_normal_num", 2}});
    mayor["capture_name"] = "Ada";
    Player().Push("push.hero.capture.state", {{"hero", mayor}});
    // Exactly the first value again, so a captured guard must leave no part of his gain behind.
    EXPECT_EQ(Effected(AttributeType::FoodOutPut), food);
    // Kept over the rebirth: the later IsIdle check reads this same object, which must therefore
    // be updated in place.
    const Ref<HeroCardInfo> hero = OwnHeroes().GetHeroByUUID("hero-10");
    EXPECT_TRUE(hero->IsCaptured() && hero->CaptureData->RebornNormalCount == 2);
    Own().ShowHeroInfoView({hero}, 0, EnumHeroCardMiddleStyle::Normal);
    Run(1);
    Tap("mBtnHeroTab3");
    Look("hero-dead");
    Tap("mRebornBtnMin");
    Look("hero-rebirth");
    Press("OK");
    Run(1);
    EXPECT_TRUE(hero->IsIdle());
    EXPECT_TRUE(SeesNode("m_btnUpgrade") && !SeesNode("mNodeHeroStatusInfo"));
    EXPECT_EQ(Bag().GetItemCount(210280), 1);
}

TEST_F(HeroPostsTest, ACombinationIsSeatedAndItsOfficeRaised) {
    // Both lambdas ask the provider afresh on each call, so checks after a Relogin don't rest on
    // an office fetched before it.
    const auto builder = [] { return Own().OfficerEffectProvider.GetOfficer(EnumOfficer::CREATE); };
    const auto research = [] {
        return Own().OfficerEffectProvider.GetEffectValue(OfficeEffect::SCIENCE_RESEARCH, nullptr).DoubleValue;
    };
    const int32_t wood = Effected(AttributeType::WoodOutPut);
    Own().ShowOfficeView();
    Tap("mClickArea", "Chief Builder");
    for (const char* level : {"62", "50"}) {
        // Runs before each seat is filled: neither the empty office nor the first hero alone may
        // activate the combination.
        EXPECT_FALSE(builder()->IsActivedCombinationEffect());
        Tap("m_sprAdd");
        Press(level);
        Tap("m_btnConfirm");
    }
    Look("office");
    // 300 + 280 + 50 is 630, so the expected share is 0.063.
    EXPECT_NEAR(research(), (300 + 56 * 5 + 50) / 10000.0, 1e-6);
    Press("Heroes");
    Look("office-combinations");
    PressBack();
    // The first tap opens the upgrade view from the office's screen; the second, inside that view,
    // raises the level.
    Tap("mBtnUpgrade");
    Tap("mBtnUpgrade");
    Look("office-upgrade");
    // With the player's level equal to the office's, a further rise has to be refused with a
    // notice. The level goes back to 50 afterwards.
    Me().Level.SetValue(builder()->Level);
    Tap("mBtnUpgrade");
    EXPECT_TRUE(Sees("above your own level"));
    Me().Level.SetValue(50);
    PressBack();
    PressBack();
    Look("offices");
    Tap("btnIconButton");
    Look("office-effects");
    // The second round repeats the checks after a new login. The expected gain is 200 + 280 + 100
    // = 580 of 10000.
    for (int round = 0; round < 2; ++round) {
        EXPECT_NEAR(Effected(AttributeType::WoodOutPut) - wood, 200 + 56 * 5 + 2 * 50, 2);
        EXPECT_EQ(Resources().Glory.Value(), 19900);
        EXPECT_TRUE(builder()->IsActivedCombinationEffect());
        Relogin();
    }

    Run(1);  // login data that lacked something are read once more
    const DevValue again{{"herolist", Player()["herolist"]}};
    // The hero list is parsed a second time, by the offices ahead of the heroes, and the
    // combination must still be active afterwards.
    Own().OfficerEffectProvider.ParsePushInit(again.ToObject());
    OwnHeroes().ParsePushInit(again.ToObject());
    Run(1);
    EXPECT_TRUE(builder()->IsActivedCombinationEffect());
}

TEST_F(HeroPostsTest, BattleValuesAreComparedBeforeSkills) {
    Run(1);
    const auto provider =
        HeroBehaviorProviderFactory::CreateRtsDataProvider(EnumBehaviorType::BehaviorType_Rebellion_Crusade);
    const HeroCards heroes = provider->GetUsableHeroList();
    EXPECT_EQ(heroes.at(0)->UUID, "hero-1");
    EXPECT_EQ(heroes.at(1)->UUID, "hero-5");  // of those with five stars, the highest rank
    const auto rows = CommonHeroChangeView::Compare({}, provider->GetActivedEffectList(heroes[0]));
    // An assertion that ends the test, because the checks below index up to rows[6] and would read
    // past the end of a shorter list.
    ASSERT_GT(rows.size(), 6u);
    EXPECT_EQ(rows[0].InfoType, CommonChangeEffectInfoModel::EnumInfoType::UnitType);
    EXPECT_EQ(rows[5].InfoType, CommonChangeEffectInfoModel::EnumInfoType::None);
    EXPECT_EQ(rows[6].CompareResult, CommonChangeEffectInfoModel::EnumCompareResult::Greater);
}

}  // namespace
