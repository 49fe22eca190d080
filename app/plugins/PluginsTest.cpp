#include "app/notifications/NotificationSystem.h"
#include "app/platform/DisplayModeHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/plugins/PluginManager.h"
#include "app/plugins/Trackers.h"
#include "engine/device/PhoneBridge.h"
#include "engine/test/EngineTest.h"

namespace {

class PluginsTest : public EngineTest {
protected:
    // The line holds the method but not the class, so logEvent of Facebook and of Firebase differ
    // only by position and parameters. The handler keeps the method pointer and not a copy, so
    // pass a literal. Example: the arguments BuyMonthcardNum, 1.5 and {} give "logEvent
    // BuyMonthcardNum 1.5 {}".
    void Hear(const char* className, const char* method) {
        PhoneBridge::Answer(className, method, [this, method](const BridgeArguments& arguments) {
            std::string line = method;
            for (const JsonValue& each : arguments) line += " " + (each.ToText().empty() ? each.Text() : each.ToText());
            mCalls.push_back(line);
            return JsonValue();
        });
    }
    std::vector<std::string> mCalls;
};

TEST_F(PluginsTest, TheChannelDecidesWhichServicesStart) {
    // These five are expected on each channel below, in this order; what a channel adds comes
    // after them, so kel_cn_oppo with no additions expects exactly this list.
    const std::vector<std::string> all = {"Bugly", "Helpshift", "Facebook", "AppsFlyer", "WeChat"};
    PhoneBridge::Answer("org.petrel.utils.DeveiceUtil", "IsSupportGameServices",
                        [](const BridgeArguments&) { return JsonValue(true); });
    struct {
        const char* channel;
        std::vector<std::string> more;
    } const cases[] = {{"de_rered_or", {"FCM"}},
                       {"kel_cn", {"ReYun"}},
                       {"kel_appstore_cn", {"ReYun"}},
                       {"kel_cn_oppo", {}},
                       {"qv_ivo_gp", {"FCM", "PoCo"}}};
    // A fresh PluginManager for each case keeps one channel's list out of the next. Setup isn't
    // called: the choice is complete after OnCreate.
    for (const auto& each : cases) {
        PublishHelper::SetChannelId(each.channel);
        auto plugins = Node::Create("")->Add<PluginManager>();
        plugins->OnCreate();
        std::vector<std::string> expected = all;
        expected.insert(expected.end(), each.more.begin(), each.more.end());
        EXPECT_EQ(plugins->Names(), expected) << each.channel;
    }
}

TEST_F(PluginsTest, EachServiceHearsTheMomentInItsOwnWords) {
    Hear("Facebook", "logEvent");
    Hear("Firebase", "setUserId");
    Hear("Firebase", "logEvent");
    Hear("AppsFlyer", "setCustomerUserId");
    Hear("AppsFlyer", "sendEvent");
    PublishHelper::SetChannelId("de_rered_or");
    // Each event goes to a newly made tracker, which shows that a tracker needs nothing from an
    // earlier call.
    for (auto make : {MakeFBTracker, MakeFirebaseTracker, MakeAppsTracker}) {
        make()->TriggerEventRegistCompleted("42");
        make()->TriggerEvent(AnalyticsEvent::BuyMonthcardNum, 1.5f);
    }
    // The same 1.5 arrives in three forms: as Facebook's value to sum, as a JSON number for
    // Firebase and as text for AppsFlyer. The user's id comes before the event that belongs to it.
    EXPECT_EQ(mCalls, (std::vector<std::string>{
                          R"(logEvent fb_mobile_complete_registration null {"fb_content_id":"42","fb_currency":"USD"})",
                          R"(logEvent BuyMonthcardNum 1.5 {})",
                          R"(setUserId 42)",
                          R"(logEvent CompletedRegist {"userId":"42"})",
                          R"(logEvent BuyMonthcardNum {"BuyMonthcardNum":1.5})",
                          R"(setCustomerUserId 42)",
                          R"(sendEvent af_complete_registration {"af_customer_user_id":"42"})",
                          R"(sendEvent BuyMonthcardNum {"af_content_id":"1.5"})",
                      }));
    // The handlers stay registered, so a purchase that was reported after all would show up in the
    // emptied list.
    mCalls.clear();
    PublishHelper::SetChannelId("kel_appstore");  // that store reports purchases itself
    MakeFBTracker()->TriggerEventClickPurchase("4.99", "gift");
    EXPECT_TRUE(mCalls.empty());
}

TEST_F(PluginsTest, RemindersHaveIdsOfTheirKind) {
    using namespace NotifyIdProviderFactory;
    // 6 and 2 end up as 1000000 + 6 * 100 + 2; the other three add their number to a base of their
    // own kind.
    EXPECT_EQ(QueueIdProvider(6, 2).id, 1000602);
    EXPECT_EQ(RewardIdProvider(1021).id, 2001021);
    EXPECT_EQ(RtsIdProvider(1202).id, 3001202);
    EXPECT_EQ(OtherNotifyIdProvider(7).id, 5000007);
}

TEST_F(PluginsTest, ANavigationBarThatWasShownComesBackAfterAPause) {
    Hear("com.petrel.displaymode.DisplayModeHelper", "SetNavigationBarVisible");
    DisplayModeHelper::OnApplicationInitialize(true);
    DisplayModeHelper::OnApplicationResume();
    // Thirty frames are enough for the bar to be hidden and shown again; the eight used further
    // down stop in between.
    Frames(30);
    EXPECT_EQ(mCalls, (std::vector<std::string>{"SetNavigationBarVisible false", "SetNavigationBarVisible true"}));
    DisplayModeHelper::OnApplicationResume();  // it runs already
    Frames(30);
    EXPECT_EQ(mCalls.size(), 2u);
    // Only a pause arms the next resume: the second round adds one more hide and show, which makes
    // four calls.
    DisplayModeHelper::OnApplicationPause();
    DisplayModeHelper::OnApplicationResume();
    Frames(30);
    EXPECT_EQ(mCalls.size(), 4u);
    EXPECT_TRUE(DisplayModeHelper::NavigationBarVisible());
    // Away again while it is hidden for a moment.
    DisplayModeHelper::OnApplicationPause();
    DisplayModeHelper::OnApplicationResume();
    Frames(8);
    EXPECT_FALSE(DisplayModeHelper::NavigationBarVisible());
    // The bar is hidden at this pause, yet it must come back: the momentary state may not be taken
    // for the player's wish.
    DisplayModeHelper::OnApplicationPause();
    DisplayModeHelper::OnApplicationResume();
    Frames(30);
    EXPECT_TRUE(DisplayModeHelper::NavigationBarVisible());
    // He switches it off while it is about to come back.
    DisplayModeHelper::OnApplicationPause();
    DisplayModeHelper::OnApplicationResume();
    Frames(8);
    // His own choice has to win over the return that is still pending.
    DisplayModeHelper::SetNavigationBarVisible(false);
    Frames(30);
    EXPECT_FALSE(DisplayModeHelper::NavigationBarVisible());
}

TEST_F(PluginsTest, OnlyMessagesOfTheHelpDeskGoToIt) {
    Hear("Helpshift", "registerDeviceToken");
    Hear("Helpshift", "handlePushNotification");
    const auto yes = [](const BridgeArguments&) { return JsonValue(true); };
    PhoneBridge::Answer("org.petrel.utils.DeveiceUtil", "IsSupportGameServices", yes);
    PhoneBridge::Answer("Firebase", "start", yes);
    PublishHelper::SetChannelId("de_rered_or");
    auto plugins = Node::Create("")->Add<PluginManager>();
    plugins->OnCreate();
    plugins->Setup();
    PhoneBridge::Tell("OnTokenReceived", "t1");
    // The origin is compared with its case, so "Helpshift" is not passed on, while "helpshift" is,
    // with its whole text unchanged.
    PhoneBridge::Tell("OnMessageReceived", R"({"origin":"Helpshift"})");
    PhoneBridge::Tell("OnMessageReceived", R"({"origin":"helpshift","id":"7"})");
    Frames(2);
    EXPECT_EQ(mCalls, (std::vector<std::string>{"registerDeviceToken t1",
                                                R"(handlePushNotification {"origin":"helpshift","id":"7"})"}));
}

}  // namespace
