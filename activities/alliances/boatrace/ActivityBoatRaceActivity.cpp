#include "activities/alliances/boatrace/ActivityBoatRaceActivity.h"

#include "activities/alliances/boatrace/ActivityBoatRaceView.h"
#include "alliance/core/AllianceModel.h"
#include "city/items/ItemSystem.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "heroes/core/HeroCardInfo.h"
#include "player/models/PlayerModel.h"
#include "social/chat/ChatSystem.h"
#include "social/chat/ChatTypes.h"
#include "ui/alerts/ToastOf.h"

namespace BoatRace {

ACTIVITY_MAKER(ActivityBoatRaceActivity, ActivityBoatRaceView)

void ActivityBoatRaceActivity::OnAddPushCommandHandler() {
    AddPushHandler("push.user.boat.blub", {this, [this](const SFSObject& push) { push.Take("blub", Info.Bulb); }});
    AddPushHandler("push.boat.help.list", {this, &ActivityBoatRaceActivity::OnReply});
}

// ---- requests ----

void ActivityBoatRaceActivity::SendAndParse(Command request, Callback<> then) {
    request.Send({this, [this, then](const SFSObject& reply) {
                      OnReply(reply);
                      then();
                  }});
}

// Any reply may bring rewards.
void ActivityBoatRaceActivity::OnReply(const SFSObject& reply) {
    if (const SFSArray rewards = reply.GetSFSArray("rewards"))
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards, EnumRewardAlertType::FlyAnimation);
    Provider.ParseFrom(reply);
    ProviderChanged.OnNext();
}

// In this reply "hp" is the full battery, in others it may be what is left by now.
void ActivityBoatRaceActivity::SendGetUserBoatRaceCmd() {
    const auto onRace = [this](const SFSObject& reply) {
        reply.Take("hp", Provider.FullBattery);
        OnReply(reply);
    };
    Request("get.user.boat.race").Loading().Send({this, onRace});
}

void ActivityBoatRaceActivity::SendHelpUserBoatRaceCmd(const std::string& uid) {
    SendAndParse(Request("help.user.boat.race").PutUtfString("uid", uid).Waiting());
}

// The server expects this id, and that of a boat, as text.
void ActivityBoatRaceActivity::SendUserBoatRaceDonateCmd(BoatRaceResType type) {
    SendAndParse(
        Request("user.boat.race.donate").PutUtfString("item_id", std::to_string(static_cast<int32_t>(type))).Waiting());
}

void ActivityBoatRaceActivity::SendGoUserBoatRaceCmd() {
    SFSArray heroes;
    for (const Ref<ItemPresenterInfo>& hero : Provider.HeroCardInfoList)
        heroes.AddUtfString(Cast<HeroCardInfo>(hero)->UUID);
    SendAndParse(Request("go.user.boat.race")
                     .PutSFSArray("heros", heroes)
                     .PutUtfString("spec_id", std::to_string(Provider.SelectBoat))
                     .Waiting());
}

void ActivityBoatRaceActivity::SendGetRewardBoatRaceCmd() {
    SendAndParse(Request("get.reward.boat.race").Waiting(), {this, &ActivityBoatRaceActivity::SendGetUserBoatRaceCmd});
}

// ---- calls for help ----

namespace {

// Unlike CallAlliance it also calls for who has never chosen a name, as the server may have counted his request. The
// chat then leads him to that choice.
void CallAllies(const std::string& text, const SFSObject& more = {}) {
    ChatSystem& chat = *Systems().Chat();
    chat.SendAllianceSystemMessage(text, Chat::POST_TYPE_BOATRACE, more);
    chat.ShowChatView(Chat::EnumChatTab::Alliance);
}

}  // namespace

void ActivityBoatRaceActivity::CallForHelp() {
    const CurrentPlayerModel& player = Me();
    const std::string alliance = player.Alliance ? player.Alliance->Name : "";
    // The key has the alliance's name, so that a new one can be called at once. Devices have this time stored as text.
    const std::string key = "BoatRaceView::sendGetHelpCmd" + player.Uid + alliance;
    const int32_t nextCallTime = NumberOrZero(UserDefaultSecured::GetStringForKey(key));
    const int32_t secondsLeft = nextCallTime - TimeHelper::GetLocalTimestampInSec();
    if (secondsLeft > 0) return ToastOf("Boat_race_cd", secondsLeft / 60);
    const auto call = [key] {
        const std::string text = SkinText("165185");  // "My boat can't sail alone. Who will help me?"
        CallAllies(text);
        const int32_t next = TimeHelper::GetLocalTimestampInSec() + SecondsBetweenCalls;
        UserDefaultSecured::SetStringForKey(key, std::to_string(next));
        UserDefaultSecured::Flush();
    };
    SendAndParse(Request("get.help.user.boat.race").Waiting(), {this, call});
}

void ActivityBoatRaceActivity::CallForResource(const ActivityBoatRaceAllianceResModel& resource) {
    // The pause holds for all resources, and for all players of this device.
    const std::string key = "BoatRaceCell::onBtnHelpClick";
    const int32_t now = TimeHelper::GetLocalTimestampInSec();
    if (now < UserDefaultSecured::GetIntForKey(key)) return ToastOf(Lang::CoolingDown);
    SFSObject name;
    name.PutUtfString("key", resource.Name());
    const std::string text = Format(SkinText("165191"), resource.Name());  // "Our boat needs more: {0}. Who can..."
    CallAllies(text, name);
    UserDefaultSecured::SetIntForKey(key, now + SecondsBetweenCalls);
    UserDefaultSecured::Flush();
}

}  // namespace BoatRace
