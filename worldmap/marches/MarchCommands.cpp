/*
 * Builds the body of the request that sends troops out, and the digest that goes with it.
 * OnConstructBody reads the order's context and tile; SoldiersOfMarch writes the soldiers into the
 * body and feeds the same kinds, in the same order, to the MarchKey, so that the digest matches
 * the list that is sent. The key must be started before the soldiers are written and read after
 * them. Building a body also uses up the context's BreakShieldTips, so a repeat with the same
 * context differs from the first request.
 */
#include "worldmap/marches/MarchCommands.h"

#include "app/KelSystemManager.h"
#include "city/troops/ArmyController.h"
#include "city/troops/TroopsSystem.h"
#include "config/guide/GuideTables.h"
#include "engine/io/Md5.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "heroes/core/HeroListMgr.h"
#include "net/NetConfig.h"
#include "progression/tutorial/GuideProvider.h"
#include "progression/tutorial/GuideSystem.h"
#include "worldmap/core/tiles/TileModels.h"
#include "worldmap/marches/rallies/MassMarchTeamModel.h"

namespace {

bool IsMarchOfALesson() {
    if (!GuideProvider::IsInTutorial()) return false;
    const auto section = Systems().Guide()->GetCurrentGuideType();
    return section == Section_Index_Enum::Section_Worldmap_Resource_Gather ||
           section == Section_Index_Enum::Section_Worldmap_Monster_1;
}

// Adds them to the key, too.
SFSObject SoldiersOfMarch(const MarchContext& march, MarchKey& key) {
    SFSObject soldiers;
    // A kind that the player's army doesn't know, and a count of zero or less, are left out of
    // both the body and the key. A kind put into just one of them would make the two disagree.
    for (const auto& [id, count] : march.SelectedTroops)
        if (const auto kind = OwnTroops().GetArmyModelById(id); kind && count > 0) {
            soldiers.PutInt(id, count);
            key.AddTroop(id, kind->Speed, kind->Load, count);
        }
    return soldiers;
}

SFSArray HeroesOfMarch(const MarchContext& march) {
    SFSArray heroes;
    for (const Ref<HeroCardInfo>& hero : march.SelectedHeroIds)
        if (hero) heroes.AddUtfString(hero->UUID);
    return heroes;
}

// Whether a hero or the plane is only on trial.
int32_t TrialFlagsOf(const MarchContext& march) {
    constexpr int32_t trialHero = 1, trialPlane = 2;
    const bool hasTrialHero = std::ranges::any_of(march.SelectedHeroIds, [](const Ref<HeroCardInfo>& hero) {
        return hero && OwnHeroes().IsLimitTimedExperienceHero(hero->UUID);
    });
    // 1 for a hero, 2 for the plane, 3 for both.
    return (hasTrialHero ? trialHero : 0) | (march.IsExperienceAirplane ? trialPlane : 0);
}

SFSArray LoadOfMarch(const MarchContext& march) {
    SFSArray load;
    for (const auto& [type, amount] : march.ResourceHelp) {
        SFSObject resource;
        resource.PutInt("t", static_cast<int32_t>(type));
        resource.PutInt("v", amount);
        load.Add(resource);
    }
    return load;
}

}  // namespace

// Live servers may read "ownerFlag", "check_shield_break", "guide" and all that begins with "tpt". Ours doesn't.
void WorldMarchCommand::OnConstructBody(SFSObject& body) {
    // A reference, so what changes here stays in the order's context. The first build finds
    // BreakShieldTips true, leaves the check out and sets the flag to false; the next build then
    // asks for the check.
    MarchContext& march = *Order.Context;
    const BaseTileModel& tile = *Order.DstTileModel;
    body.PutLong("point", tile.LocationId);
    body.PutInt("type", static_cast<int32_t>(march.MarchMethod));
    body.PutInt("ownerFlag", Order.HasOwner);
    if (march.RallyTimeIndex >= 1) body.PutInt("wtIndex", march.RallyTimeIndex);
    if (!march.TeamID.empty()) body.PutUtfString("team", march.TeamID);
    // When the march is sent again, the server always checks the shield.
    if (!std::exchange(march.BreakShieldTips, false)) body.PutInt("check_shield_break", 1);

    MarchKey key(tile.LocationId, march.MarchMethod);
    body.PutSFSObject("soldiers", SoldiersOfMarch(march, key));
    body.PutSFSArray("heroes", HeroesOfMarch(march));
    if (!DebugHeroStatus.empty()) body.PutUtfString("debug", DebugHeroStatus);
    body.PutSFSArray("res", LoadOfMarch(march));
    // An empty id leaves the key out; "-1", which also means no plane, is sent as it stands.
    if (!march.AirplaneId.empty()) body.PutUtfString("plane_id", march.AirplaneId);
    body.PutInt("e_flag", TrialFlagsOf(march));

    if (Order.IsStrongRally) {
        body.PutBool("assemble", true);
        body.PutSFSObject("property", MassMarchTeamCaptainProbModel::OfThePlayer(march.SelectedHeroIds));
    }
    if (march.UseGoToResourceImmediateBuff) body.PutInt("extendFlag", 1);
    body.PutUtfString("marchKey", key.Text());
    for (const std::string name : {"tpt", "tptM"}) {  // both tell the same
        body.PutLong(name, tile.LocationId);
        body.PutInt(name + "T", static_cast<int32_t>(tile.TileType));
    }
    if (IsMarchOfALesson()) body.PutInt("guide", 1);
    body.PutInt("f_id", march.FormationId);
    body.PutInt("f_s", march.FormationStatus);
}

MarchKey::MarchKey(int64_t locationId, EnumMarchMethodType method) {
    const auto& secrets = NetConfig::Instance().Secrets;
    // With a multiplier of 3 and an addend of 7, method 2 gives 2 * 3 + 7 = 13.
    const int64_t methodCode =
        static_cast<int64_t>(method) * NumberOrZero(secrets.MARCH_MULTIPLIER) + NumberOrZero(secrets.MARCH_ADDEND);
    mSigned = Format("{0}{1}{2}", locationId, secrets.MARCH_INFIX, methodCode);
}

void MarchKey::AddTroop(const std::string& id, int32_t speed, int32_t load, int32_t count) {
    // Nothing separates the values: id 107000, speed 5, load 20 and 100 soldiers add
    // "107000520100". The order of the calls and of the arguments is therefore part of the result.
    mSigned += Format("{0}{1}{2}{3}", id, speed, load, count);
}

std::string MarchKey::Text() const { return Md5Text(mSigned + NetConfig::Instance().Secrets.MARCH_KEY); }
