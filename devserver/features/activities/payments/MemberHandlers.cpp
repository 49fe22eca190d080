// The membership. It is sold during its event, and may last longer.
#include "devserver/features/activities/payments/MemberHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "progression/purchases/IapTypes.h"

namespace {

constexpr int32_t memberId = 57138;

const DevValue& RulesOfMembers(DevPlayer& player) { return std::as_const(player.Kingdom())["members"]; }
DevValue& MembershipOf(DevPlayer& player) { return player.Kept["membership"]; }
bool IsMember(DevPlayer& player) { return MembershipOf(player)["et"].Long() > player.Now(); }

bool IsDiamond(DevPlayer& player) {
    const DevValue* diamond = RulesOfMembers(player)["level"].Find("type", 1);
    return IsMember(player) && diamond && MembershipOf(player)["score"].Int() >= (*diamond)["score"].Int();
}

DevValue TellMember(DevPlayer& player) {
    const DevValue& membership = MembershipOf(player);
    return RulesOfMembers(player)
        .Only({"e_id", "day", "level", "effects"})
        .With({{"et", membership["et"].Long()}, {"score", membership["score"].Int()}});
}

// ---- the day's present ----

bool HasPresent(DevPlayer& player) {
    return IsMember(player) && MembershipOf(player)["presentAt"].Long() <= player.Now();
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    return TellMember(player).With({{"welfare", HasPresent(player)}, {"rwd", RulesOfMembers(player)["present"]}});
}

DevValue ClaimPresent(DevPlayer& player, const SFSObject&) {
    if (!HasPresent(player)) throw DevError(claimedAlready);
    MembershipOf(player)["presentAt"] = player.NextMidnight();
    return {{"rwd", player.Give(FromRecords(RulesOfMembers(player)["present"]))}};
}

// ---- the shop, whose limits hold for a day ----

DevValue& BoughtToday(DevPlayer& player) { return DevTasks::Today(player, MembershipOf(player)); }

int32_t LeftOf(DevPlayer& player, const DevValue& good) {
    if (good["a_num"].Int() < 1) return -1;  // any number
    return good["a_num"].Int() - BoughtToday(player)[good["id"].Text()].Int();
}

DevValue TellShop(DevPlayer& player, const SFSObject&) {
    DevValue shop = RulesOfMembers(player).Only({"gifts", "gifts1"}).With({{"r_time", BoughtToday(player)["until"]}});
    for (const char* list : {"gifts", "gifts1"})
        for (DevValue& good : shop[list]) good["r_num"] = LeftOf(player, good);
    return shop;
}

DevValue BuyGood(DevPlayer& player, const SFSObject& body) {
    constexpr int32_t forGold = 1;
    const std::string id = body.EnsureGetUtfString("id");
    const int32_t count = body.EnsureGetInt("num");
    if (!IsMember(player)) throw DevError("Huiyuan_14");  // "Only members can buy here. Would you like to..."
    const DevValue* good = RulesOfMembers(player)["gifts"].Find("id", id);
    if (!good && IsDiamond(player)) good = RulesOfMembers(player)["gifts1"].Find("id", id);
    if (!good || count < 1) throw DevError("server_no_such_thing");
    if (const int32_t stock = LeftOf(player, *good); stock >= 0 && stock < count) throw DevError("server_sold_out");
    player.Take({{(*good)["type"].Int() == forGold ? EnumRewardType::R_GOLD : EnumRewardType::R_PrerechargePoints,
                  (*good)["np"].Long() * count}});
    DevValue& bought = BoughtToday(player)[id];
    bought += count;
    return {{"new_item", player.Give({DevReward::ById((*good)["item_id"].Int(), (*good)["count"].Long() * count)})},
            {"gold", player.Gold()},
            {"points", player.Count(EnumRewardType::R_PrerechargePoints)}};
}

// ---- packs ----

DevValue OfferMemberPack(DevPlayer& player, const DevValue& pack) {
    const bool isMembership = pack["id"] == RulesOfMembers(player)["e_id"];
    const bool isForDiamond = EnumIAPResType{pack["res_type"].Int()} == EnumIAPResType::MemeberExchangeDiamondPopUp;
    // A member can buy all but the membership, others only that.
    // "Only members can buy here. Would you like to become one?"
    if (isMembership == IsMember(player)) throw DevError(isMembership ? "server_no_such_thing" : "Huiyuan_14");
    if (isForDiamond && !IsDiamond(player)) throw DevError("server_no_such_thing");
    return {};
}

// His page, present, shop and packs depend on the event, so for a member it lasts as long as his membership. If that
// ends during the next run, the event goes on to the end of it, so that he can renew.
void LengthenEvent(DevPlayer& player) {
    if (!IsMember(player)) return;
    const std::string id = std::to_string(memberId);
    DevValue* event = player["activity"].Find("id", id);
    if (!event) {
        const DevValue file = player.Server.Read({"activities", id}, player.Kind);
        event = &player["activity"].Add(file["element"].With({{"id", id}}));
    }
    const int64_t membershipEnd = MembershipOf(player)["et"].Long();
    int64_t end = std::max((*event)["endTime"].Long(), membershipEnd);
    if (player.Server.FollowsRota)
        for (const ActivityRun& run : RotaOf(player, id))
            if (run.start <= membershipEnd) end = std::max(end, run.end);
    (*event)["endTime"] = end;
}

// This also works if the event has ended since he paid. A member can't order another one; but if he had ordered two
// before, the second begins when the first one ends.
void BeginMembership(DevPlayer& player, const DevValue& pack) {
    const DevValue& rules = RulesOfMembers(player);
    if (pack["id"] != rules["e_id"]) return;
    DevValue& end = MembershipOf(player)["et"];
    end = std::max(end.Long(), player.Now()) + rules["day"].Int() * DayMs;
    LengthenEvent(player);
}

// Members earn points with all that they buy, also with the membership itself: it has begun by now.
DevValue EarnMemberPoints(DevPlayer& player, const DevValue& pack) {
    if (!IsMember(player)) return {};
    DevValue& membership = MembershipOf(player);
    membership["score"] += RulesOfMembers(player)["points"][pack["dollar"].Text()].Int();
    player.Push("member.game.effect.push", TellMember(player));
    return {};
}

}  // namespace

double EffectOfMembership(DevPlayer& player, GameEffect effect) {
    const DevValue* found =
        IsMember(player) ? RulesOfMembers(player)["effects"].Find("e_id", DevValue(effect)) : nullptr;
    return found ? (*found)["ev"].Double() : 0;
}

void AddMemberHandlers(DevServer& server) {
    server.Handle("get.member.activity.info", TellPanel);
    server.Handle("get.member.welfare", ClaimPresent);
    server.Handle("get.member.shop.info", TellShop);
    server.Handle("refresh.member.shop", [](DevPlayer& player, const SFSObject& body) {
        return TellShop(player, body).With(TellMember(player));
    });
    server.Handle("buy.member.shop.item", BuyGood);
    server.OnPack(memberId, {.Offer = OfferMemberPack, .Hear = EarnMemberPoints});
    server.On("bought", BeginMembership);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        LengthenEvent(player);
        if (IsMember(player) || IsActivityRunning(player, memberId)) player["member_act"] = TellMember(player);
    });
    OnActivityLogin(server, memberId, [](DevPlayer& player, DevValue& element, DevValue&) {
        element["bulb"] = HasPresent(player);
        ShowPacksInShop(player, memberId, element);
    });
}
