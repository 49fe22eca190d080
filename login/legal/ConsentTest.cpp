/*
 * Tests the consents a player gives before he may enter the game or use one of its functions, and
 * the legal notices, limits and links around them. The first group opens dialogs directly or
 * through a whole login and taps their buttons by node name, with frames run in between where the
 * views need them. The second group puts the player and settings systems in place without a login,
 * sets the server's switches by hand and calls a checker repeatedly, as its result goes from
 * Pending to Passed or Failed with what the player taps.
 */
#include "app/SystemRegistration.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "devserver/ServerTest.h"
#include "engine/device/PhoneBridge.h"
#include "engine/device/Screen.h"
#include "engine/ui/controls/Selectable.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/legal/JpLawSystem.h"
#include "login/legal/JpLawViews.h"
#include "login/legal/LegalCheckers.h"
#include "login/legal/PolicySystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/GlacierImplV2.h"
#include "ui/core/UITest.h"
#include "ui/style/StyledText.h"

namespace {

class ConsentTest : public ServerTest {
protected:
    void SetUp() override {
        ServerTest::SetUp();
        Screen::SetSize(640, 1280);
        LocalizationService::Instance().Load();
        Frame();
    }
    static Ptr<Node> Find(const std::string& name) { return Agent::windows()->FindDeep(name); }
    template <class T>
    static bool IsOpen() {
        // The dialog is recognised by the type of the alert that wraps it, so one helper serves
        // every dialog class.
        return UIManager::TryGetTopViewAsType<UICustomAlert<T>>() != nullptr;
    }
};

// ---- rules of single functions ----

TEST_F(ConsentTest, ARuleIsAcceptedOnceBeforeItsFunctionOpens) {
    using Rule = EnumIosRuleFirstConfirm;
    // Acceptances are stored for each player, so there must be a player id before the first rule
    // is asked about.
    UserDefaultSecured::SetUserGameUid("7");
    Ref<IosRuleController> rules = Make<IosRuleController>();
    int opened = 0;
    auto open = [&](Rule rule) { rules->ShowIosRuleFirstConfirm(rule, [&] { ++opened; }); };

    open(Rule::Chat);
    Frames(2);
    Picture("first_use");
    // The back key is taken, yet the dialog stays: the taps that follow still find its buttons.
    EXPECT_TRUE(UIManager::OnKeyBack());
    Tap("mBtnConfirm");
    EXPECT_TRUE(IsOpen<IOSRuleConfirmDialog>()) << "the box isn't ticked";
    EXPECT_EQ(opened, 0);
    Tap("CCSprite");
    Tap("mBtnConfirm");
    EXPECT_FALSE(IsOpen<IOSRuleConfirmDialog>());
    EXPECT_EQ(opened, 1);
    open(Rule::Chat);
    EXPECT_EQ(opened, 2);

    // A new controller has nothing in memory, so Chat can be known as accepted just from what was
    // stored. Alliance shows that one acceptance doesn't count for another rule.
    rules = Make<IosRuleController>();  // the next start
    EXPECT_TRUE(rules->IsHandle(Rule::Chat));
    open(Rule::Chat);
    EXPECT_EQ(opened, 3);
    open(Rule::Alliance);
    EXPECT_TRUE(IsOpen<IOSRuleConfirmDialog>());
    UIManager::CloseAllView();

    rules = Make<IosRuleController>();
    // The id changes after the controller was made, so acceptances read during its construction
    // would be those of player 7 and the dialog would wrongly stay away.
    UserDefaultSecured::SetUserGameUid("8");
    open(Rule::Chat);
    EXPECT_TRUE(IsOpen<IOSRuleConfirmDialog>()) << "another player";
    UIManager::CloseAllView();

    rules = Make<IosRuleController>();
    // Damaged storage counts as nothing accepted: the player is asked again, and the function
    // doesn't open, so the count stays at 3.
    UserDefaultSecured::SetStringForKeyWithUserId("IosRuleFirstConfirm_", "{damaged");
    open(Rule::Chat);
    EXPECT_TRUE(IsOpen<IOSRuleConfirmDialog>());
    EXPECT_EQ(opened, 3);
}

// ---- the Japanese channels ----

TEST_F(ConsentTest, AJapanesePlayerAcceptsTheTermsBeforeHeComesHome) {
    PublishHelper::SetChannelId("qv_kel_jp");
    // The switches must be on the server before EnterGame, because the client learns of them while
    // it logs in.
    Server->Player()["item_switch"].Merge(
        SFSObject::FromJson(R"({"japan_law": {"jp_law_main_show_switch": "v2", "te_mo_li": true}})"));
    KelGame::Instance()->EnterGame();
    Frames(3);
    EXPECT_TRUE(Systems().Login()->IsShowingLawView());
    Picture("jp_notice");
    Run(4);
    EXPECT_FALSE(Systems().Login()->IsShowingLawView());
    // The loop has a bound, so a dialog that fails to appear ends the test at the assertion below
    // rather than hanging it.
    for (int i = 0; i < 500 && !IsOpen<JpLawConfirmDialog>(); ++i) Frame();
    ASSERT_TRUE(IsOpen<JpLawConfirmDialog>());
    Frames(3);
    Picture("jp_terms");
    EXPECT_TRUE(Systems().JpLaw()->mJpTeenSwitch);

    // The first tap confirms with the box empty. Two taps on the box tick it and clear it again,
    // so the second confirmation is refused as well.
    Tap("mBtnConfirm");
    Tap("mToggle");
    Tap("mToggle");
    Tap("mBtnConfirm");
    Run(1);
    EXPECT_TRUE(IsOpen<JpLawConfirmDialog>());
    EXPECT_TRUE(Systems().JpLaw()->NeedShowJpLawConfirmDialog());

    // A short loss of the connection must neither close the dialog nor count as an answer.
    Server->Drop("unknown");
    Run(5);
    EXPECT_TRUE(SFS().IsConnected());
    ASSERT_TRUE(IsOpen<JpLawConfirmDialog>()) << "the line came back by itself";

    // A full login starts from the beginning, and as nothing was accepted the terms must come up
    // again before the player gets home.
    LoginSystem::Relogin(ShowLoadingView, EnumLoginJumpTarget::Home, "the line was lost");
    Run(1);
    for (int i = 0; i < 500 && !IsOpen<JpLawConfirmDialog>(); ++i) Frame();
    ASSERT_TRUE(IsOpen<JpLawConfirmDialog>()) << "nobody gets in without an answer";
    Frames(3);
    Tap("mToggle");
    Tap("mBtnConfirm");
    for (int i = 0; i < 2000 && !IsHome(); ++i) Frame();
    EXPECT_TRUE(IsHome());
    EXPECT_FALSE(Systems().JpLaw()->NeedShowJpLawConfirmDialog());
    // Acceptance holds for one version of the terms: another value asks again, though the player
    // has just agreed. On a channel that isn't Japanese the same state asks nobody.
    Systems().JpLaw()->mJpLawConfirm = "v3";
    EXPECT_TRUE(Systems().JpLaw()->NeedShowJpLawConfirmDialog());
    PublishHelper::SetChannelId("qv_ivo_gp");
    EXPECT_FALSE(Systems().JpLaw()->NeedShowJpLawConfirmDialog());
}

TEST_F(ConsentTest, PurchasesOfMinorsHaveALimit) {
    JpLawSystem& law = *Systems().JpLaw();
    // The same product gold_4 is refused at a limit of 5000 and allowed at 6000, while the cheaper
    // case gold_3 passes at 5000. Limits of 0 and -1 refuse nothing, nor does any limit while the
    // switch is off. A product that isn't known passes too.
    const struct {
        bool counts;
        double limit;
        const char* product;
        bool refused;
    } cases[] = {{true, 5000, "gold_4", true}, {true, 5000, "gold_3", false}, {true, 6000, "gold_4", false},
                 {true, 0, "gold_4", false},   {true, -1, "gold_5", false},   {false, 100, "gold_5", false},
                 {true, 5000, "other", false}};
    for (const auto& each : cases) {
        law.mJpTeenSwitch = each.counts;
        law.mJpLimitMoney = each.limit;
        EXPECT_EQ(law.CheckLimitMoney(each.product, /*showToast=*/false), each.refused)
            << each.product << " " << each.limit;
    }

    LogIn();
    SFSObject nothing;
    law.Initialize(&nothing);
    // A push without an amount must end at 5000 and not at 0, since 0 would mean no limit. The
    // next push shows that fractions are kept.
    Server->Push("japan.limit.money.push", SFSObject::FromJson("{}"));
    Frames(3);
    EXPECT_EQ(law.mJpLimitMoney, 5000);
    Server->Push("japan.limit.money.push", SFSObject::FromJson(R"({"jp_li_mo": 300.5})"));
    Frames(3);
    EXPECT_EQ(law.mJpLimitMoney, 300.5);

    auto dialog = UIManager::CreateCustomAlert<JpTeenConfirmDialog>();
    Frames(3);
    Picture("jp_age");
    // The third choice is selected from the start, so this tap tries to switch it off. The server
    // still gets age 3, which shows that one choice remains selected. The limit becomes -1, which
    // refuses nothing.
    Tap("mToggle3");
    Tap("mBtnConfirm");
    Frames(3);
    EXPECT_EQ(Server->Received.back().Data.GetInt("age"), 3) << "the chosen one can't be switched off";
    EXPECT_EQ(law.mJpLimitMoney, -1);
    // The variable doesn't keep the alert alive; it turns false once the dialog has closed.
    EXPECT_FALSE(dialog);
    EXPECT_FALSE(UIManager::IsWaitingInterfaceVisible());
    UIManager::CreateCustomAlert<JpTeenConfirmDialog>();
    Frames(2);
    // The first choice brings the limit of 5000, and with the answer given the question itself is
    // switched off.
    Tap("mToggle1");
    Tap("mBtnConfirm");
    Frames(3);
    EXPECT_EQ(law.mJpLimitMoney, 5000);
    EXPECT_FALSE(law.mJpTeenConfirmSwitch);
}

TEST_F(ConsentTest, TheGoldViewShowsWhatTheServerTells) {
    LogIn();
    // 5000000000 doesn't fit into 32 bits, so the label shows whether the amount stays a long all
    // the way to the text.
    SFSObject reply = SFSObject::FromJson(R"({"paid_gold:long": 5000000000, "free_gold:long": 20})");
    // The reply is captured by reference, so assigning a new one below changes what the server
    // says to the next request.
    Server->Handle("two.forms.gold.count.get", [&](DevPlayer&, const SFSObject&) { return reply; });
    Ref<JapanGoldView> view = UIManager::CreateActionBarView<JapanGoldView>();
    Frames(5);
    Picture("jp_gold");
    auto label = [&](const char* name) { return view->Root()->Find("mNodeMain")->Find(name)->Get<Text>()->GetText(); };
    EXPECT_EQ(label("mLabelPay"), "Paid gold: 5000000000");
    // This reply lacks the paid amount. Showing the view again asks the server anew, and the paid
    // label must keep its old number while the free one changes to 30.
    reply = SFSObject::FromJson(R"({"free_gold:long": 30})");
    view->Hide();
    view->Show();
    Frames(5);
    EXPECT_EQ(label("mLabelPay"), "Paid gold: 5000000000");
    EXPECT_EQ(label("mLabelFree"), "Free gold: 30");
}

TEST_F(ConsentTest, OneStoreShowsTheDocumentsInTheGame) {
    using Document = GameHelpSpec::EnumAgreementAndPrivate;
    PublishHelper::SetChannelId("kel_cn_oppo");
    // The length is tested so that an empty or missing text is noticed. Unlike the Japanese terms,
    // these documents close on the button with no box to tick.
    for (Document document : {Document::Agreemnet, Document::Private, Document::Child}) {
        GameHelpSpec::ShowAgreementAndPrivate(document);
        Frames(3);
        EXPECT_TRUE(IsOpen<JpLawConfirmDialog>());
        EXPECT_GT(Find("mLblLaw")->Get<Text>()->GetText().size(), 500u);
        Picture("document_" + std::to_string(static_cast<int>(document)));
        Tap("mBtnConfirm");
        EXPECT_FALSE(IsOpen<JpLawConfirmDialog>());
    }
    Ref<JpLawView> notice = UIManager::CreateView<JpLawView>(ViewLayer::Cover);
    notice->ShowChinaLaw();
    Frames(3);
    Picture("cn_notice");
}

// ---- checks between the login and the game ----

class CheckerTest : public ConsentTest {
protected:
    using Result = EnumPreLoginCheckResult;
    // The systems go into their slots by hand after the base is ready, so a test can set switches
    // and player data directly without logging in.
    void SetUp() override {
        ConsentTest::SetUp();
        mPlayer = Make<PlayerSystem>(Systems());
        mSettings = Make<SettingSystem>(Systems());
        SystemSlot<PlayerSystem>::Of(Systems()) = mPlayer;
        SystemSlot<SettingSystem>::Of(Systems()) = mSettings;
    }
    // The fixture's own references are dropped first, so that they don't keep the systems alive
    // beyond the teardown of the base.
    void TearDown() override {
        mPlayer = nullptr;
        mSettings = nullptr;
        ConsentTest::TearDown();
    }
    SwitchModel& Switches() { return mPlayer->DataConfig.Switch; }

