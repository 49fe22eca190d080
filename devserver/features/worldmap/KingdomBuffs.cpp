// What strengthens the people of a kingdom: its totem, the king's decrees, and strongholds.

#include "config/general/KingdomTables.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/KingdomParts.h"
#include "effects/status/KingdomManagerBuffInfo.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace Kingdoms {

using DevCrossings::KingdomOf;

namespace {

// The first totem only shows who rules. The others raise the attack of commandos and of helicopters, and hasten
// construction.
constexpr const char* effectsOfTotems[] = {"0", "1013", "1015", "68"};
constexpr int32_t percentOfTotem = 5, percentOfDecree = 10;

}  // namespace

// ---- what acts on whom ----

std::optional<StrongholdEffect> EffectOfStronghold(const DevValue& fort) {
    const auto row = Small_ThroneConfig::GetDataById(fort["index"].Int());
    if (!row || DevForts::TypeOf(fort) != EnumTileType::SmallThrone) return {};
    const std::vector<int32_t> effect = ParseNumbers(row->Effect, ';');
    if (effect.size() != 2) return {};
    return StrongholdEffect{std::to_string(effect[0]), effect[1]};
}

namespace {

// A buff that no table describes, and that lasts as long as what it comes from.
DevValue LastingBuff(DevPlayer& lord, const std::string& effect, int32_t percent) {
    constexpr int64_t year = 365 * int64_t{1000} * daySeconds;
    DevValue value;
    value[effect] = percent;
    return {{"buff_id", 0}, {"end_time", lord.Now() + year}, {"effect", DevValue::List({value})}};
}

// The effects of the totem, of the last server merge and of the strongholds that he or his alliance holds.
DevValue LastingBuffsOf(DevPlayer& lord) {
    const DevValue& kingdom = std::as_const(lord.Kingdom());
    DevValue buffs = DevValue::List();
    if (const int32_t totem = kingdom["totem"].Int(); totem > 1 && totem <= std::ssize(effectsOfTotems))
        buffs.Add(LastingBuff(lord, effectsOfTotems[totem - 1], percentOfTotem));
    if (const DevValue& merged = kingdom["merged"]; !merged.IsNone())
        buffs.Add(LastingBuff(lord, merged["effect"].Text(), merged["value"].Int()));
    const int64_t alliancePoint = AllianceOf(lord)["pd"].Long();
    for (const DevValue& fort : kingdom["forts"]) {
        const bool isHeld = DevForts::PointOf(fort) == alliancePoint || fort["holder"].Text() == lord.GameUid;
        const auto effect = isHeld ? EffectOfStronghold(fort) : std::nullopt;
        if (effect) buffs.Add(LastingBuff(lord, effect->id, effect->percent));
    }
    return buffs;
}

GameEffect EffectOfDecree(int32_t id) {
    switch (id) {
        case 101: return GameEffect::BUILDING_SPD;
        case 102: return GameEffect::SCIENCE_RESEARCH;
        case 201: return GameEffect::FORCE_PRODUCT_SPEED_EFFECT;  // training
        default: return GameEffect::None_Effect;
    }
}

}  // namespace

// All learn what runs, but one for a single commander ("uid") has its effect only for him.
DevValue GrantedTo(DevPlayer& lord) {
    DevValue buffs = LastingBuffsOf(lord);
    for (const DevValue& buff : std::as_const(lord.Kingdom())["granted"]) {
        DevValue& record = buffs.Add(buff.Only({"buff_id", "end_time"}));
        if (const std::string uid = buff["uid"].Text(); !uid.empty() && uid != lord.GameUid) continue;
        DevValue effect;
        effect[std::to_string(static_cast<int32_t>(EffectOfDecree(buff["buff_id"].Int())))] = percentOfDecree;
        record["effect"] = DevValue::List({effect});
    }
    return buffs;
}

void TellGrantedTo(DevPlayer& lord) { lord.Push("push.kingdom.buff", {{"king_buff", GrantedTo(lord)}}); }

// ---- totems ----

DevValue TotemsOf(const DevValue& kingdom, DevPlayer& player) {
    DevValue flags = DevValue::List();
    for (int32_t i = 0; i < std::ssize(effectsOfTotems); ++i)
        flags.Add({{"id", std::to_string(i + 1)},
                   {"icon", Format("totem_king_{0}", i + 1)},
                   {"name", Format("totem_king_name_{0}", i + 1)},
                   {"desc", i ? "totem_king_desc" : "totem_king_sign"},
                   {"e_id", effectsOfTotems[i]},
                   {"ev", percentOfTotem}});
    return {{"id", kingdom["totem"].Text()},
            {"cur_id", std::as_const(player.Kingdom())["totem"].Text()},  // acts on him, also if he looks elsewhere
            {"status", kingdom["totemChanged"].Int()},
            {"flag", flags}};
}

