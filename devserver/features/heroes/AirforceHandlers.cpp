// Planes, their cores, pilots and research. Their effects are left out of the login's: the client adds them itself.

#include "devserver/features/heroes/AirforceHandlers.h"

#include "airforce/core/AirforceSpec.h"
#include "airforce/core/planes/OfferedPlanes.h"
#include "config/types/BuildingType.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"

namespace {

// A manual for planes and an item for cores are worth the same experience. The last two are the
// number of cores that CompletePlane creates and the level that a plane needs before one can be
// activated.
constexpr int32_t expOfAManual = 100, coresOfAPlane = 5, levelForCores = 50;
constexpr int32_t firstPlanePart = 211750, partsOfAPlane = 20;  // the item, plus the plane's id; and how many it takes
// The skill times are in seconds, unlike those on the next line.
constexpr int32_t trainingsAtOnce = 5, skillSeconds = 1800, skillCooldown = 4 * 3600;
constexpr int64_t msUntilMoreTrainings = 4 * DateTime::Hour, msOfATrial = 3 * DateTime::Day;

// Takes "item:count|item:count", and returns what he has left of each.
DevValue TakePlaneItems(DevPlayer& player, std::string_view needed) {
    // All costs go into one Take, and the remainders are read only afterwards. From "7:5|8:3" he
    // gives 5 of item 7 and 3 of item 8, and the result lists both items.
    DevRewards costs;
    for (const auto& [id, count] : ParsePairs(needed, '|', ':')) costs.push_back(DevReward::Goods(id, count));
    player.Take(costs);
    DevValue itemsLeft = DevValue::List();
    for (const DevReward& cost : costs) itemsLeft.Add(player.Item(cost.Id));
    return itemsLeft;
}

// Looks up by type and not by id, so that it also works for a plane on trial, whose own id
// differs.
Ptr<const Plane_UpstarConfigLine> StarRowOf(const DevValue& plane) {
    return Plane_UpstarConfig::GetLineDataByIDAndStar(TypeOfPlane(plane), plane["star"].Int());
}

// With levelsMore = 1 it tells whether the core can still grow: null means that no higher level
// exists.
Ptr<const Air_Force_CoreConfigLine> CoreRowOf(const DevValue& core, int32_t levelsMore = 0) {
    for (const auto* row : Air_Force_CoreConfig::AllBy<&Air_Force_CoreConfigLine::Core_Id>(core["id"].Int()))
        if (row->Core_Lv == core["lv"].Int() + levelsMore) return row;
    return nullptr;
}

// ---- planes ----

void AddPlaneExperience(DevValue& plane, int32_t experience, int32_t maxLevel) {
    // What is left over stays for the next level, and one gain can bring several. With 250 in
    // store, 100 gained and 200 needed, the plane rises and keeps 150. At the limit the rest
    // remains in "exp".
    plane["exp"] += experience;
    while (plane["level"].Int() < maxLevel) {
        const int32_t needed = Plane_UpgradeConfig::GetAirplaneExpByLevel(plane["id"].Int(), plane["level"].Int());
        if (plane["exp"].Int() < needed) return;
        plane["exp"] -= needed;
        plane["level"] += 1;
    }
}

// Feeds one manual after another, since each has its own chance of a double effect and the limit
// may be reached before the last.
DevValue FeedPlane(DevPlayer& player, const SFSObject& body) {
    DevValue& plane = PlaneOf(player, body);
    // The limit comes from the row of the present star, so a further star raises it.
    const int32_t times = body.EnsureGetInt("times"), maxLevel = StarRowOf(plane)->Max_Lv;
    // He must own the full number that he asks for, though only those used are taken in the end.
    RefuseUnless(times > 0 && player.Has({DevReward::Goods(AIR_PLANE_UPGRADE_ITEM, times)}), "server_lacks_items");
    RefuseUnless(plane["level"].Int() < maxLevel, "airforce_at_limit");
    DevValue hits = DevValue::List();
    int32_t used = 0;
    while (used < times && plane["level"].Int() < maxLevel) {
        // On a hit the manual is worth 200 instead of 100.
        const int32_t multiplier = Random::Range(0, 10) == 0 ? 2 : 1;
        if (multiplier > 1) hits.Add(multiplier);
        AddPlaneExperience(plane, expOfAManual * multiplier, maxLevel);
        ++used;
    }
    // Charged after the loop, when it is known how many were needed.
    player.Take({DevReward::Goods(AIR_PLANE_UPGRADE_ITEM, used)});
    // With "use_num" the client tells him that not all were needed.
    return RecountPlanes(player).With(
        {{"item", player.Item(AIR_PLANE_UPGRADE_ITEM)}, {"hit", hits}, {"use_num", used < times ? used : DevValue()}});
}

// A star needs the highest level that the present star allows, and then the items of one of the
// ways.
DevValue GivePlaneAStar(DevPlayer& player, const SFSObject& body) {
    DevValue& plane = PlaneOf(player, body);
    const std::vector<std::string_view> ways = Split(StarRowOf(plane)->Need_Item, '#');  // one or two, to choose from
    RefuseUnless(plane["star"].Int() < AIR_PLANE_STAR_MAX && !ways.empty(), "airforce_at_limit");
    // Checked before the items are taken, like the limit above.
    RefuseUnless(plane["level"].Int() >= StarRowOf(plane)->Max_Lv);
    // With a single way, front and back are the same, so the index doesn't matter then.
    const DevValue items = TakePlaneItems(player, body.EnsureGetInt("index") != 0 ? ways.back() : ways.front());
    plane["star"] += 1;
    // The recount comes after the new star and completes the plane that is returned next.
    const DevValue power = RecountPlanes(player).Only({"power"});
    return plane.With(power).With({{"items", items}});
}

// Cores are activated in order: the one before must have reached its last level.
DevValue ActivatePlaneCore(DevPlayer& player, const SFSObject& body) {
    DevValue &plane = PlaneOf(player, body), &core = plane["core"].Get("id", body.EnsureGetInt("core_id"));
    // The ids run without gaps from 1, so the neighbour has the id below. The first core has none
    // and waits for nobody.
    const DevValue* before = plane["core"].Find("id", core["id"].Int() - 1);
    const bool isWhole = plane["level"].Int() >= levelForCores && plane["star"].Int() >= AIR_PLANE_STAR_MAX;
    // A core before it that isn't active yet still has a level ahead, so it blocks this one as
    // well.
    const bool canOneBeforeGrow = before && CoreRowOf(*before, /*levelsMore=*/1);
    RefuseUnless(isWhole && core["lv"].Int() == 0 && !canOneBeforeGrow);
    DevValue items;
    // The price stands in a table by plane and core.
    for (const auto* row : Air_Core_ActiveConfig::AllBy<&Air_Core_ActiveConfigLine::Plane_Id>(plane["id"].Int()))
        if (row->Core_Id == core["id"].Int()) items = TakePlaneItems(player, row->Need_Item);
    core["lv"] = 1;
    return RecountPlanes(player).With({{"items", items}, {"core", plane["core"]}});
}

// Level 0 means not activated, and such a core can't be fed. The count is charged as a whole.
DevValue FeedPlaneCore(DevPlayer& player, const SFSObject& body) {
    DevValue &plane = PlaneOf(player, body), &core = plane["core"].Get("id", body.EnsureGetInt("core_id"));
    const int32_t count = body.EnsureGetInt("num");
    RefuseUnless(core["lv"].Int() > 0);
    RefuseUnless(count > 0, "heroRankUpdate_noMaterials");
    RefuseUnless(CoreRowOf(core, 1) != nullptr, "airforce_at_limit");
    player.Take({DevReward::Goods(AIR_PLANE_UPGRADE_CORE_ITEM, count)});
    // Multiplied in 64 bits, as the count comes from the request.
    core["exp"] += int64_t{count} * expOfAManual;
    // The row of the present level says what the next one costs. Without a row for the next level
    // the loop ends, whatever experience is left.
    while (CoreRowOf(core, 1) && core["exp"].Int() >= CoreRowOf(core)->Next_Exp) {
        core["exp"] -= CoreRowOf(core)->Next_Exp;
        core["lv"] += 1;
    }
    // At the last level the surplus is dropped.
    if (!CoreRowOf(core, 1)) core["exp"] = 0;
    return RecountPlanes(player).With({{"item", player.Item(AIR_PLANE_UPGRADE_CORE_ITEM)}, {"core", plane["core"]}});
}

DevValue AssemblePlane(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetInt("plane_id");
    // The plane must exist in the table, and he can't build a second one of the same kind.
    RefuseUnless(Air_Force_PlaneConfig::GetDataById(id) && !player["airPlanes"].Find("id", id));
    // The item is found by the plane's id: plane 3 takes 20 of item 211753.
    player.Take({DevReward::Goods(firstPlanePart + id, partsOfAPlane)});
    const DevValue& plane = player["airPlanes"].Add({{"id", id}, {"level", 1}, {"star", 1}});
    // Also fills in the cores and the other fields of the new plane, so it must come before the
    // reply is built.
    PushPlanePower(player);
    return {{"plane", plane}, {"item", DevValue::List({player.Item(firstPlanePart + id)})}};
}

// Each zone has one guard at most.
DevValue StationPlane(DevPlayer& player, const SFSObject& body) {
    DevValue& plane = PlaneOf(player, body);
    using enum EnumAirplaneState;
    const EnumAirplaneState zone{body.EnsureGetInt("status")};
    // The number comes from the request, so only these three states are let through.
    RefuseUnless(zone == enDocking || zone == enGuardEconomicZone || zone == enGuardBattleZone);
    // The former guard of the zone goes back to the dock. For a plane that is to dock itself, this
    // changes nothing.
    for (DevValue& other : player["airPlanes"])
        if (other["s"] == zone) other["s"] = enDocking;
    plane["s"] = zone;
    return RecountPlanes(player).Only({"airPlanes"});
}

DevValue ChooseDefaultPlane(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.ContainsKey("e_flag") ? -1 : PlaneOf(player, body)["id"].Int();  // -1: the one on trial
    // Writes the mark of every plane, so at most one has it. With -1 no id matches, and all are
    // cleared.
    for (DevValue& plane : player["airPlanes"]) plane["d"] = plane["id"].Int() == id ? 1 : 0;
    return RecountPlanes(player).Only({"airPlanes"});
}

// The record of the pilot holds the plane and the seat. The list of pilots in a plane is only
// derived from it.
DevValue SeatPilot(DevPlayer& player, const SFSObject& body) {
    DevValue& plane = PlaneOf(player, body);
    const int32_t seat = body.EnsureGetInt("idx");
    const std::string uuid = body.EnsureGetUtfString("pilot_id");
    // "-1" asks to empty the seat.
    DevValue* pilot = uuid == "-1" ? nullptr : &player["pilots"].Get("uuid", uuid);
    // The stars decide how many seats are open; they are counted from 0.
    const int32_t seats = AirforceSpec::GetStarEffectValue(plane["id"].Int(), plane["star"].Int(),
                                                           GameEffect::PLANE_UNLOCK_DRIVER_VACANCY);
    // A pilot who sits in some plane has to leave it first: only one with a "plane_id" of -1 can
    // be seated.
    RefuseUnless(seat >= 0 && seat < seats && (!pilot || (*pilot)["plane_id"].Int() == -1));
    // Whoever had the seat gets up before the new one sits down, so two never share it.
    for (DevValue& other : player["pilots"])
        if (other["plane_id"] == plane["id"] && other["idx"].Int() == seat)
            other.Merge({{"plane_id", -1}, {"idx", -1}});
    if (pilot) pilot->Merge({{"plane_id", plane["id"]}, {"idx", seat}});
    // Rebuilds the plane's list of pilots, without which the reply would show the old crew.
    RecountPlanes(player);
    return {{"p", plane}};
}

// A new pilot belongs to no plane and has no seat, which is written as -1 in both fields.
DevValue GivePilot(DevPlayer& player, const DevReward& reward) {
    return {{"value",
             player["pilots"].Add(
                 {{"uuid", player.NewUuid()}, {"spec_id", std::to_string(reward.Id)}, {"plane_id", -1}, {"idx", -1}})}};
}

// ---- research ----

DevValue& AirSciences(DevPlayer& player) { return player.Kingdom()["airforce"]["sciences"]; }
// The levels are the player's own, while the list of sciences is that of his kingdom. The
// science's id, as text, joins the two.
DevValue& AirLevel(DevPlayer& player, int32_t id) { return player.Kept["airforce"]["levels"][std::to_string(id)]; }
int32_t PlaneOfScience(const DevValue& science) {
    return Air_Force_ScienceConfig::GetDataById(science["id"].Int())->Plane_Id;
}
// "first" is what level 0 would have. A skill's seconds sink from there, by a negative "step".
int32_t ScienceValue(const DevValue& science, int32_t level) {
    // Level 0 has no effect at all, so "first" isn't given for it. With a "first" of 1800 and a
    // "step" of -120, level 3 gives 1800 - 360 = 1440.
    return level > 0 ? science["first"].Int() + level * science["step"].Int() : 0;
}
// The price grows with all levels that the plane already has, whatever science they belong to: 50
// for the first, 60 for the second, 70 for the third.
int32_t PointsForResearch(int32_t levelsSoFar) { return 50 + 10 * levelsSoFar; }

int32_t LevelsResearched(DevPlayer& player, int32_t planeId) {
    int32_t levels = 0;
    for (const DevValue& science : AirSciences(player))
        if (PlaneOfScience(science) == planeId) levels += AirLevel(player, science["id"].Int()).Int();
    return levels;
}

DevValue ActiveAirSkill(DevPlayer& player, int32_t planeId, int32_t id) {
    // One moment is kept for each skill, and both ends are reckoned from it.
    const DevValue& usedAt = player.Kept["airforce"]["used"][std::to_string(id)];
    // A skill that was never used has no end, which is told as 0 and so lies in the past.
    const auto after = [&](int32_t seconds) { return usedAt.IsNone() ? 0 : usedAt.Long() + seconds * 1000; };
    return {{"id", std::to_string(id)},
            {"pid", std::to_string(planeId)},
            {"lv", AirLevel(player, id).Int()},
            {"cd", skillCooldown},
            {"cd_end_time", after(skillCooldown)},
            {"e_end_time", AirLevel(player, id).Bool() ? after(skillSeconds) : 0},  // a reset ends it, too
            {"e_left_num", -1}};  // its effect ends with the time, not after some uses
}

// The whole research page. UseAirSkill also relies on its skills for the checks.
DevValue AirResearch(DevPlayer& player) {
    DevValue sciences = DevValue::List(), skills = DevValue::List(), needs = DevValue::List();
    for (const DevValue& science : AirSciences(player)) {
        const int32_t level = AirLevel(player, science["id"].Int()).Int();
        sciences.Add({{"itemId", science["id"].Text()},
                      {"level", level},
                      {"max_lv", science["max"].Text()},
                      {"para1", science["effect"].Text()},
                      {"para2", std::to_string(ScienceValue(science, level))},
                      {"nextPara2", std::to_string(ScienceValue(science, level + 1))},
                      {"science_condition", science["after"]}});
    }
    for (const Air_Force_PlaneConfigLine& plane : Air_Force_PlaneConfig::DataList()) {
        // What the next level of any science of this plane would cost.
        needs.Add(
            {{"plane_id", std::to_string(plane.Id)}, {"num", PointsForResearch(LevelsResearched(player, plane.Id))}});
        for (int32_t id : plane.Active_Skills) skills.Add(ActiveAirSkill(player, plane.Id, id));
    }
    return {{"airForceScience", sciences}, {"air_active_skills", skills}, {"airScienceNeeds", needs}};
}

// The refill happens when somebody asks, not by a timer. It needs both an empty counter and the
// end of the wait, so a new player, who has neither, gets the full five.
DevValue& TrainingsLeft(DevPlayer& player) {
    DevValue& trainingsLeft = player.Kept["airforce"]["trainings"];
    if (trainingsLeft.Int() == 0 && player.Now() >= player["airForceTrainTime"].Long()) trainingsLeft = trainingsAtOnce;
    return trainingsLeft;
}

// As many points as the Airport's page says. Without an Airport, what its first level brings.
int32_t PointsOfATraining(DevPlayer& player) {
    constexpr int32_t firstLevel = 70;
    const DevValue* airport = player["building"].Find("itemId", EnumBuildingType::AIRPORT_TERMINAL);
    return std::max(airport ? (*airport)["para1"].Int() : 0, firstLevel);
}

// The wait begins with the last training and not with the first. Until then the remaining ones can
// be used at any time.
DevValue TrainTactics(DevPlayer& player, const SFSObject&) {
    DevValue& trainingsLeft = TrainingsLeft(player);
    RefuseUnless(trainingsLeft.Int() > 0);
    // The reference leads into his saved data, so this stores the new number.
    trainingsLeft -= 1;
    if (trainingsLeft.Int() == 0) player["airForceTrainTime"] = player.NowForCountdown() + msUntilMoreTrainings;
    // A critical training doubles the points: 140 instead of the least possible 70.
    const int32_t critical = Random::Range(0, 5) == 0 ? 2 : 1, points = critical * PointsOfATraining(player);
    player.Give({{EnumRewardType::R_SkyPoint, points}});
    return {{"collect_times", trainingsLeft},
            {"airForceTrainTime", player["airForceTrainTime"]},
            {"critical", critical},
            {"points", points},
            {"pointsTotal", player.Count(EnumRewardType::R_SkyPoint)}};
}

// A science needs its plane, the level of the science before it and a free level of its own.
DevValue ResearchForPlane(DevPlayer& player, const SFSObject& body) {
    const DevValue& science = AirSciences(player).Get("id", body.EnsureGetInt("itemId"));
    const int32_t planeId = PlaneOfScience(science);
    // Takes the id of the other science and the level needed there from one number.
    const NeededLevel needed(science["after"].Int());
    RefuseUnless(player["airPlanes"].Find("id", planeId) && AirLevel(player, needed.Id).Int() >= needed.Level);
    RefuseUnless(AirLevel(player, science["id"].Int()).Int() < science["max"].Int(), "airforce_at_limit");
    // The price must be taken before the level rises, or he would pay for one level too many.
    player.Take({{EnumRewardType::R_SkyPoint, PointsForResearch(LevelsResearched(player, planeId))}});
    AirLevel(player, science["id"].Int()) += 1;
    return RecountPlanes(player).With(AirResearch(player)).With({{"resource", player.Resources()}});
}

// Gives back all points spent on this plane, for one reset tool.
DevValue ResetPlaneResearch(DevPlayer& player, const SFSObject& body) {
    const int32_t planeId = PlaneOf(player, body, "p_id")["id"].Int();
    int64_t points = 0;
    // Adds up the same prices that were paid, from the last level down: three levels give 70 + 60
    // + 50 = 180.
    for (int32_t level = LevelsResearched(player, planeId); level > 0; --level) points += PointsForResearch(level - 1);
    // Without any level there is nothing to give back, and the tool stays with him.
    RefuseUnless(points > 0);
    player.Take({DevReward::Goods(AirforceTechResetTool, 1)});
    for (const DevValue& science : AirSciences(player))
        if (PlaneOfScience(science) == planeId) AirLevel(player, science["id"].Int()) = 0;
    // The points are worked out before the levels are cleared, since afterwards the sum would be
    // 0.
    player.Give({{EnumRewardType::R_SkyPoint, points}});
    return RecountPlanes(player)
        .With(AirResearch(player))
        .With({{"resource", player.Resources()}, {"item", player.Item(AirforceTechResetTool)}, {"back_res", points}});
}

DevValue UseAirSkill(DevPlayer& player, const SFSObject& body) {
    const int32_t id = body.EnsureGetInt("id");
    // Kept in a variable of its own because the skill below is a reference into it.
    DevValue skills = AirResearch(player)["air_active_skills"];
    const DevValue& skill = skills.Get("id", id);
    // A skill without a level can't be used, nor one that is still cooling down.
    RefuseUnless(skill["lv"].Int() > 0 && skill["cd_end_time"].Long() <= player.Now());
    player.Kept["airforce"]["used"][std::to_string(id)] = player.NowForCountdown();
    // Asked for again, so that the reply has the new end times.
    return AirResearch(player).Only({"air_active_skills"});
}

// The trial of a plane that the files lend him begins at his first login.
void BeginPlaneTrial(DevPlayer& player) {
    if (!player.Data.Has("experience_plane")) return;
    DevValue& end = player["experience_plane"]["disappear_time"];
    // Set only once, so later logins don't lengthen the trial.
    if (end.IsNone()) end = player.Now() + msOfATrial;
}

// "s": the zone that it guards; "es": whether it is out with a march; "t": it can guard both zones; "d": it is the
// default for marches.
void CompletePlane(DevPlayer& player, DevValue& plane) {
    const int32_t id = plane["id"].Int();
    // The defaults go beneath, so whatever the plane already has stays as it is.
    plane = DevValue{{"s", 0}, {"es", 0}, {"t", 0}, {"exp", 0}, {"d", 0}}.With(plane);
    // Fills up to five, with ids from 1 on, which ActivatePlaneCore needs to find the core before.
    while (plane["core"].Size() < coresOfAPlane)
        plane["core"].Add({{"id", plane["core"].Size() + 1}, {"lv", 0}, {"exp", 0}});
    // Built anew each time from the pilots themselves, so that those who left are gone.
    plane["pilots"] = DevValue::List();
    for (const DevValue& pilot : player["pilots"])
        if (pilot["plane_id"].Int() == id) plane["pilots"].Add(pilot);
    // The first star adds nothing. Three stars and four levels of research add 2000 + 400 to the
    // power of the level.
    int64_t power = Plane_UpgradeConfig::GetAirplanePowerByLevel(id, plane["level"].Int()) +
                    1000 * (plane["star"].Int() - 1) + 100 * LevelsResearched(player, id) + PowerOfFittings(player, id);
    for (const DevValue& core : plane["core"])
        if (const auto row = CoreRowOf(core)) power += row->Growth_Power;
    plane["p"] = static_cast<int32_t>(power);
}

// What the points of its levels, stars and pilots are worth, in percent.
double EffectOfPoints(const DevValue& plane, GameEffect effect) {
    using enum GameEffect;
    // Stars, levels and pilots raise only these three; for other effects they add nothing.
    if (effect != ATK_PERCENT && effect != DEF_PERCENT && effect != ADD_MARCH_SPEED) return 0;
    PlaneAttributeInfo sum;
    const auto add = [&](const auto& row) {
        if (row) sum = {sum.Attack + row->Atk, sum.Defense + row->Def, sum.Speed + row->Speed};
    };
    add(StarRowOf(plane));
    // Adds what the single levels bring to the values of the star.
    Plane_UpstarConfig::SumPerValues(sum, TypeOfPlane(plane), plane["level"].Int());
    for (const DevValue& pilot : plane["pilots"]) add(PilotConfig::GetDataById(pilot["spec_id"].Int()));
    // The tables hold thousandths of a percent: 2500 means 2.5 percent.
    switch (effect) {
        case ATK_PERCENT: return sum.Attack / 1000.0;
        case DEF_PERCENT: return sum.Defense / 1000.0;
        default: return sum.Speed / 1000.0;
    }
}

// The row of a core names its effects as "effect:value|effect:value". Those that match are added
// up over all cores that have a row for their level.
double EffectOfCores(const DevValue& plane, GameEffect effect) {
    double sum = 0;
    for (const DevValue& core : plane["core"])
        if (const auto row = CoreRowOf(core))
            for (const auto& [id, value] : ParsePairs<float>(row->Effect, '|', ':'))
                if (GameEffect{id} == effect) sum += value;
    return sum;
}

}  // namespace

