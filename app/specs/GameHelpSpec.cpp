/*
 * Opens the help desk and the legal pages for the player. Requests for help look up an FAQ id
 * where needed, announce that the player is leaving the game, and hand over a context that tells
 * the support staff who he is and what state the game is in. It also works before the login, when
 * there may be no systems, player or session. Legal pages depend on the publish channel, and a
 * store may demand its own dialog instead.
 */
#include "app/specs/GameHelpSpec.h"

#include "app/KelGame.h"
#include "app/SystemDump.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/ChannelAlertSpec.h"
#include "config/general/PresentationTables.h"
#include "engine/core/Slot.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "login/session/SessionSystem.h"
#include "net/NetConfig.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/vip/VipSystem.h"
#include "ui/core/UIManager.h"

namespace {

struct Rules {
    bool canShow = true;
};
// Shared by all callers through CanShowPrivateRuleView; true until somebody changes it.
Slot<Rules> rules;

// The player switches to another program, and must return to the same session.
void Leave() { KelGame::IgnoreNextResumeWithReload("Help"); }

// Gold and pay level are judged apart. Exactly 6,000,000 gold is still "paid" and 6,000,001 is
// "whale"; a pay level of 3 adds "r3", and zeros add nothing.
void AddPayTags(HelpShiftHelper::Context& context, const CurrentPlayerModel& player) {
    constexpr int64_t goldOfWhales = 6'000'000;
    if (player.PayTotalGoldNumber > 0) context.AddTag(player.PayTotalGoldNumber > goldOfWhales ? "whale" : "paid");
    if (player.PayLevel > 0) context.AddTag("r" + std::to_string(player.PayLevel));
}

void AddPlayerTags(HelpShiftHelper::Context& context, const PlayerSystem& player) {
    if (Ptr<VipSystem> vip = Systems().Vip(); vip && vip->DataProvider.IsVipActive())
        context.AddTag("VIP" + std::to_string(vip->DataProvider.VipLevel.Value()));
    AddPayTags(context, player.PlayerInfo);
}

// Asks for the server the game talks to and not for the publish channel, which decides about the
// legal pages below.
bool IsOnChineseServer() {
    const EnumTargetServer server = NetConfig::Instance().TargetServer();
    return server == EnumTargetServer::IOS_CN || server == EnumTargetServer::Android_CN;
}

// The host is a reference into NetConfig's LegalPages, so use the site at once and don't keep it.
struct LegalSite {
    const std::string& host;
    const char *agreement, *privacy;
};

// The first match wins, and a channel that is neither Chinese nor Japanese gets the global pages
// in English.
LegalSite LegalSiteOfThisChannel() {
    const auto& hosts = NetConfig::Instance().LegalPages;
    if (PublishHelper::IsKEL_CN_Channel()) return {hosts.China, "/cn/agreement_cn.html", "/cn/privacy_cn.html"};
    if (PublishHelper::IsJapanChannel()) return {hosts.Japan, "/contract.html", "/privacy_policy.html"};
    return {hosts.Global, "/html/tos/en.html", "/html/pp/en.html"};
}

}  // namespace

void GameHelpSpec::ShowHelpTips(const std::string& content, const std::string& bottomTip) {
    UIManager::ShowNoticeAlert(content, bottomTip);
}
void GameHelpSpec::ShowHelpTips(const std::string& content, const std::string& ratioTip, const std::string& faqId) {
    UIManager::ShowNoticeAlert(content, ratioTip, faqId);
}

void GameHelpSpec::ShowFaq() {
    Leave();
    HelpShiftHelper::ShowFAQ(GetDefaultContext());
}

// An id without a row falls back to the whole FAQ. That return comes before Leave, because ShowFaq
// calls it itself.
void GameHelpSpec::ShowFAQSection(int32_t helpLinkId) {
    const std::string id = HelpLinkId2FaqID(helpLinkId);
    if (id.empty()) return ShowFaq();
    Leave();
    HelpShiftHelper::ShowFAQSection(id, GetDefaultContext());
}

void GameHelpSpec::ShowSingleFAQByHelpLinkId(int32_t helpLinkId) {
    const std::string id = HelpLinkId2FaqID(helpLinkId);
    if (id.empty()) return ShowFaq();
    ShowSingleFAQByPublicId(id);
}

void GameHelpSpec::ShowSingleFAQByPublicId(const std::string& publishId) {
    // Must come before the help desk opens, so that the return to the game is already expected.
    Leave();
    HelpShiftHelper::ShowSingleFAQ(publishId, GetDefaultContext());
}

void GameHelpSpec::ShowConversationWithTag(const std::string& faqTag) {
    Leave();
    HelpShiftHelper::ShowConversationWithTag(GetDefaultContext(faqTag));
}

void GameHelpSpec::ShowConversationWithLogin(const std::string& faqTag) {
    Leave();
    HelpShiftHelper::Context context = GetDefaultContext(faqTag);
    HelpShiftHelper::ShowConversationWithTag(context.AddTag("loading"));
}

// An empty text means that the table has no such row; callers test for that.
std::string GameHelpSpec::HelpLinkId2FaqID(int32_t linkId) {
    auto row = Help_LinkConfig::GetDataById(linkId);
    return row ? std::to_string(row->Help_Id) : "";
}

// Does more than collect: with a known GameUid it also tells the help desk who the user is. The
// caller's tag is added first, and an empty one is left out.
HelpShiftHelper::Context GameHelpSpec::GetDefaultContext(const std::string& tag) {
    HelpShiftHelper::Context context;
    if (!tag.empty()) context.AddTag(tag);
    context.AddTag("kel3d");
    const Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;
    if (player != nullptr) AddPlayerTags(context, *player);
    if (IsOnChineseServer()) context.AddTag("国服");  // "Chinese server"
    // Before a login there is no player.
    if (Ptr<SessionSystem> session = HasSystems() ? Systems().Session() : nullptr; session != nullptr) {
        const UserSession& user = session->User();
        const std::string name = player != nullptr ? player->PlayerInfo.Name.Value() : "";
        // The name may be empty if there is no player yet, but without an id nothing is set.
        if (!user.GameUid.empty()) HelpShiftHelper::SetUserInfo(user.GameUid, name);
        context.AddTag("s" + std::to_string(user.CurrentServerId));
    }
    context.AddTag(PublishHelper::ChannelId());
    context.fields["client_login_log"] = LoadingEvent::DumpLoadingLog();
    context.fields["system_dump"] = SystemDumper::DumpAsString(EnumSystemDebugReportStyle::Brief);
    return context;
}

// Returns a reference, so callers set the rule through it as well as read it.
bool& GameHelpSpec::CanShowPrivateRuleView() { return rules->canShow; }

// The store's dialog comes first and replaces the web page. Otherwise host and path are joined, as
// in the Japanese host with "/contract.html"; the page for children is on the Chinese host
// whatever the channel.
void GameHelpSpec::ShowAgreementAndPrivate(EnumAgreementAndPrivate index) {
    if (ChannelAlertSpec::HandleOppoRuleDialog(index)) return;
    const LegalSite site = LegalSiteOfThisChannel();
    switch (index) {
        case EnumAgreementAndPrivate::Agreemnet: return PlatformHelper::OpenURL(site.host + site.agreement);
        case EnumAgreementAndPrivate::Private: return PlatformHelper::OpenURL(site.host + site.privacy);
        case EnumAgreementAndPrivate::Child:
            return PlatformHelper::OpenURL(NetConfig::Instance().LegalPages.China + "/cn/child_cn.html");
    }
}
