/*
 * Keeps the client's picture of a kingdom and its throne, and sends the king's orders to the
 * server. A request builds a Command and handles the reply in a callback: some callbacks patch
 * KindomOfficerModel and publish it, some ask for the officers again, and others just pass the
 * answer to the caller. The model shows the kingdom that the player looked at when he asked, which
 * need not be his own, so IsWhereHeIs guards what belongs to his own. Small thrones are held apart
 * in mSmallThrones, and ForgetKingdom clears both.
 */
#include "worldmap/kingdom/throne/WorldMapThroneController.h"

#include "app/localization/Lang.h"
#include "effects/BuffComputationSystem.h"
#include "effects/GameEffectGeneralProvider.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "engine/time/DateTime.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/richtext/AsTyped.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapNavigateController.h"
#include "worldmap/core/tiles/TileModelManager.h"

namespace {

// The numbers are sent as "type", so the order is part of the protocol. ChangePalace has to keep
// its place: without it KingManagerBuff would slip from 6 to 5 and KingsAnnounce from 7 to 6.
enum class EnumRightsType {
    Appoint = 0,
    Fire,
    ChangeCountryFlag,
    ChangeKingdomName,
    ChangeResourceFlush,
    ChangePalace,  // never sent
    KingManagerBuff,
    KingsAnnounce
};

// Returns the command unsent, so that each caller can add the parameters of its own order.
Command KingdomExecCommand(EnumRightsType right) {
    Command command("kingdom.king.exec");
    command.PutInt("type", static_cast<int32_t>(right)).Waiting();
    return command;
}

// The reply to an accepted request may lack the key.
bool IsAccepted(const SFSObject& reply) { return !reply.ContainsKey("success") || reply.EnsureGetBool("success"); }
// Replies about appointing, renaming and checking a name have "success" only when they fail.
bool NamesAFailure(const SFSObject& reply) { return reply.ContainsKey("success"); }

}  // namespace

// ---- the king ----

void WorldMapThroneController::SetOfficer(const std::string& officer) { User().Officer = officer; }

bool WorldMapThroneController::IsOfficerKingAndInSelfServer() const {
    const UserSession& user = User();
    return user.IsOfficerKing() && user.IsInSelfServer();
}

bool WorldMapThroneController::IsOfficerKingAndInLookSelfServer() const {
    // Being king at home isn't enough here: the map must not show another place either.
    return IsOfficerKingAndInSelfServer() && !mParentSystem.NavigateController().IsLookingElsewhere();
}

void WorldMapThroneController::SetWorldMapTileOfficer(int64_t locationId, const std::string& officer) {
    // Nothing happens if the model at that place isn't a city.
    if (const auto city = Cast<CityTileModel>(mParentSystem.Tiles().GetModelByLocationId(locationId)))
        city->Officer.SetValue(officer);
}

std::string WorldMapThroneController::GetKindomName() const {
    const int32_t shownKingdom = mParentSystem.NavigateController().CurrentLookAtBattleFieldId;
    if (!KindomOfficerModel.KingdomName.empty()) return KindomOfficerModel.KingdomName;
    // A kingdom without a name goes by its number. Looking at 12 gives "#12"; when the shown id is
    // 0, the player's own server is used.
    return Format("#{0}", shownKingdom > 0 ? shownKingdom : User().SelfServerId);
}

void WorldMapThroneController::RequestKindomOfficers(Callback<SFSObject> onReceived) {
    const WorldMapNavigateController& map = mParentSystem.NavigateController();
    const int32_t server = map.CurrentLookAtBattleFieldId;
    // Settled when the request is sent, since the player may look at another kingdom before the
    // reply comes.
    const bool isWhereHeIs = !map.IsLookingElsewhere();
    const auto onReply = [this, onReceived, isWhereHeIs](const SFSObject& reply) {
        // The model is replaced first, so onReceived already finds the new kingdom in it.
        ReceiveKindomOfficers(reply, isWhereHeIs);
        onReceived(reply);
    };
    Command command("kingdom.officers");
    if (server > 0) command.PutInt("serverId", server);
    // The throne's place. Live servers may need it.
    command.PutInt("pointId", static_cast<int32_t>(WorldMapSpec::LogicPositionToLocationId(
                                  {WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y})));
    command.Loading().Send({this, onReply});
}

