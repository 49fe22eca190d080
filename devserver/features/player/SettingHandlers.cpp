// What a player has set, the codes that he redeems, his birthday, and the moderators.

#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "engine/text/Parse.h"
#include "engine/text/Utf.h"
#include "engine/time/DateTime.h"

namespace {

// ---- switches ----

DevValue SetPush(DevPlayer& player, const SFSObject& body) {
    // The presence of "st" picks the form: such a body replaces the one quiet record whole, and a
    // body without it sets a single push type.
    if (body.ContainsKey("st")) {
        player["pushSettingQuiet"] = {{"status", body.EnsureGetInt("status")},
                                      {"st", body.EnsureGetUtfString("st")},
                                      {"et", body.EnsureGetUtfString("et")}};
        return {};
    }
    // A reference into the player's own data, so the two writes below change what is stored.
    DevValue& setting = player["pushSetting"].Get("type", body.EnsureGetInt("type"));
    setting["status"] = body.EnsureGetInt("status");
    setting["audio"] = body.EnsureGetInt("audio");
    return {};
}

// Stores the value of "set", and returns it.
void HandleSwitch(DevServer& server, const std::string& command, const std::string& reply, const std::string& key,
                  int32_t onValue) {
    // The parameters are captured by copy, because the handler runs long after HandleSwitch has
    // returned and its references are gone. The stored value is a bool and the reply is the number
    // as sent: with an onValue of 0, a "set" of 0 stores true and answers 0.
    server.Handle(command, [=](DevPlayer& player, const SFSObject& body) -> DevValue {
        player["mixedInfo"][key] = body.EnsureGetInt("set") == onValue;
        return {{reply, body.EnsureGetInt("set")}};
    });
}

// ---- codes ----

// A player can redeem each code once.
DevValue RedeemGift(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t good = 1, unknown = 2, used = 3;
    // Trimmed and in upper case before it is looked up or remembered, so " abc1 " and "ABC1" are
    // the same code. The codes in "giftCodes" must therefore be in upper case to be found.
    const std::string code = UpperAscii(std::string(Trim(body.EnsureGetUtfString("key"))));
    const DevValue gift = player.Server.Read({"giftCodes"})[code];
    // An unknown code has no list of rewards. It is answered before anything of the player's is
    // touched.
    if (!gift.IsList()) return {{"result", unknown}};
    DevValue& redeemed = player.Kept["redeemedCodes"];
    // Before the first redemption there is no list yet, and Contains and Add below need one.
    if (!redeemed.IsList()) redeemed = DevValue::List();
    if (redeemed.Contains(code)) return {{"result", used}};
    redeemed.Add(code);
    return {{"result", good}, {"reward", player.Give(FromRecords(gift))}};
}

// Goes through RedeemGift, so both commands share one list of redeemed codes: a code used by one
// is used for the other. Only the reply differs: results 1, 2 and 3 become 0, 1 and 2, and
// "reward" is renamed "ra".
DevValue RedeemFlyer(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t toFlyer = -1;  // its results count from 0
    DevValue reply = RedeemGift(player, body);
    reply["result"] += toFlyer;
    reply["ra"] = reply["reward"];
    reply.Remove("reward");
    return reply;
}

// It lasts a day, and brings a present each year. The 29th of February is the 1st of March in most of them.
void PlanBirthday(DevPlayer& player, const DevValue& = {}) {
    // Read through a const view, which can't add the key: SetBirthday takes its mere presence as a
    // birthday already set.
    const std::string date = std::as_const(player.Data)["birthday_date"].Text();  // "03|07"
    const std::vector<int32_t> parts = ParseNumbers(date, '|');
    // Without a birthday, or with text that isn't two numbers, nothing is planned.
    if (parts.size() != 2) return;
    const int64_t begin = DateTime::Of(DateTime{player.Now()}.GetYear(), parts[0], parts[1]).ms;
    DevValue& birthday = player["birthday_info"];
    // The same begin means that this year's birthday is planned already. Without this return each
    // login would set "get" back to false. In a new year the begin differs, and the record is
    // built afresh.
    if (birthday["st"].Long() == begin) return;
    birthday = {{"st", begin},
                {"et", begin + DateTime::Day},
                {"get", false},
                {"ra", player.Server.Read({"birthday"})["present"]}};
}

// Can be set only once.
DevValue SetBirthday(DevPlayer& player, const SFSObject& body) {
    if (player.Data.Has("birthday_date")) return {{"result", 0}};
    player["birthday_date"] = body.EnsureGetUtfString("date");
    // Planned at once and not at the next login, because the reply carries the result.
    PlanBirthday(player);
    return {{"result", 1}, {"birthday_info", player["birthday_info"]}};
}

// ---- moderators: those with a "gmFlag". Only chiefs name others ----

constexpr int32_t moderator = 2, chief = 4;
// Callers take 0 as no role and anything above 0 as a moderator or chief.
int32_t RoleOf(DevPlayer& player) { return player["user"]["gmFlag"].Int(); }

// In milliseconds, like the times that it is added to.
constexpr int64_t goldInterval = 7 * DateTime::Day;
constexpr int32_t moderatorsGold = 200;

// Telling and claiming share this one field. It is a reference, so that ClaimGold can assign to
// it.
DevValue& ClaimTime(DevPlayer& player) { return player.Kept["lastModGoldGetTime"]; }

// The client reads these times as doubles.
DevValue TellOfGold(DevPlayer& player, const SFSObject&) {
    return {{"lastModGoldGetTime", ClaimTime(player).Double()},
            {"modGoldAmount", moderatorsGold},
            {"modGoldGetTimeInterval", static_cast<double>(goldInterval)}};
}

// Any role may claim, a chief's too. The wait runs from the last claim and not from a day of the
// week: after a claim at time T the next one opens at T + 604,800,000 ms.
DevValue ClaimGold(DevPlayer& player, const SFSObject&) {
    if (RoleOf(player) == 0) throw DevError("110094");  // "That can't be done now."
    if (player.Now() < ClaimTime(player).Long() + goldInterval) throw DevError("moderator_gold_later");
    ClaimTime(player) = player.Now();
    player.Give({{EnumRewardType::R_GOLD, moderatorsGold}});
    return {{"gold", player.Gold()}};
}

// Picks the fields by name, so whatever else "user" holds, such as the "gmFlag", stays out of the
// reply.
DevValue DescribeForModerator(DevPlayer& player) {
    return player["user"]
        .Only({"name", "level", "exp", "maxExp", "picVer", "serverId"})
        .With({{"uid", player.GameUid}, {"alliance", DevAlliances::RecordOf(player)}});
}

// The name must match exactly, upper and lower case included. If several players share it, the
// first in the server's order is described.
DevValue FindOnServer(DevPlayer& player, const SFSObject& body) {
    for (DevPlayer* other : player.Server.Players(body.EnsureGetInt("serverId")))
        if ((*other)["user"]["name"].Text() == body.EnsureGetUtfString("name")) return DescribeForModerator(*other);
    throw DevError("player_not_found");
}

// The caller must be a chief: a moderator's 2 isn't enough. The other player must have no role
// yet, so a chief can't be turned into a moderator, nor one player be counted twice.
DevValue NameModerator(DevPlayer& player, const SFSObject& body) {
    if (RoleOf(player) != chief) throw DevError("110094");  // "That can't be done now."
    DevPlayer* other = player.Server.FindPlayer(body.EnsureGetUtfString("uid"));
    if (!other) throw DevError("player_not_found");
    constexpr int32_t maxModerators = 4;
    // Counts the namings by this chief, not the moderators of the server. It is a reference, so
    // the increment below is kept: after his first naming "remain" is 3, and after the fourth it
    // is 0 and further ones are refused.
    DevValue& named = player.Kept["moderatorsNamed"];
    // "That can't be done now."
    if (named.Int() >= maxModerators || RoleOf(*other) > 0) throw DevError("110094");
    (*other)["user"]["gmFlag"] = moderator;
    named += 1;
    return {{"remain", maxModerators - named.Int()}};
}

// Chiefs are listed too, since any flag above 0 counts.
DevValue ListModerators(DevPlayer& player, const SFSObject& body) {
    DevValue moderators = DevValue::List();
    for (DevPlayer* other : player.Server.Players(body.EnsureGetInt("serverId")))
        if (RoleOf(*other) > 0) moderators.Add(DescribeForModerator(*other));
    return {{"result", moderators}};
}

}  // namespace

void AddSettingHandlers(DevServer& server) {
    server.Handle("parse.push.set", SetPush);
    HandleSwitch(server, "colorblind.set", "show", "colorblind", 1);
    HandleSwitch(server, "destroy.shield.tip.set", "shield", "destroyShieldTip", 1);
    HandleSwitch(server, "shieldAssembleMsg.set", "shield", "shieldAssembleMsg", 0);  // on is 0 here
    // Keeps the number itself and not a bool, so it doesn't go through HandleSwitch.
    server.Handle("visit.building.state.set", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        player["mixedInfo"]["visit_building_state"] = body.EnsureGetInt("state");
        return {};
    });
    server.Handle("exchange.code", RedeemGift);
    server.Handle("offline.marketing.code", RedeemFlyer);
    server.Handle("bind.birthday.date", SetBirthday);
    // Run at each login, so that the first one in a new year moves the birthday to that year.
    server.On("login", PlanBirthday);
    server.Handle("mod.get.gold.info", TellOfGold);
    server.Handle("mod.get.gold", ClaimGold);
    server.Handle("mod.search.user", FindOnServer);
    server.Handle("mod.set", NameModerator);
    server.Handle("mod.search.mod", ListModerators);
}
