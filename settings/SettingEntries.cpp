/*
 * Builds the list of settings from one table, in which each row has a text, an icon, a test for
 * who sees it and a function for the click. GetSettingEntries runs the tests anew on each call and
 * keeps the order of the table. Tests and clicks carry no state of their own: they ask the
 * channel, the tuning data and the systems at the moment they run, so a changed switch counts at
 * the next call.
 */
#include "settings/SettingEntries.h"

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/legal/JpLawViews.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "settings/DownloadView.h"
#include "settings/InnerSettingView.h"
#include "settings/LanguageSettingView.h"
#include "settings/RedemptionCodeView.h"
#include "settings/SearchView.h"
#include "settings/SettingController.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/RetrieveAccount.h"
#include "settings/blocklist/ChatShieldUnlockView.h"
#include "settings/moderators/ModView.h"
#include "settings/rating/RateAppTipView.h"
#include "ui/core/UIManager.h"

namespace {

using Entry = EnumSettingEntry;

// ---- who sees an entry ----

bool Always() { return true; }
bool IsMod() { return Me().IsMod(); }
// The table takes plain functions, so the opposite of IsMod needs one of its own.
bool IsNoMod() { return !IsMod(); }
bool IsHuaweiShop() { return PublishHelper::IsKEL_Android_HUAWEI_GLOBAEL(); }

bool CanChooseLanguage() {
    return !PublishHelper::IsKEL_IOS_CN() && !PublishHelper::IsKEL_Android_CN() &&
           !PublishHelper::IsKEL_ThirdChannel_Android_CN();
}

bool CanRate() {
    // The same conditions as in SettingController::ShowRateAppView, but without its limit of once
    // a day. OpenRating clears the switch, and so removes the entry.
    return Tuning().MixedInfo.ScoreSwitch &&
           (PublishHelper::IsGooglePlay() || PublishHelper::IsKEL_IOS() || PublishHelper::IsJapanChannel());
}

bool HasCommunity() {
    // The switch alone isn't enough: both the channel and the language in use must be Japanese.
    return Tuning().Switch.ItemSwitch.JapaneseLawSwitch == 1 && PublishHelper::IsJapanChannel() &&
           LocalizationService::Instance().IsJapanese();
}

bool LacksCertification() {
    // Any other status hides the entry, so it goes once the certification has moved on from
    // NO_VALIDATION.
    return PublishHelper::IsKEL_CN_Channel() && !PublishHelper::IsKEL_ThirdChannel_Android_CN() &&
           Systems().Player()->CertificationController.Status == EnumIDIdentifyStatus::NO_VALIDATION;
}

// ---- what an entry does ----

void OpenRating() {
    // Runs when the view reports a rating. The cleared switch hides this entry in the next list,
    // and also stops SettingController::ShowRateAppView.
    const Callback<SFSObject> onRated = [](const SFSObject&) { Tuning().MixedInfo.ScoreSwitch = false; };
    RateAppTipView::Open(EnumScoreType::SETTING_BTN, onRated);
}

void SwitchChannelAccount() {
    // Two rows share this function, one for Huawei's shop and one for another channel, so the shop
    // is asked for again here.
    if (!IsHuaweiShop()) return ThirdChannelLoginHelper::ChannelReLogin();
    const Callback<> login = [] {
        // Looked up only when the login is to start. If the channel has no login object, nothing
        // happens.
        if (Ptr<IThirdChannelLogin> shop = ThirdChannelLoginHelper::ChannelLogin()) shop->DoChannelSDKLogin();
    };
    // With a bound account a plain confirmation is enough. Without one the handler gives its own
    // warning, and gets the login to go on with.
    if (Systems().Setting()->HasBoundAccount())
        UIManager::CreateConfirmAlert(Lang::GetString(105294), login);  // "You leave this city and go on with the..."
    else
        AccountBindHandler::WarnOfNoWayBack(login);
}

// The lambdas in the table turn into these plain pointers only because they capture nothing. A row
// that needs data has to fetch it inside its function.
struct Row {
    Entry Type;
    const char *Name, *Icon;
    bool (*IsShown)();
    void (*Click)();
};

// The order here is the order of the list. Type isn't unique: the two rows for Contacts have
// opposite tests, so exactly one of them is shown, and the two for SwitchAccount belong to
// different channels. A new row needs a test that doesn't overlap with others of its type, or the
// entry appears twice.
const Row rows[] = {
    {Entry::Account, "105253", "fans_event_icon", &Always,  // "Account"
     [] { Systems().Setting()->ShowAccountBindView(); }},
    {Entry::SwitchAccount, "105282", "fans_event_icon",  // "Switch account"
     &PublishHelper::IsKEL_Android_YYB_CN, &SwitchChannelAccount},
    {Entry::SwitchAccount, "huawei_login", "fans_event_icon", &IsHuaweiShop, &SwitchChannelAccount},
    {Entry::Language, "102910", "icon_languageSetting", &CanChooseLanguage, &LanguageSettingView::Open},  // "Language"
    {Entry::Notification, "101217", "setconfig_push_pic", &Always,  // "Notifications"
     [] { InnerSettingView::Open(EnumUserPreferGroup::UnAlliance); }},
    {Entry::Options, "101343", "icon_gear", &Always,  // "Options"
     [] { InnerSettingView::Open(EnumUserPreferGroup::Normal); }},
    {Entry::Search, "115269", "search_icon", &Always, &SearchView::Open},  // "Search"
    {Entry::Contacts, "132005", "mange-mod", &IsMod, &ModView::Open},      // "Moderators"
    {Entry::Contacts, "contact_customer_service_text", "contact-mod", &IsNoMod, &GameHelpSpec::ShowFaq},
    {Entry::BlackList, "101219", "block", &Always, &ChatShieldUnlockView::Open},  // "Block list"
    {Entry::Rating, "score_text", "set_icon", &CanRate, &OpenRating},
    {Entry::RedemptionCode, "redemption_code_text", "icon_redemption_code",
     [] { return Tuning().Switch.RetainTest_ExchangeShow; },
     [] { RedemptionCodeView::Open(RedemptionCodeView::EnumCodeType::enRedemptionCode); }},
    {Entry::RegionalSpreadingCode, "161030", "icon_redemption_code",  // "Flyer code"
     [] { return Tuning().Switch.RegionalSpreadingCodeSwitch; },
     [] { RedemptionCodeView::Open(RedemptionCodeView::EnumCodeType::enRegionalSpreadingCode); }},
    // "Gold balance"
    {Entry::GoldInventory, "gold_history_01", "ui_gold_big", &Always,
     [] { UIManager::CreateActionBarView<JapanGoldView>(); }},
    // "brasswick" is the game's page in the community's app.
    {Entry::PlayerCommunity, "player_community", "Setting_PlayerCommunity_btn", &HasCommunity,
     [] { PlatformHelper::OpenPlayerCommunity("brasswick"); }},
    {Entry::Download, "download1", "download", &Always, [] { DownloadView::Open(); }},  // "Download"
    {Entry::Certification, "certification_entry", "certification_icon", &LacksCertification,
     [] { Systems().Player()->CertificationController.ShowCertificationView(); }},
    {Entry::RetrieveAccount, "CN_ZhaoHuiZhangHao_1", "icon_find_account",  // "Find my account"
     &PublishHelper::IsIOSCN_AndUnConnect_IOSGlobal, &RetrieveAccount::Open},
};

}  // namespace

std::vector<SettingEntry> GetSettingEntries() {
    std::vector<SettingEntry> entries;
    // The text is looked up on each call, so a list made earlier keeps the language it was made
    // in.
    for (const Row& row : rows)
        if (row.IsShown()) entries.push_back({row.Type, Lang::GetString(row.Name), row.Icon, row.Click});
    return entries;
}