// TrainTactics doesn't read its request, so an empty one will do for callers outside a handler.
DevValue TrainAirTactics(DevPlayer& player) { return TrainTactics(player, {}); }

// Ends the request by an exception, so nothing after a failed condition runs. That is why the
// handlers ask before they change or take something.
void RefuseUnless(bool isAllowed, const char* textKey) {
    if (!isAllowed) throw DevError(textKey);
}

DevValue& PlaneOf(DevPlayer& player, const SFSObject& body, std::string_view key) {
    return player["airPlanes"].Get("id", body.EnsureGetInt(key));
}

// A plane on trial isn't among his own but in a record apart. Null if he has no such plane, or if
// another one is lent to him.
DevValue* PlaneOnMarch(DevPlayer& player, const DevValue& id) {
    if (!AfLimitTimeExperienceCtrl::IsExperienceAirplaneId(id.Int())) return player["airPlanes"].Find("id", id);
    if (!player.Data.Has("experience_plane")) return nullptr;
    DevValue& lent = player["experience_plane"]["airPlanes"];
    return lent["id"] == id ? &lent : nullptr;
}

// A march may go without a plane, so callers have to expect null.
DevValue* PlaneWith(DevPlayer& player, const DevValue& march) {
    return march.Has("plane_id") ? PlaneOnMarch(player, march["plane_id"]) : nullptr;
}