    Ref<PlayerSystem> mPlayer;
    Ref<SettingSystem> mSettings;
};

TEST_F(CheckerTest, AnAccountThatIsBeingDeletedCanBeKept) {
    // Takes the place of the account service and notes which window was asked for instead of
    // opening it.
    struct Accounts : GlacierImplV2 {
        void ShowAccountView(EnumGAOpenOperation operation) override { asked = operation; }
        EnumGAOpenOperation asked{};
    };
    auto accounts = Make<Accounts>();
    mSettings->Glacier = accounts;
    mSettings->AccountBindProvider.UpdateBindData(*Make<AccountBindData>(EnumBindPlatform::Glacier, "5"));
    // The account is being deleted, but without a host there is nowhere to send the player, so the
    // check lets him pass. Once the host is set below, the same data holds him back.
    mPlayer->GlacierAccountUrlModel = {.Switch = true, .HostUrl = "", .IsLogouting = true};
    Ref<IPreLoginChecker> checker = Make<GlacierAccountLoginChecker>();
    EXPECT_EQ(checker->CheckingRoutine(), Result::Passed) << "no service";
    mPlayer->GlacierAccountUrlModel.HostUrl = "https://accounts";
    // The checker is asked repeatedly while the player thinks. Three calls may open one dialog in
    // all, which shows when a single tap leaves no alert behind.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(checker->CheckingRoutine(), Result::Pending);
    Frames(3);
    Picture("account_leaving");
    Tap("ConfirmBtn");
    EXPECT_EQ(accounts->asked, EnumGAOpenOperation::CancelLogoutAccount);
    EXPECT_TRUE(UIManager::AlertViewManager().IsEmpty()) << "one dialog";
    // Opening the account's window settles nothing: the account is still marked as being deleted,
    // so the check stays pending and brings the dialog back.
    EXPECT_EQ(checker->CheckingRoutine(), Result::Pending);
    EXPECT_FALSE(UIManager::AlertViewManager().IsEmpty()) << "he closed the account's window, and is asked again";
}

TEST_F(CheckerTest, ChangedRulesAreAcceptedAnew) {
    using Status = PrivateRuleChecker::Status;
    constexpr const char* accepted = "PrivacyUpdateTime_check";
    // The rules changed at 900, and -1 means nothing accepted yet. Someone registered at 1000
    // gives his first consent, and someone registered at 800 is told of an update. Acceptance at
    // 900 settles it, while acceptance at 800 is out of date even for a player registered later.
    const struct {
        int64_t registered;
        int32_t accepted;
        Status status;
    } cases[] = {{1000, -1, Status::FirstConsent},
                 {800, -1, Status::Updated},
                 {800, 900, Status::Settled},
                 {1000, 800, Status::Updated}};
    Switches().ClientSwitches.PrivacyUpdateTime = 900;
    for (const auto& each : cases) {
        User().RegisterTimeInSec = each.registered;
        UserDefaultSecured::SetIntForKeyWithUserId(accepted, each.accepted);
        EXPECT_EQ(PrivateRuleChecker::GetStatus(), each.status) << each.registered << " " << each.accepted;
    }

    Ref<IPreLoginChecker> checker = Make<PrivateRuleChecker>();
    // The last case left the status at Updated, so it is the switch alone that lets the player
    // pass here.
    EXPECT_EQ(checker->CheckingRoutine(), Result::Passed) << "the server asks nobody";
    Switches().ClientSwitches.GlobePrivateRuleSwitch = true;
    EXPECT_EQ(checker->CheckingRoutine(), Result::Pending);
    Frames(3);
    Picture("rules_updated");
    // Refusing fails the check without being final: the player can still confirm, after which it
    // passes and the acceptance is stored.
    Tap("mBtnCancle");
    EXPECT_EQ(checker->CheckingRoutine(), Result::Failed);
    Tap("mBtnConfirm");
    EXPECT_EQ(checker->CheckingRoutine(), Result::Passed);
    EXPECT_EQ(PrivateRuleChecker::GetStatus(), Status::Settled);
}

TEST_F(CheckerTest, PurchasesLinkToTheLegalPagesWhereTheServerWantsIt) {
    // The links need the value 1 and the Japanese language, together with a Japanese channel or a
    // player registered in JP. The last two cases differ in the country alone, which decides
    // between hidden and shown.
    const struct {
        int32_t wanted;
        const char *channel, *language;
        bool shown;
        const char* country = "US";
    } cases[] = {{1, "qv_kel_jp", "ja", true},  {2, "qv_kel_jp", "ja", false},   {1, "qv_ivo_gp", "ja", false},
                 {1, "qv_kel_jp", "en", false}, {1, "de_rered_or", "ja", false}, {1, "de_rered_or", "ja", true, "JP"}};
    for (const auto& each : cases) {
        Me().RegisterCountry = each.country;
        Switches().ItemSwitch.JapaneseLawSwitch = each.wanted;
        PublishHelper::SetChannelId(each.channel);
        LocalizationService::Instance().SetCurrentLanguageAbbr(each.language);
        EXPECT_EQ(UIJapanLaw::Condition(), each.shown) << each.wanted << each.channel << each.language;
    }
    int opened = 0;
    // Stands in for the phone's help pages and counts how often they are opened.
    PhoneBridge::Answer("Helpshift", "showFAQs", [&](const BridgeArguments&) {
        ++opened;
        return JsonValue();
    });
    Ref<UIJapanLaw> links = UIItem::Create<UIJapanLaw>(UIManager::GetRectTransformOfLayer(ViewLayer::Popup));
    Frames(3);
    Picture("jp_links");
    Tap(links->Root());
    EXPECT_EQ(opened, 1);
}

TEST_F(CheckerTest, EuropeanConsentTakesTwoBoxes) {
    Switches().UnGroupedSwitch.GDPRSwitch = 1;
    Ref<IPreLoginChecker> checker = Make<GDPRChecker>();
    EXPECT_EQ(checker->CheckingRoutine(), Result::Pending);
    Frame();  // it is laid out
    Tap("mNodeClick1");
    Picture("gdpr");
    // With one box ticked the button doesn't give consent but opens an alert, which has to be
    // closed before the second box can be tapped.
    Tap("mBtn");
    EXPECT_EQ(checker->CheckingRoutine(), Result::Pending);
    Tap("ConfirmBtn");  // what is missing was told
    Tap(Find("mNodeClick2")->Find("mSpr2"));
    Tap("mBtn");
    EXPECT_EQ(checker->CheckingRoutine(), Result::Passed);
    // Consent turns the switch from 1, which asked for it, to 2.
    EXPECT_EQ(Switches().UnGroupedSwitch.GDPRSwitch, 2);
}

}  // namespace
