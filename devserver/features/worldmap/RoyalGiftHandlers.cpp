// What a king hands out: resources from the treasury, and presents.

#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/KingdomParts.h"
#include "worldmap/core/WorldMapSpec.h"

namespace Kingdoms {

using DevCrossings::KingdomOf;

namespace {

// ---- resources ----

DevValue TellTreasury(DevPlayer& player, const SFSObject&) {
    const DevValue& treasury = std::as_const(player.Server.Kingdom(SeenKingdom(player)))["treasury"];
    const int32_t maxGifts = treasury["most"].Int();
    // With 10 gifts allowed and 3 given, 7 are left. The bound keeps the number from going below
    // zero if more were given than are now allowed.
    return {{"p_p", treasury["percent"]}, {"r_p_n", std::max(maxGifts - treasury["given"].Size(), 0)},
            {"r_p_m", maxGifts},          {"u_m_w", treasury["weight"].Long()},
            {"r_a", treasury["stock"]},   {"h_a", treasury["records"]}};
}

// The treasury's part of what is gathered around the throne comes on top: the gatherer loses nothing.
void FillTreasury(DevPlayer& lord, const DevValue& yield) {
    // Runs on "field.gathered". Fields outside the relic yield nothing to the treasury. Has is
    // asked before the treasury is taken by a reference that can be written to.
    const RapidVector2Int field = DevWorld::PlaceOf(yield["point"].Long());
    if (!WorldMapSpec::IsTileInRelic(field) || !GroundOf(lord).Has("treasury")) return;
    DevValue& treasury = GroundOf(lord)["treasury"];
    // Whole numbers round down: 10 percent of 12,345 is 1,234. A share below one is dropped, as is
    // a kind of resource for which the stock has no entry.
    const int64_t amount = yield["count"].Long() * treasury["percent"].Long() / 100;
    DevValue* stock = treasury["stock"].Find("i", yield["type"]);
    if (!stock || amount < 1) return;
    (*stock)["n"] += amount;
    const DevValue part{{"i", yield["type"]}, {"n", amount}};
    // Type 0 marks income in the records, and type 1 in GiveResources a gift.
    DevReports::AddNewest(treasury["records"], {{"type", 0}, {"t", NowInSec(lord)}, {"r_r", DevValue::List({part})}});
}

// A lord can get resources once, and only while fewer lords than the limit are in the list of
// receivers. The panel's check and GiveResources both ask here, so they agree.
bool MayGetResources(DevPlayer& player, DevPlayer& lord) {
    const DevValue& treasury = std::as_const(player.Kingdom())["treasury"];
    return !treasury["given"].Contains(lord.GameUid) && treasury["given"].Size() < treasury["most"].Int();
}

// Goes through all parts of the gift before it touches the stock, so a refusal at the last part
// leaves nothing half given.
DevValue GiveResources(DevPlayer& player, const SFSObject& body) {
    DevValue& treasury = KingdomOfKing(player)["treasury"];
    DevPlayer& lord = SubjectOf(player, body.EnsureGetUtfString("u"));
    if (!MayGetResources(player, lord)) throw DevError("throneopt_box_desc3");  // "This player can't get anything..."
    // The same parts in two forms: rewards for the lord's purse, and records for the stock and the
    // report.
    DevRewards gift;
    DevValue giftRecords = DevValue::List();
    int64_t weight = 0;
    for (const SFSObject& part : body.GetSFSArray("r_a").Objects()) {
        const int64_t amount = part.EnsureGetLong("n");
        const DevValue* stock = treasury["stock"].Find("i", part.EnsureGetInt("i"));
        // Each only once, or the parts could be more than the stock. "That can't be done now."
        if (amount < 0 || !stock || (*stock)["n"].Long() < amount || giftRecords.Find("i", (*stock)["i"]))
            throw DevError(notNow);
        const auto type = static_cast<EnumWorldResourceType>(part.EnsureGetInt("i"));
        // The limit is on the weight of the whole gift. 100 units of weight 2 and 10 of weight 5
        // make 250, and a gift that weighs just the limit still passes.
        weight += amount * DevMarches::WeightOf(player, type);
        gift.emplace_back(type, amount);
        giftRecords.Add({{"i", part.EnsureGetInt("i")}, {"n", amount}});
    }
    if (weight > treasury["weight"].Long()) throw DevError(notNow);
    // Each part was found in the stock and was no more than it held, and no kind comes twice, so
    // no entry falls below zero.
    for (const DevValue& part : std::as_const(giftRecords))
        treasury["stock"].Get("i", part["i"])["n"] -= part["n"].Long();
    lord.Give(gift);
    lord.PushPurse();
    // This entry makes MayGetResources refuse him the next time and uses up one of the gifts.
    treasury["given"].Add(lord.GameUid);
    DevReports::AddNewest(treasury["records"], {{"type", 1},
                                                {"t", NowInSec(player)},
                                                {"m_abbr", player["user"]["abbr"]},
                                                {"m_name", player["user"]["name"]},
                                                {"p_abbr", lord["user"]["abbr"]},
                                                {"p_name", lord["user"]["name"]},
                                                {"r_r", giftRecords}});
    return DevValue::Object();
}

// ---- presents ----

DevValue GivePresent(DevPlayer& player, const SFSObject& body) {
    // Two limits hold: each kind of present has a total, and a lord gets one present in all, of
    // whatever kind. Both are tested before the count goes up.
    DevValue& kingdom = KingdomOfKing(player);
    DevPlayer& lord = SubjectOf(player, body.EnsureGetUtfString("toUserId"));
    DevValue& present = kingdom["presents"].Get("presentId", body.EnsureGetInt("presentId"));
    if (present["usedCount"].Int() >= present["total"].Int()) throw DevError("king_gift_wait_next_round");
    for (const DevValue& record : std::as_const(kingdom)["presentRecords"])
        if (record["toUserId"].Text() == lord.GameUid) throw DevError("110117");  // "{0} has got a present already."
    present["usedCount"] += 1;
    lord.Push("push.reward.item",
              {{"rateReward", lord.Give(FromRecords(present["reward"]))}});  // it may be for himself
    // The loop above looks for the receiver in these records, so the entry is also what keeps him
    // from a second present.
    kingdom["presentRecords"].Add({{"toUserId", lord.GameUid},
                                   {"toUserName", lord["user"]["name"]},
                                   {"abbr", lord["user"]["abbr"]},
                                   {"pDialogId", present["pDialogId"]},
                                   {"presentId", present["presentId"]},
                                   {"sendTime", player.Now()}});
    return DevValue::Object();
}

DevValue TellPresents(DevPlayer& player, const SFSObject&) {
    return {{"List", player.Server.Kingdom(SeenKingdom(player))["presents"]}};
}

DevValue TellPresentRecords(DevPlayer& player, const SFSObject&) {
    // There may be no king in office. The names are then empty, while the list of presents is
    // still told.
    DevPlayer* ruler = LordInOffice(player.Server, SeenKingdom(player), king);
    return {{"kingName", ruler ? (*ruler)["user"]["name"] : DevValue("")},
            {"kingAbbr", ruler ? (*ruler)["user"]["abbr"] : DevValue("")},
            {"list", player.Server.Kingdom(SeenKingdom(player))["presentRecords"]}};
}

}  // namespace

}  // namespace Kingdoms

void AddRoyalGiftHandlers(DevServer& server) {
    using namespace Kingdoms;
    server.Handle("king.treasury.panel", TellTreasury);
    // Lets the client ask beforehand whether a lord may get resources. It changes nothing, and
    // GiveResources asks again.
    server.Handle("king.reward.player.check", [](DevPlayer& player, const SFSObject& body) {
        return DevValue{{"f", MayGetResources(player, SubjectOf(player, body.EnsureGetUtfString("u")))}};
    });
    server.Handle("king.reward.player", GiveResources);
    // An event, not a request: it is raised when a field has been gathered, and no client gets an
    // answer to it.
    server.On("field.gathered", FillTreasury);

    server.Handle("Get.King.Present.Info", TellPresents);
    server.Handle("Send.King.Present", GivePresent);
    server.Handle("Get.King.Present.Record", TellPresentRecords);
}
