/*
 * Plays the lord's profession through its pages and requests: choosing, learning, special skills,
 * gems and qualifications. Most tests note bonuses or goods, act, and compare the difference.
 * Several then log in again and expect the same numbers, which shows that what the client worked
 * out from a reply agrees with what the server has kept. Choose and Learn go straight to the
 * handlers and wait for the reply, for tests in which those steps are only the preparation.
 */
#include "devserver/PlayTest.h"
#include "effects/BuffComputationSystem.h"
#include "heroes/views/screens/HeroViewContainerView.h"
#include "player/PlayerSystem.h"
#include "player/profession/AgentQualificationController.h"
#include "player/profession/PlayerAgentEffectProvider.h"
#include "player/profession/PlayerAgentHandlers.h"
#include "player/profession/gems/AgentAllGemView.h"
#include "player/profession/gems/AgentGemChangeView.h"
#include "player/profession/gems/AgentGemControl.h"
#include "player/profession/views/PlayerAgentSkillViews.h"

namespace {

using Profession = EnumPlayerAgentType;

class ProfessionTest : public PlayTest {
protected:
    static constexpr int32_t ambush = 25001, flight = 25002, ironNight = 25102, books = 211221,
                             professionOrder = 211223, aptitudeTest = 211225;

    // The sum may hold more than the profession's share, so a test that wants the share takes a
    // value first and checks the difference.
    static double Bonus(GameEffect effect) {
        return Systems().BuffComputation()->SumAllGameEffect(effect).GetSumValue_Double();
    }
    static int32_t LevelOf(int32_t skill) { return PlayerAgents().GetSkill(skill)->Level.Value(); }

