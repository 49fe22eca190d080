/*
 * Plays through the player's pages as a user would, by taps and typed text, then checks the
 * screen, the commands sent and the models. Player() stands for the server's side of the account
 * and Me() for the client's: a test changes the one and waits until the other, or a label,
 * follows. The steps of a test build on each other, so moving one can break those after it.
 * Relogin starts again from what the server has kept, which shows whether a change was really
 * saved.
 */
#include "city/items/ItemSystem.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/resources/ResourceModel.h"
#include "devserver/PlayTest.h"
#include "devserver/features/player/LordEffects.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "effects/BuffComputationSystem.h"
#include "engine/draw/Texture.h"
#include "engine/io/Files.h"
#include "engine/text/Format.h"
#include "engine/ui/controls/Selectable.h"
#include "heroes/core/HeroCardInfo.h"
#include "player/PlayerSystem.h"
#include "player/bigbook/BigBookViews.h"
#include "player/config/DataConfigModel.h"
#include "player/heads/PlayerHeroIconCtrl.h"
#include "player/models/PlayerModel.h"
#include "player/profile/LordInfoView.h"
#include "player/profile/PlayerInfoBtnView.h"
#include "ui/controls/PrefabContent.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/effects/ImageExtension.h"

namespace {

class ProfileTest : public PlayTest {
protected:
    // Returned by reference, so that a test can flip a switch in place. The tests do so before
    // they open the page concerned.
    static SwitchModel& Switches() { return Tuning().Switch; }
    static void OpenPage() {
        Tap("m_playerBG");
        Run(1);
    }
    // Stops with the name typed and not confirmed, because the callers go on with different
    // buttons: the normal one, or the one that takes gold.
    static void Rename(const std::string& name) {
        OpenPage();
        Tap("m_nameSpr");
        Type(name);
    }
    // Returns only when the window is up, so a caller may type or press Back at once.
    void AskQuestion() {
        Player().Raise("captcha");
        WaitUntil([] { return Sees("Are You There?"); });
    }
    // Needs the question's window to be open already. The text may be wrong or right; what follows
    // is for the caller to check.
    static void Answer(const std::string& answer) {
        Type(answer);
        Tap("mBtn");
    }
};

TEST_F(ProfileTest, TheTopBarFollowsHisGoldPowerAndStamina) {
    // Finds the slider anew at each call, so the same check serves before and after the skip. The
    // value is a fraction: 0.7 is 70 percent of the bar.
    const auto stamina = [] { return NodeNamed("m_stamineBar")->Get<Slider>()->Value(); };
    EXPECT_EQ(TextOf("Head/CCNode/m_level"), Player()["user"]["level"].Text());
    EXPECT_EQ(TextOf("GoldText"), "5,000");
    EXPECT_NEAR(stamina(), 0.7, 0.001);
    Player().Push("player.info", {{"gold", 4200}});
    Frames(3);
    EXPECT_EQ(TextOf("GoldText"), "4,200");

    Run(2);  // the login's last requests would hold up the look at the flight
    const Ref<Text> power = NodeNamed("mPowerNumberText")->Get<Text>();  // which begins to count soon
    const std::string before = power->GetText();
    SetPower(Player(), "armyPower", Me().PowerModel.ArmyPower.Value() + 750);
    // At this moment the gain of 750 is on show while the total still has its old text. Only after
    // the longer run below may the total have changed, so the two waits can't be merged.
    Run(0.6);
    Picture("power-gain");
    EXPECT_EQ(power->GetText(), before);
    EXPECT_TRUE(Sees("750"));
    Run(3);
    EXPECT_EQ(TextOf("mPowerNumberText"), NumberText(TotalPower(Player()), "N0"));

    Skip(600);
    Run(0.5);
    EXPECT_GT(stamina(), 0.75);  // the long frames of a skip lose parts of points
}

TEST_F(ProfileTest, HisPageAndThatOfAnother) {
    OpenPage();
    Look("page-own");
    EXPECT_TRUE(Sent("get.powerfull.heroes"));
    EXPECT_TRUE(Sees("EXP 5,200/14,000"));
    SetPower(Player(), "armyPower", Me().PowerModel.ArmyPower.Value() + 750);
    WaitUntil([&] { return TextOf("m_panelPower/Value") == NumberText(TotalPower(Player()), "N0"); });
    // The old figure must be gone from the whole page, not just from the panel. RoleInfoView
    // rebuilds its rows when TotalPower changes.
    EXPECT_FALSE(Sees("150,379")) << "the list below follows, too";
    ScrollTo("5%");  // the server's figure
    Tap("m_touchNode");
    EXPECT_TRUE(Sees("You regain 1 stamina every"));
    CloseWindows();

    PlayerInfoBtnView::Open("Carla", "200004");
    Look("player-buttons");
    Press("View profile");
    Look("page-other");
    EXPECT_EQ(TextOf("m_panelLv/Value"), "50");
    EXPECT_TRUE(Sees("11,840,000"));
    // This is the node that Rename taps, so it mustn't be there on the page of another. The same
    // goes for stamina.
    EXPECT_FALSE(SeesNode("m_nameSpr"));
    EXPECT_FALSE(Sees("Stamina"));
}

TEST_F(ProfileTest, DetailsAreThoseOfThePlayerWhosePageItIs) {
    Switches().ClientSwitches.TowerDefence_UseNewPlayerInfoPanel = true;
    Systems().Player()->ShowPlayerInfoView("", "200004");
    Run(1);
    Tap("mBtnDetail");
    // Two requests in all: one for the page and one for the details behind the button. Without the
    // second, the check below could look at a view that isn't filled yet.
    WaitUntil([this] { return AllSent("get.user.info").size() == 2; });
    Run(1);
    EXPECT_FALSE(SeesNode("mAddStamine")) << "which only his own page has";
}

TEST_F(ProfileTest, ANameIsFreeOnceThenCostsTheCardThenGold) {
    const int64_t gold = Me().Gold.Value();
    Rename("Carla");
    Tap("ConfirmNormalBtn");
    // Carla is the name of another player (see the test of the pages above), so nothing may be
    // sent for it.
    EXPECT_FALSE(Sent("user.modify.nickName"));
    Type("Zora");
    Look("rename");
    Tap("ConfirmNormalBtn");
    EXPECT_EQ(TextOf("TitleNode/m_nameTxt"), "Zora");

    Relogin();
    Rename("<b>Yuri</b>");
    Tap("ConfirmNormalBtn");
    // The free change must still count as used after a new login. This time the card pays: its
    // count drops to 0 and the gold stays as it was.
    EXPECT_FALSE(Sent("user.modify.nickName").ContainsKey("isFree"));
    EXPECT_EQ(Bag().GetItemCount(200021), 0);
    EXPECT_EQ(Me().Gold.Value(), gold);
    CloseWindows();

    Rename("Xeno");
    // With the card gone, the other button takes 200 gold, and asks first. That is why OK has to
    // be pressed here and not in the two changes before.
    Tap("ConfirmIconBtn");
    Press("OK");
    EXPECT_EQ(Me().Gold.Value(), gold - 200);
    EXPECT_EQ(Me().Name.Value(), "Xeno");
}

struct HeadTest : ProfileTest {
    // GoogleTest runs the constructor before SetUp and the test's body, so the setting is in place
    // before either of them.
    HeadTest() { Downloads = true; }
};

TEST_F(HeadTest, APictureBecomesHisHead) {
    OpenPage();
    Tap("PlayerHead");
    Press("Upload picture");
    Press("Take a photo");
    Press("OK");
    EXPECT_TRUE(Sees("on phones and tablets only"));
    Press("Choose from album");
    Press("OK");
    EXPECT_TRUE(Sees("Your album is empty"));
    Look("head-no-album");
    CloseWindows();

    // The file may only be put there now, since the steps above need an empty album.
    Files::Write(Files::DataFolder() + "/Album/me.png",
                 *Files::Read(DevServer::DataFolder() + "/../hotimages/troops_view_bg.png"));
    OpenPage();
    Tap("PlayerHead");
    Press("Upload picture");
    Look("head-sources");
    // Prepares one failure for the upload. The first choice from the album meets it, and the same
    // choice made again gets through.
    Server->Answer("json.php", {.errorCode = "500"});
    Press("Choose from album");
    EXPECT_TRUE(Sees("couldn't be sent"));
    Press("Choose from album");
    // The last digit is left out, so any moment from 00:59:50 to 00:59:59 will do.
    WaitUntil([] { return Sees("00:59:5"); });
    EXPECT_TRUE(Sees("Being reviewed"));
    // There may be no sprite at all yet, so the wait below asks for one before it reads the name.
    // The name g044 belongs to the head that is shown until the upload takes its place.
    const auto shown = [] { return NodeNamed("PlayerHead")->Get<UIPlayerHead>()->ImgHead()->OverrideSprite(); };
    RunUntil([&] { return shown() && shown()->Name() != "g044"; });
    Run(8);
    Look("head-uploaded");
    EXPECT_EQ(shown()->Size(), Vector2(110, 110)) << "the middle of a wide photo";
    CloseWindows();
    WaitUntil([] { return NodeNamed("Head/m_pic")->Get<Image>()->ShownSprite()->Name() != "g044"; });
    Relogin();
    EXPECT_EQ(Me().PicVer.Value(), 1);

    Switches().ItemSwitch.TowerDefence_HideHeroSwitch = false;
    OpenPage();
    Tap("PlayerHead");
    Press("Hero Portraits");
    Run(8);  // until they have been downloaded
    const auto portraits = NodeNamed("m_listContainer")->GetAllBelow<Image>();
    EXPECT_GT(std::ranges::count(portraits, ImageExtension::UIGrayMatV2(), &Image::GetMaterial), 0)
        << "those of heroes whom he lacks";
    Tap(NodeNamed("m_listContainer")->GetBelow<Button>()->GetNode());  // the first: it needs no hero
    Look("head-portraits");
    Press("Use");
    // A portrait gives PicVer a number of its own in place of the upload's 1. PicVer thus tells
    // which of the two he wears.
    EXPECT_EQ(Me().PicVer.Value(), 1'999'999);
    EXPECT_FALSE(Sees("Upload picture"));
    const auto wearsFirst = [] { return Systems().Player()->HeroIconCtrl.GetCurHeroIconData()[0][0]->IsUsing; };
    EXPECT_TRUE(wearsFirst());
    // The push sets PicVer back to 1, so the portrait must lose its mark as the one in use, though
    // he has chosen nothing himself.
    Player().Push("push.picVer.update", {{"picVer", 1}});  // his upload was accepted late
    WaitUntil([] { return Me().PicVer.Value() == 1; });
    EXPECT_FALSE(wearsFirst());
}

TEST_F(ProfileTest, TheRightAnswerBringsAReward) {
    const int64_t gold = Me().Gold.Value();
    AskQuestion();
    Look("quiz");
    // Counts as a wrong answer here. With three tries allowed, the alert says 3 - 1 = 2 left.
    Answer("1");
    EXPECT_TRUE(Sees("Wrong answers: 1. Tries left: 2."));
    Press("OK");
    const std::string asked = TextOf("mVertificationContentLb");
    // A second question while the window is open must change the text in place. The controller
    // raises QuestionChanged then and opens no second window.
    Player().Raise("captcha");
    WaitUntil([=] { return TextOf("mVertificationContentLb") != asked; });
    // Back closes only the window. The question stays open in the controller, and the entry on the
    // main screen leads to it again.
    PressBack();
    WaitUntil([] { return SeesNode("mVerifyLbl3"); });
    Look("quiz-entry");
    Tap("mNodeResPedLarVerify3");
    // Taken from what the server has kept, because the question has changed since the first try.
    Answer(Player().Kept["captcha"]["answer"].Text());
    EXPECT_EQ(Me().Gold.Value(), gold + 20);
    CloseWindows();
    Run(1);
    EXPECT_TRUE(SeesNode("m_playerBG"));
    EXPECT_FALSE(SeesNode("mVerifyLbl3"));
}

TEST_F(ProfileTest, AnUnansweredQuestionComesBackOnceAndEndsTheGame) {
    AskQuestion();
    PressBack();
    Skip(130);  // past the very second
    WaitUntil([] { return Sees("Are You There?"); });
    // Closing it a second time is final: the controller clears the time for showing it again once
    // it has been used.
    PressBack();
    Run(3);
    EXPECT_FALSE(Sees("Are You There?"));
    Skip(200);
    WaitUntil([] { return Sees("Please start the game again."); });
    // Back mustn't get rid of this alert, so its Quit button has to be there still.
    PressBack();
    EXPECT_TRUE(Sees("Quit"));
}

TEST_F(ProfileTest, AnAnswerThatWasLostDoesntEndTheGame) {
    AskQuestion();
    // The reply is lost, so the client can't know whether the answer was right. It then gives up
    // ending the game by itself.
    Server->Answer("auth.hang.up.answer", {.drop = "unknown"});
    Answer(Player().Kept["captcha"]["answer"].Text());
    Run(5);
    // Goes well past the end: in the test above, skips of 130 and 200 were enough to reach it.
    Skip(400);
    Run(2);
    EXPECT_FALSE(Sees("Please start the game again."));
}

TEST_F(ProfileTest, AQuestionThatComesTooLateCanStillBeAnswered) {
    const auto now = static_cast<int32_t>(Player().Now() / 1000);
    // The end lies 60 seconds back when the question arrives. The controller then shows the
    // question but doesn't arm the end of the game.
    Player().Push("push.auth.hang.captcha", {{"qt", "1 + 1 = ?"}, {"max_times", 3}, {"end_time", now - 60}});
    WaitUntil([] { return Sees("1 + 1 = ?"); });
    Run(3);
    EXPECT_FALSE(Sees("Please start the game again."));
}

TEST_F(ProfileTest, TheBookTellsNewPointsOnceAndTheyRaiseItsSkills) {
    // Reads the bonus on the server's side, while the next one reads the client's. Construction
    // speed is checked on both, so that they can't drift apart.
    const auto attack = [this] { return PercentOn(Player(), AttributeType::FootArmyAtk); };
    const auto shown = [](GameEffect effect) {
        return Systems().BuffComputation()->SumAllGameEffect(effect).GetSumValue_Double();
    };
    const double attackBefore = attack(), speedBefore = shown(GameEffect::BUILDING_SPD);
    constexpr const char* troopAttack = "1810100";
    Player().Kept["bookSkills"][troopAttack] = 4;  // in a game saved before the skills counted
    Player().Kept["science"]["878000"] = 1;
    Relogin();
    // The fourth level gives 4 percent more, though it was written straight into the saved game.
    // The login has to work the bonus out from the levels.
    EXPECT_NEAR(attack(), attackBefore + 4, 0.01);
    Run(1);
    BigBookMainView::Open();
    Run(1);
    Look("book");
    Tap("DecNode");
    Look("book-gain");
    EXPECT_EQ(Resources().GetCurResourceByType(EnumWorldResourceType::BigBook_Skin), 10);
    PressBack();
    // The first tap told of the 10 new points. The second must lead straight to the skills, as the
    // news is told once.
    Tap("DecNode");
    Look("book-skills");
    Press("Construction speed");
    Tap("m_upBtn");
    Look("book-skill");
    EXPECT_TRUE(Sees("1/10"));
    EXPECT_EQ(Me().PowerModel.BigBookPower.Value(), 200);
    EXPECT_NEAR(shown(GameEffect::BUILDING_SPD), speedBefore + 1, 0.01);
    EXPECT_NEAR(EffectOn(Player(), GameEffect::BUILDING_SPD), speedBefore + 1, 0.01);
    PressBack();
    // Of the 10 points 5 are left, so the first level of this skill has cost 5.
    EXPECT_EQ(TextOf("mLblTrainPoint"), "5");
    Press("Skin collection");
    Look("book-collection");
    EXPECT_TRUE(Sees("10/50"));
    EXPECT_TRUE(Sees("0/100"));

    // Without a gain in the data, GainNum has to stay 0, or old points would be told as new.
    BigBookGainModel nothingNew;
    nothingNew.ParseFrom(SFSObject::FromJson(R"({"res_n": 4})"), EnumBigBookResType::Skin);
    EXPECT_EQ(nothingNew.GainNum, 0);
}

TEST_F(ProfileTest, Gallery) {
    Switches().ItemSwitch.TowerDefence_HideHeroSwitch = Switches().ItemSwitch.TowerDefence_HideAirforceSwitch = false;
    Gallery({
        {"page-with-heroes", [] { OpenPage(); }, "Strongest Heroes"},
        {"lord-first-form", &LordInfoView::Open, "Talents"},
        {"ways", [] { Systems().Item()->ShowApproachOfAchievingView(ApproachOfAchievingType(1), -1, ""); }, "Go"},
    });
    // Set between the two galleries because OpenPage leads to another form of the page from here
    // on.
    Switches().ClientSwitches.TowerDefence_UseNewPlayerInfoPanel = true;
    Gallery({
        {"lord-own", [] { OpenPage(); }, "Images"},
        {"lord-other", [] { Systems().Player()->ShowPlayerInfoView("", "200007"); }, "Invite"},
    });
}

}  // namespace
