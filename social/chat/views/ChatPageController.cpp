#include "social/chat/views/ChatPageController.h"

#include "activities/alliances/allianceinteract/ActivityAllianceInteract.h"
#include "activities/alliances/bigsmash/BigSmashActivity.h"
#include "activities/alliances/buildboat/ActivityBuildBoat.h"
#include "activities/framework/ActivityDataProvider.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/games/toyadventure/ActivityToyAdventure.h"
#include "activities/games/valentine2021/ActivityValentine2021.h"
#include "activities/kingdom/anniversaryreport/AnniversaryReport.h"
#include "activities/kingdom/universalcelebration/ActivityUniversalCelebration.h"
#include "activities/kingdom/vote/ActivityVote.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/views/ChatMenu.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapSystem.h"

namespace Chat {
namespace {

using enum EnumActivityEventType;

void OpenEvent(EnumActivityEventType type) { Systems().Activity()->ShowActivityView(type); }

// What a click on messages of this kind of post opens.
struct Route {
    EnumPostType Post;
    EnumActivityEventType Event;  // 0: it needs none
    enum { Anybody, Members } For;
    enum { Menu, Toast, Alert } WhileClosed;  // what shows while the event isn't running
    enum { Nowhere, Singly, Anywhere } Away;  // where it is refused: in the single PVP, or on any other server
    void (*Go)(const Ref<IMMsgItem>& message);
    const char* Refusal = "E17003";  // "This works only in your own kingdom."
};
const Route routes[] = {
    {POST_TYPE_ASSEMBLE,
     {},
     Route::Members,
     Route::Menu,
     Route::Singly,
     [](const Ref<IMMsgItem>&) { Systems().WorldMap()->ShowAllianceWarView(); }},
    {POST_TYPE_NEWYEAR_RTS, kEventTypeNewYearRts, Route::Members, Route::Menu, Route::Singly,
     [](const Ref<IMMsgItem>&) { OpenEvent(kEventTypeNewYearRts); }},
    {POST_TYPE_BOATRACE, kEventTypeBoatRace, Route::Members, Route::Menu, Route::Singly,
     [](const Ref<IMMsgItem>&) { OpenEvent(kEventTypeBoatRace); }},
    {POST_TYPE_BUILD_BOAT, kEventBuildBoat, Route::Members, Route::Menu, Route::Singly,
     [](const Ref<IMMsgItem>&) {
         if (const auto event = GetActivity<BuildBoat::ActivityBuildBoat>()) event->IsJumpFromAllianceChat = true;
         OpenEvent(kEventBuildBoat);
     }},
    {POST_TYPE_ALLIANCE_INTERACT, kEventAllianceInteract, Route::Members, Route::Toast, Route::Anywhere,
     [](const Ref<IMMsgItem>& message) {
         if (message->IsSelfMsg) return ToastOf("AllianceInteract_16");  // "That is your own request."
         if (const auto event = GetActivity<AllianceInteract::ActivityAllianceInteract>())
             event->RechargeSomeOne(message->Uid);
     },
     "alien_defend25"},  // "Return to your own kingdom first."
    {POST_TYPE_BIGSMASH, kEventTypeBigSmash, Route::Anybody, Route::Toast, Route::Singly,
     [](const Ref<IMMsgItem>& message) {
         UIManager::BackToUIMain();
         if (const auto event = GetActivity<BigSmash::BigSmashActivity>()) event->JumpToTroopMemberUid = message->Uid;
         OpenEvent(kEventTypeBigSmash);
     }},
    // The server decides which packets can be opened, also after the event.
    {POST_TYPE_RED_PACKAGE,
     {},
     Route::Anybody,
     Route::Menu,
     Route::Anywhere,
     [](const Ref<IMMsgItem>& message) {
         if (const auto event = GetActivity<UniversalCelebration::ActivityUniversalCelebration>())
             event->ShowRedPackage(message);
     }},
    {POST_TYPE_TOY_ADVENTURE, kEventTypeToyAdventure, Route::Anybody, Route::Alert, Route::Singly,
     [](const Ref<IMMsgItem>& message) {
         const auto event = GetActivity<ToyAdventure::ActivityToyAdventure>();
         // "You have a team already."
         if (event && event->HasTeam()) return void(UIManager::CreateConfirmAlert(Lang::GetString("toyadventure97")));
         if (event) event->JoinTeam(message->AttachmentId, /*isFromChat=*/true);
     }},
    {POST_TYPE_VALENTINE2021, kEventValentine2021, Route::Anybody, Route::Toast, Route::Nowhere,
     [](const Ref<IMMsgItem>&) {
         if (const auto event = GetActivity<Valentine2021::ActivityValentine2021>()) event->IsTeamListAsked = true;
         OpenEvent(kEventValentine2021);
     }},
    {POST_TYPE_VOTE, kEventTypeVote, Route::Anybody, Route::Toast, Route::Singly,
     [](const Ref<IMMsgItem>&) {
         UIManager::BackToUIMain();
         if (const auto event = GetActivity<Votes::ActivityVote>()) event->ShowView();
     }},
    {POST_TYPE_ANNIVERSARY_REPORT, kEventTypeAnniversaryReport, Route::Anybody, Route::Alert, Route::Anywhere,
     [](const Ref<IMMsgItem>& message) {
         const auto event = GetActivity<AnniversaryReports::AnniversaryReport>();
         if (!event) return;
         event->ShowShareAnniversaryReportView(message->Uid, message->Name);
         event->ReadSharedReport(ChatPageController::KeyOf(*message));
     }},
};

// The row for a click on the message. None: the click opens the menu.
const Route* RouteOf(const IMMsgItem& message) {
    for (const Route& each : routes) {
        if (each.Post != message.Post) continue;
        const bool isClosed = each.Event != EnumActivityEventType{} && !IsActivityOpen(each.Event);
        const bool isForHim = each.For == Route::Anybody || Me().IsInAlliance();
        return isForHim && (!isClosed || each.WhileClosed != Route::Menu) ? &each : nullptr;
    }
    return nullptr;
}

void TellWhyClosed(const Route& route) {
    const Ptr<IGameActivity> event = Systems().Activity()->DataProvider().TryGetGameActivity(route.Event);
    const std::string why = event && !event->IsUnlock()
                                ? Lang::GetString(Lang::NeedsCommandCenter, event->GetInfo().UnlockMainCityLv)
                                : Lang::GetString("blog_activity_not_open");
    route.WhileClosed == Route::Alert ? void(UIManager::CreateConfirmAlert(why)) : UIManager::CreateToast(why);
}

}  // namespace

void ChatPageController::ClickMessageHandler(Ptr<Node> showNode, const Ref<IMMsgItem>& message) {
    const Route* route = RouteOf(*message);
    if (!route) {
        mChatMenu->InitMenu(mChatContext, message);
        mChatMenu->Show();
        mChatMenu->SetMenuPosition(showNode);
        return;
    }
    const UserSession& session = User();
    if ((route->Away == Route::Singly && session.IsSinglePVP()) ||
        (route->Away == Route::Anywhere && session.IsInAnyCrossServerState()))
        return void(UIManager::CreateConfirmAlert(Lang::GetString(route->Refusal)));
    if (route->Event != EnumActivityEventType{} && !IsActivityOpen(route->Event)) return TellWhyClosed(*route);
    route->Go(message);
    if (message->IsShareAnniversaryReport()) mChatContext->NotifyHandler();  // it is read now
}

void ChatPageController::ShowPlayerInfo(const std::string& uid) { Systems().Player()->ShowPlayerInfoView("", uid); }

std::string ChatPageController::KeyOf(const IMMsgItem& message) {
    return Format("{0}_{1}_{2}", message.Uid, message.ChannelId, message.SequenceId);
}

}  // namespace Chat