// The new model takes over the score's property, so that its subscribers stay.
void WorldMapThroneController::ReceiveKindomOfficers(const SFSObject& reply, bool isWhereHeIs) {
    ::KindomOfficerModel newModel;
    // Must come before ParseFrom, so that whatever it writes to the score goes to the property
    // that subscribers hold.
    newModel.KingScore = KindomOfficerModel.KingScore;
    newModel.ParseFrom(reply);
    newModel.IsWhereHeIs = isWhereHeIs;
    // What another king grants doesn't reach him.
    newModel.Granted = isWhereHeIs ? GameEffects().GetKingdomManagerBuffInfo() : Make<KingdomManagerBuffInfo>();
    // At home this updates the info that came from GameEffects, elsewhere a new one, so another
    // kingdom's reply leaves the player's own effects alone.
    newModel.Granted->UpdateResBuff(reply);
    // The model is replaced only when it is complete, and published after that.
    KindomOfficerModel = std::move(newModel);
    Publish();
}

void WorldMapThroneController::TakeKingScore(const SFSObject& reply) {
    // The score in such a reply belongs to the player's own kingdom. While the model shows another
    // one, it would overwrite the wrong score.
    if (KindomOfficerModel.IsWhereHeIs) reply.Take("king_score", KindomOfficerModel.KingScore);
}

void WorldMapThroneController::ForgetKingdom() {
    // Resetting the model would also replace the score's property. It is put back afterwards and
    // then set to 0, so that its subscribers hear of the reset, too.
    const ReactiveProperty<int64_t> score = KindomOfficerModel.KingScore;
    KindomOfficerModel = {};
    KindomOfficerModel.KingScore = score;
    KindomOfficerModel.KingScore.SetValue(0);
    mSmallThrones = {};
    Publish();
}

void WorldMapThroneController::SendAppoint(const std::string& uid, const std::string& positionId) {
    const auto onReply = [this](const SFSObject& reply) {
        if (NamesAFailure(reply)) return ToastOf(Lang::NotNow);
        // The officers are requested again instead of being patched here, so the appointment shows
        // once that second reply has come.
        SendKingdomOfficersCommand();
    };
    KingdomExecCommand(EnumRightsType::Appoint)
        .PutUtfString("uid", uid)
        .PutUtfString("posId", positionId)
        .Send({this, onReply});
}

void WorldMapThroneController::SendRemoveAppoint(const OfficersModel& officer) {
    // The uid is copied because the reply comes later, when the officer that was passed by
    // reference may be gone.
    const auto onReply = [this, uid = officer.Uid](const SFSObject& reply) {
        if (!IsAccepted(reply)) return ToastOf(Lang::NotNow);
        // Removes every entry of this player, whatever the office, and needs no new request.
        std::erase_if(KindomOfficerModel.Officers, [&](const auto& each) { return each->Uid == uid; });
        Publish();
    };
    KingdomExecCommand(EnumRightsType::Fire)
        .PutUtfString("uid", officer.Uid)
        .PutUtfString("posId", officer.PositionId)
        .Send({this, onReply});
}

void WorldMapThroneController::SendChangeKindomFlag(const std::string& banner, Done whenChanged) {
    const auto onReply = [this, banner, whenChanged](const SFSObject& reply) {
        // After a refusal neither the model changes nor whenChanged runs.
        if (!IsAccepted(reply)) return ToastOf("CountryChooseFlagTipsOnce");
        KindomOfficerModel.Banner = banner;
        Publish();
        whenChanged();
    };
    KingdomExecCommand(EnumRightsType::ChangeCountryFlag).PutUtfString("banner", banner).Send({this, onReply});
}

