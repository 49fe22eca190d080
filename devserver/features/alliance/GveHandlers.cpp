// The bases that an alliance fights together: who opened them, their time, and what is left of them.

#include "alliance/core/AllianceAuthorityMgr.h"
#include "battle/flow/RTSCommandString.h"
#include "battle/flow/map/ZoneData.h"
#include "config/general/EventTables.h"
#include "devserver/DevServer.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/battle/DevBattles.h"

namespace {

using DevBattles::gveBaseId, DevBattles::gveBases;

bool IsGve(const DevValue& battle) { return DevBattles::IsGveBase(battle["level"].Int()); }

const DevValue& GveRules(DevPlayer& player) { return player.Kingdom()["gve"]; }

DevValue& GveOpened(DevPlayer& player, const DevValue& alliance) {
    return player.Kingdom()["gve"]["opened"][alliance["uid"].Text()];
}

// Each member has his own attacks, anew each day.
DevValue& GveAttacksLeft(DevPlayer& player) {
    DevValue& state = player.Kept["gve"];
    if (state["renews"].Long() <= player.Now())
        state.Merge({{"attacks", GveRules(player)["attacks"]}, {"renews", player.NextMidnight()}});
    return state["attacks"];
}

DevValue OpenGve(DevPlayer& player, const SFSObject& body) {
    DevValue& alliance = DevAlliances::OwnWithRight(player, EnumAllianceAuthority::OpenLeaderSecretBase);
    DevValue& opened = GveOpened(player, alliance);
    Ptr<const Gve_Mainlv_NeedConfigLine> level = Gve_Mainlv_NeedConfig::GetDataById(body.GetInt("level"));
    if (!level || opened["until"].Long() > player.Now() || player.MainLevel() < level->Needlv ||
        alliance["present_level"].Int() < level->Alliancelv)
        throw DevError("artsmonster_unopen_desc1");  // "This level isn't open yet."
    opened = {{"level", level->Id}, {"until", player.Now() + GveRules(player)["seconds"].Long() * 1000}};
    for (int32_t pos = 1; pos <= gveBases; ++pos) DevBattles::Rebuild(player, gveBaseId + pos);
    player.Later(GveRules(player)["seconds"].Double(), "gve.over");
    return DevValue::Object();
}

// An attack counts from its start: otherwise he could begin two with the last one.
void BeginGveAttack(DevPlayer& player, const DevValue& battle) {
    if (!IsGve(battle)) return;
    const DevValue* alliance = DevAlliances::Of(player);
    if (!alliance || GveOpened(player, *alliance)["until"].Long() <= player.Now())
        throw DevError("artsmonster_unopen_desc5");  // "There is no enemy here."
    if (DevBattles::LifeLeft(player, battle["level"].Int()) < 1)
        throw DevError("artsmonster_noblood");  // "This base is beaten."
    DevValue& attacksLeft = GveAttacksLeft(player);
    if (attacksLeft.Int() < 1) throw DevError("E40025");  // "You have no attacks left."
    attacksLeft -= 1;
}

}  // namespace

DevValue GveOfCampaign(DevPlayer& player) {
    constexpr int32_t fullLife = 100, levelsOfOne = 8;  // a base of the second level shows "Lv. 16"
    const DevValue* alliance = DevAlliances::Of(player);
    if (!alliance) return {};
    const DevValue& opened = GveOpened(player, *alliance);
    const bool isOpen = opened["until"].Long() > player.Now();
    DevValue bases = DevValue::List();
    for (int32_t pos = 1; pos <= gveBases; ++pos) {
        const int32_t level = isOpen ? opened["level"].Int() : pos;  // closed: those that can be opened
        bases.Add({{"id", gveBaseId + pos},
                   {"pos", pos},
                   {"i", level},
                   {"l", level * levelsOfOne},
                   {"mb", fullLife},
                   {"cb", isOpen ? DevBattles::LifeLeft(player, gveBaseId + pos) : fullLife},
                   {"ra", GveRules(player)["perAttack"]},
                   {"gra", GveRules(player)["perBase"]}});
    }
    const bool isBeaten = std::ranges::all_of(bases, [](const DevValue& base) { return base["cb"].Int() <= 0; });
    return {{"open", isOpen},
            {"gve_attack_num", GveAttacksLeft(player).Int()},
            {"rt", opened["until"].Long()},
            {"allianlv", (*alliance)["present_level"].Int()},
            {"gaptime", GveRules(player)["seconds"].Int()},
            {"level", opened["level"].Int()},
            {"levels", isBeaten ? DevValue::List() : bases}};  // none: the alliance has won
}

// Each attack is reported as a win, also while the base still stands.
DevValue GveReward(DevPlayer& player, int32_t level) {
    if (!DevBattles::IsGveBase(level)) return {};
    DevValue reward = GveRules(player)["perAttack"];
    if (DevBattles::LifeLeft(player, level) > 0) return reward;
    for (const DevValue& each : GveRules(player)["perBase"]) reward.Add(each);
    return reward;
}

void AddGveHandlers(DevServer& server) {
    server.Handle(RTSCommandString::RTS_ALLIANCE_GVE_OPEN, OpenGve);
    server.On("rts.begins", BeginGveAttack);
    server.On("gve.over", [](DevPlayer& player, const DevValue&) { PushCampaign(player, LEVEL_EX); });
    server.On("alliance.joined", [](DevPlayer& player, const DevValue&) {
        if (!player.IsNeighbour()) PushCampaign(player, LEVEL_EX);  // or he would see the bases of his last alliance
    });
    server.On("rts.won", [](DevPlayer& player, const DevValue& battle) {
        if (IsGve(battle)) player.Raise("deed", {{"kind", "gve"}, {"count", 1}});
    });
}
