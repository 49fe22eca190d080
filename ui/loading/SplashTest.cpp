/*
 * Checks which notices the splash shows for several stores, and when it hands over to the game.
 * Channel and language are set before a splash is created, because it chooses its first page while
 * it opens. Time then runs to just before and just after the expected end, with a counter in place
 * of the game; the last test starts the game itself.
 */
#include "ui/loading/Splash.h"

#include "app/StartProgress.h"
#include "app/platform/PublishHelper.h"
#include "devserver/ServerTest.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "ui/core/GalleryTest.h"

namespace {

struct SplashTest : GalleryTest {
    int entered = 0;

    Ref<SplashVideoDelgate> Open(const std::string& channel) {
        PublishHelper::SetChannelId(channel);
        Ref<SplashVideoDelgate> splash = UIManager::CreateView<SplashVideoDelgate>(ViewLayer::Cover);
        splash->OnEnd = [this] { ++entered; };
        return splash;
    }
    // The notices that a player sees, by their nodes' names.
    static std::string Notices(Ptr<SplashVideoDelgate> splash) {
        // Each name is followed by a space, in the order of the list below, so the expected
        // strings need that order and a space at the end.
        std::string seen;
        for (const char* name : {"mCnLawNode", "mCnHuaWeiLawNode", "mLblAndroidCnTip", "mBiLiLogoNode"})
            if (splash->Root()->Find(name)->IsActive()) seen += std::string(name) + " ";
        return seen;
    }
};

TEST_F(SplashTest, EachStoreShowsItsNoticesForTwoSeconds) {
    const struct {
        const char *channel, *language, *notices;
    } cases[] = {
        {"qv_ivo_gp", "en", ""},
        {"qv_ivo_gp", "zh_CN", "mCnLawNode "},
        {"kel_android_cn", "en", "mCnLawNode mLblAndroidCnTip "},
        {"kel_cn_huawei", "zh_CN", "mCnLawNode mCnHuaWeiLawNode "},
    };
    for (const auto& each : cases) {
        UserDefaultSecured::SetStringForKey("preferred-language", each.language);
        entered = 0;
        Ref<SplashVideoDelgate> splash = Open(each.channel);
        EXPECT_EQ(Notices(splash), each.notices) << each.channel;
        Frames(2);
        Picture(std::string("splash_") + each.channel + "_" + each.language);
        // Stays below the page's 2 seconds; the next 0.3 passes them, as 1.8 + 0.3 = 2.1.
        Run(1.8);
        EXPECT_EQ(entered, 0);
        Run(0.3);
        EXPECT_EQ(entered, 1);
        EXPECT_FALSE(splash);
    }
}

TEST_F(SplashTest, OneStoreShowsItsLogoAndThenTheNotice) {
    Ref<SplashVideoDelgate> splash = Open("kel_cn_bili");
    EXPECT_EQ(Notices(splash), "mBiLiLogoNode ");
    Frames(2);
    Picture("splash_bili");
    Run(2.1);
    EXPECT_EQ(Notices(splash), "mCnLawNode ");
    // The second page ends 3 seconds after the start: 2.1 + 0.7 = 2.8 is too early, and 0.3 more
    // makes 3.1.
    Run(0.7);
    EXPECT_EQ(entered, 0);
    Run(0.3);
    EXPECT_EQ(entered, 1);

    splash = Open("kel_cn_bili");
    splash->Close();
    // Longer than both pages together, so a timer that survived Close would have raised the count.
    Run(4);
    EXPECT_EQ(entered, 1) << "a splash that was closed starts no game";
}

using StartTest = ServerTest;

TEST_F(StartTest, TheGameBeginsAfterTheSplash) {
    KelGame::Instance()->ShowSplash();
    Run(1.9);
    EXPECT_FALSE(StartProgress::HasReached("window"));
    Run(0.2);
    EXPECT_TRUE(StartProgress::HasReached("window"));
}

}  // namespace
