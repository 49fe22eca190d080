// Opens the common windows with real texts, checks that what they say fits, and saves their pictures.

#include "ui/core/GalleryTest.h"
#include "engine/ui/text/InputField.h"
#include "foundation/utils/time/TimeHelper.h"
#include "ui/alerts/ConfirmDialog.h"
#include "ui/alerts/SetNotificationTimeAlert.h"
#include "ui/alerts/TipDialogs.h"
#include "ui/alerts/UIYesNoAlert.h"
#include "ui/bars/UIActionBarBaseView.h"
#include "ui/loading/LoadingWindow.h"
#include "ui/loading/StopServingView.h"

namespace {

TEST_F(GalleryTest, Alerts) {
    UIManager::CreateConfirmAndCancelAlert(
        "Do you want to give up the city at (512, 300)? Its buildings will be lost.");
    Show("yesno");

    Ref<UIYesNoAlert> body = UIManager::CreateConfirmAlertWithCheckBoxDaily("key", "Spend 500 gold on this?");
    body->SetWarnningTip("Your shield will end.");
    body->SetConfirmBtnRedTipValue(3);
    Show("checkbox");

    auto dialog = UIManager::CreateCustomAlert<ConfirmDialogSimple>();
    dialog->Content->ShowView("Not enough gold", "You don't have enough gold. Would you like to get more?", "Get gold",
                              nullptr);
    Show("dialog");

    UIManager::CreateSimpleCardAlert("Gold", "Buys almost everything, and speeds up the rest.", "icon_gold");
    Show("tip");

    UIManager::ShowNoticeAlert("Each point of your alliance counts for its rank.", "Ranks are told at midnight.");
    Show("notice");
    std::string rules;
    for (int i = 1; i <= 30; ++i) rules += "Rule " + std::to_string(i) + ": be kind to the others.\n";
    UIManager::ShowNoticeAlert(rules);
    Show("notice_long");

    auto room = UIManager::CreateBuyItemSpacAlert("More room", "Your bag holds 50 more items.");
    room->SetIconButton("Buy", "100");
    Show("room");

    // One lacking resource. Its gold has ten digits and still fits an int32_t, which ends at
    // 2,147,483,647.
    struct Lack : IConfirmDialogGoldBuyAdapter {
        std::string GetLackIconName() override { return "icon_gold"; }
        std::string GetLackNumString() override { return "1.2M"; }
        int32_t GetGoldNum() override { return 1'500'000'000; }
    } lack;
    Ref<ConfirmDialog> missing = UIManager::CreateCustomAlert<ConfirmDialog>()->Content;
    // The same adapter serves for all five rows. It lives until the end of the test, so it is
    // still there for the picture even if the dialog keeps a reference.
    for (int i = 0; i < 5; ++i) missing->AddItem(lack);
    missing->ShowView("You lack some resources. Buy them with gold?", "Buy", nullptr);
    Show("lack");
}

TEST_F(GalleryTest, ServiceStopped) {
    auto notice = UIManager::CreateCustomAlert<StopServingView>(ViewLayer::Notice);
    // The end is counted from now, 5400 seconds or an hour and a half ahead, so it lies in the
    // future whenever the test runs.
    notice->Content->SetView(
        "We are updating the game. Read <a href=\"https://example.com/news\">what is new</a> while you wait.",
        TimeHelper::GetLocalTimestampInSec() + 5400);
    Show("stopped");
}

// Checks how the alert limits and reports times. They go in as hours * 100 + minutes: 2230 is
// 22:30, and 730 is 7:30. They come back as four numbers, the start's hour and minutes, then the
// end's.
TEST_F(GalleryTest, QuietHours) {
    auto open = [&](Callback<int32_t, int32_t, int32_t, int32_t> call) {
        Ref<SetNotificationTimeAlert> alert = UIManager::CreateCustomAlert<SetNotificationTimeAlert>()->Content;
        alert->ShowView(2230, 730, call);
        Frames(2);
        return alert;
    };
    open(nullptr);
    Show("quiet_hours");
    // Filled by reference, so it must outlive the alert's call. It stays empty if the button calls
    // nothing, which fails the comparison below.
    std::vector<int32_t> told;
    Ref<SetNotificationTimeAlert> alert =
        open([&](int32_t a, int32_t b, int32_t c, int32_t d) { told = {a, b, c, d}; });
    auto field = [&](const char* name) {
        return alert->Root()->Find(std::string("TransNode/CenterNode/TimeNode/") + name)->Get<InputField>();
    };
    field("StartHour")->SetText("24");
    field("EndMinutes")->SetText("7");
    // An hour of 24 is cut to 23, and a single 7 becomes 07, with no frame run in between.
    EXPECT_EQ(field("StartHour")->GetText() + field("EndMinutes")->GetText(), "2307");
    Tap(alert->Root()->Find("TransNode/BottomNode/mBtnConfirm"));
    // Only the two typed parts have changed: 30 is left from 22:30, and the hour 7 from 7:30.
    EXPECT_EQ(told, (std::vector<int32_t>{23, 30, 7, 7}));
}

// Shares its asset with MailView, so the two differ in their bar. The base's OnCreateProvider runs
// first, because ActionProvider is used right after it.
struct CityView : UIActionBarBaseView {
    CityView() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
    void OnCreateProvider() override {
        UIActionBarBaseView::OnCreateProvider();
        ActionProvider->SetType(EProviderType::Main, *this);
    }
};
struct MailView : UIActionBarBaseView {
    MailView() { SetAsset("uiautonomyview/prefab/uiautonomyview.assetbundle"); }
    void OnCreateProvider() override {
        UIActionBarBaseView::OnCreateProvider();
        ActionProvider->SetType(EProviderType::TITLE_BACK_HELP_NORMALBG_MUTEX, *this)->SetTitle("Mail");
    }
};

TEST_F(GalleryTest, ActionBar) {
    UIManager::CreateActionBarView<MailView>();
    // Opened after the mail view, so that one picture covers the alert together with a bar.
    UIManager::CreateConfirmAlert("Delete all mails that you have read?");
    Show("actionbar");
    UIManager::CreateActionBarView<CityView>();
    Show("actionbar_city");
}

TEST_F(GalleryTest, Waiting) {
    Ref<LoadingWindow> window = UIManager::CreateView<LoadingWindow>(ViewLayer::Cover);
    // The progress belongs to the class, so it is set without the window.
    LoadingWindow::PresentedProgress().SetValue(0.426f);
    window->SetVersion("1.2.3");
    Show("loading");
    window->ShowFeedback();
    UIManager::ShowWaitInterface();
    Frames(3);
    Show("loading_long");
    // Closed by hand, so that it doesn't lie in the pictures of the curtain.
    window->Close();

    UIManager::ShowEnterTransactionCloudAnim();
    // Stops in the middle of the closing; the next picture follows at 0.15 + 0.2 = 0.35.
    Run(0.15);
    Picture("curtain_closing");
    Run(0.2);
    Show("curtain");
    UIManager::ShowEnterTransactionCloudAnim();
    Run(1.5);
    Show("curtain_long");
}

// All four toasts are made before any time runs, so that short and long texts meet in the same
// picture.
TEST_F(GalleryTest, Toasts) {
    UIManager::CreateCommonIconToast("Your research is complete.");
    UIManager::CreateToast("A march has returned with 1,250,000 food and 80,000 iron. Its carriers wait at the gate.");
    UIManager::CreateActivityToast("The traders have come.");
    UIManager::CreateAnnounceToast("The Commander of kingdom 12 has taken the capital!", true);
    Run(2.5);
    Show("toasts");
}

}  // namespace