// A lent plane has an id of its own; the tables know it only by the plane that it stands for. For
// one of his own planes, the type is the id itself.
int32_t TypeOfPlane(const DevValue& plane) {
    return AfLimitTimeExperienceCtrl::GetExperienceAirplaneSpecId(plane["id"].Int());
}

DevValue PlaneInReport(DevPlayer& player, const DevValue& plane) {
    const int32_t type = TypeOfPlane(plane);
    DevValue skills = DevValue::List(), board = DevValue::List();
    for (const int32_t id : Air_Force_PlaneConfig::GetDataById(type)->GetAllSkills()) {
        const int32_t level = type == plane["id"].Int() ? AirLevel(player, id).Int() : 0;  // a lent one has no research
        // At level 0 the value is told as "0".
        skills.Add({{"id", id},
                    {"lv", level},
                    {"p2", std::to_string(ScienceValue(AirSciences(player).Get("id", id), level))}});
    }
    // Only the fittings on this very plane are listed, each with its id repeated under the name
    // that a report uses.
    for (const DevValue& component : player["air_force_tetris"])
        if (component["plane"] == plane["id"]) board.Add(component.With({{"i_id", component["id"]}}));
    return {{"p_i", plane}, {"a_s", skills}, {"a_f_t", board}};
}

// Planes have no power until the airport opens.
DevValue RecountPlanes(DevPlayer& player) {
    // Below this level the planes are still completed; only their power is left out.
    constexpr int32_t airportLevel = 12;  // AirforceSystem::UNLOCK_MAIN_LEVEL
    int32_t power = 0;
    for (DevValue& plane : player["airPlanes"]) {
        CompletePlane(player, plane);
        if (player.MainLevel() >= airportLevel) power += plane["p"].Int();
    }
    // Just stored here. PushPlanePower is the way that also goes through SetPower.
    player["playerInfo"]["equipPower"] = power;
    return {{"airPlanes", player["airPlanes"]}, {"power", power}};
}