void WorldMapThroneController::SendChangeKindomName(const std::string& name) {
    const auto onReply = [this, name](const SFSObject& reply) {
        if (NamesAFailure(reply)) return;  // the name was checked before
        // The server adds the number, too.
        KindomOfficerModel.KingdomName = Format("{0}#{1}", name, User().SelfServerId);
        // Marks the name as changed in the local model, too, if the kingdom has a king.
        if (const Ptr<OfficersModel> king = KindomOfficerModel.King()) king->ChNameFlag = 1;
        Publish();
    };
    KingdomExecCommand(EnumRightsType::ChangeKingdomName).PutUtfString("name", name).Send({this, onReply});
}

void WorldMapThroneController::RequestNameCheck(const std::string& name, Callback<bool> onAnswer) {
    // The answer is true when "success" is absent; the value of the key isn't looked at.
    const auto onReply = [onAnswer](const SFSObject& reply) { onAnswer(!NamesAFailure(reply)); };
    Command("kingdom.check.name").PutUtfString("name", name).Send({this, onReply});
}

void WorldMapThroneController::SendAnnounce(const std::string& announce, Done whenSaved) {
    const auto onReply = [this, announce, whenSaved](const SFSObject& reply) {
        if (!IsAccepted(reply)) return ToastOf(Lang::NotNow);
        // Without ThroneInfo there is no local text to update, but the message and whenSaved still
        // follow. Nothing is published, so whenSaved is the caller's only sign from here.
        if (KindomOfficerModel.ThroneInfo) KindomOfficerModel.ThroneInfo->Announce = announce;
        ToastOf("kings_announce_save_success");
        whenSaved();
    };
    Command command = KingdomExecCommand(EnumRightsType::KingsAnnounce);
    if (!announce.empty()) command.PutUtfString("announce", announce);  // without it the old one is deleted
    command.Send({this, onReply});
}

void WorldMapThroneController::SendChangeTotem(const std::string& totemId, Done whenAnswered) {
    const auto onReply = [this, whenAnswered](const SFSObject& reply) {
        // An empty id means that the totem wasn't changed. The status is still read and published,
        // and whenAnswered runs in both cases, unlike whenChanged for the flag.
        if (const std::string id = reply.EnsureGetUtfString("id"); !id.empty()) {
            KindomOfficerModel.KingTotemModel.SetCurrent(id);
            ToastOf("totem_5");  // "That is done."
        }
        reply.Read("status", KindomOfficerModel.KingTotemModel.Status);
        Publish();
        whenAnswered();
    };
    Command("king.replace.flag").PutUtfString("id", totemId).Waiting().Send({this, onReply});
}

void WorldMapThroneController::SendKingBuff(const std::string& buffID, const std::string& playerUuid) {
    Command command = KingdomExecCommand(EnumRightsType::KingManagerBuff);
    command.PutUtfString("buff_id", buffID);
    // The key "u" is sent only if a player is named.
    if (!playerUuid.empty()) command.PutUtfString("u", playerUuid);
    // The reply's score is taken over by TakeKingScore, which ignores it while another kingdom is
    // in the model.
    command.Send({this, &WorldMapThroneController::TakeKingScore});
}

void WorldMapThroneController::SendResourceFlush(int32_t resType) {
    // No reply is handled, so nothing in the local model changes.
    KingdomExecCommand(EnumRightsType::ChangeResourceFlush).PutInt("resType", resType).Send();
}

void WorldMapThroneController::SendSetTime(const std::string& id, Done whenSet) {
    const auto onReply = [this, whenSet](const SFSObject& reply) {
        // The flag and the new times are set before whenSet runs, so the caller can redraw from
        // the model at once. Nothing is published here.
        KindomOfficerModel.ThroneTimeModel.IsSetTime = true;
        if (KindomOfficerModel.ThroneInfo) KindomOfficerModel.ThroneInfo->TakeTimes(reply);
        ToastOf("throneopt_time_set_tip2");  // "The time of the war is settled."
        whenSet();
    };
    Command("king.fight.time.choose").PutUtfString("id", id).Waiting().Send({this, onReply});
}