    static void OpenProfession(int32_t tab = 0) { HeroViewContainerView::Open()->SelectTabByIndex(tab); }
    // Without fingers.
    static void Choose(Profession profession) {
        PlayerAgents().AgentChooseHandler.DoChooseAgent(profession, nullptr);
        WaitUntil([=] { return PlayerAgents().CurAgentType == profession; });
    }
    static void Learn(std::initializer_list<int32_t> skills) {
        for (int32_t skill : skills) {
            // Read anew for each entry, as a skill may be listed twice: the second `ambush` has to
            // wait for a level above 1. Waiting also lets each reply tell the next price before
            // the next lesson is paid.
            const int32_t level = LevelOf(skill);
            PlayerAgents().AgentHandler.DoUpgradeAgenNormalSkill(skill, nullptr);
            WaitUntil([=] { return LevelOf(skill) > level; });
        }
    }
};

TEST_F(ProfessionTest, ThreeLearnedSkillsMakeASpecialOne) {
    // Taken before the choice, so that everything the profession adds shows in the differences
    // below.
    const double before = Bonus(GameEffect{1011}), special = Bonus(GameEffect{1015});
    const int32_t booksBefore = Owned(books), changes = Owned(professionOrder);
    OpenProfession();
    Look("profession-choice");
    Press("Choose");
    EXPECT_TRUE(Sees("Night Killer: is this your profession?"));
    Press("OK");
    Run(5);
    Look("profession");
    // The first choice costs no order.
    EXPECT_EQ(Owned(professionOrder), changes);

    for (const char* skill : {"Silent Step", "Night Flight", "Body Armour", "Low Approach", "Ambush Drill"}) {
        Tap("Cell", skill);
        if (std::string_view(skill) == "Ambush Drill") Look("profession-learn");
        Press("Learn");
        Tap("btn_Close");
    }
    EXPECT_EQ(Bonus(GameEffect{1011}), before + 2);
    // Five first lessons take ten books together.
    EXPECT_EQ(Owned(books), booksBefore - 10);

    Run(5);
    Tap("Formula/mNodeSelectSkill1");
    // These three were each learned once, so the skill they make has level (1 + 1 + 1) / 3 = 1.
    for (const char* skill : {"Low Approach", "Night Flight", "Silent Step"}) Tap("Cell", skill);
    Look("profession-three");
    Press("OK");
    EXPECT_TRUE(Sees("Iron Night"));
    Look("profession-special");
    Press("OK");
    EXPECT_EQ(Sent("choose.special.profession").GetUtfString("s_id"), std::to_string(ironNight));
    // The 2 stays when First Watch replaces Iron Night below, so the 3 is what Iron Night gives
    // beyond it.
    EXPECT_EQ(Bonus(GameEffect{1015}), special + 2 + 3);
    Run(5);
    Look("profession-formula");

    Tap("mSprSpecialSkillClickArea");
    Look("profession-specials");
    Press("Activate", "First Watch");
    EXPECT_EQ(Bonus(GameEffect{1015}), special + 2);
    Press("Activate", "Iron Night");
    EXPECT_EQ(Bonus(GameEffect{1015}), special + 2 + 3);

    // From here on the numbers come from the server's data alone, including which special skill
    // was in use.
    Relogin();
    EXPECT_EQ(Bonus(GameEffect{1011}), before + 2);
    EXPECT_EQ(Bonus(GameEffect{1015}), special + 2 + 3);
    EXPECT_EQ(Owned(books), booksBefore - 10);
}

TEST_F(ProfessionTest, AChangeGivesBooksBackAlsoWhenItsWindowHasClosed) {
    const int32_t booksBefore = Owned(books);
    Choose(Profession::A_Night_Killer);
    // `ambush` reaches level 2, so the change has to give back the price of a later level as well
    // as that of a first one.
    Learn({ambush, ambush, flight});
    EXPECT_EQ(Owned(books), booksBefore - 8);

    OpenProfession();
    Press("Change");
    Press("Choose");
    Look("profession-change");
    // The reply is held back until the windows are closed, so it has to be applied without the
    // page that asked for it.
    Server->Answer("choose.profession", {.delay = 3});
    Press("Replace");
    // One was sent by Choose at the start, the other by "Replace".
    EXPECT_EQ(AllSent("choose.profession").size(), 2u);
    CloseWindows();
    WaitUntil([] { return PlayerAgents().CurAgentType == Profession::B_Intelligence_Expert; });
    // Everything the change touches in one value, so that it can be compared as a whole before and
    // after the new login.
    const auto state = [] {
        return std::tuple(Owned(books), Owned(professionOrder), LevelOf(ambush), Bonus(GameEffect{1011}),
                          Bonus(GameEffect{65}));
    };
    // All eight books are back.
    EXPECT_EQ(Owned(books), booksBefore);
    EXPECT_EQ(Owned(professionOrder), 0);
    EXPECT_EQ(LevelOf(ambush), 0);
    const auto told = state();
    Relogin();
    EXPECT_EQ(state(), told);
}

TEST_F(ProfessionTest, ARefusedOrDoubledReplyTakesNoBooks) {
    Choose(Profession::A_Night_Killer);
    const int32_t booksBefore = Owned(books);
    OpenProfession();
    Tap("Cell", "Ambush Drill");
    Server->Answer("upgrade.profession", {.errorCode = "server_profession_refused"});
    Press("Learn");
    EXPECT_EQ(Owned(books), booksBefore);
    // The same reply comes twice. Applied twice, it would also take the price of the second level,
    // as OnUpgraded pays whatever the skill asks for at that moment.
    Server->Answer("upgrade.profession", {.times = 2});
    Press("Learn");
    // Gives the second reply time to arrive before anything is checked.
    Run(1);
    EXPECT_EQ(LevelOf(ambush), 1);
    EXPECT_EQ(Owned(books), booksBefore - 2);
}

TEST_F(ProfessionTest, ASkillThatStrengthensItselfCountsOnce) {
    Choose(Profession::A_Night_Killer);
    DevValue& skills = Player()["profession"]["pa"];
    // Written straight into the player's data on the server, so it takes a new login to reach the
    // skills. "buff_id" decides what a skill affects, which lets the test give any skill any
    // effect.
    const auto add = [&](const char* id, int32_t effect) {
        skills.Add({{"s_id", id}, {"sl", 5}, {"ea", DevValue::List({{{"buff_id", effect}, {"buff_val", 10.f}}})}});
    };
    add("25001", 2188);  // which strengthens all skills of this profession
    add("25002", 1013);
    Relogin();
    // Strengthened by itself, it would be 11.
    EXPECT_EQ(Bonus(GameEffect{2188}), 10);
    // The other skill's 10 grows by 10 percent to 11.
    EXPECT_EQ(PlayerAgents().GetCurrentAgentInfo()->GetActivedEffectValue(GameEffect{1013}), 11);
}

TEST_F(ProfessionTest, FormulasCountInAnyOrder) {
    using Ids = PlayerAgentHandler::SkillIds;
    // The first has all three ids in another order, the second has a 4 where the 3 is needed, and
    // the third is one short.
    const struct {
        Ids chosen, formula;
        bool fits;
    } cases[] = {{{3, 1, 2}, {1, 2, 3}, true}, {{1, 2, 4}, {1, 2, 3}, false}, {{1, 2}, {1, 2, 3}, false}};
    for (const auto& each : cases) EXPECT_EQ(PlayerAgentHandler::IsValidFormula(each.chosen, each.formula), each.fits);
}

TEST_F(ProfessionTest, Gallery) {
    const auto openSkills = [] {
        // Copies at their highest levels, so the page has full values to show without a skill
        // being learned.
        PlayerAgentSkillDesView::Open(PlayerAgentSkillModel::ConvertAgentNormalSkillModelList(
            PlayerAgents().AllAgentList().back()->GetStrongestNormalSkillList()));
    };
    Gallery({{"profession-skills", openSkills, "Spare Parts"}});
}

// ---- gems ----

TEST_F(ProfessionTest, FourGemsGiveLinkEffectsAndThreeBecomeOne) {
    Choose(Profession::A_Night_Killer);
    const double speed = Bonus(GameEffect{60}), attack = Bonus(GameEffect{1011});
    OpenProfession(2);
    Run(2);
    Look("gems-empty");
    // Fills all four slots of one piece, one after another.
    for (int slot = 1; slot <= 4; ++slot) {
        Tap("GemSlot" + std::to_string(slot));
        Tap("CCNode/imgCardIcon");
        if (slot == 1) Look("gem-change");
        Press("Confirm");
    }
    Run(5);
    Look("gems");
    // Noted before any gem was set, so the 1 comes from the filled slots.
    EXPECT_EQ(Bonus(GameEffect{60}), speed + 1);

    Press("All gems");
    Look("gems-all");
    Tap("CCNode/imgCardIcon");
    Look("gem");
    Press("Upgrade");
    Press("OK");
    // The gem that is raised isn't among the materials: it and two others make the three.
    EXPECT_EQ(Sent("level.up.gem").EnsureGetUtfStringArray("materials").size(), 2u);
    // Two of his eight gems were used up.
    EXPECT_EQ(PlayerAgents().AgentGemControl.GetAllAgentGemInfos().size(), 6u);
    EXPECT_TRUE(Sees("Lv.2"));
    const double merged = Bonus(GameEffect{1011});
    EXPECT_GT(merged, attack);
    Relogin();
    // Raising a gem has to leave the effect of the filled slots in place.
    EXPECT_EQ(Bonus(GameEffect{60}), speed + 1);
    EXPECT_EQ(Bonus(GameEffect{1011}), merged);
}

TEST_F(ProfessionTest, BoughtGemsAreThereAtOnce) {
    Choose(Profession::A_Night_Killer);
    OpenProfession(2);
    Press("All gems");
    Press("Get gems");
    Run(5);
    Look("gem-packs");
    Press("$4.99", "Ember Gem");
    Press("Use vouchers");
    Run(3);
    Look("gem-bought");
    // The eight he starts with and three from the pack.
    EXPECT_EQ(PlayerAgents().AgentGemControl.GetAllAgentGemInfos().size(), 8u + 3u);
    PressBack();
    EXPECT_TRUE(Sees("$4.99") && Sees("Ember Gem"));  // the pack stays on sale
}

// ---- qualifications ----

TEST_F(ProfessionTest, QualificationsAreRolledLockedAndTakenOver) {
    Choose(Profession::A_Night_Killer);
    OpenProfession(1);
    Run(2);
    Look("qualifications");
    // The buttons are named after the state they show: this one locks the line, and LockBtn frees
    // it again.
    Tap("UnLockBtn");
    Press("OK");
    EXPECT_EQ(AllSent("lock.qualification").size(), 1u);
    Tap("LockBtn");
    Press("OK");
    EXPECT_EQ(Systems().Player()->AgentQualificationCtrl.CurLockQualificationCount, 0);
    Press("Try again");
    Look("qualification-pool");
    Press("Reset");
    // The question depends on what was rolled before, so it may not come.
    if (Sees("One of your best effects")) Press("OK");
    Run(5);
    EXPECT_EQ(Owned(aptitudeTest), 4);
    Look("qualifications-rolled");
    // Keyed by id, so that the order of the list doesn't matter when two states are compared.
    const auto lines = [] {
        std::map<int32_t, std::pair<GameEffect, float>> all;
        for (const auto& line : Systems().Player()->AgentQualificationCtrl.GetCurAgentQualificationList())
            all[line->QualificationId] = {line->CurEffectType, line->CurEffectValue};
        return all;
    };
    // Not const, because operator[] is used on it below.
    auto before = lines();
    Tap("UnLockBtn");
    Press("OK");
    Press("Take over");
    Press("OK");
    const int32_t locked = Sent("lock.qualification").GetInt("id");
    EXPECT_EQ(lines()[locked], before[locked]) << "it was locked before the others were taken over";
    // At least one other line has to differ, or taking over did nothing.
    EXPECT_NE(lines(), before);

    // Rounded to tenths, as sums of floats may differ in their last digits after a new login: 1.26
    // and 1.2600001 both become 13.
    const auto sums = [] {
        std::map<GameEffect, float> effects;
        for (const auto& [effect, value] : Systems().Player()->AgentQualificationCtrl.QualificationEffects)
            effects[effect] = std::round(value * 10);
        return effects;
    };
    const auto told = sums();
    // Two empty maps would also be equal, and the comparisons below would prove nothing.
    EXPECT_FALSE(told.empty());
    Relogin();
    EXPECT_EQ(sums(), told);

    // Two changes follow, to another profession and back, so he needs one more order than he
    // starts with.
    Player().Give({DevReward::Goods(professionOrder, 1)});
    OpenProfession(1);
    Choose(Profession::B_Intelligence_Expert);
    // What he rolled for the first profession mustn't count for the second.
    EXPECT_TRUE(sums().empty());
    Choose(Profession::A_Night_Killer);
    EXPECT_EQ(sums(), told) << "also before he looks at them";
    Press("Skills");
    Press("Qualifications");
    // Opening the page again mustn't add the same effects a second time.
    EXPECT_EQ(sums(), told);
}

}  // namespace