// Joins research, fittings and the points of levels, stars and pilots. Crews and cores are left to
// EffectOnItsTroops.
double EffectOfPlane(DevPlayer& player, const DevValue& plane, GameEffect effect) {
    const int32_t planeId = plane["id"].Int();
    double researched = 0;
    for (const DevValue& science : AirSciences(player))
        if (PlaneOfScience(science) == planeId && science["effect"] == effect)
            researched += ScienceValue(science, AirLevel(player, science["id"].Int()).Int());
    const float starGain = AirforceSpec::GetPlaneStarAddValue(planeId, plane["star"].Int(),
                                                              AirforceSpec::EnumPlaneStarEffectType::PlaneScience);
    // The gain from the stars applies to the research alone: 20 with a gain of 0.1 makes 22, and
    // the others are added after that.
    return researched * (1 + starGain) + EffectOfFittings(player, plane, effect) + EffectOfPoints(plane, effect);
}

// For the troops that fly with the plane. Without a plane it is 0.
double EffectOnItsTroops(DevPlayer& player, const DevValue& plane, GameEffect effect) {
    if (plane.IsNone()) return 0;
    return EffectOfPlane(player, plane, effect) + EffectOfCrews(player, plane, effect) + EffectOfCores(plane, effect);
}

// The guard of the economic zone helps only with effects that count there, and without its crews
// and cores.
double EffectOfEconomicGuard(DevPlayer& player, GameEffect effect) {
    const DevValue* guard = std::as_const(player.Data)["airPlanes"].Find("s", EnumAirplaneState::enGuardEconomicZone);
    return guard && AfEffectProvider::isEffectWorkInEconomic(effect) ? EffectOfPlane(player, *guard, effect) : 0;
}