// ---- what the king hands out ----

void WorldMapThroneController::SendResourceInfo() {
    // ParseFrom itself notifies the subscribers of ModelParsed, so no Publish is needed.
    const auto onReply = [this](const SFSObject& reply) { ThroneResourceModel->ParseFrom(reply); };
    Command("king.treasury.panel").Loading().Send({this, onReply});
}

void WorldMapThroneController::SendPlayerCheckCommand(const std::string& uid, Callback<bool> onAnswer) {
    Command("king.reward.player.check")
        .PutUtfString("u", uid)
        .LeadsOn()
        .Send({this, [onAnswer](const SFSObject& reply) { onAnswer(reply.EnsureGetBool("f")); }});
}

void WorldMapThroneController::SendPlayerRewardCommand(const std::string& uid, const RefList<ResNumModel>& resources,
                                                       Done whenGiven) {
    SFSArray amounts;
    // Each resource becomes an object with its type under "i" and its amount under "n", the same
    // keys that ResNumModel reads. An empty list is sent as an empty array.
    for (const Ref<ResNumModel>& resource : resources) {
        SFSObject amount;
        amount.PutInt("i", static_cast<int32_t>(resource->Type));
        amount.PutLong("n", resource->Num);
        amounts.AddSFSObject(amount);
    }
    const auto onReply = [this, whenGiven](const SFSObject&) {
        whenGiven();
        ToastOf("throneopt_resource_success");
        // Asks for the treasury again, so that the amounts shown come from the server and aren't
        // reckoned here.
        SendResourceInfo();
    };
    Command("king.reward.player").PutUtfString("u", uid).PutSFSArray("r_a", amounts).Waiting().Send({this, onReply});
}

void WorldMapThroneController::RequestKingGifts(Callback<RefList<KingGiftListModel>> onGifts) {
    const auto onReply = [onGifts](const SFSObject& reply) {
        RefList<KingGiftListModel> gifts;
        reply.Take("List", gifts);  // with a capital, unlike the records
        onGifts(gifts);
    };
    Command("Get.King.Present.Info")
        .PutUtfString("uid", mParentSystem.DataRef().MyUid())
        .Loading()
        .Send({this, onReply});
}

void WorldMapThroneController::SendKingGift(const std::string& uid, const std::string& name, int32_t presentId) {
    const auto onReply = [this](const SFSObject&) {
        SendKingdomOfficersCommand();  // its reply also makes the open tab ask how many presents are left
        ToastOf("110131");             // "The present is on its way."
    };
    // The name is needed for this one message. The error code 110117 is also the key of its text,
    // which has a place for the name; other codes go to ToastError.
    const auto onError = [name](const std::string& code) {
        if (code == "110117") return ToastOf(code, AsTyped(name));  // "{0} has got a present already."
        ToastError(code);
    };
    Command("Send.King.Present")
        .PutUtfString("toUserId", uid)
        .PutInt("presentId", presentId)
        .OnError({this, onError})
        .Waiting()
        .Send({this, onReply});
}

void WorldMapThroneController::RequestKingGiftRecords(
    Callback<std::string, RefList<KingGiftHistoryListModel>> onRecords) {
    const auto onReply = [onRecords](const SFSObject& reply) {
        RefList<KingGiftHistoryListModel> records;
        reply.Take("list", records);
        onRecords(WorldMapSpec::GetFormattedPlayerNameFlat(reply.EnsureGetUtfString("kingAbbr"),
                                                           reply.EnsureGetUtfString("kingName")),
                  records);
    };
    // Only the first page is ever shown. Our game server has all records on it, live ones may have more.
    Command("Get.King.Present.Record").PutInt("page", 1).Loading().Send({this, onReply});
}

