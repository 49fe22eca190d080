/*
 * Checks the rules of display by worked examples, and in a running game what Chinese stores refuse
 * to guests and minors. Amounts depend on a shared mode, so their test sets language and channel,
 * announces the session and lets frames pass before it compares. The store test changes one player
 * step by step, and each expectation rests on the steps before it.
 */
#include "app/SystemRegistration.h"
#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/ChannelAlertSpec.h"
#include "app/specs/GameSpecMgr.h"
#include "app/specs/ResourceSpec.h"
#include "app/specs/RewardSpec.h"
#include "app/specs/SmallSpecs.h"
#include "devserver/PlayTest.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"

namespace {

using SpecsTest = EngineTest;

TEST_F(SpecsTest, LargeAmountsAreShort) {
    struct Case {
        double amount;
        const char *normal, *simplified, *traditional;
    };
    // 1299 lies between the two steps and is shortened in one mode alone; 999999 would show
    // rounding, and 5e21 a suffix beyond the last.
    const Case cases[] = {
        {999, "999", "999", "999"},
        {1299, "1.2K", "1299", "1299"},
        {12.5, "13", "13", "13"},
        {-5000, "-5000", "-5000", "-5000"},
        {999999, "999.9K", "99.9万", "99.9萬"},
        {123456789, "123.4M", "1.2亿", "1.2億"},
        {5e21, "5000.0E", "5000000000.0万亿", "5000000000.0萬億"},
    };
    // The pointer to member picks the column this player must see. The third has an English client
    // in a China channel, and the fourth proves that Traditional Chinese outweighs such a channel.
    const struct {
        const char *language, *channel;
        const char* Case::* text;
    } players[] = {{"en", "de_rered_or", &Case::normal},
                   {"zh_CN", "de_rered_or", &Case::simplified},
                   {"en", "kel_appstore_37game", &Case::simplified},
                   {"zh_TW", "kel_appstore_37game", &Case::traditional}};
    for (const auto& player : players) {
        LocalizationService::Instance().SetCurrentLanguageAbbr(player.language);
        PublishHelper::SetChannelId(player.channel);
        // Fired through the manager instead of calling QueryMode, so that the listener's
        // registration is tested as well.
        GameSpecMgr::Instance().Fire(GameSpecEvent::SessionInit);
        // Without these frames the listener wouldn't have run, and the amounts would still follow
        // the previous player's mode.
        Frames(2);
        for (const Case& each : cases)
            EXPECT_EQ(ResourcePresentSpec::GetFormattedResourceString(each.amount), each.*player.text);
    }
    // Money is written alike in all modes; the last player's is still set here.
    EXPECT_EQ(ResourcePresentSpec::GetFormattedMoney(0), "0");
    EXPECT_EQ(ResourcePresentSpec::GetFormattedMoney(0.5), ".5");
    EXPECT_EQ(ResourcePresentSpec::GetFormattedMoney(12.3), "12.3");
}

TEST_F(SpecsTest, CountdownsShowDaysAndClock) {
    // 86399 and 86400 are the two sides of a full day; 176461 is 2 * 86400 + 3600 + 60 + 1.
    const std::pair<int32_t, const char*> cases[] = {
        {0, "00:00:00"}, {-5, "00:00:05"}, {86399, "23:59:59"}, {86400, "1d 00:00:00"}, {176461, "2d 01:01:01"}};
    for (const auto& [seconds, text] : cases) EXPECT_EQ(TimeSpec::SecondsToTimeString(seconds), text);
}

TEST_F(SpecsTest, AnIdTellsTheKindOfReward) {
    // 3010000 and 1000000000 lie one past the end of a range. 12345 and 100001 reach theirs only
    // while no table has these ids.
    const std::pair<int32_t, int32_t> cases[] = {{3, 3},      {150, 21},    {3000001, 27},   {3010000, 999},
                                                 {12345, 41}, {100001, 50}, {200000000, 23}, {1000000000, 999}};
    for (const auto& [id, kind] : cases) EXPECT_EQ(static_cast<int32_t>(RewardSpec::GetRewardType(id)), kind) << id;
    EXPECT_EQ(RewardSpec::GetRewardTypeByName("Gold"), EnumRewardType::R_UNKNOWN);
    EXPECT_EQ(RewardSpec::GetPicByType(EnumRewardType::R_EXP, -1), "item505");
    EXPECT_EQ(RewardSpec::GetPicByType(EnumRewardType::R_EXP, 0), "icon_exp");
}

using StoreRulesTest = PlayTest;

TEST_F(StoreRulesTest, ChineseStoresStopGuestsAndMinors) {
    using ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO, ChannelAlertSpec::IsKEL_CN_UnAdult_CANDO;
    Ref<SettingSystem> settings = SystemSlot<SettingSystem>::Of(Systems()) = Make<SettingSystem>(Systems());
    Systems().Player()->Bind_Weixin.SetValue(true);
    CertificationController& certification = Systems().Player()->CertificationController;
    certification.Status = EnumIDIdentifyStatus::NO_VALIDATION;

    // The same player is asked before and after the channel changes, so the channel alone makes
    // the difference.
    EXPECT_FALSE(IsKEL_CN_LEGAL_GUEST_CANTDO());
    PublishHelper::SetChannelId("kel_android_cn");
    EXPECT_TRUE(IsKEL_CN_LEGAL_GUEST_CANTDO());
    Press(Lang::GetString("confirm"));
    // With an account bound, being a guest is no longer the reason; the switch then brings up the
    // next one, the missing certification.
    settings->AccountBindProvider.UpdateBindData(*Make<AccountBindData>(EnumBindPlatform::Glacier, "5"));
    certification.CertificationSwitch = true;
    EXPECT_TRUE(IsKEL_CN_LEGAL_GUEST_CANTDO());
    Press("前往认证");
    certification.Status = EnumIDIdentifyStatus::VALIDATION_LOW_14;
    // Certified as a minor, he passes the first rule and is stopped by the second.
    EXPECT_FALSE(IsKEL_CN_LEGAL_GUEST_CANTDO());
    EXPECT_TRUE(IsKEL_CN_UnAdult_CANDO());
    Run(0.5);
    Look("minor");
    // With the switch off, the same minor is no longer stopped.
    certification.CertificationSwitch = false;
    EXPECT_FALSE(IsKEL_CN_UnAdult_CANDO());
}

}  // namespace
