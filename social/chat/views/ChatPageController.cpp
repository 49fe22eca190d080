/*
 * Decides what a click on a chat message does. A table has a row for each kind of post that leads
 * somewhere: the function that opens it, and for whom, during which event and where it works.
 * ClickMessageHandler asks RouteOf for the row; without one it opens the menu, otherwise it checks
 * the place, then the event, and only then calls the row's function. Those functions mostly leave
 * a hint in the activity, such as whom to jump to, before they ask for its view.
 */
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

// ---- what clicks on messages of features open ----

void OpenRallies(const Ref<IMMsgItem>&) { Systems().WorldMap()->ShowAllianceWarView(); }
void OpenNewYearFight(const Ref<IMMsgItem>&) { OpenEvent(kEventTypeNewYearRts); }
void OpenBoatRace(const Ref<IMMsgItem>&) { OpenEvent(kEventTypeBoatRace); }

void OpenBoatBuilding(const Ref<IMMsgItem>&) {
    // The flag is set before the view is asked for, so that it is there when the page opens. The
    // page is requested even if there is no activity object to hold the flag.
    if (const auto event = GetActivity<BuildBoat::ActivityBuildBoat>()) event->IsJumpFromAllianceChat = true;
    OpenEvent(kEventBuildBoat);
}

void RechargeAlly(const Ref<IMMsgItem>& message) {
    // The sender is the one to be recharged, so a click on the player's own request ends here with
    // a toast.
    if (message->IsSelfMsg) return ToastOf("AllianceInteract_16");  // "That is your own request."
    if (const auto event = GetActivity<AllianceInteract::ActivityAllianceInteract>())
        event->RechargeSomeOne(message->Uid);
}

void OpenSmashTeam(const Ref<IMMsgItem>& message) {
    UIManager::BackToUIMain();
    // The sender's uid is stored before OpenEvent, so that the view can find whom to jump to.
    if (const auto event = GetActivity<BigSmash::BigSmashActivity>()) event->JumpToTroopMemberUid = message->Uid;
    OpenEvent(kEventTypeBigSmash);
}

void OpenRedPackage(const Ref<IMMsgItem>& message) {
    // This row names no event, so nothing has checked that one is running. The activity can be
    // missing here, and then the click does nothing.
    if (const auto event = GetActivity<UniversalCelebration::ActivityUniversalCelebration>())
        event->Packages->ShowRedPackage(message);
}

// AttachmentId says which team to join. A player who already has one gets an alert, and JoinTeam
// isn't called.
void JoinToyTeam(const Ref<IMMsgItem>& message) {
    const auto event = GetActivity<ToyAdventure::ActivityToyAdventure>();
    if (!event) return;
    // "You have a team already."
    if (event->HasTeam()) return void(UIManager::CreateConfirmAlert(Lang::GetString("toyadventure97")));
    event->JoinTeam(message->AttachmentId, /*isFromChat=*/true);
}

void OpenValentineTeams(const Ref<IMMsgItem>&) {
    if (const auto event = GetActivity<Valentine2021::ActivityValentine2021>()) event->IsTeamListAsked = true;
    OpenEvent(kEventValentine2021);
}

void OpenVote(const Ref<IMMsgItem>&) {
    UIManager::BackToUIMain();
    if (const auto event = GetActivity<Votes::ActivityVote>()) event->ShowView();
}

void OpenSharedYear(const Ref<IMMsgItem>& message) {
    const auto event = GetActivity<AnniversaryReports::AnniversaryReport>();
    if (!event) return;
    event->ShowShareAnniversaryReportView(message->Uid, message->Name);
    // Stored under the same key that the cell's ShowSharedYear looks up. The caller then notifies
    // the context, so that the row can change to "Read".
    event->ReadSharedReport(ChatPageController::KeyOf(*message));
}

// ---- and for whom, when and where ----

constexpr EnumActivityEventType noEvent{};