// The value of the first such skill that is running now, or 0 if none is. As the "step" may be
// negative, a higher level can mean a shorter march.
int32_t LongestMarchSeconds(DevPlayer& player) {
    for (const DevValue& science : AirSciences(player)) {
        const int32_t id = science["id"].Int();
        if (science["effect"] == GameEffect::AIR_ACTIVE_SKILL_MARCH_LIGHTNING &&
            ActiveAirSkill(player, PlaneOfScience(science), id)["e_end_time"].Long() > player.Now())
            return ScienceValue(science, AirLevel(player, id).Int());
    }
    return 0;
}

// A group pays once, and only when each kind that it lists sits in this plane. Two pilots of the
// same kind don't count twice, and several complete groups add up.
int32_t EffectOfCrews(DevPlayer& player, const DevValue& plane, GameEffect effect) {
    const auto isSeated = [&](int32_t kind) {
        return std::ranges::any_of(player["pilots"], [&](const DevValue& pilot) {
            return pilot["plane_id"] == plane["id"] && pilot["spec_id"].Int() == kind;
        });
    };
    int32_t sum = 0;
    for (const auto* crew : Pilot_GroupConfig::AllBy<&Pilot_GroupConfigLine::Plane_Id>(plane["id"].Int()))
        if (GameEffect{crew->Effect} == effect && std::ranges::all_of(ParseNumbers(crew->Group, ','), isSeated))
            sum += crew->Value;
    return sum;
}