void WorldMapThroneController::RequestFights(EnumTileType building, int64_t locationId, Callback<SFSObject> onFights) {
    // The positions count from the newest fight, which is 0.
    constexpr int32_t newest = 0, oldest = 39;
    // Small thrones have a command of their own; any other building uses that of the kingdom. The
    // reply goes straight to the caller and isn't kept.
    Command(building == EnumTileType::SmallThrone ? "small.throne.bulletin" : "kingdom.fight.bulletin")
        .PutInt("pointId", static_cast<int32_t>(locationId))
        .PutInt("start", newest)
        .PutInt("end", oldest)
        .Loading()
        .Send(std::move(onFights));
}

// ---- small thrones ----

void SmallThroneModel::ParseFrom(const SFSObject& data) {
    // As used below, Sids are location ids, LastMoveCityTime is in world milliseconds, and the one
    // Range holds for each small throne.
    data.Read("sids", Sids).Read("i_id", IIds).Read("lastMoveCityTime", LastMoveCityTime).Read("range", Range);
    data.Read("ps", Ps).Read("pd", Pd).Read("os", Os).Read("mlv", Mlv);
}

bool WorldMapThroneController::IsTileInSmallThroneRange(RapidVector2Int logicPosition) const {
    // One throne in reach is enough. Without any small thrones the result is false.
    return std::ranges::any_of(mSmallThrones.Sids, [&](int64_t place) {
        return WorldMapSpec::IsTileInRange(logicPosition, WorldMapSpec::LocationIdToLogicPosition(place),
                                           mSmallThrones.Range);
    });
}

bool WorldMapThroneController::CheckCanMoveToSmallThroneRangeByFree(RapidVector2Int place,
                                                                    std::span<const RapidVector2Int> offsets) const {
    constexpr int64_t msPerDay = 86'400'000;
    // Each tile that the city would cover must be in range, though not necessarily of the same
    // throne. With no offsets this part is true and the day alone decides.
    return std::ranges::all_of(offsets,
                               [&](RapidVector2Int offset) { return IsTileInSmallThroneRange(place + offset); }) &&
           mSmallThrones.LastMoveCityTime / msPerDay != TimeHelper::GetWorldTimestampInMilliSec() / msPerDay;
}

void WorldMapThroneController::RefreshLastMoveCityTime() {
    // Uses up today's free move locally, without waiting for the server to send the time.
    mSmallThrones.LastMoveCityTime = TimeHelper::GetWorldTimestampInMilliSec();
}

void WorldMapThroneController::GotoNearestSmallThrone() {
    const RapidVector2Int home = WorldMapSpec::LocationIdToLogicPosition(mParentSystem.DataRef().SelfLocationId());
    const auto squaredDistance = [home](int64_t locationId) {
        const RapidVector2Int offset = WorldMapSpec::LocationIdToLogicPosition(locationId) - home;
        // Squares are enough for comparing: (3, 4) gives 25 and is nearer than (0, 6) with 36.
        // They are computed in 64 bits because 50'000 squared is already too large for 32.
        return int64_t{offset.x} * offset.x + int64_t{offset.y} * offset.y;
    };
    const auto nearest = std::ranges::min_element(mSmallThrones.Sids, {}, squaredDistance);
    // There are no small thrones, so the map stays where it is. Of several equally near ones the
    // first in the list is taken.
    if (nearest == mSmallThrones.Sids.end()) return;
    const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(*nearest);
    mParentSystem.EnterWorldWithCheck(place.x, place.y);
}

int32_t WorldMapThroneController::GetThronePointIndexId(int32_t index) const {
    // An index outside the list, negative ones included, gives 0.
    return index >= 0 && index < std::ssize(mSmallThrones.IIds) ? mSmallThrones.IIds[index] : 0;
}