// Rows name only what differs from the defaults. The vote row, for example, sets neither For nor
// RefusedIn, so it is open to anybody but refused in single PvP. WhileClosed is handled in two
// places: Menu in RouteOf, Toast and Alert in TellWhyClosed.
struct Route {
    EnumPostType Post;
    void (*Open)(const Ref<IMMsgItem>& message);
    EnumActivityEventType Event = noEvent;  // it has to be running
    enum { Anybody, Members } For = Anybody;
    enum { Menu, Toast, Alert } WhileClosed = Menu;  // what shows while the event isn't running
    enum { Nowhere, SinglePvp, AnyOtherServer } RefusedIn = SinglePvp;
    const char* Refusal = "E17003";  // "This works only in your own kingdom."
};
// Fields have to be named in the order Route declares them, as C++ demands of designated
// initializers. Keep one row per post type: the search stops at the first match.
const Route routes[] = {
    {.Post = POST_TYPE_ASSEMBLE, .Open = &OpenRallies, .For = Route::Members},
    // Its page opens also while the event isn't running.
    {.Post = POST_TYPE_NEWYEAR_RTS, .Open = &OpenNewYearFight, .For = Route::Members},
    {.Post = POST_TYPE_BOATRACE, .Open = &OpenBoatRace, .Event = kEventTypeBoatRace, .For = Route::Members},
    {.Post = POST_TYPE_BUILD_BOAT, .Open = &OpenBoatBuilding, .Event = kEventBuildBoat, .For = Route::Members},
    {.Post = POST_TYPE_ALLIANCE_INTERACT,
     .Open = &RechargeAlly,
     .Event = kEventAllianceInteract,
     .For = Route::Members,
     .WhileClosed = Route::Toast,
     .RefusedIn = Route::AnyOtherServer,
     .Refusal = "alien_defend25"},  // "Return to your own kingdom first."
    {.Post = POST_TYPE_BIGSMASH, .Open = &OpenSmashTeam, .Event = kEventTypeBigSmash, .WhileClosed = Route::Toast},
    // The server decides which packets can be opened, also after the event.
    {.Post = POST_TYPE_RED_PACKAGE, .Open = &OpenRedPackage, .RefusedIn = Route::AnyOtherServer},
    {.Post = POST_TYPE_TOY_ADVENTURE,
     .Open = &JoinToyTeam,
     .Event = kEventTypeToyAdventure,
     .WhileClosed = Route::Alert},
    {.Post = POST_TYPE_VALENTINE2021,
     .Open = &OpenValentineTeams,
     .Event = kEventValentine2021,
     .WhileClosed = Route::Toast,
     .RefusedIn = Route::Nowhere},
    {.Post = POST_TYPE_VOTE, .Open = &OpenVote, .Event = kEventTypeVote, .WhileClosed = Route::Toast},
    {.Post = POST_TYPE_ANNIVERSARY_REPORT,
     .Open = &OpenSharedYear,
     .Event = kEventTypeAnniversaryReport,
     .WhileClosed = Route::Alert,
     .RefusedIn = Route::AnyOtherServer},
};

// A row without an event is never closed. noEvent is the enum's zero value, so an event with that
// value couldn't be used in a row.
bool IsClosed(const Route& route) { return route.Event != noEvent && !IsActivityOpen(route.Event); }

bool IsRefusedHere(const Route& route) {
    switch (route.RefusedIn) {
        case Route::SinglePvp: return User().IsSinglePVP();
        case Route::AnyOtherServer: return User().IsInAnyCrossServerState();
        default: return false;
    }
}

// The row for a click on the message. None: the click opens the menu.
const Route* RouteOf(const IMMsgItem& message) {
    const Route* found = std::ranges::find(routes, message.Post, &Route::Post);
    // The end check must come first, since the rest reads the row. A members' row counts as none
    // for a player without an alliance, who gets the menu.
    if (found == std::end(routes) || (found->For == Route::Members && !Me().IsInAlliance())) return nullptr;
    // A closed event gives the menu only where the row says so. While neither event runs, a
    // member's click on a boat race post returns null and opens the menu, but a vote post returns
    // its row, so that the handler can tell why.
    return found->WhileClosed == Route::Menu && IsClosed(*found) ? nullptr : found;
}

void TellWhyClosed(const Route& route) {
    const Ptr<IGameActivity> event = Systems().Activity()->DataProvider().TryGetGameActivity(route.Event);
    // An activity that is still locked names the level it needs. One that is missing, or unlocked
    // but not running, gives the general "not open" text.
    const std::string why = event && !event->IsUnlock()
                                ? Lang::GetString(Lang::NeedsCommandCenter, event->GetInfo().UnlockMainCityLv)
                                : Lang::GetString("blog_activity_not_open");
    if (route.WhileClosed != Route::Alert) return UIManager::CreateToast(why);
    UIManager::CreateConfirmAlert(why);
}

}  // namespace

void ChatPageController::ClickMessageHandler(Ptr<Node> showNode, const Ref<IMMsgItem>& message) {
    const Route* route = RouteOf(*message);
    if (!route) {
        // The menu is filled before it is placed, because whether it fits below the bubble depends
        // on its choices.
        mChatMenu->InitMenu(mChatContext, message);
        mChatMenu->Show();
        mChatMenu->SetMenuPosition(showNode);
        return;
    }
    // The place is checked before the event. A toy adventure post clicked in single PvP while its
    // event is closed shows only the refusal, not the reason for the closing.
    if (IsRefusedHere(*route)) return void(UIManager::CreateConfirmAlert(Lang::GetString(route->Refusal)));
    if (IsClosed(*route)) return TellWhyClosed(*route);
    route->Open(message);
    if (message->IsShareAnniversaryReport()) mChatContext->NotifyHandler();  // it is read now
}

void ChatPageController::ShowPlayerInfo(const std::string& uid) { Systems().Player()->ShowPlayerInfoView("", uid); }

// Uid 7, channel 3 and sequence 15 give "7_3_15". Reading and marking both go through here; with
// another format, reports remembered under the old one would no longer be found.
std::string ChatPageController::KeyOf(const IMMsgItem& message) {
    return Format("{0}_{1}_{2}", message.Uid, message.ChannelId, message.SequenceId);
}

}  // namespace Chat
