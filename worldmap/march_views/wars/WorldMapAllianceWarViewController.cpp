/*
 * Supplies the war views with the limits of rallies and with past fights. The counters are kept
 * from the last data parsed, and EarlyStartOf reads one of them; the member limit is computed anew
 * on each call. Past fights are requested from the server, parsed one by one and handed over as a
 * whole list.
 */
#include "worldmap/march_views/wars/WorldMapAllianceWarViewController.h"

#include "effects/BuffComputationSystem.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "scene/properties/values/DataReaderProperty.h"
#include "worldmap/core/WorldMapDataRefController.h"

void AllianceFightInfo::ParseFrom(const IDataReader& record, const std::string& ownAllianceID) {
    record.Take("uuid", Uuid).Take("type", Type);
    // Divided before it is narrowed, because milliseconds would not fit: 1,700,000,000,000 becomes
    // 1,700,000,000, which an int32_t can hold.
    if (record.Contains("time")) Time = static_cast<int32_t>(record.EnsureGetLong("time") / 1000);
    if (record.Contains("win")) Win = record.EnsureGetInt("win") == 0;  // 0 is a victory
    if (const Ref<IDataReader> attacker = record.GetObject("att")) {
        attacker->Take("name", AttackName).Take("asn", AttackAlliance).Take("aid", AttackAID);
        attacker->Take("role", Role).Take("monsterId", MonsterId);
        // Needs AttackAID, so it follows the Take that reads it. Without an "att" object it stays
        // false.
        SelfIsAtt = AttackAID == ownAllianceID;
    }
    if (const Ref<IDataReader> defender = record.GetObject("def"))
        defender->Take("name", DefName).Take("asn", DefAlliance).Take("kill", DefKill).Take("defAID", DefAID);
}

void WorldMapAllianceWarViewController::ParseAssembleInfo(const SFSObject& data) {
    data.Take("assemble_num", AssembleNum).Take("assemble_march_now_num", AssembleMarchNowNum);
}

int32_t WorldMapAllianceWarViewController::GetAllianceTeamMemberMax() {
    constexpr int32_t maxRows = 1'000;  // limits the table's value: a building's page has a row for each free place
    // Only the upper end is limited. A value below 1 passes through, and IsOverfull takes it as no
    // limit.
    return std::min(Systems().BuffComputation()->GetAttributeValue(AttributeType::AllianceTeamMemberMax,
                                                                   Tuning().WorldAlliancewar.K2),
                    maxRows);
}

void WorldMapAllianceWarViewController::SendAllianceFightBulletinCommandCommand(
    int32_t start, int32_t end, Callback<std::vector<AllianceFightInfo>> onResponse, Callback<> onEnd) {
    // Holds its own copy of onResponse, since the reply comes after this method has returned.
    const auto onReply = [onResponse](const SFSObject& reply) {
        std::vector<AllianceFightInfo> fights;
        for (const SFSValue& json : reply.GetData("result").Elements())
            Guard("a battle of the alliance", [&] {
                AllianceFightInfo fight;
                fight.ParseFrom(*Make<JsonDataReaderProperty>(JsonValue::Parse(json.ToUtfString())),
                                Me().AllianceId.Value());
                // Added last, so a record whose parsing throws never enters the list half filled.
                fights.push_back(std::move(fight));
            });
        onResponse(fights);
    };
    Command("al.fight.bulletin").PutInt("start", start).PutInt("end", end).Finally(onEnd).Send({this, onReply});
}
