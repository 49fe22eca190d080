/*
 * Drives UIManager's static calls through simulated time and checks what a player would see: the
 * waiting screen, toasts, curtains, alerts, page stacks and queued pop-ups. The tests look nodes
 * up by path, let time pass with Frame, Frames and Run, and press with Tap. Steps inside a test
 * build on one another, so the running sum of the times matters more than a single Run. A Ref that
 * tests false means that its view has been destroyed, which is how most closings are checked.
 */
#include "app/KelSystemManager.h"
#include "engine/device/Device.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/text/Text.h"
#include "foundation/utils/time/TimeHelper.h"
#include "scene/core/SceneSystem.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/controls/PrefabContent.h"
#include "ui/core/UILoginAutoPopManager.h"
#include "ui/core/UITest.h"
#include "ui/loading/CloudAnimView.h"
#include "ui/loading/StopServingView.h"
#include "ui/richtext/UIRichText.h"

namespace {

// A server clock that moves only when a test changes now, so a whole day can pass at once.
// GetTomorrowTimeInSec is fixed at 0 and gives no usable day boundary.
struct ServerClock : Counted, IWorldClock {
    int32_t now = 1'700'000'000;
    int32_t GetWorldTimeInSec() override { return now; }
    // The LL factor widens before multiplying: 1'700'000'000 * 1000 doesn't fit in 32 bits.
    int64_t GetWorldTimestampInMilliSec() override { return now * 1000LL; }
    int32_t GetTomorrowTimeInSec() override { return 0; }
};

class UIManagerTest : public UITest {
protected:
    static Ptr<Node> Window(const char* path) { return Agent::windows()->Find(path); }
    // Lists the texts in child order, oldest first. Inactive toasts are included, so this tells
    // which toasts exist, not which can be seen.
    static std::vector<std::string> Toasts() {
        std::vector<std::string> texts;
        for (const Ref<Node>& toast : Window("Notice/toastview/ToastRoot")->Children())
            texts.push_back(toast->Find("BgImage/RichText")->Get<Text>()->GetText());
        return texts;
    }
    using Texts = std::vector<std::string>;
};

TEST_F(UIManagerTest, TheWaitingScreenIsShownAgainAndHidesItself) {
    UIManager::ShowWaitInterface(1);
    Ptr<Node> indicator = Window("Cover/waitinginterface/BusyIndicator");
    EXPECT_FALSE(indicator->IsActive());
    Frame();
    UIManager::ShowWaitInterface(-1);  // the first one's end doesn't count any more, and the delay begins anew
    Frame();
    EXPECT_FALSE(indicator->IsActive());
    // Two seconds outlast the one second of the first call, so a leftover end from it would have
    // hidden the screen by now.
    Run(2);
    EXPECT_TRUE(UIManager::IsWaitingInterfaceVisible() && indicator->IsActive());
    UIManager::HideWaitInterface();
    EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
    UIManager::ShowWaitInterface(0.5);
    // Still one child under Cover: the screen is used again and not stacked.
    EXPECT_EQ(Window("Cover")->ChildCount(), 1u);
    Run(0.6);
    EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
}

TEST_F(UIManagerTest, ToastsComeOneAfterAnother) {
    for (const char* text : {"one", "two", "three"}) UIManager::CreateToast(text);
    EXPECT_EQ(Toasts(), Texts{"one"});
    Run(1.95);
    EXPECT_EQ(Toasts(), Texts{"one"});
    Run(0.1);
    EXPECT_EQ(Toasts(), (Texts{"one", "two"}));
    EXPECT_EQ(std::ranges::count_if(Window("Notice/toastview/ToastRoot")->Children(), &Node::IsActive), 1)
        << "the newest lies where the others would cover the page";
    Run(1.85);
    EXPECT_EQ(Toasts(), (Texts{"one", "two"})) << "he still reads the second";
    Run(0.1);
    EXPECT_EQ(Toasts(), (Texts{"one", "two", "three"}));
    Run(1);
    EXPECT_EQ(Toasts(), (Texts{"two", "three"})) << "each stays five seconds";
    Run(5);
    EXPECT_EQ(Toasts(), Texts());
    for (int i = 0; i < 3; ++i) UIManager::CreateToast("Iron x10");
    // Two ordinary gaps of about two seconds would need some 4 s, so three toasts within 2.8 s
    // prove the shorter wait for equal texts.
    Run(2.8);
    EXPECT_EQ(Toasts(), Texts(3, "Iron x10")) << "equal ones follow quickly, and none is left out";
}

TEST_F(UIManagerTest, AnnouncementsRunThreeTimesOnOneLine) {
    // Holds a real CR LF and also a backslash followed by the letter n. Each must become one
    // space, since the line can't break.
    UIManager::CreateAnnounceToast("The capital\r\nhas\\nfallen");
    Ptr<Node> line = Window("Notice/toastview/AnnounceRoot/announceitem");
    ASSERT_TRUE(line->IsActive());
    Ptr<Text> text = line->Find("Mask/RichText")->Get<Text>();
    EXPECT_EQ(text->GetText(), "The capital has fallen");
    UIManager::CreateAnnounceToast("Peace");
    const Ptr<Node> moving = text->GetNode();
    constexpr double unitsInASecond = 80;
    // One passage covers the text's own width plus that of its parent. Widths of 240 and 560, for
    // example, give 800 / 80 = 10 s, and 0.1 s is added as a margin.
    double once = (moving->Size().x + moving->Parent()->Size().x) / unitsInASecond + 0.1;
    Run(once);
    EXPECT_EQ(text->GetText(), "Peace") << "a newer one takes the place of the rest";
    Tap(line->Find("CloseBtnArea"));
    EXPECT_FALSE(line->IsActive());
}

// Each callback adds its letter to told, and std::exchange reads and empties it, so a check sees
// just the letters since the one before. A letter that comes twice, late or not at all shows up at
// once.
TEST_F(UIManagerTest, TheCurtainCallsBackOnceWhateverComesBetween) {
    std::string told;
    auto tell = [&](char what) { return [&told, what] { told += what; }; };
    UIManager::PlayExitTransactionAnimWithAutoClose(tell('a'));
    EXPECT_EQ(std::exchange(told, ""), "a") << "nothing to open";

    EXPECT_FLOAT_EQ(UIManager::ShowEnterTransactionCloudAnim(tell('b')), 0.3f);
    Run(0.1);
    // Joining a curtain that is already closing returns the time left, 0.3 - 0.1 = 0.2, and starts
    // no second one. Both callbacks then come at its end, before the 0.35 s reached below.
    EXPECT_NEAR(UIManager::ShowEnterTransactionCloudAnim(tell('c')), 0.2, 0.001);
    EXPECT_EQ(Window("Cover")->ChildCount(), 1u);
    Run(0.25);
    EXPECT_EQ(std::exchange(told, ""), "bc");
    EXPECT_TRUE(UIManager::IsInTransaction());
    Run(1.1);
    EXPECT_TRUE(Window("Cover")->GetBelow<UIBusyIndicator>()) << "the reply that opens it takes long";
    UIManager::ShowEnterTransactionCloudAnim(tell('d'));
    EXPECT_EQ(std::exchange(told, ""), "d") << "it is closed already";

    UIManager::PlayExitTransactionAnimWithAutoClose(tell('e'));
    Run(0.1);
    EXPECT_FALSE(Window("Cover")->GetBelow<UIBusyIndicator>());
    // Closing during the opening calls the opening's callback at once. The reverse holds two lines
    // on, where opening releases 'f', so a caller isn't left waiting when the direction changes.
    UIManager::ShowEnterTransactionCloudAnim(tell('f'));
    EXPECT_EQ(std::exchange(told, ""), "e") << "cut short";
    UIManager::PlayExitTransactionAnimWithAutoClose(tell('g'));
    EXPECT_EQ(std::exchange(told, ""), "f");
    Run(0.35);
    EXPECT_EQ(std::exchange(told, ""), "g");
    EXPECT_FALSE(UIManager::IsInTransaction());

    // The reset drops 'h' instead of calling it. One second is well past the 0.3 s in which it
    // would have come.
    UIManager::ShowEnterTransactionCloudAnim(tell('h'));
    UIManager::ResetWhenLogin(false);
    Run(1);
    EXPECT_EQ(told, "") << "the login begins anew";
}

TEST_F(UIManagerTest, EachCurtainHasItsTimes) {
    // Checks that the returned times are the real ones: the curtain is fully opaque just after
    // enter, and has destroyed itself just after exit. The 0.05 s is slack for the frame in which
    // the end falls.
    auto play = [&](Ref<CloudAnimView> curtain, float enter, float exit) {
        EXPECT_FLOAT_EQ(curtain->PlayEnterAnim(), enter) << curtain->Name();
        Run(enter + 0.05);
        EXPECT_EQ(curtain->Root()->GetBelow<AlphaGroup>()->Alpha(), 1) << curtain->Name();
        EXPECT_FLOAT_EQ(curtain->PlayExitAnimAndAutoClose(), exit) << curtain->Name();
        Run(exit + 0.05);
        EXPECT_FALSE(curtain);
    };
    play(UIManager::CreateView<CloudAnimView_MetalWarHead>(ViewLayer::Cover), 0.01f, 0.01f);
    play(UIManager::CreateView<CloudAnimView_CollectRes>(ViewLayer::Cover), 0.3f, 0.3f);
    play(UIManager::CreateView<CloudAnimView_RTS_Enter>(ViewLayer::Cover), 0.8f, 0.5f);
    play(UIManager::CreateView<CloudAniView_RTS_Exit>(ViewLayer::Cover), 0.5f, 0.8f);
}

// Opens the alert three times and closes it by confirm, by cancel and by the back key. The totals
// 1, 1, 3 show that the back key gives no answer, while DestoryCallBack runs on each of the three
// ends.
TEST_F(UIManagerTest, AnAlertAnswersOnceAndIsGone) {
    int confirmed = 0, canceled = 0, ended = 0;
    auto open = [&] {
        Ref<UIYesNoAlert> body =
            UIManager::CreateConfirmAndCancelAlert("Really?", [&] { ++confirmed; }, [&] { ++canceled; }, "Yes");
        body->DestoryCallBack = [&] { ++ended; };
        Frames(2);
        return body;
    };
    Ref<UIYesNoAlert> body = open();
    EXPECT_EQ(body->Root()->Find("OffSetNode/Btns/ConfirmBtn/Text")->Get<Text>()->GetText(), "Yes");
    Tap(body->Root()->Find("OffSetNode/Btns/ConfirmBtn"));
    EXPECT_FALSE(body);
    Tap(open()->Root()->Find("OffSetNode/Btns/CancleBtn"));
    open();
    EXPECT_TRUE(UIManager::OnKeyBack());
    EXPECT_EQ(std::tuple(confirmed, canceled, ended), std::tuple(1, 1, 3));
    EXPECT_FALSE(UIManager::IsShowingPopupView());
}

TEST_F(UIManagerTest, AQuestionWithOneButtonCanBeRefused) {
    int confirmed = 0;
    // Looks for the cross only after three frames, so that a SetClickBGClose made after creation
    // has had time to count.
    const auto cross = [](const Ref<UIYesNoAlert>& body) {
        Frames(3);
        return body->Root()->Find("OffSetNode/Refuse");
    };
    // Without a callback there is nothing to refuse, so no cross is offered.
    EXPECT_FALSE(cross(UIManager::CreateConfirmAlert("It is over."))->IsActive());
    const auto question = UIManager::CreateCustomConfirmAlert("Log in again?", [&] { ++confirmed; });
    question->SetClickBGClose(false);
    EXPECT_FALSE(cross(question->Content)->IsActive()) << "it needs its answer";
    const Ref<UIYesNoAlert> body = UIManager::CreateConfirmAlert("Begin?", [&] { ++confirmed; });
    Tap(cross(body));
    EXPECT_FALSE(body);
    EXPECT_EQ(confirmed, 0);
}

// The callback closes all alerts, its own included, while the tap on it is still being handled. A
// count of 1 shows that the old alert is gone and that the closing after the tap doesn't take the
// new one along.
TEST_F(UIManagerTest, AConfirmationMayCloseEverything) {
    Ref<UIYesNoAlert> body = UIManager::CreateConfirmAlert("Log in again?", [] {
        UIManager::ResetWhenLogin(false);
        UIManager::CreateConfirmAlert("Welcome back");
    });
    Frames(2);
    Tap(body->Root()->Find("OffSetNode/Btns/ConfirmBtn"));
    EXPECT_FALSE(body);
    EXPECT_EQ(UIManager::AlertViewManager().Count(), 1u);
}

// The smallest page that can go on a stack. It names its bundle because none belongs to the type
// name, from which the path would otherwise be derived.
struct Pages : UIActionBarBaseView {
    Pages() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
};
struct AlertContent : UIItem {
    AlertContent() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
};

// A page opened over a toast removes it only after about two seconds of reading: the toast is
// there at 1.9 s and gone at 2.1 s. The second toast, with no page opened after it, is still there
// at 4.5 s.
TEST_F(UIManagerTest, AToastStaysBehindOnceItIsRead) {
    UIManager::CreateToast("Saved.");
    UIManager::CreateActionBarView<Pages>();  // opened by the same press
    Run(1);
    UIManager::CreateActionBarView<Pages>();
    Run(0.9);
    EXPECT_EQ(Toasts(), Texts{"Saved."}) << "he still reads it";
    Run(0.2);
    EXPECT_EQ(Toasts(), Texts());

    UIManager::CreateToast("Here.");
    Run(4.5);
    EXPECT_EQ(Toasts(), Texts{"Here."});
}

TEST_F(UIManagerTest, ManyViewsCloseTogether) {
    // A layer is hidden by switching off its Canvas, so the views in it can stay as they are.
    auto isDrawn = [](const char* layer) { return Window(layer)->Get<Canvas>()->IsEnabled(); };
    auto main = UIManager::CreateActionBarView<Pages>();
    Ref<UIView> hud = UIManager::CreateView<Pages>(ViewLayer::Hud);
    // This one outlives both CloseViewInLayers and BackToUIMain below, and goes only with
    // CloseAllView.
    auto own = UIManager::CreateCustomAutonomy<AlertContent>();
    auto page = UIManager::CreateActionBarView<Pages>(ViewLayer::Normal, true);
    EXPECT_FALSE(isDrawn("Hud")) << "behind a full screen";
    auto alert = UIManager::CreateCustomAlert<AlertContent>();
    UIManager::CloseViewInLayers({ViewLayer::Popup, ViewLayer::Fixed});
    EXPECT_TRUE(!alert && page && page->IsVisible() && own);
    alert = UIManager::CreateCustomAlert<AlertContent>();
    UIManager::BackToUIMain();
    EXPECT_TRUE(!alert && !page && own && main->IsVisible());
    EXPECT_TRUE(isDrawn("Hud"));
    UIManager::CloseAllView();
    EXPECT_TRUE(!main && !own && hud) << "a view on no stack looks after itself";
    // CloseAllView left it open, so the test has to close it itself.
    hud->Close();
}

// The question lies between views that may be closed. BackToUIMain must take those above and below
// it and pass over the question itself, which has closing by Esc switched off.
// ResetWhenLogin(true) closes even that one, but leaves the main page.
TEST_F(UIManagerTest, AQuestionThatNeedsAnAnswerStays) {
    auto main = UIManager::CreateActionBarView<Pages>();
    auto below = UIManager::CreateCustomAlert<AlertContent>();
    auto page = UIManager::CreateActionBarView<Pages>();
    auto question = UIManager::CreateCustomAlert<AlertContent>();
    question->OffSpecialCloseType(CloseTypeEsc);
    auto alert = UIManager::CreateCustomAlert<AlertContent>();
    UIManager::BackToUIMain();
    EXPECT_TRUE(!page && !alert && !below);
    EXPECT_TRUE(question && question->IsVisible());
    UIManager::ResetWhenLogin(true);
    EXPECT_FALSE(question);
    EXPECT_TRUE(main);
}

// Throws from its hooks on demand. fails starts out false so that the view can open normally
// before a test makes it faulty.
struct Faulty : Pages {
    bool fails = false;
    void Fail() const {
        if (fails) throw std::runtime_error("a view's fault");
    }
    void OnResume() override {
        Fail();
        Pages::OnResume();
    }
    void OnHide() override { Fail(); }
};

// The new page makes OnHide throw in main, and going back makes OnResume throw. Neither may stop
// the other page from opening or closing, and main must still be usable once it no longer fails.
TEST_F(UIManagerTest, AViewThatFailsHoldsNobodyUp) {
    auto main = UIManager::CreateActionBarView<Faulty>();
    main->fails = true;
    auto page = UIManager::CreateActionBarView<Pages>();
    EXPECT_EQ(UIManager::GetTopActionBarView(), page);
    UIManager::BackToUIMain();
    EXPECT_FALSE(page);
    main->fails = false;
    UIManager::CreateActionBarView<Pages>()->Close();
    EXPECT_TRUE(main->IsVisible()) << "closing one still leads back to the one below";
}

TEST_F(UIManagerTest, QueuedViewsOpenOneAtATimeByKindAndScene) {
    auto systems = Make<KelSystemManager>(std::vector<SystemRegistration>());
    auto scenes = Make<SceneSystem>(*systems);
    UILoginAutoPopManager& pops = UIManager::AutoPopManager();
    pops.Follow(*scenes);
    SceneBasic& current = scenes->SceneContext().BasicInfo;
    // Plays a scene change. Only PostEnter changes the current scene type, so after a PreSwitch or
    // AfterLogin the queue still sees the former scene. The two frames give the queue time to act.
    auto reach = [&](SceneType scene, SceneStateType state) {
        if (state == SceneStateType::PostEnter) current.SetSceneType(scene);
        scenes->SceneContext().SceneAction.Invoke(scene, state, scene);
        Frames(2);
    };
    std::string opened;
    // The queued action notes its name and opens an alert. That alert holds back the next entry
    // until it is closed, so the order of the letters is the order of opening.
    auto add = [&](EnumPopType type, int32_t behavior, char name) {
        pops.AddPop({type, behavior, [&opened, name] {
                         opened += name;
                         UIManager::CreateConfirmAlert(std::string(1, name));
                     }});
    };
    add(EnumPopType::GameNotice, OnEnterHome, 'n');
    add(EnumPopType::LandingGifts, AfterPerLogin, 'g');
    add(EnumPopType::LandingGifts, AfterPerLogin, 'h');
    add(EnumPopType::VipUpgrade, OnEnterBigMap, 'v');
    Frames(2);
    EXPECT_EQ(opened, "") << "no scene yet";
    reach(SceneType::Home, SceneStateType::PostEnter);
    // Of the four entries 'g' comes first, although 'n' was added earlier and fits this scene too.
    // 'h' has to wait for another login and 'v' for the big map.
    EXPECT_EQ(opened, "g");
    EXPECT_TRUE(UIManager::TryCloseTopView());
    Frames(2);
    EXPECT_EQ(opened, "gn") << "only one comes after a login whatever the scene";
    reach(SceneType::Home, SceneStateType::PreSwitch);
    UIManager::BackToUIMain();
    Frames(2);
    EXPECT_EQ(opened, "gn");
    reach(SceneType::BigMap, SceneStateType::PostEnter);
    EXPECT_EQ(opened, "gnv");
    // The alert of 'v' is still open, so 'h' comes only after BackToUIMain has cleared it.
    reach(SceneType::Login, SceneStateType::AfterLogin);
    UIManager::BackToUIMain();
    Frames(2);
    EXPECT_EQ(opened, "gnvh");
    EXPECT_TRUE(UIManager::TryCloseTopView());
    current.SetSceneType(SceneType::TDBattle);
    add(EnumPopType::VipUpgrade, OnEnterBigMap, 'w');
    Frames(2);
    EXPECT_EQ(opened, "gnvh") << "nothing opens in the tower defence";
    reach(SceneType::BigMap, SceneStateType::PostEnter);
    EXPECT_EQ(opened, "gnvhw");
    EXPECT_TRUE(UIManager::TryCloseTopView());
    // The scene already suits 'x', so only the waiting screen holds it back: not open at 0.8 s,
    // open at 1.8 s, after the screen's one second has ended.
    UIManager::ShowWaitInterface(1);
    add(EnumPopType::VipUpgrade, OnEnterBigMap, 'x');
    Run(0.8);
    EXPECT_EQ(opened, "gnvhw") << "the reply may lead him away";
    Run(1);
    EXPECT_EQ(opened, "gnvhwx");
}

TEST_F(UIManagerTest, AStoppedServiceIsAskedAgainAtTheEnd) {
    std::string opened;
    // Records the addresses instead of opening them. Returning true reports success to the caller.
    Device::Facts().openAddress = [&](const std::string& address) {
        opened += address + " ";
        return true;
    };
    int relogins = 0;
    auto notice = UIManager::CreateCustomAlert<StopServingView>(ViewLayer::Notice);
    notice->Content->OnRelogin = [&] { ++relogins; };
    notice->Content->SetView("</a>\"> <a href=\"https://a.b/\">One</a> and <a href=\"file:///etc/passwd\">two</a>", 0);
    Ptr<UIRichText> label = notice->Content->Root()->Find("Content/Text")->Get<UIRichText>();
    // Only the https link is opened. The file link, a number past the last link and a text that is
    // no number are ignored, and the stray closing tag in front doesn't upset the reading.
    for (const char* link : {"0", "1", "7", "x"}) label->OnLinkClick(link);
    EXPECT_EQ(opened, "https://a.b/ ");
    Run(5);
    EXPECT_EQ(relogins, 0) << "an end that is past doesn't ask without pause";
    Run(20);
    EXPECT_EQ(relogins, 1);
}

// ask returns whether the question was shown. The third call, after the tick, gets no alert and is
// confirmed directly, so confirmed reaches 4 with only three taps. A day later on the server's
// clock the question is shown again.
TEST_F(UIManagerTest, ATickedQuestionIsSpared) {
    int confirmed = 0;
    auto ask = [&](bool tick) {
        Ref<UIYesNoAlert> body =
            UIManager::CreateConfirmAlertWithCheckBoxDaily("spend", "Spend gold?", [&] { ++confirmed; });
        if (!body) return false;
        Frames(2);
        if (tick) Tap(body->Root()->Find("OffSetNode/Content/mCheckbox"));
        Tap(body->Root()->Find("OffSetNode/Btns/ConfirmBtn"));
        return true;
    };
    Ref<ServerClock> server = Make<ServerClock>();
    TimeHelper::SetWorldClock(server);
    EXPECT_TRUE(ask(false));
    EXPECT_TRUE(ask(true));
    EXPECT_FALSE(ask(false));
    server->now += TimeHelper::ONE_DAY;
    EXPECT_TRUE(ask(false));
    EXPECT_EQ(confirmed, 4);
}

}  // namespace