// For changes while he is playing: recounts the planes, then hands the sum to SetPower.
void PushPlanePower(DevPlayer& player) { SetPower(player, "equipPower", RecountPlanes(player)["power"].Long()); }

void AddAirforceHandlers(DevServer& server) {
    server.Handle("airforce.get.plane.list", [](DevPlayer& player, const SFSObject&) -> DevValue {
        // The type is named because the list starts out empty.
        DevValue ids = DevValue::List({}, SFSType::UtfStringArray);
        for (const DevValue& plane : player["airPlanes"]) ids.Add(plane["id"].Text());
        return {{"planes", ids}};
    });
    server.Handle("airforce.show.plane", [](DevPlayer& player, const SFSObject& body) -> DevValue {
        player["show_plane"] = PlaneOf(player, body)["id"];
        return {{"show_plane", player["show_plane"].Text()}};
    });
    server.Handle("level.up.plane", FeedPlane);
    server.Handle("star.up.plane", GivePlaneAStar);
    server.Handle("plane.core.active", ActivatePlaneCore);
    server.Handle("plane.core.level.up", FeedPlaneCore);
    server.Handle("assemble.air.plane", AssemblePlane);
    server.Handle("airforce.station.plane", StationPlane);
    server.Handle("default.expedition.air.plane.set.handle", ChooseDefaultPlane);
    server.Handle("set.plane.pilot", SeatPilot);

    server.Handle("airforce.science.data.init", [](DevPlayer& player, const SFSObject&) {
        // The trainings are asked for here as well, so a finished wait shows up as soon as he
        // opens the page.
        return AirResearch(player).With({{"collect_times", TrainingsLeft(player)}});
    });
    server.Handle("airforce.train", TrainTactics);
    server.Handle("airforce.science.unlock", ResearchForPlane);
    server.Handle("air.force.science.reset", ResetPlaneResearch);
    server.Handle("airforce.use.active.skill", UseAirSkill);

    server.OnGive(EnumRewardType::R_AirplanePilot, GivePilot);
    // A new player's planes get their missing fields at once.
    server.On("made", [](DevPlayer& player, const DevValue&) { RecountPlanes(player); });
    server.On("building.done", [](DevPlayer& player, const DevValue& building) {
        // The main building sets the level from which planes have power; no other building matters
        // here.
        if (building["itemId"] == EnumBuildingType::MAIN) PushPlanePower(player);  // the airport may have opened
    });
    server.On("login", [](DevPlayer& player, const DevValue&) {
        // Brings saved planes up to date before he uses them, also those saved without some of the
        // fields.
        RecountPlanes(player);
        BeginPlaneTrial(player);
    });
}
