// Gifts that members of an alliance send to all.

#include "devserver/DevHandlers.h"
#include "devserver/features/alliance/AllianceParts.h"
#include "engine/text/Format.h"
#include "engine/time/DateTime.h"

namespace DevAlliances {

namespace {

// The gifts lie in the player's own kept data and not in the alliance's, so opening or deleting
// one changes nothing for other members. An entry has "status" 0 until it is opened, then 1.
DevValue& GiftsOf(DevPlayer& player) { return player.Kept["allianceGifts"]; }

// Own refuses the command if he has no alliance, so the replies built on this are refused then,
// too. Missing values are written into the alliance itself, not just into the reply.
DevValue GiftLevel(DevPlayer& player) {
    DevValue& alliance = Own(player);
    if (!alliance.Has("present_maxexp")) alliance["present_maxexp"] = 100;
    if (!alliance.Has("present_exp")) alliance["present_exp"] = 0;
    return alliance.Only({"present_level", "present_exp", "present_maxexp"});
}

void SendGift(DevPlayer& player, const DevValue& data) {
    constexpr double secondsBetween = 900;
    const DevValue* alliance = Of(player);
    // The event names the alliance that it was started for. Once he has left that one, returning
    // without awaiting another gift ends the chain.
    if (!alliance || (*alliance)["uid"] != data["uid"]) return;
    // Nobody else has joined yet who could send a gift.
    if ((*alliance)["members"].Size() < 2) return AwaitNext(player, "alliance.gift", secondsBetween / 10, data);
    DevValue items = Rules(player, "gifts");
    // The turns go round the list: with 4 items, turn 5 takes the one at index 1.
    const int32_t turn = data["turn"].Int(), item = items.At(turn % items.Size()).Int();
    GiftsOf(player).Add({{"uuid", player.NewUuid()},
                         {"itemId", std::to_string(item)},
                         {"status", 0},
                         {"count", 1},
                         {"vanishTime", player.Now() + DateTime::Day}});
    player.Push("al.item.send", {{"item", Format("{0};1", item)}});
    AwaitNextTurn(player, "alliance.gift", secondsBetween, data);
}

DevValue ListGifts(DevPlayer& player, const SFSObject&) {
    return GiftLevel(player).With({{"allMemItemArr", GiftsOf(player)}});
}

bool CanOpen(DevPlayer& player, const DevValue& gift) {
    // A gift counts as vanished from the very moment of "vanishTime". It may still be in the list
    // then.
    return !gift["status"].Bool() && gift["vanishTime"].Long() > player.Now();
}

// Each opened gift raises the level of the alliance's gifts.
void GainGiftExperience(DevPlayer& player) {
    constexpr int32_t exp = 30;
    GiftLevel(player);  // fills in what a new alliance lacks
    DevValue& alliance = Own(player);
    alliance["present_exp"] += exp;
    if (alliance["present_exp"].Int() < alliance["present_maxexp"].Int()) return;
    // What exceeds the maximum is kept. From 0 of 100, the fourth gift makes 120: 20 remain, the
    // next maximum is 150 and level 1 becomes 2. One subtraction is enough, as a gift adds 30 and
    // the maximum starts at 100 and grows.
    alliance["present_exp"] -= alliance["present_maxexp"].Long();
    alliance["present_maxexp"] += 50;
    alliance["present_level"] = std::max(alliance["present_level"].Int(), 1) + 1;
}

// Returns what is in it: nothing if it was opened before, or has vanished.
DevRewards OpenGift(DevPlayer& player, DevValue& gift) {
    if (!CanOpen(player, gift)) return {};
    const DevRewards rewards{DevReward::Goods(gift["itemId"].Int(), 1)};
    // Marked before anything is handed out, so that CanOpen refuses the same gift the next time.
    gift.Merge({{"status", 1}, {"reward", AsRecords(rewards)}});
    GainGiftExperience(player);
    return rewards;
}

DevValue PickGift(DevPlayer& player, const SFSObject& body) {
    DevValue& gift = GiftsOf(player).Get("uuid", body.EnsureGetUtfString("uuid"));
    const DevRewards rewards = OpenGift(player, gift);
    // OpenGift gives nothing for an opened or vanished gift, and here that is an error.
    // PickAllGifts just passes over such gifts.
    if (rewards.empty()) throw DevError("alliance_error_gift");
    RaiseDeed(player, "giftOpened", 1);
    return GiftLevel(player)
        .With(gift.Only({"uuid", "itemId", "count", "vanishTime"}))
        .With({{"itemEffectObj", {{"reward", player.Give(rewards)}}}});
}

DevValue PickAllGifts(DevPlayer& player, const SFSObject&) {
    DevRewards rewards;
    for (DevValue& gift : GiftsOf(player)) Append(rewards, OpenGift(player, gift));
    GiftsOf(player) = DevValue::List();
    // Each gift that could be opened has added one reward, so their number is that of the gifts
    // opened.
    RaiseDeed(player, "giftOpened", static_cast<int32_t>(rewards.size()));
    return GiftLevel(player).With({{"itemEffectObj", {{"reward", player.Give(rewards)}}}});
}

DevValue RemoveGifts(DevPlayer& player, const SFSObject& body) {
    DevValue removed = DevValue::List();
    for (const std::string& uuid : body.EnsureGetUtfStringArray("uuid")) {
        GiftsOf(player).RemoveWhere("uuid", uuid);
        removed.Add({{"uuid", uuid}});
    }
    return {{"uuid", removed}};
}

}  // namespace

}  // namespace DevAlliances

void AddAllianceGiftHandlers(DevServer& server) {
    using namespace DevAlliances;
    server.On("login", [](DevPlayer& player, const DevValue&) {
        int32_t gifts = 0;
        // CanOpen counts as 1 or 0, so opened and vanished gifts don't add to the number.
        for (const DevValue& gift : GiftsOf(player)) gifts += CanOpen(player, gift);
        player["alliance_vaild_item_count"] = gifts;
    });
    // RemoveMember raises this event, so he takes no gifts along to his next alliance.
    server.On("alliance.left", [](DevPlayer& player, const DevValue&) { player.Kept.Remove("allianceGifts"); });
    server.On("alliance.gift", SendGift);
    server.Handle("al.member.item.ls", ListGifts);
    server.Handle("al.member.item.pick", PickGift);
    server.Handle("al.member.item.pick.del", PickAllGifts);
    server.Handle("al.member.item.del", RemoveGifts);
}