namespace {

void TellGranted(DevPlayer& ruler) {
    const DevValue offers = BuffsOnOffer(ruler.Kingdom());
    for (DevPlayer* lord : ruler.Server.Players(KingdomOf(ruler)))
        lord->Push("push.kingdom.buff", {{"king_buff_config", offers}, {"king_buff", GrantedTo(*lord)}});
}

}  // namespace

DevValue ChangeTotem(DevPlayer& player, const SFSObject& body) {
    DevValue& kingdom = KingdomOfKing(player);
    if (kingdom["totemChanged"].Int() != 0) throw DevError("totem_7");  // "The totem has been changed already in..."
    const DevValue totem = TotemsOf(kingdom, player)["flag"].Get("id", body.EnsureGetUtfString("id"));
    kingdom.Merge({{"totem", totem["id"]}, {"totemChanged", 1}});
    TellGranted(player);
    return {{"id", kingdom["totem"]}, {"status", 1}};
}

// ---- decrees ----

DevValue BuffsOnOffer(const DevValue& kingdom) {
    DevValue buffs = DevValue::List();
    for (const Kingdom_Thron_BuffConfigLine& row : Kingdom_Thron_BuffConfig::DataList()) {
        if (KingdomManagerBuffInfo::IsResourceBuff(row.Id)) continue;
        const bool isDecree = KingBuffModel::IsDecreeBuff(row.Id);  // for the kingdom's points instead of gold
        constexpr int32_t lasts = 4 * hourSeconds;
        buffs.Add({{"id", std::to_string(row.Id)},
                   {"b", percentOfDecree},
                   {"lm", lasts},
                   {"g", isDecree ? 0 : 500},
                   {"point", isDecree ? 200 : 0},
                   {"cold_t", isDecree ? 2 * lasts : lasts},  // the client offers the others again once they end
                   {"cold_et", kingdom["cooldowns"][std::to_string(row.Id)].Long()}});
    }
    return buffs;
}

DevValue Decree(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.EnsureGetUtfString("buff_id");
    const auto row = Kingdom_Thron_BuffConfig::GetDataById(NumberOrZero(id));
    const auto office = ParseNumber<int32_t>(player["user"]["officer"].Text());
    DevValue& kingdom = player.Kingdom();
    if (!row || !office || !row->IsGrantedBy(*office) || kingdom["cooldowns"][id].Long() > NowInSec(player))
        throw DevError(notNow);
    const DevValue offer = BuffsOnOffer(kingdom).Get("id", id);  // or the command is refused: a resource is no decree
    DevPlayer* subject = row->Single > 0 ? &SubjectOf(player, body.EnsureGetUtfString("u")) : nullptr;
    // "The kingdom has too few points for this."
    if (kingdom["points"].Long() < offer["point"].Long()) throw DevError("throneopt_buff_use_tip2");
    if (offer["g"].Int() > 0) player.Take({{EnumRewardType::R_GOLD, offer["g"].Int()}});
    kingdom["points"] = kingdom["points"].Long() - offer["point"].Long();
    // The client reads the end of a cool-down in seconds, and that of a buff in milliseconds.
    kingdom["cooldowns"][id] = int64_t{NowInSec(player)} + offer["cold_t"].Int();
    kingdom["granted"].RemoveWhere("buff_id", row->Id);
    kingdom["granted"].Add({{"buff_id", row->Id},
                            {"end_time", player.Now() + int64_t{offer["lm"].Int()} * 1000},
                            {"uid", subject ? subject->GameUid : ""}});
    TellGranted(player);
    const DevValue& name = player["user"]["name"];
    Proclaim(player, "push.cross.kingdom.buff",
             subject ? DevValue{{"b_i", row->Id}, {"k_n", name}, {"n", (*subject)["user"]["name"]}}
                     : DevValue{{"b_i", row->Id}, {"i", *office}, {"n", name}, {"t", offer["lm"]}});
    player.PushPurse();
    return {{"king_score", kingdom["points"].Long()}};
}

}  // namespace Kingdoms

double DevKingdom::EffectOfKing(DevPlayer& lord, GameEffect effect) {
    const DevValue granted = Kingdoms::GrantedTo(lord);
    double sum = 0;
    for (const DevValue& buff : granted)
        if (buff["end_time"].Long() > lord.Now())
            for (const DevValue& each : buff["effect"])
                sum += each[std::to_string(static_cast<int32_t>(effect))].Double();
    return sum;
}
